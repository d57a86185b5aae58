#include "economy/store/UI_TimeTextShow.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Times.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

const Class<UI_TimeTextShow> UI_TimeTextShow::listed =
    Class<UI_TimeTextShow>("UI_TimeTextShow").Field("tx_time", &UI_TimeTextShow::tx_time);

void UI_TimeTextShow::AwakeSet(GfitPackType packType, const std::string& lastDay)
{
    const std::string& serverNowTime = SaveManager::me->serverNowTime;
    DateTime now;
    if (!ReadTime(serverNowTime, now)) return;

    // The week ends on Sunday at the present time of day; seen from a Sunday, on the next one.
    const DateTime sunday = now + (7 - CalendarOf(now).weekday) * DateTime::day;
    const std::string end = packType == GfitPackType::weekPack  ? PrintTime(sunday)
                            : packType == GfitPackType::dayPack ? PrintTime(now.Midnight() + DateTime::day)
                                                                : lastDay;
    const int minutes = SaveManager::GetTowDateDifferMinutes(serverNowTime, end);
    if (minutes <= 0) return;
    tx_time->text = SaveManager::MinutesReturnDateNoMin(minutes);
    object->SetActive(true);
}

}  // namespace MyGame
