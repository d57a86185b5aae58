#include "economy/rewards/UI_LevelStageReward.h"

#include <algorithm>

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
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

const Class<UI_LevelStageButton> UI_LevelStageButton::listed =
    Class<UI_LevelStageButton>("UI_LevelStageButton")
        .Field("_selectDataLine", &UI_LevelStageButton::_selectDataLine)
        .Field("redPoint", &UI_LevelStageButton::redPoint);

const Class<UI_LevelStageReward> UI_LevelStageReward::listed =
    Class<UI_LevelStageReward>("UI_LevelStageReward").Operation("BtnGetRward", &UI_LevelStageReward::BtnGetRward);

static const LevelStageRewardDataClass& StepOf(const UI_LevelStageButton& com)
{
    return SaveManager::me->dataLevelStageRewardM[com._selectDataLine];
}

void UI_LevelStageButton::ResetShow()
{
    const SaveManager& player = *SaveManager::me;
    b_itemGetOver = std::ranges::count(player.overStageRewardList, _selectDataLine) > 0;
    b_canGet = !b_itemGetOver && player.dic_levelOpen.contains(StepOf(*this).previousLevel);
    redPoint->SetActive(b_canGet);
    Get<Image>()->sprite = BundleManager::me->LoadHeadSpriteAB(
        "icon_icon_markcom", b_itemGetOver ? "stageicon_off.png" : "stageicon_on.png");
}

void UI_LevelStageReward::BtnGetRward(Ref<Object> box)
{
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
                                : UIManager::ReplaceF1(LG::St("L_StageRe_0"), UIManager::LevelName(step.previousLevel));
    UI_PopCom::me->CallItemShow(contents, des, LG::St("L_queding"), LG::St("L_jiangli"));
}

void UI_LevelStageReward::SaveToServer_OpenStageBox(UI_LevelStageButton& com)
{
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_huoquzhong"));
    BackendManager::me->AskOnce(
        "GetLevelStageReward", {{"rc_dataLine", std::to_string(com._selectDataLine)}},
        [me = Ref(*this), box = Ref(com)](const Json& answer) {
            if (me) me->StartRoutine(me->GetLevelStageReward_OverSet(answer, box));
        },
        [](const BackendError&) { UIManager::uiManager->CallWaitBuyPannle(false); });
}

Routine UI_LevelStageReward::GetLevelStageReward_OverSet(Json obj, Ref<UI_LevelStageButton> com)
{
    co_await Until([] { return UIManager::b_canClosBuyWait; });
    UIManager::uiManager->CallWaitBuyPannle(false);
    if (BackendManager::jsonStringToHashtable(obj).empty()) {
        Log("失败：obj == null");
        co_return;
    }
    SaveManager::me->overStageRewardList.push_back(com->_selectDataLine);
    ItemManager::CreatLocalAndShowMoreTypeItems(obj);
    com->ResetShow();
}

}  // namespace MyGame
