#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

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
    std::vector<std::pair<std::string, FileInFoForUpdate>> files;  // by name, in the server's order

    const FileInFoForUpdate* Find(std::string_view name) const;  // null when it is not listed
};

// None for broken text and for names that lead out of the downloads' folder.
std::optional<VersionFileCfg> json2Cfg(std::string_view json);
std::string PrintVersionFile(const VersionFileCfg& version);

// What the server has and the device lacks or has otherwise.
VersionFileCfg NeededFiles(const VersionFileCfg& server, const VersionFileCfg& local);

// Of all its files.
int64_t Cal_updateSize_Bytes(const VersionFileCfg& version);
float Cal_updateSize_Mb(const VersionFileCfg& version);

}  // namespace MyGame
