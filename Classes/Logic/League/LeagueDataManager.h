#pragma once
#include "Config/League.h"
#include "Logic/CGameLogic.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/League/LeagueBattles.h"
#include "Logic/Pending.h"
#include "Logic/PlayerUser.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/DominionMsg.h"

#include <deque>
#include <set>

struct CMSG_LEAGUE_SHOP_BUY_RETURN;
struct CMSG_LEAGUE_NEW_BOARD_LEAVE_WORD;
struct CMSG_NOTIFY_OWNER_CASTLE;

// What a rank may do; the league's table says which ranks hold each right.
enum class LeagueRight {
    ChangeFlag = 1,
    ChangeShortName = 2,
    ChangeName = 3,
    Kick = 5,
    ChangeDeclaration = 6,
    ChangeRecruiting = 8,
    ChangeLanguage = 9,
    Invite = 10,
    Promote = 11,
    Demote = 12,
    GroupChat = 13,
    SeeOnline = 14,
    Study = 18,
    GivePosts = 19,
    SendDefendersHome = 21,
    SendGarrisonHome = 23, // of a dominion or a league building
    AbandonDominion = 26,
    Build = 33,
};

struct ClientLeagueInviteInfo : SLeagueInviteSyncInfo {
    bool isRefused = false;
};
struct ClientAdviserConfig {
    int position = -1;
    std::string title, icon, background; // the title is a text id
};

// The player's league as the server last told it, and all that he asks of it. Battles are in LeagueDataManager_Battles,
// members and settings in _Members, invitations in _Invitations, dominions, gifts and money in _Gifts.
class LeagueDataManager final : public Manager<LeagueDataManager>,
                                public IGameLogicListener,
                                public ILogicState {
public:
    using Members = std::map<uint64_t, SLeagueMemberInfo>;
    enum Rank : uint32_t { kApplicant = 1, kLeader = 32 };

    Signal<> ownerInfoCame, left, infoSynced;
    Signal<int> attributeChanged; // an ELeagueAttrType; 0: any
    Signal<> membersChanged;
    Signal<> invitesChanged; // received ones
    Signal<const SLeagueInviteSyncInfo&> invited;
    Signal<const SLeagueInfo&> otherLeagueCame;
    Signal<uint64_t> otherMembersCame; // of this league
    Signal<> battlesChanged;           // their list
    Signal<uint64_t> battleChanged;    // one of them
    Signal<uint64_t> armiesChanged;    // who is on the way to this rally
    Signal<> boardCountChanged, donateReady, moneyChanged, giftsChanged, rechargeChanged;
    Signal<int> bought; // a row of the league's shop

    void init();
    void OnGameReloaded() override { clear(), m_state.invited.clear(), m_hadLeague = false; }
    void onOtherPlayer() override { m_state = {}; }
    void onQuickLogin() override { m_hadLeague |= getLeagueId() != 0, clear(); }
    int getType() const override { return 3; }
    void calculateState() override;

    // Membership
    bool isSelfInLeague() const;
    bool isInBattleMap() const; // between servers, where leagues rest
    bool isLeagueFunctionEnable() const { return !isInBattleMap(); }
    bool isMember(uint64_t playerId) const;
    const SLeagueMemberInfo* getMember(uint64_t playerId) const; // or somebody of his force, between servers
    const SLeagueMemberInfo* getSelf() const                     // in the league, wherever he is
    {
        return lookUp(m_state.members, GetMainPlayer()->getQoxID());
    }
    const Members& getMembers() const { return m_state.members; } // applicants, too
    const SLeagueInfo& getLeague() const { return m_state.league; }
    uint64_t getLeagueId() const { return m_state.league.leagueId; }
    const std::string& getShortName() const; // or his force's
    bool isLeader() const;
    static int getRankNumber(uint32_t rank); // of 2 to 32: 1 to 5, else 0
    int getOwnRank() const { return getRankNumber(m_state.ownRank); }

    // Rights
    bool may(LeagueRight right) const;
    bool mayKick(const SLeagueMemberInfo& member) const;
    bool mayPromote(const SLeagueMemberInfo& member) const;
    bool mayDemote(const SLeagueMemberInfo& member) const;
    bool mayChangeSettings() const; // one of them at least

    // What players type: the text id of what is wrong, or none
    static const char* checkName(const std::string& name);
    static const char* checkShortName(const std::string& name);
    static const char* checkDeclaration(const std::string& text);
    static constexpr size_t kMaxDeclaration = 300, kMaxName = 29; // bytes

    // Settings
    void setLeagueNumberValue(ELeagueAttrType type, uint64_t value);
    bool isAgreed(ELeagueAttrType type) const { return !m_state.undo.contains(type); } // by the server
    void setLeagueAutoEnter(bool on);
    void setLanguage(int language);
    void setBanner(int flag);
    void reqRename(const std::string& name);
    void reqRenameShortName(const std::string& name);
    void reqSendDeclaration(const std::string& text);
    void reqSendNotice(const std::string& text);
    static int genFlagId(int background, int emblem) { return (background * 16 & 255) | (emblem & 15); }

    // Members
    const std::string& getMemberLevelName(int rankNumber) const;
    int64_t getOwnerLeagueBattlePower() const;
    bool requestKick(uint64_t playerId); // false: he fights, and the player was told
    void requestPowerChange(uint64_t playerId, bool up) const;
    void requestLeader(uint64_t playerId) const;
    void handleApplication(uint64_t playerId, bool accept) const;
    void handleAllApplications(bool accept);
    bool isHandlingAll() const { return m_handlingAll.isRunning(); } // the answer is awaited
    void reqAssignAdviser(uint64_t playerId, int position) const;
    void reqFireAdviser(int position) const { reqAssignAdviser(0, position); }
    static constexpr int kAdvisers = 4;
    int getAdviserJob(uint64_t playerId) const; // -1: none
    uint64_t getAdviserPlayer(int position) const;
    static ClientAdviserConfig getAdviserConfig(int position);
    void requestOtherLeague(uint64_t leagueId, int kingdomId);
    int getOtherLeagueKingdomID(uint64_t leagueId) const;
    void requestOtherMembers(uint64_t leagueId);
    const std::vector<SLeagueMemberInfo>& getOtherMembers(uint64_t leagueId) const; // as they came last
    void onQueryLeagueMemberInfo(); // a league screen opens: the server tells changes from now on
    void onLeaguePanelClose();      // the last of them closes
    void doExit();
    int getNewBoardMessages() const { return m_state.newBoardMessages; }
    void clearNewLeaveBoardMsgCount();

    // Invitations and applications
    const std::deque<ClientLeagueInviteInfo>& getInvites() const { return m_state.invites; } // newest first
    int getUnreadInvites() const; // not answered yet
    void reqInviteReaded(uint64_t leagueId);
    void sendInviteResult(uint64_t leagueId, bool accept);
    bool requestInvite(uint64_t playerId, const std::string& name = {});
    // Invites in the world's chat, for gold.
    void requestBroadcast() const { send(CMSG_REQUEST_BROADCAST_INVITE{}); }
    bool isInvited(uint64_t playerId) const { return m_state.invited.contains(playerId); }
    void apply(uint64_t leagueId, const std::string& text = {}) const;
    int getPendingJoinRequests() const;
    void requestFastJoin() const { send(CMSG_APPLY_ENTER_LEAGUE_FAST{}); }

    // Battles
    const LeagueBattles& battles() const { return m_state.battles; }
    int getBattleCount(int type) const { return m_state.battles.count(type); }
    bool isBeAttack() const { return m_state.battles.isAttacked; }
    void reqBattleInfo(uint64_t battleId = 0, int type = 0);
    bool canBuildupObject(int waveKind, uint64_t objectId, bool tells) const;
    bool checkDominionAttackable(int dominion, bool tells) const;
    int getBuildupTimeFromType(int timeType, int defendType) const; // seconds
    void requestDefendArmyInfo(uint64_t playerId) const;
    bool isAttacking(const ClientLeagueBuildupBattleSyncInfo& rally) const; // the league; else it defends
    // Whether there is still room.
    bool mayJoin(const ClientLeagueBuildupBattleSyncInfo& rally, bool asAttacker) const;
    void requestArmies(uint64_t rally) const
    {
        send(CMSG_REQUEST_BUILDUP_BATTLE_MOVE_TIME{.battleId = int64_t(rally)});
    }
    void joinRally(uint64_t rally, const std::vector<QueueHeroInfo>& heroes) const;
    void sendHome(uint64_t rally, uint64_t player) const; // by its leader

    // Dominions, gifts, money
    bool isOwnedDominion(int id) const { return isSelfInLeague() && m_state.ownDominions.contains(id); }
    int getDominionCount() const;
    int getMaxDominionCount() const;
    const std::vector<LEAGUE_GIFT_DATA>& getGifts() const { return m_state.gifts; }
    int getGiftNum() const { return int(m_state.gifts.size()); }
    int countOpenedBoxes() const { return m_state.openedBoxes; } // only told for what was in them
    int getEnergyBoxNum() const;
    int getGiftTipNum() const { return getGiftNum() + getEnergyBoxNum(); }
    int getEnergyBoxIDByIndex(int index) const;           // 0: the highest that is ready; none: 0
    void requestReceiveLeagueGift(uint64_t giftId) const; // 0: all
    void requestOpenEnergyGift(int box) const;
    void onQueryLeagueMoneyRequest() const;
    void requestLeagueRechargeAction() const { send(CMSG_QUERY_LEAGUE_RECHARGE_ACTION{}); }
    const CMSG_SYNC_LEAGUE_RECHARGE_ACTION& getRecharge() const { return m_state.recharge; }
    void setCoolDownEndTime(int64_t endSec); // of the donation; by the server's clock

private:
    void clear();
    void leave();
    void tellLeft();
    void onLeagueError(const CMSG_LEAGUE_ERROR& m);
    void onModifyLeagueValueError(const CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT& m);

    void initMembers();
    void onSyncLeagueOwnerInfo(const CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW& m);
    void onSyncLeagueInfo(const CMSG_SYNC_OWNER_LEAGUE_INFO& m);
    void onSyncLeagueMember(const CMSG_SYNC_LEAGUE_MEMBER_NEW& m);
    void onSyncLeagueMemberLeave(const CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE& m);
    void onSyncLeagueMemberLvName(const CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME& m);
    void onSyncLeagueNumberValue(const CMSG_SYNC_LEAGUE_NUMBER_VALUE& m);
    void onSyncLeagueStringValue(const CMSG_SYNC_LEAGUE_STRING_VALUE& m);
    void onSynOtherInfo(const CMSG_SYNC_OTHER_LEAGUE_INFO& m);
    void onSyncOtherMembers(const CMSG_SYNC_OTHER_LEAGUE_MEMBER& m);
    void onAllHandled(const CMSG_HANDLE_APPLY_ENTER_LEAGUE_REPLY_EX& m);
    void onLeagueBoardLeaveWorld(const CMSG_LEAGUE_NEW_BOARD_LEAVE_WORD& m);
    void onForceChanged();
    void readOwnRank(); // in the league, or in his force
    void recalcMemberCount();
    void change(
        ELeagueAttrType type, std::string SLeagueInfo::*field, const std::string& text, const char* done);
    template <class Field>
    void expect(ELeagueAttrType type, Field SLeagueInfo::*field, uint64_t value);
    void undo(ELeagueAttrType type);

    void initInvitations();
    void onAddLeagueInvite(const CMSG_ADD_LEAGUE_INVITE& m);
    void onSyncLeagueInvite(const CMSG_SYNC_LEAGUE_INVITE& m);
    void onInviteRefused(const CMSG_NOTIFY_REFUSE_INVITE& m);
    void onApplyEnterResult(const CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT& m);
    ClientLeagueInviteInfo* findInvite(uint64_t leagueId);

    void initBattles();
    void onSyncBattleCount(const CMSG_SYNC_LEAGUE_BATTLE_COUNT& m);
    void onSyncLeagueRallyBattle(const CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW& m);
    void onSyncLeagueHalfBattleInfo(const CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW& m);
    void onSynBuildupAttackTime(const CMSG_SYNC_BUILDUP_BATTLE_ATK_TIME& m);
    void onSyncDominionDefendVersion(const CMSG_SYNC_DOMINION_DEFEND_VERSION& m);
    void onSyncLeagueDominionBattle(const CMSG_LEAGUE_BATTLEFIELD_DOMINION_BATTLE& m);
    void onSyncDefendInfo(const CMSG_SYNC_DEFEND_INFO& m);
    void onArmies(const CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME& m);
    void sendBattleRequest();

    void initGifts();
    void onSyncOwnerDominion(const CMSG_SYNC_OWNER_DOMINION_ID& m);
    void onSyncAllDominionBuild(const CMSG_SYNC_ALL_DOMINION_BUILD& m);
    void onSyncSelfCastlePos(const CMSG_NOTIFY_OWNER_CASTLE& m);
    void onDominionChanged(const CMSG_DOMINION_CHANGE_HAND& m);
    void onSynLeagueGiftInfo(const CMSG_SYS_LEAGUE_GIFT_INFO& m);
    void onSynAddLeagueGift(const CMSG_ADD_LEAGUE_GIFT& m);
    void onMsgReceiveLeagueGiftReturn(const CMSG_RECEIVE_LEAGUE_GIFT_RETURN& m);
    void onMsgReceiveAllLeagueGiftReturn(const CMSG_RECEIVE_ALL_LEAGUE_GIFT_RETURN& m);
    void onSysLeagueGiftBinary(const CMSG_SYS_LEAGUE_GIFT_BINARY& m);
    void onQueryLeagueMoneyReturn(const CMSG_QUERY_LEAGUE_MONEY_RETURN& m);
    void onSyncLeagueShopRerturn(const CMSG_LEAGUE_SHOP_BUY_RETURN& m);
    void onSyncLeagueRechargeAction(const CMSG_SYNC_LEAGUE_RECHARGE_ACTION& m);

    struct State {
        SLeagueInfo league;
        Members members, force;
        std::map<int, std::string> rankNames; // by number
        uint32_t ownRank = 0;
        bool knowsLeague = false;                              // the first record after a login is no joining
        std::map<ELeagueAttrType, std::function<void()>> undo; // what is shown before the server has agreed
        std::map<uint64_t, int> kingdoms;
        SLeagueInfo other;
        uint64_t askedMembers = 0; // the league asked last: answers name none
        uint64_t otherLeague = 0;
        std::vector<SLeagueMemberInfo> otherMembers;
        int newBoardMessages = 0;

        std::deque<ClientLeagueInviteInfo> invites;
        std::set<uint64_t> invited; // players

        LeagueBattles battles;
        bool hasBattles = false; // since the last login
        DelayCallerPtr battleRequests, noBattles;

        std::set<int> ownDominions;
        std::vector<CMSG_SYNC_ALL_DOMINION_BUILD::DOMINION_BUILD_INFO> dominionBuilds;
        int castleX = 0, castleY = 0;
        std::vector<LEAGUE_GIFT_DATA> gifts;
        uint32_t energyBoxes = 0; // bit n-1: box n waits
        int openedBoxes = 0;      // since the login
        CMSG_SYNC_LEAGUE_RECHARGE_ACTION recharge{.actionId = 1};
        DelayCallerPtr coolDown;
    } m_state;
    int m_openScreens = 0;       // they survive a quick login
    bool m_hadLeague = false;    // before it
    uint64_t m_leftLeague = 0;   // what it still told then comes late, and is nothing to him
    uint32_t m_lastRequest = 0;  // for battles; old answers carry an older number
    uint32_t m_lastHandling = 0; // of all applications
    Pending m_handlingAll{[this] { membersChanged(); }};
};

inline LeagueDataManager& leagues()
{
    return LeagueDataManager::singleton();
}
