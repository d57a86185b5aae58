/*
 * Holds what a tooltip says and asks UI_DescriptionManager to open it when the button on the same
 * object is pressed. The content comes either from the scene's fields, read once in OnStarted, or
 * from one of the Set methods, each of which also sets the type. Texts go through LG::St for the
 * player's language, except those that callers pass in finished.
 */
#include "ui/popups/UI_Description.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "engine/core/Class.h"
#include "engine/drawing/Texture.h"
#include "engine/ui/Button.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentPoint.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_DescriptionManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_Description> UI_Description::listed = Class<UI_Description>("UI_Description")
                                                         .Field("b_setThisItem", &UI_Description::b_setThisItem)
                                                         .Field("_setItemline", &UI_Description::_setItemline)
                                                         .Field("b_inputDes", &UI_Description::b_inputDes)
                                                         .Field("inputDes", &UI_Description::inputDes)
                                                         .Field("icon", &UI_Description::icon);

void UI_Description::OnStarted()
{
    if (const Ref<Button> button = Get<Button>())
        button->pressed.Add(*this, [this] {
            // Tested at each press, so the tooltip can be switched on and off after the start.
            if (IsEnabled()) UI_DescriptionManager::me->OpenDescription(*this);
        });

    // The fixed item wins if both flags are set. With neither, whatever a Set method has filled in
    // stays.
    if (b_setThisItem) {
        SetItemDes(_setItemline);
    } else if (b_inputDes) {
        des = LG::St(inputDes);
        type = DescriptionType::inputDes;
    }
}

void UI_Description::SetItemDes(int _itemLine)
{
    type = DescriptionType::item;
    _line = _itemLine;
    const ItemDataClass& item = SaveManager::me->dataItemM[_itemLine];
    // The separator goes between name and text to make the title form, so the item's own text must
    // come without a title.
    des = LG::St(item.name) + UIManager::titleSeparator + UIManager::GetDescriptionWithoutTitle(LG::St(item.des));
    icon = item.icon;
}

void UI_Description::SetTalentDes(int _talentLine, int _level, int, int _star, const std::string& talentBookKey,
                                  const UI_TalentPoint* uI_TalentPoint)
{
    selectTalentBookKey = talentBookKey;
    // The pointer only decides the type and is not kept. The unnamed number, _quality in the
    // header, has no effect.
    type = uI_TalentPoint ? DescriptionType::talent : DescriptionType::talentBook;
    _line = _talentLine;
    btnName = LG::St("L_genghuan");
    icon = SaveManager::me->dataTalent[_talentLine].icon;
    des = UI_TalentHome::GetTalentDes(SaveManager::me->dataTalent[_talentLine], _talentLine, _level, _star);
}

// Leaves icon and _line as they were.
void UI_Description::SetTansferDes(const std::string& text)
{
    type = DescriptionType::tansfer;
    btnName = LG::St("L_jihuo");
    des = text;
}

void UI_Description::SetTechDes(const std::string& text, const AssetRef<Sprite>& sprite, int i)
{
    type = DescriptionType::tech;
    btnName = LG::St("L_jihuo");
    des = text;
    icon = sprite;
    _line = i;
}

bool UI_Description::StausCheckOver() const
{
    return type != DescriptionType::none && type != DescriptionType::talent && type != DescriptionType::talentBook;
}

}  // namespace MyGame
