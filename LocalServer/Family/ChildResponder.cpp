#include "Base/DateTime.h"
#include "Base/WordFilters.h"
#include "Config/Item.h"
#include "Config/Xml/Posterity.h"
#include "Engine/Core/Json.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Family/Offspring.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Power.h"
#include "Protocol/Social/ChatElements.h"

namespace {
struct Suitor { // who says yes when he has thought about it
    MarryRequestInfo partner;
    int64_t answerTime = 0;
};
struct Children {
    std::map<uint64_t, ChildInfo> own = {
        {9001,
         {.childId = 9001,
          .headId = 1,
          .experience = 60,
          .firstTalent = 100103,
          .level = 3,
          .officeLevel = 1,
          .name = "Nib",
          .motherId = 1,
          .firstTalentId = 1001}},
        {9002,
         {.childId = 9002,
          .headId = 2,
          .firstTalent = 100207,
          .secondTalent = 200101,
          .level = 7,
          .officeLevel = 2,
          .name = "Dottie",
          .motherId = 2,
          .identityStatus = 7,
          .firstTalentId = 1002}},
        {9003,
         {.childId = 9003,
          .headId = 4,
          .firstTalent = 100301,
          .level = 1,
          .officeLevel = 1,
          .name = "Wren",
          .motherId = 3,
          .firstTalentId = 1003}}};
    uint32_t subject = 4; // on the wheel
    uint32_t talent = 0;  // the next one that training brings
    std::vector<MarryRequestInfo> proposals;
    bool hasProposals = false;                           // they came once
    std::map<uint64_t, std::vector<uint64_t>> marriages; // what their records don't keep: see `Kept`
    bool areRead = false;
    std::map<uint64_t, Suitor> suitors; // by the own child
    uint32_t proposalsSent = 0;         // today, and what else is remembered only for a day
    std::set<uint64_t> blessed;
    std::map<uint64_t, std::set<uint64_t>> proposed; // by the player who was asked
    uint32_t candidates = 0;                         // that he has seen

    static Children ofNewPlayer() { return {.own = {}, .hasProposals = true, .areRead = true}; }
};
enum Kept { kInitiator, kCancelTime, kCompleteTime, kCount };
enum Status { kSingle = 7, kEngaged, kMarried, kParting };
constexpr int64_t kPartnerSec = 60;

bool isFree(const Children& own, const MarryRequestInfo& partner) // none of his others has married it
{
    return std::ranges::none_of(
        own.own, [&](const auto& each) { return each.second.partnerChildId == partner.childId; });
}

bool isWilling(LocalServer& server, uint64_t other, const ChildInfo& child) // but not Baron Grumbold
{
    return other != uint64_t(County::kGrumbold.id) &&
        isFree(server.data<Children>("Child"), childOf(server, other, child));
}

const Posterity_baseXml::Cell& rules()
{
    static const Posterity_baseXml::Cell s_none{};
    const auto rows = Posterity_baseXml::singleton().getDataArr();
    return rows.empty() ? s_none : *rows[0];
}

uint64_t& kept(Children& own, uint64_t child, Kept what)
{
    auto& values = own.marriages[child];
    values.resize(kCount);
    return values[what];
}

// Who is a partner's parent, as he is called now.
void renew(LocalServer& server, uint64_t parent, std::string& name, std::string& league)
{
    if (!parent) return;
    asResident(
        server, parent, [&](const County::Resident& who) { name = who.name, league = who.league.shortName; });
}

void engage(LocalServer& server, uint64_t id, const MarryRequestInfo& partner);

// Both tell the same story: the partner's half is done after a minute.
void tend(LocalServer& server, uint64_t id)
{
    auto& own = server.data<Children>("Child");
    ChildInfo& child = own.own[id];
    if (child.identityStatus != kEngaged || !child.deadline) return;
    const int64_t began = int64_t(child.deadline) - rules().TaskTimes;
    const bool isPartnerReady = server.now() >= began + kPartnerSec;
    if (std::exchange(child.task.partnerPartDone, isPartnerReady) != isPartnerReady) // he may look on
        server.push(CMSG_WIFE_CHILD_GET_TASK_PROGRESS_RETURN{.childId = id, .progress = 1});
    if (!child.task.partnerPartDone)
        server.later(double(began + kPartnerSec - server.now()) + 1, [&server, id] { tend(server, id); });
    if (!child.task.ownPartDone || !child.task.partnerPartDone) return;
    child.deadline = 0;
    kept(own, id, kCompleteTime) = uint64_t(server.now());
    server.push(
        CMSG_WIFE_SYNC_CHILD_TASK_COMPLETE_INFO{.childId = id, .taskCompleteTime = uint64_t(server.now())});
}

void engage(LocalServer& server, uint64_t id, const MarryRequestInfo& partner)
{
    auto& own = server.data<Children>("Child");
    ChildInfo& child = own.own[id];
    if (child.identityStatus != kSingle || !isFree(own, partner)) return;
    child.identityStatus = kEngaged;
    child.partnerPlayerId = partner.playerId;
    child.partnerChildId = partner.childId;
    child.partnerHeadId = partner.headId;
    child.partnerOfficeLevel = partner.officeLevel;
    child.partnerPlayerName = partner.playerName;
    child.partnerChildName = partner.childName;
    child.partnerLeagueName = partner.leagueName;
    child.deadline = uint64_t(server.now() + rules().TaskTimes);
    child.task = {};
    std::erase_if(own.proposals, [&](const auto& proposal) { return proposal.childId == partner.childId; });
    if (const auto* title =
            Posterity_jazzXml::singleton().getCellByKey(child.officeLevel, isSon(child.headId) ? 1 : 2)) {
        addItems(server, title->Marriageitem.id, -title->Marriageitem.count);
        server.earn(kAttrGold, -title->MarriageGold);
    }
    server.push(CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN{
        .firstPlayerId = partner.playerId,
        .firstChildId = partner.childId,
        .secondPlayerId = uint64_t(server.playerId),
        .secondChildId = id,
        .partner = partner});
    tend(server, id);
}

void awaitAnswer(LocalServer& server, uint64_t id)
{
    auto& own = server.data<Children>("Child");
    const auto left = double(std::max<int64_t>(0, own.suitors[id].answerTime - server.now()));
    server.later(left, [&server, &own, id] {
        if (const auto suitor = own.suitors.extract(id)) engage(server, id, suitor.mapped().partner);
    });
}

void court(LocalServer& server, uint64_t id, uint64_t other)
{
    constexpr int kThinkingSec = 10;
    auto& own = server.data<Children>("Child");
    own.suitors[id] = {childOf(server, other, own.own[id]), server.now() + kThinkingSec};
    awaitAnswer(server, id);
}

void askFor(LocalServer& server, const ChildInfo& child) // somebody who has not yet asked for another one
{
    auto& own = server.data<Children>("Child");
    for (const uint64_t other : parents(server, Among::County)) {
        MarryRequestInfo suitor = childOf(server, other, child);
        const bool hasAsked = std::ranges::count(own.proposals, suitor.childId, &MarryRequestInfo::childId);
        if (hasAsked || !isWilling(server, suitor.playerId, child)) continue;
        suitor.expiryTime = uint64_t(server.now() + 30 * kDaySec);
        own.proposals.push_back(suitor);
        own.areRead = false;
        return;
    }
}

void part(LocalServer& server, uint64_t id)
{
    auto& own = server.data<Children>("Child");
    ChildInfo& child = own.own[id];
    child.identityStatus = kSingle;
    child.partnerPlayerId = child.partnerChildId = child.deadline = 0;
    child.partnerHeadId = 0;
    child.partnerOfficeLevel = 0;
    child.partnerPlayerName = child.partnerChildName = child.partnerLeagueName = "";
    child.task = {};
    own.marriages.erase(id);
}
} // namespace

int64_t powerOfChildren(LocalServer& server)
{
    int64_t all = 0;
    const auto add = [&all](const auto* row) { all += row ? row->Power : 0; };
    for (const auto& [id, child] : server.data<Children>("Child").own) {
        const auto first = int(child.firstTalent), second = int(child.secondTalent);
        const int level = child.identityStatus == kMarried ? 0 : first % 100; // 0: that of the married
        add(Posterity_stunt1Xml::singleton().getCellByKey(first / 100, level));
        if (child.identityStatus) add(Posterity_stunt2Xml::singleton().getCellByKey(second / 100, second));
    }
    return all;
}

static const PowerSource s_children("Children", powerOfChildren);

// He comes as often as chance would have it, until she has all that she wants, and to Tilda after the first game.
void callStork(LocalServer& server, int mother, int favour, int games)
{
    constexpr int kTilda = 3, kWhole = 10'000;
    constexpr uint64_t kFirst = 9001;
    auto& own = server.data<Children>("Child");
    const auto* row = Posterity_haremXml::singleton().getCellByKey(mother, favour);
    const auto* library = row ? Posterity_libraryXml::singleton().getHeadByKey(row->LibraryID) : nullptr;
    const auto looks = uint64_t(Posterity_avatarXml::singleton().getDataArr().size());
    if (!library || library->getDataArr().empty() || !looks || row->Probability <= 0) return;
    const bool comes =
        games % std::max(1, kWhole / row->Probability) == 0 || (mother == kTilda && games == 1);
    const auto isHers = [=](const auto& each) { return int(each.second.motherId) == mother; };
    if (!comes || std::ranges::count_if(own.own, isHers) >= row->NumLimit) return;
    const uint64_t id = own.own.empty() ? kFirst : own.own.rbegin()->first + 1;
    const auto* born = library->getCellByIndex(int(id % library->getDataArr().size()));
    own.own[id] = {
        .childId = id,
        .headId = uint8_t(1 + (id + 2) % looks),
        .firstTalent = uint32_t(born->Stunt1ID * 100 + 1),
        .level = 1,
        .officeLevel = uint8_t(born->Jazz),
        .motherId = uint8_t(mother)};
    server.later(
        5, [&server, &own, id] { server.push(CMSG_WIFE_CHILD_GET_NEW_RETURN{.child = own.own[id]}); });
}

// A proposal finds somebody after ten seconds, a wedding blessings after five.
void hearOfChildren(LocalServer& server, int channel, const std::string& extension)
{
    constexpr int kMarryRequest = 27, kMarryBless = 28;
    const Json::Value said = parseJson(extension);
    const int type = said.isObject() && said["type"].isInt() ? said["type"].asInt() : 0;
    if ((type != kMarryRequest && type != kMarryBless) || !said["ChildID"].isIntegral()) return;
    const uint64_t id = said["ChildID"].asUInt64();
    auto& own = server.data<Children>("Child");
    if (!own.own.contains(id)) return;
    if (type == kMarryRequest) {
        for (const uint64_t other : parents(server, channel == eCC_League ? Among::League : Among::County))
            if (isWilling(server, other, own.own[id])) return court(server, id, other);
        return;
    }
    ChildMarryTask& task = own.own[id].task;
    task.progress = task.ownPartDone = 1; // whether he waits for them or not
    server.later(5, [&server, id] {
        server.push(CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_RETURN{.childId = id, .progress = 1});
        tend(server, id);
    });
}

static Responder marriage([](LocalServer& server) {
    auto& own = server.data<Children>("Child");
    server.onEnter([&] {
        for (const auto& [id, child] : own.own)
            tend(server, id);
        for (const auto& [id, suitor] : own.suitors)
            awaitAnswer(server, id);
    });
    server.onNewDay([&] {
        for (auto& [id, child] : own.own)
            child.studiesToday = 0;
        own.proposalsSent = 0;
        own.blessed.clear();
        own.proposed.clear();
    });

    // Who asks, and who is asked
    server.on<CMSG_WIFE_CHILD_MARRY_LIST_REQUEST>([&](auto&) {
        own.areRead = true;
        std::erase_if(
            own.proposals, [now = uint64_t(server.now())](const auto& one) { return one.expiryTime <= now; });
        for (MarryRequestInfo& one : own.proposals)
            renew(server, one.playerId, one.playerName, one.leagueName);
        server.push(CMSG_WIFE_CHILD_MARRY_LIST_RETURN{.proposals = own.proposals});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_CANCEL_REQUEST>([&](auto& request) {
        std::erase_if(own.proposals, [&](const auto& proposal) {
            return request.refuseAll ||
                (proposal.playerId == request.playerId && proposal.childId == request.childId);
        });
        server.push(CMSG_WIFE_CHILD_MARRY_CANCEL_RETURN{
            .playerId = request.playerId, .childId = request.childId, .refuseAll = request.refuseAll});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST>([&](auto& request) {
        const auto child = own.own.find(request.ownChildId);
        const bool isSingle = child != own.own.end() && child->second.identityStatus == kSingle;
        if (isSingle) {
            MarryRequestInfo partner = childOf(server, request.proposerPlayerId, child->second);
            partner.childId = request.proposerChildId;
            if (isFree(own, partner)) return engage(server, request.ownChildId, partner);
        }
        server.push(CMSG_WIFE_CHILD_MARRY_ERROR_RETURN{.childId = request.ownChildId, .flag = 1});
    });
    // Whose child is married says no.
    server.on<CMSG_WIFE_CHILD_MARRY_NEW_REQUEST>([&](auto& request) {
        CMSG_WIFE_CHILD_MARRY_NEW_RETURN reply;
        uint64_t willing = 0;
        for (const uint64_t player : request.playerIds) {
            own.proposed[player].insert(request.childId);
            const bool isRefused = !isWilling(server, player, own.own[request.childId]);
            reply.playerIds[isRefused].insert(player);
            if (!isRefused && !willing) willing = player;
        }
        own.proposalsSent += uint32_t(request.playerIds.size());
        server.push(reply);
        if (willing) court(server, request.childId, willing);
    });
    server.on<CMSG_WIFE_CHILD_MARRY_RANDOM_REQUEST>([&](auto& request) {
        CMSG_WIFE_CHILD_MARRY_RANDOM_RETURN reply{.childId = request.childId};
        const auto others = parents(server, Among::County);
        for (size_t i = 0; i < others.size() && reply.candidates.size() < 3; ++i) { // others each time
            const uint64_t other = others[(2 + own.candidates++) % others.size()];
            const MarryRequestInfo one = childOf(server, other, own.own[request.childId]);
            if (!isFree(own, one)) continue;
            reply.candidates.push_back(
                {one.playerName,
                 one.leagueName,
                 {one.playerId, one.childId, one.childName, one.officeLevel, one.headId}});
        }
        server.push(reply);
    });
    server.on<CMSG_WIFE_CHILD_GET_NAME_REQUEST>([&](auto& request) {
        ChildInfo& child = own.own[request.childId];
        renew(server, child.partnerPlayerId, child.partnerPlayerName, child.partnerLeagueName);
        server.push(CMSG_WIFE_CHILD_GET_NAME_RETURN{
            .newPartnerPlayerId = child.partnerPlayerId,
            .oldPartnerPlayerId = child.partnerPlayerId,
            .partnerPlayerName = child.partnerPlayerName,
            .partnerLeagueName = child.partnerLeagueName,
            .partnerChildName = child.partnerChildName});
    });

    // The task, the wedding, and parting
    server.on<CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_REQUEST>([&](auto& request) {
        server.push(CMSG_WIFE_CHILD_GET_SELF_TASK_PROGRESS_RETURN{
            .childId = request.childId, .progress = own.own[request.childId].task.progress});
    });
    server.on<CMSG_WIFE_CHILD_GET_TASK_PROGRESS_REQUEST>([&](auto& request) {
        server.push(CMSG_WIFE_CHILD_GET_TASK_PROGRESS_RETURN{
            .childId = request.childId, .progress = own.own[request.childId].task.partnerPartDone});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_REQUEST>([&](auto& request) {
        ChildInfo& child = own.own[request.childId];
        child.identityStatus = kMarried;
        child.task.completionResult = 1;
        server.push(
            CMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_RETURN{.childId = request.childId, .completionResult = 1});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_TIMEOUT_REQUEST>([&](auto& request) {
        if (!server.hasEnded(int64_t(own.own[request.childId].deadline))) return;
        part(server, request.childId);
        server.push(CMSG_WIFE_CHILD_MARRY_TIMEOUT_RETURN{.childId = request.childId});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_REQUEST>([&](auto& request) {
        part(server, request.childId);
        server.push(CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_RETURN{.childId = request.childId});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_REQUEST>([&](auto& request) {
        part(server, request.childId);
        server.push(CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_RETURN{.childId = request.childId});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_DIVORCE_REQUEST>([&](auto& request) {
        ChildInfo& child = own.own[request.childId];
        child.identityStatus = kParting;
        child.deadline = uint64_t(server.now() + rules().DivorceTime);
        kept(own, request.childId, kInitiator) = 1;
        server.push(CMSG_WIFE_CHILD_MARRY_DIVORCE_RETURN{.childId = request.childId, .divorceInitiator = 1});
    });
    server.on<CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_REQUEST>([&](auto& request) {
        ChildInfo& child = own.own[request.childId];
        child.identityStatus = kMarried;
        child.deadline = 0;
        uint64_t& next = kept(own, request.childId, kCancelTime);
        next = uint64_t(server.now() + rules().DivorceCD);
        server.push(CMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_RETURN{
            .childId = request.childId, .divorceCancelTime = next});
    });
    server.on<CMSG_WIFE_CHILD_BLESSING_LIKE_REQUEST>([&](auto& request) {
        if (!own.blessed.insert(request.childId).second) return;
        const auto [item, count] = rules().BlessingReward;
        addItems(server, item, count);
        server.push(CMSG_WIFE_CHILD_BLESSING_LIKE_RETURN{
            .playerId = request.playerId,
            .childId = request.childId,
            .rewards = {{uint32_t(item), uint32_t(count)}}});
    });
});

static const EffectSource s_childEffects(
    [](LocalServer& server) {
        std::vector<int> effects;
        for (const auto& [id, child] : server.data<Children>("Child").own) {
            effects.insert(effects.end(), {int(child.firstTalent), int(child.secondTalent)});
            if (child.identityStatus == kMarried)
                effects.push_back(int(child.firstTalent)); // see MarriageAdd
        }
        return effects;
    },
    false);

static std::vector<int> tricksOf(const ChildInfo& child) // that training may bring it
{
    for (const auto* library : Posterity_libraryXml::singleton().getDataArr())
        for (const auto* row : library->getDataArr())
            if (row->Stunt1ID == int(child.firstTalent / 100))
                return {row->Stunt2Rreview.begin(), row->Stunt2Rreview.end()};
    return {};
}

static Responder child([](LocalServer& server) {
    auto& own = server.data<Children>("Child");
    server.onEnter([&] {
        if (!std::exchange(own.hasProposals, true)) // two sons for the first grown-up daughter
            for (int i = 0; i < 2; ++i)
                askFor(server, own.own[9002]);
        CMSG_WIFE_SYNC_CHILD_INFO all{.proposalsSent = own.proposalsSent, .proposalsRead = own.areRead};
        all.blessedChildren = own.blessed;
        all.proposedChildren = own.proposed;
        for (const auto& [id, child] : own.own) {
            ChildInfo& told = all.children[id] = child;
            renew(server, told.partnerPlayerId, told.partnerPlayerName, told.partnerLeagueName);
            told.firstTalentId = child.firstTalent / 100;
            told.divorceInitiator = uint8_t(kept(own, id, kInitiator));
            told.divorceCancelTime = kept(own, id, kCancelTime);
            told.taskCompleteTime = kept(own, id, kCompleteTime);
        }
        server.push(all);
    });
    const auto study = [&](ChildInfo& child) { // with the last level of its office it is grown up
        own.subject = own.subject * 7 % 11;    // each of the ten, in turn
        const auto* subject = Posterity_raiseXml::singleton().getCellByKey(int(own.subject));
        child.experience += subject ? uint32_t(subject->EXP) : 0;
        const auto* office = Posterity_lvXml::singleton().getHeadByKey(child.officeLevel);
        const size_t last = office ? office->getDataArr().size() : 0;
        for (; child.level < last; ++child.level, ++child.firstTalent) {
            const auto needed = uint32_t(office->getCellByKey(child.level)->Exp);
            if (child.experience < needed) break;
            child.experience -= needed;
        }
        if (last && child.level >= last) {
            child.identityStatus = kSingle;
            if (const auto tricks = tricksOf(child); !tricks.empty())
                child.secondTalent = uint32_t(tricks[0]);
            askFor(server, child);
            if (!own.areRead) server.push(CMSG_WIFE_SYNC_CHILD_NEW_APPLY_RECEIVE_INFO{});
        }
        return own.subject;
    };
    const auto answer = [](auto reply, const ChildInfo& child) {
        reply.childId = child.childId;
        reply.experience = child.experience;
        reply.firstTalent = child.firstTalent;
        reply.secondTalent = child.secondTalent;
        reply.level = child.level;
        return reply;
    };
    server.on<CMSG_WIFE_CHILD_STUDY_FREE_REQUEST>([&, study, answer](auto& request) {
        auto& child = own.own[request.childId];
        ++child.studiesToday;
        const uint32_t subject = study(child);
        server.push(answer(CMSG_WIFE_CHILD_STUDY_FREE_RETURN{.studyResult = subject}, child));
    });
    const auto pay = [&](const ItemCount& price) { // what is missing costs gold
        buyMissing(server, price.id, price.count);
        addItems(server, price.id, -price.count);
    };
    server.on<CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST>([&, study, answer, pay](auto& request) {
        auto& child = own.own[request.childId];
        CMSG_WIFE_CHILD_STUDY_GOLD_RETURN reply;
        for (uint32_t i = 0; i < request.count && child.identityStatus < kSingle; ++i)
            reply.studyResults.push_back(study(child));
        ItemCount price = request.count > 1 ? rules().RiseItem10 : rules().RiseItem;
        const auto lessons = int32_t(reply.studyResults.size()); // fewer when it has grown up meanwhile
        price.count = std::min(price.count, rules().RiseItem.count * lessons);
        pay(price);
        server.push(answer(reply, child));
    });
    server.on<CMSG_WIFE_CHILD_EXERCISE_REQUEST>([&, pay](auto& request) {
        auto& child = own.own[request.childId];
        CMSG_WIFE_CHILD_EXERCISE_RETURN reply{.childId = request.childId};
        const auto tricks = tricksOf(child);
        const auto next = [&] { return uint32_t(tricks[own.talent++ % tricks.size()]); };
        for (uint32_t i = 0; !tricks.empty() && i < request.count; ++i) {
            const uint32_t trick = next();
            reply.trainingCandidates.push_back(trick == child.secondTalent ? next() : trick); // something new
        }
        child.trainingCandidates = reply.trainingCandidates;
        pay(request.count > 1 ? rules().TrainItem10 : rules().TrainItem1);
        server.push(reply);
    });
    server.on<CMSG_WIFE_CHILD_REPLACE_REQUEST>([&](auto& request) {
        auto& child = own.own[request.childId];
        child.secondTalent = request.secondTalent;
        child.trainingCandidates.clear();
        server.push(
            CMSG_WIFE_CHILD_REPLACE_RETURN{.childId = request.childId, .secondTalent = request.secondTalent});
    });
    server.on<CMSG_WIFE_CHILD_EXERCISE_CANCEL_REQUEST>([&](auto& request) {
        own.own[request.childId].trainingCandidates.clear();
        server.push(CMSG_WIFE_CHILD_EXERCISE_CANCE_RETURN{.childId = request.childId});
    });
    server.on<CMSG_WIFE_CHILD_NAME_REQUEST>([&](auto& request) {
        auto& child = own.own[request.childId];
        if (!CNameFilterWords::singleton().allows(request.name))
            return server.push(CMSG_WIFE_CHILD_NAME_RETURN{.childId = request.childId, .result = 1});
        child.name = request.name;
        if (child.renameCount++) server.earn(kAttrGold, -rules().RenameGold); // the first one is free
        server.push(CMSG_WIFE_CHILD_NAME_RETURN{.childId = request.childId, .name = request.name});
    });
});
