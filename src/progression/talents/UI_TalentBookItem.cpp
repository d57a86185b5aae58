#include "progression/talents/UI_TalentBookItem.h"

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_Talent.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentBookItem> UI_TalentBookItem::listed = Class<UI_TalentBookItem>("UI_TalentBookItem")
                                                               .Field("_talentLine", &UI_TalentBookItem::_talentLine)
                                                               .Field("button", &UI_TalentBookItem::button)
                                                               .Field("face", &UI_TalentBookItem::face)
                                                               .Field("im_equipRole", &UI_TalentBookItem::im_equipRole);

void UI_TalentBookItem::ShowOwned(int line)
{
    _talentLine = line;
    face->Show(line);
    const int wearer = UI_Talent::_TalentIsEquipChkey(line);
    im_equipRole->object->SetActive(wearer >= 0);
    if (wearer >= 0) im_equipRole->sprite = UIManager::GetRoleSprite_ChKey(wearer);
}

void UI_TalentBookItem::ShowPlain(int line)
{
    _talentLine = line;
    face->Show(line, 1, 0);
    im_equipRole->object->SetActive(false);
}

}  // namespace MyGame
