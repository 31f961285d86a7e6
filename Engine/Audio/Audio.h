#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <memory>
#include <string>

// One track of music and many effects. Without a sound device every call succeeds silently.
class Audio final : public Single<Audio> {
public:
    Audio();
    ~Audio();

    using Effect = uint32_t; // never 0 or 0xFFFFFFFF: callers take both for "not played"
    struct Sound {
        bool loop = false;
        float pitch = 1, pan = 0, gain = 1; // pan: -1 left to 1 right
    };
    Effect playEffect(const std::string& file, const Sound& sound);
    Effect playEffect(const std::string& file) { return playEffect(file, Sound{}); }
    void stopEffect(Effect effect);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    void preloadEffect(const std::string& file);
    void setEffectsVolume(float volume); // 0 to 1

    void playMusic(const std::string& file, bool loop);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    bool isMusicPlaying() const;
    void setMusicVolume(float volume);

    void end(); // releases everything; the next sound starts it again

private:
    struct Device; // null: not started yet, or ended
    Device& started();
    std::unique_ptr<Device> m_device;
    float m_effectsVolume = 0.7f, m_musicVolume = 1;
    Effect m_last = 0;
};
