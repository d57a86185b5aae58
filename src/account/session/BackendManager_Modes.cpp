// Calls and records of the modes that are not played.
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Json;

void BackendManager::SaveToServer_MinusCount(OnAnswer overAction, const std::string& type)
{
    const auto onFailure = [](bool) { UIManager::uiManager->CallPrompt(LG::St("L_tip_poserror"), Prompt::brief); };
    Ask("MinusModeCount", {{"rc_type", type}}, std::move(overAction), {.onFailure = onFailure});
}

void BackendManager::SaveRank_ChongTu(const std::string& vic)
{
    const auto onAnswer = [](const Json& answer) {
        if (answer == true) return engine::Log("保存[排行]完毕");  // the rank is saved
        engine::LogError(answer.is_null() ? " object re = null" : " object re = false");
    };
    AskOnce("SaveChongTuRank", {{"rc_victory", vic}}, onAnswer,
            [](const engine::BackendError&) { engine::Log("服务器出错保存[排行]失败！"); });  // it is not
}

void BackendManager::SaveDroppedData_Level(const std::string& levelID, int star)
{
    list_DroppedSaveLevelID_Star.push_back(levelID + "=" + std::to_string(star));
}

SaveManager::Attributes BackendManager::GetDataToSetWeaAtt(const Json& weaChildHas)
{
    SaveManager::Attributes attributes;
    for (const std::string& name : SaveManager::list_weaAttName) attributes[name] = name == "ratetime" ? 3.5f : 0;
    for (const auto& [name, value] : weaChildHas.items())
        if (name != "location" && name != "lock" && name.find("devSlot") == name.npos)
            attributes[name] = float(engine::LenientNumber(value));
    return attributes;
}

SaveManager::Attributes BackendManager::GetDataToSetDevAtt(const Json& devChildHas)
{
    const auto needed = [&](const char* name) {
        return float(engine::LenientNumber(engine::Member(devChildHas, name)));
    };
    SaveManager::Attributes attributes;
    attributes["_float1"] = needed("_float1");
    attributes["_float2"] = float(engine::LenientNumber(devChildHas, "_float2"));
    if (devChildHas.contains("_oneFloat1Att")) attributes["_oneFloat1Att"] = needed("_oneFloat1Att");
    attributes["level"] = needed("level");
    return attributes;
}

}  // namespace MyGame
