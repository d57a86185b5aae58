#pragma once
#include <functional>
#include <string>
#include <vector>

// What fights have come to, each in lines of its own:
//     Gunner, role: attack power 41.2, range 15.8
class FightList {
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
