/*
 * Lists a switch for each configured kind of notification and reports changes to NotifyMessage.
 * After the rows are built the system permission is asked for, and the answer comes back as a
 * message that enables or disables them.
 */
#include "UI/Setting/NotifySettingUI.h"

#include "App/AuthManager.h"
#include "Config/Mail.h"
#include "Logic/NotifyMessage.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Setting/SwitchCell.h"

void NotifySettingUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen<int>(
        "MSG_POST_NOTIFICATIONS_PERMISSION", [this](int answer) { postNotificationsPermission(answer); });
}

void NotifySettingUI::initControls()
{
    for (const auto& [type, push] : NotifyConfig::singleton().rows)
        m_kinds.add<SwitchCell>(push.Txt, NotifyMessage::singleton().isOn(type), [type = type](bool on) {
            NotifyMessage::singleton().onFlagChanged(type, on);
        });
    // Scheduled rather than called here, so the rows exist by the time an answer reaches them.
    scheduleOnce("permission", [](float) { AuthManager::singleton().showPostNotificationsPermission(); });
}

void NotifySettingUI::postNotificationsPermission(int answer)
{
    // Anything but 1 counts as refused.
    const bool isGranted = answer == 1;
    if (!isGranted) CSystemTip::showTid("notifications_refused");
    if (const ListView* list = m_kinds.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<SwitchCell*>(item)) cell->setClickEnable(isGranted);
}
