#pragma once
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;

namespace engine {

using StoredValue = std::variant<int, float, bool, std::string, std::vector<int>, std::map<int, bool>>;

// Named values in a file of the data folder: read from memory, written through at once. What a call has
// stored survives the end of the program at any moment.
class Shelf {
public:
    explicit Shelf(const char* fileName);
    ~Shelf();

    const StoredValue* Find(std::string_view key);  // null when there is none
    void Put(std::string_view key, StoredValue value);
    void Remove(std::string_view key);
    void Clear();
    std::vector<std::string> Keys();  // sorted

    static void CloseAll();  // the next use opens them again

private:
    const char* fileName;
    sqlite3* file = nullptr;
    std::map<std::string, StoredValue, std::less<>> values;

    void Open();
    bool Load(const std::string& path);
    void Close();
    void Run(const char* statement, std::string_view key = {}, const StoredValue* value = nullptr);
};

}  // namespace engine
