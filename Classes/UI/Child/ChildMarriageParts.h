#pragma once
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/Controls.h"

// What the screens of a marriage share.

// A grown-up child, the player's or another's, as he shows it.
struct SBetrothed {
    int head = 0, officeLevel = 0;
    std::string name, parent; // the parent with his league
    const Posterity_avatarXml::Cell* looks() const;
    std::string title() const;
};
SBetrothed ownChild(const ClientChildInfo& child);
SBetrothed partnerOf(const ClientChildInfo& child);
SBetrothed proposedChild(const MarryRequestInfo& proposal);

// Of a couple: "m_pTxtLeftChildName" and its like, with his picture.
enum class Side { Left, Right };
void showBetrothed(Controls& ui, Side side, const SBetrothed& who);
// The layout "child_marriage_cost": what a marriage of that title costs, and what the player has. False: he lacks some.
bool showMarriageCost(Controls& ui, int officeLevel, int head);
// Whether to spend it.
struct SMarriageQuestion {
    uint64_t child = 0; // the player's
    bool isAcceptance = false;
    std::function<void()> agreed = {};
};
