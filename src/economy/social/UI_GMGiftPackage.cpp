#include "economy/social/UI_GMGiftPackage.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/ui/InputField.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GMGiftPackage> UI_GMGiftPackage::listed =
    Class<UI_GMGiftPackage>("UI_GMGiftPackage").Operation("BtnGetGMGiftPackge", &UI_GMGiftPackage::BtnGetGMGiftPackge);

void UI_GMGiftPackage::BtnGetGMGiftPackge()
{
    const std::string text = Get<InputField>()->GetText();
    if (text.find('@') != text.npos)
        GMGetGiftPackage(text);
    else
        SetMode(text);
}

void UI_GMGiftPackage::GMGetGiftPackage(const std::string& giftKey)
{
    const auto tell = [](const char* term) { UIManager::uiManager->CallPrompt(LG::St(term), Prompt::brief); };
    constexpr size_t codeLength = 9;
    if (giftKey.size() != codeLength || giftKey.find('g') == giftKey.npos) return tell("L_nomingling");
    if (UIManager::openWait) return;

    UIManager::openWait = true;
    const auto onAnswer = [tell](const Json& answer) {
        UIManager::openWait = false;
        if (answer.is_null()) return tell("L_libaoisgeted");
        Rewards::PopUp(Rewards::Receive(answer));
    };
    const auto onFailure = [tell](const BackendError& error) {
        UIManager::openWait = false;
        LogError(error.Report());
        tell("L_tip_poserror");
    };
    BackendManager::me->AskOnce("GMGetGiftPackage", {{"rc_giftID", giftKey}}, onAnswer, onFailure);
}

void UI_GMGiftPackage::SetMode(const std::string& command)
{
    if (command == "pickWestGateX")
        SaveFile::Save("pickWestGateX", 1);  // the next login goes to the other region
    else if (command.starts_with("team="))
        SetSeasonTeam(command);
    else
        return UIManager::uiManager->CallPrompt(LG::St("L_nomingling"), Prompt::brief);
    UIManager::uiManager->CallPrompt("Success!!", Prompt::brief);
}

// "team=3|7|12". Any player can write this, so roles that were never won stay out.
void UI_GMGiftPackage::SetSeasonTeam(const std::string& command)
{
    std::vector<int> team = UIManager::StringToIntList(UIManager::StringEqualToStringList(command)[1]);
    std::erase_if(team, [](int chKey) { return !std::ranges::count(SaveManager::me->haveChList, chKey); });
    if (team.empty()) return;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = team;
    TeamDataManager::me->Cloud_SaveNowTeam("season");
}

}  // namespace MyGame
