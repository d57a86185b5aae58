#include "progression/technology/UI_Technology.h"

#include <algorithm>
#include <cmath>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/ui/ScrollList.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_Technology> UI_Technology::me;

const Class<UI_Technology> UI_Technology::listed = Class<UI_Technology>("UI_Technology")
                                                       .Static("me", &UI_Technology::me)
                                                       .Field("childCache", &UI_Technology::childCache)
                                                       .Field("scrollRect", &UI_Technology::scrollRect)
                                                       .Field("grid", &UI_Technology::grid)
                                                       .Field("im_activeBG", &UI_Technology::im_activeBG)
                                                       .Field("obj_wait", &UI_Technology::obj_wait)
                                                       .Operation("BtnCloseSet", &UI_Technology::BtnCloseSet);

constexpr float itemWidth = 1300;  // from one row to the next

void UI_Technology::OnCreated()
{
    me = *this;
    BackendManager::Action_TechnologySending.Bind(*this, [this](bool b_sending) { obj_wait->SetActive(b_sending); });
    scrollRect->moved.Add(*this, &UI_Technology::OnScroll);
}

void UI_Technology::BtnOpenSet()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->StopMusic();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::open);
    Creat();
}

void UI_Technology::BtnCloseSet()
{
    BackendManager::me->SaveToServer_TechnologyLevel();
    UIManager::uiManager->SetClosePannel(*object);
    AudioControl::me->GoMusic();
    AudioControl::me->GoGUIAudio("close");
    LobbyManager::me->CloseTechSet();
}

// Begins at the node that comes next.
void UI_Technology::Creat()
{
    const SaveManager& player = *SaveManager::me;
    const float width = itemWidth * float(player.dataTechnologyM.Count());
    grid->SetSize({width, grid->Size().y});
    im_activeBG->SetSize({itemWidth * float(player._lordLevel + 1), im_activeBG->Size().y});

    const Rules::TechnologyNode next = Rules::NextTechnology(UI_TechnologyChild::Reached());
    const float middle = itemWidth * (float(next.line) + (float(next.node) + 0.5f) / 3);
    const float room = width - scrollRect->Viewport()->Size().x;
    scrollRect->SetPosition(std::clamp((middle - scrollRect->Viewport()->Size().x / 2) / room, 0.f, 1.f));

    ResetRows();
    OnScroll();
}

void UI_Technology::OnScroll()
{
    const int rows = SaveManager::me->dataTechnologyM.Count();
    const float seen = scrollRect->Viewport()->Size().x;
    const float from = scrollRect->Position() * (itemWidth * float(rows) - seen);
    const int first = std::max(0, int(std::floor(from / itemWidth)) - 1);
    const int last = std::min(rows - 1, int(std::floor((from + seen) / itemWidth)) + 1);
    for (int line = first; line <= last; ++line) {
        if (loadedItems.contains(line)) continue;
        UI_TechnologyChild& row = *childCache->object->Copy(grid.Get()).Get<UI_TechnologyChild>();
        row.object->SetActive(true);
        row.object->SetAnchored({itemWidth * float(line), 0});
        row.SetMe(line);
        loadedItems[line] = row;
    }
}

void UI_Technology::ResetRows()
{
    for (const auto& [line, row] : loadedItems) row->ResetMe();
}

}  // namespace MyGame
