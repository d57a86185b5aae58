/*
 * Answers the client's backend calls from local databases, one for each title. Work that can be
 * refused runs inside Answer, which turns exceptions into failed answers, so the code refuses by
 * throwing before it commits. Logins end in StartSession, which sets the session that cloud
 * functions and display names need. The mutex turn guards the shared state, such as session, open
 * title, tables and batch. Password work moves to a second thread and takes the mutex just around
 * its storage steps. Together gathers cloud calls into one transaction and holds their results
 * back until it ends.
 */
#include "backend/LocalBackend.h"

#include "backend/Days.h"
#include "backend/functions/Functions.h"
#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "rules/Names.h"

namespace MyGame::Backend {

using engine::BackendAnswer;
using engine::Done;
using engine::LoginResult;

LocalBackend* LocalBackend::me = nullptr;

namespace {

// An answer that the client knows by its exact text.
struct Refusal {
    engine::BackendError error;
};
// Refusal does not derive from std::exception, so handlers for broken code do not catch it and the
// message reaches the client unchanged.
[[noreturn]] void Refuse(std::string message) { throw Refusal{{std::move(message)}}; }

engine::BackendError TellPlayer(const engine::StorageError& error)
{
    engine::FileTroubles::Note({error.trouble.kind, error.trouble.path, true});
    return {std::string(engine::storageFailure), {{"file", {error.what()}}}};
}

// The order of the handlers matters: a storage error must be caught before the general case, or
// the player would not be told about the file. Runs on the thread of its caller, and so does the
// answer.
template <class Result, class Work>
void Answer(const BackendAnswer<Result>& answer, const Work& work)
{
    try {
        answer.succeed(work());
    } catch (const Refusal& refusal) {
        answer.fail(refusal.error);
    } catch (const engine::StorageError& error) {
        answer.fail(TellPlayer(error));
    } catch (const std::exception& error) {
        answer.fail({error.what()});
    }
}

// Addresses are the same whatever their case.
std::string PlainAddress(std::string_view email)
{
    std::string plain(engine::Trimmed(email));
    for (char& sign : plain)
        if (sign >= 'A' && sign <= 'Z') sign += 'a' - 'A';
    return plain;
}

void CheckNewEmail(const engine::EmailAccount& account)
{
    if (account.email.find('@') == std::string::npos) Refuse("Invalid email address");
    if (engine::Length16(account.password) < Rules::shortestPassword) Refuse("Invalid password");
}

void RefuseBanned(const Account& account, Time now)
{
    // A ban without times has no end; otherwise its last time decides, and a ban that ends exactly
    // now no longer counts. All running bans are gathered first, so that one refusal lists each of
    // them.
    engine::BackendError error{"The account making this request is currently banned"};
    for (const Ban& ban : account.bans)
        if (ban.until.empty() || ReadTime(ban.until.back()) > now) error.details.push_back({ban.reason, ban.until});
    if (!error.details.empty()) throw Refusal{error};
}

}  // namespace

// With a seed, the random numbers repeat from run to run, and with them the ids of new accounts.
LocalBackend::LocalBackend(Settings settings)
    : folder(settings.folder),
      server(ReadServerData(settings.serverData)),
      country(settings.country),
      chance(settings.seed ? *settings.seed : std::random_device()()),
      outbox(settings.folder / "outbox.txt")
{
    engine::Files::CreateFolders(folder);
    me = this;
}

LocalBackend::~LocalBackend()
{
    // A later backend may have taken the pointer over already; then it stays.
    if (me == this) me = nullptr;
}

void LocalBackend::UseTables(Tables loaded)
{
    const std::scoped_lock lock(turn);
    tables = std::move(loaded);
}

void LocalBackend::SetTitleId(std::string id)
{
    const std::scoped_lock lock(turn);
    // A running session keeps its own title. Email logins copy this id when they are called, so a
    // change afterwards does not redirect them.
    titleId = std::move(id);
}

// Titles are free texts, so their files are named by their bytes.
std::shared_ptr<LocalBackend::Title> LocalBackend::OpenTitle(const std::string& id)
{
    // An older title lives on after being replaced here for as long as a session or background
    // work holds its pointer.
    if (title && title->id == id) return title;
    std::string name;
    // The byte must be unsigned, or a sign above 127 could give a negative index. Two digits for
    // each byte keep different ids in different files: "LOCAL" becomes 4c4f43414c.db.
    for (unsigned char byte : id) {
        constexpr char digits[] = "0123456789abcdef";
        name += {digits[byte >> 4], digits[byte & 15]};
    }
    // The title is kept before the check below throws. So the first login fails with the notice,
    // and a retry takes the early return above and goes on with the new file.
    title = std::make_shared<Title>(id, folder / (name + ".db"));

    // Nobody gets a new account before having read why.
    if (const std::string& copy = title->storage.File().SetAsideAs(); !copy.empty())
        throw engine::StorageError({engine::FileTrouble::accountDamaged, copy},
                                   "the accounts were set aside as " + copy);
    return title;
}

// The reference points at shared state: call this only while holding turn, and use the result no
// longer than that.
LocalBackend::Session& LocalBackend::NeedSession()
{
    if (!session.title) Refuse("Not logged in");
    return session;
}

// Draws 12 signs until the id is unknown to this title. Nothing is stored here; the account lasts
// only once StartSession has saved and committed it.
Account LocalBackend::CreateAccount(Title& home)
{
    constexpr std::string_view signs = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    Account account;
    do {
        account.id.clear();
        while (account.id.size() < 12) account.id += signs[chance() % signs.size()];
    } while (home.storage.Knows(account.id));
    account.created = account.lastSeen = Now();
    return account;
}

// An unreadable account begins anew under its id. This login fails, so that the player reads why.
Account LocalBackend::LoadForLogin(Database::Transaction& changes, Title& home, const std::string& id)
{
    try {
        return home.storage.Load(id);
    } catch (const UnreadableAccount& error) {
        Account anew;
        anew.id = id;
        anew.created = anew.lastSeen = Now();
        home.storage.SetAside(id);
        home.storage.Save(anew);
        // The throw below skips the commit in StartSession, so the fresh account must be committed
        // here. Otherwise each later login would meet the same unreadable one.
        changes.Commit();
        throw engine::StorageError({engine::FileTrouble::accountDamaged, error.trouble.path}, error.what());
    }
}

// Whoever is logged in stays so until the new login is on disk.
LoginResult LocalBackend::StartSession(Database::Transaction& changes, std::shared_ptr<Title> home, Account account)
{
    RefuseBanned(account, Now());
    NoteReturn(account, Now());
    account.country = country;
    home->storage.Save(account);
    changes.Commit();
    session = {std::move(home), account.id};
    return {session.account, account.savedTime == 0};
}

// When the login is damaged, the account still knows whose it is.
static std::string AccountOfGuest(Storage& storage, const std::string& device)
{
    // The direct lookup is the usual way; without a login, every account is read in search of the
    // device. An empty result means that the device has no account.
    if (const auto login = storage.FindLogin(LoginKind::device, device)) return login->account;
    for (const Account& account : storage.LoadAll())
        if (account.guestDevice == device) return account.id;
    return "";
}

void LocalBackend::LoginWithCustomId(std::string customId, bool b_create, BackendAnswer<LoginResult> answer)
{
    const std::scoped_lock lock(turn);
    Answer(answer, [&] {
        const std::shared_ptr<Title> home = OpenTitle(titleId);
        Database::Transaction changes = home->storage.Begin();
        const std::string known = AccountOfGuest(home->storage, customId);
        if (known.empty() && !b_create) Refuse("User not found");

        Account account = known.empty() ? CreateAccount(*home) : LoadForLogin(changes, *home, known);
        // Noted at each login, because AccountOfGuest searches for it when the device's login
        // can't be found. The lines below then write that login again, or for the first time.
        account.guestDevice = customId;
        if (!home->storage.FindLogin(LoginKind::device, customId))
            home->storage.SaveLogin(LoginKind::device, customId, {account.id});
        return StartSession(changes, home, account);
    });
}

// A second such call waits for the first, so whoever comes here must not keep it from its turn.
template <class Result>
void LocalBackend::InBackground(BackendAnswer<Result> answer, std::function<Result()> work)
{
    // The new thread already runs when the assignment waits for the old future, so both may
    // overlap and must use turn for shared state. The answer is given on that thread, after the
    // work has released the mutex.
    background = std::async(std::launch::async, [=] { Answer(answer, work); });
}

void LocalBackend::LoginWithEmail(std::string email, std::string password, BackendAnswer<LoginResult> answer)
{
    email = PlainAddress(email);
    const std::string ofTitle = Locked([&] { return titleId; });
    InBackground<LoginResult>(answer, [=, this] {
        const std::shared_ptr<Title> home = Locked([&] { return OpenTitle(ofTitle); });
        const auto login = Locked([&] { return home->storage.FindLogin(LoginKind::email, email); });
        if (!login) Refuse("User not found");
        // While a recovery password waits, both it and the old one are accepted. Without one the
        // hash is empty, which IsPassword turns down. The slow checks run without the mutex, so
        // other calls go on meanwhile.
        const bool b_recovered = IsPassword(password, login->recovery);
        if (!b_recovered && !IsPassword(password, login->password)) Refuse("Invalid email address or password");

        return Locked([&] {
            Database::Transaction changes = home->storage.Begin();
            const Account account = LoadForLogin(changes, *home, login->account);
            // The recovery hash becomes the password and no recovery is left, so the old password
            // ends here. This is part of the transaction that StartSession commits.
            if (b_recovered) home->storage.SaveLogin(LoginKind::email, email, {login->account, login->recovery});
            const LoginResult result = StartSession(changes, home, account);
            // Only after the commit: if the login fails on disk, the player can still read the new
            // password in the outbox.
            if (b_recovered) outbox.Remove(home->id + " " + email);
            return result;
        });
    });
}

void LocalBackend::AddEmail(Title& home, const engine::EmailAccount& email, const std::string& hash,
                            const std::string& account)
{
    // Runs in the caller's transaction, and a refusal leaves it uncommitted. An address is taken
    // even if it belongs to the same account.
    if (home.storage.FindLogin(LoginKind::email, email.email)) Refuse("Email address not available");
    home.storage.SaveLogin(LoginKind::email, email.email, {account, hash});
}

void LocalBackend::Register(engine::EmailAccount email, BackendAnswer<LoginResult> answer)
{
    email.email = PlainAddress(email.email);
    const std::string ofTitle = Locked([&] { return titleId; });
    InBackground<LoginResult>(answer, [=, this] {
        const std::shared_ptr<Title> home = Locked([&] { return OpenTitle(ofTitle); });
        CheckNewEmail(email);
        const std::string hash = HashPassword(email.password);
        return Locked([&] {
            Database::Transaction changes = home->storage.Begin();
            const Account account = CreateAccount(*home);
            // A taken address throws here, before the new account is saved, so no account without
            // a login remains.
            AddEmail(*home, email, hash, account.id);
            return StartSession(changes, home, account);
        });
    });
}

void LocalBackend::AddEmailLogin(engine::EmailAccount email, BackendAnswer<Done> answer)
{
    email.email = PlainAddress(email.email);
    // The session is copied now, so the address goes to the account that was logged in at the
    // call, even if another login comes while the password is hashed.
    const Session own = Locked([&] { return session; });
    InBackground<Done>(answer, [=, this] {
        if (!own.title) Refuse("Not logged in");
        CheckNewEmail(email);
        const std::string hash = HashPassword(email.password);
        return Locked([&] {
            Database::Transaction changes = own.title->storage.Begin();
            if (own.title->storage.HasEmail(own.account)) Refuse("User already linked to a different account");
            AddEmail(*own.title, email, hash, own.account);
            changes.Commit();
            return Done();
        });
    });
}

void LocalBackend::SendRecoveryEmail(std::string email, std::string ofTitle, BackendAnswer<Done> answer)
{
    email = PlainAddress(email);
    InBackground<Done>(answer, [=, this] {
        const std::shared_ptr<Title> home = Locked([&] { return OpenTitle(ofTitle); });
        const std::string password = NewPassword();
        const std::string hash = HashPassword(password);
        return Locked([&] {
            Database::Transaction changes = home->storage.Begin();
            std::optional<Login> login = home->storage.FindLogin(LoginKind::email, email);
            if (!login) Refuse("User not found");
            login->recovery = hash;
            home->storage.SaveLogin(LoginKind::email, email, *login);
            // The outbox is written before the commit: if replacing its file throws, the login
            // keeps its former recovery hash. The old password stays valid in any case, as only
            // the recovery field changes.
            outbox.Put(home->id + " " + email, password);
            changes.Commit();
            return Done();
        });
    });
}

void LocalBackend::SetDisplayName(std::string name, BackendAnswer<Done> answer)
{
    const std::scoped_lock lock(turn);
    Answer(answer, [&] {
        Session& own = NeedSession();
        Database::Transaction changes = own.title->storage.Begin();
        if (!own.title->storage.TakeName(name, own.account)) Refuse("Name not available");
        changes.Commit();
        return Done();
    });
}

void LocalBackend::Together(const std::function<void()>& calls)
{
    const std::scoped_lock lock(turn);
    // Without a session there is no database to share, so the calls run one by one and each
    // answers for itself.
    if (!session.title) return calls();

    batch.emplace();
    bool b_called = false;
    try {
        Database::Transaction changes = session.title->storage.Begin();
        b_called = true;
        calls();
        if (!batch->failure) changes.Commit();
    } catch (const engine::StorageError& error) {
        batch->failure = error;
    }
    // If the transaction could not even begin, the calls still have to run: with failure set they
    // do no work, but each joins the batch and so gets its failed answer.
    if (!b_called) calls();

    // The batch is emptied before anyone is answered, so a cloud call made from within an answer
    // runs on its own and is not added to a finished list.
    const Batch ended = *std::exchange(batch, std::nullopt);
    for (const auto& [answer, result] : ended.answers)
        ended.failure ? answer.fail(TellPlayer(*ended.failure)) : answer.succeed(result);
}

void LocalBackend::RunCloudFunction(engine::CloudCall request, BackendAnswer<Json> answer)
{
    const std::scoped_lock lock(turn);
    if (!batch) return Answer(answer, [&] { return RunFunction(request); });

    // Only successes are held back. A refusal goes to answer.fail at once and does not spoil the
    // other calls, whereas a storage error fails all that are held.
    const auto hold = [&](Json result) { batch->answers.emplace_back(answer, std::move(result)); };
    Answer<Json>({hold, answer.fail}, [&] {
        try {
            if (!batch->failure) return RunFunction(request);
        } catch (const engine::StorageError& error) {
            batch->failure = error;
        }
        // Reached only after a storage failure. The null result just keeps the answer in the list,
        // where Together fails it.
        return Json();
    });
}

// The player reads of a lost connection, so only the log can tell that a function is broken.
[[noreturn]] static void RefuseBroken(const std::string& mistake)
{
    engine::LogError(mistake);
    Refuse(mistake);
}

static Json Run(const Function& function, std::string_view name, Call& call)
{
    try {
        return function(call);
    } catch (const engine::StorageError&) {
        // Passed on as it is, so that a full or failing disk is not logged as a broken function.
        throw;
    } catch (const std::exception& error) {
        RefuseBroken("The cloud function " + std::string(name) + " fails: " + error.what());
    }
}

Json LocalBackend::RunFunction(const engine::CloudCall& request)
{
    const auto function = cloudFunctions.find(request.function);
    if (function == cloudFunctions.end()) RefuseBroken("No cloud function is called " + request.function);

    Session& own = NeedSession();
    Storage& storage = own.title->storage;
    Database::Transaction changes = storage.Begin();
    Account account = storage.Load(own.account);
    Call call{request.parameters, account, tables, server, storage, chance, Now()};
    Json result = Run(function->second, request.function, call);
    // A null result means that nothing is to be kept: the function worked on a copy of the
    // account, which is dropped without a save.
    if (result.is_null()) return result;

    // After 59 minutes nothing is noted, after 60 it is. A clock that was set back gives a
    // negative span and is passed over as well.
    if (call.now - account.lastSeen >= hour) NoteReturn(account, call.now);
    storage.Save(account);
    changes.Commit();
    return result;
}

void LocalBackend::GetTitleNews(BackendAnswer<std::vector<engine::TitleNews>> answer)
{
    // No lock is needed, as the server data is const from construction on.
    std::vector<engine::TitleNews> news;
    for (const Mail& mail : server.mails) news.push_back({mail.id, mail.published, mail.body});
    answer.succeed(news);
}

void LocalBackend::GetCatalog(BackendAnswer<std::vector<std::string>> answer)
{
    std::vector<std::string> products;
    const auto add = [&](const auto& lines) {
        // Lines without a backendID can't be bought through the client's store and are left out.
        // Until UseTables has been called, the list holds just the server's packs and cards.
        for (const StoreItemDataClass& line : lines)
            if (!line.backendID.empty()) products.push_back(line.backendID);
    };
    const std::scoped_lock lock(turn);
    if (tables.dataStoreMoneyM) add(tables.dataStoreMoneyM);
    add(server.giftPacks);
    add(server.rolePacks);
    add(server.vipCards);
    answer.succeed(products);
}

}  // namespace MyGame::Backend
