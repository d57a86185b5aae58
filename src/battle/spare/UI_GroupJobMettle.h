#pragma once
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// A tray for icons of jobs and mettles that the roles on the field share. Nothing makes such icons so far.
class UI_GroupJobMettle : public engine::Component {
public:
    static engine::Ref<UI_GroupJobMettle> me;

    engine::Object& FrozenIcons() const { return *UnshowPannel->Child(0); }  // out of sight while the tray is closed
    engine::AssetRef<engine::Sprite> light_off, light_on;                    // for the icons

private:
    ObjectRef UnshowPannel;

    void OnCreated() override;

    static const engine::Class<UI_GroupJobMettle> listed;
};

// On each icon of the tray.
class UI_ActivationAwakeCheck : public engine::Component {
public:
    bool iAmAwake = false;  // enough roles share it: it shows also while the tray is closed

private:
    static const engine::Class<UI_ActivationAwakeCheck> listed;
};

// The button that opens and closes the tray.
class UI_GroupJobMettleOpen : public engine::Component {
public:
    void OpenPannel();
    void OpenMark(bool /*open*/) {}  // the tray has no mark

private:
    bool Opening = false;
    engine::Ref<engine::Image> arrow;
    engine::AssetRef<engine::Sprite> openSprite, closeSprite;
    ObjectRef redPoint;

    void OnStarted() override;

    static const engine::Class<UI_GroupJobMettleOpen> listed;
};

}  // namespace MyGame
