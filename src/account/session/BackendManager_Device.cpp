#include <cstdio>

#include "account/login/LoginCheck.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/services/Device.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "engine/text/Unicode.h"

namespace MyGame {

// ---- a name for this device, made of what hardly ever changes

static bool IsNothing(const std::string& id) { return id.find_first_not_of("0-") == std::string::npos; }

// Interfaces that are up come first.
std::string BackendManager::GetMacAddress()
{
    const auto found = [](const char* which, const engine::NetworkInterface& net) {
        engine::Log(which + net.name + ", MAC: " + net.address);
        return net.address;
    };
    try {
        const auto& interfaces = engine::Device::Info().interfaces;
        for (const engine::NetworkInterface& net : interfaces)
            if (net.b_up && !net.b_loopback && !IsNothing(net.address))
                return found("[GetMacAddress] 找到活动网络接口: ", net);  // an active one
        for (const engine::NetworkInterface& net : interfaces)
            if (!IsNothing(net.address)) return found("[GetMacAddress] 找到网络接口: ", net);  // any
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("[GetMacAddress] 获取MAC地址失败: ") + error.what());  // they cannot be listed
    }
    return "";
}

static std::u16string Utf16(std::string_view text)
{
    std::u16string units;
    while (!text.empty()) {
        const char32_t character = engine::TakeCharacter(text);
        if (character > 0xFFFF) units += char16_t(0xD800 + ((character - 0x10000) >> 10));
        units += char16_t(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character);
    }
    return units;
}

// Two hashes take turns with the characters. Accounts are found by the result: it must never change.
std::string BackendManager::GenerateFallbackDeviceID()
{
    const engine::DeviceInfo& device = engine::Device::Info();
    const std::string looks =
        device.model + device.name + device.system + device.processor + std::to_string(device.memory);
    engine::Log("[GenerateFallbackDeviceID] 设备信息: " + looks);  // what the device tells of itself

    uint32_t hashes[2] = {5381, 5381};
    int turn = 0;
    for (char16_t unit : Utf16(looks)) {
        if (unit == 0) break;
        uint32_t& hash = hashes[turn++ % 2];
        hash = (hash * 33) ^ unit;
    }
    const int32_t hash = int32_t(hashes[0] + hashes[1] * 1566083941u);
    char digits[9];
    std::snprintf(digits, sizeof digits, "%08X", hash < 0 ? 0u - uint32_t(hash) : uint32_t(hash));
    return std::string("FALLBACK_") + digits;
}

std::string BackendManager::GenerateEmergencyDeviceID()
{
    engine::DateTime epoch;
    engine::ReadTime("1970-01-01 00:00:00", epoch);
    const std::string id = "EMERGENCY_" + std::to_string((engine::UtcNow() - epoch) / engine::DateTime::second) + "_" +
                           std::to_string(engine::RandomInt(10000, 99999));
    engine::LogWarning("[GenerateEmergencyDeviceID] 使用紧急设备ID: " + id);  // the last resort
    return id;
}

std::string BackendManager::GetReliableDeviceID()
{
    std::string id = engine::Device::Info().uniqueId;
    if (IsNothing(id))
        id.clear();
    else
        engine::Log("[GetDeviceID] unique identifier: " + id);

    if (const std::string address = GetMacAddress(); !address.empty()) {
        id += "_" + address;
        engine::Log("[GetDeviceID] 添加 MAC 地址: " + address);  // the address is added
    }
    if (id.empty() || id == "_") {
        id = GenerateFallbackDeviceID();
        engine::Log("[GetDeviceID] 使用回退方案生成ID: " + id);  // by the fallback
    }
    if (id.empty()) {
        id = GenerateEmergencyDeviceID();
        engine::Log("[GetDeviceID] 使用紧急方案生成ID: " + id);  // by the last resort
    }
    return id;
}

// The first one is kept: another network card must not cost a guest the account.
std::string BackendManager::GetDeviceID()
{
    constexpr const char* key = "deviceID";
    if (!engine::SaveFile::Exists(key)) engine::SaveFile::Save(key, GetReliableDeviceID());
    const std::string id = engine::SaveFile::Load<std::string>(key);
    engine::Log("[BackendManager] Generated Device ID: " + id);
    return id;
}

void BackendManager::SetLocalDeviceID(std::string localDeviceID)
{
    saveLocalDeviceID = localDeviceID.empty() ? GetDeviceID() : std::move(localDeviceID);
    if (saveLocalDeviceID.empty())
        engine::LogError("本地设备ID为空");  // this device has no id
    else
        engine::Log("本地设备ID:" + saveLocalDeviceID);  // this device

    const auto onAnswer = [this](const engine::Json& version) {
        serverCodeFixVersion = engine::TextOf(version);
        if (version.is_null()) return engine::LogError("获取代码修复版本号失败");  // no version of the code patch
        engine::Log("服务器代码修复版本号:" + *serverCodeFixVersion);              // its version
    };
    const auto onFailure = [](bool) {
        if (LoginCheck::me) LoginCheck::me->startToLobby = false;
    };
    Ask("SetLocalDeviceID", {{"rc_deviceID", saveLocalDeviceID}}, onAnswer, {.resends = 4, .onFailure = onFailure});
}

// ---- the versions of client and code patch

void BackendManager::SetUpVersion(const std::string& fixkeys) { StartRoutine(SetUpVersionIE(fixkeys)); }

engine::Routine BackendManager::SetUpVersionIE(std::string fixLog)
{
    co_await engine::Seconds(17.11f);
    if (!InLobby()) co_return;
    clientAndServerVerison += " CodeVersion=" + serverCodeFixVersion.value_or("");
    AskOnce("SetLocalVersion", {{"rc_version", clientAndServerVerison},
                                {"rc_checklog", LoginCheck::downCheckVersionLog},
                                {"rc_updatelog", LoginCheck::downUpdateLog},
                                {"rc_fixtime", fixLog}});
}

}  // namespace MyGame
