#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Points at one control: all else is shaded, a finger shows where to tap, somebody says why. It lies over all screens
// while a tutorial or guide runs, and follows the control wherever that moves. It never keeps the player from anything
// while it has no control to show, and goes when no step asks for it any more.
class CTutorialUI final : public UniqueDialog<CTutorialUI> {
public:
    CTutorialUI() : UniqueDialog(overlay("ui/tutorial.csb", 30)) {}
    void bindController() override;
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

    struct Focus {
        const void* owner = nullptr; // the step that asks
        Ref<Widget> control;
        bool insists = false;                  // taps elsewhere are taken away
        std::string hintId = {}, speaker = {}; // who says it: a picture
    };
    void point(const Focus& focus);
    void clear() { point({}); }
    const Focus& getFocus() const { return m_focus; }
    bool wasUsed(const void* owner) const { return m_isUsed && m_focus.owner == owner; } // it was tapped
    // A finger is on it. What goes at the first touch, as a harvest, has been tapped, too.
    bool isHeld(const void* owner) const { return m_isHeld && m_focus.owner == owner; }

private:
    bool takes(const Touch& touch);
    void onFocusTouched(const Touch& touch);
    void follow();
    void place(const Rect& hole);
    void remind();
    Focus m_focus;
    Rect m_hole;
    Ref<TouchListener> m_touches;
    bool m_isUsed = false, m_isHeld = false;
    int64_t m_pointsSinceMs = 0, m_usedMs = 0;
    int m_unasked = 0; // half seconds
};

void bindSkipButton(Controls& ui); // "m_pBtnNext" ends the tutorial, or its whole group after a question
