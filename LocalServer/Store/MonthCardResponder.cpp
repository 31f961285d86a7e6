#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Xml/MonthCard.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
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

// What a card has yet to bring; days that he forgot are gone.
static Prizes restOf(
    const CMSG_MONTH_CARD_INFO::MonthCardInfo& card, const Month_cardXml::Cell& row, int64_t now)
{
    const int64_t left = std::max<int64_t>(0, card.endTime - now);
    const int64_t days = left / kDaySec + (!card.receivedToday && left % kDaySec);
    const auto times = int32_t(std::min<int64_t>(days, row.Days - card.receivedDays));
    Prizes rest;
    if (times > 0) append(rest, row.DailyReward);
    for (auto& gift : rest)
        gift.value *= times;
    return rest;
}

static const OnPaid s_cardPaid([](PaidPack& paid) {
    const auto* row = Month_cardXml::singleton().getCellByKey(paid.packType);
    if (!row) return;
    auto& card = cardsOf(paid.server)[paid.packType];
    const int64_t now = paid.server.now();
    sendGifts(paid.server, restOf(card, *row, now)); // a slow store may have sold two
    card = {.cardId = paid.packType, .endTime = std::max(now, card.endTime) + row->Days * kDaySec};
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
