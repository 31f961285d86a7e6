#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/IBaseUIComponent.h"

// One march of the player, or troops that stay somewhere, with their time and a button: faster, or home.
class CMapTimeProgressInfo final : public CellTemplate {
public:
    struct Row {
        enum What { March, Gathering, Camp, Rally } what = March;
        int64_t id = 0;                     // of a march or a rally
        int queue = 0, kind = 0, state = 0; // state: its colour in the table of marches
        Vec2 tile;
        std::string title, below = {}; // below: in place of a time
        std::string icon = {};
        RunningJob job = {}; // none: they stay
        bool isOwnRally = false;
        int server = 0; // 0: where his castle stands
        bool isChosen = false;
    };
    static std::vector<Row> getAll(); // each queue once, in their order
    CMapTimeProgressInfo() : CellTemplate("ui/collecttime.csb") {}
    void show(const Row& row);              // again each second
    static void goTo(const Row& row);       // to where they are, and opens their menu
    static void askForTime(const Row& row); // that their work at a building of a league takes
    static std::string getActionIcon(const Row& row);
    static void act(const Row& row, float height = 0); // faster, or home; height: of the row in the window

private:
    void showTime(const Row& row);
};
