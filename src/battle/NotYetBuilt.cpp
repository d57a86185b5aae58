/*
 * Gives the battle's displays, the reward video and the level report empty bodies, so that code
 * calling them links and runs on. Each definition is weak: an ordinary definition of the same
 * function elsewhere in the program takes its place at link time, without a change here. Until
 * then a call simply returns, and ShowRewardedVideo_Action drops the action it was given without
 * running it.
 */
#include "battle/GameManager.h"
#include "battle/RangeMesh.h"
#include "battle/UI_TankAttShow.h"
#include "battle/UI_Victory.h"
#include "battle/UI_XunHuanShowOver.h"
#include "economy/ADManager.h"
#include "economy/AppAnalyticsExamples.h"

// Stands in for what the displays of the battle have still to build, as ui/NotYetBuilt.cpp does.
#define NOT_YET __attribute__((weak))

namespace MyGame {

NOT_YET void UI_XunHuanShowOver::ShowNextWave() {}
NOT_YET void UI_Victory::CallMe() {}
NOT_YET void RangeMesh::ResetAllColor() {}
NOT_YET void UI_TankAttShow::SetShowTankAtt_Battle(const TankDataClass&, const engine::Ref<TankAI>&) {}

NOT_YET void GameManager::ShowGuideHandAction(engine::Vec2, float) {}
NOT_YET void GameManager::StopGuideHandAction() {}
NOT_YET void GameManager::MarkSmear(int) {}
NOT_YET void GameManager::FlyingAction(engine::Vec3, int, const std::string&) {}
NOT_YET void GameManager::CallWarning(const std::string&, float, int) {}
NOT_YET void GameManager::BtnCallStatDataPannel() {}

NOT_YET engine::Ref<ADManager> ADManager::me;
NOT_YET void ADManager::ShowRewardedVideo_Action(std::function<void()>) {}
NOT_YET void AppAnalyticsExamples::OnLevelStart(int, const std::string&) {}

}  // namespace MyGame
