#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Button;
class Image;
class Slider;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// Where the player chooses how to summon: three pages side by side, the two roles that come more often for a while,
// and how far the summon level has come.
class NormalModeGaChaChoice : public engine::Component {
public:
    void BtnOpenSet();
    void BtnCloseSet(bool b_noActionClose);  // true: at once
    bool b_iAmOpen = false;

    void BuyGacha(int _selectType);  // kinds are those of Rules::OfferOfSummon; takes the price

    void BtnMovePageTo(int _selectPos);
    int _selectPos = 0;  // the page shown, 0 to 2

    void ShowPoints();              // of the page: how close a sure role of the pool is
    void ShowPijiuLevelProgress();  // the summon level

    void ShowButtons(bool b_shown);  // hidden while cards are turned over
    int _lastNewQ4Role = -1;         // the last new role of a high grade; its packs are offered on leaving

private:
    static const engine::Class<NormalModeGaChaChoice> listed;
};

}  // namespace MyGame
