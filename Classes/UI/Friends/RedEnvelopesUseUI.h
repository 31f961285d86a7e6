#pragma once
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

// A new red envelope: how much gold, for how many, where, and with which words.
class RedEnvelopesUseUI final : public UniqueDialog<RedEnvelopesUseUI> {
public:
    RedEnvelopesUseUI();
    void bindController() override;
    void initControls() override;

private:
    static constexpr int kKingdom = 1, kLeague = 2;
    SRedEnvelope makeEnvelope();
    void updateGold();
    void refreshGoldUI();
    void switchToChannel(int channel);
    void showLeft();
    void send();
    int m_channel = kLeague;
    AmountChooser m_gold, m_count;
};
