/*
 * Holds where the game's folders are and reads, replaces and lists files. Where hands out the
 * folders that SetFolders gave or, before any were given, ones under the temporary folder named
 * after the process, which are deleted at exit. Write goes through WriteDurably and a rename, so
 * that a path holds either the old bytes or the complete new ones.
 */
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/storage/KeyValueFile.h"

namespace engine::Files {

namespace fs = std::filesystem;

static std::optional<Folders> folders;

static Folders PassingFolders()
{
    static const struct Passing {
        const fs::path path = fs::temp_directory_path() / ("game-" + std::to_string(getpid()));
        Passing() { Remove(); }  // a process of the same number may have been killed
        ~Passing() { Remove(); }
        void Remove() const
        {
            std::error_code ignored;
            fs::remove_all(path, ignored);
        }
    } passing;
    const std::string top = passing.path.string();
    return {top + "/data", top + "/cache", top + "/packaged", top + "/resources"};
}

void SetFolders(Folders newFolders)
{
    // Open key-value files still lie in the old folder; once closed, their next use opens them in
    // the new one.
    KeyValueFile::CloseAll();
    folders = std::move(newFolders);
}

const Folders& Where()
{
    if (!folders) folders = PassingFolders();
    return *folders;
}

std::string PathIn(const std::string& folder, std::string_view name)
{
    // Normalized first, so that only the outcome counts: a/../b becomes b and passes, a/../../b
    // becomes ../b and is refused.
    const fs::path inside = fs::path(name).lexically_normal();
    const bool b_out = inside.is_absolute() || (!inside.empty() && *inside.begin() == "..");
    if (b_out || name.find('\\') != name.npos || name.find('\0') != name.npos)
        throw Error("file name leads out of its folder: " + std::string(name));
    return (fs::path(folder) / inside).string();
}

bool Exists(const std::string& path)
{
    std::error_code ignored;
    return fs::exists(path, ignored);
}

std::optional<std::string> Read(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    std::ostringstream bytes;
    if (!file || fs::is_directory(path)) return std::nullopt;
    // An empty file gives an empty string, not none; copying nothing from rdbuf would set the
    // failbit of `bytes`.
    if (file.peek() != EOF) bytes << file.rdbuf();
    if (file.bad()) return std::nullopt;
    return std::move(bytes).str();
}

int64_t Length(const std::string& path)
{
    std::error_code error;
    const auto length = fs::file_size(path, error);
    return error ? -1 : int64_t(length);
}

bool IsDiskFull(const std::string& path)
{
    constexpr uintmax_t hardlyAnything = 128 << 10;
    std::error_code error;
    // fs::space needs a path that exists, so the loop climbs to the nearest one: of /a/b/c, with
    // only /a there, /a is measured. Less than 131072 available bytes count as full.
    fs::path existing = fs::absolute(path, error);
    while (existing.has_relative_path() && !Exists(existing)) existing = existing.parent_path();
    const fs::space_info space = fs::space(existing, error);
    return !error && space.available < hardlyAnything;
}

static bool WriteDurably(const std::string& path, std::string_view bytes)
{
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return false;
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written <= 0) break;
        bytes.remove_prefix(size_t(written));
    }
    // Without fsync the rename in Write could reach the disk before the bytes, leaving a short
    // file under the real name.
    const bool b_complete = bytes.empty() && fsync(file) == 0;
    return close(file) == 0 && b_complete;
}

bool Write(const std::string& path, std::string_view bytes)
{
    // In the same folder, hence on the same file system, where rename replaces the old file in one
    // step.
    const std::string unfinished = path + ".part";
    std::error_code error;
    if (!CreateFolders(fs::path(path).parent_path().string()) || !WriteDurably(unfinished, bytes)) {
        fs::remove(unfinished, error);
        return false;
    }
    fs::rename(unfinished, path, error);
    return !error;
}

bool Append(const std::string& path, std::string_view bytes)
{
    if (!CreateFolders(fs::path(path).parent_path().string())) return false;
    std::ofstream file(path, std::ios::binary | std::ios::app);
    file << bytes;
    return bool(file.flush());
}

bool Delete(const std::string& path)
{
    std::error_code error;
    // remove_all reports no error for a path that is not there, so that counts as success.
    fs::remove_all(path, error);
    return !error;
}

bool CreateFolders(const std::string& path)
{
    std::error_code error;
    if (!path.empty()) fs::create_directories(path, error);
    return !error;
}

static std::vector<std::string> List(const std::string& folder, bool b_folders)
{
    std::vector<std::string> names;
    std::error_code error;
    // A folder that cannot be opened gives the end iterator and so an empty list.
    for (const auto& entry : fs::directory_iterator(folder, error))
        if (entry.is_directory(error) == b_folders) names.push_back(entry.path().filename().string());
    std::ranges::sort(names);
    return names;
}

std::vector<std::string> ListFiles(const std::string& folder) { return List(folder, false); }
std::vector<std::string> ListFolders(const std::string& folder) { return List(folder, true); }

}  // namespace engine::Files
