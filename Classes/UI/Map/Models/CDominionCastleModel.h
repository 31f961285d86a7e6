#pragma once
#include "Base/SSTimer.h"
#include "UI/Map/Models/MapBaseModel.h"

// A dominion: the castle that leagues fight over, with its owner, its shield and the time of the fight. The king's city
// shows the kingdom and its king; cannons load and fire.
class CDominionCastleModel final : public MapBaseModel {
public:
    CDominionCastleModel() : MapBaseModel("scene/map_select_grid_3.csb") {}
    void bindController() override;
    void show(const MapObject& object) override;
    void updateConnonProgress(bool isLoading, float share);
    void connonFire();

private:
    void refreshDominion();
    bool isOfStory() const; // a scene of the tutorial has put it up, under a name of its own
    void showDominionName(const std::string& more = {});
    void showTimes(int kind);
    void showHolyPlace(int64_t closedSec); // 0: it is open
    void showKing();
    void showDefenders(int heroes);
    void showCapture();
    SDominionSynInfoBase m_dominion;
    DelayCallerPtr m_safe;     // until its shield ends
    uint32_t m_celebrated = 0; // when it was taken: once for each time
};

std::string leagueOf(const SDominionSynInfoBase& dominion); // its short name; the computer may play it
