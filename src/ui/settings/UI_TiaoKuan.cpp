#include "ui/settings/UI_TiaoKuan.h"

#include "content/Settings.h"
#include "engine/core/Class.h"
#include "engine/services/Device.h"

namespace MyGame {

const engine::Class<UI_TiaoKuan> UI_TiaoKuan::listed = engine::Class<UI_TiaoKuan>("UI_TiaoKuan")
                                                           .Operation("GoTiaoKuan", &UI_TiaoKuan::GoTiaoKuan)
                                                           .Operation("GoYinSi", &UI_TiaoKuan::GoYinSi);

void UI_TiaoKuan::GoTiaoKuan() { engine::Device::OpenLink(Settings::Text("webSite") + "/xieyi/"); }
void UI_TiaoKuan::GoYinSi() { engine::Device::OpenLink(Settings::Text("webSite") + "/yinsi/"); }

}  // namespace MyGame
