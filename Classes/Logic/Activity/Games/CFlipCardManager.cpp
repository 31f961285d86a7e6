#include "Logic/Activity/Games/CFlipCardManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Tip.h"

static const Treasure_cardXml::Cell* cardRules()
{
    return Treasure_cardXml::singleton().getCellByKey(1);
}

static const CFlipCardManager::Card* cardOf(const TreasureCardRewardData& data)
{
    return Treasure_card_dropXml::singleton().getCellByKey(data.dropId, data.entryId);
}

void CFlipCardManager::init()
{
    using Self = CFlipCardManager;
    receive(&Self::onInfo, &Self::onBoard, &Self::onTurn);
    for (const int page : kPages)
        EventOperationsManager::singleton().add(
            page,
            {.round = [this, page] { return getRound(page); },
             .tips = [this] { return int(isHaveRedTip()); },
             .leads = [this, page] { return getRound(page).isRunning(); }});
    listen(ItemManager::singleton().itemsChanged, [this](auto&, const ItemManager::Ids& ids) {
        if (getPage() && std::ranges::count(ids, getUseItemAndNum().id)) change();
    });
}

void CFlipCardManager::onNewDay()
{
    if (!cardRules() || !cardRules()->Refresh_everyday) return;
    m_state.info.refreshCount = 0;
    change();
}

EventTimes::Round CFlipCardManager::getRound(int page) const
{
    if (page != getPage()) return {};
    return EventTimes{
        .begin = m_state.info.beginTime,
        .end = m_state.info.endTime,
        .beforeSec = cardRules() ? cardRules()->ShowTime : 0}
        .now();
}

const Treasure_card_skinXml::Cell* CFlipCardManager::getSkin() const
{
    return Treasure_card_skinXml::singleton().getCellByKey(getPage());
}

std::vector<const CFlipCardManager::Card*> CFlipCardManager::getBoard() const
{
    std::vector<const Card*> cards;
    for (const auto& data : m_state.board)
        cards.push_back(cardOf(data));
    return cards;
}

const CFlipCardManager::Card* CFlipCardManager::getTurned(int position) const
{
    const auto* data = lookUp(m_state.info.flippedCards, uint8_t(position));
    return data ? cardOf(*data) : nullptr;
}

NumberValue CFlipCardManager::getUseItemAndNum() const
{
    const int turn = std::min(countTurned() + 1, kCards);
    const auto* row = Treasure_card_ShuffleXml::singleton().getCellByKey(getPage(), turn);
    return row ? NumberValue{row->Cost_item.id, row->Cost_item.count} : NumberValue{};
}

bool CFlipCardManager::canPayNext() const
{
    const NumberValue cost = getUseItemAndNum();
    return ItemManager::singleton().getItemCount(cost.id) >= cost.value;
}

int CFlipCardManager::getReflashGoldNum() const
{
    const auto& prices = Treasure_card_refreshXml::singleton();
    const int paid = cardRules() ? m_state.info.refreshCount - cardRules()->Refresh_free : -1;
    if (paid < 0) return 0;
    const auto* row = prices.getCellByKey(paid + 1);
    if (!row) row = prices.getCellByKey(int(prices.getDataArr().size())); // the last price goes on
    return row ? row->Cost_gold : 0;
}

bool CFlipCardManager::isHaveRedTip() const
{
    return getRound(getPage()).isRunning() && getUseItemAndNum().id && canPayNext();
}

int CFlipCardManager::getNextTimes() const
{
    const Card* last = getTurned(m_state.info.lastPosition);
    return last && last->Type == Multiplier ? last->ItemID : 1;
}

void CFlipCardManager::requestNewBoard()
{
    if (!isNewBoardUseful()) return showTip({.textId = "nothing_paid"}); // after the last card one comes free
    m_state.isBoardDue = true;
    send(CMSG_TREASURE_CARD_REFRESH_REQUEST{});
}

void CFlipCardManager::change()
{
    changed();
    for (const int page : kPages)
        EventOperationsManager::singleton().change(page);
}

void CFlipCardManager::onInfo(const CMSG_SYNC_TREASURE_CARD_QUEST_INFO& m)
{
    const auto lies = [this] { return std::pair(m_state.info.beginTime, countTurned()); };
    const auto before = lies();
    m_state.info = m;
    change();
    const bool isOther = std::exchange(m_state.isBoardDue, false) || lies() != before;
    if (isOther) told(); // else a new line only says it again, and he may just be choosing a card
}

void CFlipCardManager::onBoard(const CMSG_TREASURE_CARD_REWARD_INFO_RETURN& m)
{
    m_state.board = m.cardRewards;
    m_state.info.refreshCount = m.refreshCount;
    if (std::exchange(m_state.isBoardDue, false) || countTurned() >= kCards)
        m_state.info.flippedCards = {}; // those of the board before
    change();
    dealt();
}

void CFlipCardManager::onTurn(const CMSG_TREASURE_CARD_GET_REWARD_RETURN& m)
{
    m_state.info.flippedCards[m.position] = m.reward;
    m_state.info.lastPosition = m.position;
    const Card* card = cardOf(m.reward);
    change();
    const Turned what{m.position, card, card ? int64_t(card->Num) * std::max(1, m.multiple) : 0};
    bool isShown = false;
    turned(what, isShown);
    if (!isShown && card && card->Type == Item)
        tellGains(GainList{{card->ItemID, int32_t(what.count)}}); // he has left
}

MADE_HERE(CFlipCardManager);
