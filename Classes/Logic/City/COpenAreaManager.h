#pragma once
#include "Logic/Manager.h"

struct CMSG_BUILDING_BASE_INF;
struct CMSG_OPEN_AREA_RETURN;
struct openArea;

// How much of the city is open: areas 1 to this number.
class COpenAreaManager final : public Manager<COpenAreaManager> {
public:
    Signal<> areasChanged;
    Signal<int> areaOpened; // this one, by the player, a moment ago

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void sendOpenAreaOpen(int area) const;
    void sendGoldOpenArea(int area) const;

    int getOpenCount() const { return m_state.openCount; } // -1: the server has not told it
    bool isAreaOpened(int area) const { return area <= m_state.openCount; }
    bool isPositionOpened(int position) const; // also what lies in no area
    const openArea* getCurrentOpenConfig() const;
    int getBuildMaxNum(int kind) const; // so many of the kind may stand; 0: nothing is said of it

private:
    void onMsgSynBaseInfo(const CMSG_BUILDING_BASE_INF& m);
    void onMsgSynAreaOpend(const CMSG_OPEN_AREA_RETURN& m);
    struct State {
        int openCount = -1;
    } m_state;
};
