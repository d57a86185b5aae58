#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Shows players around in the lobby. A guide leads from button to button, darkens everything else and lets the advisor
// speak. Others only leave glowing rings on buttons that are worth a look. The list of
// guides stands in the .cpp.
class LobbyGuidePoint : public engine::Component {
public:
    static bool b_guideDoing;                       // it leads from button to button
    static engine::Callback<int> Action_ShowGuide;  // by its number

private:
    struct Guide;
    static const Guide guides[];

    engine::Ref<engine::Object> forciButton;  // lies over the button that is to be pressed; around it the dark
    engine::Ref<engine::Object> forciGuanJiaTip;
    engine::Ref<engine::Text> tx_guanJiaDes;
    engine::Ref<engine::Object> m_tipsImage;  // template of a ring

    engine::RoutineHandle co_guide;
    bool b_pressed = false;
    int tapsBeside = 0;

    void OnCreated() override;

    void ShowGuide(int _guideID);
    engine::Routine ForceAllIE(const Guide& guide);
    engine::Routine ForceIE(std::string button, std::string des);
    void PointAt(const engine::Object& button);
    void CallGuanJiaTip(const std::string& des, float buttonY);
    void HidePointers();
    void ShowRing(const std::string& button);

    void BtnForced() { b_pressed = true; }
    void BtnBeside() { ++tapsBeside; }

    static const engine::Class<LobbyGuidePoint> listed;
};

}  // namespace MyGame
