#include "Config/Xml/ScienceGrow.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/ScienceGrowMsg.h"

namespace {
struct Growth {
    std::map<int32_t, uint8_t> taken;
    std::set<uint8_t> bought;
};
enum { kFree = 1, kPaid = 2 };
} // namespace

static const Tech_grow_lvXml::Head* allRewards()
{
    const auto& groups = Tech_grow_lvXml::singleton().getDataArr();
    return groups.empty() ? nullptr : groups[0];
}

static uint8_t stageOf(const Growth& own) // the first that still has a free reward
{
    if (allRewards())
        for (const auto* row : allRewards()->getDataArr()) {
            const auto taken = own.taken.find(row->ID);
            if (taken == own.taken.end() || !(taken->second & kFree)) return uint8_t(row->PackType);
        }
    return 1;
}

static Responder scienceGrow([](LocalServer& server) {
    auto& own = server.data<Growth>("ScienceGrow");
    const auto give = [&](int32_t reward, uint8_t parts, std::vector<NumberValue>& items) {
        const auto* row = allRewards() ? allRewards()->getCellByKey(reward) : nullptr;
        if (!row) return;
        if (parts & kFree && row->FreeReward.id)
            items.push_back({row->FreeReward.id, int32_t(row->FreeReward.count)});
        if (parts & kPaid)
            for (const auto& paid : row->PayReward)
                items.push_back({paid.id, int32_t(paid.count)});
        own.taken[reward] |= parts;
    };
    server.onEnter([&] {
        CMSG_SYNC_SCIENCE_GROW_INFO all{.stage = stageOf(own)};
        static_cast<std::map<int32_t, uint8_t>&>(all.takenRewards) = own.taken;
        static_cast<std::set<uint8_t>&>(all.boughtStages) = own.bought;
        server.push(all);
    });
    server.on<CMSG_GET_SCIENCE_GROW_AWARD_REQUEST>([&, give](auto& request) {
        CMSG_GET_SCIENCE_GROW_AWARD_RETURN answer{.rewardLevel = request.rewardLevel};
        give(request.rewardLevel, request.rewardFlags, answer.items);
        addAll(server, answer.items);
        answer.rewardFlags = own.taken[request.rewardLevel];
        answer.stage = stageOf(own);
        server.push(answer);
    });
    server.on<CMSG_GET_ALL_SCIENCE_GROW_AWARD_REQUEST>([&, give](auto&) {
        CMSG_GET_ALL_SCIENCE_GROW_AWARD_RETURN answer;
        const uint8_t stage = stageOf(own);
        answer.rewardFlags = own.bought.contains(stage) ? kFree | kPaid : kFree;
        constexpr int kReached = 8; // research levels that a new player has soon
        for (const auto* row : allRewards()->getDataArr())
            if (row->PackType == stage && row->NeedTechPoint <= kReached && !own.taken.contains(row->ID)) {
                give(row->ID, answer.rewardFlags, answer.items);
                answer.rewardLevels.insert(row->ID);
            }
        addAll(server, answer.items);
        answer.stage = stageOf(own);
        server.push(answer);
    });
    server.onCommand("researchpack", [&](std::istream&) {
        own.bought.insert(stageOf(own));
        server.push(CMSG_SYNC_SCIENCE_GROW_GIFT_INFO{.boughtStage = stageOf(own)});
    });
});
