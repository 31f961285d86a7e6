#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class GameSettingTimeCell final : public IBaseUIComponent {
public:
    GameSettingTimeCell() : IBaseUIComponent("ui/message_notification_cell_2.csb") {}
    void show(const std::string& textId, const std::string& buttonTextId, std::function<void()> clicked);
    void setButtonEnable(bool enabled) { ui.allow("m_pSwitchBtn", enabled); }
};

// Music, sound and effects, and by which time zone the day of the player's family runs.
class GameSettingUI final : public UniqueDialog<GameSettingUI> {
public:
    GameSettingUI() : UniqueDialog({.layout = "ui/message_notification.csb", .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;

private:
    void askForTimeZone();
    void updateTimeZone(bool mayChange);
    List m_rows{ui, "m_pListViewAll"};
};

// The wait until their day begins by the new time zone: the second next eight o'clock there, in seconds.
int64_t secondsUntilNewSchedule(int64_t serverTime, int hoursEast);
