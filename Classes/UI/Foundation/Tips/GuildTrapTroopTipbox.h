#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A small banner in the middle of a node: how a fight went, or what became of a caravan. It plays once and is gone.
class GuildTrapTroopTipbox final : public IBaseUIComponent {
public:
    enum ETipType {
        PlunderWon = 1,
        PlunderLost,
        DefenceWon,
        CaravanCame,
        CaravanSafe,
        CaravanLost,
        Won, // without a line of text
        Lost
    };
    static Ref<GuildTrapTroopTipbox> create(ETipType type, Node& parent);
    explicit GuildTrapTroopTipbox(ETipType type) : IBaseUIComponent("ui/tradeTipUi.csb"), m_type(type) {}
    void bindController() override;
    void play(std::function<void()> finished = {}, float delaySec = 0);

private:
    void start();
    const ETipType m_type;
    Ref<IBaseUIComponent> m_effect;
    std::function<void()> m_finished;
};
