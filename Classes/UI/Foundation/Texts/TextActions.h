#pragma once
#include "Engine/Scene/Actions.h"

#include <cstdint>
#include <string>
#include <vector>

// Actions that rewrite the text of whatever runs them: a label, a button's title, a rich text. They show their first
// value at once and go on through a pause of the game. Screens mostly write `ui.countdown`.

// A time that moves by one second a second. `parts`: how many of days, hours, minutes and seconds it shows. The format
// may have {1}, {2}, ... for the values; the time stands behind them.
struct CTimeTextCounterAction {
    static act::Interval create(
        int64_t fromSec, int64_t toSec, unsigned parts, const std::string& format = {},
        const std::vector<std::string>& values = {});
};
using CTimeRichTextCounterAction = CTimeTextCounterAction; // the format may hold markup
// The same, and nothing once it is over.
struct CTimeCounterAction {
    static act::Interval create(
        int64_t fromSec, int64_t toSec, unsigned parts, const std::string& format = {});
};

// A number that runs to another one: 1,234,567.
struct CountStringTo {
    static act::Interval create(float seconds, int64_t from, int64_t to);
};
struct CBMTextCounterAction {
    static act::Interval create(int64_t from, int64_t to, float seconds)
    {
        return CountStringTo::create(seconds, from, to);
    }
};
struct UIChangeValueTo { // without separators: 10%
    static act::Interval create(float seconds, int from, int to, const std::string& suffix = {});
};

// Any text, by the seconds since it began.
struct CCustomTextAction {
    static act::Interval create(float seconds, std::function<std::string(float elapsedSec)> text);
};
