#pragma once
#include <string_view>

// An enumeration, numbered from 0, whose members can be named in scene files and tables:
//
//     NAMED_ENUM(Place, Table, Ground, All);
//
// Texts may also give the number.
#define NAMED_ENUM(Type, ...)                                             \
    enum class Type : int { __VA_ARGS__ };                                \
    constexpr std::string_view MemberNames(Type) { return #__VA_ARGS__; } \
    static_assert(true)
