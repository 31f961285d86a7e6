#include "UI/EventOperations/EventPageLuckyLine.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Chat/EmojiManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Rewards/TellReward.h"

static constexpr int kManyCards = 5;

static LuckyLineManager& line()
{
    return LuckyLineManager::singleton();
}

void EventPageLuckyLine::bindController()
{
    ui.localise("m_pTextLuckyLineDesc", "Text_One", "Text_Five", "Text_Grand");
    ui.click("m_pBtnHelp", [] { CHelpUI::open("lucky_line_help_pop_tip"); });
    ui.click("m_pBtnOpenOne", [] { line().requestLuckyLineOpen(1); });
    ui.click("m_pBtnOpenFive", [] { line().requestLuckyLineOpen(kManyCards); });
    const auto* rules = LuckyLineManager::getRules();
    const auto* item = rules ? ItemConfig::singleton().getItemInofByID(rules->Consumption) : nullptr;
    for (const char* icon : {"m_pImgUseItemIcon", "m_pImgUseItemIconX1", "m_pImgUseItemIconX5"})
        if (item) ui.image(icon, item->IconFile);
    listen(line().opened, [this](const LuckyLineManager::Opened& opened, bool& isShown) {
        isShown = true;
        showOpened(opened);
    });
    initCards();
    initLineRewards();
    follow(*this, [this] { refreshUI(); });
    if (line().getCards().all()) // it was left full
        scheduleOnce(
            "recover", [this](float) { processCardRecover(); }, 0.5f);
}

void EventPageLuckyLine::initCards()
{
    Node* board = ui.find(Name<>("m_pPanelCardsContainer"));
    const auto* rules = LuckyLineManager::getRules();
    if (!board || !rules) return;
    const float step = board->getContentSize().w / LuckyLineManager::kSide,
                height = board->getContentSize().h;
    for (int i = 0; i < LuckyLineManager::kCards; ++i) {
        auto card = makeCell<TurnCard>("ui/event_lucky_card.csb");
        if (!card) return;
        const auto* row = rules->getCellByIndex(unsigned(i));
        const auto* face =
            row ? EmojiManager::getEmojiConfig(std::atoi(row->FlopExpression.c_str())) : nullptr;
        if (face) showEmoji(card->ui.find(Name<ImageView>("m_pImageIcon")), *face);
        card->setPosition(
            {float(i % LuckyLineManager::kSide) * step,
             height - float(i / LuckyLineManager::kSide + 1) * step});
        card->lie(line().getCards()[size_t(i)]);
        board->addChild(Ref<Node>(card));
        m_cards.push_back(std::move(card));
    }
}

void EventPageLuckyLine::initLineRewards()
{
    const auto* rules = LuckyLineManager::getRules();
    if (!rules) return;
    const auto put = [this](const char* place, int number, const auto& rewards) {
        if (size_t(number) >= rewards.size()) return;
        const auto& [id, count] = rewards[size_t(number)];
        Node* holder = ui.find(Name<>(numbered(place, number + 1)));
        showRewards(holder, {{RewardInfo::Item, id, count}}, {.side = 76, .perLine = 1});
    };
    for (int i = 0; i < LuckyLineManager::kSide; ++i) {
        put("m_pPanelRow_%d", i, rules->HorizontalReward);
        put("m_pPanelColumn_%d", i, rules->VerticalReward);
    }
    const auto& [id, count] = rules->GrandPrize;
    showRewards(
        ui.find(Name<>("m_pPanelBigRewardItem")), {{RewardInfo::Item, id, count}},
        {.side = 112, .perLine = 1});
}

void EventPageLuckyLine::refreshUI()
{
    showClock(ui, "m_pTextTime", line().getRound(), {});
    ui.text("m_pTextCurCardNum", "wheel_tokens", getFormatCount(line().getLuckyLineNeedItemNum()));
    ui.allow("m_pBtnOpenOne", !m_isBusy && line().canOpen(1));
    ui.allow("m_pBtnOpenFive", !m_isBusy && line().canOpen(kManyCards));
    if (m_isBusy) return;
    for (size_t i = 0; i < m_cards.size(); ++i)
        if (m_cards[i]->isUp() != line().getCards()[i]) m_cards[i]->lie(line().getCards()[i]);
    refreshLines();
}

void EventPageLuckyLine::refreshLines()
{
    for (int i = 0; i < LuckyLineManager::kSide; ++i) {
        ui.show(numbered("m_pImgVerticalBg%d", i + 1), line().isRowFull(i));
        ui.show(numbered("m_pImgHorizonBg%d", i + 1), line().isColumnFull(i));
        light("m_pNodeEffVertical%d", i, line().isRowFull(i));
        light("m_pNodeEffHorizon%d", i, line().isColumnFull(i));
    }
}

void EventPageLuckyLine::light(const char* lights, int number, bool isFull)
{
    constexpr int kFullLine = 14506;
    Node* place = ui.find(Name<>(numbered(lights, number + 1)));
    if (!place || isFull != place->getChildren().empty()) return; // as it was
    if (!isFull) return place->removeAllChildren();
    if (IEffect* stays = IEffect::adorn(kFullLine, place, "loop")) stays->stir();
    if (isRunning()) IEffect::createFromID(kFullLine, place); // it has just become so
}

void EventPageLuckyLine::showOpened(const LuckyLineManager::Opened& opened)
{
    m_isBusy = true;
    for (const int card : opened.cards)
        if (size_t(card) < m_cards.size()) m_cards[size_t(card)]->turn(true);
    const auto* rules = LuckyLineManager::getRules();
    m_won.hold(toRewards(opened.rewards));
    const auto show = [this, opened, grand = rules ? rules->GrandPrize.id : 0](float) {
        m_isBusy = false;
        refreshUI();
        Rewards rewards = m_won.take(), grandPrize;
        if (opened.isAll)
            for (const RewardInfo& reward : rewards)
                if (reward.id == grand) grandPrize.push_back(reward);
        std::erase_if(rewards, [&](const RewardInfo& reward) { return opened.isAll && reward.id == grand; });
        if (!rewards.empty()) tellReward(rewards);
        if (!opened.isAll) return;
        if (isElsewhere()) return tellReward(grandPrize), processCardRecover();
        RewardEffect::singleton().showRewardCustomise(
            grandPrize, tr("lucky_line_biggest_reward_title"), RewardEffect::Rays::On);
        RewardEffect::singleton().setCloseCallback([self = Ref<EventPageLuckyLine>(this)] {
            if (self->isRunning()) self->processCardRecover(); // else the next page finds it full
        });
    };
    constexpr float kTurnSec = 0.4f;
    scheduleOnce("rewards", show, kTurnSec);
}

void EventPageLuckyLine::processCardRecover() // one after the other
{
    constexpr float kEachSec = 0.08f;
    m_isBusy = true;
    line().resetAllLuckyLineData();
    refreshLines();
    for (size_t i = 0; i < m_cards.size(); ++i)
        scheduleOnce(
            numbered("recover%d", int(i)), [card = m_cards[i]](float) { card->turn(false); },
            float(i) * kEachSec);
    const auto end = [this](float) {
        m_isBusy = false;
        refreshUI();
    };
    scheduleOnce("recovered", end, float(m_cards.size()) * kEachSec + 0.4f);
}

static const EventPage s_luckyLine(LuckyLineManager::kPage, makeWhole<EventPageLuckyLine>);
