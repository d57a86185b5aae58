/*
 * Awakens a tier on a press: first in SaveManager's tiers, then in BackendManager's waiting list,
 * and last on the screen through UI_HandBook.
 */
#include "progression/book/UI_HandBookAwakeBtn.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "progression/book/UI_HandBook.h"
#include "ui/AudioControl.h"

namespace MyGame {

using namespace engine;

const Class<UI_HandBookAwakeBtn> UI_HandBookAwakeBtn::listed =
    Class<UI_HandBookAwakeBtn>("UI_HandBookAwakeBtn")
        .Operation("BtnAwakeQuality", &UI_HandBookAwakeBtn::BtnAwakeQuality);

void UI_HandBookAwakeBtn::BtnAwakeQuality()
{
    // AwakenTier changes the stored tiers itself; when it refuses, nothing is played, queued or
    // shown.
    if (!Rules::AwakenTier(SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[type][_line], _qID)) return;

    AudioControl::me->GoGUIAudioFormChild(GuiSound::awaken);
    SaveData();
    UI_HandBook::me->ShowAwakened(type, _line);
}

void UI_HandBookAwakeBtn::SaveData() const
{
    std::vector<std::string>& waiting = BackendManager::me->readyDic_handBookType_LineOrqID[type];
    const std::string entry = std::to_string(_line) + "|" + std::to_string(_qID);
    if (!std::ranges::count(waiting, entry)) waiting.push_back(entry);
}

}  // namespace MyGame
