/*
 * Handles invitations: the player's own code, the code he enters from a friend, the boxes earned
 * by score, and the gold that invited friends brought. Requests are checked here before they are
 * sent, and the answers update m_state before a signal tells listeners to read it again. The gold
 * list may arrive in several parts, which onGoldList merges until the server calls it complete.
 * Box and reward numbers count from 1, while masks count bits from 0.
 */
#include "Logic/Friends/CSocialityManager.h"

#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/Xml/Friends.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

#include <charconv>

static constexpr std::string_view kPrefix = "VK"; // of an invite code
static constexpr int kFanRewards = 47;            // an extra attribute: a bit for each

static const Invite_rewardXml::Head* inviteRules()
{
    // Null when the table is empty; each caller tests for it and goes on without the rules.
    return Invite_rewardXml::singleton().getHeadByIndex(0);
}

void CSocialityManager::init()
{
    using Self = CSocialityManager;
    receive(&Self::onCodeAnswer, &Self::onInfo, &Self::onGoldList, &Self::onBoxAnswer, &Self::onPlayerDetail);
}

std::string CSocialityManager::getInviteCode()
{
    return std::string(kPrefix) + std::to_string(GetMainPlayer()->getQoxID());
}

std::string CSocialityManager::getInviteText()
{
    return tr("invite_reward_twitter_text_android", getInviteCode()) +
        CUrlConfig::singleton().getTaskUrl("QuestShareUrl");
}

std::string CSocialityManager::getInviteData()
{
    // The number before the blank is what FacebookApprequest calls dataKind, the rest its
    // dataText: player 123 gives "0 123".
    return "0 " + std::to_string(GetMainPlayer()->getQoxID());
}

RewardSteps CSocialityManager::getBoxes() const
{
    RewardSteps boxes(m_state.info.score, m_state.info.rewardMask);
    if (const auto* head = inviteRules())
        for (const auto* cell : head->getDataArr())
            boxes.add(cell->Point, cell->RewardItem);
    return boxes;
}

// Requests

void CSocialityManager::RequestInviteGoldList()
{
    // While begin() refuses, nothing is sent. end() comes only with the last part of the list.
    if (!m_state.list.begin()) return;
    // The old friends stay readable until the first part of the new list arrives; onGoldList
    // clears them then, and only once.
    m_state.startsAnew = true;
    send(CMSG_INVITE_GOLD_LIST_REQUEST{});
}

void CSocialityManager::RequestInviteReward(const std::string& code)
{
    if (code.empty()) return;
    const auto* head = inviteRules();
    // A castle of InviteLv or higher is too far on to enter a code.
    if (head && CBuildingDataManager::singleton().getHighestLvl(kCastle) >= head->InviteLv)
        return showTip({.textId = "invite_reward_tip_text_3"});
    // Stays 0 if the prefix is missing, no digit follows it, or the number is too large, as
    // from_chars then leaves it untouched. "VK123" gives 123.
    uint64_t inviter = 0;
    if (code.starts_with(kPrefix))
        std::from_chars(code.data() + kPrefix.size(), code.data() + code.size(), inviter);
    if (!inviter || GetMainPlayer()->isSelf(inviter)) return showTip({.textId = "invite_reward_tip_text_1"});
    send(CMSG_FB_INVITE_REWARD_REQUEST{.inviterId = inviter});
}

void CSocialityManager::RequestInviteScoreReward(int box)
{
    // Box 1 asks with bit value 1, box 3 with 4. The range keeps the shift within the 32 bits.
    if (box >= 1 && box <= 32) send(CMSG_INVITE_SCORE_REWARD_REQUEST{.rewardBit = 1u << (box - 1)});
}

void CSocialityManager::RequestInviteUserInfo() const
{
    if (getInviteQoxId()) CUserManager::singleton().requestPlayerQuietly(getInviteQoxId());
}

bool CSocialityManager::hasTakenFanReward(int kind) const
{
    // Kinds outside 1 to 32 count as taken, which also keeps the shift in range. Kind 3 looks at
    // the bit of value 4.
    return kind < 1 || kind > 32 || GetMainPlayer()->getExtraAttr(kFanRewards) >> (kind - 1) & 1;
}

void CSocialityManager::takeFanReward(int kind) const
{
    send(CMSG_RECEIVE_FANS_REWARD{.rewardIndex = uint8_t(kind)});
}

// Answers

void CSocialityManager::onInfo(const CMSG_INVITE_INFO_RESP& m)
{
    m_state.info = m;
    inviteChanged();
}

void CSocialityManager::onGoldList(const CMSG_INVITE_GOLD_LIST_RESP& m)
{
    m_state.isGoldTold = true;
    m_state.weekGold = m.weekGold;
    m_state.totalGold = m.totalGold;
    if (std::exchange(m_state.startsAnew, false)) m_state.friends.clear();
    for (const InviteContributeInfo& one : m.friends) { // who is known already has more now
        std::erase_if(m_state.friends, [&](const auto& known) { return known.playerId == one.playerId; });
        m_state.friends.push_back(one);
    }
    // Sorted again after each part, since new entries were put at the end: most gold first, equal
    // gold by name.
    std::ranges::sort(m_state.friends, [](const auto& a, const auto& b) {
        return std::tie(b.gold, a.name) < std::tie(a.gold, b.name);
    });
    if (m.listComplete) m_state.list.end();
    goldListCame();
}

void CSocialityManager::onCodeAnswer(const CMSG_FB_INVITE_REWARD_RESP& m)
{
    if (m.result == 1 || m.result == 2)
        return showTip({.textId = "invite_reward_tip_text_" + std::to_string(m.result)});
    // Other results than 0, 1 and 2 end here without a word to the player.
    if (m.result) return;
    m_state.info.inviterId = m.inviterId;
    inviteChanged();
    if (const auto* head = inviteRules()) flyGains(head->InviteReward2);
}

void CSocialityManager::onBoxAnswer(const CMSG_INVITE_SCORE_REWARD_RESP& m)
{
    if (m.result || !m.rewardBit) return;
    // Goes before getBoxes, which reads the mask.
    m_state.info.rewardMask |= m.rewardBit;
    inviteChanged();
    const RewardSteps boxes = getBoxes();
    // Turns the bit back into the box number, the reverse of the shift in
    // RequestInviteScoreReward: 4 gives 3.
    if (const RewardStep* box = boxes.find(std::bit_width(m.rewardBit))) tellGains(box->rewards);
}

void CSocialityManager::onPlayerDetail(const CMSG_SYN_OTHER_EXTRA_ATTRIBUTE& m)
{
    // Details of other players can come by this message too; only the inviter's are kept.
    if (!getInviteQoxId() || m.data.playerId != getInviteQoxId()) return;
    m_state.inviter = m.data;
    inviterCame();
}

MADE_HERE(CSocialityManager);
