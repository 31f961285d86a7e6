#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Which notifications the device shows while the game is closed. Without the app's permission none can be switched.
class NotifySettingUI final : public UniqueDialog<NotifySettingUI> {
public:
    NotifySettingUI() : UniqueDialog({.layout = "ui/message_notification.csb", .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;

private:
    void postNotificationsPermission(int answer);
    List m_kinds{ui, "m_pListViewAll"};
};
