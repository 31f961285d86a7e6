#include "UI/EventOperations/EventPageFlipCardActivity.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardWindow.h"
#include "UI/Foundation/Tips/CSystemTip.h"

using Cards = CFlipCardManager;

static constexpr char kShuffled[] = "shuffled";

static Cards& cards()
{
    return Cards::singleton();
}

void TreasureCard::show(const Cards::Card* card)
{
    const bool isItem = card && card->Type == Cards::Item;
    ui.show("m_pTextTimes", card && !isItem);
    ui.show("m_pPanelItem", isItem);
    if (isItem)
        showRewards(
            ui.find(Name<>("m_pPanelItem")), {{RewardInfo::Item, card->ItemID, card->Num}},
            {.side = 120, .perLine = 1});
    if (!card || isItem) return;
    ui.text("m_pTextTimes", "flip_card_times", card->ItemID);
    ui.click("m_pTextTimes", [times = card->ItemID] {
        CSystemTip::showTid("ui_flip_card_probability_tip", times);
    });
}

void EventPageFlipCardActivity::bindController()
{
    ui.localise("m_pBtnFlipFreeTitle", "m_pTextShow");
    dress();
    for (const char* button : {"m_pBtnDo", "m_pBtnFlipFree", "m_pBtnFlipGold"})
        ui.click(button, [this] { onBtnDoClick(); });
    ui.click("m_pBtnShow", [] { FlipCardActivityRewardShow::open({}); });
    follow(*this, [this] { refreshUI(); });
    listen(cards().dealt, [this] { showBoard(); });
    listen(cards().turned, [this](const Cards::Turned& turned, bool& isShown) {
        isShown = true;
        showTurned(turned);
    });
    listen(cards().told, [this] { layCards(); });
    layCards();
}

void EventPageFlipCardActivity::layCards()
{
    unschedule(kShuffled);
    const int turned = cards().countTurned();
    setCurState(turned > 0 && turned < Cards::kCards ? State::Turning : State::Start);
    if (m_state == State::Turning) cards().requestBoard(); // for the list of what lies there
}

template <class Cell> // in the layout that the table names, or the usual one
static Ref<Cell> makeLook(const std::string& layout, const char* usual)
{
    auto cell = layout.empty() ? Ref<Cell>() : makeCell<Cell>(layout.c_str());
    return cell ? cell : makeCell<Cell>(usual);
}

void EventPageFlipCardActivity::dress()
{
    const auto* named = cards().getSkin();
    const auto& skin = named ? *named : Treasure_card_skinXml::Cell();
    if (named) ui.text("m_pTextTip", skin.tid_ui_flip_card_text);
    if (!skin.img_bg.empty()) ui.image("m_pImageBg", skin.img_bg);
    if (!skin.img_bg_1.empty()) ui.image("m_pImageBg1", skin.img_bg_1);
    ui.show("m_pBtnHelp", !skin.tid_ui_flip_card_help_info.empty());
    ui.click("m_pBtnHelp", [help = skin.tid_ui_flip_card_help_info] { CHelpUI::open(help); });
    Node* holder = ui.find(Name<>("m_pNodePuke"));
    const auto board = makeLook<IBaseUIComponent>(skin.eff_e_ui_kapai_01, "ui/event_treasure_board.csb");
    if (!holder || !board) return;
    holder->addChild(board);
    for (int i = 0; i < Cards::kCards; ++i) {
        Node* place = board->ui.find(Name<>(numbered("m_pPanelItem_%d", i + 1)));
        auto card = makeLook<TreasureCard>(skin.eff_e_ui_kapai_02, "ui/event_treasure_card.csb");
        if (!place || !card) return;
        card->ui.click("m_pImageBack", [this, i] { turn(i); });
        place->addChild(Ref<Node>(card));
        m_cards.push_back(std::move(card));
    }
}

void EventPageFlipCardActivity::setCurState(State state)
{
    m_state = state;
    for (size_t i = 0; i < m_cards.size(); ++i) {
        const auto* card = cards().getTurned(int(i));
        if (state == State::Turning) m_cards[i]->show(card), m_cards[i]->lie(card);
        if (state == State::Start) m_cards[i]->lie(false);
    }
    refreshUI();
}

void EventPageFlipCardActivity::refreshUI()
{
    const auto round = cards().getRound(cards().getPage());
    showClock(ui, "m_pTextTime", round, {});
    const bool isTurning = m_state == State::Turning;
    ui.show("m_pPanelTextTip", m_state == State::Start);
    ui.show("m_pNodePuke", m_state != State::Start);
    ui.show("m_pImageBg1", m_state != State::Start);
    ui.show("m_pBtnDo", m_state == State::Start || m_state == State::Shown);
    ui.allow("m_pBtnDo", round.isRunning());
    ui.text(
        "m_pTextBtnDo", m_state == State::Start ? "ui_flip_card_btn_start" : "ui_flip_card_btn_show_puke");
    const NumberValue cost = cards().getUseItemAndNum();
    const int owned = ItemManager::singleton().getItemCount(cost.id);
    const auto* item = ItemConfig::singleton().getItemInofByID(cost.id);
    ui.show("m_pTextUseTip", m_state != State::Start);
    ui.text(
        "m_pTextUseTip",
        isTurning                     ? "ui_flip_card_tip3"
            : m_state == State::Shown ? "ui_flip_card_tip1"
                                      : "ui_flip_card_tip2",
        cost.value, item ? tr(item->NameID) : "");
    if (item) ui.image("m_pCostItemIcon", item->IconFile);
    ui.text("m_pTextRingNum", "wheel_tokens", getFormatCount(owned));
    const int gold = cards().getReflashGoldNum();
    ui.show("m_pBtnShow", isTurning);
    ui.show("m_pBtnFlipFree", isTurning && !gold);
    ui.show("m_pBtnFlipGold", isTurning && gold);
    for (const char* button : {"m_pBtnFlipFree", "m_pBtnFlipGold"})
        ui.allow(button, cards().isNewBoardUseful());
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < gold;
    ui.text("m_pTextFlipGoldNum", costText("event_cost", gold, isShort));
    const int times = cards().getNextTimes();
    ui.show("m_pTextProbabilityTip", isTurning && times > 1);
    ui.text("m_pTextProbabilityTip", "ui_flip_card_probability_tip", times);
}

void EventPageFlipCardActivity::onBtnDoClick()
{
    if (m_state == State::Start) {
        cards().requestBoard();
    } else if (m_state == State::Shown) {
        shuffle();
    } else if (m_state == State::Turning) {
        askForNewBoard();
    }
}

void EventPageFlipCardActivity::askForNewBoard()
{
    const auto isPlayed = [page = Ref<EventPageFlipCardActivity>(this)] {
        return page->m_state == State::Turning && cards().isNewBoardUseful();
    };
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "ui_flip_card_reset_tip",
            .stands = isPlayed,
            .yesText = "ui_flip_card_reset_ok",
            .noText = "ui_flip_card_reset_cancel",
            .cost = cards().getReflashGoldNum(),
            .checkGold = true},
        [] { cards().requestNewBoard(); });
}

void EventPageFlipCardActivity::showBoard()
{
    if (cards().countTurned()) return; // only the list was asked for
    const auto board = cards().getBoard();
    for (size_t i = 0; i < m_cards.size(); ++i) {
        m_cards[i]->show(i < board.size() ? board[i] : nullptr);
        m_cards[i]->turn(true);
    }
    setCurState(State::Shown);
}

void EventPageFlipCardActivity::shuffle()
{
    constexpr float kWaySec = 0.35f, kTogetherSec = 0.25f;
    setCurState(State::Shuffled);
    if (m_cards.empty()) return;
    const Vec2 middle = m_cards[m_cards.size() / 2]->getParent()->getPosition();
    for (const auto& card : m_cards) {
        const Vec2 way = middle - card->getParent()->getPosition();
        card->turn(false);
        card->runAction(act::sequence(
            act::delay(kWaySec), act::moveTo(kWaySec, way), act::delay(kTogetherSec),
            act::moveTo(kWaySec, {0, 0})));
    }
    scheduleOnce(
        kShuffled, [this](float) { setCurState(State::Turning); }, 3 * kWaySec + kTogetherSec + 0.1f);
}

void EventPageFlipCardActivity::turn(int position)
{
    if (m_state != State::Turning || cards().getTurned(position)) return;
    const auto* skin = cards().getSkin();
    if (!cards().getRound(cards().getPage()).isRunning()) return;
    if (!cards().canPayNext())
        return CSystemTip::showTid(skin ? skin->ui_flip_card_item_no_have : "w_card_none");
    cards().requestTurn(position);
}

void EventPageFlipCardActivity::showTurned(const Cards::Turned& turned)
{
    if (!turned.card && cards().countTurned() >= Cards::kCards)
        cards().requestBoard(); // a card of newer tables
    if (turned.position < 0 || size_t(turned.position) >= m_cards.size() || !turned.card) return;
    auto& card = *m_cards[size_t(turned.position)];
    refreshUI();
    card.show(turned.card);
    const bool isItem = turned.card->Type == Cards::Item;
    if (isItem) m_won.hold({{RewardInfo::Item, turned.card->ItemID, turned.count}});
    card.turn(true, [this, isItem, times = turned.card->ItemID] {
        isItem ? m_won.show() : CSystemTip::showTid("ui_flip_card_probability_tip", times);
        if (cards().countTurned() >= Cards::kCards) cards().requestBoard(); // the next one
    });
}

void FlipCardActivityRewardShow::bindController()
{
    ui.localise("m_pTextinfo");
    listen(cards().dealt, [this] { initData({}); }); // the list may still be on its way
}

void FlipCardActivityRewardShow::initData(const NoData&)
{
    Rewards rewards;
    for (const auto* card : cards().getBoard())
        if (card && card->Type == Cards::Item) rewards.push_back({RewardInfo::Item, card->ItemID, card->Num});
    showRewardsInWindow(ui.find(Name<>("m_pLayerItemlist")), rewards, {.side = 108, .centred = true});
}

static const EventPage s_pages[] = {
    {Cards::kPages[0], makeWhole<EventPageFlipCardActivity>},
    {Cards::kPages[1], makeWhole<EventPageFlipCardActivity>},
    {Cards::kPages[2], makeWhole<EventPageFlipCardActivity>},
};
