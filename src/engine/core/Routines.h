#pragma once
#include "engine/core/Routine.h"

// The started routines and what each waits for. Only the engine's core uses this.
namespace engine {

struct Routines {
    static RoutineHandle Start(Component& owner, Routine routine);
    static void Stop(const Component& owner, RoutineHandle routine);
    static void StopOf(const Component& owner);
    static bool IsRunning(RoutineHandle routine);

    static void Resume();       // those whose wait is over, in the order in which they began to wait
    static void ResumeSteps();  // those waiting for a physics step
    static void ResumeEnds();   // those waiting for the end of the frame

private:
    static void Run(uint32_t slot);
    static void End(uint32_t slot);
    template <class Due>
    static void ResumeAll(Due due);
};

}  // namespace engine
