/*
 * Fixture that builds a small UI world out of an inline scene and a bundle written to a folder of
 * its own, then moves time on by hand. Build runs while the members are being initialised and
 * hands out the UIManager that the scene created. Tests add panels, run game time and read back
 * which panels were closed. The destructor empties the world and the resource folders before it
 * deletes the files.
 */
#pragma once
#include <doctest/doctest.h>

#include <filesystem>

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneReader.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/services/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "testing.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

// A fresh world with the UI frame of the lobby, and bundles of the test's own.
struct GameUi {
    // Has to stand before ui: members are initialised in the order of their declaration, and Build
    // already uses this path.
    std::string folder = FreshFolder("ui_test").string();

    // Refers to a component inside the world, so it is good only until the next World::Reset.
    // Build runs before closed is constructed and must not touch it.
    MyGame::UIManager& ui = Build();

    MyGame::UIManager& Build()
    {
        engine::World::Reset();
        std::filesystem::create_directories(folder);
        engine::Resources::SetFolders({folder});
        engine::Localisation::LoadTerms("key,English");
        // The scene below refers to this template as template:common/prompt, bundle first and then
        // name, so it is written before the scene is built.
        WriteTemplate("common", "prompt",
                      "<object name='prompt' size='9 780'><object name='text'><Text/></object></object>");
        engine::Object::Create("bundles").Add<MyGame::BundleManager>();
        engine::BuildScene(R"(
            <scene>
                <object name="UI">
                    <UIManager promptPanel="template:common/prompt"/>
                    <object name="trendCanvas"><Canvas/></object>
                    <object name="staticCanvas"><Canvas/><object name="main"/></object>
                    <object name="bgCanvas"><Canvas/><object name="mianBG" active="false"/><object name="other"/></object>
                    <object name="falseCanvas"><Canvas enabled="false"/></object>
                    <object name="messageCanvas">
                        <Canvas/>
                        <object name="promptGridPanel" size="9 750" active="false"><VerticalGroup/></object>
                        <object name="waitPannle" active="false"/>
                        <object name="waitBuyPannle" active="false"><Text/></object>
                        <object name="maskCanvas" active="false"/>
                        <object name="black" active="false"/>
                    </object>
                    <object name="Camera_Blure">
                        <Camera layers="" background="false"/>
                        <UIBlurSet rawBG="rawBG" enabled="false"/>
                    </object>
                    <object name="rawBG" size="9 9" active="false"><RawImage/></object>
                </object>
            </scene>)");
        auto& lobby = engine::Object::Create("lobby").Add<MyGame::LobbyManager>();
        lobby.SetEnabled(false);  // only its presence counts
        MyGame::LobbyManager::me = lobby;
        // About six frames for the new components to run in, before uiManager is dereferenced.
        Run(0.1f);
        return *MyGame::UIManager::uiManager;
    }
    ~GameUi()
    {
        engine::World::Reset();
        engine::Resources::SetFolders({});
        std::filesystem::remove_all(folder);
    }

    // Makes one bundle file with a single template in it, stored in the folder under the bundle's
    // name.
    void WriteTemplate(const std::string& bundle, const std::string& name, const std::string& text)
    {
        engine::BundleWriter writer(bundle);
        writer.Add("template", name, text);
        writer.Write(folder + "/" + bundle);
    }
    // Measures game time, not frames: Run(0.1f) takes about six frames of 1/60 s at normal speed,
    // more if game time goes slower. It needs game time to move, or the end is not reached.
    void Run(float gameSeconds)
    {
        for (const double end = engine::GameTime() + gameSeconds; !engine::IsDue(end, engine::GameTime());)
            engine::World::Frame(1 / 60.0);
    }
    // A panel with a way back that closes it.
    engine::Object& Panel(const char* name)
    {
        engine::Object& panel = engine::Object::CreateUI(name, ui.falseCanvas->object.Get());
        engine::Object& button = engine::Object::CreateUI("btn_close", &panel);
        // The handler keeps references to the panel and to this fixture, so neither may go before
        // the button. Names are joined without a separator: closing "a" and then "b" leaves "ab".
        button.Add<engine::Button>().pressed.Add(panel, [&] {
            closed += panel.GetName();
            ui.SetClosePannel(panel);
        });
        return panel;
    }
    std::string closed;  // names of the panels that were closed by their buttons
    // Dereferences the result at once, so it is for objects that must exist. To check that
    // something is absent, ask World::Find.
    engine::Object& Named(const char* name) { return *engine::World::Find(name); }
};
