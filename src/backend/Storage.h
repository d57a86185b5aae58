#pragma once
#include <map>
#include <optional>
#include <string>

#include "backend/Account.h"
#include "engine/storage/Database.h"
#include "engine/storage/FileTroubles.h"
#include "engine/text/Json.h"

// The accounts of one title, how players log in to them, and what players share.
namespace MyGame::Backend {

using engine::Database;

struct UnreadableAccount : engine::StorageError {
    using StorageError::StorageError;
};

// By device id or by e-mail address.
enum class LoginKind { device, email };

struct Login {
    std::string account;
    std::string password;  // hashed; a device needs none
    std::string recovery;  // hashed; takes the password's place when it is first used
};

struct Comment {
    int role = 0;
    std::string account;
    std::string text;
    int votes[3] = {0, 0, 0};  // up, down, reports
};

// A row of the season board.
struct Standing {
    std::string account;
    std::string name;  // as boards show it
    int layers = 0;
};

class Storage {
public:
    explicit Storage(const std::filesystem::path& file);

    const Database& File() const { return database; }

    // Change several things inside one of these.
    Database::Transaction Begin() { return Database::Transaction(database); }

    std::optional<Login> FindLogin(LoginKind kind, std::string_view name);
    void SaveLogin(LoginKind kind, std::string_view name, const Login& login);
    bool HasEmail(std::string_view account);

    bool Knows(std::string_view account);
    Account Load(std::string_view account);                 // may raise UnreadableAccount
    std::optional<Account> Find(std::string_view account);  // none in its place, and for one that is missing
    void SetAside(std::string_view account);                // keeps a copy of it as it is, for whoever can mend it
    std::vector<Account> LoadAll();                         // but the unreadable ones
    void Save(const Account& account);

    // False when the name belongs to another account.
    bool TakeName(std::string_view name, std::string_view account);
    void ReleaseName(std::string_view account);

    std::vector<Comment> Comments();
    void SaveComment(int role, std::string_view account, std::string_view text);  // in place of an older one
    void Vote(int role, std::string_view account, int vote);

    // The boards, which `Save` keeps up to date.
    std::vector<Standing> SeasonBoard(int most);  // the best first
    int SeasonPlace(std::string_view account);    // from 0; -1 without a rank
    engine::Json Clears(int most);                // by level id, the rows of the lowest teams that have cleared it

    std::string Shared(std::string_view key);  // empty when it was never set
    void Share(std::string_view key, std::string_view value);

private:
    Database database;

    // Nearly every call means the same player, whose state need not be read again while it is what was written.
    Account lastSaved;
    std::string lastText;

    static int NumberIn(const std::string& cell);  // 0 for one that holds none
    void OpenBoards();
    void SaveStanding(const Account& account);
};

}  // namespace MyGame::Backend
