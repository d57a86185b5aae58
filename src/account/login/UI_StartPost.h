#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The gate between login and lobby: the operators say whether it is open, and tell the players why it isn't.
class UI_StartPost : public engine::Component {
public:
    static engine::Ref<UI_StartPost> me;

    // _type: 1 open, 0 maintenance, -1 closed, -2 only for testers.
    void SetPost(int _type, const std::string& content) { StartRoutine(SetPostIE(_type, content)); }

private:
    engine::Ref<engine::Object> postPannel, obj_comeBack;
    engine::Ref<engine::Text> tx_postContent;
    engine::Ref<engine::Button> btn_postOK;  // leads to the app store

    void OnCreated() override { me = *this; }
    engine::Routine SetPostIE(int _type, std::string content);
    void ShowPostPannel(const std::string& text, bool b_toStore);
    void BtnGOStoreDown();
    static bool IsTester();
    static bool IsInWhiteList(const std::string& userEmal);
    static void StartGame();

    static const engine::Class<UI_StartPost> listed;
};

}  // namespace MyGame
