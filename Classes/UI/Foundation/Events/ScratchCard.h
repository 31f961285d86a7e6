#pragma once
#include "UI/Foundation/Controls.h"

// A cover that a finger rubs off a panel. When enough of it is gone, the rest goes by itself.
class ScratchCard {
public:
    ScratchCard(Controls& ui, Name<Widget> panel, std::function<void()> opened)
        : m_ui(ui),
          m_panel(panel),
          m_opened(std::move(opened))
    {
    }
    void show(bool isCovered);

private:
    void rub(Vec2 from, Vec2 to); // in the panel
    void clear();
    Controls& m_ui;
    Name<Widget> m_panel;
    std::function<void()> m_opened;
    std::vector<Ref<Node>> m_pieces;
    size_t m_all = 0;
    Ref<TouchListener> m_strokes;
    std::optional<Vec2> m_finger;
};
