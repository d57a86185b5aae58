#include "progression/book/UI_HandBookAtt.h"

#include "content/BundleManager.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"

namespace MyGame {

using namespace engine;

const Class<UI_HandBookAtt> UI_HandBookAtt::listed = Class<UI_HandBookAtt>("UI_HandBookAtt")
                                                         .Field("attTypesCach", &UI_HandBookAtt::attTypesCach)
                                                         .Field("grid", &UI_HandBookAtt::grid);

void UI_HandBookAtt::OnStarted()
{
    for (const StringStringDataClass& rule : BundleManager::me->GetStringStringData("DataHandBookAtt")) {
        Object& row = attTypesCach->object->Copy(grid.Get());
        row.SetActive(true);
        row.Get<Text>()->text = LG::St(rule.string0);
        row.Child(0)->Get<Text>()->text = LG::St(rule.name);
    }
}

}  // namespace MyGame
