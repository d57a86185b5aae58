/*
 * Shows the terms or the privacy page, both through OpenLegalPage, which decides at each tap
 * between browser and popup.
 */
#include "ui/settings/UI_TiaoKuan.h"

#include "content/Settings.h"
#include "engine/core/Class.h"
#include "engine/services/Device.h"
#include "ui/LG.h"
#include "ui/popups/UI_PopLong.h"

namespace MyGame {

const engine::Class<UI_TiaoKuan> UI_TiaoKuan::listed = engine::Class<UI_TiaoKuan>("UI_TiaoKuan")
                                                           .Operation("GoTiaoKuan", &UI_TiaoKuan::GoTiaoKuan)
                                                           .Operation("GoYinSi", &UI_TiaoKuan::GoYinSi);

// The path brings its own leading slash, as it is joined straight to the site. The popup gets the
// page's text already looked up, but the title as its key.
static void OpenLegalPage(const char* path, const char* title, const char* page)
{
    const std::string site = Settings::Text("webSite");
    if (site.empty())
        UI_PopLong::me->CallMe(LG::St(page), title);
    else
        engine::Device::OpenLink(site + path);
}

void UI_TiaoKuan::GoTiaoKuan() { OpenLegalPage("/xieyi/", "L_ui_terms", "L_page_terms"); }
void UI_TiaoKuan::GoYinSi() { OpenLegalPage("/yinsi/", "L_ui_privacy", "L_page_privacy"); }

}  // namespace MyGame
