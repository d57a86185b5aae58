#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace MyGame {

// Who has done how much damage in this battle, by role key.
class Dashboard {
public:
    static void SaveStatData_Damage(int chKey, int _damage);  // -1 credits nobody
    static void ClearData();
    static std::map<int, int64_t> dicStatData_chKey_Damage;

    static float Share(int chKey);               // of all damage, 0 to 1
    static std::string ShareText(int chKey);     // "34.5%"
    static void Sort(std::vector<int>& chKeys);  // the most damage first
};

}  // namespace MyGame
