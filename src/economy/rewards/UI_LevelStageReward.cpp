/*
 * Shows the reward boxes that belong to stages and claims them from the backend. A button works
 * out its state from the won stages and the taken lines, and a press either sends a claim or opens
 * a popup with the contents. An answer is parked in unbooked until the wait panel may close; the
 * routine then books it, or OnDestroyed does if the component goes first. Booking adds the line to
 * SaveManager::overStageRewardList, from which the button is then redrawn.
 */
#include "economy/rewards/UI_LevelStageReward.h"

#include <algorithm>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Image.h"
#include "rules/Claims.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

const Class<UI_LevelStageButton> UI_LevelStageButton::listed =
    Class<UI_LevelStageButton>("UI_LevelStageButton")
        .Field("_selectDataLine", &UI_LevelStageButton::_selectDataLine)
        .Field("previousLevel", &UI_LevelStageButton::previousLevel)
        .Field("showNeedLevel", &UI_LevelStageButton::showNeedLevel)
        .Field("needLevel", &UI_LevelStageButton::needLevel)
        .Field("redPoint", &UI_LevelStageButton::redPoint);

const Class<UI_LevelStageReward> UI_LevelStageReward::listed =
    Class<UI_LevelStageReward>("UI_LevelStageReward").Operation("BtnGetRward", &UI_LevelStageReward::BtnGetRward);

static const LevelStageRewardDataClass& StepOf(const UI_LevelStageButton& com)
{
    return SaveManager::me->dataLevelStageRewardM[com._selectDataLine];
}

void UI_LevelStageButton::OnStarted()
{
    CheckON();
    ResetShow();
    SaveManager::me->battleCounted.Add(*this, &UI_LevelStageButton::ResetShow);
}

void UI_LevelStageButton::ResetShow()
{
    const SaveManager& player = *SaveManager::me;
    b_itemGetOver = std::ranges::count(player.overStageRewardList, _selectDataLine) > 0;
    // Taken outranks open: the stage of an emptied box is still won, yet b_canGet must be false or
    // a press would claim it again.
    b_canGet = !b_itemGetOver && ThisCanOpen();
    redPoint->SetActive(b_canGet);
    b_itemGetOver ? ImageToOver() : ImageToReback();
}

void UI_LevelStageButton::ImageToOver() { ShowPicture("stageicon_off.png"); }
void UI_LevelStageButton::ImageToReback() { ShowPicture("stageicon_on.png"); }

void UI_LevelStageButton::ShowPicture(const std::string& name)
{
    // A null sprite leaves the picture as it was.
    if (const SpriteRef sprite = BundleManager::me->LoadHeadSpriteAB("icon_icon_markcom", name))
        Get<Image>()->sprite = sprite;
}

void UI_LevelStageButton::CheckON()
{
    // The condition becomes a scale of 1 or 0, so a hidden box is shrunk to nothing and not
    // deactivated here.
    object->SetLocalScale(Vec3(showNeedLevel == "0" || SaveManager::B_IsWon(showNeedLevel)));
}

bool UI_LevelStageButton::ThisCanOpen() const { return SaveManager::B_IsWon(previousLevel); }

void UI_LevelStageReward::BtnGetRward(Ref<Object> box)
{
    if (!b_dicGetOver) return;
    UI_LevelStageButton& com = *box->Get<UI_LevelStageButton>();
    if (com.b_canGet)
        SaveToServer_OpenStageBox(com);
    else
        ShowCanGetItems(com);
}

void UI_LevelStageReward::ShowCanGetItems(const UI_LevelStageButton& com)
{
    const LevelStageRewardDataClass& step = StepOf(com);
    std::vector<std::string> contents;
    for (int column = 0; column < 5; ++column) contents.push_back(Rules::RewardCell(step, column));
    const std::string des = com.b_itemGetOver
                                ? LG::St("L_yilingqu")
                                : UIManager::ReplaceF1(LG::St("L_StageRe_0"), UIManager::LevelName(com.needLevel));
    UI_PopCom::me->CallItemShow(contents, des, LG::St("L_queding"), LG::St("L_jiangli"));
}

static void BookStageBox(const Json& answer, int line)
{
    // Returns before the line is recorded, so an empty answer leaves the box open for another
    // claim.
    if (BackendManager::jsonStringToHashtable(answer).empty()) return Log("失败：obj == null");  // nothing was given
    SaveManager::me->overStageRewardList.push_back(line);
    ItemManager::CreatLocalAndShowMoreTypeItems(answer);
    if (LobbyManager::me) LobbyManager::me->CheckRedPoint_ListReward();
}

void UI_LevelStageReward::SaveToServer_OpenStageBox(UI_LevelStageButton& com)
{
    const auto onAnswer = [me = Ref(*this), box = Ref(com), line = com._selectDataLine](const Json& answer) {
        // The line was copied at the press because the button may be gone by now. Booking needs
        // neither button nor panel, so without a panel it is done at once.
        if (!me) return BookStageBox(answer, line);
        me->unbooked = [answer, line] { BookStageBox(answer, line); };
        me->StartRoutine(me->GetLevelStageReward_OverSet(box));
    };
    const auto onFailure = [](const BackendError&) {
        if (UIManager::uiManager) UIManager::uiManager->CallWaitBuyPannle(false);
    };
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_huoquzhong"));
    BackendManager::me->AskOnce("GetLevelStageReward", {{"rc_dataLine", std::to_string(com._selectDataLine)}}, onAnswer,
                                onFailure);
}

Routine UI_LevelStageReward::GetLevelStageReward_OverSet(Ref<UI_LevelStageButton> com)
{
    co_await Until([] { return UIManager::b_canClosBuyWait; });
    UIManager::uiManager->CallWaitBuyPannle(false);
    // The function is moved out before it runs, so OnDestroyed does not book the same answer
    // again. ResetShow has to follow, as it looks for the line that booking adds.
    if (unbooked) std::exchange(unbooked, {})();
    com->ResetShow();
}

void UI_LevelStageReward::OnDestroyed()
{
    // Books an answer whose routine had not come to it yet. Without SaveManager there is nowhere
    // to record it.
    if (unbooked && SaveManager::me) unbooked();
}

}  // namespace MyGame
