/*
 * Turns version files from JSON into lists and back, and compares two lists to find what must be
 * downloaded and how many bytes that is. Names are checked once, while parsing, so a list from
 * json2Cfg holds only names that PathOf can join.
 */
#include "content/VersionFile.h"

#include "engine/core/Log.h"
#include "engine/text/Json.h"

namespace MyGame {

std::string FileInFoForUpdate::PathOf(const std::string& name) const
{
    // "a" in the folder "ui" gives "ui/a"; with the folder "null" it stays "a".
    return fatherFolder.empty() || fatherFolder == "null" ? name : fatherFolder + "/" + name;
}

const FileInFoForUpdate* VersionFileCfg::Find(std::string_view name) const
{
    for (const auto& [listed, file] : files)
        if (listed == name) return &file;
    return nullptr;
}

static bool IsPlainName(const std::string& name)
{
    // The length 3 is needed because the set contains a NUL, where a plain literal would end.
    return !name.empty() && name != "." && name != ".." &&
           name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

std::optional<VersionFileCfg> json2Cfg(std::string_view json)
{
    const std::optional<engine::Json> read = engine::ReadJson(json);
    if (!read || !read->is_object()) return {};

    VersionFileCfg version{engine::LenientText(*read, "app_version"), engine::LenientText(*read, "files_version"), {}};
    const auto files = read->find("files");
    // Still a valid version, only without files.
    if (files == read->end() || !files->is_object()) return version;
    for (const auto& [name, entry] : files->items()) {
        const FileInFoForUpdate file{engine::LenientInt(entry, "size"), engine::LenientText(entry, "md5"),
                                     engine::LenientText(entry, "fatherFolder")};
        // One bad name refuses the whole file, not just its entry.
        if (!IsPlainName(name) || (!file.fatherFolder.empty() && !IsPlainName(file.fatherFolder))) {
            engine::LogError("a version file names a file outside its folder: " + file.PathOf(name));
            return {};
        }
        version.files.emplace_back(name, file);
    }
    return version;
}

std::string PrintVersionFile(const VersionFileCfg& version)
{
    engine::Json files = engine::Json::object();
    for (const auto& [name, file] : version.files)
        files[name] = {{"size", file.size}, {"md5", file.md5}, {"fatherFolder", file.fatherFolder}};
    // Each inner pair starts with a text, so the braces build an object and not an array.
    return engine::Json{
        {"app_version", version.app_version}, {"files_version", version.files_version}, {"files", files}}
        .dump();
}

VersionFileCfg NeededFiles(const VersionFileCfg& server, const VersionFileCfg& local)
{
    VersionFileCfg needed;
    for (const auto& [name, file] : server.files) {
        const FileInFoForUpdate* known = local.Find(name);
        // The md5 alone decides; a different size or folder is not noticed. Files that only the
        // device lists are left out of the result.
        if (known && known->md5 == file.md5) continue;
        if (known) engine::Log("需要更新的文件：" + name);  // has changed
        needed.files.emplace_back(name, file);
    }
    return needed;
}

int64_t Cal_updateSize_Bytes(const VersionFileCfg& version)
{
    int64_t bytes = 0;
    for (const auto& [name, file] : version.files) bytes += file.size;
    return bytes;
}

// 1572864 bytes give 1.5.
float Cal_updateSize_Mb(const VersionFileCfg& version) { return float(Cal_updateSize_Bytes(version)) / 1048576; }

}  // namespace MyGame
