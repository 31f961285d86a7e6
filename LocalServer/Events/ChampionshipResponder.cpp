#include "Config/Xml/Championship.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Events/ChampionshipMsg.h"

namespace {
struct Championship {
    uint32_t signedWeeks = 0;
    std::set<uint32_t> packages;
    std::map<uint32_t, uint32_t> taken; // by level
    bool isNewSeason = false;           // nobody has earned experience yet
};
constexpr int kEvent = 660, kExperience = 26, kWeeks = 4, kFrame = 6;
} // namespace

static const OnPaid s_package([](PaidPack& paid) {
    const auto* row = Championship_packageXml::singleton().getCellByKey(paid.smallGift);
    if (!row) return;
    paid.server.data<Championship>("Championship").packages.insert(uint32_t(paid.smallGift));
    paid.server.push(CMSG_SYNC_CHAMPIONSHIP_GIFT_ID{.giftId = uint32_t(paid.smallGift)});
    paid.server.earn(kExperience, row->Exp);
});

// What the player has done, by chance of the task's number: some of each state.
static ChampionshipQuestData questOf(const Championship_taskXml::Cell& row, int week)
{
    ChampionshipQuestData quest{.questId = uint32_t(row.Id), .week = uint32_t(week)};
    const int state = (row.Id + week) % 3;
    if (state == 0) quest.finishCount = uint32_t(row.Num), quest.state = 3;
    if (state == 1) quest.finishCount = uint32_t(row.Num / 2), quest.progress = uint32_t(row.Progress / 2);
    return quest;
}

static Prizes takeLevels(LocalServer& server, Championship& own) // of the season's first list
{
    Prizes gifts;
    const auto* levels = Championship_lvXml::singleton().getHeadByKey(1);
    for (size_t i = 0; levels && i < levels->getDataArr().size(); ++i) {
        const auto* level = levels->getDataArr()[i];
        if (server.has(kExperience) < level->UpgradeExp) continue;
        const uint32_t open = own.packages.empty() ? 1 : 3, fresh = open & ~own.taken[uint32_t(level->ID)];
        own.taken[uint32_t(level->ID)] |= open;
        if (fresh & 1 && level->OrdinaryReward.id > 0)
            gifts.push_back({level->OrdinaryReward.id, level->OrdinaryReward.count});
        if (fresh & 2) append(gifts, level->AdvancedReward);
    }
    return gifts;
}

static Responder championship([](LocalServer& server) {
    auto& own = server.data<Championship>("Championship");
    const auto tellAll = [&] {
        CMSG_SYN_ALL_QUEST_CHAMPIONSHIP all{.signedWeeks = own.signedWeeks};
        for (const auto* row : Championship_taskXml::singleton().getDataArr()) {
            for (const int week : row->Weeks)
                all.quests.push_back(questOf(*row, week));
            if (row->Weeks.empty()) all.quests.push_back(questOf(*row, 0));
        }
        all.boughtPackages = own.packages;
        all.receivedRewards = own.taken;
        server.push(all);
    };
    onNewRound(server, kEvent, [&] {
        sendGifts(server, takeLevels(server, own));
        own = {.isNewSeason = true};
    });
    server.onEnter([&, tellAll] {
        if (std::exchange(own.isNewSeason, false)) server.earn(kExperience, -server.has(kExperience));
        const EventPeriod period = periodOf(server, kEvent); // a season, with its weeks a little short
        const auto season = uint32_t(period.end - period.begin);
        server.push(CMSG_SYNC_CHAMPIONSHIP_CONFIG{
            .beginTime = uint64_t(period.begin),
            .endTime = uint64_t(period.begin) + 52 * uint64_t(season),
            .seasonDuration = season,
            .breakDuration = season,
            .weekDuration = season / kWeeks,
            .advanceDisplayTime = 86'400});
        tellAll();
        CMSG_SYNC_CHAMPIONSHIP_BOX_ID frames;
        if (!own.packages.empty()) frames.chatBoxIds = {kFrame};
        server.push(frames);
    });
    server.on<CMSG_QUEST_CHAMPIONSHIP_REQUEST>([tellAll](auto&) { tellAll(); });
    server.on<CMSG_GAIN_EXP_REWARD_REQUEST>([&](auto& request) {
        own.signedWeeks |= 1u << (request.week - 1);
        if (const auto* rules = Championship_baseXml::singleton().getHeadByIndex(0))
            server.earn(kExperience, rules->CheckInExp);
        server.push(CMSG_GAIN_EXP_REWARD_RETURN{.result = 0, .signedWeeks = own.signedWeeks});
    });
    server.on<CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP>([&](auto& request) {
        for (const auto& [number, kinds] : request.claimFlags) {
            const auto* level =
                Championship_lvXml::singleton().getCellByKey(request.rewardRound, int(number));
            const uint32_t fresh = uint32_t(kinds) & ~own.taken[number];
            own.taken[number] |= fresh;
            if (!level) continue;
            if (fresh & 1) addItems(server, level->OrdinaryReward.id, level->OrdinaryReward.count);
            if (fresh & 2) addAll(server, level->AdvancedReward);
        }
        server.push(CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP{
            .result = 1, .receivedRewards = own.taken, .rewardRound = request.rewardRound});
    });
});
