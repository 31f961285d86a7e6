#include "Config/Xml/ScienceGrow.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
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

static Growth& growthOf(LocalServer& server)
{
    return server.data<Growth>("ScienceGrow");
}

static uint8_t openParts(const Growth& own, const Tech_grow_lvXml::Cell& row) // that are not taken yet
{
    const auto taken = own.taken.find(row.ID);
    const int parts = own.bought.contains(uint8_t(row.PackType)) ? kFree | kPaid : kFree;
    return uint8_t(parts & ~(taken == own.taken.end() ? 0 : taken->second));
}

// The first that still has a reward for him; after them all, the first whose pack he can buy.
static uint8_t stageOf(const Growth& own)
{
    uint8_t last = 1, toBuy = 0;
    if (allRewards())
        for (const auto* row : allRewards()->getDataArr()) {
            last = uint8_t(row->PackType);
            if (openParts(own, *row)) return last;
            if (!toBuy && !own.bought.contains(last)) toBuy = last;
        }
    return toBuy ? toBuy : last;
}

static void tellStages(LocalServer& server)
{
    const Growth& own = growthOf(server);
    CMSG_SYNC_SCIENCE_GROW_INFO all{.stage = stageOf(own)};
    static_cast<std::map<int32_t, uint8_t>&>(all.takenRewards) = own.taken;
    static_cast<std::set<uint8_t>&>(all.boughtStages) = own.bought;
    server.push(all);
}

static const OnPaid s_sciencePaid([](PaidPack& paid) {
    for (const auto* row : Tech_grow_typeXml::singleton().getDataArr()) {
        if (row->PackID != paid.packType) continue;
        growthOf(paid.server).bought.insert(uint8_t(row->PackType));
        paid.server.push(CMSG_SYNC_SCIENCE_GROW_GIFT_INFO{.boughtStage = uint8_t(row->PackType)});
        tellStages(paid.server); // it may be a stage that he had left behind
    }
});

static Responder scienceGrow([](LocalServer& server) {
    auto& own = growthOf(server);
    const auto give = [&](int32_t reward, int wanted, std::vector<NumberValue>& items) {
        const auto* row = allRewards() ? allRewards()->getCellByKey(reward) : nullptr;
        const bool isReached = row && levelsOfSciences(server) >= row->NeedTechPoint;
        const int parts = isReached ? wanted & openParts(own, *row) : 0;
        if (parts & kFree && row->FreeReward.id)
            items.push_back({row->FreeReward.id, int32_t(row->FreeReward.count)});
        if (parts & kPaid)
            for (const auto& paid : row->PayReward)
                items.push_back({paid.id, int32_t(paid.count)});
        if (parts) own.taken[reward] |= uint8_t(parts);
    };
    server.onEnter([&] { tellStages(server); });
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
        for (const auto* row : allRewards()->getDataArr())
            if (row->PackType == stage && row->NeedTechPoint <= levelsOfSciences(server) &&
                openParts(own, *row)) {
                give(row->ID, answer.rewardFlags, answer.items);
                answer.rewardLevels.insert(row->ID);
            }
        addAll(server, answer.items);
        answer.stage = stageOf(own);
        server.push(answer);
    });
});
