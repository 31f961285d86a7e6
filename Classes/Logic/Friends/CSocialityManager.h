#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Social/InviteMsg.h"

#include <optional>

// Whom the player has brought into the game, who brought him, and what both get for it.
class CSocialityManager final : public Manager<CSocialityManager> {
public:
    using Friends = std::vector<InviteContributeInfo>;
    Signal<> inviteChanged; // the score, the boxes, the inviter
    Signal<> goldListCame;
    Signal<> inviterCame; // what he is like

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // Entered by a friend, it tells who invited him.
    static std::string getInviteCode();
    static std::string getInviteText(); // with the code, and where the game is found
    static std::string getInviteData(); // travels with an invitation, so that the guest needs no code
    bool isTold() const { return m_state.info.length; }                // else what follows is nothing yet
    uint64_t getInviteQoxId() const { return m_state.info.inviterId; } // of the inviter; 0: nobody
    uint32_t getInviteNum() const { return m_state.info.inviteNum; }
    uint32_t getScore() const { return m_state.info.score; }
    RewardSteps getBoxes() const; // by the score
    bool isGoldTold() const { return m_state.isGoldTold; }
    uint32_t getWeekGold() const { return m_state.weekGold; }
    uint64_t getTotalGold() const { return m_state.totalGold; }
    const Friends& getGoldList() const { return m_state.friends; } // who brought most first
    const ExtraAttributeData* getInviteUserData() const
    {
        return m_state.inviter ? &*m_state.inviter : nullptr;
    }

    void RequestInviteInfo() const { send(CMSG_INVITE_INFO_REQUEST{}); }
    void RequestInviteGoldList();
    void RequestInviteReward(const std::string& code);
    void RequestInviteScoreReward(int box);
    void RequestInviteUserInfo() const;

    // The game's pages elsewhere
    bool hasTakenFanReward(int kind) const;
    void takeFanReward(int kind) const;

private:
    void onInfo(const CMSG_INVITE_INFO_RESP& m);
    void onGoldList(const CMSG_INVITE_GOLD_LIST_RESP& m);
    void onCodeAnswer(const CMSG_FB_INVITE_REWARD_RESP& m);
    void onBoxAnswer(const CMSG_INVITE_SCORE_REWARD_RESP& m);
    void onPlayerDetail(const CMSG_SYN_OTHER_EXTRA_ATTRIBUTE& m);
    struct State {
        CMSG_INVITE_INFO_RESP info;
        bool isGoldTold = false;
        uint32_t weekGold = 0;
        uint64_t totalGold = 0;
        Friends friends;
        bool startsAnew = false; // the next part of the list is its first
        Pending list;
        std::optional<ExtraAttributeData> inviter;
    } m_state;
};

inline CSocialityManager& invites()
{
    return CSocialityManager::singleton();
}
