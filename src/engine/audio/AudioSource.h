#pragma once
#include "engine/audio/Mixer.h"
#include "engine/audio/Sound.h"
#include "engine/core/Component.h"

namespace engine {

// Plays one sound at a time, in real time whatever the time scale. It falls silent when it or its object
// is switched off, and without a clip.
class AudioSource : public Component {
public:
    AssetRef<Sound> clip;
    AssetRef<Mixer> mixer;
    std::string group = "Master";
    float volume = 1;
    bool b_loop = false;
    bool b_mute = false;  // plays on unheard

    void Play();  // from the start
    void Stop();
    bool IsPlaying() const;

    // ---- for the speaker

    static std::vector<Ref<AudioSource>> Playing();
    const AssetRef<Sound>& Heard() const { return heard; }
    int PlayCount() const { return plays; }  // another one each time it starts anew
    float Gain() const;

private:
    void OnSwitchedOff() override { Stop(); }

    AssetRef<Sound> heard;  // the clip may be replaced meanwhile
    double started = 0;     // real time
    int plays = 0;

    static const Class<AudioSource> listed;
};

}  // namespace engine
