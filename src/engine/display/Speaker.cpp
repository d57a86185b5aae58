#include "engine/display/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"

namespace engine::Speaker {

constexpr int rate = 32000;  // what recipes are recorded at
constexpr int channels = 48;

namespace {

// A sound in the form the mixer plays.
struct Record {
    AssetRef<Sound> sound;
    std::vector<Uint8> converted;  // empty when the samples serve as they are
    Mix_Chunk* chunk = nullptr;
};

// One start of a source. It keeps its entry until it has ended, so that it is not begun again.
struct Voice {
    Ref<AudioSource> source;
    int play = 0;
    int channel = -1;  // none was free, or it is left out
};

// The piece of music that the mixer is streaming.
struct Streamed {
    Voice voice;
    AssetRef<Sound> sound;  // the mixer reads its bytes
    Mix_Music* music = nullptr;
};

}  // namespace

static Streamed streamed;
static bool b_open = false;
static std::map<const Sound*, Record> records;
static std::vector<Voice> voices;

bool Open()
{
    if (b_open) return true;
    b_open =
        SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
    if (b_open)
        Mix_AllocateChannels(channels);
    else
        LogWarning(std::string("no sound: ") + SDL_GetError());
    return b_open;
}

static std::vector<Uint8> Convert(const Sound& sound)
{
    std::vector<Uint8> bytes;
    SDL_AudioStream* stream =
        SDL_NewAudioStream(AUDIO_S16SYS, Uint8(sound.channels), sound.rate, AUDIO_S16SYS, 2, rate);
    if (!stream) return bytes;
    SDL_AudioStreamPut(stream, sound.samples.data(), int(sound.samples.size() * sizeof(int16_t)));
    SDL_AudioStreamFlush(stream);
    bytes.resize(size_t(SDL_AudioStreamAvailable(stream)));
    SDL_AudioStreamGet(stream, bytes.data(), int(bytes.size()));
    SDL_FreeAudioStream(stream);
    return bytes;
}

static Mix_Chunk* RecordOf(const AssetRef<Sound>& sound)
{
    Record& record = records[sound.get()];
    if (record.chunk) return record.chunk;
    record.sound = sound;
    if (sound->channels != 2 || sound->rate != rate) record.converted = Convert(*sound);

    // The mixer only reads.
    auto* samples = record.converted.empty() ? reinterpret_cast<Uint8*>(const_cast<int16_t*>(sound->samples.data()))
                                             : record.converted.data();
    const size_t size = record.converted.empty() ? sound->samples.size() * sizeof(int16_t) : record.converted.size();
    record.chunk = Mix_QuickLoad_RAW(samples, Uint32(size));
    return record.chunk;
}

static bool HasEnded(const Voice& voice)
{
    return !voice.source || !voice.source->IsPlaying() || voice.source->PlayCount() != voice.play;
}

static void DropUnused()
{
    for (auto entry = records.begin(); entry != records.end();) {
        const bool b_unused = entry->second.sound.use_count() == 1;  // only kept here
        if (b_unused) Mix_FreeChunk(entry->second.chunk);
        entry = b_unused ? records.erase(entry) : std::next(entry);
    }
}

static void StopMusic()
{
    if (streamed.music) Mix_FreeMusic(streamed.music);
    streamed = {};
}

// Of several, the one that began last is heard.
static void FollowMusic(const Ref<AudioSource>& source)
{
    if (!source) return StopMusic();

    const bool b_new = source != streamed.voice.source || HasEnded(streamed.voice);
    if (b_new) StopMusic();
    Mix_VolumeMusic(int(std::min(source->Gain(), 1.f) * MIX_MAX_VOLUME));
    if (!b_new) return;

    const AssetRef<Sound>& sound = source->Heard();
    streamed = {{source, source->PlayCount()},
                sound,
                Mix_LoadMUS_RW(SDL_RWFromConstMem(sound->ogg.data(), int(sound->ogg.size())), true)};
    if (!streamed.music || Mix_PlayMusic(streamed.music, source->b_loop ? -1 : 1))
        LogWarning("cannot play " + sound->assetName + ": " + SDL_GetError());
}

void Update()
{
    if (!b_open) return;
    for (const Voice& voice : voices)
        if (HasEnded(voice) && voice.channel >= 0) Mix_HaltChannel(voice.channel);
    if (std::erase_if(voices, HasEnded) > 0) DropUnused();

    Ref<AudioSource> music;
    std::set<const Sound*> begun;
    for (const Ref<AudioSource>& source : AudioSource::Playing()) {
        if (!source->Heard()->ogg.empty()) {
            music = source;
            continue;
        }
        if (std::ranges::find(voices, source, &Voice::source) != voices.end()) continue;
        // Copies of a sound that begin together add up sample by sample: ten deaths by one blast would clip.
        const bool b_heard = source->b_loop || source->Gain() <= 0 || begun.insert(source->Heard().get()).second;
        const int channel = b_heard ? Mix_PlayChannel(-1, RecordOf(source->Heard()), source->b_loop ? -1 : 0) : -1;
        voices.push_back({source, source->PlayCount(), channel});
    }
    for (const Voice& voice : voices)
        if (voice.channel >= 0) Mix_Volume(voice.channel, int(std::min(voice.source->Gain(), 1.f) * MIX_MAX_VOLUME));
    FollowMusic(music);
}

void Close()
{
    if (!b_open) return;
    StopMusic();
    Mix_HaltChannel(-1);
    voices.clear();
    for (const auto& [sound, record] : records) Mix_FreeChunk(record.chunk);
    records.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    b_open = false;
}

}  // namespace engine::Speaker
