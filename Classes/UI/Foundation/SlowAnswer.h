#pragma once
#include "Engine/Widgets/Widget.h"

#include <optional>
#include <string>

bool isSlowAnswerDue();                  // to what he has tapped last, on a slow line: it may open a page
std::string wordsIn(const Node& window); // all that it says, but for numbers: those go on by themselves

// A tap that sends something and shows nothing yet: if the answer is slow, a spinner turns where the button was until the
// server has said all that it has to say of it. Where the tap has closed the window, something else lies in that place,
// and the spinner turns in the middle; who leaves the button himself sees none. Made before the tap does its work.
class SlowAnswer {
public:
    explicit SlowAnswer(Widget& tapped);
    void await() const;

private:
    bool isShownOtherwise() const; // by what has opened since, a tip, too, or by a wait of its own
    // With what its window was about: he may have turned to another one.
    void show(
        unsigned spoken, int foremost, const std::optional<std::string>& subject,
        int64_t echoMs) const; // 0: not asked for yet

    Ref<Widget> m_tapped;
    Vec2 m_at;
    int m_foremost;
    size_t m_waiting;
    bool m_hasTip;
};
