/*
 * Builds the rows for music, sound effects, particles and the time zone. A switch applies its
 * change at once and saves it, while the time zone is first asked about and then requested. When
 * the request succeeds, a message locks the time zone button; on opening, the lock state comes
 * from the family's data manager.
 */
#include "UI/Setting/GameSettingUI.h"

#include "App/AudioManager.h"
#include "App/CSystemEnvironment.h"
#include "Base/DateTime.h"
#include "Logic/Question.h"
#include "Logic/Tip.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Setting/SwitchCell.h"

void GameSettingTimeCell::show(
    const std::string& textId, const std::string& buttonTextId, std::function<void()> clicked)
{
    ui.text("m_pTextPush", own, tr(textId));
    ui.text("m_pTextBtn", own, tr(buttonTextId));
    ui.click("m_pSwitchBtn", std::move(clicked));
}

void GameSettingUI::bindController()
{
    ui.localise("m_pTextTitle"); // its style stays
    ui.plain("m_pTextTitle", tr("setting_info_btn_16"));
    listen(WifeDataManager::singleton().offsetTimeSet, [this] {
        showTip({.textId = "time_setting_success"});
        updateTimeZone(false); // for a day
    });
}

static void playMusic(bool on)
{
    auto& audio = AudioManager::singleton();
    audio.SetPlayBackgroundAudio(on);
    CSystemEnvironment::singleton().saveLacolFile();
    // Unloading is tied to switching off; switching on just sets the flag and saves.
    if (!on) audio.unloadAllAudio();
}

static void playSounds(bool on)
{
    AudioManager::singleton().SetPlayEffectAudion(on);
    CSystemEnvironment::singleton().saveLacolFile();
}

static void showParticles(bool on)
{
    CSystemEnvironment::singleton().switchParticleSyetem(on);
    CSystemEnvironment::singleton().saveLacolFile();
}

void GameSettingUI::initControls()
{
    const auto& audio = AudioManager::singleton();
    // Without this, a second run would add the rows twice.
    m_rows.clear();
    m_rows.add<SwitchCell>("setting_info_setting_music", audio.IsPlayBackgroundAudio(), playMusic);
    m_rows.add<SwitchCell>("setting_info_setting_sound_effects", audio.IsPlayEffectAudio(), playSounds);
    m_rows.add<SwitchCell>(
        "setting_info_setting_quality", CSystemEnvironment::singleton().isOpenParticleSyetem(),
        showParticles);
    m_rows.add<GameSettingTimeCell>(
        "setting_time_tongbu", "setting_time_tongbu_click", [this] { askForTimeZone(); });
    updateTimeZone(!WifeDataManager::singleton().getPlayGameLock());
}

// The list mixes two kinds of rows; the cast picks out the time zone row and leaves the switches
// alone.
void GameSettingUI::updateTimeZone(bool mayChange)
{
    if (const ListView* list = m_rows.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<GameSettingTimeCell*>(item)) cell->setButtonEnable(mayChange);
}

int64_t secondsUntilNewSchedule(int64_t serverTime, int hoursEast)
{
    constexpr int kBegin = 8 * kHourSec;
    // The remainder is taken twice because it can be negative west of Greenwich: time 0 at -5
    // hours gives -18000, which becomes 68400, or 19:00 of the day before.
    const int64_t timeOfDay = ((serverTime + hoursEast * kHourSec) % kDaySec + kDaySec) % kDaySec;
    // At 07:00 the wait is 25 hours, at 09:00 it is 47, and at exactly 08:00 it is 48. It is thus
    // longer than one day and at most two.
    return kBegin + (timeOfDay < kBegin ? kDaySec : 2 * kDaySec) - timeOfDay;
}

void GameSettingUI::askForTimeZone()
{
    // Read once, so that the wait shown and the offset requested on confirming belong to the same
    // time zone.
    const int8_t hours = WifeDataManager::deviceHoursEast();
    const int64_t wait = secondsUntilNewSchedule(SSTimer::getServerTime(), hours);
    askPlayer({
        .textId = "setting_time_tongbu_warning",
        .values = {FormatTimeString(wait, 4)},
        .buttonTextId = "setting_time_tongbu_ok",
        .answered =
            [hours](int event) {
                if (event == Questions::kConfirmed) WifeDataManager::singleton().requestWifeOffsetTime(hours);
            },
    });
}
