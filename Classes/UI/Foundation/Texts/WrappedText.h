#pragma once
#include "UI/Foundation/Controls.h"

class BBRichText;

// Texts that take the room they need. Markup shows as what it means.

void showText(Text& label, const TextInfo& info); // in the box that the label has
// Wrapped at the label's width; the label becomes as high as the text, and that is returned.
float showWrapped(Text& label, const TextInfo& info);
// The same in place of all that the panel holds.
BBRichText& showTextIn(Layout& panel, const TextInfo& info);

// A panel around a list: as high as its items need, up to the given height. From there on the list scrolls, with an arrow
// at its lower end.
class GrowingPanel {
public:
    GrowingPanel(Controls& ui, Name<Layout> panel, Name<ListView> list);
    GrowingPanel(const GrowingPanel&) = delete;
    void fit(float mostHeight = 0); // 0: as high as a window may be

private:
    Controls& m_ui;
    Name<Layout> m_panel;
    Name<ListView> m_list;
    Size m_size; // as the layout has it
};
