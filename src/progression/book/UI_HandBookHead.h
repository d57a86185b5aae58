#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/HandBook.h"

namespace MyGame {

class UI_HandBookAwakeBtn;

// One entry of the collection book: a role, a talent or a monster.
class UI_HandBookHead : public engine::Component {
public:
    std::string status;  // the page it stands on: "role", "talent" or "monster"
    int _line = 0;
    int _quality = 0;  // grade; 0 for monsters

    void ExpectRole(int line);  // of the template: a copy will show it
    void SetMe(const std::string& type, int line);
    void ResetMe();       // whether the player has it, and its tiers
    bool B_Open() const;  // the player has it, or has met it

    // The lowest tier that is reached but not awakened, -1 for none.
    static int TierToAwaken(const Rules::BookTiers& tiers);

private:
    engine::Ref<engine::Image> im_quality, headRoleIcon, im_talentIcon;
    engine::Ref<engine::Text> tx_name;
    engine::Ref<engine::Object> lockOBJ;

    engine::Ref<engine::Object> awakeBox;            // all that follows; monsters have no tiers
    std::vector<engine::Ref<engine::Object>> marks;  // lit for each awakened tier
    engine::Ref<UI_HandBookAwakeBtn> canAwake;
    engine::Ref<engine::Object> over;       // all tiers are awakened
    engine::Ref<engine::Text> tx_progress;  // what the next tier needs
    engine::Ref<engine::Object> stars;      // the same for talents

    void OpenMe();
    void LockMe();
    void ResetLeftQulaityBtn();  // the tiers
    void GetQuaNeed(int tier);
    void DownPointer();  // tells more about it

    static const engine::Class<UI_HandBookHead> listed;
};

}  // namespace MyGame
