#include "ui/guides/LobbyGuidePoint.h"

#include <algorithm>
#include <vector>

#include "content/BundleManager.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

// Buttons by their names, "parent/button" where others are called the same. What is not there, or not on screen after
// a moment, is passed over: nobody gets stuck.
struct LobbyGuidePoint::Guide {
    int id;
    std::vector<const char*> forced;
    const char* texts;  // table of what the advisor says at each of them
    std::vector<const char*> rings;
};
const LobbyGuidePoint::Guide LobbyGuidePoint::guides[] = {
    {3, {"btn_goSummon", "btn_buy0"}, "des_guide3", {"btn_roles"}},
    {4, {}, "", {"btn_talents"}},
    {15, {}, "", {"btn_tech"}},
    {17, {}, "", {"btn_book"}},
    {18, {}, "", {"btn_rank"}},
};

bool LobbyGuidePoint::b_guideDoing = false;
Callback<int> LobbyGuidePoint::Action_ShowGuide;

const Class<LobbyGuidePoint> LobbyGuidePoint::listed = Class<LobbyGuidePoint>("LobbyGuidePoint")
                                                           .Static("b_guideDoing", &LobbyGuidePoint::b_guideDoing)
                                                           .Field("forciButton", &LobbyGuidePoint::forciButton)
                                                           .Field("forciGuanJiaTip", &LobbyGuidePoint::forciGuanJiaTip)
                                                           .Field("tx_guanJiaDes", &LobbyGuidePoint::tx_guanJiaDes)
                                                           .Field("m_tipsImage", &LobbyGuidePoint::m_tipsImage)
                                                           .Operation("BtnForced", &LobbyGuidePoint::BtnForced)
                                                           .Operation("BtnBeside", &LobbyGuidePoint::BtnBeside);

void LobbyGuidePoint::OnCreated()
{
    b_guideDoing = false;
    Action_ShowGuide.Bind(*this, &LobbyGuidePoint::ShowGuide);
}

void LobbyGuidePoint::ShowGuide(int _guideID)
{
    const auto guide = std::ranges::find(guides, _guideID, &Guide::id);
    if (guide == std::end(guides)) {
        LogError("there is no guide " + std::to_string(_guideID));
        return;
    }
    for (const char* button : guide->rings) ShowRing(button);
    if (guide->forced.empty()) return;

    StopRoutine(co_guide);
    HidePointers();
    UIManager::uiManager->SetAllPannelClose();
    co_guide = StartRoutine(ForceAllIE(*guide));
}

// ==== one button after another

Routine LobbyGuidePoint::ForceAllIE(const Guide& guide)
{
    b_guideDoing = true;
    tapsBeside = 0;
    const auto texts = BundleManager::me->GetStringStringData(guide.texts);
    for (int i = 0; i < int(guide.forced.size()); ++i) {
        const std::string des = texts && i < texts.Count() ? texts[i].string0 : "";
        co_await Ended(StartRoutine(ForceIE(guide.forced[i], des)));
    }
    b_guideDoing = false;
}

static Ref<Object> OnScreen(const std::string& button)
{
    const Ref<Object> object = World::FindPath(button);
    return object && object->Get<Button>() && IsOnScreen(*object) ? object : nullptr;
}

// And nothing lies on top of it.
static bool CanBePressed(const std::string& button)
{
    const Ref<Object> object = OnScreen(button);
    const Ref<Object> top = object ? Pointer::TopAt(CentreOnScreen(*object)) : nullptr;
    return top && top->IsBelow(*object);
}

Routine LobbyGuidePoint::ForceIE(std::string button, std::string des)
{
    constexpr double untilPanelsAreOpen = 1;
    constexpr int wantsToLeave = 3;  // taps
    if (tapsBeside >= wantsToLeave) co_return;
    for (const double end = GameTime() + untilPanelsAreOpen; !CanBePressed(button);) {
        if (GameTime() > end) co_return;
        co_await NextFrame();
    }
    co_await Seconds(0.3f);  // it may still be moving

    b_pressed = false;
    Ref<Object> target = OnScreen(button);
    if (target) CallGuanJiaTip(des, CentreOnScreen(*target).y);
    while (target && !b_pressed && tapsBeside < wantsToLeave) {
        PointAt(*target);
        co_await NextFrame();
        target = OnScreen(button);
    }
    HidePointers();
    if (target && b_pressed) target->Get<Button>()->Press();
}

void LobbyGuidePoint::PointAt(const Object& button)
{
    forciButton->SetActive(true);
    forciButton->SetAnchored(LocalPoint(*forciButton->Parent(), CentreOnScreen(button)));
    forciButton->SetSize(button.Size());
}

// Above a button in the lower half, below one in the upper half.
void LobbyGuidePoint::CallGuanJiaTip(const std::string& des, float buttonY)
{
    constexpr float distance = 145;
    forciGuanJiaTip->SetActive(!des.empty());
    tx_guanJiaDes->text = LG::St(des);
    forciGuanJiaTip->SetAnchored({0, buttonY > 0 ? buttonY - distance : buttonY + distance});
}

void LobbyGuidePoint::HidePointers()
{
    forciButton->SetActive(false);
    forciGuanJiaTip->SetActive(false);
}

// ==== rings

void LobbyGuidePoint::ShowRing(const std::string& button)
{
    static constexpr const char* name = "M_TipsImage";
    const Ref<Object> target = World::FindPath(button);
    if (!target || !target->Get<Button>() || target->FindChild(name)) return;

    Object& ring = m_tipsImage->Copy(target.Get());
    ring.SetName(name);
    target->Get<Button>()->pressed.Add(*this, [ring = Ref<Object>(ring)] {
        if (ring) ring->Destroy();
    });
}

}  // namespace MyGame
