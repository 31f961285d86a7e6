#pragma once
#include "Base/NumberValue.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Tip.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"

#include <optional>

struct SEmperorWarActivityStage {
    enum Stage { Closed, Cooling, Apply, Matching, Battle } stage = Closed;
    int64_t begin = 0, end = 0;
};
// Scores of the player's group, or his own.
struct SEmperorWarSoreData {
    int64_t score = 0, gap = 0;       // to the next place
    int rank = 0;                     // below 1: none
    std::vector<NumberValue64> items; // by kind of score
};

// The war between kingdoms for the emperor's crown. Players of all kingdoms sign up, form groups, are matched and fight on
// a map of its own. It brings offices to the best of them and to whole kingdoms; the emperor gives them away.
class CEmperorWarActivityManager final : public Manager<CEmperorWarActivityManager> {
public:
    static constexpr unsigned kEmperor = 1;      // an office
    static constexpr int kBattleMap = 2'000'000; // the server whose map it is
    enum Rank : unsigned { kMember = 0, kR4 = 16, kR5 = 32 };
    enum Whose { Group, Personal };
    using Members = std::vector<SForceMemberInfo>;
    using Ranks = std::vector<SWorldBattleRankInfo>;
    Signal<> officesChanged, historyCame;
    Signal<bool> appointmentAnswered; // the office has the wanted holder
    Signal<> forceChanged;
    Signal<> changed;    // the stage, the player's part in it, his group
    Signal<> stageBegan; // what was open for the last one closes
    Signal<> groupsChanged, ranksCame, scoresCame;
    Signal<> viewBegan, viewEnded; // of a battle that others fight

    void init();
    void OnGameReloaded() override { m_state = {}, forceChanged(); }

    // When
    void requestWorldBattleActionConfig() const { send(CMSG_QUERY_WORLD_BATTLE_ACTION_CONFIG{}); }
    static unsigned GetEmperorActivityId(); // 0: there is none
    static int getPreparationSec();         // at the end of the matching
    SEmperorWarActivityStage GetActivityStage() const;
    EventTimes::Round getRound() const; // the battle, as the list of events tells it
    NumberValue GetEmperorRewardInfo() const
    {
        return {int(m_state.config.rewardId), int(m_state.config.rewardCount)};
    }

    // The player's part in it
    using Signup = CMSG_WORLD_BATTLE_ACTION_RETURN;
    const Signup& GetActivitySignupConditionInfo() const { return m_state.signup; }
    bool IsRegisterAndNotJoinForce() const
    {
        return m_state.signup.signedUp && !m_state.signup.ownGroup.groupId;
    }
    bool IsNowJoinBattlingStage() const
    {
        return m_state.signup.signedUp && isStage(SEmperorWarActivityStage::Battle);
    }
    bool IsInBattleScene() const;                        // his castle stands on its map
    bool mayLookOn() const { return m_state.mayLookOn; } // the server lets him see that map from home
    bool IsInViewStatus() const;                         // he does
    int GetAlreadyEnterBattleTimes() const { return m_state.visits; }
    enum Condition { kCastle, kPlaces, kTicket };
    struct SCondition {
        bool isMet = false;
        int64_t value = 0, needed = 0;
    };
    SCondition getCondition(Condition condition) const;
    std::optional<STip> whyNotSignUp() const; // not yet again
    std::optional<STip> whyNotEnter() const;
    std::optional<STip> whyNotView() const;
    std::optional<STip> whyNotLeave() const;
    void requestWorldBattleSignupCondition() const { send(CMSG_WORLD_BATTLE_ACTION_REQUEST{}); }
    void requestWorldBattleSignupNew() const { send(CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{}); }
    void requestEnterBattleField() const { send(CMSG_WORLD_BATTLE_ENTER_REQUEST{}); }
    void requestLeaveBattleField() const;
    void requestWorldBattleEnterViewRequest() const { send(CMSG_WORLD_BATTLE_ENTER_VIEW_REQUEST{}); }

    // Groups, in CEmperorWarActivityManager_Groups.cpp: the strongest first, in the battle those with the most points
    const SWorldBattleGroupSimpInfo& GetSelfWorldBattleGroupSimpInfo() const
    {
        return m_state.signup.ownGroup;
    }
    std::vector<SWorldBattleGroupSimpInfo> GetAllGroups() const;
    const SWorldBattleGroupSimpInfo* GetWorldBattleGroupSimpInfo(uint64_t group) const;
    static int getGroupSize();                         // the most members that one may have
    Members GetGroupAllMemmbers(uint64_t group) const; // who leads it first, then the deputies
    Members GetForceMembers() const;                   // of the own one, on the battle map
    int64_t GetLastForcePowerNextUpdateTime() const { return m_state.nextUpdate; } // 0: unknown
    static unsigned rankOf(const SForceMemberInfo& member)
    {
        return member.authority < kR4 ? 0 : member.authority;
    }
    static bool isAtWar(const SForceMemberInfo& member) { return member.warStateA || member.warStateB; }
    bool IsR5(uint64_t player) const;
    bool IsR4Full() const;
    void requestAllGroupInfo() const { send(CMSG_WORLD_BATTLE_GROUP_INFO_REQUEST{}); }
    void requestGroupMembers(uint64_t group) const
    {
        send(CMSG_WORLD_BATTLE_GROUP_MEMBER_REQUEST{.groupId = group});
    }
    void requestJoinGroup(uint64_t group) const
    {
        send(CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST{.groupId = group});
    }
    void requestLeaveGroup() const;
    void requestWorldBattleForceMember() const;
    void requestSetAuthority(uint64_t player, Rank rank) const;
    void requestKickMember(uint64_t player) const;

    // Places and scores
    const Ranks& GetPlayerRank() const { return m_state.playerRanks; }
    const Ranks& GetGroupRank() const { return m_state.groupRanks; }
    const SWorldBattleRankInfo* GetGroupScoreRankInfo(uint64_t group) const;
    int64_t GetPersonScore(uint64_t player) const;
    SEmperorWarSoreData GetSoreData(Whose whose) const;
    // what it earns, and what it has earned
    std::vector<int64_t> GetTargetMarkDetail(Whose whose, int kindOfScore) const;
    int getTargetMarkLimit(Whose whose, int kindOfScore) const; // 0: it has none
    void requestWorldBattlePlayerRank() const { send(CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST{}); }
    void requestWorldBattleGroupRank() const { send(CMSG_WORLD_BATTLE_GROUP_RANK_REQUEST{}); }
    void requestWorldBattleScoreData() const { send(CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST{}); }

    // Offices, of whole kingdoms and of single players, in CEmperorWarActivityManager_Offices.cpp
    const WorldBattleServerOfficial* GetServerOfficial(unsigned office) const;
    // null: it has no title
    const WorldBattleServerOfficial* GetServerOfficialByServerID(unsigned server) const;
    const WorldBattlePlayerOfficial* GetPlayerOfficial(unsigned office) const;
    unsigned GetEmperorServerID() const; // 0: there is none
    unsigned GetPlayerOfficialID() const { return m_state.ownOffice; }
    void SetPlayerOfficialID(uint64_t player, unsigned office);  // as the news tell it
    uint8_t getChatHonour() const { return m_state.chatHonour; } // beside his lines in the chat; 0: none
    const std::vector<WorldBattle_History_Data>& GetHistoryEmperorRecord() const { return m_state.history; }
    void requestWorldBattleCountry() const { send(CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST{}); }
    void requestWorldBattleJob() const { send(CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST{}); }
    void requestWorldBattleHistoryEmperorRecord();
    void requestWorldBattleCountrySet(unsigned office, unsigned server); // 0: it loses it
    void requestWorldBattleJobSet(unsigned office, uint64_t player);

private:
    void onConfig(const CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG& m);
    void onSystemInfo(const CMSG_WORLD_BATTLEFIELD_SYS_INFO& m);
    void onChatHonour(const CMSG_CHAT_UPDATE_WORLD_BATTLE_FLAG& m)
    {
        m_state.chatHonour = m.worldBattleReward;
    }
    void onSignup(const Signup& m);
    void onSignedUp(const CMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN& m);
    void onView(const CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN& m);
    void onScores(const CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN& m);
    void onPlayerRanks(const CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN& m);
    void onGroupRanks(const CMSG_WORLD_BATTLE_GROUP_RANK_RETURN& m);
    void initGroups();
    void onGroups(const CMSG_WORLD_BATTLE_GROUP_INFO_RETURN& m);
    void onGroupMembers(const CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN& m);
    void onJoined(const CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN& m);
    void onLeft(const CMSG_WORLD_BATTLE_LEAVE_GROUP_RETURN& m);
    void onRank(const CMSG_WORLD_BATTLE_SET_POWER_RETURN& m);
    void onKicked(const CMSG_WORLD_BATTLE_KICK_MEMBER_RETURN& m);
    void onBeingKicked(const CMSG_WORLD_BATTLE_SYNC_BE_KICKED& m);
    void onForce(const CMSG_SYNC_FORCE_POWER_INFO_RETURN& m);
    void initOffices();
    void onServerOffices(const CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN& m);
    void onPlayerOffices(const CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN& m);
    void onServerAppointed(const CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN&);
    void onPlayerAppointed(const CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN&);
    void endAppointment(uint64_t holder);
    void onHistory(const CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN& m);

    struct Cycle { // when its parts begin, and the end of the battle
        int64_t signup = 0, matching = 0, battle = 0, end = 0;
    };
    std::optional<Cycle> getCycle() const; // that of now, or the next one
    bool isStage(SEmperorWarActivityStage::Stage stage) const { return GetActivityStage().stage == stage; }
    bool isTooLate() const;
    void awaitStage();
    void beginStage();
    void tellChange();
    Members ownMembers() const;
    void countMembers(uint64_t group);
    struct Appointment {
        unsigned office = 0;
        uint64_t holder = 0;     // 0: it loses him
        bool isAnswered = false; // the list that comes now tells whether it was done
    };
    struct State {
        CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG config;
        Signup signup;
        int visits = 0;
        int64_t nextSignup = 0;
        bool mayLookOn = false, isLookedAt = false;
        std::vector<SWorldBattleGroupSimpInfo> groups;
        std::map<uint64_t, Members> members; // by group
        Members force;
        int64_t nextUpdate = 0;
        Ranks playerRanks, groupRanks;
        CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN scores;
        std::vector<WorldBattleServerOfficial> serverOffices;
        std::vector<WorldBattlePlayerOfficial> playerOffices;
        Appointment appointment;
        std::vector<WorldBattle_History_Data> history;
        unsigned ownOffice = 0;
        uint8_t chatHonour = 0;
        DelayCallerPtr clock, ask; // to the next stage; for the next cycle
    } m_state;
};

inline CEmperorWarActivityManager& emperorWar()
{
    return CEmperorWarActivityManager::singleton();
}
