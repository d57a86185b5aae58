/*
 * Shows the result of a battle and leads back to the lobby. CallMe ends the battle, picks the
 * advice, has the field cleared, then fills in the outcome, the rewards and the buttons. The
 * rewards come from one of two lists and are scaled by the share of waves held. The count of each
 * filled slot is kept in dic_saveChild_count, which LockLookADBtn reads, so the rewards have to be
 * shown before that button is set. The ad button and the return button each start a routine that
 * first waits for the save of the level to end.
 */
#include "battle/hud/UI_Victory.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/LevelData.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/SupplyHome.h"
#include "battle/hud/SettingPanel.h"
#include "battle/picks/SkillButton.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "data/Tasks.h"
#include "economy/services/ADManager.h"
#include "economy/services/AttributionManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/LoopLevels.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/popups/UI_Description.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

const engine::Class<UI_VictoryItem> UI_VictoryItem::listed = engine::Class<UI_VictoryItem>("UI_VictoryItem")
                                                                 .Field("frame", &UI_VictoryItem::frame)
                                                                 .Field("icon", &UI_VictoryItem::icon)
                                                                 .Field("count", &UI_VictoryItem::count)
                                                                 .Field("tx_name", &UI_VictoryItem::tx_name);

const engine::Class<UI_Victory> UI_Victory::listed = engine::Class<UI_Victory>("UI_Victory")
                                                         .Field("tx_title", &UI_Victory::tx_title)
                                                         .Field("tx_waveProgress", &UI_Victory::tx_waveProgress)
                                                         .Field("slider_progress", &UI_Victory::slider_progress)
                                                         .Field("tx_tip", &UI_Victory::tx_tip)
                                                         .Field("tx_advice", &UI_Victory::tx_advice)
                                                         .Field("won", &UI_Victory::won)
                                                         .Field("lost", &UI_Victory::lost)
                                                         .Field("iconGrid", &UI_Victory::iconGrid)
                                                         .Field("btn_lookAD", &UI_Victory::btn_lookAD)
                                                         .Field("btn_returnToHome", &UI_Victory::btn_returnToHome)
                                                         .Operation("BtnLookAD", &UI_Victory::BtnLookAD);

// What would have helped in this battle, if the base has fallen, or else helps in the next one.
static const char* Advice()
{
    // The first check that holds decides, so moving one changes which text wins. Pairs are looked
    // at before the base, so that advice can appear while the base still stands; it takes a count
    // of three, as two is not above onePair.
    constexpr int onePair = 2, manySummons = 5;
    const GameManager& field = *GameManager::gameManager;
    if (GameManager::CanMergeCount() > onePair) return "L_ui_advicePairs";  // whoever merges leaves no more
    if (SupplyHome::me->_hp > 0) return "L_ui_defeatAdvice";
    const bool b_haveSkills = !UI_Dialogue::B_isNewGame();
    // B_isNewGame is asked first, so in a new game this line does not touch the skill buttons.
    const bool b_haveCore = b_haveSkills && field.skillButtons[int(PlayerSkill::callRole)]->B_IsReady();
    if (b_haveCore && GameManager::B_HasRoom()) return "L_ui_adviceCore";
    if (kCreatRandomRoleManager::me->B_CanPay(manySummons)) return "L_ui_advicePoints";

    // Empty entries in the list are passed over, and a boss counts only while it is in battle.
    const bool b_boss = std::ranges::any_of(field.allEnemys, [](const engine::Ref<EnemyAI>& enemy) {
        return enemy && enemy->IsInBattle() && enemy->thisIsBoss;
    });
    return b_haveSkills && b_boss ? "L_ui_adviceBoss" : "L_ui_defeatAdvice";
}

void UI_Victory::CallMe()
{
    GameManager::b_startBattle = false;
    tx_advice->text = LG::St(Advice());  // before the field is cleared
    UnLoadAsset();
    tx_tip->text.clear();
    kCreatRandomRoleManager::me->ClearPannel();
    IdleModeManager::me->ResetTanksAndClearEnemys();
    GameManager::gameManager->AllTankDown();

    // The panel is on screen already, so only the way back waits for the field to be clear.
    SetTip();
    ShowRewards();
    // Also undoes what the last result may have left, a locked button and green counts. It needs
    // the counts that ShowRewards has just stored.
    LockLookADBtn(false);
    AudioControl::me->GoResultMusic(EnemyOpen::b_isVictory);
    BackendManager::me->b_rankNeedUpData = true;
    ReturnBtnSet();
}

// Assets go with their last user, so all there is to let go of is open bundles.
void UI_Victory::UnLoadAsset()
{
    // Counts first and then tests, so the third and the sixth opening break the bundles, not the
    // first.
    if (++_unloadAssetsValue % 3 == 0) BundleManager::me->BreakAB();
}

void UI_Victory::ReturnBtnSet()
{
    btn_returnToHome->pressed.Set(*this, [this] { StartRoutine(WaitAndToNext()); });
}

void UI_Victory::SetTip()
{
    const int waves = EnemyOpen::me->_waveOver;
    const std::string held = std::to_string(waves) + "/" + std::to_string(EnemyOpen::_waveMax);
    const bool b_won = EnemyOpen::b_isVictory;
    won->SetActive(b_won);
    lost->SetActive(!b_won);
    tx_title->text = LG::St(b_won ? "L_ui_victory" : "L_ui_defeat");
    tx_title->colour = b_won ? UIManager::color_yellow : UIManager::color_white;
    // A defeat after 12 of 30 waves puts "12/30" into the text; a victory has a fixed text and
    // leaves held unused.
    tx_waveProgress->text =
        b_won ? LG::St("L_waveProgressOver") : UIManager::ReplaceF1(LG::St("L_waveProgressf1"), held);
    slider_progress->SetValue(EnemyOpen::me->WaveOverPercent());
}

// ==== rewards

void UI_Victory::ShowRewards()
{
    ResetIconSprite();
    SaveManager& save = *SaveManager::me;
    // Without the flag, the list that SaveManager holds is shown and nothing below runs.
    if (!save.b_levelHavePerItem) return SetIcons(save.getLevelItems);

    // In some modes only the backend knows them.
    if (!save.serverBackLevelItemArr) return engine::LogError("UI_Victory: the result has brought no list of items");
    // Entries for the same item add up to one slot: 10 and 20 of item 5 become the key "5" with
    // 30. The number turns into text because SetIcons reads the item out of a text key.
    Rewards granted;
    for (const ItemCount& reward : *save.serverBackLevelItemArr)
        granted[std::to_string(reward.item)] += int(reward.count);
    SetIcons(granted);
    // The flag is used up here; unless it is set again, the next result shows getLevelItems.
    save.b_levelHavePerItem = false;
}

void UI_Victory::ResetIconSprite()
{
    for (const engine::Ref<UI_VictoryItem>& slot : iconGrid) slot->object->SetActive(false);
    // Counts left from an earlier result would make LockLookADBtn write into slots that are hidden
    // now.
    dic_saveChild_count.clear();
}

void UI_Victory::SetIcons(const Rewards& getLevelItems)
{
    const float progress = EnemyOpen::me->WaveOverPercent();
    // Being the first try at the level is not enough: with 29 of 30 waves held, the rewards for a
    // first clear stay out.
    const bool b_firstClear = LevelData::b_firstLevel && progress >= 1;
    int child = 0;
    for (const auto& [itemKey, count] : getLevelItems) {
        // A skipped reward uses up no slot, since child moves on only when one is filled, so the
        // icons stand without gaps. Rewards beyond the last slot are not shown.
        if (Rules::IsOnlyForFirstClear(itemKey) && !b_firstClear) continue;
        if (child == int(iconGrid.size())) break;
        SetIconSprite(child++, itemKey, count, progress);
    }
}

void UI_Victory::SetIconSprite(int _child, const std::string& itemKey, int _count, float _waveProgress)
{
    // The first number in the key is the line of the item in dataItemM, so a key must hold at
    // least one number.
    const int line = UIManager::StringToIntList(itemKey).front();
    const ItemDataClass& item = SaveManager::me->dataItemM[line];
    // 40 pieces at a progress of 0.3 give 12, while a single piece rounds to 0 and its icon turns
    // grey. The rounded count is what gets stored, so the doubled one is exactly twice what was on
    // screen.
    const int count = dic_saveChild_count[_child] = engine::RoundedWhole(_count * _waveProgress);

    UI_VictoryItem& slot = *iconGrid[_child];
    slot.object->SetActive(true);
    slot.frame->sprite = UIManager::GetQualityBg(item.quality);
    slot.icon->sprite = item.icon;
    for (const engine::Ref<engine::Image>& picture : {slot.frame, slot.icon})
        UIManager::SetImageGray(*picture, count == 0);  // it takes more waves
    slot.count->text = UIManager::ToThousand(count);
    slot.tx_name->text = LG::St(item.name);
    slot.Get<UI_Description>()->SetItemDes(line);
}

// ==== once more for an ad

void UI_Victory::LockLookADBtn(bool b_active)
{
    const bool b_off = b_active || EnemyOpen::me->_waveOver == 0;  // twice nothing is not worth an ad
    btn_lookAD->SetEnabled(!b_off);
    UIManager::SetImageGray(*btn_lookAD->Get<engine::Image>(), b_off);

    // Works from the stored counts and not from the texts, so a second call with true still shows
    // 24 for 12.
    for (const auto& [child, count] : dic_saveChild_count) {
        engine::Text& tx_count = *iconGrid[child]->count;
        tx_count.colour = b_active ? UIManager::color_green : UIManager::color_white;
        if (b_active) tx_count.text = UIManager::ToThousand(2 * count);
    }
}

engine::Routine UI_Victory::LookADIE()
{
    UIManager::openWait = true;
    // The callback below saves the same level again, so the first save has to be over by then.
    co_await engine::Until([] { return !SaveManager::saveLevelDataDoing; });
    co_await engine::EndOfFrame();
    // The action counts the ad for the tasks and sends the level once more, with the same waves
    // and progress as the result on screen.
    ADManager::me->ShowRewardedVideo_Action(*this, [] {
        SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
        SaveManager::me->Server_SaveLevelXunHuan(SaveManager::me->_getLevelID, EnemyOpen::me->_waveOver,
                                                 EnemyOpen::me->WaveOverPercent(), true);
    });
    AttributionManager::Attribution_VictoryDoubleGet();
}

// ==== the way back

engine::Routine UI_Victory::WaitAndToNext()
{
    // The wait display is asked for only while a save runs; the clearing of the field is waited
    // for as well, but without it.
    if (SaveManager::saveLevelDataDoing) UIManager::openWait = true;
    co_await engine::Until([] { return !SaveManager::saveLevelDataDoing && !IdleModeManager::b_clearEnmyDoing; });

    SettingPanel::me->ReadyLoadLoading();
    SaveManager::me->LordLevel_CheckUP();
    UIManager::uiManager->SetChildClosePannel(*object);
    SettingPanel::me->RetrunToLobby();
    IdleModeManager::me->LeaveResult();
    object->SetActive(false);
}

}  // namespace MyGame
