#pragma once
#include <random>
#include <string>
#include <vector>

#include "backend/Account.h"
#include "backend/ServerData.h"
#include "backend/Storage.h"
#include "backend/Tables.h"

namespace MyGame::Backend {

using engine::Json;
using Chance = std::mt19937_64;

// Raised for a parameter that is missing, no number or out of range. It refuses the call.
struct Nonsense {};

// One cloud call in work. What it changes is stored before it is answered. A null answer refuses the
// call, and then nothing is stored.
struct Call {
    const Json& parameters;
    Account& account;
    const Tables& tables;
    const ServerData& server;
    Storage& storage;
    Chance& chance;
    Time now;

    std::string Text(std::string_view name) const { return engine::LenientText(parameters, name); }
    int Int(std::string_view name, int least = INT32_MIN, int most = INT32_MAX) const;  // a number or its text
    bool Flag(std::string_view name) const;                                             // true, "True" or "true"

    // "['a','b']": how the client writes a list of texts.
    std::vector<std::string> List(std::string_view name) const;

    int Below(int end) { return int(chance() % uint64_t(end)); }
    template <class List>
    const auto& AnyOf(const List& list)
    {
        return list[size_t(Below(int(list.size())))];
    }
};

// "14|35=-1=-1" is 14, 35, -1, -1. Empty when a piece is no whole number, or when there are not `count`.
std::vector<int> ReadEntry(std::string_view entry, size_t count);

// "daily|3|1": a word before the numbers. No numbers when the entry does not read so.
struct NamedEntry {
    std::string_view name;
    std::vector<int> numbers;
};
NamedEntry ReadNamedEntry(std::string_view entry, size_t count);

}  // namespace MyGame::Backend
