/*
 * Takes the text of the input field on its own object and decides by one character what it is:
 * with an "@" it is a gift code and goes to the backend, otherwise it is a command for SetMode. A
 * command either stores the choice of region or sets the team for the season. Each path ends in a
 * prompt or in the pop-up of rewards, except when a wait is already open.
 */
#include "economy/social/UI_GMGiftPackage.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "engine/core/Class.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/ui/InputField.h"
#include "progression/roles/TeamDataManager.h"
#include "rules/Claims.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GMGiftPackage> UI_GMGiftPackage::listed =
    Class<UI_GMGiftPackage>("UI_GMGiftPackage").Operation("BtnGetGMGiftPackge", &UI_GMGiftPackage::BtnGetGMGiftPackge);

void UI_GMGiftPackage::BtnGetGMGiftPackge()
{
    const std::string text(Trimmed(Get<InputField>()->GetText()));  // codes are often pasted
    if (text.find('@') != text.npos)
        GMGetGiftPackage(text);
    else
        SetMode(text);
}

void UI_GMGiftPackage::GMGetGiftPackage(const std::string& giftKey)
{
    const auto tell = [](const char* term) { UIManager::uiManager->CallPrompt(LG::St(term), Prompt::brief); };
    // A text that doesn't have the form of a code is turned down here, without asking the backend.
    if (!Rules::IsGiftCode(giftKey)) return tell("L_nomingling");
    // Keeps an impatient second press from sending the code again.
    if (UIManager::openWait) return;

    BackendManager::me->AskWaiting(*this, "GMGetGiftPackage", {{"rc_giftID", giftKey}},
                                   {.book = [](const Json& answer) { Rewards::PopUp(Rewards::Receive(answer)); },
                                    .refused = [tell] { tell("L_libaoisgeted"); },
                                    .failed = [tell](const BackendError&) { tell("L_tip_poserror"); }});
}

void UI_GMGiftPackage::SetMode(const std::string& command)
{
    // The region command must match as a whole, while "team" may stand anywhere in the text. An
    // unknown command and a team that SetSeasonTeam turns down get the same prompt.
    if (command == "pickWestGateX")
        SaveFile::Save("pickWestGateX", 1);  // the next login goes to the other region
    else if (command.find("team") == command.npos || !SetSeasonTeam(command))
        return UIManager::uiManager->CallPrompt(LG::St("L_nomingling"), Prompt::brief);
    UIManager::uiManager->CallPrompt("Success!!", Prompt::brief);
}

void UI_GMGiftPackage::SuccessPop() { UIManager::CallOverPop(LG::St("L_chenggonglb"), LG::St("L_queding")); }

// "team=3|7|12". Any player can write this, so roles that were never won stay out, and none stands twice.
bool UI_GMGiftPackage::SetSeasonTeam(const std::string& command)
{
    // "team=3|7|12" gives "team" and "3|7|12". Without a "=" there is no second half to read.
    const std::vector<std::string> halves = UIManager::StringEqualToStringList(command);
    if (halves.size() < 2) return false;

    std::vector<int> team;
    // The order typed is kept. If the player has roles 3 and 12, "team=3|7|3|12" becomes 3, 12.
    for (int chKey : Rules::Numbers(halves[1]))
        if (std::ranges::count(SaveManager::me->haveChList, chKey) && !std::ranges::count(team, chKey))
            team.push_back(chKey);
    // Leaves the stored season team as it was when no role is usable.
    if (team.empty()) return false;

    // Cloud_SaveNowTeam is told only the key, so the team has to be in the dictionary before the
    // call.
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = team;
    TeamDataManager::me->Cloud_SaveNowTeam("season");
    return true;
}

}  // namespace MyGame
