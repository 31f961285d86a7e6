#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Foundation/Controls.h"

void adornPageArrow(Node* place); // outwards, whichever way one reads

// The arrows beside pages: they turn them, and show only where there are more.
class PageArrows {
public:
    explicit PageArrows(Controls& ui);
    void update();

private:
    PageView* pages() const { return m_ui.find(Name<PageView>{"PageView_1"}); }
    void turn(int by);
    Controls& m_ui;
};
