#include "LocalServer/Map/MarchCosts.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Xml/Dominion.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/WarLetters.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/BuildupMsg.h"

MarchCosts::MarchCosts(LocalServer& server)
    : m_server(server),
      m_own(server.data<Travels>("Travels")),
      m_rallies(server.data<std::map<int64_t, Price>>("RallyPrices"))
{
}

void MarchCosts::pay(const March& m, int fights)
{
    payFightsBack(m, -fights);
    if (isScout(m.kind)) m_server.earn(kAttrFood, -foodOfScout(m_server, m.target));
    if (m.kind == kMarchHolyMonster) payAttack(1);
}

void MarchCosts::payBack(const March& m)
{
    payFightsBack(m, lookUp(m_own.fights, m.id, 1));
    if (m.kind == kMarchHolyMonster) payAttack(-1);
    const auto rally = m_rallies.extract(m.id);
    if (!rally) return;
    const Price& price = rally.mapped();
    m_server.earn(kPaidIn, price.gold);
    OwnLeague& league = ownLeague(m_server);
    if (!price.leagueMoney || league.id != price.league) return;
    league.money += price.leagueMoney;
    m_server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = league.money});
}

void MarchCosts::payFightsBack(const March& m, int fights)
{
    if (isOneOf(m.kind, {kMarchMonster, kMarchBoss}))
        m_server.earn(kAttrVigour, int64_t(CGlobalConfig::singleton().getVigourCost(m.kind)) * fights);
}

void MarchCosts::payForRally(int64_t id, const CMSG_START_BUILDUP& request)
{
    const auto* dominion =
        CDominionConfig::singleton().getConfig(int(int64_t(request.targetId) - kDominions));
    if (!dominion) return;
    Price& price = m_rallies[id];
    if (request.buildupContext) { // who calls it pays in the league's place
        price.gold = CGlobalConfig::singleton().Gold_cost;
        return m_server.earn(kPaidIn, -price.gold);
    }
    OwnLeague& league = ownLeague(m_server);
    price.leagueMoney = std::min(league.money, uint64_t(std::max(0, dominion->Attack_Cost)));
    price.league = league.id;
    league.money -= price.leagueMoney;
    m_server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = league.money});
}

void MarchCosts::payAttack(int64_t count)
{
    const auto* rule = DominiondefendbaseXml::singleton().getCellByIndex(0);
    if (!rule) return;
    auto& [left, nextSec] = m_own.attacks;
    left = std::clamp<int64_t>(left - count, 0, rule->max_attack);
    nextSec = left == rule->max_attack ? 0 : nextSec ? nextSec : m_server.now() + rule->attack_cd;
    tellAttacks();
}

void MarchCosts::regainAttacks()
{
    const auto* rule = DominiondefendbaseXml::singleton().getCellByIndex(0);
    auto& [left, nextSec] = m_own.attacks;
    if (!m_server.hasEnded(nextSec)) return tellAttacks();
    while (rule && nextSec && nextSec <= m_server.now())
        nextSec = ++left < rule->max_attack ? nextSec + rule->attack_cd : 0;
    tellAttacks();
}

void MarchCosts::tellAttacks() const
{
    m_server.setExtra(81, m_own.attacks.first);
    m_server.setExtra(82, m_own.attacks.second);
}
