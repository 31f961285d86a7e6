/*
 * Leads a child from proposal to wedding and, if need be, to divorce. onAccepted makes a single
 * child engaged, onBothDone ends the common task, onConfirmed marries it, and onDivorce sets it
 * parting, from where it returns to married or, by resetChildMarryInfo, to single. Handlers make
 * these steps, while requests mostly just send; requestNewMarry and the chat functions book at
 * once what limits them. everySecond watches the deadlines by server time, drops expired proposals
 * and tells gathered results. Each step changes the child first and signals afterwards.
 */
#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Engine/Text/TextStyle.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

void ChildDataManager::initMarriage()
{
    using Self = ChildDataManager;
    receive(
        &Self::onProposals, &Self::onNewProposal, &Self::onRefused, &Self::onProposed, &Self::onCandidates,
        &Self::onAccepted, &Self::onAcceptFailed, &Self::onPartnerName, &Self::onOwnProgress,
        &Self::onPartnerProgress, &Self::onBothDone, &Self::onConfirmed, &Self::onTimeOut,
        &Self::onTaskCancelled, &Self::onForceCancelled, &Self::onDivorce, &Self::onDivorceCancelled,
        &Self::onBlessed);
    // A refused line is recognised by its function text, which was kept when it was sent. Its wait
    // is then taken back, so the player may speak again at once.
    listen(ChatManager::singleton().refused, [this](const ChatHistory& line) {
        // Both kept texts are empty until something was said, so an ordinary line without a
        // function would match them.
        if (line.strExtend.empty()) return;
        if (line.strExtend == m_state.chatProposal) m_state.chatProposalSec = 0; // nobody has heard it
        if (line.strExtend == m_state.blessing) m_state.blessingSec = 0;
        childChanged(0);
    });
    // The clock starts with the first news about children and each firing starts the next. It
    // lives in m_state, so a reload drops it and the next childChanged creates another.
    listen(childChanged, [this](uint64_t) {
        if (m_state.second) return;
        m_state.second = DelayCaller::create([this] {
            m_state.second->start(1000);
            everySecond();
        });
        m_state.second->start(1000);
    });
}

void ChildDataManager::everySecond()
{
    const int64_t now = SSTimer::getServerTime();
    for (const auto& [id, child] : m_state.children) {
        // A deadline counts only while parting or while the task is running. Once both halves are
        // done, the child waits for the wedding and no longer times out.
        const bool isOverdue = child.deadline && now >= int64_t(child.deadline) &&
            (child.identityStatus == kParting || getMarriageTaskStatus(id) == Task::Running);
        // The entry is made empty on first use. As long as it holds a report no second one is
        // created, so the server isn't asked anew each second; when the child is no longer overdue
        // it is emptied, ready for a later deadline.
        auto& report = m_state.overdue[id];
        if (!isOverdue)
            report = nullptr;
        else if (!report)
            report = reportEnd(0, [this, id] { send(CMSG_WIFE_CHILD_MARRY_TIMEOUT_REQUEST{.childId = id}); });
    }
    // A proposal still stands in the very second of its expiry and goes in the next.
    if (std::erase_if(
            m_state.proposals, [now](const auto& proposal) { return int64_t(proposal.expiryTime) < now; }))
        proposalsChanged();
    const auto& [accepted, refused] = m_state.results;
    // Told when more than one second has passed since the last request: asked at 100, it is told
    // at 102 at the earliest. exchange empties the results before listeners run, so nothing is
    // told twice.
    if (now - m_state.proposalSec > 1 && !(accepted.empty() && refused.empty()))
        proposalsAnswered(std::exchange(m_state.results, {}));
}

// Proposals that others made

bool ChildDataManager::isOneFree() const
{
    return std::ranges::any_of(
        m_state.children, [](const auto& entry) { return entry.second.identityStatus == kSingle; });
}

bool ChildDataManager::requestMarryList()
{
    // Only a single child can accept, so without one the server isn't asked, and the list and its
    // unread mark are emptied here.
    if (isOneFree()) return send(CMSG_WIFE_CHILD_MARRY_LIST_REQUEST{});
    m_state.proposals.clear();
    m_state.isRead = true;
    proposalsChanged();
    return false;
}

void ChildDataManager::onProposals(const CMSG_WIFE_CHILD_MARRY_LIST_RETURN& m)
{
    m_state.proposals = m.proposals;
    // A list that was fetched counts as read; onNewProposal makes it unread again.
    m_state.isRead = true;
    proposalsChanged();
}

void ChildDataManager::onNewProposal(const CMSG_WIFE_SYNC_CHILD_NEW_APPLY_RECEIVE_INFO&)
{
    // Only the mark changes. The proposal itself comes with the next requestMarryList.
    m_state.isRead = false;
    proposalsChanged();
}

void ChildDataManager::requestRefuseMarry(uint64_t player, uint64_t child) const
{
    send(CMSG_WIFE_CHILD_MARRY_CANCEL_REQUEST{.playerId = player, .childId = child});
}

void ChildDataManager::requestRefuseAllMarry() const
{
    send(CMSG_WIFE_CHILD_MARRY_CANCEL_REQUEST{.refuseAll = 1});
}

void ChildDataManager::onRefused(const CMSG_WIFE_CHILD_MARRY_CANCEL_RETURN& m)
{
    if (m.refuseAll)
        m_state.proposals.clear();
    else
        removeProposal(m.playerId, m.childId);
    proposalsChanged();
}

void ChildDataManager::removeProposal(uint64_t player, uint64_t child)
{
    auto& list = m_state.proposals;
    // One player may propose for several children, so both ids have to match.
    const auto found = std::ranges::find_if(
        list, [=](const auto& proposal) { return proposal.playerId == player && proposal.childId == child; });
    if (found != list.end()) list.erase(found);
}

std::vector<uint64_t> ChildDataManager::findMatchMarryChildren(int officeLevel, int head) const
{
    const auto* looks = Posterity_avatarXml::singleton().getCellByKey(head);
    std::vector<uint64_t> found;
    // Fit are single children of the same office and the other gender. An unknown head has no
    // gender to compare and so finds nobody.
    for (const auto& [id, child] : m_state.children)
        if (looks && child.identityStatus == kSingle && child.officeLevel == officeLevel &&
            child.gender() != looks->Gender)
            found.push_back(id);
    return found;
}

void ChildDataManager::removeUnmatched()
{
    const auto isUnmatched = [this](const MarryRequestInfo& proposal) {
        return findMatchMarryChildren(proposal.officeLevel, proposal.headId).empty();
    };
    // Useful after a child has left kSingle: proposals that only it could have taken disappear.
    // There is no signal if all can stay.
    if (std::erase_if(m_state.proposals, isUnmatched)) proposalsChanged();
}

void ChildDataManager::requestAcceptMarry(uint64_t ownChild, uint64_t player, uint64_t child, bool isFromChat)
{
    // The two sets hold different children: answeredInChat the proposer's, saidYes the player's
    // own. Both are noted before sending, while the engagement itself waits for onAccepted.
    if (isFromChat) m_state.answeredInChat.insert(child);
    m_state.saidYes.insert(ownChild);
    send(CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST{
        .ownPlayerId = GetMainPlayer()->getQoxID(),
        .ownChildId = ownChild,
        .proposerPlayerId = player,
        .proposerChildId = child,
        .fromList = !isFromChat});
}

void ChildDataManager::onAccepted(const CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN& m)
{
    // The answer names both sides in either order, so the player's own child is found by which
    // player he is.
    const bool isFirst = GetMainPlayer()->isSelf(m.firstPlayerId);
    const uint64_t id = isFirst ? m.firstChildId : m.secondChildId;
    removeProposal(m.partner.playerId, m.partner.childId);
    auto* child = lookUp(m_state.children, id);
    // The proposal is gone already, so the list has changed even if the child isn't known here.
    if (!child) return proposalsChanged();
    child->partnerPlayerId = m.partner.playerId;
    child->partnerChildId = m.partner.childId;
    child->partnerHeadId = m.partner.headId;
    child->partnerOfficeLevel = m.partner.officeLevel;
    child->partnerPlayerName = m.partner.playerName;
    child->partnerChildName = m.partner.childName;
    child->partnerLeagueName = m.partner.leagueName;
    child->identityStatus = kEngaged;
    // Counted from the arrival of the answer: at 1000 with TaskTimes 600 it is 1600. everySecond
    // compares it with the server's time.
    child->deadline = uint64_t(SSTimer::getServerTime() + rules().TaskTimes);
    child->task = m.task;
    // 0 means that the wedding is still to be confirmed, and getMarriageTaskStatus relies on that.
    child->task.completionResult = 0;
    child->divorceCancelTime = 0;
    // Must follow the change of status, or this child would still count as a match for the rest.
    removeUnmatched();
    proposalsChanged();
    childChanged(id);
    engaged(id);
    // Erased after the signals, so that listeners of engaged can still ask hasSaidYes who
    // accepted.
    m_state.saidYes.erase(id); // after a divorce another player may say it
}

void ChildDataManager::onAcceptFailed(const CMSG_WIFE_CHILD_MARRY_ERROR_RETURN& m)
{
    if (!m.flag) return;
    // No child is picked out of this answer, so every yes still waiting is taken back.
    m_state.saidYes.clear();
    acceptFailed();
    requestMarryList(); // it may be gone
}

// His own proposals

ChildDataManager::MarriageCost ChildDataManager::getMarriageCost(int officeLevel, int head)
{
    const auto* looks = Posterity_avatarXml::singleton().getCellByKey(head);
    // The price depends on office and gender, and the gender comes from the head. If either row is
    // missing, the cost is all zeros.
    const auto* title =
        looks ? Posterity_jazzXml::singleton().getCellByKey(officeLevel, looks->Gender) : nullptr;
    if (!title) return {};
    return {priceOf(title->Marriageitem), title->MarriageGold};
}

bool ChildDataManager::canPay(const MarriageCost& cost)
{
    // Item and gold are both needed; the first call goes to the overload for a single price.
    return canPay(cost.item) && GetMainPlayer()->getValue(kAttrGold) >= cost.gold;
}

bool ChildDataManager::isUnlockRequestType(int type)
{
    return std::ranges::find(rules().RequestType, type) != rules().RequestType.end();
}

int64_t ChildDataManager::getSendMarryRemainTime() const
{
    // 0 stands for nothing said, or for a line that was refused. Said at 1000 with a RequestCD of
    // 60, there are 15 seconds left at 1045 and none from 1060 on.
    if (!m_state.chatProposalSec) return 0;
    return std::max<int64_t>(0, m_state.chatProposalSec + rules().RequestCD - SSTimer::getServerTime());
}

static bool tellInChat(ChatChannel channel, const std::string& function)
{
    const auto& self = *GetMainPlayer();
    return ChatManager::singleton().sendChatMessage(
        channel, "", self.getQoxID(), uint16_t(self.getServerId()), function);
}

bool ChildDataManager::proposeInChat(uint64_t id, ChatChannel channel)
{
    const auto* child = getChild(id);
    if (!child) return false;
    const std::string function =
        createMarryObject({GetMainPlayer()->getQoxID(), id, child->officeLevel, child->headId, child->name});
    // The wait begins only when the line went out. The text is kept for the listener in
    // initMarriage, which compares it with refused lines.
    if (!tellInChat(channel, function)) return false;
    m_state.chatProposal = function;
    m_state.chatProposalSec = SSTimer::getServerTime();
    return true;
}

int ChildDataManager::getProposalsLeft() const
{
    // Never below zero, even if more were sent than the rules now allow: 12 sent of 10 gives 0.
    return std::max(0, rules().RequestMAX - m_state.proposalsSent);
}

bool ChildDataManager::hasProposed(uint64_t player, uint64_t child) const
{
    const auto* children = lookUp(m_state.proposed, player);
    return children && children->contains(child);
}

void ChildDataManager::requestNewMarry(uint64_t child, const std::vector<uint64_t>& players)
{
    // The same player twice is one proposal: 5, 5, 7 counts as two.
    const std::set<uint64_t> each(players.begin(), players.end());
    if (each.empty()) return;
    // Stops a child who found a partner in the meantime, before anything is counted or sent. A
    // child that isn't known here passes.
    if (const auto* own = getChild(child); own && own->identityStatus != kSingle) // it costs something
        return showTip({.textId = "nothing_paid"});
    // Booked before the answer, so that hasProposed and getProposalsLeft are right at once. The
    // time set here also holds back the results until everySecond tells them together.
    for (const uint64_t player : each)
        m_state.proposed[player].insert(child);
    m_state.proposalsSent += int(each.size());
    m_state.proposalSec = SSTimer::getServerTime();
    send(CMSG_WIFE_CHILD_MARRY_NEW_REQUEST{.playerIds = each, .childId = child});
}

void ChildDataManager::onProposed(const CMSG_WIFE_CHILD_MARRY_NEW_RETURN& m)
{
    for (const auto& [result, players] : m.playerIds) {
        // Players are grouped by result, and 0 means that the proposal reached them. Nothing is
        // signalled here; several answers can add to the same lists first.
        auto& list = result ? m_state.results.refused : m_state.results.accepted;
        list.insert(list.end(), players.begin(), players.end());
    }
}

void ChildDataManager::requestRandomMarry(uint64_t child, bool isNew)
{
    const int64_t now = SSTimer::getServerTime();
    const auto* known = lookUp(m_state.candidates, child);
    // Candidates found earlier are shown again until their refresh time, without asking the
    // server. isNew asks regardless of that time.
    if (known && !isNew && now < getNextGlobalMarryRefreshTime(child)) return candidatesFound(*known);
    send(CMSG_WIFE_CHILD_MARRY_RANDOM_REQUEST{.childId = child});
}

int64_t ChildDataManager::getNextGlobalMarryRefreshTime(uint64_t child) const
{
    return lookUp(m_state.nextCandidates, child, 0);
}

void ChildDataManager::onCandidates(const CMSG_WIFE_CHILD_MARRY_RANDOM_RETURN& m)
{
    // The wait starts with an empty answer too, which leaves the candidates found before in place.
    m_state.nextCandidates[m.childId] = SSTimer::getServerTime() + rules().RandomCD;
    if (m.candidates.empty()) return noCandidates();
    if (!getChild(m.childId)) return;
    // Replaces the former candidates as a whole, so that old and new ones never mix.
    auto& found = m_state.candidates[m.childId] = {.child = m.childId};
    for (const auto& candidate : m.candidates)
        found.candidates.push_back(
            {.playerId = candidate.child.playerId,
             .childId = candidate.child.childId,
             .headId = candidate.child.headId,
             .leagueName = candidate.leagueName,
             .playerName = candidate.playerName,
             .childName = candidate.child.childName,
             .officeLevel = candidate.child.officeLevel});
    candidatesFound(found);
}

std::string ChildDataManager::getPlayerName(uint64_t player) const
{
    // The group chat is asked first; the candidates found earlier are the fallback, for players it
    // has no name for.
    const std::string name = GroupChatManager::getPlayerName(player);
    if (!name.empty()) return name;
    for (const auto& [child, found] : m_state.candidates)
        for (const auto& candidate : found.candidates)
            if (candidate.playerId == player) return candidate.playerName;
    return {};
}

void ChildDataManager::requestGetChildName(uint64_t id)
{
    auto* child = lookUp(m_state.children, id);
    const auto now = uint64_t(SSTimer::getServerTime());
    if (!child || now < child->nextPartnerNameTime) return;
    // Set when asking, not when answered, so a lost answer also uses up the day's question.
    child->nextPartnerNameTime = now + kDaySec;
    // Each child stands in the list once, and asking again moves it to the end. onPartnerName
    // relies on this order.
    std::erase(m_state.partnerAsked, id);
    m_state.partnerAsked.push_back(id);
    send(CMSG_WIFE_CHILD_GET_NAME_REQUEST{.childId = id});
}

// The partner has another name, or his player another account. The answer names that player, not the child: two of
// his may have married into one family.
void ChildDataManager::onPartnerName(const CMSG_WIFE_CHILD_GET_NAME_RETURN& m)
{
    // The first one asked whose partner belongs to that player gets the name. If children 4 and 9
    // both married into player 70's family and were asked in that order, the first answer goes to
    // 4 and, with the player's id unchanged, the second to 9.
    const auto asked = std::ranges::find_if(m_state.partnerAsked, [&](uint64_t id) {
        const auto* child = getChild(id);
        return child && child->partnerPlayerId == m.oldPartnerPlayerId;
    });
    const uint64_t named = asked == m_state.partnerAsked.end() ? 0 : *asked;
    std::erase(m_state.partnerAsked, named);
    for (auto& [id, child] : m_state.children) {
        // Children without a partner have 0 here and must not match an old id of 0.
        if (!child.partnerPlayerId || child.partnerPlayerId != m.oldPartnerPlayerId) continue;
        child.partnerPlayerId = m.newPartnerPlayerId;
        child.partnerPlayerName = m.partnerPlayerName;
        child.partnerLeagueName = m.partnerLeagueName;
        // The player's id, name and league hold for all children tied to him, but the child's name
        // only for the one asked about.
        if (id == named) child.partnerChildName = m.partnerChildName;
        childChanged(id);
    }
}

// The task of both

ChildDataManager::Task ChildDataManager::getMarriageTaskStatus(uint64_t id) const
{
    const auto* child = getChild(id);
    if (!child) return Task::None;
    // An engaged child is done when both halves are. A married one still counts as done while its
    // completionResult is 0, so the wedding can be shown; everything else has no task.
    if (child->identityStatus == kEngaged)
        return child->task.ownPartDone && child->task.partnerPartDone ? Task::Done : Task::Running;
    return child->identityStatus == kMarried && !child->task.completionResult ? Task::Done : Task::None;
}

int ChildDataManager::getTaskGoal()
{
    const auto rows = Posterity_taskXml::singleton().getDataArr();
    // An empty table gives a goal of 0, which a progress of 0 already reaches.
    return rows.empty() ? 0 : rows[0]->Progress;
}

bool ChildDataManager::isOwnTaskDone(uint64_t id) const
{
    const auto* child = getChild(id);
    // Either the mark from the server or enough progress will do, as onOwnProgress updates only
    // the progress.
    return child && (child->task.ownPartDone || int(child->task.progress) >= getTaskGoal());
}

int ChildDataManager::getChildMarriageTaskBothCompleteNum() const
{
    return int(std::ranges::count_if(m_state.children, [this](const auto& entry) {
        return getMarriageTaskStatus(entry.first) == Task::Done;
    }));
}

bool ChildDataManager::isTaskCompleteAndTimeOut(uint64_t id) const
{
    const auto* child = getChild(id);
    // The wait runs from taskCompleteTime: done at 1000 with TaskForceTimes 300, it is over from
    // 1300 on. A running task never gets here.
    return child && getMarriageTaskStatus(id) == Task::Done &&
        SSTimer::getServerTime() >= int64_t(child->taskCompleteTime) + rules().TaskForceTimes;
}

void ChildDataManager::requestTaskProgress(uint64_t id) const
{
    if (!getChild(id)) return;
    // The answers come separately: the own progress is stored in the child, the partner's is only
    // passed on.
    send(CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_REQUEST{.childId = id});
    send(CMSG_WIFE_CHILD_GET_TASK_PROGRESS_REQUEST{.childId = id});
}

void ChildDataManager::onOwnProgress(const CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_RETURN& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
    child->task.progress = m.progress;
    childChanged(m.childId);
}

void ChildDataManager::onPartnerProgress(const CMSG_WIFE_CHILD_GET_TASK_PROGRESS_RETURN& m)
{
    // Not kept anywhere, so a screen has to be listening when it comes.
    partnerProgress(m.childId, m.progress);
}

void ChildDataManager::onBothDone(const CMSG_WIFE_SYNC_CHILD_TASK_COMPLETE_INFO& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
    child->task.ownPartDone = child->task.partnerPartDone = 1;
    child->identityStatus = kEngaged;
    // Ends the time limit of the task. From now on taskCompleteTime counts, for
    // isTaskCompleteAndTimeOut.
    child->deadline = 0;
    child->taskCompleteTime = m.taskCompleteTime;
    childChanged(m.childId);
}

void ChildDataManager::requestMarryTaskComplete(uint64_t id) const
{
    send(CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_REQUEST{.childId = id});
}

void ChildDataManager::onConfirmed(const CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_RETURN& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
    child->deadline = 0;
    child->identityStatus = kMarried;
    // With 0 the child is married but its task still reads as Done. Only 1 raises married, after
    // childChanged, so listeners find the new status.
    child->task.completionResult = m.completionResult;
    childChanged(m.childId);
    if (m.completionResult == 1) married(m.childId);
}

void ChildDataManager::requestCancelMarryTask(uint64_t id) const
{
    send(CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_REQUEST{.childId = id});
}

void ChildDataManager::requestForceCancelMarryTask(uint64_t id) const
{
    send(CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_REQUEST{.childId = id});
}

std::string ChildDataManager::getMarriageBonus(uint64_t id) const
{
    const auto* child = getChild(id);
    const auto* buff = child ? CBuffEffect::singleton().getBuffEffectData(int(child->firstTalent)) : nullptr;
    if (!buff || child->identityStatus != kMarried) return {};
    char text[32];
    // The conversion to double comes first, so that the product can't overflow an int and the
    // fraction survives. A ValueShow of 2000 and a MarriageAdd of 5000 make 10.00%.
    const double percent = double(buff->ValueShow) * rules().MarriageAdd / 1'000'000;
    // In languages written from right to left the sign stands before the number: %10.00.
    std::snprintf(text, sizeof text, textDirection().rightToLeft ? "%%%.2f" : "%.2f%%", percent);
    return text;
}

// Parting

void ChildDataManager::requestDivorceMarry(uint64_t id) const
{
    send(CMSG_WIFE_CHILD_MARRY_DIVORCE_REQUEST{.childId = id});
}

void ChildDataManager::requestCancelDivorceMarry(uint64_t id) const
{
    send(CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_REQUEST{.childId = id});
}

void ChildDataManager::onDivorce(const CMSG_WIFE_CHILD_MARRY_DIVORCE_RETURN& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
    // The partner's data stays, since the divorce can still be called off until the deadline.
    child->identityStatus = kParting;
    child->deadline = uint64_t(SSTimer::getServerTime() + rules().DivorceTime);
    child->divorceInitiator = uint8_t(m.divorceInitiator);
    childChanged(m.childId);
}

void ChildDataManager::onDivorceCancelled(const CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_RETURN& m)
{
    auto* child = lookUp(m_state.children, m.childId);
    if (!child) return;
    child->identityStatus = kMarried;
    // Without this everySecond could take the old deadline up again at the next parting. The
    // task's result is untouched, so a confirmed wedding isn't shown again.
    child->deadline = 0;
    child->divorceCancelTime = m.divorceCancelTime;
    childChanged(m.childId);
}

void ChildDataManager::resetChildMarryInfo(uint64_t id)
{
    // The common end of time-outs and of both ways to cancel the task. Everything about the
    // partner goes, and the child is free for new proposals.
    auto* child = lookUp(m_state.children, id);
    if (!child) return;
    child->partnerPlayerId = child->partnerChildId = 0;
    child->partnerHeadId = 0;
    child->partnerOfficeLevel = 0;
    child->partnerPlayerName = child->partnerChildName = child->partnerLeagueName = "";
    child->identityStatus = kSingle;
    child->task = {};
    child->deadline = child->divorceCancelTime = child->taskCompleteTime = 0;
    child->divorceInitiator = 0;
    // A report that was already made must not stand in the way of the next engagement's deadline.
    m_state.overdue.erase(id);
    childChanged(id);
}

// Blessings

int64_t ChildDataManager::getBlessingWait() const
{
    // Counted like getSendMarryRemainTime, but with its own start and BlessingCD.
    if (!m_state.blessingSec) return 0;
    return std::max<int64_t>(0, m_state.blessingSec + rules().BlessingCD - SSTimer::getServerTime());
}

bool ChildDataManager::shareForBlessings(uint64_t id)
{
    const auto* child = getChild(id);
    // Tests the wait itself, so a second call within it sends nothing and returns false.
    if (!child || getBlessingWait()) return false;
    const std::string function = createMarryBless(
        {GetMainPlayer()->getQoxID(), id, child->officeLevel, child->headId, child->name},
        {child->partnerPlayerId, child->partnerChildId, uint8_t(child->partnerOfficeLevel),
         child->partnerHeadId, child->partnerChildName});
    // As with proposals, a line that couldn't be sent starts no wait.
    if (!tellInChat(eCC_League, function)) return false;
    m_state.blessing = function;
    m_state.blessingSec = SSTimer::getServerTime();
    return true;
}

void ChildDataManager::requestBlessMarry(uint64_t player, uint64_t child)
{
    // Each child can be blessed once until onNewDay empties the set or a new list from the server
    // replaces it.
    if (!m_state.blessed.contains(child))
        send(CMSG_WIFE_CHILD_BLESSING_LIKE_REQUEST{.playerId = player, .childId = child});
}

void ChildDataManager::onBlessed(const CMSG_WIFE_CHILD_BLESSING_LIKE_RETURN& m)
{
    // Marked before the signal, so listeners of blessed already get true from checkClickedBless.
    m_state.blessed.insert(m.childId);
    blessed(m.rewards);
}
