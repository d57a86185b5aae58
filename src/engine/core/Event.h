#pragma once
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

namespace engine {

// What a member function is called by when it is to be removed again.
using HandlerKey = std::string;

template <class Function>
HandlerKey KeyOf(Function function)
{
    HandlerKey key(sizeof function, '\0');
    std::memcpy(key.data(), &function, sizeof function);
    return key;
}

// Handlers of a button, a toggle and the like. They run in order while their owner exists. A call runs
// the list as it stood; changes made by a handler count from the next call on.
template <class... Arguments>
class Event {
public:
    template <class Owner, class Base, class... Taken>
    void Add(Owner& owner, void (Base::*operation)(Taken...))
    {
        static_assert(sizeof...(Taken) == sizeof...(Arguments) || sizeof...(Taken) == 0);
        AddKeyed(owner, KeyOf(operation), [&owner, operation](Arguments... arguments) {
            if constexpr (sizeof...(Taken) == 0)
                (owner.*operation)();
            else
                (owner.*operation)(arguments...);
        });
    }
    void Add(Thing& owner, std::function<void(Arguments...)> call) { AddKeyed(owner, {}, std::move(call)); }
    void AddKeyed(Thing& owner, HandlerKey key, std::function<void(Arguments...)> call)
    {
        handlers.push_back(std::make_shared<Handler>(Ref<Thing>(owner), std::move(key), std::move(call)));
    }

    // In place of all handlers so far.
    template <class Owner, class Call>
    void Set(Owner& owner, Call call)
    {
        Clear();
        Add(owner, std::move(call));
    }

    // Takes away the first handler that was added with the same owner and operation.
    template <class Owner, class Base, class... Taken>
    void Remove(Owner& owner, void (Base::*operation)(Taken...))
    {
        const HandlerKey key = KeyOf(operation);
        for (size_t i = 0; i < handlers.size(); ++i) {
            if (handlers[i]->owner != Ref<Thing>(owner) || handlers[i]->key != key) continue;
            handlers.erase(handlers.begin() + i);
            return;
        }
    }
    void Clear() { handlers.clear(); }
    bool IsEmpty() const { return handlers.empty(); }

    void Call(Arguments... arguments) const
    {
        const auto asTheyStand = handlers;
        for (const auto& handler : asTheyStand)
            if (handler->owner) Guarded(handler->owner.Get(), "handler", [&] { handler->call(arguments...); });
    }

private:
    struct Handler {
        Handler(Ref<Thing> owner, HandlerKey key, std::function<void(Arguments...)> call)
            : owner(owner), key(std::move(key)), call(std::move(call))
        {
        }
        Ref<Thing> owner;
        HandlerKey key;
        std::function<void(Arguments...)> call;
    };
    std::vector<std::shared_ptr<Handler>> handlers;
};

// A single slot that one component binds for others to call, such as `static Callback<int> Action_Show`.
// It outlives its owner: calling an unbound or orphaned slot does nothing.
template <class... Arguments>
class Callback {
public:
    template <class Owner, class Base>
    void Bind(Owner& newOwner, void (Base::*operation)(Arguments...))
    {
        Bind(newOwner, [&newOwner, operation](Arguments... arguments) { (newOwner.*operation)(arguments...); });
    }
    void Bind(Thing& newOwner, std::function<void(Arguments...)> newCall)
    {
        owner = newOwner;
        call = std::move(newCall);
    }
    bool IsBound() const { return bool(owner); }

    void operator()(Arguments... arguments) const
    {
        if (!IsBound()) return;
        const auto asItStands = call;
        asItStands(arguments...);
    }

private:
    Ref<Thing> owner;
    std::function<void(Arguments...)> call;
};

}  // namespace engine
