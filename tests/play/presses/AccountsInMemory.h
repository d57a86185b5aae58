#pragma once
#include <doctest/doctest.h>
#include <sqlite3.h>

#include <string_view>

#include "engine/storage/Files.h"

// Each press happens in a copy of the process, so none meets what another has changed. For that the accounts move into
// memory, and the settings are only read.
class AccountsInMemory {
public:
    AccountsInMemory() { sqlite3_auto_extension(reinterpret_cast<void (*)()>(Opened)); }
    ~AccountsInMemory() { sqlite3_cancel_auto_extension(reinterpret_cast<void (*)()>(Opened)); }

    static void Begin()
    {
        engine::Files::Folders folders = engine::Files::Where();
        folders.b_readOnly = true;
        engine::Files::SetFolders(folders);

        REQUIRE(sqlite3_exec(accounts, "PRAGMA journal_mode = DELETE", nullptr, nullptr, nullptr) == SQLITE_OK);
        sqlite3_int64 size = 0;
        unsigned char* content = sqlite3_serialize(accounts, "main", &size, 0);
        REQUIRE(sqlite3_deserialize(accounts, "main", content, size, size,
                                    SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE) == SQLITE_OK);
    }

private:
    static inline sqlite3* accounts = nullptr;

    static int Opened(sqlite3* connection, char**, const void*)
    {
        const std::string_view file = sqlite3_db_filename(connection, "main");
        if (file.find("/backend/") != file.npos) accounts = connection;
        return SQLITE_OK;
    }
};
