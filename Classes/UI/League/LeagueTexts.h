#pragma once
#include "Base/NumberValue.h"
#include "Logic/Stands.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Map/MarchElements.h"
#include "UI/Foundation/Controls.h"
#include "UI/Foundation/Texts/FilledText.h"

struct ClientLeagueBuildupBattleSyncInfo;
struct GarrisonKey;
struct LeagueBattleArmy;

// What all league screens say about a league or a player.

std::string languageName(uint32_t language); // empty: the game has no such language
void showHead(Controls& ui, Name<ImageView> name, int portrait);
// One who fights may be a league that the computer plays.
std::string nameOfBattler(const SLeagueBattlePlayerInfo& player);
std::string headOfBattler(const SLeagueBattlePlayerInfo& player); // a picture
// "(SPN) Old Pike #2": with his kingdom, where the other side is of another.
std::string nameOfSide(int kingdom, int otherKingdom, const std::string& league, const std::string& name);
std::string nameOfLeader(const ClientLeagueBuildupBattleSyncInfo& rally, bool attackSide);
std::string nameOfPlace(int kingdom, std::pair<int, int> tile); // that of another kingdom or an event says so
void lookAtPlace(int kingdom, std::pair<int, int> tile);        // of a fight; 0: the player's own
// A stretch of time by the server's clock: its bar fills, its time runs down. From 0: nobody told when it began.
void showStretch(
    Controls& ui, Name<LoadingBar> bar, Name<TextHolder> time, const Tid& timeId, int64_t from, int64_t until,
    std::function<void()> onEnd);
struct BattleTarget {
    std::string name, picture;
    std::pair<int, int> tile;
    int kingdom = 0; // of another one; 0: the attackers' own
};
BattleTarget describeTarget(const ClientLeagueBuildupBattleSyncInfo& rally);
std::string showOnline(uint64_t lastOfflineTime); // "online", "3 hours ago"
// red: the player has too little
void showPrice(Controls& ui, Name<TextHolder> name, const NumberValue& cost);
bool canPayOrTell(const NumberValue& cost); // false: he has too little, and was told
// Asks whether to spend it, or says what is missing.
Stands whileInLeague(); // the same one as now
void askToPay(const FilledText& text, const NumberValue& cost, Stands stands, std::function<void()> pay);
void tellNoRight(); // why a grey button does nothing
// That somebody's troops, whose name the text has, are on their way home: once they are gone from there.
void tellSentHome(
    const char* textId, const std::string& name, const GarrisonKey& place, const LeagueBattleArmy& army);
enum LeagueRank { kRankLeaguePower = 5, kRankWorldLeaguePower = 9 };
void openLeagueRank(int type); // in the screen of ranks
void talkTo(                   // in the private chat; 0: he is of the own league
    const SLeagueMemberInfo& player, const std::string& leagueShortName, uint64_t leagueId = 0);

// The head of the league's own pages: flag, name, leader, language, members, power, dominions.
class LeagueBaseInfoUI {
public:
    explicit LeagueBaseInfoUI(Controls& ui) : m_ui(ui) {}
    void setLeagueInfo(const SLeagueInfo& league);

private:
    Controls& m_ui;
};
