#include "economy/rewards/UI_ListReward.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Claims.h"
#include "rules/LoopLevels.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

const Class<UI_ListRewardChild> UI_ListRewardChild::listed =
    Class<UI_ListRewardChild>("UI_ListRewardChild")
        .Field("box", &UI_ListRewardChild::box)
        .Field("tx_needStage", &UI_ListRewardChild::tx_needStage);

const Class<UI_ListReward> UI_ListReward::listed = Class<UI_ListReward>("UI_ListReward")
                                                       .Field("grid", &UI_ListReward::grid)
                                                       .Field("ui_childCach", &UI_ListReward::ui_childCach)
                                                       .Operation("Server_Complet", &UI_ListReward::Server_Complet)
                                                       .Operation("Close", &UI_ListReward::Close);

// ---- one layer

constexpr int boxes = 3;
enum class BoxStatus { locked, open, taken };

static std::string Entry(int line, int box) { return std::to_string(line) + "|" + std::to_string(box); }

static BoxStatus StatusOf(int line, int box)
{
    const SaveManager& player = *SaveManager::me;
    if (std::ranges::count(player.overLayerRewardList, Entry(line, box))) return BoxStatus::taken;

    const int waves = ValueOr(player.dic_levelOpen, Rules::LoopLevelID(line), 0);
    const LevelStageRewardDataClass& step = player.dataXunHuanLayerReward[line];
    return Rules::LayerBoxIsOpen(step, box, player.GetNowXHMyMaxLayer(), waves) ? BoxStatus::open : BoxStatus::locked;
}

void UI_ListRewardChild::InitMe(int _dataLine, bool isLast)
{
    _myDataLine = _dataLine;
    b_iAmLast = isLast;
    const int layer = SaveManager::me->dataXunHuanLayerReward[_dataLine]._needStar;
    tx_needStage->text = UIManager::ReplaceF1(LG::St("L_lv_layer"), std::to_string(layer + 1));
    StatusCheckAndShow();
}

void UI_ListRewardChild::StatusCheckAndShow()
{
    const LevelStageRewardDataClass& step = SaveManager::me->dataXunHuanLayerReward[_myDataLine];
    for (int i = 0; i < boxes; ++i) {
        const BoxStatus status = StatusOf(_myDataLine, i);
        const Object& shown = *box->Child(i);
        shown.Find("btn_Complete")->SetActive(status == BoxStatus::open);
        shown.Find("im_getOver")->SetActive(status == BoxStatus::taken);
        Rewards::ShowAll(*shown.Find("grid"), {Rules::ReadReward(Rules::RewardCell(step, i))});

        // The way to the next box is walked once that one is open.
        const bool b_end = b_iAmLast && i == boxes - 1;
        const Ref<Object> way = shown.Find("slider_vaule");
        way->SetActive(!b_end);
        if (b_end) continue;
        const int next = _myDataLine * boxes + i + 1;
        way->Get<Slider>()->SetValue(StatusOf(next / boxes, next % boxes) == BoxStatus::locked ? 0 : 1);
    }
}

std::vector<std::string> UI_ListRewardChild::OpenBoxes() const
{
    std::vector<std::string> open;
    for (int i = 0; i < boxes; ++i)
        if (StatusOf(_myDataLine, i) == BoxStatus::open) open.push_back(Entry(_myDataLine, i));
    return open;
}

// ---- the list

constexpr int layersAhead = 19;

void UI_ListReward::CallMe()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(true);
    if (grid->ChildCount() == 0) CreatAllChild();
}

// Layers whose last box was taken are left out, except the latest one that was cleared.
void UI_ListReward::CreatAllChild()
{
    const auto& steps = SaveManager::me->dataXunHuanLayerReward;
    int reached = 0;
    for (int line = 0; line < steps.Count(); ++line)
        reached += steps[line]._needStar <= SaveManager::me->GetNowXHMyMaxLayer();

    const int shown = std::min(reached + layersAhead, steps.Count());
    for (int line = 0; line < shown; ++line) {
        if (line < reached - 1 && StatusOf(line, boxes - 1) == BoxStatus::taken) continue;
        Object& row = ui_childCach->object->Copy(grid.Get());
        row.SetActive(true);
        row.Get<UI_ListRewardChild>()->InitMe(line, line == shown - 1);
    }
}

void UI_ListReward::Server_Complet()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::claim);
    std::vector<std::string> claims;
    for (const Ref<UI_ListRewardChild>& row : grid->GetAllBelow<UI_ListRewardChild>(true))
        std::ranges::copy(row->OpenBoxes(), std::back_inserter(claims));
    Close();
    if (claims.empty()) return;

    std::ranges::copy(claims, std::back_inserter(SaveManager::me->overLayerRewardList));
    const auto onAnswer = [list = Ref(*this)](const Json& answer) {
        UIManager::openWait = false;
        if (answer.is_null()) {
            LogError("失败:奖励异常,作弊嫌疑,踢回登入");
            return BackendManager::me->ErrorToRetrun(true);
        }
        Rewards::PopUp(Rewards::Receive(answer));
        LobbyManager::me->ActiveRedPoint_ListReward(false);
        if (!list) return;
        for (const Ref<UI_ListRewardChild>& row : list->grid->GetAllBelow<UI_ListRewardChild>(true))
            row->StatusCheckAndShow();
    };
    UIManager::openWait = true;
    BackendManager::me->Ask("GetLevelStarReward",
                            {{"rc_dataLines", BackendManager::CloudList(claims)}, {"rc_type", "0"}}, onAnswer,
                            {"奖励领取失败", 3});
}

void UI_ListReward::Close()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->SetClosePannel(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    LobbyManager::me->CloseListRewardSet();
}

}  // namespace MyGame
