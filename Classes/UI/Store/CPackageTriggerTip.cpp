#include "UI/Store/CPackageTriggerTip.h"

#include "Engine/Scene/Actions.h"
#include "UI/MainUI/HudCalls.h"

void CPackageTriggerTip::initData(const PackageTriggerTip& tip)
{
    constexpr float kReadSec = 3;
    ui.localise("m_pTextContent");
    ui.image("m_pImgIcon", tip.icon);
    ui.plain("m_pTextTitle", tip.title);
    stopAllActions();
    runAction(act::sequence(act::delay(kReadSec), act::call([this] {
                                flyToMainUI();
                                closeDirectly();
                            })));
}

void CPackageTriggerTip::flyToMainUI()
{
    static constexpr Name<> kIcon{"m_pImgIcon"};
    if (const Node* icon = ui.find(kIcon)) HudCalls::flyNewPack(data.icon, *icon);
}
