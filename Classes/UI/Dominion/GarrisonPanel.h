#pragma once
#include "Logic/League/GarrisonManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/League/LeagueDominionInfoUI.h"
#include "UI/League/War/LeagueWarRallyListLogic.h"
#include "UI/Map/MapWays.h"

// What the screens of a dominion's and of a league building's defenders share: who is there, and how the player joins
// them, leaves, or sends others home.
class GarrisonPanel final : Listening {
public:
    struct Place {
        GarrisonKey garrison;
        int marchKind = 0;
        uint64_t target = 0; // of a march there
        MapPlace at;
        int heroMax = 0; // 0: the server says how many
    };
    explicit GarrisonPanel(IUniqueDialog& screen);
    ~GarrisonPanel();
    void bindController();
    void show(const Place& place); // and asks who is there
    std::function<void(LeagueDominionInfoCell& cell, const Garrison& garrison)> showPlace;

private:
    const Garrison& garrison() const;
    int heroMax() const { return m_place.heroMax ? m_place.heroMax : garrison().heroMax; }
    void refresh();
    void onBtnDefender();
    void onComfirmDefender();
    void onBtnCancel();
    void goThere(); // to see it on the map
    void remove(const LeagueBattleArmy& army);
    IUniqueDialog& m_screen;
    Controls& ui;
    Place m_place;
    std::shared_ptr<int> m_alive = std::make_shared<int>(); // a question may outlive the screen
    Ref<LeagueDominionInfoCell> m_infoCell;
    LeagueWarRallyListLogic m_list{ui, "m_pListViewAll"};
};
