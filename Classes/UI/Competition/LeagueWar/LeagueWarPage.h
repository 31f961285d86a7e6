#pragma once
#include "Logic/Activity/Wars/LeagueWar.h"
#include "UI/Foundation/IUniqueDialog.h"

// What the main pages of both wars of the leagues have in common: the stage with its clock and its panel, signing up, the
// way to the battle map and home, and the screens behind the buttons.
class LeagueWarPage : Listening {
public:
    LeagueWarPage(IUniqueDialog& screen, LeagueWar::Kind kind) : m_screen(screen), ui(screen.ui), m_kind(kind)
    {
    }
    void bind(std::function<void()> refreshed = {}); // the page's own part follows each time
    void open();                                     // asks for the player's standing
    void refresh();
    void jumpToSpecPage(int page) const; // 1: points, 2: rewards, 3: the best

private:
    LeagueWar& war() const;
    void showSignUp();
    void showBattle();
    void enter();
    void leave();
    IUniqueDialog& m_screen;
    Controls& ui;
    const LeagueWar::Kind m_kind;
    std::function<void()> m_refreshed;
};
