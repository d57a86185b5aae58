#pragma once
#include <map>
#include <string>
#include <string_view>

namespace MyGame {

// Chances that make up for bad luck. Each kind of luck has a name; a chance that failed is likelier next time,
// at most twice as likely, and certain after 2 / chance attempts.
class ProcTable {
public:
    // Many shots at once share their luck: after a failure the chance is divided by them.
    bool Try(std::string_view name, float chance, int shotsAtOnce = 1);

private:
    struct Luck {
        float baseProb = 0;  // the chance it was first tried with
        float perBaoDi = 0;  // 0: the plain chance
        int skillAttempts = 0;
    };
    std::map<std::string, Luck, std::less<>> lucks;

    static constexpr float MAX_PROB_FACTOR = 2;  // of the first chance

    static float GetPerBaoDi(const Luck& luck);                           // the next chance; 0: the plain one
    static void SetPerBaoDi(Luck& luck, float _nowPer, int shotsAtOnce);  // one more attempt makes it likelier
    static void ResetPerBaoDi(Luck& luck);
};

}  // namespace MyGame
