#pragma once
#include "Engine/Widgets/ListView.h"

// Makes a part of a window higher, or lower, and the window with it, around its middle.
void growInWindow(Node& part, float more);

// A list in a window that is only as high as what it shows: with few items the window shrinks around its middle. It
// never outgrows its first height or the screen, and keeps it while it is empty; hidden it takes no room.
class FittingList final : public ListView {
public:
    void layOut() override;

private:
    void fitWindow();
    Ref<Node> createCloneInstance() const override;
    float m_fullHeight = 0;
};
