#pragma once
#include "engine/core/Class.h"

// Calls that scene files bind to widgets and pointer events.
namespace engine {

// "path/to/object:Class.Operation(argument)". Without a path it is meant for the nearest component of
// this class above the widget, else the first in the scene. The argument is a number, true, false, a text
// or "@path" for an object; without one the operation gets what the event brings.
struct BoundCall {
    Ref<Object> target;
    std::string className;
    std::string operation;
    Argument argument;

    void Run(const Component& sender, const Argument& brought) const;
};

template <>
struct FieldRules<BoundCall> {
    static bool Read(BoundCall& call, std::string_view text, Binder& binder);
    static std::string Print(const BoundCall& call, std::string_view);
    static void Copy(const BoundCall& from, BoundCall& to);
};

// An event with handlers from code and calls from the scene file, which run first. Copies of the widget
// keep only the latter.
template <class... Arguments>
class SceneEvent : public Event<Arguments...> {
public:
    explicit SceneEvent(const Component& sender) : sender(sender) {}

    std::vector<BoundCall> calls;

    void Clear()
    {
        calls.clear();
        Event<Arguments...>::Clear();
    }
    bool IsEmpty() const { return calls.empty() && Event<Arguments...>::IsEmpty(); }

    void Call(Arguments... arguments) const
    {
        const Event<Arguments...> handlersAsTheyStand = *this;
        for (const BoundCall& call : std::vector(calls)) call.Run(sender, AsArgument(arguments...));
        handlersAsTheyStand.Call(arguments...);
    }

private:
    static Argument AsArgument(const auto&... brought)
    {
        if constexpr (sizeof...(brought) == 1 && (std::constructible_from<Argument, decltype(brought)> && ...))
            return Argument(brought...);
        else
            return {};
    }

    const Component& sender;
};

// In a scene file several calls stand apart by ";".
template <class... Arguments>
struct FieldRules<SceneEvent<Arguments...>> {
    static bool Read(SceneEvent<Arguments...>& event, std::string_view text, Binder& binder)
    {
        event.calls.clear();
        bool b_ok = true;
        while (!Trimmed(text).empty()) {
            const size_t end = std::min(text.find(';'), text.size());
            b_ok &= FieldRules<BoundCall>::Read(event.calls.emplace_back(), text.substr(0, end), binder);
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        return b_ok;
    }
    static std::string Print(const SceneEvent<Arguments...>& event, std::string_view key)
    {
        return FieldRules<std::vector<BoundCall>>::Print(event.calls, key);
    }
    static void Copy(const SceneEvent<Arguments...>& from, SceneEvent<Arguments...>& to)
    {
        FieldRules<std::vector<BoundCall>>::Copy(from.calls, to.calls);
    }
};

}  // namespace engine
