#pragma once
#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Component;

// A started routine. Tests false once it has ended, also when it ended inside its own start.
struct RoutineHandle {
    uint32_t slot = 0;
    uint32_t generation = 0;
    explicit operator bool() const;
    bool operator==(const RoutineHandle&) const = default;
};

struct Wait {
    enum Kind : uint8_t { frame, endOfFrame, step, game, real, condition };
    Kind kind;
    double seconds = 0;
    bool (*test)(void*) = nullptr;
    void* condition_ = nullptr;
};

// The waits of a routine: `co_await Seconds(2.3f);`
inline Wait Seconds(float game) { return {Wait::game, game}; }
inline Wait RealSeconds(float real) { return {Wait::real, real}; }
inline Wait NextFrame() { return {Wait::frame}; }
inline Wait EndOfFrame() { return {Wait::endOfFrame}; }
inline Wait NextStep() { return {Wait::step}; }

template <class Condition>
struct UntilWait {
    Condition condition;
};

// Goes on at once when the condition holds, else tests it once a frame. Some compilers (g++ 12) destroy
// unnamed conditions twice: one that owns something needs a name first.
template <class Condition>
UntilWait<Condition> Until(Condition&& condition)
{
    static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                  "give this condition a name first");
    return {std::forward<Condition>(condition)};
}

// Until another routine has ended, or was stopped.
inline auto Ended(RoutineHandle other)
{
    return Until([other] { return !other; });
}

// The body of a routine, written as a coroutine and handed to Component::StartRoutine. Pass its
// arguments by value.
class Routine {
public:
    struct promise_type {
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();

        void* operator new(size_t size);
        void operator delete(void* memory, size_t size);

        struct Pause {
            Wait wait;
            bool await_ready() const { return wait.kind == Wait::condition && wait.test(wait.condition_); }
            void await_suspend(std::coroutine_handle<promise_type> routine) { routine.promise().wait = wait; }
            void await_resume() {}
        };

        template <class Condition>
        struct ConditionPause {
            Condition condition;
            static bool Test(void* self) { return static_cast<ConditionPause*>(self)->condition(); }
            bool await_ready() { return condition(); }
            void await_suspend(std::coroutine_handle<promise_type> routine)
            {
                routine.promise().wait = {Wait::condition, 0, &Test, this};
            }
            void await_resume() {}
        };

        Pause await_transform(const Wait& wait) { return {wait}; }
        template <class Condition>
        ConditionPause<Condition> await_transform(const UntilWait<Condition>& until)
        {
            return {until.condition};
        }

        Wait wait;
    };

    Routine(Routine&& other) noexcept : body(std::exchange(other.body, {})) {}
    ~Routine()
    {
        if (body) body.destroy();
    }

private:
    explicit Routine(std::coroutine_handle<promise_type> body) : body(body) {}
    std::coroutine_handle<promise_type> body;
    friend struct Routines;
};

}  // namespace engine
