#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// Plays while something is handed over: boxes, a role, washed talents. It covers the screen until HideMe.
class UI_DeportationAni : public engine::Component {
public:
    static engine::Ref<UI_DeportationAni> me;
    static bool aniGoing;  // the animation has not reached its end

    void ShowOpenTalentBox(int quality, int openCount);  // a line of Rules::boxQualities
    // Type 0 is a role that leaves and 4 one that joins; both end by themselves. Other types show only the picture.
    void ShowMe(int typeID, engine::AssetRef<engine::Sprite> head, const std::string& name);
    void ShowMeWash(const std::vector<engine::AssetRef<engine::Sprite>>& heads);  // a book without a picture hides
    void HideMe();

private:
    engine::Ref<engine::Image> im_randomBoxON, im_randomBoxOFF, im_roleHead, im_otherHead;
    engine::Ref<engine::Text> tx_openBoxCount, tx_name, tx_chatDes;
    engine::Ref<engine::Object> type0, type1, type_openBox;  // the layouts: a role, talents, boxes
    engine::Ref<engine::Object> roleChat;
    std::vector<engine::Ref<engine::Image>> books;  // the icon on each

    int _getTypeID = 0;
    engine::RoutineHandle co_role;

    void OnCreated() override { me = *this; }
    void Begin(int typeID, const engine::Object& layout);
    engine::Routine RoleIE();
    void AniOFF() { aniGoing = false; }  // the clip calls both
    void CallAudioChildID(int slot);

    static const engine::Class<UI_DeportationAni> listed;
};

}  // namespace MyGame
