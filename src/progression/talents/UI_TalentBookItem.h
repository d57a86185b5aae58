#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A talent as a book: in the list from which roles choose, on a card of the reveal, or as a target of the boxes.
class UI_TalentBookItem : public engine::Component {
public:
    enum class Status { inTalentBookBag, equip, inBag, onlyShow, inBaoDiBag };  // BaoDi: the guarantee of the boxes

    int _talentLine = -1;
    int qualityID = 0;
    int _typeID = 0;  // its page
    Status status = Status::inTalentBookBag;
    engine::Ref<engine::Button> button;
    engine::Ref<TalentFace> face;

    void Show(int line, int assignChips);        // with its level; -1: with the talent's own chips
    void ShowPlain(int line);                    // only its picture, grade and stars
    void ShowMark(const std::string& showType);  // what a drawn copy has brought
    void SetEquipRole();                         // the role that wears it

    void DoPointer();
    std::string ResetMyDes() const;  // its text at its level and star

private:
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Image> im_equipRole;  // its parent is the badge
    engine::Ref<engine::Object> im_newMark, im_starUpMark, im_item7Mark;
    engine::Ref<engine::Text> tx_chipCount;  // of talent experience
    engine::Ref<engine::Text> tx_name;

    static const engine::Class<UI_TalentBookItem> listed;
};

}  // namespace MyGame
