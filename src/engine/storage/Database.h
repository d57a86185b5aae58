#pragma once
#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace engine {

// An SQLite file. What goes wrong with the file raises a StorageError.
class Database {
public:
    // `peek` only reads, without a lock and without the latest changes: for a file that cannot be opened otherwise.
    enum class Access { write, peek };

    // Creates a missing file. One that SQLite calls corrupt is set aside, never over an older copy, and a new
    // one begun.
    explicit Database(const std::filesystem::path& file, Access access = Access::write);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    const std::filesystem::path& File() const { return file; }
    const std::string& SetAsideAs() const { return setAsideAs; }  // empty when the file was sound

    using Row = std::vector<std::string>;
    // Values take the places of the question marks.
    std::vector<Row> Run(std::string_view sql, std::initializer_list<std::string_view> values = {});

    // Several changes that reach the disk together, or not at all. One inside another can be taken back
    // alone, and reaches the disk with the outer one.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();  // takes everything back that was not committed
        void Commit();   // on disk when it returns

    private:
        Database& database;
        const bool b_inner;
        bool b_open = true;
    };

private:
    void Open(Access access);
    void MakeNew();
    void Close();
    void SetAside();
    [[noreturn]] void Raise(int result) const;
    bool IsInTransaction() const;

    const std::filesystem::path file;
    std::string setAsideAs;
    sqlite3* connection = nullptr;
};

}  // namespace engine
