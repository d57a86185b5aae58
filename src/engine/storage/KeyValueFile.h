#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Database;

using StoredValue = std::variant<int, float, bool, std::string, std::vector<int>, std::map<int, bool>>;

// Named values in a file of the data folder: read from memory, written through at once. What a call has
// stored survives the end of the program at any moment.
//
// A file that cannot be opened or written raises no error: the values last in memory, and the trouble is noted.
class KeyValueFile {
public:
    explicit KeyValueFile(const char* fileName);
    ~KeyValueFile();

    const StoredValue* Find(std::string_view key);  // null when there is none
    void Put(std::string_view key, StoredValue value);
    void Remove(std::string_view key);
    void Clear();
    std::vector<std::string> Keys();  // sorted

    bool IsOnDisk();  // false when the file could not be opened

    static void CloseAll();  // the next use opens them again

private:
    const char* fileName;
    bool b_opened = false;
    bool b_failing = false;          // the player knows
    std::unique_ptr<Database> file;  // null when it could not be opened
    std::map<std::string, StoredValue, std::less<>> values;

    void Open();
    void Load(Database& from);
    void Close();
    void WriteRow(std::string_view key, const StoredValue& value);
    void Write(std::string_view sql, std::initializer_list<std::string_view> parameters = {});
};

}  // namespace engine
