#include "Config/Item.h"
#include "LocalServer/Bag.h"
#include "Protocol/ChildMsg.h"

namespace {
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
};
} // namespace

static Responder child([](LocalServer& server) {
    auto& own = server.data<Children>("Child");
    server.onEnter([&] {
        CMSG_WIFE_SYNC_CHILD_INFO all{.proposalsRead = 1};
        for (const auto& [id, child] : own.own)
            all.children[id] = child;
        server.push(all);
    });
    const auto study =
        [&](ChildInfo& child) { // each subject gives ten times its place, a level takes 50 for each
            own.subject = own.subject * 7 % 10 + 1;
            child.experience += 10 * own.subject;
            for (; child.experience >= 50u * child.level && child.level < 5;
                 ++child.level, ++child.firstTalent)
                child.experience -= 50 * child.level;
            if (child.level == 5) child.identityStatus = 7;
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
    const auto pay = [&](int32_t item, int32_t count) { // what is missing costs gold
        const int32_t missing = std::max(0, count - server.data<Bag>("Item").counts[item]);
        addItems(server, item, missing - count);
        const auto* row = ItemConfig::singleton().getItemInofByID(item);
        if (missing && row) server.earn(1, -int64_t(row->Price) * missing);
    };
    server.on<CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST>([&, study, answer, pay](auto& request) {
        auto& child = own.own[request.childId];
        CMSG_WIFE_CHILD_STUDY_GOLD_RETURN reply;
        for (uint32_t i = 0; i < request.count; ++i)
            reply.studyResults.push_back(study(child));
        pay(10008, int(request.count));
        server.push(answer(reply, child));
    });
    server.on<CMSG_WIFE_CHILD_EXERCISE_REQUEST>([&, pay](auto& request) {
        auto& child = own.own[request.childId];
        static constexpr uint32_t kTalents[] = {200102, 200201, 200101};
        CMSG_WIFE_CHILD_EXERCISE_RETURN reply{.childId = request.childId};
        for (uint32_t i = 0; i < std::min(request.count, 3u); ++i)
            reply.trainingCandidates.push_back(kTalents[own.talent++ % 3]);
        child.trainingCandidates = reply.trainingCandidates;
        pay(10105, int(request.count));
        server.push(reply);
    });
    server.on<CMSG_WIFE_CHILD_REPLACE_REQUEST>([&](auto& request) {
        auto& child = own.own[request.childId];
        child.secondTalent = request.secondTalent;
        child.trainingCandidates.clear();
        server.push(CMSG_WIFE_CHILD_REPLACE_RETURN{
            .childId = request.childId, .secondTalent = request.secondTalent});
    });
    server.on<CMSG_WIFE_CHILD_EXERCISE_CANCEL_REQUEST>([&](auto& request) {
        own.own[request.childId].trainingCandidates.clear();
        server.push(CMSG_WIFE_CHILD_EXERCISE_CANCE_RETURN{.childId = request.childId});
    });
    server.on<CMSG_WIFE_CHILD_NAME_REQUEST>([&](auto& request) {
        auto& child = own.own[request.childId];
        child.name = request.name;
        ++child.renameCount;
        server.push(CMSG_WIFE_CHILD_NAME_RETURN{.childId = request.childId, .name = request.name});
    });
});
