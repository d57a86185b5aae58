#pragma once
#include <functional>
#include <string>
#include <vector>

// A list of lines such as "Gunner, role: attack power 41.2, range 15.8". If that file of docs has it otherwise, the
// case fails and shows what has changed. The new list then lies beside the program.
void CompareWithKept(const std::string& list, const std::string& file);

// What fights have come to. Each is told in lines of its own, by name and topic:
//     Gunner, role: attack power 41.2, range 15.8
class KeptList {
public:
    using Fight = std::function<std::string()>;  // answers lines such as "role: range 15.8"
    static constexpr int none = -1;

    void Head(const std::string& title);
    // A fight that is like another one tells only what has changed: "role range 15.8 > 17.2".
    int Add(const std::string& name, Fight fight, int like = none);

    std::string Tell() const;  // fights them all

private:
    struct Entry {
        std::string head, name;
        int like = none;
    };
    std::vector<Entry> entries;
    std::vector<Fight> fights;
};
