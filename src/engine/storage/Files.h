#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The folders a game may use, and whole files in them.
namespace engine::Files {

struct Folders {
    std::string data;         // what must be there tomorrow
    std::string cache;        // what may be deleted at any time
    std::string packaged;     // came with the game, read-only
    std::string resources;    // the same, asked for by path
    bool b_readOnly = false;  // `data` is not ours to change: its key-value files are only read
};

// Without this the program uses folders of its own that end with it. The stores in this room begin
// anew with what they find there.
void SetFolders(Folders folders);
const Folders& Where();

// The path of `name` inside the folder. A name from outside that leads out of it raises an error.
std::string PathIn(const std::string& folder, std::string_view name);

bool Exists(const std::string& path);  // files and folders
std::optional<std::string> Read(const std::string& path);
int64_t Length(const std::string& path);  // -1 when there is none

bool IsDiskFull(const std::string& path);  // the one that the path lies on, or would

// Folders on the way are made. All of these answer whether it worked.
bool Write(const std::string& path, std::string_view bytes);  // the old file stands until the new one is complete
bool Append(const std::string& path, std::string_view bytes);
bool Delete(const std::string& path);  // a folder with all it holds; true when nothing is left there
bool CreateFolders(const std::string& path);

// Plain names, sorted.
std::vector<std::string> ListFiles(const std::string& folder);
std::vector<std::string> ListFolders(const std::string& folder);

}  // namespace engine::Files
