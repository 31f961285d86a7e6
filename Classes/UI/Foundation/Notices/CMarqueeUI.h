#pragma once
#include "Logic/CMarqueeManager.h"
#include "UI/Foundation/IUniqueDialog.h"

#include <deque>

// The line near the upper edge through which notices run, one after the other. It exists only while there is one.
class CMarqueeUI final : public UniqueDialog<CMarqueeUI, SNotice> {
public:
    CMarqueeUI();
    void bindController() override;
    void initControls() override;
    void initData(const SNotice& notice) override { pushNotice(notice); }
    void onClose() override { m_waiting.clear(); }
    void pushNotice(const SNotice& notice); // the game's own run before what players shout

private:
    void play();
    void playAnimation(Text& contents, bool isForeign); // written in the other direction
    void onCloseClick();
    std::deque<SNotice> m_waiting;
    bool m_isPlaying = false;
};
