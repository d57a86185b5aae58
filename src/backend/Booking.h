#pragma once
#include "backend/Call.h"

// Everything that players are given or charged is booked here. The client adds what an answer lists to
// its own copy, by the same rules.
namespace MyGame::Backend {

void Give(Call& call, const Goods& goods);
void GiveItem(Account& account, int item, int64_t count);
void GiveRole(Call& call, int role);
void GiveTalent(Call& call, int talent);

// The player needs no more copies of this role or talent, ever.
bool HasAllOf(const Call& call, const StoreItemDataClass& row);

// Below 0 too: what the client has already paid may be covered by coins that are still on their way.
void Charge(Account& account, int item, int64_t count);

int64_t IdleGold(const Account& account, int minutes);

// How answers list what was given. Nothing at all is the text "0".
Json ItemList(const std::vector<ItemCount>& items);
Json GrantResult(const Goods& goods);

}  // namespace MyGame::Backend
