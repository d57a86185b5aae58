#pragma once
#include <optional>
#include <string>
#include <vector>

// The device the game runs on. The values written here are what a run that must repeat sees.
namespace engine {

enum class DeviceLanguage { chinese, chineseSimplified, chineseTraditional, english, korean, vietnamese, other };

struct NetworkInterface {
    std::string name;
    bool b_up = false;
    bool b_loopback = false;
    std::string address;  // physical: 12 upper-case hexadecimal digits, or none
};

struct DeviceInfo {
    std::string uniqueId = "reproducible-device";  // stays the same on this device
    std::string model = "Desk";
    std::string name = "desk";
    std::string system = "Test 1";
    std::string processor = "Test";
    int cores = 8;
    int memory = 8192;  // MB
    int graphicsMemory = 2048;
    int renderTargets = 8;       // at the same time
    bool b_autoRotation = true;  // the system's own setting
    std::vector<NetworkInterface> interfaces;
    DeviceLanguage language = DeviceLanguage::english;
    std::string region = "US";  // two letters
    bool b_mobile = false;      // a phone or a tablet
};

struct ApplicationInfo {
    std::string name;
    std::string version = "1.0";
    std::string packageId;
};

enum class Orientation { automatic, portrait, portraitUpsideDown, landscapeLeft, landscapeRight };

// What the game asks of the screen; the display follows as far as it can.
struct ScreenHabits {
    Orientation orientation = Orientation::landscapeLeft;
    bool b_portrait = false, b_portraitUpsideDown = false;  // where automatic turning may lead
    bool b_landscapeLeft = true, b_landscapeRight = true;
    bool b_neverSleeps = false;
};

namespace Device {

// Where the running program lies, and its packed content beside it.
std::string ProgramFolder();

const DeviceInfo& Info();  // of this machine, unless it was set
void SetInfo(DeviceInfo info);
void ReadInfo();  // back to this machine

ApplicationInfo& Application();  // set by the program when it starts
ScreenHabits& Screen();
std::optional<float> Battery();  // 0 to 1; none without one, and on a device that was set

// Shows a web page or a page of the app store ("market://"). Other addresses are refused.
void OpenLink(const std::string& address);
void SetLinkOpener(void (*open)(const std::string& address));

}  // namespace Device
}  // namespace engine
