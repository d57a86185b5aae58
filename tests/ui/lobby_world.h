/*
 * Takes a logged-in player into the real lobby scene, so that a test can press its buttons and
 * read its texts by path. The constructor prepares the account and the save, Enter builds the
 * scene from its text, and Named then searches below the root "UI", which Shown and Press rely on.
 * Enter therefore has to come before these three, and a change to the scene text before Enter.
 */
#pragma once
#include <sstream>

#include "account/account_fixture.h"
#include "engine/assets/SceneReader.h"
#include "engine/services/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "pack/Includes.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_DialogueGuide.h"

namespace MyGame {

// The real lobby, and a player with a real account.
struct LobbyWorld : AccountWorld {
    std::string scene =
        engine::Resources::Open("scene_lobby")->SceneText("Lobby");  // a test may change it before it enters

    LobbyWorld()
    {
        LogIn();
        SaveManager::me->dic_levelOpen = {{"1|40000", 31}};  // a new player is sent into battle
        UI_DialogueGuide::SkipLessons();
    }

    static std::string Source(const std::string& file)
    {
        std::vector<engine::Mistake> mistakes;
        const auto text = packer::Includes("assets", mistakes).Read(file);
        REQUIRE(mistakes.empty());
        return packer::TextOf(text->document_element());
    }
    void Enter()
    {
        // The loop walks a copy of the roots, since destroying one may change the list. An old
        // "UI" has to go first, or Named could find it instead of the new one.
        for (engine::Object* root : std::vector(engine::World::Roots()))
            if (root->GetName() == "UI") root->Destroy();
        Frames(1);
        engine::BuildScene(scene);
        Frames(3);
    }
    // Sixty frames count as a second and a part of a frame is cut off: 0.1 gives 6 frames.
    static void Run(float seconds) { Frames(int(seconds * 60)); }
    // "panel/button": the button somewhere in the panel.
    static engine::Object& Named(const std::string& path)
    {
        engine::Ref<engine::Object> found = engine::World::Find("UI");
        std::stringstream names(path);
        for (std::string name; std::getline(names, name, '/');) {
            found = found->Find(name);
            REQUIRE_MESSAGE(found, path);
        }
        return *found;
    }
    static std::string Shown(const char* name) { return Named(name).Get<engine::Text>()->text; }
    static void Press(const char* name) { Named(name).Get<engine::Button>()->Press(); }
    static bool IsOpen(const engine::Component& panel)
    {
        // Both must hold: a panel on the right canvas that is moved aside does not count as open.
        return panel.object->Parent() == UIManager::uiManager->trendCanvas->object && panel.object->Anchored().x == 0;
    }
};

}  // namespace MyGame
