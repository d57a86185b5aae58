#include "content/VersionFile.h"

#include "engine/core/Log.h"
#include "engine/text/Json.h"

namespace MyGame {

std::string FileInFoForUpdate::PathOf(const std::string& name) const
{
    return fatherFolder.empty() || fatherFolder == "null" ? name : fatherFolder + "/" + name;
}

static bool IsPlainName(const std::string& name)
{
    return !name.empty() && name != "." && name != ".." &&
           name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

std::optional<VersionFileCfg> ReadVersionFile(std::string_view json)
{
    const std::optional<engine::Json> read = engine::ReadJson(json);
    if (!read || !read->is_object()) return {};

    VersionFileCfg version{engine::LenientText(*read, "app_version"), engine::LenientText(*read, "files_version"), {}};
    const auto files = read->find("files");
    if (files == read->end() || !files->is_object()) return version;
    for (const auto& [name, entry] : files->items()) {
        const FileInFoForUpdate file{engine::LenientInt(entry, "size"), engine::LenientText(entry, "md5"),
                                     engine::LenientText(entry, "fatherFolder")};
        if (!IsPlainName(name) || (!file.fatherFolder.empty() && !IsPlainName(file.fatherFolder))) {
            engine::LogError("a version file names a file outside its folder: " + file.PathOf(name));
            return {};
        }
        version.files[name] = file;
    }
    return version;
}

std::string PrintVersionFile(const VersionFileCfg& version)
{
    engine::Json files = engine::Json::object();
    for (const auto& [name, file] : version.files)
        files[name] = {{"size", file.size}, {"md5", file.md5}, {"fatherFolder", file.fatherFolder}};
    return engine::Json{
        {"app_version", version.app_version}, {"files_version", version.files_version}, {"files", files}}
        .dump();
}

VersionFileCfg NeededFiles(const VersionFileCfg& server, const VersionFileCfg& local)
{
    VersionFileCfg needed;
    for (const auto& [name, file] : server.files) {
        const auto known = local.files.find(name);
        if (known != local.files.end() && known->second.md5 == file.md5) continue;
        if (known != local.files.end()) engine::Log("需要更新的文件：" + name);
        needed.files[name] = file;
    }
    return needed;
}

int64_t SizeOf(const VersionFileCfg& version)
{
    int64_t bytes = 0;
    for (const auto& [name, file] : version.files) bytes += file.size;
    return bytes;
}

}  // namespace MyGame
