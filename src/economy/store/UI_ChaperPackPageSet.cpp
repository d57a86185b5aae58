/*
 * Pages through the chapter packs that are children of this object. AwakeSetShow counts the open
 * packs and picks the first page, the buttons move _selectId, and ShowPage draws the result.
 * _maxId serves as the last page number, so the open packs have to be the first children, each
 * with a UI_StoreHead whose offer is already set.
 */
#include "economy/store/UI_ChaperPackPageSet.h"

#include <algorithm>

#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "economy/store/UI_StoreLayoutSet.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ChaperPackPageSet> UI_ChaperPackPageSet::listed =
    Class<UI_ChaperPackPageSet>("UI_ChaperPackPageSet")
        .Field("im_btnLeft", &UI_ChaperPackPageSet::im_btnLeft)
        .Field("im_btnRight", &UI_ChaperPackPageSet::im_btnRight)
        .Field("section", &UI_ChaperPackPageSet::section)
        .Operation("BtnPageTo_Left", &UI_ChaperPackPageSet::BtnPageTo_Left)
        .Operation("BtnPageTo_Right", &UI_ChaperPackPageSet::BtnPageTo_Right);

void UI_ChaperPackPageSet::AwakeSetShow()
{
    _selectId = 0;
    _maxId = -1;
    // Running backwards leaves _selectId at the lowest open page that is not sold out: with pages
    // 0 to 2 open and page 0 sold, it becomes 2, then 1. When all are sold it stays 0.
    for (int page = object->ChildCount() - 1; page >= 0; --page) {
        const StoreOffer& pack = object->Child(page)->Get<UI_StoreHead>()->offer;
        if (!pack.ChapterPackCanOpen()) continue;
        ++_maxId;
        if (pack.Remaining() != 0) _selectId = page;
    }
    // The store's layout is redone only when the section appears or goes.
    if (section->IsActiveSelf() != (_maxId >= 0)) {
        section->SetActive(_maxId >= 0);
        UI_Store::me->uI_StoreLayoutSet->SetMyLayoutAndScale();
    }
    im_btnLeft->object->SetActive(_maxId >= 1);
    im_btnRight->object->SetActive(_maxId >= 1);
    ShowPage();
}

void UI_ChaperPackPageSet::BtnPageTo_Left()
{
    _selectId = std::max(_selectId - 1, 0);
    ShowPage();
}

void UI_ChaperPackPageSet::BtnPageTo_Right()
{
    _selectId = std::min(_selectId + 1, _maxId);
    ShowPage();
}

void UI_ChaperPackPageSet::ShowPage()
{
    for (int page = 0; page < object->ChildCount(); ++page) object->Child(page)->SetLocalScale(Vec3(page == _selectId));
    UIManager::SetImageGray(*im_btnLeft, _selectId <= 0);
    UIManager::SetImageGray(*im_btnRight, _selectId > 0 && _selectId >= _maxId);
}

}  // namespace MyGame
