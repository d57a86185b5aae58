/*
 * Writes the time left of a pack into a text, once when AwakeSet hands over the pack and then
 * again on every sixtieth frame.
 */
#include "economy/store/UI_TimeTextShow.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

const Class<UI_TimeTextShow> UI_TimeTextShow::listed =
    Class<UI_TimeTextShow>("UI_TimeTextShow").Field("tx_time", &UI_TimeTextShow::tx_time);

void UI_TimeTextShow::AwakeSet(GfitPackType packType, const std::string& lastDay)
{
    pack = packType;
    end = lastDay;
    Show();
    object->SetActive(true);
}

void UI_TimeTextShow::OnFrame()
{
    if (FrameCount() % 60 == 0) Show();
}

void UI_TimeTextShow::Show()
{
    const int ofWeek = SaveManager::CalculateMinutesUntilNextMonday();
    // A day's pack takes what remains after whole days of 1440 minutes: 3000 minutes to Monday
    // leave 3000 - 2880 = 120 minutes of today.
    const int minutes = pack == GfitPackType::weekPack  ? ofWeek
                        : pack == GfitPackType::dayPack ? ofWeek % 1440
                                                        : SaveManager::me->MinutesUntil(end);
    tx_time->text = SaveManager::TimeLeft(minutes);
}

}  // namespace MyGame
