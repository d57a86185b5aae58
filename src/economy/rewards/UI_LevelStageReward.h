#pragma once
#include <functional>
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// A box that opens with a stage: a line of SaveManager::dataLevelStageRewardM.
class UI_LevelStageButton : public engine::Component {
public:
    void ResetShow();
    void CheckON();  // shows or hides it
    bool ThisCanOpen() const;

    int _selectDataLine = 0;
    std::string previousLevel;        // opens the box
    std::string showNeedLevel = "0";  // lets it be seen; "0": always
    std::string needLevel;            // is named while it is locked
    bool b_canGet = false;
    bool b_itemGetOver = false;  // it was taken

private:
    engine::Ref<engine::Object> redPoint;

    void ImageToOver();    // it was taken
    void ImageToReback();  // it is still there
    void ShowPicture(const std::string& name);
    void OnStarted() override;

    static const engine::Class<UI_LevelStageButton> listed;
};

// Opens such boxes, or tells what is inside and which stage they need.
class UI_LevelStageReward : public engine::Component {
public:
    void BtnGetRward(engine::Ref<engine::Object> box);

private:
    bool b_dicGetOver = false;

    void OnStarted() override { b_dicGetOver = true; }
    void SaveToServer_OpenStageBox(UI_LevelStageButton& com);
    void ShowCanGetItems(const UI_LevelStageButton& com);
    engine::Routine GetLevelStageReward_OverSet(engine::Ref<UI_LevelStageButton> com);
    void OnDestroyed() override;
    std::function<void()> unbooked;  // an answer that waits for the wait panel

    static const engine::Class<UI_LevelStageReward> listed;
};

}  // namespace MyGame
