#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// One of the portraits to choose from.
class UI_LordHead : public engine::Component {
public:
    void ResetMe(int id);
    void ReCheckStatus();                                       // locked, in use or free
    void OpenMe();                                              // it can be chosen, whatever its state
    void RedPointSet(bool show) { redPoint->SetActive(show); }  // it is new; a tap takes the point away

private:
    engine::Ref<engine::Button> btn_change;
    engine::Ref<engine::Image> im_icon;
    engine::Ref<engine::Object> im_mask;
    engine::Ref<engine::Object> im_selected;
    engine::Ref<engine::Object> im_lock;
    ObjectRef redPoint;
    int _myID = 0;

    void ToTeam();

    static const engine::Class<UI_LordHead> listed;
};

// The player's portrait, and the panel in which to choose another one.
class UI_LordHeadBag : public engine::Component {
public:
    static engine::Ref<UI_LordHeadBag> me;

    void BtnCallMe();
    void BtnCloseMe();
    void CreatInBag();        // the portraits that are not there yet
    void SetUseHead(int id);  // sent to the backend when the settings close

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<UI_LordHead> headCach;  // template
    engine::Ref<engine::Image> im_useHead, im_useHeadOut;
    std::vector<engine::Ref<UI_LordHead>> heads;

    void OnCreated() override { me = *this; }
    void OnStarted() override { GetUseHead(); }
    void GetUseHead();

    static const engine::Class<UI_LordHeadBag> listed;
};

}  // namespace MyGame
