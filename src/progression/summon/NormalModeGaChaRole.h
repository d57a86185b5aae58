#pragma once
#include <string>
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
    static std::string upPoolRoleA_LG, upPoolRoleB_LG;  // name terms of the roles that come more often; "" for none

    engine::Ref<NormalModeGaChaChoice> normalModeGaChaChoice;
    engine::Ref<NormalModeGaChaShowCard> normalModeGaChaShowCard;
    std::vector<SummonedRole> list_gachaChKeys;  // of the last summon, all granted already

    void CheckGoldAndGoGaCha();  // the lobby's button
    void CheckRedPoint();        // on it: ten tickets are there
    static int GachaLevel();     // 1 to 10

    // Asks for a summon that is paid already: a kind of Rules::OfferOfSummon, -1 for a free one, or 0 for one or ten by
    // the last price. Players who summon very often without a break wait a little now and then.
    void Cloud_GachaRole(int _selectType);
    void CreatRoleAction(int _selectID);  // 1 or 3: the player has seen the cards
    void ResetShowPointSlider(int _pos);  // the points of this page

private:
    engine::Ref<engine::Object> redPoint;

    struct Pull {
        int type = 0;
        int page = 0;  // at its start
        bool b_ten = false;
    };
    float _time = 0;         // outside the screen, towards a fresh start of the counts
    int _heapGacha = 0;      // summons since the last one that had to wait
    int _heapGachaMore = 0;  // and since the fresh start

    void OnCreated() override;
    void OnStarted() override { ResetShowPointSlider(0); }
    void OnFrame() override;
    engine::Routine Backend_GaChaRoleIE(Pull pull, float _delay);
    void Backend_GaChaRole(Pull pull);
    static std::vector<SummonedRole> Book(const engine::Json& re, Pull pull);
    static void SetPoint(int _point, int _selectType);
    static std::vector<SummonedRole> CreatRoleAndAddPoint(const engine::Json& roleKeyList, Pull pull);
    void OverSet_Cloud_GachaRole(std::vector<SummonedRole> cards, Pull pull);

    static const engine::Class<NormalModeGaChaRole> listed;
};

}  // namespace MyGame
