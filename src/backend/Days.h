#pragma once
#include "backend/Call.h"
#include "rules/Store.h"

// What the passing of days does to an account. It happens only while the player logs in: until then
// everything, also after midnight, belongs to the old day, as in the client's copy.
namespace MyGame::Backend {

constexpr Time offerLasts = Rules::secondsOfOffer * minute / 60;

void FillNewAccount(Call& call);
void StartDay(Call& call);

// Whether the next login begins a day. The player's clock may go back and come again, but no day begins twice.
bool IsNewDay(const Account& account, Time now);

// The same for idle income: no minute pays twice.
int IdleMinutes(const Account& account, Time now);
void NoteIdleTaken(Account& account, Time now);

void NoteReturn(Account& account, Time now);  // at any call: a device may sleep for weeks with the game open

// The second sign-in track is for players who came back after a long time.
bool SignInRuns(const Account& account, size_t track);

void NewOffer(Call& call);  // of the random store

// When the days begin on which paid diamonds come threefold once more: of yesterday, today and tomorrow.
std::vector<std::string> DoubleDiamondDays(const Call& call);

// Two roles that summons favour, another pair each week.
struct RateUp {
    std::vector<int> roles;
    Time until;
};
std::optional<RateUp> RateUpOfWeek(const Call& call);

}  // namespace MyGame::Backend
