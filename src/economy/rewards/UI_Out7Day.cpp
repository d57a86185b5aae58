/*
 * Draws a board of numbered days and lets the player tap the one that can be taken. Each
 * SetDayHead call fills one day with picture, count, colour, marks and, for a day that can be
 * taken, the tap that runs the given action. Nothing is granted or saved here: that is left to the
 * action. SetDayHead also remembers which day could be taken, and SetToGetOver later turns that
 * one into a taken day without filling the board again.
 */
#include "economy/rewards/UI_Out7Day.h"

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_DayHead> UI_DayHead::listed = Class<UI_DayHead>("UI_DayHead")
                                                 .Field("tx_day", &UI_DayHead::tx_day)
                                                 .Field("tx_count", &UI_DayHead::tx_count)
                                                 .Field("im_icon", &UI_DayHead::im_icon)
                                                 .Field("btn_lookRole", &UI_DayHead::btn_lookRole)
                                                 .Field("nowDay", &UI_DayHead::nowDay)
                                                 .Field("getOver", &UI_DayHead::getOver);

const Class<UI_Out7Day> UI_Out7Day::listed = Class<UI_Out7Day>("UI_Out7Day")
                                                 .Field("header", &UI_Out7Day::header)
                                                 .Field("tx_title", &UI_Out7Day::tx_title)
                                                 .Field("dayHead", &UI_Out7Day::dayHead)
                                                 .Operation("BtnCloseSet", &UI_Out7Day::BtnCloseSet);

void UI_Out7Day::CallMeSetTitle(int daliyType)
{
    constexpr Colour daily{0.72f, 0.2f, 0.16f, 1}, afterAnAbsence{0.08f, 0.36f, 0.29f, 1};
    const bool b_back = daliyType == 1;
    header->colour = b_back ? afterAnAbsence : daily;
    tx_title->text = LG::St(b_back ? "L_huiguiqiandao" : "L_qiriqd");
}

// The first thing in the pack stands for all of it.
static void ShowReward(const UI_DayHead& head, const ItemDataClass& pack)
{
    head.im_icon->sprite = BundleManager::me->LoadHeadSpriteAB_PackingOver("lobby_once_pack", pack.idTips + ".png");

    const std::vector<Reward> entries = Rules::PackEntries(pack.id);
    // A pack without entries shows a count of 0 instead of reading an element that is not there.
    const Reward first = entries.empty() ? Reward{.count = 0} : entries[0];
    const bool b_role = first.kind == Reward::Kind::role;
    head.btn_lookRole->object->SetActive(b_role);
    // The reward is captured by value because the list it came from is gone when the tap comes.
    head.btn_lookRole->pressed.Set(*head.btn_lookRole, [first] { LobbyManager::me->CallMP_PopRoleDesSet(first.line); });
    head.tx_count->text = "x" + (b_role ? std::to_string(first.count) : UIManager::ToThousand(int(first.count)));
}

void UI_Out7Day::SetDayHead(int day, int packLine, DayStatus status, std::function<void()> action)
{
    // A track longer than the board is cut off here. There is no lower check, so day must be at
    // least 1.
    if (day > int(dayHead.size())) return;
    const UI_DayHead& head = *dayHead[day - 1];
    ShowReward(head, SaveManager::me->dataPackM[packLine]);

    const Colour today{0, 1, 0.1882353f, 1};
    const Ref<Text> name = head.tx_day;
    name->text = LG::St("L_Seven_0" + std::to_string(day));
    name->colour = status == DayStatus::canGet ? today : UIManager::color_white;
    head.nowDay->SetActive(status == DayStatus::canGet);
    head.getOver->SetActive(status == DayStatus::getOver);

    const Ref<Button> button = head.Get<Button>();
    // Handlers of an earlier fill go first. Otherwise a day that is now locked or taken would
    // still run its old action, and a refilled one would run it twice.
    button->pressed.Clear();
    if (status != DayStatus::canGet) return;
    // Kept as an index, so day 3 is stored as 2. SetToGetOver relies on it, and with several days
    // to take the last one filled wins.
    _canGetchildID = day - 1;
    button->pressed.Add(*this, std::move(action));
}

void UI_Out7Day::SetToGetOver()
{
    const UI_DayHead& head = *dayHead[_canGetchildID];
    const Ref<Text> name = head.tx_day;
    name->colour = UIManager::color_white;
    head.nowDay->SetActive(false);
    head.getOver->SetActive(true);
    head.Get<Button>()->pressed.Clear();
}

void UI_Out7Day::BtnCloseSet() { UIManager::uiManager->CloseOnce(*object); }

}  // namespace MyGame
