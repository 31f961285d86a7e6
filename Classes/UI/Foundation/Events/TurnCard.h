#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A card that lies face down until it is turned. Its layout holds "m_pPanelCard" with "m_pImageBack" and "m_pPanelFace".
class TurnCard : public IBaseUIComponent {
public:
    explicit TurnCard(const char* layout) : IBaseUIComponent(layout) {}
    void lie(bool isUp); // at once
    void turn(bool isUp, std::function<void()> done = {});
    bool isUp() const { return m_isUp; }

private:
    bool m_isUp = false;
};
