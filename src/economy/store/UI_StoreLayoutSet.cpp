/*
 * Sizes the strip of store sections and scrolls it to one of them, chosen by tab or by the type of
 * a card. childs, tabs and tabLights are parallel lists with the section number as index.
 * Positions run from 0 to 1 over the part of the strip that does not fit the viewport. While
 * co_scroll is running it owns the position: a new layout does not jump back to the start, and
 * OnMoved does not change the lit tab.
 */
#include "economy/store/UI_StoreLayoutSet.h"

#include <algorithm>
#include <cmath>

#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/core/Class.h"
#include "engine/ui/ScrollList.h"

namespace MyGame {

using namespace engine;

const Class<UI_StoreLayoutSet> UI_StoreLayoutSet::listed =
    Class<UI_StoreLayoutSet>("UI_StoreLayoutSet")
        .Field("parts", &UI_StoreLayoutSet::parts)
        .Field("ls_gird", &UI_StoreLayoutSet::ls_gird)
        .Field("childs", &UI_StoreLayoutSet::childs)
        .Field("tabs", &UI_StoreLayoutSet::tabs)
        .Field("tabLights", &UI_StoreLayoutSet::tabLights)
        .Field("ls_fist_sizeDelta", &UI_StoreLayoutSet::ls_fist_sizeDelta)
        .Field("ls_other_sizeDelta", &UI_StoreLayoutSet::ls_other_sizeDelta)
        .Operation("FindToStoreHead", &UI_StoreLayoutSet::FindToStoreHead)
        .Operation("BtnShowPart", &UI_StoreLayoutSet::BtnShowPart)
        .Operation("OnMoved", &UI_StoreLayoutSet::OnMoved);

constexpr float sectionWidth = 510;  // with the gap

void UI_StoreLayoutSet::SetMyLayoutAndScale()
{
    int active = 0;
    for (size_t section = 0; section < childs.size(); ++section) {
        childs[section]->SetSize(section == 0 ? ls_fist_sizeDelta : ls_other_sizeDelta);
        tabs[section]->SetActive(childs[section]->IsActiveSelf());
        active += childs[section]->IsActiveSelf();
    }
    // Hidden sections take no room: 4 active ones make the strip 2040 wide.
    ls_gird->SetSize({float(active) * sectionWidth, ls_gird->Size().y});
    if (!co_scroll) parts->SetPosition(0);
}

void UI_StoreLayoutSet::FindToStoreHead(std::string typeName)
{
    const auto& heads = UI_Store::me->oterHeadList;
    const auto head = std::ranges::find_if(heads, [&](const Ref<UI_StoreHead>& card) {
        if (typeName == "NoADPack") return card->offer.Row().giftPackType == GfitPackType::offADPack;
        return typeName == card->offer.TypeName();
    });
    // A running scroll would overwrite the position set next, so it is stopped first.
    StopRoutine(co_scroll);
    parts->SetPosition(0);
    if (head == heads.end()) return LogError("找不到该类型store Head");  // no card of this type

    // The section is found through the object tree, as the one that has the card below it.
    for (int section = 0; section < int(childs.size()); ++section)
        if ((*head)->object->IsBelow(*childs[section])) BtnShowPart(section);
}

void UI_StoreLayoutSet::BtnShowPart(int section)
{
    StopRoutine(co_scroll);
    LightTab(section);
    co_scroll = StartRoutine(ScrollIE(section));
}

Routine UI_StoreLayoutSet::ScrollIE(int section)
{
    co_await Until([] { return UI_Store::b_Opening; });  // a closed page has another size
    constexpr float unitsAFrame = 120;
    const float room = std::max(ls_gird->Size().x - parts->Viewport()->Size().x, 1.f);
    const float start = parts->Position(), way = PositionOf(section) - start;
    // Speed is constant, so the way decides the time: half of a room of 1200 is 600 units, or 5
    // frames. No way at all gives 0 frames, which skips the loop and its division.
    const int frames = int(std::ceil(std::abs(way) * room / unitsAFrame));
    for (int frame = 1; frame <= frames; ++frame) {
        parts->SetPosition(start + way * float(frame) / float(frames));
        co_await NextFrame();
    }
    co_await NextFrame();  // the list tells of its last move
}

float UI_StoreLayoutSet::PositionOf(int section) const
{
    // Only active sections before this one count. With 4 active, a strip of 2040 and a viewport of
    // 1020, section 2 lies at 1020 / 1020 = 1, and section 3 would lie at 1.5 and is held at 1.
    const auto before = std::count_if(childs.begin(), childs.begin() + section,
                                      [](const Ref<Object>& child) { return child->IsActiveSelf(); });
    const float room = ls_gird->Size().x - parts->Viewport()->Size().x;
    return room > 0 ? std::min(float(before) * sectionWidth / room, 1.f) : 0;
}

void UI_StoreLayoutSet::LightTab(int section)
{
    for (const ObjectRef& light : tabLights) light->SetActive(light == tabLights[section]);  // sections may share a tab
}

// A finger moves the strip: the tab of the section at its left edge is lit.
void UI_StoreLayoutSet::OnMoved(float position)
{
    if (co_scroll) return;
    int nearest = 0;
    // A tie goes to the earlier section. Where several are held at 1, the right end of the strip
    // lights the first of them.
    for (int section = 1; section < int(childs.size()); ++section)
        if (std::abs(PositionOf(section) - position) < std::abs(PositionOf(nearest) - position)) nearest = section;
    LightTab(nearest);
}

}  // namespace MyGame
