/*
 * Lays out the messages about a child, from its birth through study and proposals to the marriage
 * task, the marriage and the divorce. ChildInfo is the record they feed: 4750 brings whole
 * children and 4751 a new one, while many later replies name a childId and carry just a few of its
 * fields. Where a message is not a plain run of its members it has its own wire method, which
 * calls wireNewborn or wireShort of its parts. The order of the arguments to w is the order in the
 * stream, so both ends must agree on it.
 */
#pragma once
#include "Protocol/Message.h"

// 4750-4796: the children of the wives, their training and marriages

struct ChildMarryTask {
    uint8_t ownPartDone = 0, partnerPartDone = 0;
    uint32_t progress = 0;
    uint8_t completionResult = 0; // 1: the marriage is confirmed
    // Leaves out completionResult, so that stays 0 in a fresh 4765. ChildInfo::wire hands over the
    // task itself instead.
    void wireShort(auto& w) { w(ownPartDone, partnerPartDone, progress); }
};
struct ChildInfo {
    uint64_t childId = 0;
    uint8_t headId = 0;
    uint32_t experience = 0, firstTalent = 0, secondTalent = 0, spareValue = 0;
    uint8_t level = 0, officeLevel = 0;
    uint32_t renameCount = 0;
    std::string name;
    uint32_t motherId = 0, studiesToday = 0;
    uint64_t nextPartnerNameTime = 0;
    uint32_t identityStatus = 0; // 0: growing, 7: grown up, 8: marriage task, 9: married, 10: divorcing
    uint64_t partnerPlayerId = 0, partnerChildId = 0;
    uint8_t partnerHeadId = 0;
    std::string partnerPlayerName, partnerChildName, partnerLeagueName;
    uint32_t partnerOfficeLevel = 0;
    uint64_t deadline = 0; // of the marriage task or the divorce
    ChildMarryTask task;
    std::vector<uint32_t> trainingCandidates; // of which the player keeps one
    // What follows comes apart from the child:
    uint32_t firstTalentId = 0;
    uint8_t divorceInitiator = 0;
    // Neither wireNewborn nor wire touches these. In 4750 they come in the later passes, so they
    // are still 0 when only the child itself has been read.
    uint64_t divorceCancelTime = 0, taskCompleteTime = 0;
    // The first part of a child's record, shared by 4750 and 4751. A field added here shifts the
    // bytes of both messages.
    void wireNewborn(auto& w)
    {
        w(childId, headId, experience, firstTalent, secondTalent, spareValue, level, officeLevel, renameCount,
          name, motherId, studiesToday, nextPartnerNameTime, identityStatus);
    }
    // Goes on where wireNewborn stops, so the two lists of fields must neither overlap nor leave a
    // gap.
    void wire(auto& w)
    {
        wireNewborn(w);
        w(partnerPlayerId, partnerChildId, partnerHeadId, partnerPlayerName, partnerChildName,
          partnerLeagueName, partnerOfficeLevel, deadline, task, trainingCandidates);
    }
};
struct MarryRequestInfo { // a proposal that the player received
    uint64_t playerId = 0, childId = 0;
    uint8_t headId = 0;
    std::string leagueName, playerName, childName;
    uint8_t officeLevel = 0;
    // Not in wireShort, so the partner in 4765 keeps 0 here.
    uint64_t expiryTime = 0;
    void wireShort(auto& w) { w(playerId, childId, headId, leagueName, playerName, childName, officeLevel); }
};
struct ChildBaseInfo {
    uint64_t playerId = 0, childId = 0;
    std::string childName;
    // Here officeLevel stands before headId, while ChildInfo and MarryRequestInfo have headId
    // first. Copy by name, not by position.
    uint8_t officeLevel = 0, headId = 0;
};
struct ChildMarryInfo { // a random candidate
    std::string playerName, leagueName;
    ChildBaseInfo child;
};
struct ChildBlessingReward {
    uint32_t itemId = 0, count = 0;
};

struct CMSG_WIFE_SYNC_CHILD_INFO {
    uint16_t length = 0, id = 4750;
    // Held by childId, which the later passes in wire use to find each child again.
    Keyed<ChildInfo, &ChildInfo::childId> children;
    uint32_t proposalsSent = 0;
    std::set<uint64_t> blessedChildren;
    uint8_t proposalsRead = 0;
    // by the player who got the proposals
    Ruled<std::map<uint64_t, std::set<uint64_t>>, ListRule{.repeat = RepeatedKey::Append}> proposedChildren;
    // For children 7 and 9, met in that order, the stream goes on after proposedChildren with the
    // count 2, then 7 and its talent id, initiator and cancel time, the same for 9, then 7 with
    // its complete time and 9 with its own.
    void wire(auto& w) // two more passes over the children, the last without a count
    {
        w(length, id, children, proposalsSent, blessedChildren, proposalsRead, proposedChildren);
        // The passes walk this list of ids and look the children up, so they don't loop over the
        // children while filling them.
        std::vector<uint64_t> childIds;
        for (auto& [childId, child] : children)
            childIds.push_back(childId);
        // The only count for both passes: the last one runs over as many ids as this one left in
        // childIds.
        w.count(childIds);
        w.each(childIds, [&](uint64_t& childId) {
            // The id goes by reference, so a reader can replace it with the one in the stream. The
            // lookup has to come after that.
            w(childId);
            // Without this stop a failed read would go on to look up a child by an id that never
            // fully arrived.
            if (!w.ok()) return;
            auto& child = children[childId];
            w(child.firstTalentId, child.divorceInitiator, child.divorceCancelTime);
        });
        // Has to stay behind the first pass and can't be merged with it, because the complete
        // times form a block of their own at the end of the message.
        w.each(childIds, [&](uint64_t& childId) {
            w(childId);
            if (w.ok()) w(children[childId].taskCompleteTime);
        });
    }
};
// A newborn has no partner and no marriage task, so the message ends after identityStatus and the
// other members of child keep their defaults.
struct CMSG_WIFE_CHILD_GET_NEW_RETURN {
    uint16_t length = 0, id = 4751;
    ChildInfo child;
    void wire(auto& w)
    {
        w(length, id);
        child.wireNewborn(w);
    }
};
struct CMSG_WIFE_CHILD_NAME_REQUEST {
    uint16_t length = 0, id = 4752;
    uint64_t childId = 0;
    std::string name;
};
struct CMSG_WIFE_CHILD_NAME_RETURN {
    uint16_t length = 0, id = 4753;
    uint64_t childId = 0;
    std::string name;
    uint8_t result = 0; // 0: done, 1: not allowed, 2: too long, 3: taken
};
struct CMSG_WIFE_CHILD_STUDY_FREE_REQUEST {
    uint16_t length = 0, id = 4754;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_STUDY_FREE_RETURN {
    uint16_t length = 0, id = 4755;
    uint64_t childId = 0;
    uint32_t experience = 0, firstTalent = 0, secondTalent = 0;
    uint8_t level = 0;
    uint32_t studyResult = 0;
};
struct CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST {
    uint16_t length = 0, id = 4756;
    uint64_t childId = 0;
    uint32_t count = 0;
};
struct CMSG_WIFE_CHILD_STUDY_GOLD_RETURN {
    uint16_t length = 0, id = 4757;
    uint64_t childId = 0;
    // Here level stands before the two talents, in 4755 after them, so the two study replies can't
    // share one layout.
    uint32_t experience = 0;
    uint8_t level = 0;
    uint32_t firstTalent = 0, secondTalent = 0;
    // A list where the free study's reply has a single value, as request 4756 carries a count.
    std::vector<uint32_t> studyResults;
};
struct CMSG_WIFE_CHILD_MARRY_LIST_REQUEST {
    uint16_t length = 0, id = 4758;
};
struct CMSG_WIFE_CHILD_MARRY_LIST_RETURN {
    uint16_t length = 0, id = 4759;
    std::vector<MarryRequestInfo> proposals;
};
struct CMSG_WIFE_CHILD_MARRY_NEW_REQUEST {
    uint16_t length = 0, id = 4760;
    // One request can propose the same child to several players; as a set it names no player
    // twice.
    std::set<uint64_t> playerIds;
    uint64_t childId = 0;
};
// The players of one request can fare differently, so their ids come back grouped: if the proposal
// reached 11 and 12 but 13 gave the result 2, playerIds is {0: {11, 12}, 2: {13}}.
struct CMSG_WIFE_CHILD_MARRY_NEW_RETURN {
    uint16_t length = 0, id = 4761;
    // by result; 0: the proposal arrived
    Ruled<std::map<uint8_t, std::set<uint64_t>>, ListRule{.repeat = RepeatedKey::Append}> playerIds;
};
struct CMSG_WIFE_CHILD_MARRY_RANDOM_REQUEST {
    uint16_t length = 0, id = 4762;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_RANDOM_RETURN {
    uint16_t length = 0, id = 4763;
    uint64_t childId = 0;
    std::vector<ChildMarryInfo> candidates;
};
struct CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST {
    uint16_t length = 0, id = 4764;
    uint64_t ownPlayerId = 0, ownChildId = 0, proposerPlayerId = 0, proposerChildId = 0;
    uint8_t fromList = 0; // 0: from the chat
};
struct CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN {
    uint16_t length = 0, id = 4765;
    // Called first and second, not own and proposer as in 4764, so a handler should compare the
    // ids before it decides which child is its own.
    uint64_t firstPlayerId = 0, firstChildId = 0, secondPlayerId = 0, secondChildId = 0;
    ChildMarryTask task;
    MarryRequestInfo partner;
    void wire(auto& w)
    {
        w(length, id, firstPlayerId, firstChildId, secondPlayerId, secondChildId);
        // The short forms of both parts are what the stream holds here; the full ones would read
        // completionResult and expiryTime out of bytes that belong to something else.
        task.wireShort(w);
        partner.wireShort(w);
    }
};
struct CMSG_WIFE_CHILD_MARRY_CANCEL_REQUEST {
    uint16_t length = 0, id = 4766;
    uint64_t playerId = 0, childId = 0;
    uint8_t refuseAll = 0;
};
struct CMSG_WIFE_CHILD_MARRY_CANCEL_RETURN {
    uint16_t length = 0, id = 4767;
    uint64_t playerId = 0, childId = 0;
    uint8_t refuseAll = 0;
};
struct CMSG_WIFE_CHILD_MARRY_DIVORCE_REQUEST {
    uint16_t length = 0, id = 4768;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_DIVORCE_RETURN {
    uint16_t length = 0, id = 4769;
    // ChildInfo keeps the initiator in a uint8_t, so storing it cuts the value down: 258, which is
    // 0x102, becomes 2.
    uint64_t childId = 0, ignoredValue = 0, divorceInitiator = 0; // only its low byte counts
};
struct CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_REQUEST {
    uint16_t length = 0, id = 4770;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_RETURN {
    uint16_t length = 0, id = 4771;
    uint64_t childId = 0, divorceCancelTime = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_REQUEST {
    uint16_t length = 0, id = 4772;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_RETURN {
    uint16_t length = 0, id = 4773;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_BLESSING_LIKE_REQUEST {
    uint16_t length = 0, id = 4774;
    uint64_t playerId = 0, childId = 0;
};
struct CMSG_WIFE_CHILD_BLESSING_LIKE_RETURN {
    uint16_t length = 0, id = 4775;
    uint64_t playerId = 0, childId = 0;
    List32<ChildBlessingReward> rewards;
};
struct CMSG_WIFE_CHILD_EXERCISE_REQUEST {
    uint16_t length = 0, id = 4776;
    uint64_t childId = 0;
    uint32_t count = 0;
};
struct CMSG_WIFE_CHILD_EXERCISE_RETURN {
    uint16_t length = 0, id = 4777;
    uint64_t childId = 0;
    List32<uint32_t> trainingCandidates;
};
struct CMSG_WIFE_CHILD_REPLACE_REQUEST {
    uint16_t length = 0, id = 4778;
    uint64_t childId = 0;
    // The talent value itself, of the same type as the entries in trainingCandidates, and not a
    // position in that list.
    uint32_t secondTalent = 0;
};
struct CMSG_WIFE_CHILD_REPLACE_RETURN {
    uint16_t length = 0, id = 4779;
    uint64_t childId = 0;
    uint32_t secondTalent = 0;
};
struct CMSG_WIFE_CHILD_GET_NAME_REQUEST {
    uint16_t length = 0, id = 4780;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_GET_NAME_RETURN {
    uint16_t length = 0, id = 4781;
    // The childId of 4780 doesn't come back. The old id can still be matched with
    // ChildInfo::partnerPlayerId, as long as the new one has not been stored there.
    uint64_t newPartnerPlayerId = 0, oldPartnerPlayerId = 0;
    std::string partnerPlayerName, partnerLeagueName, partnerChildName;
};
struct CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_REQUEST {
    uint16_t length = 0, id = 4782;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_RETURN {
    uint16_t length = 0, id = 4783;
    uint64_t childId = 0;
    uint32_t progress = 0;
};
struct CMSG_WIFE_CHILD_GET_TASK_PROGRESS_REQUEST {
    uint16_t length = 0, id = 4784;
    uint64_t childId = 0; // the partner
};
struct CMSG_WIFE_CHILD_GET_TASK_PROGRESS_RETURN {
    uint16_t length = 0, id = 4785;
    uint64_t childId = 0;
    uint32_t progress = 0;
    uint8_t ignoredByte = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TIMEOUT_REQUEST {
    uint16_t length = 0, id = 4786;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TIMEOUT_RETURN {
    uint16_t length = 0, id = 4787;
    uint64_t childId = 0;
    uint32_t ignoredValue = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_REQUEST {
    uint16_t length = 0, id = 4788;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_RETURN {
    uint16_t length = 0, id = 4789;
    uint64_t childId = 0;
    // Same type as ChildMarryTask::completionResult, where 1 confirms the marriage.
    uint8_t completionResult = 0;
};
struct CMSG_WIFE_CHILD_MARRY_ERROR_RETURN {
    uint16_t length = 0, id = 4790;
    uint64_t childId = 0;
    uint8_t flag = 0;
};
struct CMSG_WIFE_SYNC_CHILD_TASK_COMPLETE_INFO {
    uint16_t length = 0, id = 4791;
    // The same time that the last pass of 4750 gives for all children, here for one.
    uint64_t childId = 0, taskCompleteTime = 0;
};
struct CMSG_WIFE_CHILD_EXERCISE_CANCEL_REQUEST {
    uint16_t length = 0, id = 4792;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_EXERCISE_CANCE_RETURN {
    uint16_t length = 0, id = 4793;
    uint64_t childId = 0;
};
// Just the header: it names no proposal, so the details have to come from the list in 4759.
struct CMSG_WIFE_SYNC_CHILD_NEW_APPLY_RECEIVE_INFO {
    uint16_t length = 0, id = 4794;
};
struct CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_REQUEST {
    uint16_t length = 0, id = 4795;
    uint64_t childId = 0;
};
struct CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_RETURN {
    uint16_t length = 0, id = 4796;
    uint64_t childId = 0;
};
