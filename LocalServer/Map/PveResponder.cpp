#include "Config/Xml/Pve.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/BattleTroops.h"
#include "Protocol/Map/PveMsg.h"

namespace {
struct Campaign {
    std::map<uint32_t, std::map<uint32_t, uint8_t>> stars; // by chapter, by section
    int claimed = 0;                                       // the stage of the day's reward
    bool hasResult = false;                                // of the last battle
};
} // namespace

bool& isBattleReported(LocalServer& server)
{
    return server.data<Campaign>("Pve").hasResult;
}

static Responder pve([](LocalServer& server) {
    auto& own = server.data<Campaign>("Pve");
    const auto tellStars = [&] {
        CMSG_SYNC_PVE_CHAPTER_INFO all{.rewardStage = own.claimed};
        for (const auto& [chapter, stars] : own.stars)
            all.chapters.push_back({int32_t(chapter), stars});
        server.push(all);
    };
    server.onNewDay([&] { own.claimed = 0; }, LocalServer::kMorning);
    server.onEnter([&, tellStars] {
        tellStars();
        server.push(CMSG_SYNC_PVE_QUICK_LOGIN{.state = own.hasResult});
    });
    server.on<CMSG_PVE_CHALLENGE_REQUEST>([&](auto& request) {
        own.hasResult = false;
        server.push(CMSG_PVE_CHALLENGE_RETURN{.troops = enlist(server, request.troops)});
    });
    server.on<CMSG_PVE_BATTLE_RESULE_REQUEST>([&, tellStars](auto& request) {
        own.hasResult = true;
        if (request.isPve && request.stars) {
            const int chapter = request.stageId / 1000, section = request.stageId % 1000;
            const auto* row = Pve_chapterXml::singleton().getCellByKey(chapter, section);
            uint8_t& best = own.stars[uint32_t(chapter)][uint32_t(section)];
            for (; row && best < std::min<uint8_t>(request.stars, 3); ++best)
                addAll(server, best == 0 ? row->Reward1 : best == 1 ? row->Reward2 : row->Reward3);
            tellStars();
        }
        if (!request.isPve && request.stars) villageWon(server, request.stageId);
        server.push(CMSG_PVE_BATTLE_RESULE_RETURN{.won = request.stars > 0});
    });
    server.on<CMSG_PVE_DAILY_REWARD_REQUEST>([&](auto& request) {
        const auto* row = Pve_daily_rewardXml::singleton().getCellByKey(request.stage);
        if (own.claimed || !row) return;
        CMSG_PVE_DAILY_REWARD_RETURN reply{.stage = request.stage};
        for (const auto& item : row->DropItem1)
            (item.kind == 1 ? reply.commonRewards : reply.items).push_back({item.itemId, item.count});
        if (const auto& others = row->DropShow; !others.empty()) // one of them, by chance, which takes turns
            reply.items.push_back({others[size_t(server.now()) % others.size()], 1});
        for (const auto& [attribute, count] : reply.commonRewards)
            server.earn(attribute, count);
        addAll(server, reply.items);
        own.claimed = request.stage;
        server.push(reply);
    });
});
