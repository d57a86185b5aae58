/*
 * Drives the loading panel through three scene changes, using scene bundles the test writes itself
 * and a bare panel built from inline markup. The first change waits on a flag of the backend, the
 * second runs without making a new backend, and the third watches the bar during a long load.
 */
#include "account/session/BackendManager.h"
#include "engine/ui/Image.h"
#include "testing.h"
#include "ui/UI_Loading.h"
#include "ui/game_ui.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(GameUi, "the way to a scene waits for the player's data, but not for a lost backend")
{
    BundleWriter login("scene_login");
    login.Add("scene", "login", "<scene><object name='login'/></scene>");
    login.Write(folder + "/scene_login");
    Resources::SetScenes({"login"});
    const auto addPanel = [] {
        BuildScene(R"(
            <scene>
                <object name="loading" size="9 9">
                    <UI_Loading/>
                    <object name="circle"><Image/></object>
                    <object name="tx_load"><Text/></object>
                </object>
            </scene>)");
    };
    addPanel();
    auto& backend = Object::Create("backend").Add<BackendManager>();
    // The backend has not reported the player's data yet, so the bar stands at 96% after six
    // seconds; setting loadingServerOver then lets the login scene in within 0.1 s.
    UI_Loading::me->LoadLevel(UI_Loading::login);
    Run(1);
    CHECK(UI_Loading::me->circle->amount == doctest::Approx(0.4).epsilon(0.1));
    Run(5);
    CHECK(UI_Loading::me->tx_load->text == "96%");
    backend.loadingServerOver = true;
    Run(0.1f);
    CHECK(World::Find("login"));

    addPanel();
    Object::Create("bundles").Add<BundleManager>();
    Named("login").Destroy();
    UI_Loading::me->LoadLevel(UI_Loading::login);
    Run(0.3f);
    CHECK(World::Find("login"));

    // After a long wait the bar is full, and no more than that.
    for (const char* trouble : {"there is no bundle", "加载失败"}) ExpectTrouble(trouble);  // but for the scene
    BundleWriter lobby("scene_lobby");
    lobby.Add("scene", "Lobby", "<scene><object name='lobby'/></scene>");
    lobby.Write(folder + "/scene_lobby");
    addPanel();
    Named("login").Destroy();
    UI_Loading::me->LoadLevel(UI_Loading::lobby, 6);
    std::string last;
    // At 0.02 s a frame this allows 12 s. The panel goes away with the change of scene, so its
    // text has to be read before the frame runs.
    for (int frame = 0; frame < 600 && UI_Loading::me; ++frame) {
        last = UI_Loading::me->tx_load->text;
        Run(0.02f);
    }
    CHECK(last == "100%");
}
