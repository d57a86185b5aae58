#include "battle/picks/PickRedraw.h"

#include "account/player/SaveManager.h"
#include "data/Tasks.h"
#include "economy/services/ADManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<PickRedraw> PickRedraw::listed =
    engine::Class<PickRedraw>("PickRedraw").Field("tx_ADCount", &PickRedraw::tx_ADCount);

void PickRedraw::Show()
{
    tx_ADCount->text = std::to_string(ADCount) + "/" + std::to_string(ADCountMax);
    UIManager::SetImageGray(*Get<engine::Image>(), ADCount >= ADCountMax);
}

void PickRedraw::WatchAd(std::function<void()> drawAgain)
{
    if (ADCount >= ADCountMax) return;
    ADManager::me->ShowRewardedVideo_Action(*this, [this, drawAgain] {
        ++ADCount;
        Get<engine::Button>()->Renew();  // a double tap uses up one
        SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
        drawAgain();
    });
}

}  // namespace MyGame
