#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class NormalModeGaChaChoice;
class NormalModeGaChaShowCard;

struct SummonedRole {
    int chKey = -1;
    bool b_new = false;  // the player did not have it
};

// Summons roles. The player chooses and pays in one screen, the backend draws, and the cards are turned over in
// another one.
class NormalModeGaChaRole : public engine::Component {
public:
    static engine::Ref<NormalModeGaChaRole> me;

    engine::Ref<NormalModeGaChaChoice> normalModeGaChaChoice;
    engine::Ref<NormalModeGaChaShowCard> normalModeGaChaShowCard;

    // Asks for a summon that is paid already; kinds are those of Rules::OfferOfSummon. Players who summon very often
    // without a break wait a little now and then.
    void Cloud_GachaRole(int _selectType);

private:
    engine::Ref<engine::Object> redPoint;  // ten tickets are there

    float _time = 0;         // game seconds outside the screen, towards a fresh start of the counts
    int _heapGacha = 0;      // summons since the last one that had to wait
    int _heapGachaMore = 0;  // and since the fresh start

    void OnCreated() override;
    void OnFrame() override;
    engine::Routine Backend_GaChaRoleIE(int _selectType);
    void Backend_GaChaRole(int _selectType);
    void OverSet_Cloud_GachaRole(const engine::Json& re, int _selectType);

    static const engine::Class<NormalModeGaChaRole> listed;
};

}  // namespace MyGame
