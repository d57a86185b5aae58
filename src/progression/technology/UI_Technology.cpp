/*
 * Builds a long horizontal track of rows piece by piece and keeps what it has built. The first
 * opening sizes the content for the whole table, makes the rows around the active one and centres
 * on it; later openings only refresh the rows that exist. While the player scrolls, OnScroll finds
 * the missing rows near the screen and LoadIE makes them a few per frame. The routines share
 * loadedItems, which decides whether a row still has to be made.
 */
#include "progression/technology/UI_Technology.h"

#include <algorithm>
#include <cmath>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/ScrollList.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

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
constexpr float bandPerLevel = 1257;
constexpr int LOAD_BUFFER = 5;  // rows on either side of what is seen
constexpr int rowsAroundActive = 15;
constexpr size_t rowsInAFrame = 3;

void UI_Technology::OnCreated()
{
    me = *this;
    BackendManager::Action_TechnologySending.Bind(*this,
                                                  [this](bool b_sending) { b_sending ? ShowWait() : HideWait(); });
    scrollRect->moved.Add(*this, &UI_Technology::OnScroll);
}

void UI_Technology::BtnOpenSet()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->StopMusic(View::lobby);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::open);
    // If the table is missing, Creat returns before it sets b_creatOver, so the next opening tries
    // again.
    b_creatOver ? Refresh() : Creat();
}

void UI_Technology::BtnCloseSet()
{
    BackendManager::me->SaveToServer_TechnologyLevel();
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->SetClosePannel(*object);
    AudioControl::me->GoMusic();
    AudioControl::me->GoGUIAudio("close");
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    LobbyManager::me->CloseTechSet();
}

void UI_Technology::ShowWait() { obj_wait->SetActive(true); }
void UI_Technology::HideWait() { obj_wait->SetActive(false); }

// ---- building the track

void UI_Technology::Creat()
{
    const SaveManager& player = *SaveManager::me;
    if (!player.dataTechnologyM) return Log("请把Data文件放入资源文件夹!");  // the table is missing

    // The player cannot drag the list while its width and first rows are being set.
    scrollRect->SetEnabled(false);
    totalItemCount = player.dataTechnologyM.Count();
    Object& content = *scrollRect->Content();
    content.SetSize({itemWidth * float(totalItemCount), content.Size().y});
    Refresh();

    // The inner max keeps the upper bound at 0 for an empty table, since std::clamp needs bounds
    // in order.
    const int activeLine = std::clamp(UI_TechnologyChild::Reached().line, 0, std::max(totalItemCount - 1, 0));
    for (int line : MissingLines(activeLine - LOAD_BUFFER, activeLine + LOAD_BUFFER)) CreateTechnologyItem(line);
    b_creatOver = true;
    Delay(1, [this] { scrollRect->SetEnabled(true); });
    if (totalItemCount > 0) StartRoutine(CenterOnActiveItem(activeLine));
}

// The player may have risen a level since the last look.
void UI_Technology::Refresh()
{
    // The band covers one row more than the level number: level 0 gives 1257, level 3 gives 5028.
    im_activeBG->SetSize({bandPerLevel * float(SaveManager::me->_lordLevel + 1), im_activeBG->Size().y});
    for (const auto& [line, row] : loadedItems) row->SetMe(line);
}

std::vector<int> UI_Technology::MissingLines(int first, int end) const
{
    std::vector<int> lines;
    for (int line = std::max(first, 0); line < std::min(end, totalItemCount); ++line)
        if (!loadedItems.contains(line)) lines.push_back(line);
    return lines;
}

void UI_Technology::CreateTechnologyItem(int line)
{
    // Checked again here because a list from MissingLines can be out of date: both routines spread
    // their work over frames, and the other may have made the row meanwhile.
    if (loadedItems.contains(line)) return;

    UI_TechnologyChild& row = AddRow<UI_TechnologyChild>(*childCache->object, *grid);
    row.SetMe(line);
    row.object->SetAnchored({itemWidth * float(line), 0});
    row.object->SetSiblingIndex(int(std::distance(loadedItems.begin(), loadedItems.lower_bound(line))));
    loadedItems[line] = row;
}

Ref<UI_TechnologyChild> UI_Technology::Row(int line) const { return ValueOr(loadedItems, line, nullptr); }

// The black fade hides the rows that are still coming.
Routine UI_Technology::CenterOnActiveItem(int activeLine)
{
    Log("开始定位到激活项：" + std::to_string(activeLine));  // going to the active row
    UIManager::uiManager->ShowCanvasBlackMask();
    const std::vector<int> lines = MissingLines(activeLine - rowsAroundActive, activeLine + rowsAroundActive);
    for (size_t i = 0; i < lines.size(); ++i) {
        CreateTechnologyItem(lines[i]);
        if (i % rowsInAFrame == 0) co_await NextFrame();
    }
    if (!lines.empty()) co_await EndOfFrame();
    if (!Row(activeLine)) {
        LogError("激活项 " + std::to_string(activeLine) + " 对象为空!");  // the active row has gone
        // This way out has to lift the fade too, or the screen would stay black.
        UIManager::uiManager->HideCanvasBlackMask();
        co_return;
    }

    const float seen = scrollRect->Viewport()->Size().x, room = scrollRect->Content()->Size().x - seen;
    const float left = itemWidth * (float(activeLine) + 0.5f) - seen / 2;
    scrollRect->SetPosition(room > 0 ? std::clamp(left / room, 0.f, 1.f) : 0);
    selectTech = Row(activeLine);
    _select_i = activeLine;

    co_await Seconds(0.4f);
    OnScroll();
    co_await Seconds(0.35f);
    UIManager::uiManager->HideCanvasBlackMask();
}

void UI_Technology::OnScroll()
{
    // One load at a time. A move during a load is dropped here, and the call at the end of LoadIE
    // makes up for it.
    if (co_load) return;

    const float seen = scrollRect->Viewport()->Size().x;
    const float from = scrollRect->Position() * (itemWidth * float(totalItemCount) - seen);
    const int first = int(std::floor(from / itemWidth)), end = int(std::ceil((from + seen) / itemWidth));
    co_load = StartRoutine(LoadIE(MissingLines(first - LOAD_BUFFER, end + LOAD_BUFFER)));
}

Routine UI_Technology::LoadIE(std::vector<int> lines)
{
    // Ends the chain: without this return, LoadIE and OnScroll would keep starting each other when
    // nothing is missing.
    if (lines.empty()) co_return;
    for (size_t i = 0; i < lines.size(); ++i) {
        CreateTechnologyItem(lines[i]);
        if ((i + 1) % rowsInAFrame == 0 || i + 1 == lines.size()) co_await NextFrame();
    }
    // Delayed so that this routine is over by then; a direct call would find co_load busy and
    // return.
    Delay(0, [this] { OnScroll(); });  // the list may have come to rest meanwhile
}

}  // namespace MyGame
