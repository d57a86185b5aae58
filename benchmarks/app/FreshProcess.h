#pragma once
#include <functional>
#include <string>
#include <vector>

class NewPlayer;

// Something that an account does in a process of its own, from the login panel on. A second run in the same
// process would find fonts, glyphs, templates and memory ready, and hide what a player meets each time the game starts.
//
// Make each a static: the other process finds it by its name.
class FreshProcess {
public:
    using Play = std::function<std::vector<double>(NewPlayer& player)>;  // gives its times
    FreshProcess(const std::string& name, Play play);

    enum class Account { grown, fresh };

    // The greatest of the times, where each counts with its least in three equal runs.
    double Worst(Account account = Account::grown) const;
    double WorstOnPhone() const;  // on its large screen, in the language with the most glyphs

    // The other side: `benchmarks --fresh NAME FOLDER` plays and prints the times.
    static int Main(const std::string& name, const std::string& folder);

private:
    std::vector<double> Run(const std::string& grownFolder) const;

    std::string name;
};
