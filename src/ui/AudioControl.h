#pragma once
#include <array>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "ui/GuiSound.h"

namespace MyGame {

// What the player sees: the battle goes on while it is the lobby.
enum class View { lobby, battle };

// Plays the sounds of a scene. What is missing or unknown stays silent.
class AudioControl : public engine::Component {
public:
    static engine::Ref<AudioControl> me;

    // ---- interface sounds, from their start

    void GoGUIAudio(std::string_view name);  // "click", "close", "coin_end" ...
    void GoGUIAudioFormChild(GuiSound _chidCount);

    // ---- music. Each view has its own, and only that of the view on screen is heard.

    void GoMusic();  // the lobby's
    void GoBattleMusic();
    void GoBossMusic();
    void GoResultMusic(bool b_victory);      // once
    void StopMusic(View view);               // until it gets another
    void ChangeView();                       // the other one is on screen
    void GoGUIMusic(std::string_view name);  // "musci_ready" and the like, in place of all but boss and new-game music
    void MusicMute(bool stop);               // all but boss and new-game music run on unheard

    // ---- sounds of units and effects. The template holds an audio source and sounds once at a time.

    void GoAuodio(const engine::Ref<engine::Object>& audioTemplate);
    // What a role says. It then keeps quiet for 20 game seconds, and nobody repeats the line for up to 120.
    void GoAuodioTalk(const engine::Ref<engine::Object>& audioTemplate, int _tankLine);

    // Silence for everything, also in the scenes to come.
    void BtnSetAudio(bool stop);

private:
    engine::Ref<engine::Object> music;                          // holds the tracks by their names
    engine::Ref<engine::Object> named;                          // the interface sounds by their names
    engine::Ref<engine::Object> guiAudios;                      // and by their numbers
    std::map<int, engine::Ref<engine::AudioSource>> audioPool;  // by the id of their template
    std::set<std::string> dic_talk_count;                       // lines that may not be heard again yet
    std::set<int> dic_tankLine_talkLock;                        // roles that keep quiet
    float _timrClear = 0;                                       // game seconds since the first of those lines

    std::array<std::string_view, 2> tracks;  // of each view
    void ChangeMusic(View view, std::string_view track);

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    static const engine::Class<AudioControl> listed;
};

}  // namespace MyGame
