#pragma once
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A box that opens with a stage: a line of SaveManager::dataLevelStageRewardM.
class UI_LevelStageButton : public engine::Component {
public:
    void ResetShow();

    int _selectDataLine = 0;
    bool b_canGet = false;
    bool b_itemGetOver = false;  // it was taken

private:
    engine::Ref<engine::Object> redPoint;

    void OnStarted() override { ResetShow(); }

    static const engine::Class<UI_LevelStageButton> listed;
};

// Opens such boxes, or tells what is inside and which stage they need.
class UI_LevelStageReward : public engine::Component {
public:
    void BtnGetRward(engine::Ref<engine::Object> box);

private:
    void SaveToServer_OpenStageBox(UI_LevelStageButton& com);
    void ShowCanGetItems(const UI_LevelStageButton& com);
    engine::Routine GetLevelStageReward_OverSet(engine::Json obj, engine::Ref<UI_LevelStageButton> com);

    static const engine::Class<UI_LevelStageReward> listed;
};

}  // namespace MyGame
