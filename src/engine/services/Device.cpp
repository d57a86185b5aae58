/*
 * Describes the machine, from its hardware and language to an identity that outlasts the run. Info
 * reads the machine when first asked and keeps the result; SetInfo puts given values in its place,
 * and ReadInfo drops them so that the next Info reads again. The hardware comes from the system's
 * own files and calls, the language from the environment, and the identity from device.json once
 * that has been written.
 */
#include "engine/services/Device.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netpacket/packet.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "engine/text/Hash.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"

namespace engine {

static std::vector<NetworkInterface> FindInterfaces()
{
    std::vector<NetworkInterface> interfaces;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return interfaces;
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        // The list has an entry for each address of an interface, and some have none. Only the
        // AF_PACKET entry carries the physical address, so the others are passed over and an
        // interface is not listed again for its IP addresses.
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_PACKET) continue;
        const auto& link = *reinterpret_cast<const sockaddr_ll*>(one->ifa_addr);
        // The length comes from the entry: 6 bytes make 12 digits, and an interface without a
        // physical address gets an empty text.
        std::string address = PrintHex({reinterpret_cast<const char*>(link.sll_addr), link.sll_halen});
        std::ranges::transform(address, address.begin(), ::toupper);
        interfaces.push_back(
            {one->ifa_name, (one->ifa_flags & IFF_UP) != 0, (one->ifa_flags & IFF_LOOPBACK) != 0, std::move(address)});
    }
    // The names and addresses were copied into strings above, so the list can go.
    freeifaddrs(all);
    return interfaces;
}

// Guest accounts are found by the id and the network addresses. A new network card must not lock a player
// out, so both stay what they were at the first start.
static void ReadIdentity(DeviceInfo& info)
{
    const std::string path = Files::PathIn(Files::Where().data, "device.json");
    if (const auto text = Files::Read(path)) {
        const Json kept = ReadJson(*text).value_or(Json());
        info.uniqueId = LenientText(kept, "id");
        // A file that cannot be parsed or has no id counts as no file: a new identity is made
        // below and written over it.
        if (!info.uniqueId.empty()) {
            for (const Json& one : kept.value("interfaces", Json::array()))
                info.interfaces.push_back({LenientText(one, "name"), LenientInt(one, "up") != 0,
                                           LenientInt(one, "loopback") != 0, LenientText(one, "address")});
            return;
        }
    }

    // 16 random bytes, printed as 32 hexadecimal digits.
    info.uniqueId = PrintHex(SecretBytes(16));
    info.interfaces = FindInterfaces();
    Json interfaces = Json::array();
    for (const NetworkInterface& one : info.interfaces)
        interfaces.push_back(
            {{"name", one.name}, {"up", int(one.b_up)}, {"loopback", int(one.b_loopback)}, {"address", one.address}});
    // When this fails, the identity lasts only until the machine is read again, and the next start
    // makes another.
    if (!Files::Write(path, Json{{"id", info.uniqueId}, {"interfaces", interfaces}}.dump(1)))
        LogError("the id of this device cannot be kept");
}

// Finds the first place where `beginning` occurs and returns what follows the colon on that line,
// trimmed: "model name : X" gives "X". Without a colon, npos + 1 wraps to 0 and the whole line is
// returned. A missing file or text gives an empty string.
static std::string LineOf(const std::string& path, std::string_view beginning)
{
    const std::string text = Files::Read(path).value_or("");
    const size_t start = text.find(beginning);
    if (start == text.npos) return "";
    const std::string_view line = std::string_view(text).substr(start, text.find('\n', start) - start);
    return std::string(Trimmed(line.substr(std::min(line.find(':') + 1, line.size()))));
}

// "zh_TW.UTF-8" is traditional Chinese in Taiwan. Somebody may read English and pay in euros.
static std::string_view LocaleOf(const char* category)
{
    // LC_ALL overrules the category, and LANG is the fallback; a variable that is set but empty
    // counts as unset. The result points into the environment, so it must be used before that
    // changes.
    for (const char* name : {"LC_ALL", category, "LANG"})
        if (const char* value = std::getenv(name); value && *value)
            return std::string_view(value).substr(0, std::string_view(value).find_first_of(".@"));
    return "";
}

static void ReadLocale(DeviceInfo& info)
{
    const std::string_view locale = LocaleOf("LC_MESSAGES"), money = LocaleOf("LC_MONETARY");
    // The first entry that the locale begins with wins, so "zh" has to stay behind the longer
    // Chinese ones: "zh_TW" is traditional, while "zh_SG" falls through to plain Chinese. The
    // empty entry matches everything and must stay last; thanks to it the search below always
    // finds an entry to read from.
    constexpr std::pair<std::string_view, DeviceLanguage> languages[] = {
        {"zh_TW", DeviceLanguage::chineseTraditional},
        {"zh_HK", DeviceLanguage::chineseTraditional},
        {"zh_CN", DeviceLanguage::chineseSimplified},
        {"zh", DeviceLanguage::chinese},
        {"ko", DeviceLanguage::korean},
        {"vi", DeviceLanguage::vietnamese},
        {"en", DeviceLanguage::english},
        {"C", DeviceLanguage::english},
        {"POSIX", DeviceLanguage::english},
        {"", DeviceLanguage::other},
    };
    info.language =
        std::ranges::find_if(languages, [&](const auto& entry) { return locale.starts_with(entry.first); })->second;
    // "de_DE" gives "DE". Other shapes, such as "C", leave the region at its default.
    if (money.size() == 5 && money[2] == '_') info.region = money.substr(3);
}

static DeviceInfo ReadMachine()
{
    DeviceInfo info;
    utsname system{};
    uname(&system);
    info.system = std::string(system.sysname) + " " + system.release;
    info.name = system.nodename;
    info.model = Trimmed(Files::Read("/sys/class/dmi/id/product_name").value_or(system.machine));
    info.processor = LineOf("/proc/cpuinfo", "model name");
    // The cpuinfo of some architectures, ARM among them, has no "model name"; the machine type
    // stands in then.
    if (info.processor.empty()) info.processor = system.machine;
    // The library may answer 0 when it does not know the number.
    info.cores = int(std::max(std::thread::hardware_concurrency(), 1u));
    // In MB. Dividing before multiplying keeps the numbers small: 4194304 pages of 4096 bytes
    // become 4096, then 16777216 KB, then 16384 MB.
    info.memory = int(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
    info.graphicsMemory = info.memory / 4;  // a phone's graphics share the memory of the system
    ReadLocale(info);
    ReadIdentity(info);
    return info;
}

namespace Device {

static std::optional<DeviceInfo> info;
// Tells values from SetInfo apart from those read here; Battery needs the difference.
static bool b_set = false;
static void (*linkOpener)(const std::string&) = nullptr;

// The link names the running program itself, so the working directory has no influence.
std::string ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path().string(); }

const DeviceInfo& Info()
{
    if (!info) info = ReadMachine();
    // ReadInfo destroys what this refers to, so callers must not keep the reference across it.
    return *info;
}

void SetInfo(DeviceInfo newInfo)
{
    info = std::move(newInfo);
    b_set = true;
}

void ReadInfo()
{
    info.reset();
    b_set = false;
}

ApplicationInfo& Application()
{
    static ApplicationInfo application;
    return application;
}

ScreenHabits& Screen()
{
    static ScreenHabits habits;
    return habits;
}

std::optional<float> Battery()
{
    if (b_set) return std::nullopt;
    const std::string folder = "/sys/class/power_supply/";
    for (const std::string& supply : Files::ListFolders(folder)) {
        float percent = 0;
        // The first supply with a readable number wins, and 87 becomes 0.87. Supplies without a
        // capacity are passed over.
        if (ReadNumber(Files::Read(folder + supply + "/capacity").value_or(""), percent)) return percent / 100;
    }
    return std::nullopt;
}

void OpenLink(const std::string& address)
{
    const bool b_page =
        address.starts_with("https://") || address.starts_with("http://") || address.starts_with("market://");
    if (!b_page) return LogWarning("no page to open: " + address);
    Log("opens " + address);
    // Until an opener is set, the line in the log is the only effect.
    if (linkOpener) linkOpener(address);
}

void SetLinkOpener(void (*open)(const std::string&)) { linkOpener = open; }

}  // namespace Device
}  // namespace engine
