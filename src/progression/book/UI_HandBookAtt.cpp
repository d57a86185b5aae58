/*
 * Builds the list of collection bonuses row by row from the table DataHandBookAtt, in a routine
 * started with the component, and fits the grid to the rows at the end.
 */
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

void UI_HandBookAtt::OnStarted() { StartRoutine(ListIE()); }

Routine UI_HandBookAtt::ListIE()
{
    const auto dataHandbookAtt = BundleManager::me->GetStringStringData("DataHandBookAtt");
    co_await Seconds(1.7f);
    if (!dataHandbookAtt) co_return;

    // 150 is the height besides the rows, and each row adds its own plus 82: three rows of 100
    // give 150 + 3 * 182 = 696.
    float height = 150;
    for (const StringStringDataClass& rule : dataHandbookAtt) {
        Text& row = AddRow<Text>(*attTypesCach->object, *grid);
        row.text = LG::St(rule.string0);
        row.object->Need<Text>("bonus").text = LG::St(rule.name);
        co_await Seconds(0.1f);
        height += row.object->Size().y + 82;
    }
    grid->SetSize({grid->Size().x, height});
    grid->SetAnchored({grid->Anchored().x, 0});
}

}  // namespace MyGame
