#include <cstdio>

#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/text/Unicode.h"

namespace MyGame {

// ---- a name for this device, made of what hardly ever changes

static bool IsNothing(const std::string& id) { return id.find_first_not_of("0-") == std::string::npos; }

// Interfaces that are up come first.
static std::string GetMacAddress()
{
    const auto& interfaces = engine::Device::Info().interfaces;
    for (const engine::NetworkInterface& net : interfaces)
        if (net.b_up && !net.b_loopback && !IsNothing(net.address)) return net.address;
    for (const engine::NetworkInterface& net : interfaces)
        if (!IsNothing(net.address)) return net.address;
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
static std::string GenerateFallbackDeviceID()
{
    const engine::DeviceInfo& device = engine::Device::Info();
    uint32_t hashes[2] = {5381, 5381};
    int turn = 0;
    for (char16_t unit :
         Utf16(device.model + device.name + device.system + device.processor + std::to_string(device.memory))) {
        uint32_t& hash = hashes[turn++ % 2];
        hash = (hash * 33) ^ unit;
    }
    const int32_t hash = int32_t(hashes[0] + hashes[1] * 1566083941u);
    char digits[9];
    std::snprintf(digits, sizeof digits, "%08X", hash < 0 ? 0u - uint32_t(hash) : uint32_t(hash));
    return std::string("FALLBACK_") + digits;
}

static std::string MakeDeviceID()
{
    std::string id = engine::Device::Info().uniqueId;
    if (IsNothing(id)) id.clear();
    if (const std::string address = GetMacAddress(); !address.empty()) id += "_" + address;
    return id.empty() ? GenerateFallbackDeviceID() : id;
}

// The first one is kept: another network card must not cost a guest the account.
std::string BackendManager::GetDeviceID()
{
    constexpr const char* key = "deviceID";
    if (!engine::SaveFile::Exists(key)) engine::SaveFile::Save(key, MakeDeviceID());
    return engine::SaveFile::Load<std::string>(key);
}

void BackendManager::SetLocalDeviceID(std::string localDeviceID)
{
    saveLocalDeviceID = localDeviceID.empty() ? GetDeviceID() : std::move(localDeviceID);
    const auto onAnswer = [this](const engine::Json& version) {
        serverCodeFixVersion = engine::TextOf(version);
        if (version.is_null()) engine::LogError("获取代码修复版本号失败");
    };
    Ask("SetLocalDeviceID", {{"rc_deviceID", saveLocalDeviceID}}, onAnswer, {.resends = 4});
}

// ---- the versions of client and code patch

void BackendManager::SetUpVersion(const std::string& fixkeys) { StartRoutine(SetUpVersionIE(fixkeys)); }

engine::Routine BackendManager::SetUpVersionIE(std::string fixLog)
{
    co_await engine::Seconds(17.11f);
    if (!InLobby()) co_return;
    clientAndServerVerison += " CodeVersion=" + serverCodeFixVersion.value_or("");
    AskOnce(
        "SetLocalVersion",
        {{"rc_version", clientAndServerVerison}, {"rc_checklog", ""}, {"rc_updatelog", ""}, {"rc_fixtime", fixLog}});
}

}  // namespace MyGame
