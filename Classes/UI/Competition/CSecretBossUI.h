#pragma once
#include "Base/NumberValue.h"
#include "Config/Xml/SecretBoss.h"
#include "UI/Competition/SecretBossScene.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"

class IEffect;

// The game in the ruins: things are thrown at a boss for stakes, he drops something, and now and then somebody wins
// the jackpot.
class CSecretBossUI final : public UniqueDialog<CSecretBossUI> {
public:
    CSecretBossUI() : UniqueDialog({.layout = "ui/secret_boss.csb", .level = 5, .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void onClose() override;
    void onKeyBackImplement() override;

private:
    void refresh();
    void awaitUnknown();
    void changeMode(int mode);
    void showBoss();
    void tellArrival();
    void showFlight(int boss);
    IEffect* playOverAll(int effects, const Secret_bossXml::Cell& boss, const char* text);
    void showJackpot();
    void growJackpot();
    void showWinners();
    void onTouchAttack();
    void throwNow();
    void showGains(const std::vector<NumberValue>& gains);
    void showHelp(bool on);
    SecretBossScene m_scene{ui};
    std::vector<NumberValue> m_gains; // the newest first
    int64_t m_jackpot = 0;            // as it is shown
    bool m_asks = true;               // before the first stake
    bool m_hasMet = false;            // a boss in this mode: the next one is new
    bool m_isFleeing = false;         // a boss: the next one waits
    const Secret_bossXml::Cell* m_inScene = nullptr;
    Tabs m_tabs{
        ui,
        {{"m_pNormalAttack", "m_pTextNormal", "m_pImageBtn_1", ""},
         {"m_pFullAttack", "m_pTextFull", "m_pImageBtn_2", ""}},
        [this](int mode) { changeMode(mode); }};
};
