#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The loading screen, and the one way from scene to scene. Each scene has its own.
class UI_Loading : public engine::Component {
public:
    static engine::Ref<UI_Loading> me;

    enum Scene { login = 0, lobby = 1 };

    // Leaves for a scene once the player's data is there. The caller has opened the panel. Whatever it was
    // loading before is forgotten.
    // Any other number than these two is a battle scene.
    void LoadLevel(int _sceneID, float _delay = 0.1f);
    void SetRandomTip();  // empties the tip line
    void Show(float share);

    engine::Ref<engine::Image> circle;  // how far it is
    engine::Ref<engine::Text> tx_load;  // the same in percent

private:
    ObjectRef idleTip;  // a tip picture
    engine::Ref<engine::Text> tx_des;
    float timr = 0;  // game seconds of all loads
    bool callTime = false;
    float _loadPerSave = 0;  // reached when the data was there
    engine::RoutineHandle co_load;

    void OnCreated() override;
    void OnFrame() override;
    engine::Routine LoadAsync(int _sceneID, float _delay);

    static const engine::Class<UI_Loading> listed;
};

}  // namespace MyGame
