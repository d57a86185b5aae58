/*
 * Starts, stops and mutes the sounds of a scene. ChangeMusic notes a track for a view, and
 * ChangeView plays the noted track of the view that IdleModeManager::b_inBattle tells. Sounds of
 * units come from copies kept in audioPool, and spoken lines have to pass two locks first.
 * SaveManager::audioStop carries the player's choice of silence from one scene to the next.
 */
#include "ui/AudioControl.h"

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

namespace MyGame {

using namespace engine;

Ref<AudioControl> AudioControl::me;

const Class<AudioControl> AudioControl::listed = Class<AudioControl>("AudioControl")
                                                     .Static("me", &AudioControl::me)
                                                     .Field("music", &AudioControl::music)
                                                     .Field("named", &AudioControl::named)
                                                     .Field("guiAudios", &AudioControl::guiAudios);

static void Restart(const Ref<AudioSource>& source)
{
    if (!source) return;
    // ChangeView silences tracks by disabling them, so a source has to be enabled again before it
    // can play.
    source->SetEnabled(true);
    source->Play();
}

static Ref<AudioSource> In(const Ref<Object>& sounds, std::string_view name)
{
    const Ref<Object> sound = sounds ? sounds->FindChild(name) : nullptr;
    return sound ? sound->Get<AudioSource>() : nullptr;
}

void AudioControl::OnCreated() { me = *this; }

void AudioControl::OnStarted()
{
    // A new scene brings its own sources, which must be muted again if silence was chosen earlier.
    if (SaveManager::audioStop) BtnSetAudio(true);

    const bool b_newPlayer = IdleModeManager::me && SaveManager::me->LevelsWon() == 0;
    if (b_newPlayer)
        ChangeMusic(View::lobby, "musci_newgame");
    else
        GoMusic();
}

// ---- interface sounds and music

void AudioControl::GoGUIAudio(std::string_view name) { Restart(In(named, name)); }
void AudioControl::GoGUIAudioFormChild(GuiSound _chidCount) { Restart(In(guiAudios, std::to_string(int(_chidCount)))); }

void AudioControl::GoMusic() { ChangeMusic(View::lobby, "musci_lobby"); }
void AudioControl::GoBattleMusic() { ChangeMusic(View::battle, "musci_battle"); }
void AudioControl::GoBossMusic() { ChangeMusic(View::battle, "music_bossComing"); }
void AudioControl::GoResultMusic(bool b_victory)
{
    ChangeMusic(View::battle, b_victory ? "musci_victory" : "musci_failed");
}
void AudioControl::StopMusic(View view) { ChangeMusic(view, ""); }

constexpr const char* plainMusic[] = {"musci_lobby", "musci_ready", "musci_battle", "musci_victory", "musci_failed"};

void AudioControl::GoGUIMusic(std::string_view name)
{
    // tracks stays as it is, so the next ChangeView goes back to the noted music. A name outside
    // the list stops all five and starts none.
    for (const char* track : plainMusic) {
        const Ref<AudioSource> source = In(music, track);
        if (source) track == name ? Restart(source) : source->Stop();
    }
}

static View ShownView() { return IdleModeManager::b_inBattle ? View::battle : View::lobby; }

void AudioControl::ChangeMusic(View view, std::string_view track)
{
    // Only a view of the name is kept, so its text must outlive this call; the callers in this
    // class pass literals.
    tracks[size_t(view)] = track;
    if (view == ShownView()) ChangeView();
}

// Victory and defeat are heard to their end.
void AudioControl::ChangeView()
{
    for (const char* track : {"musci_lobby", "musci_battle", "music_bossComing", "musci_newgame"})
        if (const Ref<AudioSource> source = In(music, track)) source->SetEnabled(false);
    Restart(In(music, tracks[size_t(ShownView())]));
}

void AudioControl::MusicMute(bool stop)
{
    for (const char* track : plainMusic)
        if (const Ref<AudioSource> source = In(music, track)) source->b_mute = stop;
}

void AudioControl::BtnSetAudio(bool stop)
{
    for (const Ref<AudioSource>& source : object->GetAllBelow<AudioSource>(true)) source->b_mute = stop;
    // GoAuodio and GoAuodioTalk ask this flag before they play, and OnStarted reads it in the next
    // scene.
    SaveManager::audioStop = stop;
}

// ---- units and effects

void AudioControl::GoAuodio(const Ref<Object>& audioTemplate)
{
    if (!audioTemplate || SaveManager::audioStop) return;

    // One copy serves each template: a call while it still sounds starts it again instead of
    // adding a second voice.
    Ref<AudioSource>& source = audioPool[audioTemplate->Id()];
    if (!source) source = audioTemplate->Copy().GetBelow<AudioSource>(true);
    Restart(source);
}

constexpr float waitCD = 20, _maxTimrClear = 120;  // game seconds until a role, or a line, may be heard again

void AudioControl::GoAuodioTalk(const Ref<Object>& audioTemplate, int _tankLine)
{
    if (!audioTemplate || SaveManager::audioStop) return;
    // A refused line returns before the locks are set, so asking again does not draw out the wait.
    if (dic_tankLine_talkLock.contains(_tankLine) || dic_talk_count.contains(audioTemplate->GetName())) return;

    GoAuodio(audioTemplate);
    dic_talk_count.insert(audioTemplate->GetName());
    dic_tankLine_talkLock.insert(_tankLine);
    Delay(waitCD, [this, _tankLine] { dic_tankLine_talkLock.erase(_tankLine); });
}

void AudioControl::OnFrame()
{
    if (dic_talk_count.empty()) return;
    // The time runs from the first line noted, and then all are released together: a line spoken
    // 100 seconds after the first is free again after 20.
    _timrClear += FrameTime();
    if (_timrClear < _maxTimrClear) return;
    _timrClear = 0;
    dic_talk_count.clear();
}

}  // namespace MyGame
