#pragma once
#include <functional>
#include <string>

#include "engine/core/Ref.h"

// Calls that wait for their game time. They go with their owner, not with its activity.
namespace engine::Delays {

struct Call {
    int id;
    double time;
    Ref<Thing> owner;
    Ref<Object> object;     // the owner, or the one that it belongs to
    std::string operation;  // "" for a plain function
    std::function<void()> run;
};

int Add(Thing& owner, const Ref<Object>& object, float gameSeconds, std::string operation, std::function<void()> run);
void Cancel(const std::function<bool(const Call&)>& which);
void Run();  // those due, in order of their time
void Clear();

}  // namespace engine::Delays
