/*
 * Shows chosen counters of what the player owns and places the bar under or over the panels. The
 * named views and Show_SetDIY only pick counters; Show does the switching and remembers the view,
 * so a panel can take it from Shown and give it back later. The numbers come by two ways, from the
 * stock in SaveManager or from a list of the backend.
 */
#include "ui/lobby/UI_GoldExpPannel.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GoldExpPannel> UI_GoldExpPannel::listed = Class<UI_GoldExpPannel>("UI_GoldExpPannel")
                                                             .Field("tx_gold", &UI_GoldExpPannel::tx_gold)
                                                             .Field("tx_diamond", &UI_GoldExpPannel::tx_diamond)
                                                             .Field("tx_tili", &UI_GoldExpPannel::tx_tili)
                                                             .Field("tx_tuposhi", &UI_GoldExpPannel::tx_tuposhi)
                                                             .Field("tx_gachaRole", &UI_GoldExpPannel::tx_gachaRole)
                                                             .Field("tx_gachaTalent", &UI_GoldExpPannel::tx_gachaTalent)
                                                             .Field("tx_diy1", &UI_GoldExpPannel::tx_diy1)
                                                             .Field("tx_diy2", &UI_GoldExpPannel::tx_diy2)
                                                             .Field("tx_diy3", &UI_GoldExpPannel::tx_diy3)
                                                             .Field("im_diy1", &UI_GoldExpPannel::im_diy1)
                                                             .Field("im_diy2", &UI_GoldExpPannel::im_diy2)
                                                             .Field("im_diy3", &UI_GoldExpPannel::im_diy3);

// Orders of the bar's own canvas: 2 lies beneath the panels' 20, and 21 covers it.
constexpr int underPanels = 2, overPanels = 21;  // panels open on the canvas of order 20
constexpr float besideSettings = -98;            // the lobby has a button in the corner

void UI_GoldExpPannel::OnStarted()
{
    Show_Gold_Diamond(false);
    LocalResetGoldExpShow();
}

void UI_GoldExpPannel::Show_Gold_Diamond(bool b_silbTop) { Show({{tx_tili, tx_gold, tx_diamond}, b_silbTop}); }
void UI_GoldExpPannel::Show_TuPoshi(bool b_silbTop) { Show({{tx_gold, tx_tuposhi}, b_silbTop}); }
void UI_GoldExpPannel::Show_SuiPian_Gold(bool b_silbTop) { Show({{tx_tili, tx_gold}, b_silbTop}); }
void UI_GoldExpPannel::Show_Store(bool b_silbTop)
{
    Show({{tx_gold, tx_diamond, tx_gachaRole, tx_gachaTalent}, b_silbTop});
}
// An empty list matches no counter, so each one is switched off.
void UI_GoldExpPannel::HideAll() { Show({{}, false}); }

void UI_GoldExpPannel::Show_SetDIY(int _itemLine1, int _itemLine2, int _itemLine3)
{
    const struct {
        int item;
        Ref<Text> count;
        Ref<Image> icon;
    } places[] = {{_itemLine1, tx_diy1, im_diy1}, {_itemLine2, tx_diy2, im_diy2}, {_itemLine3, tx_diy3, im_diy3}};

    std::vector<Ref<Text>> wanted;
    for (const auto& [item, count, icon] : places) {
        // A place without an item is left out of the view, and Show then hides it. Items 5, 0 and
        // 7 show the first and third counter.
        if (item == 0) continue;
        // These texts are not among Counters(), so the two resets below pass them by. After a
        // change of stock this method must be called again.
        count->text = UIManager::ToThousand(SaveManager::me->Stock(item));
        icon->sprite = SaveManager::me->dataItemM[item].icon;
        wanted.push_back(count);
    }
    Show({wanted});
}

// Each text hangs in its counter, which comes and goes as a whole.
void UI_GoldExpPannel::Show(const View& view)
{
    // Shown gives a reference to this field. Whoever wants the earlier view back must copy it
    // before another one is shown.
    shown = view;
    // Goes through all nine counters and not just the wanted ones, so that those of the last view
    // disappear.
    for (const Ref<Text>& text :
         {tx_gold, tx_diamond, tx_tili, tx_tuposhi, tx_gachaRole, tx_gachaTalent, tx_diy1, tx_diy2, tx_diy3})
        text->object->Parent()->SetActive(std::ranges::count(shown.counters, text) > 0);
    object->GetInParents<Canvas>()->order = shown.b_silbTop ? overPanels : underPanels;
    // Only the sideways place changes; the height is kept as it was.
    object->SetAnchored({shown.b_silbTop ? -24 : besideSettings, object->Anchored().y});
}

// Ties each item to its fixed counter. An item that is missing here is updated by neither of the
// resets.
std::map<int, Ref<Text>> UI_GoldExpPannel::Counters() const
{
    return {{Item::gold, tx_gold},        {Item::breakthroughStone, tx_tuposhi}, {Item::stamina, tx_tili},
            {Item::diamonds, tx_diamond}, {Item::talentTicket, tx_gachaTalent},  {Item::roleTicket, tx_gachaRole}};
}

void UI_GoldExpPannel::LocalResetGoldExpShow()
{
    for (const auto& [item, text] : Counters()) text->text = UIManager::ToThousand(SaveManager::me->Stock(item));
}

void UI_GoldExpPannel::ResetHasGoldExp(const Json& list)
{
    // The count replaces the number on show and is not added to it: 500 reads as 500 whatever
    // stood there. An item without a counter gives nullptr and is skipped. Only texts change here,
    // not the stock.
    for (const Json& entry : list)
        if (const Ref<Text> text = ValueOr(Counters(), int(LenientInt(entry, "item")), nullptr))
            text->text = UIManager::ToThousand(int(LenientInt(entry, "count")));
}

}  // namespace MyGame
