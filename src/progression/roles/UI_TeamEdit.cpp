/*
 * Holds the selected role and carries out its next step, a level or a breakthrough. Drawing runs
 * from SetLeftDetail through UpdateUI to UpdateButtonStates, which decides between the two steps
 * and shows the price. LevelUp and Breakthrough check, pay, store the result in SaveManager, queue
 * it for the backend and then draw again. Most of this works on selectChKey, so it has to be set
 * before a role is shown; -1 means that none is.
 */
#include "progression/roles/UI_TeamEdit.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/hud/UI_TankAttShow.h"
#include "data/Tasks.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/book/UI_HandBook.h"
#include "progression/roles/CharacterUpgradeManager.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/roles/UI_ChHead.h"
#include "progression/roles/UI_Left.h"
#include "progression/roles/UI_Traits.h"
#include "progression/talents/UI_Talent.h"
#include "rules/Roles.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_TipBillboard.h"

namespace MyGame {

using namespace engine;

Ref<UI_TeamEdit> UI_TeamEdit::me;

const Class<UI_TeamEdit> UI_TeamEdit::listed =
    Class<UI_TeamEdit>("UI_TeamEdit")
        .Static("me", &UI_TeamEdit::me)
        .Field("selectChKey", &UI_TeamEdit::selectChKey)
        .Field("LeftPannel", &UI_TeamEdit::LeftPannel)
        .Field("ChBagPannel", &UI_TeamEdit::ChBagPannel)
        .Field("greenPoint_out", &UI_TeamEdit::greenPoint_out)
        .Field("headPrefab", &UI_TeamEdit::headPrefab)
        .Field("attPannel", &UI_TeamEdit::attPannel)
        .Field("efLevelUps", &UI_TeamEdit::efLevelUps)
        .Field("needGroup", &UI_TeamEdit::needGroup)
        .Field("mark_levelMax", &UI_TeamEdit::mark_levelMax)
        .Field("tx_nextLevel", &UI_TeamEdit::tx_nextLevel)
        .Field("tx_needGold", &UI_TeamEdit::tx_needGold)
        .Field("tx_needChip", &UI_TeamEdit::tx_needChip)
        .Field("tx_breakthroughNeed", &UI_TeamEdit::tx_breakthroughNeed)
        .Field("slider_chip", &UI_TeamEdit::slider_chip)
        .Field("obj_canUpGreenPoint", &UI_TeamEdit::obj_canUpGreenPoint)
        .Field("btn_upgradeButton", &UI_TeamEdit::btn_upgradeButton)
        .Field("btn_breakthroughButton", &UI_TeamEdit::btn_breakthroughButton)
        .Field("btn_close", &UI_TeamEdit::btn_close)
        .Operation("BtnOpenSet", &UI_TeamEdit::BtnOpenSet)
        .Operation("BtnCloseSet", &UI_TeamEdit::BtnCloseSet)
        .Operation("LevelUp", &UI_TeamEdit::LevelUp)
        .Operation("Breakthrough", &UI_TeamEdit::Breakthrough)
        .Operation("BtnReadyToTeam", &UI_TeamEdit::BtnReadyToTeam);

void UI_TeamEdit::OnCreated()
{
    me = *this;
    // Without a login there is no player data to work with, so the first scene is loaded instead.
    // OnStarted makes the same test, since it can still run before the scene changes.
    if (!SaveManager::me) {
        Scenes::Load(0);  // nobody has logged in
        return;
    }
    if (!SaveManager::itsNewGame) return;

    Log("这是新账号！");  // a new account
    SaveManager::me->SaveDataNowTimeToCloud();
    // Cleared so that the time of a new account is saved just once, even when this screen is
    // created again.
    SaveManager::itsNewGame = false;
}

void UI_TeamEdit::OnStarted()
{
    if (!SaveManager::me) return;  // the login is on its way

    ResetAniAndPannle();
    greenPoint_out->SetActive(false);
    for (const auto& [chKey, head] : chHeadDic) head->ShowSlider();
    SaveManager::gamePause = false;
    SaveManager::me->itemsChanged.Add(*this, [this] {
        // Gold or stones may have changed, and with them the colour of the price and the grey of
        // the button. With no role selected there is no price to look up.
        if (selectChKey >= 0) UpdateButtonStates();
    });
}

// ==== the screen

void UI_TeamEdit::BtnOpenSet()
{
    iAmOpen = true;
    UIManager::uiManager->SetChildOpenPannel(*object);
}

void UI_TeamEdit::BtnCloseSet()
{
    // Clears the selection as well, so whoever still needs the role must copy its key before
    // closing.
    ResetAniAndPannle();
    UIManager::uiManager->SetChildClosePannel(*object);
}

void UI_TeamEdit::ResetAniAndPannle()
{
    iAmOpen = false;
    selectChKey = -1;
    UIManager::uiManager->SetChildClosePannel(*LeftPannel);
}

// ==== the selected role

void UI_TeamEdit::SetLeftDetail(int chKey)
{
    UIManager::uiManager->CloseDescription();
    // UpdateUI draws the attributes and talents of chKey, but the buttons and the price of
    // selectChKey. Both have to be the same role, or the panel mixes two.
    UpdateUI(chKey);
    UI_Left::Ac_CallLeftSet();
}

void UI_TeamEdit::UpdateUI(int chKey)
{
    ResetAtt(chKey);
    UI_Talent::me->ResetTalentPannle(chKey);
    UI_Talent::me->CheckTalentUnlock(SaveManager::me->Get_ChKey_Level(chKey), chKey);
    UI_Traits::Ac_UpgradUI();
    UpdateButtonStates();
}

void UI_TeamEdit::ResetAtt(int chKey) { attPannel->SetShowTankAtt_Lobby(chKey); }

void UI_TeamEdit::UpdateButtonStates()
{
    const int level = SaveManager::me->Get_ChKey_Level(selectChKey);
    // Reaching the top level is not enough: the role must also have broken through there. Until
    // then it is not marked as full.
    const bool b_max = B_RoleIsMax(level, selectChKey);
    const bool b_breakthrough = CharacterUpgradeManager::me->IsBreakthroughLevel(level, selectChKey);
    const bool b_levelUp = !b_max && !b_breakthrough;

    mark_levelMax->SetActive(b_max);
    needGroup->SetActive(!b_max);
    btn_upgradeButton->object->SetActive(b_levelUp);
    btn_breakthroughButton->object->SetActive(b_breakthrough);
    // The parent is switched, so that whatever stands around the number goes with it.
    tx_nextLevel->object->Parent()->SetActive(b_levelUp);
    tx_nextLevel->text = std::to_string(level + 1);
    // Both calls write to the same chip text, slider and green point. A level-up is ruled out at a
    // breakthrough level, so they do not overwrite each other; a full role has no price at all.
    if (b_levelUp) ResetNeedExp();
    if (b_breakthrough) ResetBreakthroughNeed();
}

void UI_TeamEdit::ResetNeedExp()
{
    const CharacterUpgradeManager& prices = *CharacterUpgradeManager::me;
    // A level is paid in gold and a breakthrough in stones, each together with chips of the role
    // itself.
    ShowNeed({Item::gold, prices.GetNextLevelNeedEXP(selectChKey)}, prices.GetNextLevelNeedChip(selectChKey),
             *tx_needGold, *btn_upgradeButton);
}

void UI_TeamEdit::ResetBreakthroughNeed()
{
    const CharacterUpgradeManager& prices = *CharacterUpgradeManager::me;
    const int level = SaveManager::me->Get_ChKey_Level(selectChKey);
    ShowNeed({Item::breakthroughStone, prices._BreakthNeedTuPoShi(level)}, prices._BreakthNeedChip(level),
             *tx_breakthroughNeed, *btn_breakthroughButton);
}

void UI_TeamEdit::ShowNeed(const ItemCount& need, int needChip, Text& price, Graphic& button)
{
    // With 30 chips of 40 the text is "30/40", the slider stands at 0.75, the green point is off
    // and the button is grey, however much gold there is. The green point speaks for the chips
    // alone, while the button needs both.
    const int chips = SaveManager::me->Get_ChKey_StarChips(selectChKey);
    const bool b_enough = SaveManager::me->CanPay(need), b_enoughChips = chips >= needChip;
    price.text = UIManager::ToThousand(int(need.count));
    price.colour = b_enough ? UIManager::color_white : UIManager::color_red;
    tx_needChip->text = std::to_string(chips) + "/" + std::to_string(needChip);
    slider_chip->SetValue(float(chips) / float(needChip));
    obj_canUpGreenPoint->SetActive(b_enoughChips);
    UIManager::SetImageGray(button, !b_enough || !b_enoughChips);
}

// ==== the next step

void UI_TeamEdit::LevelUp()
{
    if (selectChKey < 0) return;
    const int level = SaveManager::me->Get_ChKey_Level(selectChKey), newLevel = level + 1;
    // A role at a breakthrough level is turned away without a word, since its panel offers the
    // other button. The second test tells the player what is wrong.
    if (CharacterUpgradeManager::me->IsBreakthroughLevel(level, selectChKey) || B_LevelUpNotEnouth()) return;

    // Both prices are asked for by role alone, so they are fetched while the old level is still
    // stored.
    const int gold = CharacterUpgradeManager::me->GetNextLevelNeedEXP(selectChKey);
    const int chips = CharacterUpgradeManager::me->GetNextLevelNeedChip(selectChKey);
    Spend(Item::gold, gold, chips);
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->OnCharacterUpgrade(selectChKey, newLevel, newLevel, gold, chips);  // no old level
    CallLevelUpEffect();
    AudioControl::me->GoGUIAudio("levelUp");

    // The save holds the new level before UpdateUI runs, because the drawing reads it from there.
    SaveManager::me->Set_ChKey_Level(selectChKey, newLevel);
    BackendManager::me->AddChkeyLevelToReadyDic(selectChKey, newLevel);
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();  // the backend takes the price from what it knows of
    SaveManager::me->AddTaskMainAndSave(TaskType::roleUpLevelCount);
    UpdateUI(selectChKey);
    ResetHeadLevel(selectChKey);
}

// Tells the player what is missing.
bool UI_TeamEdit::B_LevelUpNotEnouth() const
{
    const SaveManager& player = *SaveManager::me;
    // The first test that fails speaks and ends the check, so a player short of both gold and
    // chips hears about the gold. Only missing gold opens the window that shows where to get more.
    if (!player.CanPay({Item::gold, CharacterUpgradeManager::me->GetNextLevelNeedEXP(selectChKey)})) {
        UI_GetWay::me->CallSetMe(Item::gold);
        return true;
    }
    if (player.Get_ChKey_Level(selectChKey) >= Rules::MAX_CHARACTER_LEVEL) {
        UIManager::uiManager->CallPrompt(LG::St("L_team_levelisfull"), Prompt::brief);
        return true;
    }
    if (player.Get_ChKey_StarChips(selectChKey) < CharacterUpgradeManager::me->GetNextLevelNeedChip(selectChKey)) {
        UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
        return true;
    }
    return false;
}

void UI_TeamEdit::Breakthrough()
{
    const CharacterUpgradeManager& prices = *CharacterUpgradeManager::me;
    // The only check of level, stones and chips on this path, and it gives no message.
    if (!prices.CanBreakthroughCharacter(selectChKey)) return;

    const int level = SaveManager::me->Get_ChKey_Level(selectChKey), stones = prices._BreakthNeedTuPoShi(level);
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnCharacterBreakthrough(selectChKey, level, stones);
    Spend(Item::breakthroughStone, stones, prices._BreakthNeedChip(level));
    // What is stored is the level at which the role broke through, not how often it did: a
    // breakthrough at level 20 stores 20. B_RoleIsMax compares this number with the top level. The
    // role's own level does not change.
    SaveManager::me->Set_ChKey_TuPoLevel(selectChKey, level);
    BackendManager::me->AddChkeyTuPoToReadyDic(selectChKey, level);

    AudioControl::me->GoGUIAudioFormChild(GuiSound::breakthrough);
    UI_TipBillboard::Ac_CallMiddleTipDIY(LG::St("L_tupo"), "");
    UI_HandBook::me->ActiveOne("role", selectChKey, level);
    UpdateUI(selectChKey);
    // The chips were spent, so the card in the bag has to show fewer.
    ResetHeadSlider(selectChKey);
}

void UI_TeamEdit::Spend(int item, int count, int chips) const
{
    SaveManager::me->Pay({item, count});
    // The callers pass the price here, not the number of chips that remain.
    SaveManager::me->Set_ChKey_StarChips(selectChKey, chips, false);
}

void UI_TeamEdit::CallLevelUpEffect()
{
    Animator::Fire(*needGroup, "Awake");
    // Off and on again, so the sparks start anew when they are still showing from the last level.
    efLevelUps->SetActive(false);
    efLevelUps->SetActive(true);
    // Without this the call left by the previous level would hide the new sparks too early: for
    // levels at 0 and 0.8 they would go at 1 instead of 1.8.
    CancelDelay(hidingEffect);
    hidingEffect = Delay(1, [this] { efLevelUps->SetActive(false); });
}

void UI_TeamEdit::BtnReadyToTeam()
{
    // Copied before the screen closes, because closing sets selectChKey to -1. The bag is told of
    // the change of mode only after the key is in place.
    readyToTeamChKey = selectChKey;
    UI_ChBag::Action_ChangeRoleMode();
    btn_close->Press();
    // The player chooses in the bag, so it is opened unless it is open already.
    if (!UI_ChBag::me->iAmOpen) UI_ChBag::me->BtnSetInMy();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::panelUp);
}

bool UI_TeamEdit::B_RoleIsMax(int _roleLevel, int _chKey) const
{
    return _roleLevel >= Rules::MAX_CHARACTER_LEVEL &&
           SaveManager::me->Get_ChKey_TuPoLevel(_chKey) >= Rules::MAX_CHARACTER_LEVEL;
}

// ==== cards

UI_ChHead& UI_TeamEdit::SetHeadDetail(int chkey)
{
    // A reference into the map: a missing role gets an empty entry, which is filled in place
    // below. A second call for the same role finds the card and only refreshes it, so each role
    // has one card.
    Ref<UI_ChHead>& head = chHeadDic[chkey];
    if (!head) {
        head = AddRow<UI_ChHead>(*headPrefab->object, UI_ChBag::me->QualityGrid(chkey));
        head->chKey = chkey;
    }
    head->SetQualityAndHead();
    return *head;
}

void UI_TeamEdit::ResetHeadLevel(int chKey) { SetHeadDetail(chKey).ShowSlider(); }

void UI_TeamEdit::ResetHeadSlider(int chKey)
{
    // Uses find, not the index operator, so that a role without a card does not get an empty
    // entry, which OnStarted would trip over when it walks the map.
    if (const auto head = chHeadDic.find(chKey); head != chHeadDic.end()) head->second->ShowSlider();
    // The chips are part of the price on the panel, so the buttons of the selected role follow.
    if (chKey == selectChKey) UpdateButtonStates();
}

}  // namespace MyGame
