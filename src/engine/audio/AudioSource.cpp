/*
 * Sources that start enter one shared list, which the speaker fetches through `Playing`. No timer
 * ends a sound: whether it still plays is worked out from its start and length when somebody asks,
 * and `Playing` drops those that are over.
 */
#include "engine/audio/AudioSource.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"

namespace engine {

const Class<AudioSource> AudioSource::listed = Class<AudioSource>("AudioSource")
                                                   .Optional("clip", &AudioSource::clip)
                                                   .Optional("mixer", &AudioSource::mixer)
                                                   .Field("group", &AudioSource::group)
                                                   .Field("volume", &AudioSource::volume)
                                                   .Field("loop", &AudioSource::b_loop)
                                                   .Field("mute", &AudioSource::b_mute)
                                                   .Operation("Play", &AudioSource::Play)
                                                   .Operation("Stop", &AudioSource::Stop);

static std::vector<Ref<AudioSource>> playing;

void AudioSource::Play()
{
    // Comes before the checks, so a source stands in the list once at most, and a failed start
    // still ends the old sound.
    Stop();
    if (!clip || clip->Seconds() == 0 || !IsRunning()) return;
    heard = clip;
    started = RealTime();
    ++plays;
    playing.push_back(*this);
}

void AudioSource::Stop()
{
    heard = nullptr;
    std::erase(playing, Ref(*this));
}

// A sound of 2 seconds started at 10 is over at 12. `b_loop` is read anew each time: switching it
// off later ends a sound whose first run has passed.
bool AudioSource::IsPlaying() const { return heard && (b_loop || !IsDue(started + heard->Seconds(), RealTime())); }

std::vector<Ref<AudioSource>> AudioSource::Playing()
{
    std::erase_if(playing, [](Ref<AudioSource> source) { return !source || !source->IsPlaying(); });
    return playing;
}

float AudioSource::Gain() const
{
    if (b_mute) return 0;
    return mixer ? volume * mixer->Gain(group) : volume;
}

}  // namespace engine
