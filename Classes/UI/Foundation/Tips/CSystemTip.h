#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/FilledText.h"

struct SysTipInfo {
    FilledText text;
    FilledText title = {};
    std::string icon = {};
    bool richText = false; // the text has markup
    int priority = 0;      // below that of the banner shown: it is not
};

// A banner that needs no answer: it closes by itself, and touches go through it. The next one takes its place. Managers
// use `showTip`, screens CSystemTip::showTid("hero_no_home").
class CSystemTip final : public UniqueDialog<CSystemTip, SysTipInfo> {
public:
    CSystemTip()
        : UniqueDialog({.layout = "ui/march.csb", .level = 40, .touchTransparent = true, .fullScreen = false})
    {
    }
    template <class... A>
    static void showTid(const std::string& id, const A&... values)
    {
        showInfo({.text = FilledText(id, {TextValue(values)...})});
    }
    static void showInfo(const SysTipInfo& tip) { showUniqueDialog<CSystemTip>(tip); }

    void setDelayCloseTime(float seconds); // 0: the usual
    void updatePanelPosition(Vec2 place);
    void initControls() override;
    void initData(const SysTipInfo& tip) override;

private:
    void updateUI(const SysTipInfo& tip);
    float m_delaySec = 2;
    std::optional<int> m_priority; // of the banner shown
    Size m_panelSize;
};
