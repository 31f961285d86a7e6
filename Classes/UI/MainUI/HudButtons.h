#pragma once
#include "Engine/Core/Geometry.h"
#include "UI/Foundation/Controls.h"

// A button of the HUD that comes and goes, and what a tap on it does. The feature that knows it adds the row beside its
// screens; the HUD asks once a second:
//   static const HudButton s_fire("m_pImgFire", [] { return wall().getFireLeftTime() > 0; },
//       [] { ScreenClasses::openOrTell("CCityDurableUI"); });
struct HudButton {
    using Condition = bool (*)();
    using Tap = void (*)();
    HudButton(const char* button, Condition isShown, Tap tap);
};

// How much waits behind a button. The number's parent is the badge; it hides for 0, and is a plain dot for `kDot`.
//   static const HudBadge s_mails("m_pTextCircle_0", [] { return mails().getUnreadCount(); });
struct HudBadge {
    static constexpr int kDot = -1; // something waits, no matter how much
    using Count = int (*)();
    HudBadge(const char* number, Count count);
};

// An effect that draws the eye to a button. It moves when it comes, and a little after each touch.
//   static const HudSign s_attacked("m_pNodeEffectAlarm", [] { return league().isBeAttack() ? 1088 : 0; });
struct HudSign {
    using Effect = int (*)(); // the one that has a reason now; 0: none
    HudSign(const char* place, Effect effect);
};

// The picture and the title of a button whose event has several looks. An empty one leaves the layout's.
struct HudLook {
    struct Look {
        std::string picture, titleId;
        std::string title = {}; // in place of an id
        bool operator==(const Look&) const = default;
    };
    HudLook(const char* picture, const char* title, Look (*look)());
};

// All of them, in one HUD. Columns and rows stay without gaps.
class HudButtons {
public:
    explicit HudButtons(Controls& ui);
    void update();
    // The middles of so many buttons, from the bottom up in columns of this height; the next column stands beside it.
    static std::vector<Vec2> placesInColumn(size_t count, float height);

private:
    void bind();
    void pack();
    void updateSigns();
    Controls& m_ui;
    std::vector<int> m_counts; // as the badges show them
    std::vector<int> m_shown;  // buttons; -1: not asked yet
    std::vector<int> m_signs;  // the effects there
    std::vector<HudLook::Look> m_looks;
    bool m_isNoticed = false; // a notice runs over the screen: the row makes way for it
};
