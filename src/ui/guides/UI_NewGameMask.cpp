/*
 * Keeps a feature locked until one of the conditions in levelID is met. CheckOpen turns each
 * condition into a level key and hands it to CheckActive, which shows or hides the feature and
 * either binds the locked button to CallTip or removes the mask. If the opening is still news by
 * CanOpen, Announce lights the red points and readies the banner first. LobbyManager reads the
 * flag set there, b_guideDoing, to tell whether the lobby is quiet.
 */
#include "ui/guides/UI_NewGameMask.h"

#include "account/player/SaveManager.h"
#include "data/Numbers.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/guides/UI_DialogueGuide.h"

namespace MyGame {

using namespace engine;

const Class<UI_NewGameMask> UI_NewGameMask::listed =
    Class<UI_NewGameMask>("UI_NewGameMask")
        .Field("levelID", &UI_NewGameMask::levelID)
        .Field("modeName", &UI_NewGameMask::modeName)
        .Optional("openRedPoint", &UI_NewGameMask::openRedPoint)
        .Optional("openRedPoint_Other", &UI_NewGameMask::openRedPoint_Other)
        .Optional("openRedPoint_Other2", &UI_NewGameMask::openRedPoint_Other2)
        .Field("_guideID", &UI_NewGameMask::_guideID)
        .Field("b_needHide", &UI_NewGameMask::b_needHide)
        .Optional("needHideButton", &UI_NewGameMask::needHideButton)
        .Field("b_needActive", &UI_NewGameMask::b_needActive)
        .Optional("needActiveButton", &UI_NewGameMask::needActiveButton);

// Turns one condition into a level key. "my_17" reads row 17 of dataMyM, cuts its _count to a
// whole number and takes the loop level of that layer. Text without the prefix, or without a
// readable number behind it, comes back unchanged.
static std::string LevelKeyOf(const std::string& condition)
{
    constexpr std::string_view ofTuning = "my_";
    int row = 0;
    const bool b_tuned =
        condition.starts_with(ofTuning) && ReadNumber(std::string_view(condition).substr(ofTuning.size()), row);
    return b_tuned ? Rules::LoopLevelID(int(SaveManager::me->dataMyM[row]._count)) : condition;
}

void UI_NewGameMask::OnCreated() { UIManager::uiManager->newGameMaskList.emplace_back(*this); }

void UI_NewGameMask::CheckOpen()
{
    if (levelID.empty()) return;
    // The first condition that holds ends the loop, so the feature is announced at most once. A
    // failed one hides the feature for the moment, and a later one that holds shows it again.
    for (const std::string& condition : UIManager::StringTwoPointToStringList(levelID))
        if (CheckActive(LevelKeyOf(condition))) return;
}

bool UI_NewGameMask::CheckActive(const std::string& levelKey)
{
    const bool b_open = SaveManager::B_IsWon(levelKey) || CheckXunHuanLastIsMath(levelKey);
    ShowFeature(b_open);
    if (!b_open) {
        // While locked, the mask's own button explains what is missing; a mask without a Button
        // just stays there.
        if (const Ref<Button> button = Get<Button>()) button->pressed.Set(*this, &UI_NewGameMask::CallTip);
        return false;
    }
    // The key of the level that follows: "1|4" gives "1|5". CanOpen needs both to judge whether
    // the opening is news.
    const std::string nextKey =
        std::to_string(Rules::NumberAt(levelKey, 0)) + "|" + std::to_string(Rules::NumberAt(levelKey, 1) + 1);
    if (CanOpen(levelKey, nextKey)) Announce();
    object->SetActive(false);
    return true;
}

bool UI_NewGameMask::CheckXunHuanLastIsMath(const std::string& levelKey)
{
    // The comparison is strict: with a highest layer of 4, "1|4" fails this test, and with 5 it
    // passes.
    return Rules::NumberAt(levelKey, 1) < SaveManager::me->GetNowXHMyMaxLayer();
}

bool UI_NewGameMask::CanOpen(const std::string& levelKey, const std::string& nextKey) const
{
    // A mask without a guide counts as told, and no saved state is looked up for it.
    const bool b_told = _guideID == 0 || UI_DialogueGuide::LoadSaved_GuideOver(std::to_string(_guideID));
    return UI_DialogueGuide::B_IsOwed(levelKey, nextKey, b_told);
}

void UI_NewGameMask::CallTip()
{
    // The prompt has room for one level name, so a condition with alternatives gives no tip.
    if (levelID.empty() || levelID.find(':') != levelID.npos) return;
    const std::string level = LevelKeyOf(levelID);
    const bool b_wonAway = SaveManager::B_IsWon(level);  // behind this lobby
    UIManager::uiManager->CallPrompt(
        UIManager::ReplaceF1(LG::St(b_wonAway ? "L_ui_wonAway" : "L_tonguanf1"), UIManager::LevelName(level)),
        b_wonAway ? Prompt::lasting : Prompt::brief);
}

void UI_NewGameMask::ShowFeature(bool b_open) const
{
    // Scale 0 takes the button out of sight but leaves its object active, unlike the switch on the
    // next line.
    if (b_needHide) needHideButton->SetLocalScale(Vec3(b_open ? 1 : 0));
    if (b_needActive) needActiveButton->SetActive(b_open);
}

// The lobby stays frozen until the banner has been seen.
void UI_NewGameMask::Announce() const
{
    for (const ObjectRef& redPoint : {openRedPoint, openRedPoint_Other, openRedPoint_Other2})
        if (redPoint) redPoint->SetActive(true);
    // Without a name there is no banner, so the lobby must not be frozen; the red points are lit
    // all the same.
    if (modeName.empty()) return;

    LobbyGuidePoint::b_guideDoing = true;
    UIManager::ReadyTipBillborad(LG::St(modeName), _guideID);
    UIManager::uiManager->SetAllPannelClose();
}

}  // namespace MyGame
