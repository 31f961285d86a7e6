#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Xml/MonthCard.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Store/MonthCardMsg.h"

using Cards = std::map<int32_t, CMSG_MONTH_CARD_INFO::MonthCardInfo>;

static Cards& cardsOf(LocalServer& server)
{
    return server.data<Cards>("MonthCard");
}

static void tellCards(LocalServer& server)
{
    CMSG_MONTH_CARD_INFO all;
    for (const auto& [id, card] : cardsOf(server))
        all.cards.push_back(card);
    server.push(all);
}

static const OnPaid s_cardPaid([](PaidPack& paid) {
    const auto* row = Month_cardXml::singleton().getCellByKey(paid.packType);
    if (!row) return;
    cardsOf(paid.server)[paid.packType] = {
        .cardId = paid.packType, .endTime = paid.server.now() + row->Days * kDaySec};
    tellCards(paid.server);
});

static const EffectSource s_cardEffects(
    [](LocalServer& server) {
        std::vector<int> effects;
        for (const auto& [id, card] : cardsOf(server)) {
            const auto* row = Month_cardXml::singleton().getCellByKey(id);
            const auto* buff = row ? CBuffConfig::singleton().getBuff(row->BuffID) : nullptr;
            if (buff && card.endTime > server.now())
                effects.insert(effects.end(), buff->EffectID.begin(), buff->EffectID.end());
        }
        return effects;
    },
    false);

static Responder monthCard([](LocalServer& server) {
    auto& own = cardsOf(server);
    const auto payAgain = [&] {
        for (auto& [id, card] : own)
            card.receivedToday = 0;
    };
    server.onNewDay(payAgain, LocalServer::kMorning);
    server.onEnter([&] {
        if (own.empty() && !server.isNewPlayer)
            own[312] = {.cardId = 312, .receivedDays = 2, .endTime = server.now() + 5 * kDaySec};
        tellCards(server);
    });
    server.on<CMSG_MONTH_CARD_REWARD_REQUEST>([&](auto& request) {
        const auto* row = Month_cardXml::singleton().getCellByKey(request.cardId);
        const auto card = own.find(request.cardId);
        if (!row || card == own.end() || card->second.receivedToday ||
            card->second.receivedDays >= row->Days || card->second.endTime <= server.now())
            return;
        card->second.receivedToday = 1;
        ++card->second.receivedDays;
        addAll(server, row->DailyReward);
        server.push(CMSG_MONTH_CARD_REWARD_RETURN{.cardId = request.cardId});
    });
});
