/*
 * Turns sound ids into files and hands them to Audio. Init has to run first, as it fills the table
 * that the id overloads search; the overloads that take a file bypass it. An id may have several
 * files, of which one is drawn at random. The two switches are checked before anything is played,
 * and m_music remembers the music asked for while it is off.
 */
#include "App/AudioManager.h"

#include "Base/LookUp.h"
#include "Base/SSTimer.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Random.h"

bool AudioManager::Init()
{
    const table::XmlFile xml("resource/sound/sound.xml");
    if (!xml) return false;
    m_path = table::text(xml.root(), "Path");
    for (const auto* element : table::children(xml.root())) {
        AudioInfo info{
            .id = uint16_t(table::number(element, "Id")),
            .timeGapMs = uint16_t(table::number(element, "TimeGap")),
            .loop = table::number(element, "Loop") > 0,
            .names = table::split(table::text(element, "Name"), ';')};
        // If an Id occurs twice, the first row stays, because try_emplace doesn't overwrite.
        m_sounds.try_emplace(info.id, std::move(info));
    }
    Audio::singleton().setEffectsVolume(0.7f);
    return true;
}

const AudioInfo* AudioManager::_getAudioInfo(int id) const
{
    return lookUp(m_sounds, uint16_t(id));
}

std::string AudioManager::chooseFile(const AudioInfo& info) const
{
    // The list must not be empty, which the callers check before they come here.
    return m_path + info.names[size_t(randomInt(0, int(info.names.size()) - 1))];
}

AudioManager::Handle AudioManager::PlayEffect(int id, bool loop, float pitch)
{
    const auto* info = _getAudioInfo(id);
    if (!m_effectsOn || !info) return kNotPlayed;
    // With a gap of 200 and the last play at 1000, a call at 1150 is refused and one at 1200
    // plays. A refused call doesn't move the stored time, so steady calls still sound once per
    // gap.
    if (info->timeGapMs) {
        const int64_t nowMs = wallClockMs();
        const auto* lastMs = lookUp(m_lastPlayedMs, info->id);
        // A clock that was set back never silences a sound.
        if (lastMs && nowMs >= *lastMs && nowMs - *lastMs < info->timeGapMs) return kTooSoon;
        m_lastPlayedMs[info->id] = nowMs;
    }
    if (info->names.empty()) return kNotPlayed;
    return PlayEffect(chooseFile(*info), loop || info->loop, pitch);
}

AudioManager::Handle AudioManager::PlayEffect(const std::string& file, bool loop, float pitch)
{
    if (!m_effectsOn) return kNotPlayed;
    return Audio::singleton().playEffect(file, {.loop = loop, .pitch = pitch});
}

void AudioManager::PlayBackground(int id, bool loop)
{
    StopAllBackgroundAudio();
    // Remembered before the checks below, so that SetPlayBackgroundAudio can start this music
    // later.
    m_music = uint16_t(id);
    const auto* info = _getAudioInfo(id);
    if (!m_musicOn || !info || info->names.empty()) return;
    size_t index = 0;
    const size_t count = info->names.size();
    if (count > 1) {
        index = size_t(randomInt(0, int(count) - 1));
        // Avoids the same position twice in a row: of three files, a second draw of 2 becomes 0.
        if (index == m_musicIndex) index = (index + 1) % count;
        m_musicIndex = index;
    }
    Audio::singleton().playMusic(m_path + info->names[index], loop);
}

void AudioManager::PlayBackground(const std::string& file, bool loop)
{
    // m_music stays as it is, so switching music on later starts the last id and not this file.
    if (m_musicOn) Audio::singleton().playMusic(file, loop);
}

void AudioManager::PreloadEffect(const std::vector<int>& ids)
{
    for (int id : ids) {
        const auto* info = _getAudioInfo(id);
        if (info && !info->names.empty()) Audio::singleton().preloadEffect(chooseFile(*info));
    }
}

void AudioManager::SetPlayEffectAudion(bool on)
{
    m_effectsOn = on;
    if (!on) StopAllEffectAudio();
}

void AudioManager::SetPlayBackgroundAudio(bool on)
{
    m_musicOn = on;
    // 0 means that no id has been asked for yet.
    if (!m_music) return;
    if (on)
        PlayBackground(m_music, true);
    else
        StopBackground();
}

void AudioManager::SetAllSound(bool on)
{
    SetPlayBackgroundAudio(on);
    SetPlayEffectAudion(on);
    if (!on) unloadAllAudio();
}

void AudioManager::PauseAll()
{
    PauseEffect();
    Audio::singleton().pauseMusic();
}

void AudioManager::ResumeAll()
{
    ResumeEffect();
    // What is switched off stays silent after a pause, too.
    if (m_musicOn) Audio::singleton().resumeMusic();
}

void AudioManager::ResumeEffect()
{
    if (m_effectsOn) Audio::singleton().resumeAllEffects();
}
