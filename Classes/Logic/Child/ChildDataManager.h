#pragma once
#include "Config/Xml/Posterity.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Logic/ReportEnd.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Social/ChatElements.h"

struct ClientChildInfo : ChildInfo {
    const Posterity_avatarXml::Cell* looks() const; // null: the table has none
    const Posterity_jazzXml::Cell* title() const;
    int gender() const { return looks() ? looks()->Gender : 0; }
    int maxLevel() const; // with it the child is grown up
    int expOfLevel() const;
    bool isGrowing() const { return identityStatus == 0; }
    bool isBaby() const { return isGrowing() && level <= 1; }
    std::string picture() const; // the whole figure, at the present age
    std::string icon() const;
    std::string calledName() const;
};
std::string childCalled(const std::string& name); // a new-born one may have no name yet

struct ChildMarriageProposeGlobalData { // partners whom the server found
    uint64_t child = 0;
    std::vector<MarryRequestInfo> candidates;
};

struct ChildStudyResult {
    uint64_t child = 0;
    int subject = 0, experience = 0; // the place on the wheel that it came to, counted from 1
    int oldLevel = 0, newLevel = 0, oldTalent = 0, newTalent = 0;
};

// The player's children: what they learn, how they grow up, and whom they marry. Marriages are in
// ChildDataManager_Marriage.
class ChildDataManager final : public Manager<ChildDataManager> {
public:
    enum Status { kGrowing = 0, kSingle = 7, kEngaged, kMarried, kParting };
    enum Tab { kBabies, kYouths, kCouples };
    Signal<uint64_t> childChanged; // 0: all of them
    Signal<uint64_t> childBorn;
    Signal<const ChildStudyResult&> studied;
    // for a tutorial, once the child has been shown
    void raiseForFirst(const char* event, Status reached) const;
    Signal<const CMSG_WIFE_CHILD_NAME_RETURN&> renamed; // or refused
    Signal<uint64_t> trained;                           // its new talents wait to be chosen from; 0: refused

    void init();
    void OnGameReloaded() override;
    void onNewDay() override;

    const ClientChildInfo* getChild(uint64_t id) const { return lookUp(m_state.children, id); }
    bool hasChildren() const { return !m_state.children.empty(); }
    std::vector<uint64_t> getChildCatalogueTabData(Tab tab) const; // the most advanced first
    int getChildNumByMontherId(int wife) const;
    int getChildNumLimitedByMontherId(int wife) const; // 0: the tables don't say
    int getChildrenAllTipCount() const;                // all that waits for the player
    int getFreeStudyNumAllChild() const;               // children who may still study for nothing today
    bool hasFreeStudy(uint64_t id) const;
    int getTalentPower(uint64_t id, int code) const; // 100103: talent 1001 at its third level
    static int getSecondTalentPower(int buff);
    static std::string getSpecialTrain2BuffIcon(int buff);
    std::vector<int> getChildTrainBuffPreview(uint64_t id) const; // second talents that training may bring
    static const Posterity_baseXml::Cell& rules();
    // The first name is free. While its answer is awaited no other one is sent: that would cost.
    void requestChangeChildName(uint64_t id, const std::string& name);
    bool isNameFree(uint64_t id) const; // the first one, unless the server may have heard of another
    bool isFirstNameAwaited(uint64_t id) const;

    struct Price {
        int item = 0, count = 0;
    };
    Price studyPrice(int times) const;         // 1 or 10
    void requestStudy(uint64_t id, int times); // the day's first one is free

    // Training for grown-up children. The old talent stays until the player chooses.
    static Price trainingPrice(int times)
    {
        return priceOf(times == 1 ? rules().TrainItem1 : rules().TrainItem10);
    }
    static bool canPay(Price price);
    void requestExercise(uint64_t id, int times);
    void requestReplaceAttribute(uint64_t id, int buff) const;
    void requestExerciseResultCancel(uint64_t id) const;

    // Proposals that others made
    Signal<> proposalsChanged;
    Signal<> acceptFailed; // somebody was faster
    const std::vector<MarryRequestInfo>& getMarryRequestList() const { return m_state.proposals; }
    bool hasMarryRequestUnRead() const { return !m_state.isRead && isOneFree(); }
    bool requestMarryList(); // false: none of his children can marry
    void requestRefuseMarry(uint64_t player, uint64_t child) const;
    void requestRefuseAllMarry() const;
    // Of the player's own; the proposal stays in the list until the answer.
    void requestAcceptMarry(uint64_t ownChild, uint64_t player, uint64_t child, bool isFromChat);
    // For this one of his own; else another player has.
    bool hasSaidYes(uint64_t child) const { return m_state.saidYes.contains(child); }
    bool checkAppliedChatMarriage(uint64_t child) const { return m_state.answeredInChat.contains(child); }
    std::vector<uint64_t> findMatchMarryChildren(int officeLevel, int head) const;

    // His own proposals
    struct ProposalResult {
        std::vector<uint64_t> accepted, refused; // players who got it, and who can't
    };
    Signal<const ProposalResult&> proposalsAnswered;
    struct MarriageCost {
        Price item;
        int gold = 0;
    };
    static MarriageCost getMarriageCost(int officeLevel, int head);
    static bool canPay(const MarriageCost& cost);
    static bool isUnlockRequestType(int type);
    int64_t getSendMarryRemainTime() const;                  // until the next one in a chat
    bool proposeInChat(uint64_t child, ChatChannel channel); // false: he may not speak now
    int getProposalsLeft() const;                            // today
    bool hasProposed(uint64_t player, uint64_t child) const;
    void requestNewMarry(uint64_t child, const std::vector<uint64_t>& players);
    Signal<const ChildMarriageProposeGlobalData&> candidatesFound;
    Signal<> noCandidates;
    void requestRandomMarry(uint64_t child, bool isNew); // those found before, unless he wants new ones
    int64_t getNextGlobalMarryRefreshTime(uint64_t child) const;
    std::string getPlayerName(uint64_t player) const; // of one to whom he proposed; empty: not known

    // The task of both, and the wedding
    enum class Task { None, Running, Done };
    Signal<uint64_t> engaged, married;
    Signal<uint64_t, uint32_t> partnerProgress; // of this child's partner
    Signal<const std::vector<ChildBlessingReward>&> blessed;
    Task getMarriageTaskStatus(uint64_t id) const;
    static int getTaskGoal();
    bool isOwnTaskDone(uint64_t id) const; // his half of it
    int getChildMarriageTaskBothCompleteNum() const;
    bool isTaskCompleteAndTimeOut(uint64_t id) const; // the partner let him wait too long
    void requestTaskProgress(uint64_t id) const;      // of both
    void requestGetChildName(uint64_t id); // what the partner and his parent are called now: once a day
    void requestMarryTaskComplete(uint64_t id) const;
    std::string getMarriageBonus(uint64_t id) const; // how much more a married child's first talent gives
    void requestCancelMarryTask(uint64_t id) const;
    void requestForceCancelMarryTask(uint64_t id) const;
    void requestDivorceMarry(uint64_t id) const;
    void requestCancelDivorceMarry(uint64_t id) const;
    int64_t getBlessingWait() const;     // until he may ask for blessings again
    bool shareForBlessings(uint64_t id); // in the chat of the league
    void requestBlessMarry(uint64_t player, uint64_t child);
    bool checkClickedBless(uint64_t child) const { return m_state.blessed.contains(child); }

private:
    static Price priceOf(const ItemCount& price) { return {price.id, price.count}; }
    void onName(const CMSG_WIFE_CHILD_NAME_RETURN& m);
    void onTrained(const CMSG_WIFE_CHILD_EXERCISE_RETURN& m);
    void onReplaced(const CMSG_WIFE_CHILD_REPLACE_RETURN& m);
    void onTrainingDropped(const CMSG_WIFE_CHILD_EXERCISE_CANCE_RETURN& m);

    bool isOneFree() const; // grown up, and without a partner
    void initMarriage();
    void onProposals(const CMSG_WIFE_CHILD_MARRY_LIST_RETURN& m);
    void onNewProposal(const CMSG_WIFE_SYNC_CHILD_NEW_APPLY_RECEIVE_INFO&);
    void onRefused(const CMSG_WIFE_CHILD_MARRY_CANCEL_RETURN& m);
    void onProposed(const CMSG_WIFE_CHILD_MARRY_NEW_RETURN& m);
    void onCandidates(const CMSG_WIFE_CHILD_MARRY_RANDOM_RETURN& m);
    void onAccepted(const CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN& m);
    void onAcceptFailed(const CMSG_WIFE_CHILD_MARRY_ERROR_RETURN& m);
    void onPartnerName(const CMSG_WIFE_CHILD_GET_NAME_RETURN& m);
    void onOwnProgress(const CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_RETURN& m);
    void onPartnerProgress(const CMSG_WIFE_CHILD_GET_TASK_PROGRESS_RETURN& m);
    void onBothDone(const CMSG_WIFE_SYNC_CHILD_TASK_COMPLETE_INFO& m);
    void onConfirmed(const CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_RETURN& m);
    void onTimeOut(const CMSG_WIFE_CHILD_MARRY_TIMEOUT_RETURN& m) { resetChildMarryInfo(m.childId); }
    void onTaskCancelled(const CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_RETURN& m)
    {
        resetChildMarryInfo(m.childId);
    }
    void onForceCancelled(const CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_RETURN& m)
    {
        resetChildMarryInfo(m.childId);
    }
    void onDivorce(const CMSG_WIFE_CHILD_MARRY_DIVORCE_RETURN& m);
    void onDivorceCancelled(const CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_RETURN& m);
    void onBlessed(const CMSG_WIFE_CHILD_BLESSING_LIKE_RETURN& m);
    void resetChildMarryInfo(uint64_t id);
    void removeProposal(uint64_t player, uint64_t child);
    void removeUnmatched(); // proposals that no child can take any more
    void everySecond();

    void onChildren(const CMSG_WIFE_SYNC_CHILD_INFO& m);
    void onBorn(const CMSG_WIFE_CHILD_GET_NEW_RETURN& m);
    void tellBirth(uint64_t id); // once
    void onFreeStudy(const CMSG_WIFE_CHILD_STUDY_FREE_RETURN& m);
    void onPaidStudy(const CMSG_WIFE_CHILD_STUDY_GOLD_RETURN& m);
    void learn(const auto& m, const std::vector<uint32_t>& subjects);

    struct State {
        std::map<uint64_t, ClientChildInfo> children;
        bool areKnown = false;                  // their list has come
        std::set<uint64_t> born;                // whose birth was told
        std::map<uint64_t, Pending> firstNames; // the free ones, by child
        std::set<uint64_t> studies, trainings;  // the children for whom he has asked for some
        std::vector<MarryRequestInfo> proposals;
        bool isRead = true;
        int proposalsSent = 0;                        // today
        int64_t chatProposalSec = 0, blessingSec = 0; // when he last asked
        int64_t proposalSec = 0;                      // results that come together are told together
        ProposalResult results;
        std::map<uint64_t, std::set<uint64_t>> proposed; // by player: the children
        std::set<uint64_t> answeredInChat, blessed;
        std::set<uint64_t> saidYes;                                    // for these of his own
        std::map<uint64_t, ChildMarriageProposeGlobalData> candidates; // by child
        std::map<uint64_t, int64_t> nextCandidates;
        std::vector<uint64_t> partnerAsked;         // the children whose partner's name is awaited
        std::map<uint64_t, DelayCallerPtr> overdue; // by child: the server is asked to end it
        DelayCallerPtr second;
        std::string chatProposal, blessing; // what he said then
    } m_state;
};

inline ChildDataManager& children()
{
    return ChildDataManager::singleton();
}
