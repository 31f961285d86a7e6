#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

struct OtherLord;

// What the pages of the player's own lord and of another's share.

void fitStage(Controls& ui); // on a low screen the lord and his equipment give way
void showLordExp(Controls& ui, int64_t level, int64_t exp);
void showTitle(Controls& ui, int title);               // of his achievements; 0: none
void showOffice(Controls& ui, int dominion, int post); // or that he has none
std::string signedCount(int64_t change);               // "+99"
enum class Percent { Plain, Signed };
std::string percentText(int32_t hundredths, Percent form); // 250: "+2.5%"

// The buttons below a lord. While one of them is missing, the others share its room.
class BottomBar {
public:
    BottomBar(Controls& ui, int optional); // which, counted from 1
    BottomBar(const BottomBar&) = delete;
    void show(bool all);

private:
    Controls& m_ui;
    const int m_optional;
    std::vector<Vec2> m_places; // with all of them
};

// What is told of another lord's deeds.
class COtherRoleAttrCell final : public IBaseUIComponent {
public:
    COtherRoleAttrCell() : IBaseUIComponent("ui/roles_system_3.csb") {}
    void show(const OtherLord& lord);
};

// What the player can ask of another: into his league, or out of it.
void inviteToLeague(uint64_t playerId, const std::string& name);
void writeTo(const OtherLord& lord);
