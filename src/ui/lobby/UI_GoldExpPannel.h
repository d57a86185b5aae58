#pragma once
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// The bar that tells what the player owns. Each view shows the counters it needs; `b_silbTop` lifts the bar
// above the panels.
class UI_GoldExpPannel : public engine::Component {
public:
    void Show_Gold_Diamond(bool b_silbTop);  // stamina, gold and diamonds
    void Show_TuPoshi(bool b_silbTop);       // gold and breakthrough stones
    void Show_SuiPian_Gold(bool b_silbTop);  // stamina and gold
    void Show_Store(bool b_silbTop);         // gold, diamonds and both kinds of tickets
    void Show_SetDIY(int _itemLine1, int _itemLine2 = 0, int _itemLine3 = 0);  // any items; 0: none
    void HideAll();

    // For a panel that opens over others: what they had, and back to it.
    struct View {
        std::vector<engine::Ref<engine::Text>> counters;
        bool b_silbTop = false;
    };
    const View& Shown() const { return shown; }
    void Show(const View& view);

    void LocalResetGoldExpShow();                    // counts again
    void ResetHasGoldExp(const engine::Json& list);  // by the backend's objects with "item" and "count"

private:
    engine::Ref<engine::Text> tx_gold, tx_diamond, tx_tili, tx_tuposhi, tx_gachaRole, tx_gachaTalent;
    engine::Ref<engine::Text> tx_diy1, tx_diy2, tx_diy3;
    engine::Ref<engine::Image> im_diy1, im_diy2, im_diy3;
    View shown;

    void OnStarted() override;
    std::map<int, engine::Ref<engine::Text>> Counters() const;  // by item

    static const engine::Class<UI_GoldExpPannel> listed;
};

}  // namespace MyGame
