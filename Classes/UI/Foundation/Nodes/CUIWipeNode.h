#pragma once
#include "Engine/Widgets/Widget.h"

// An unseen area that acts when a finger passes over it: one swipe collects from many buildings. A tap on a single one
// of a resource building raises COLLECT_SAME_TYPE_RES with the building's kind (an int).
class CUIWipeNode final : public Widget {
public:
    CUIWipeNode(std::function<void()> wiped, Size size, int buildingKind);
    ~CUIWipeNode() override;
    // as large as its host
    static Ref<CUIWipeNode> create(std::function<void()> wiped, Node& host, int buildingKind);
    static void listenTouchOn(Node* node); // where all swipes are heard, in place of the node before
    void setWipeEvent(std::function<void()> wiped) { m_wiped = std::move(wiped); }
    void setBuildType(int kind) { m_kind = kind; }
    bool fireWipe(const Touch& touch); // false: the touch is elsewhere
    bool fireWipeSecond(const Touch& touch);

private:
    static bool wipeNext(const Touch& touch);
    std::function<void()> m_wiped;
    int m_kind;
    Rect m_wipedArea; // in the world
};
