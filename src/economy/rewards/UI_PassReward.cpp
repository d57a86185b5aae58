#include "economy/rewards/UI_PassReward.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "economy/store/StoreOffer.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Claims.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<GfitPackType> UI_PassReward::Action_BuyPass;
Callback<> UI_PassReward::action_ResetChildsStatus;

const Class<UI_PassRewardChild> UI_PassRewardChild::listed =
    Class<UI_PassRewardChild>("UI_PassRewardChild")
        .Field("items", &UI_PassRewardChild::items)
        .Field("tx_need", &UI_PassRewardChild::tx_need)
        .Field("progressSlider", &UI_PassRewardChild::progressSlider);

const Class<UI_PassReward> UI_PassReward::listed = Class<UI_PassReward>("UI_PassReward")
                                                       .Field("grid", &UI_PassReward::grid)
                                                       .Field("childCach", &UI_PassReward::childCach)
                                                       .Field("btn_buyPassNormal", &UI_PassReward::btn_buyPassNormal)
                                                       .Field("btn_buyPassHigh", &UI_PassReward::btn_buyPassHigh)
                                                       .Field("obj_buyOverNormal", &UI_PassReward::obj_buyOverNormal)
                                                       .Field("obj_buyOverHigh", &UI_PassReward::obj_buyOverHigh)
                                                       .Field("outRedPoint", &UI_PassReward::outRedPoint)
                                                       .Operation("BtnOpenSet", &UI_PassReward::BtnOpenSet)
                                                       .Operation("BtnCloseSet", &UI_PassReward::BtnCloseSet)
                                                       .Operation("Server_Complet", &UI_PassReward::Server_Complet)
                                                       .Operation("BtnBuy", &UI_PassReward::BtnBuy);

// ---- what the player may have

constexpr int columns = 3;
enum class PassStatus { locked, open, taken };

static std::string ColumnKey(int column) { return "item" + std::to_string(column + 1); }

static PassStatus PassStatusOf(int line, int column)
{
    const SaveManager& player = *SaveManager::me;
    const std::vector<std::string> taken = ValueOr(player.overPassCountRewardList, line, {});
    if (std::ranges::count(taken, ColumnKey(column))) return PassStatus::taken;

    const Rules::OwnedPasses passes{StoreOffer::Owns(GfitPackType::passNormalPack),
                                    StoreOffer::Owns(GfitPackType::passHighPack)};
    const bool b_open =
        Rules::PassRewardIsOpen(player.dataPassReward[line], column, player.GetNowXHMyMaxLayer(), passes);
    return b_open ? PassStatus::open : PassStatus::locked;
}

// ---- one step

void UI_PassRewardChild::SetMe(int _dataLine)
{
    _myDataLine = _dataLine;
    const LevelStageRewardDataClass& step = SaveManager::me->dataPassReward[_dataLine];
    tx_need->text = UIManager::ReplaceF1(LG::St("L_lv_layer"), std::to_string(step._needStar + 1));
    for (int column = 0; column < columns; ++column)
        Rewards::Show(*items->Child(column)->FindChild("slot"), Rules::ReadReward(Rules::RewardCell(step, column)));
    OverSetMeStatus();
}

void UI_PassRewardChild::OverSetMeStatus()
{
    for (int column = 0; column < columns; ++column) {
        const PassStatus status = PassStatusOf(_myDataLine, column);
        const Object& item = *items->Child(column);
        item.FindChild("btn_get")->SetActive(status == PassStatus::open);
        item.FindChild("im_lock")->SetActive(status == PassStatus::locked);
        item.FindChild("im_getOver")->SetActive(status == PassStatus::taken);
    }
    ShowProGressSlider();
}

// The way to the next step.
void UI_PassRewardChild::ShowProGressSlider()
{
    const auto& steps = SaveManager::me->dataPassReward;
    const bool b_last = _myDataLine == steps.Count() - 1;
    progressSlider->SetActive(!b_last);
    if (b_last) return;

    const int own = steps[_myDataLine]._needStar, next = steps[_myDataLine + 1]._needStar;
    progressSlider->Get<Slider>()->SetValue(float(SaveManager::me->GetNowXHMyMaxLayer() - own) / float(next - own));
}

// ---- all of them

void UI_PassReward::OnCreated() { action_ResetChildsStatus.Bind(*this, &UI_PassReward::ResetChilsStatus); }

void UI_PassReward::BtnOpenSet()
{
    if (grid->ChildCount() == 0) CreatChilds();
    ResetChilsStatus();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_PassReward::BtnCloseSet()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_PassReward::CreatChilds()
{
    for (int line = 0; line < SaveManager::me->dataPassReward.Count(); ++line) {
        Object& row = childCach->object->Copy(grid.Get());
        row.SetActive(true);
        row.Get<UI_PassRewardChild>()->SetMe(line);
    }
}

struct OpenReward {
    int line, column;
};
static std::vector<OpenReward> OpenRewards()
{
    std::vector<OpenReward> open;
    for (int line = 0; line < SaveManager::me->dataPassReward.Count(); ++line)
        for (int column = 0; column < columns; ++column)
            if (PassStatusOf(line, column) == PassStatus::open) open.push_back({line, column});
    return open;
}

void UI_PassReward::ResetChilsStatus()
{
    for (const Ref<UI_PassRewardChild>& row : grid->GetAllBelow<UI_PassRewardChild>(true)) row->OverSetMeStatus();
    outRedPoint->SetActive(!OpenRewards().empty());

    const bool b_normal = StoreOffer::Owns(GfitPackType::passNormalPack),
               b_high = StoreOffer::Owns(GfitPackType::passHighPack);
    btn_buyPassNormal->SetActive(!b_normal && Action_BuyPass.IsBound());
    btn_buyPassHigh->SetActive(!b_high && Action_BuyPass.IsBound());
    obj_buyOverNormal->SetActive(b_normal);
    obj_buyOverHigh->SetActive(b_high);
}

void UI_PassReward::BtnBuy(bool b_high)
{
    Action_BuyPass(b_high ? GfitPackType::passHighPack : GfitPackType::passNormalPack);
}

void UI_PassReward::Server_Complet()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::claim);
    std::vector<std::string> claims;
    for (const auto& [line, column] : OpenRewards()) {
        claims.push_back(std::to_string(line) + "|" + ColumnKey(column));
        SaveManager::me->overPassCountRewardList[line].push_back(ColumnKey(column));
    }
    if (claims.empty()) return;

    const auto onAnswer = [me = Ref(*this)](const Json& answer) {
        UIManager::openWait = false;
        if (answer.is_null()) {
            LogError("失败:奖励异常,作弊嫌疑,踢回登入");
            return BackendManager::me->ErrorToRetrun(true);
        }
        Rewards::PopUp(Rewards::Receive(answer));
        if (me) me->ResetChilsStatus();
    };
    UIManager::openWait = true;
    BackendManager::me->Ask("GetPassReward", {{"rc_dataLines", BackendManager::CloudList(claims)}}, onAnswer,
                            {"通行证奖励领取失败", 3});
}

}  // namespace MyGame
