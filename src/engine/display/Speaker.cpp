/*
 * Plays the game's sounds through SDL_mixer: each `Update` compares the sources that play with the
 * voices already begun, ends what is over and starts what is new. Short sounds are converted once
 * to the format of the device, kept in `records` and played on channels, while a streamed sound
 * goes to the mixer's single piece of music, kept in `streamed`. `OpenSoon` just loads the
 * library; the first `Update` that finds it loaded calls `Open`. Until the device is open,
 * `Update` does nothing more, and `Close` gives everything back in the reverse order.
 */
#include "engine/display/Speaker.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <future>
#include <map>
#include <set>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Ogg.h"
#include "engine/core/Log.h"
#include "engine/display/Sdl.h"

namespace engine::Speaker {

constexpr int rate = 32000;  // what recipes are recorded at
constexpr int channels = 48;

namespace {

// A sound in the form the mixer plays.
struct Record {
    // Holding the sound keeps its address from being reused as a key of `records`. It stands
    // before `decoding` because members are destroyed in reverse: the future first waits for its
    // thread, which still reads the sound.
    AssetRef<Sound> sound;
    std::future<std::vector<Uint8>> decoding;
    // The chunk points into these bytes instead of copying them, so they must stay unchanged as
    // long as it lives.
    std::vector<Uint8> converted;
    Mix_Chunk* chunk = nullptr;
};

// One start of a source. It keeps its entry until it has ended, so that it is not begun again.
struct Voice {
    Ref<AudioSource> source;
    // The source's `PlayCount` at the start. A source that was started again has another count,
    // which ends this voice and lets a new one begin.
    int play = 0;
    int channel = -1;  // none was free, or it is left out
};

// The piece of music that the mixer is streaming.
struct Streamed {
    Voice voice;
    AssetRef<Sound> sound;  // the mixer reads its bytes
    Mix_Music* music = nullptr;
};

struct MixerLibrary : LateLibrary {
    MixerLibrary() : LateLibrary("libSDL2_mixer-2.0.so.0") {}
    LATE_FUNCTION(Mix_AllocateChannels);
    LATE_FUNCTION(Mix_CloseAudio);
    LATE_FUNCTION(Mix_FadeOutMusic);
    LATE_FUNCTION(Mix_FadingMusic);
    LATE_FUNCTION(Mix_FreeChunk);
    LATE_FUNCTION(Mix_FreeMusic);
    LATE_FUNCTION(Mix_HaltChannel);
    LATE_FUNCTION(Mix_HaltMusic);
    LATE_FUNCTION(Mix_LoadMUS_RW);
    LATE_FUNCTION(Mix_OpenAudioDevice);
    LATE_FUNCTION(Mix_PlayChannelTimed);
    LATE_FUNCTION(Mix_PlayMusic);
    LATE_FUNCTION(Mix_PlayingMusic);
    LATE_FUNCTION(Mix_QuickLoad_RAW);
    LATE_FUNCTION(Mix_Volume);
    LATE_FUNCTION(Mix_VolumeMusic);
};

}  // namespace

static const MixerLibrary& SdlMixer()
{
    static const MixerLibrary library;
    return library;
}

static Streamed streamed;
static bool b_open = false;
static std::future<void> loading;  // of the library
static std::map<const Sound*, Record> records;
static std::vector<Voice> voices;

// May be called again: once open, it returns at once. A failure is logged and leaves `b_open`
// false, which keeps `Update` idle.
bool Open()
{
    if (b_open) return true;
    try {
        if (Sdl().SDL_InitSubSystem(SDL_INIT_AUDIO) ||
            SdlMixer().Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, 1024, nullptr, 0))
            throw Error(Sdl().SDL_GetError());
        SdlMixer().Mix_AllocateChannels(channels);
        b_open = true;
    } catch (const Error& error) {
        LogWarning(std::string("no sound: ") + error.what());
    }
    return b_open;
}

void OpenSoon()
{
    // The future has to be kept, since one from `std::async` waits for its thread when it is
    // destroyed, and that would stall the caller here.
    loading = std::async(std::launch::async, [] { SdlMixer(); });
}

static bool IsReady(const auto& future)
{
    // Waiting on a future without a task is undefined, hence `valid` first. Zero seconds asks
    // without blocking.
    return future.valid() && future.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

static std::vector<Uint8> Convert(const Sound& sound)
{
    const std::vector<int16_t> samples = sound.ogg.empty() ? sound.samples : DecodeOgg(sound.ogg);
    std::vector<Uint8> bytes;
    SDL_AudioStream* stream =
        Sdl().SDL_NewAudioStream(AUDIO_S16SYS, Uint8(sound.channels), sound.rate, AUDIO_S16SYS, 2, rate);
    if (!stream) return bytes;
    Sdl().SDL_AudioStreamPut(stream, samples.data(), int(samples.size() * sizeof(int16_t)));
    // The converter may hold back the last samples until it is flushed; without this the end of
    // the sound would be missing from the count below.
    Sdl().SDL_AudioStreamFlush(stream);
    bytes.resize(size_t(Sdl().SDL_AudioStreamAvailable(stream)));
    Sdl().SDL_AudioStreamGet(stream, bytes.data(), int(bytes.size()));
    Sdl().SDL_FreeAudioStream(stream);
    return bytes;
}

// Null while another thread decodes it: the first time, a compressed sound begins a frame late.
static const Record* RecordOf(const AssetRef<Sound>& sound)
{
    Record& record = records[sound.get()];
    if (record.chunk) return &record;
    // `record.sound` is still null on the first call alone, so one thread is started for each
    // record, however many frames ask meanwhile.
    if (!record.sound && !sound->ogg.empty())
        record.decoding = std::async(std::launch::async, Convert, std::cref(*sound));
    record.sound = sound;
    if (record.decoding.valid() && !IsReady(record.decoding)) return nullptr;

    // `get` empties the future, and from now on `chunk` answers before this is reached. Plain
    // samples are converted right here, without a thread.
    record.converted = record.decoding.valid() ? record.decoding.get() : Convert(*sound);
    record.chunk = SdlMixer().Mix_QuickLoad_RAW(record.converted.data(), Uint32(record.converted.size()));
    return &record;
}

static bool HasEnded(const Voice& voice)
{
    return !voice.source || !voice.source->IsPlaying() || voice.source->PlayCount() != voice.play;
}

static void DropUnused()
{
    for (auto entry = records.begin(); entry != records.end();) {
        const bool b_unused = entry->second.sound.use_count() == 1;  // only kept here
        if (b_unused) SdlMixer().Mix_FreeChunk(entry->second.chunk);
        entry = b_unused ? records.erase(entry) : std::next(entry);
    }
}

static void StopMusic()
{
    if (!streamed.music) return;
    SdlMixer().Mix_HaltMusic();  // or it would first be waited for while it fades
    SdlMixer().Mix_FreeMusic(streamed.music);
    // Comes after the music is freed, because this may let go of the sound whose bytes it was
    // reading.
    streamed = {};
}

// A piece that broke off would click.
static bool HasFaded()
{
    constexpr int fade = 200;  // milliseconds
    if (!streamed.music || !SdlMixer().Mix_PlayingMusic()) return true;
    // Asked again each frame while the fade lasts, so it must not be started anew every time.
    if (SdlMixer().Mix_FadingMusic() != MIX_FADING_OUT) SdlMixer().Mix_FadeOutMusic(fade);
    return false;
}

// Of several, the one that began last is heard.
static void FollowMusic(const Ref<AudioSource>& source)
{
    const bool b_new = !source || source != streamed.voice.source || HasEnded(streamed.voice);
    // The old piece is still fading: nothing changes in this frame, and the next ones try again
    // until it is silent.
    if (b_new && !HasFaded()) return;
    if (b_new) StopMusic();
    if (!source) return;
    // Set before a new piece starts, so that it begins at the right volume. `MIX_MAX_VOLUME` is
    // 128: a gain of 0.5 gives 64, and one above 1 still gives 128.
    SdlMixer().Mix_VolumeMusic(int(std::min(source->Gain(), 1.f) * MIX_MAX_VOLUME));
    if (!b_new) return;

    const AssetRef<Sound>& sound = source->Heard();
    streamed = {{source, source->PlayCount()},
                sound,
                SdlMixer().Mix_LoadMUS_RW(Sdl().SDL_RWFromConstMem(sound->ogg.data(), int(sound->ogg.size())), true)};
    if (!streamed.music || SdlMixer().Mix_PlayMusic(streamed.music, source->b_loop ? -1 : 1))
        LogWarning("cannot play " + sound->assetName + ": " + Sdl().SDL_GetError());
}

void Update()
{
    if (IsReady(loading)) {
        // Emptied so that opening is tried once, not in every frame after a failure.
        loading = {};
        Open();
    }
    if (!b_open) return;
    // Channels are halted before the voices are erased, since a voice is what remembers its
    // channel.
    for (const Voice& voice : voices)
        if (HasEnded(voice) && voice.channel >= 0) SdlMixer().Mix_HaltChannel(voice.channel);
    if (std::erase_if(voices, HasEnded) > 0) DropUnused();

    Ref<AudioSource> music;
    std::set<const Sound*> begun;
    for (const Ref<AudioSource>& source : AudioSource::Playing()) {
        if (source->Heard()->IsStreamed()) {
            music = source;
            continue;
        }
        if (std::ranges::find(voices, source, &Voice::source) != voices.end()) continue;
        const Record* record = RecordOf(source->Heard());
        if (!record) continue;
        // Copies of a sound that begin together add up sample by sample: ten deaths by one blast would clip.
        const bool b_heard = source->b_loop || source->Gain() <= 0 || begun.insert(source->Heard().get()).second;
        // For a channel 0 means once, whereas `Mix_PlayMusic` takes 1 for that.
        const int loops = source->b_loop ? -1 : 0;
        // The first -1 asks for any free channel. A silent source is not put into `begun`, so it
        // can't keep an audible copy from being heard.
        const int channel = b_heard ? SdlMixer().Mix_PlayChannelTimed(-1, record->chunk, loops, -1) : -1;
        voices.push_back({source, source->PlayCount(), channel});
    }
    for (const Voice& voice : voices)
        if (voice.channel >= 0)
            SdlMixer().Mix_Volume(voice.channel, int(std::min(voice.source->Gain(), 1.f) * MIX_MAX_VOLUME));
    FollowMusic(music);
}

void Close()
{
    // Waits for the loading thread if it still runs, even when nothing was opened.
    loading = {};
    if (!b_open) return;
    StopMusic();
    SdlMixer().Mix_HaltChannel(-1);
    voices.clear();
    for (const auto& [sound, record] : records) SdlMixer().Mix_FreeChunk(record.chunk);
    records.clear();
    SdlMixer().Mix_CloseAudio();
    Sdl().SDL_QuitSubSystem(SDL_INIT_AUDIO);
    b_open = false;
}

}  // namespace engine::Speaker
