#pragma once
#include "UI/Dominion/DominionInfomationShareUI.h"

// Asks with whom to share a place of the map. `line` is what such a line of the chat carries; see ChatFunction.h.
inline void sharePlace(const std::string& line, std::set<MyEnumShareType> hidden = {})
{
    if (line.empty()) return;
    showUniqueDialog<DominionInfomationShareUI>(
        {.hiddenKinds = std::move(hidden), .share = [line](const SShareTarget&) { return line; }});
}
