#include "economy/store/UI_TimeTextShow.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

const Class<UI_TimeTextShow> UI_TimeTextShow::listed =
    Class<UI_TimeTextShow>("UI_TimeTextShow").Field("tx_time", &UI_TimeTextShow::tx_time);

void UI_TimeTextShow::AwakeSet(GfitPackType packType, const std::string& lastDay)
{
    const int ofWeek = SaveManager::CalculateMinutesUntilNextMonday();
    const int minutes = packType == GfitPackType::weekPack  ? ofWeek
                        : packType == GfitPackType::dayPack ? ofWeek % 1440
                                                            : SaveManager::me->MinutesUntil(lastDay);
    tx_time->text = SaveManager::MinutesReturnDateNoMin(minutes);
    object->SetActive(true);
}

}  // namespace MyGame
