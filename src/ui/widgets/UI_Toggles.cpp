/*
 * Marks the tab that is passed to BtnSwitchChange and unmarks the others. One call moves the
 * shared content and the light, switches the "im_on" marks, then sets the colours and, if wanted,
 * the fonts. The last choice is not remembered: each call gives the listed texts and images their
 * base look again before or while the chosen tab gets its own.
 */
#include "ui/widgets/UI_Toggles.h"

#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/drawing/Font.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"

namespace MyGame {

using namespace engine;

const Class<UI_Toggles> UI_Toggles::listed = Class<UI_Toggles>("UI_Toggles")
                                                 .Optional("btnSwitchLight", &UI_Toggles::btnSwitchLight)
                                                 .Field("localV2", &UI_Toggles::localV2)
                                                 .Optional("toggleTexts", &UI_Toggles::toggleTexts)
                                                 .Optional("togglePlainTexts", &UI_Toggles::togglePlainTexts)
                                                 .Optional("toggleImages", &UI_Toggles::toggleImages)
                                                 .Field("baseColor", &UI_Toggles::baseColor)
                                                 .Field("toColor", &UI_Toggles::toColor)
                                                 .Optional("grid", &UI_Toggles::grid)
                                                 .Field("gridResetV2", &UI_Toggles::gridResetV2)
                                                 .Field("b_changeTMFONT", &UI_Toggles::b_changeTMFONT)
                                                 .Field("toggle_selectTM", &UI_Toggles::toggle_selectTM)
                                                 .Operation("BtnSwitchChange", &UI_Toggles::BtnSwitchChange);

void UI_Toggles::BtnSwitchChange(ObjectRef btn)
{
    if (!btn) return;

    // The content moves on every call, also when the same tab is chosen again.
    if (grid) grid->SetLocalPosition({gridResetV2, 0});
    if (btnSwitchLight) {
        btnSwitchLight->SetParent(btn.Get(), Keep::local);
        btnSwitchLight->SetFirst();
        btnSwitchLight->SetLocalPosition({localV2, 0});
    }
    // Every child of the tab's parent is taken for a tab, and those without an "im_on" are passed
    // over.
    for (Object* tab : btn->Parent()->Children())
        if (const ObjectRef mark = tab->FindChild("im_on")) mark->SetActive(tab == btn.Get());
    SetColours(*btn);
    if (b_changeTMFONT && !toggle_selectTM.empty()) SetFonts(*btn);
}

// A text that is in no list would never get its colour back.
void UI_Toggles::SetColours(const Object& btn) const
{
    // Each entry is compared with the one text found below the chosen tab, so a second listed text
    // in that tab gets baseColor.
    for (const Ref<FontText>& text : toggleTexts) text->colour = text == btn.GetBelow<FontText>() ? toColor : baseColor;
    for (const Ref<Text>& text : togglePlainTexts) text->colour = text == btn.GetBelow<Text>() ? toColor : baseColor;
    for (const Ref<Image>& image : toggleImages) image->colour = baseColor;
    // An empty list means that images are not coloured here at all, so the chosen tab's image is
    // left alone too.
    if (toggleImages.empty() || btn.ChildCount() == 0) return;
    if (const Ref<Image> image = btn.Child(0)->Get<Image>()) image->colour = toColor;
}

void UI_Toggles::SetFonts(const Object& btn) const
{
    const BundleManager::OpenBundle fonts = BundleManager::me->LoadOneAB("com/language");
    // If the bundle does not open, the texts keep the fonts they have.
    if (!fonts) return;

    // The normal font goes to all listed texts first. In the other order it would overwrite the
    // font of the chosen tab.
    for (const Ref<FontText>& text : toggleTexts) text->font = fonts->Get<Font>(LG::GetNomalFontName());
    if (const Ref<FontText> text = btn.GetBelow<FontText>()) text->font = fonts->Get<Font>(toggle_selectTM);
}

}  // namespace MyGame
