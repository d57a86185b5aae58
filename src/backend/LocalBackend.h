#pragma once
#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <random>

#include "backend/Passwords.h"
#include "backend/ServerData.h"
#include "backend/Storage.h"
#include "backend/Tables.h"
#include "engine/net/BackendClient.h"

namespace MyGame::Backend {

// The game's backend, inside the game's own process. Accounts last in one database for each title. A call
// is checked, worked out on a copy of the account and written to disk before it is answered: no answer
// that a player has seen is ever lost. Calls that arrive together reach the disk together, or not at all.
class LocalBackend : public engine::BackendServer {
public:
    struct Settings {
        std::filesystem::path folder;  // of the databases
        std::string serverData;        // the text of assets/server/server.json
        std::optional<uint64_t> seed;  // empty: real chance
        std::string country = "US";    // where its players are
    };
    explicit LocalBackend(Settings settings);
    ~LocalBackend() override;

    static LocalBackend* me;  // null when the game talks to another backend

    // The game hands its tables over once they are loaded, before the player's roles are asked for.
    void UseTables(Tables loaded);

    void LoginWithCustomId(std::string customId, bool b_create, engine::BackendAnswer<engine::LoginResult>) override;
    void LoginWithEmail(std::string email, std::string password, engine::BackendAnswer<engine::LoginResult>) override;
    void Register(engine::EmailAccount email, engine::BackendAnswer<engine::LoginResult>) override;
    void AddEmailLogin(engine::EmailAccount email, engine::BackendAnswer<engine::Done>) override;
    void SendRecoveryEmail(std::string email, std::string ofTitle, engine::BackendAnswer<engine::Done>) override;
    void SetDisplayName(std::string name, engine::BackendAnswer<engine::Done>) override;
    void RunCloudFunction(engine::CloudCall request, engine::BackendAnswer<engine::Json>) override;
    void GetTitleNews(engine::BackendAnswer<std::vector<engine::TitleNews>>) override;
    void GetCatalog(engine::BackendAnswer<std::vector<std::string>>) override;
    void SetTitleId(std::string titleId) override;  // names the database of the next login
    void Together(const std::function<void()>& calls) override;

private:
    struct Title {
        Title(std::string id, const std::filesystem::path& file) : id(std::move(id)), storage(file) {}
        std::string id;
        Storage storage;
    };
    struct Session {
        std::shared_ptr<Title> title;
        std::string account;
    };

    // Answers wait here until all calls that belong together are on disk.
    struct Batch {
        std::vector<std::pair<engine::BackendAnswer<engine::Json>, engine::Json>> answers;
        std::optional<engine::StorageError> failure;
    };

    engine::Json RunFunction(const engine::CloudCall& request);
    std::shared_ptr<Title> OpenTitle(const std::string& id);
    Session& NeedSession();
    Account CreateAccount(Title& home);
    static Account LoadForLogin(Database::Transaction& changes, Title& home, const std::string& id);
    engine::LoginResult StartSession(Database::Transaction& changes, std::shared_ptr<Title> home, Account account);
    void AddEmail(Title& home, const engine::EmailAccount& email, const std::string& hash, const std::string& account);

    // Passwords are checked on a thread of their own. Work of both threads takes turns.
    template <class Result>
    void InBackground(engine::BackendAnswer<Result> answer, std::function<Result()> work);
    template <class Work>
    auto Locked(const Work& work)
    {
        const std::scoped_lock lock(turn);
        return work();
    }

    const std::filesystem::path folder;
    const ServerData server;
    const std::string country;
    Tables tables;
    std::mt19937_64 chance;
    Outbox outbox;

    std::recursive_mutex turn;
    std::optional<Batch> batch;
    std::string titleId = "LOCAL";
    std::shared_ptr<Title> title;  // opened last
    Session session;
    std::future<void> background;  // last, so that it ends before the rest goes
};

}  // namespace MyGame::Backend
