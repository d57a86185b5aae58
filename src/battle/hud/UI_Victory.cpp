#include "battle/hud/UI_Victory.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/LevelData.h"
#include "battle/field/EnemyOpen.h"
#include "battle/hud/SettingPanel.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "economy/services/ADManager.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using engine::Image;
using engine::Text;

const engine::Class<UI_Victory> UI_Victory::listed = engine::Class<UI_Victory>("UI_Victory")
                                                         .Field("tx_title", &UI_Victory::tx_title)
                                                         .Field("tx_waveProgress", &UI_Victory::tx_waveProgress)
                                                         .Field("slider_progress", &UI_Victory::slider_progress)
                                                         .Field("tx_tip", &UI_Victory::tx_tip)
                                                         .Field("iconGrid", &UI_Victory::iconGrid)
                                                         .Field("btn_lookAD", &UI_Victory::btn_lookAD)
                                                         .Field("btn_returnToHome", &UI_Victory::btn_returnToHome)
                                                         .Operation("BtnLookAD", &UI_Victory::BtnLookAD);

void UI_Victory::CallMe()
{
    GameManager::b_startBattle = false;
    kCreatRandomRoleManager::me->ClearPannel();
    IdleModeManager::me->ResetTanksAndClearEnemys();

    SetTip();
    SetIcons(SaveManager::me->getLevelItems);
    SetCanDouble(EnemyOpen::me->_waveOver > 0);
    btn_returnToHome->pressed.Set(*this, [this] { StartRoutine(WaitAndToNext()); });
    AudioControl::me->GoResultMusic(EnemyOpen::b_isVictory);
    BackendManager::me->b_rankNeedUpData = true;
}

void UI_Victory::SetTip()
{
    const int waves = EnemyOpen::me->_waveOver;
    const std::string held = std::to_string(waves) + "/" + std::to_string(EnemyOpen::_waveMax);
    const bool b_won = EnemyOpen::b_isVictory;
    tx_title->text = LG::St(b_won ? "L_ui_victory" : "L_ui_defeat");
    tx_title->colour = b_won ? UIManager::color_yellow : UIManager::color_white;
    tx_waveProgress->text =
        b_won ? LG::St("L_waveProgressOver") : UIManager::ReplaceF1(LG::St("L_waveProgressf1"), held);
    slider_progress->SetValue(EnemyOpen::me->WaveOverPercent());

    const int next = LevelData::XunHuanDataLine(SaveManager::me->_getLevelID) + 2;
    tx_tip->text =
        b_won ? UIManager::ReplaceF1(LG::St("L_ui_nextStageOpen"), std::to_string(next)) : LG::St("L_ui_defeatTip");
}

// ==== rewards

void UI_Victory::SetIcons(const engine::OrderedMap<std::string, int>& getLevelItems)
{
    for (const ObjectRef& slot : iconGrid) slot->SetActive(false);
    dic_saveChild_count.clear();

    const float progress = EnemyOpen::me->WaveOverPercent();
    const bool b_firstClear = LevelData::b_firstLevel && progress >= 1;
    int child = 0;
    for (const auto& [itemKey, count] : getLevelItems) {
        const bool b_onlyFirst = itemKey.find("888") != itemKey.npos;
        if (b_onlyFirst && !b_firstClear) continue;
        if (child == int(iconGrid.size())) break;
        SetIconSprite(child++, itemKey, count, progress);
    }
}

void UI_Victory::SetIconSprite(int _child, const std::string& itemKey, int _count, float _waveProgress)
{
    const int line = UIManager::StringToIntList(itemKey).front();
    const ItemDataClass& item = SaveManager::me->dataItemM[line];
    dic_saveChild_count[_child] = _count;

    engine::Object& slot = *iconGrid[_child];
    slot.SetActive(true);
    slot.Child(0)->Get<Image>()->sprite = UIManager::GetQualityBg(item.quality);
    slot.Child(1)->Get<Image>()->sprite = item.icon;
    Text& tx_count = *slot.Child(2)->Get<Text>();
    tx_count.text = UIManager::ToThousand(engine::RoundedWhole(_count * _waveProgress));
    tx_count.colour = UIManager::color_white;
    slot.Get<UI_Description>()->SetItemDes(line);
}

// ==== once more for an ad

void UI_Victory::SetCanDouble(bool b_can)
{
    btn_lookAD->SetEnabled(b_can);
    UIManager::SetImageGray(*btn_lookAD->object->Get<Image>(), !b_can);
}

void UI_Victory::LockLookADBtn()
{
    SetCanDouble(false);
    for (const auto& [child, count] : dic_saveChild_count) {
        Text& tx_count = *iconGrid[child]->Child(2)->Get<Text>();
        tx_count.text = UIManager::ToThousand(2 * count);
        tx_count.colour = UIManager::color_green;
    }
}

void UI_Victory::BtnLookAD() { StartRoutine(LookADIE()); }

engine::Routine UI_Victory::LookADIE()
{
    UIManager::openWait = true;
    co_await engine::Until([] { return !SaveManager::saveLevelDataDoing; });
    ADManager::me->ShowRewardedVideo_Action(*this, [] {
        SaveManager::me->Server_SaveLevelXunHuan(SaveManager::me->_getLevelID, EnemyOpen::me->_waveOver,
                                                 EnemyOpen::me->WaveOverPercent(), true);
    });
}

// ==== the way back

engine::Routine UI_Victory::WaitAndToNext()
{
    if (SaveManager::saveLevelDataDoing) UIManager::openWait = true;
    co_await engine::Until([] { return !SaveManager::saveLevelDataDoing && !IdleModeManager::b_clearEnmyDoing; });

    SaveManager::me->LordLevel_CheckUP();
    SettingPanel::me->RetrunToLobby();
    IdleModeManager::b_inBattle = false;
    UIManager::uiManager->SetChildClosePannel(*object);
}

}  // namespace MyGame
