/*
 * Plays effects on a fixed number of mixer channels and one music track beside them. The device is
 * opened by the first call that plays or preloads, through `started`, while stopping, pausing and
 * volume calls leave an unopened one alone. Decoded effects stay cached by file and pitch until
 * `end`. Volumes live outside the device, so they can be set before it exists and outlast it.
 */
#include "Engine/Audio/Audio.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <set>
#include <vector>

static constexpr int kChannels = 32, kRate = 44100;

struct Audio::Device {
    struct FreeChunk {
        void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
    };
    struct FreeMusic {
        void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
    };
    using Chunk = std::unique_ptr<Mix_Chunk, FreeChunk>;

    Device()
    {
        open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(kRate, AUDIO_S16SYS, 2, 1024) == 0;
        if (open)
            Mix_AllocateChannels(kChannels);
        else
            logLine("no sound: %s", SDL_GetError());
    }
    // Playback stops before the chunks and the music it reads are freed, and both are freed before
    // the mixer closes.
    ~Device()
    {
        if (open) {
            Mix_HaltChannel(-1);
            Mix_HaltMusic();
        }
        chunks.clear();
        music.reset();
        if (open) Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Mix_Chunk* load(const std::string& file, float pitch)
    {
        // The reference survives the nested `load` below, since inserting into a map moves no
        // other element. A failed load leaves an empty entry, so the next request tries again.
        auto& chunk = chunks[{file, pitch}];
        if (chunk || !open) return chunk.get();
        if (pitch != 1) {
            // The plain sound is loaded through the cache too, so further pitches of one file are
            // made without decoding it again.
            if (const Mix_Chunk* plain = load(file, 1)) chunk = resampled(*plain, pitch);
            return chunk.get();
        }
        const auto bytes = Files::singleton().readBytes(file);
        chunk.reset(Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
        // Each file is reported once, however often it is asked for.
        if (!chunk && reported.insert(file).second)
            logLine("%s: not a sound: %s", file.c_str(), SDL_GetError());
        return chunk.get();
    }
    static Chunk resampled(const Mix_Chunk& from, float pitch) // stereo frames of two 16-bit samples
    {
        // Pitch 2 makes 500 frames of 1000, where frame i copies source frame 2i; pitch 0.5 makes
        // 2000 and uses each source frame twice. Nothing is interpolated.
        const size_t frames = from.alen / 4, count = size_t(float(frames) / pitch);
        auto* bytes = static_cast<uint8_t*>(SDL_malloc(std::max<size_t>(count, 1) * 4));
        // The limit to the last frame guards against rounding in the float product. With no source
        // frames `count` is 0 and the loop does not run.
        for (size_t i = 0; i < count; ++i)
            std::memcpy(bytes + i * 4, from.abuf + std::min(frames - 1, size_t(float(i) * pitch)) * 4, 4);
        Mix_Chunk* chunk = Mix_QuickLoad_RAW(bytes, uint32_t(count * 4));
        // The mixer then releases the buffer with SDL's own free, which is why it comes from
        // `SDL_malloc`.
        chunk->allocated = 1; // freed with it
        return Chunk(chunk);
    }

    bool open = false;
    std::map<std::pair<std::string, float>, Chunk> chunks; // by file and pitch
    std::set<std::string> reported;
    std::unique_ptr<Mix_Music, FreeMusic> music;
    Files::Bytes musicBytes; // read while it plays
    // The number of the effect last started on each channel. It stays after the sound ends and is
    // overwritten when the channel is reused, so stopping a finished effect does not hit its
    // successor.
    Effect playing[kChannels] = {};
    // Kept without the common volume, so that `setEffectsVolume` can work out each channel's
    // volume anew.
    float gains[kChannels] = {};
};

Audio::Audio() = default;
Audio::~Audio() = default;

Audio::Device& Audio::started()
{
    // A device that failed to open is kept as well, so opening is not tried again until `end` has
    // dropped it.
    if (!m_device) m_device = std::make_unique<Device>();
    return *m_device;
}

void Audio::end()
{
    m_device.reset();
}

Audio::Effect Audio::playEffect(const std::string& file, const Sound& sound)
{
    // Goes from 0xFFFFFFFE back to 1, which leaves out both reserved values.
    m_last = m_last >= 0xFFFFFFFE ? 1 : m_last + 1;
    Device& device = started();
    Mix_Chunk* chunk = device.load(file, std::clamp(sound.pitch, 0.25f, 4.f));
    const int channel = chunk ? Mix_PlayChannel(-1, chunk, sound.loop ? -1 : 0) : -1;
    // With no sound or no free channel the caller still gets a fresh number, but no channel is
    // noted for it.
    if (channel < 0) return m_last;
    const float pan = std::clamp(sound.pan, -1.f, 1.f);
    device.gains[channel] = std::clamp(sound.gain, 0.f, 1.f);
    Mix_Volume(channel, int(device.gains[channel] * m_effectsVolume * MIX_MAX_VOLUME));
    // Panning only lowers the far side: 0.5 gives 127 on the left and 255 on the right.
    Mix_SetPanning(channel, uint8_t(255 * std::min(1.f, 1 - pan)), uint8_t(255 * std::min(1.f, 1 + pan)));
    return device.playing[channel] = m_last;
}

void Audio::stopEffect(Effect effect)
{
    if (!m_device || !m_device->open) return;
    for (int channel = 0; channel < kChannels; ++channel)
        if (m_device->playing[channel] == effect) Mix_HaltChannel(channel);
}

void Audio::stopAllEffects()
{
    if (m_device && m_device->open) Mix_HaltChannel(-1);
}

void Audio::pauseAllEffects()
{
    if (m_device && m_device->open) Mix_Pause(-1);
}

void Audio::resumeAllEffects()
{
    if (m_device && m_device->open) Mix_Resume(-1);
}

void Audio::preloadEffect(const std::string& file)
{
    started().load(file, 1);
}

void Audio::setEffectsVolume(float volume)
{
    m_effectsVolume = std::clamp(volume, 0.f, 1.f);
    if (!m_device || !m_device->open) return;
    for (int channel = 0; channel < kChannels; ++channel)
        Mix_Volume(channel, int(m_device->gains[channel] * m_effectsVolume * MIX_MAX_VOLUME));
}

void Audio::playMusic(const std::string& file, bool loop)
{
    Device& device = started();
    // The old track goes first because it still reads from `musicBytes`, which is replaced below.
    device.music.reset();
    if (!device.open) return;
    device.musicBytes = Files::singleton().readBytes(file);
    const auto& bytes = device.musicBytes;
    device.music.reset(Mix_LoadMUS_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
    if (!device.music) {
        logLine("%s: not music: %s", file.c_str(), SDL_GetError());
        return;
    }
    // Applies a volume that may have been set before the device was there.
    setMusicVolume(m_musicVolume);
    Mix_PlayMusic(device.music.get(), loop ? -1 : 0);
}

void Audio::stopMusic()
{
    // Freeing the track also halts it.
    if (m_device) m_device->music.reset();
}

void Audio::pauseMusic()
{
    if (m_device && m_device->open) Mix_PauseMusic();
}

void Audio::resumeMusic()
{
    if (m_device && m_device->open) Mix_ResumeMusic();
}

bool Audio::isMusicPlaying() const
{
    // The mixer counts paused music as playing, so the pause is asked for separately.
    return m_device && m_device->open && Mix_PlayingMusic() && !Mix_PausedMusic();
}

void Audio::setMusicVolume(float volume)
{
    m_musicVolume = std::clamp(volume, 0.f, 1.f);
    if (m_device && m_device->open) Mix_VolumeMusic(int(m_musicVolume * MIX_MAX_VOLUME));
}
