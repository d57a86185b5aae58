#pragma once
#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace MyGame::Backend {

// An SQLite file. Whatever goes wrong raises an error.
class Database {
public:
    // Creates a missing file. A damaged one is moved aside, which the log tells, and a new one begun.
    explicit Database(const std::filesystem::path& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    using Row = std::vector<std::string>;
    // Values take the places of the question marks.
    std::vector<Row> Run(std::string_view sql, std::initializer_list<std::string_view> values = {});

    // Several changes that reach the disk together, or not at all.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();  // takes everything back that was not committed
        void Commit();   // on disk when it returns

    private:
        Database& database;
        bool b_open = true;
    };

private:
    void Open(const std::filesystem::path& file);
    void Close();

    sqlite3* connection = nullptr;
};

}  // namespace MyGame::Backend
