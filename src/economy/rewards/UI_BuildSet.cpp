/*
 * Sends build requests to the backend and repeats them after a failure. OnCreated binds
 * Action_StartMake to this component and passes the save's arrival event on to it, so both lead to
 * StartMake. Cloud_Build and Re_Cloud_Build call each other until a request gets through or
 * MayTryAgain refuses.
 */
#include "economy/rewards/UI_BuildSet.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "ui/UIEffectManager.h"

namespace MyGame {

using namespace engine;

Callback<int> UI_BuildSet::Action_StartMake;

const Class<UI_Build> UI_Build::listed("UI_Build");
const Class<UI_BuildSpeedUp> UI_BuildSpeedUp::listed("UI_BuildSpeedUp");
const Class<UI_BuildOut> UI_BuildOut::listed("UI_BuildOut");
const Class<UI_BuildLine> UI_BuildLine::listed("UI_BuildLine");
const Class<UI_BuildSet> UI_BuildSet::listed("UI_BuildSet");

void UI_BuildSet::OnCreated()
{
    Action_StartMake.Bind(*this, &UI_BuildSet::StartMake);
    // The flag turns into the number of the line: false gives 0, true gives 1.
    SaveManager::Action_BuildItemArrived.Bind(*this, [](bool b_secondLine) { Action_StartMake(b_secondLine); });
}

// An answer leaves the count of failures as it is.
void UI_BuildSet::Cloud_Build(Ref<UI_BuildLine> uI_BuildLine, std::string severType, std::string buildType)
{
    // The arguments are captured as copies, since a failure may arrive after this call has
    // returned and the retry has to send the same ones.
    const auto onFailure = BackendManager::me->WhileThisLasts(
        *this, [=, this](const BackendError&) { Re_Cloud_Build(uI_BuildLine, severType, buildType); });
    BackendManager::me->AskOnce("Build", {{"rc_type", severType}, {"rc_buildKey", buildType}, {"rc_inputCHJ", "0"}}, {},
                                onFailure);
}

void UI_BuildSet::ShowEffect_Audio(int _getQuality, const UI_BuildLine& uI_BuildLine)
{
    // Qualities up to 3 get one effect, 4 and above the other. The line needs a first child, whose
    // position places it.
    UIEffectManager::me->CallUIEffectFrmChild(_getQuality <= 3 ? UIEffect::built : UIEffect::builtBest,
                                              uI_BuildLine.object->Child(0)->Position(), 3);
}

void UI_BuildSet::Re_Cloud_Build(Ref<UI_BuildLine> uI_BuildLine, std::string severType, std::string buildType)
{
    if (!BackendManager::me->MayTryAgain(4)) return;
    Log("失败，重新尝试");  // failed, trying again
    Cloud_Build(uI_BuildLine, severType, buildType);
}

}  // namespace MyGame
