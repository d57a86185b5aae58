#include "progression/talents/UI_TalentBookItem.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentStarLook.h"
#include "progression/talents/UI_TalentWash.h"
#include "rules/Talents.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentBookItem> UI_TalentBookItem::listed =
    Class<UI_TalentBookItem>("UI_TalentBookItem")
        .Field("_talentLine", &UI_TalentBookItem::_talentLine)
        .Field("button", &UI_TalentBookItem::button)
        .Field("face", &UI_TalentBookItem::face)
        .Field("slider_star", &UI_TalentBookItem::slider_star)
        .Field("im_equipRole", &UI_TalentBookItem::im_equipRole)
        .Field("im_newMark", &UI_TalentBookItem::im_newMark)
        .Field("im_starUpMark", &UI_TalentBookItem::im_starUpMark)
        .Field("im_item7Mark", &UI_TalentBookItem::im_item7Mark)
        .Field("tx_chipCount", &UI_TalentBookItem::tx_chipCount)
        .Field("tx_name", &UI_TalentBookItem::tx_name)
        .Operation("DoPointer", &UI_TalentBookItem::DoPointer);

void UI_TalentBookItem::Show(int line, int assignChips)
{
    ShowPlain(line);
    face->Show(line);
    UI_TalentHome::ResetStarShow(face->im_star, line, assignChips);
    UI_TalentHome::ResetStarSlider(*slider_star, line, assignChips);
}

void UI_TalentBookItem::ShowPlain(int line)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    _talentLine = line;
    qualityID = int(talent.quality);
    _typeID = talent._typeID;
    face->Show(line, SaveManager::me->_TalentStar(line), 0);
    tx_name->text = LG::St(talent.name);
    slider_star->object->SetActive(false);
}

void UI_TalentBookItem::ShowMark(const std::string& showType)
{
    status = Status::inBag;
    tx_name->text.clear();  // it stands on the card
    im_newMark->SetActive(showType == "new");
    im_starUpMark->SetActive(showType == "starUp");
    im_item7Mark->SetActive(showType == "item7");
    tx_chipCount->text = "+" + std::to_string(Rules::BreakTalentGetEXP(qualityID));
}

void UI_TalentBookItem::SetEquipRole()
{
    const int wearer = UI_Talent::_TalentIsEquipChkey(_talentLine);
    im_equipRole->object->Parent()->SetActive(wearer >= 0);
    if (wearer >= 0) im_equipRole->sprite = UIManager::GetRoleSprite_ChKey(wearer);
    status = wearer >= 0 ? Status::equip : Status::inTalentBookBag;
}

void UI_TalentBookItem::DoPointer()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::book);
    UIManager::TweenActive(*face->object->Parent(), true);  // pages hide the book itself by its scale
    if (UI_TalentWash::me->b_Opening) return UI_TalentWash::me->SelectOneTalentBook(*this, ResetMyDes());
    if (status != Status::onlyShow) return;

    const std::string des = UI_TalentHome::GetTalentDes(SaveManager::me->dataTalent[_talentLine], _talentLine, 1, 1);
    UI_TalentHome::me->mp_talentStarLook->CallMeTalentDes(des.substr(des.find("%>") + 2), _talentLine);
}

std::string UI_TalentBookItem::ResetMyDes() const
{
    const SaveManager& player = *SaveManager::me;
    return UI_TalentHome::GetTalentDes(player.dataTalent[_talentLine], _talentLine, UI_TalentHome::LevelOf(_talentLine),
                                       player._TalentStar(_talentLine));
}

}  // namespace MyGame
