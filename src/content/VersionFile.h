#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace MyGame {

// One bundle as a version file lists it.
struct FileInFoForUpdate {
    int64_t size = 0;          // bytes
    std::string md5;           // 32 lower-case hexadecimal digits
    std::string fatherFolder;  // empty or "null": none
    bool operator==(const FileInFoForUpdate&) const = default;

    // With its folder, below the folder of all downloads.
    std::string PathOf(const std::string& name) const;
};

// Which bundles belong to a state of the game: the JSON files FileCfg.json and UpdateRecordCfg.json.
struct VersionFileCfg {
    std::string app_version;    // another one on the server asks for a new app from the store
    std::string files_version;  // "2030/01/05 10:12:00"
    std::map<std::string, FileInFoForUpdate> files;
};

// None for broken text and for names that lead out of the downloads' folder.
std::optional<VersionFileCfg> ReadVersionFile(std::string_view json);
std::string PrintVersionFile(const VersionFileCfg& version);

// What the server has and the device lacks or has otherwise.
VersionFileCfg NeededFiles(const VersionFileCfg& server, const VersionFileCfg& local);
int64_t SizeOf(const VersionFileCfg& version);  // of all its files, in bytes

}  // namespace MyGame
