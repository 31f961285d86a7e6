#pragma once
#include "Engine/Audio/Audio.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct AudioInfo {
    uint16_t id = 0, timeGapMs = 0; // the least time between two plays as an effect
    bool loop = false;
    std::vector<std::string> names; // one of them is played
};

// Plays the sounds of the sound table by their ids. Sound and music that are switched off play nothing; the music that
// would play then begins as soon as it is switched on.
class AudioManager final : public Single<AudioManager> {
public:
    using Handle = Audio::Effect;
    static constexpr Handle kNotPlayed = 0xFFFFFFFF, kTooSoon = 0;
    static AudioManager& Instance() { return singleton(); }
    bool Init(); // reads the table; false: it can't be read, and no id has a sound

    Handle PlayEffect(int id, bool loop = false, float pitch = 1);
    Handle PlayEffect(const std::string& file, bool loop = false, float pitch = 1);
    void PlayBackground(int id, bool loop = true);
    void PlayBackground(const std::string& file, bool loop = true);
    void PreloadEffect(const std::vector<int>& ids);

    void SetPlayEffectAudion(bool on);
    void SetPlayBackgroundAudio(bool on);
    void SetAllSound(bool on);
    bool IsPlayEffectAudio() const { return m_effectsOn; }
    bool IsPlayBackgroundAudio() const { return m_musicOn; }
    bool IsSoundPlay() const { return m_effectsOn && m_musicOn; }

    void StopBackground() { Audio::singleton().stopMusic(); }
    void StopAllBackgroundAudio() { Audio::singleton().stopMusic(); }
    void StopAllEffectAudio() { Audio::singleton().stopAllEffects(); }
    void StopEffect(Handle handle) { Audio::singleton().stopEffect(handle); }
    void unloadAllAudio() { Audio::singleton().end(); }
    void PauseAll();
    void ResumeAll();
    void PauseEffect() { Audio::singleton().pauseAllEffects(); }
    void ResumeEffect();

    const AudioInfo* _getAudioInfo(int id) const;

private:
    std::string chooseFile(const AudioInfo& info) const;
    std::map<uint16_t, AudioInfo> m_sounds;
    std::string m_path; // before every name
    std::map<uint16_t, int64_t> m_lastPlayedMs;
    bool m_effectsOn = true, m_musicOn = true;
    uint16_t m_music = 0;    // the id asked for last, played or not
    size_t m_musicIndex = 0; // of its file
};
