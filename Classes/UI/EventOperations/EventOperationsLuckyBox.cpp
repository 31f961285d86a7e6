#include "UI/EventOperations/EventOperationsLuckyBox.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Xml/Recharge.h"
#include "Logic/Store/CProductManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr int kTurns = 10, kMany = 10;        // turns of the large button
static constexpr int kMain = 1;                      // the place of the main prize
static constexpr int kMainLight = 7002, kWon = 8201; // effects

static LogicLuckyBox& boxes()
{
    return LogicLuckyBox::singleton();
}

void EventOperationsLuckyBox::bindController()
{
    ui.localise("m_pTextTurn1", "m_pTextTurn10", "m_pTextTip");
    ui.click("m_pButtonTurn1", [this] { turn(1); });
    ui.click("m_pButtonTurn10", [this] { turn(kMany); });
    ui.click("m_pBtnHelp", [this] { onHelp(); });
    const auto refresh = [this](int box) {
        if (box != m_box) return;
        m_run.isRunning() ? showCoins() : refreshUI(); // what he wins shows when the arrow stands
    };
    listen(boxes().changed, refresh);
    listen(boxes().turned, [this](int box, int place, auto& gained, bool& isShown) {
        if (box != m_box) return;
        isShown = true;
        showTurned(place, gained);
    });
    refreshUI();
}

void EventOperationsLuckyBox::showPrizes()
{
    const auto prizes = boxes().getPrizes(m_box);
    const int times = boxes().getNextTimes(m_box);
    for (int i = 0; i < kTurns; ++i) {
        Node* slot = ui.find(Name<>(numbered("m_pFileNodeItem%d", i)));
        if (!slot || i >= int(prizes.size())) continue;
        const auto& [kind, id, count] = prizes[size_t(i)];
        if (kind != LogicLuckyBox::kTimes) {
            RewardInfo reward{kind == 1 ? RewardInfo::Attribute : RewardInfo::Item, id, count};
            if (i == kMain)
                showRewards(ui.find(Name<>("m_pPanelLuckAward")), {reward}, {.side = 90}); // what luck is for
            if (times > 1) reward.text = tr("lucky_box_more", count, times);
            showRewards(slot, {reward}, {.side = 92});
            IEffect* light = i == kMain ? IEffect::adorn(kMainLight, slot) : nullptr;
            if (!light) continue;
            light->setPosition({slot->getContentSize().w / 2, slot->getContentSize().h / 2});
            light->stir();
        } else if (const auto cell = makeCell<IBaseUIComponent>("ui/event_lucky_times.csb")) {
            cell->ui.text("m_pTextNum", "lucky_box_times", count);
            slot->removeAllChildren();
            slot->addChild(cell);
        }
    }
}

void EventOperationsLuckyBox::showCursor(float place)
{
    if (Node* cursor = ui.find(Name<>("m_pImageCursor")))
        cursor->setRotation(std::floor(place) * 360 / kTurns);
}

void EventOperationsLuckyBox::showCoins()
{
    const int64_t coins = boxes().getCoins(m_box);
    const bool canTurn = boxes().getRound(m_box).isRunning() && !m_run.isRunning();
    ui.text("m_pTextNum", "wheel_tokens", getFormatCount(coins));
    for (const auto& [button, turns] : {std::pair{"m_pButtonTurn1", 1}, {"m_pButtonTurn10", kMany}}) {
        ui.enable(button, canTurn);
        ui.gray(button, !canTurn || coins < turns); // a tap says what is missing
    }
}

void EventOperationsLuckyBox::refreshUI()
{
    const auto round = boxes().getRound(m_box);
    showClock(ui, "m_pTextTime", round, [this] { refreshUI(); });
    showPrizes();
    showCoins();
    const int64_t luck = boxes().getLuckyValue(m_box);
    const int64_t most = CGlobalConfig::singleton().Turntable.lucky;
    ui.text("m_pTextLuckValue", "event_progress", luck, most);
    ui.percent("m_pLoadingBarExp", luck, most);
}

void EventOperationsLuckyBox::turn(int turns)
{
    if (m_run.isRunning() || !boxes().getRound(m_box).isRunning()) return;
    if (boxes().getCoins(m_box) < turns) return CSystemTip::showTid("turntable_tips_1");
    m_run.start([this] { refreshUI(); });
    showCoins();
    boxes().requestLuckyTurn(m_box, turns);
}

void EventOperationsLuckyBox::showTurned(int place, const std::vector<LogicLuckyBox::Reward>& gained)
{
    for (const auto& [kind, id, count] : gained)
        m_won.hold({{kind == 1 ? RewardInfo::Attribute : RewardInfo::Item, id, count}});
    const auto won = [this](int slot) {
        AudioManager::singleton().PlayEffect(88);
        flash(ui.find(Name<>(numbered("m_pFileNodeItem%d", slot))), kWon);
    };
    m_run.stopAt({place}, won, [this] {
        refreshUI();
        const int times = boxes().getNextTimes(m_box);
        if (times > 1) CSystemTip::showTid("turntable_tips_2", times);
        m_won.show();
    });
}

// When it runs, and how many coins each purchase brings.
void EventOperationsLuckyBox::onHelp() const
{
    const auto* row = LogicLuckyBox::getRow(m_box);
    if (!row) return;
    std::vector<TextValue> values{row->Begin_Client, row->End_Client, row->Begin_Client, row->End2_Client};
    const auto priceOf = [](const auto* point) {
        const std::string price = point ? CProductManager::singleton().getPriceText(point->Code) : "";
        return price.empty() ? tr("package_no_price") : price;
    };
    const auto& points = Recharge_pointXml::singleton();
    for (int tier = 2; tier <= 6; ++tier) {
        const auto* point = points.getCellByKey(tier);
        const int coins = !point ? 0 : m_box == LogicLuckyBox::NewServer ? point->CouponsNew : point->Coupons;
        values.push_back(priceOf(point));
        values.push_back(coins);
    }
    values.push_back(priceOf(points.getCellByKey(1)));
    CHelpUI::open({m_box == LogicLuckyBox::NewServer ? "turntable_text_2" : "turntable_text_1", values});
}

static const EventPage s_usual(11, makeWhole<EventOperationsLuckyBox, LogicLuckyBox::Usual>),
    s_newServerBoxes(14, makeWhole<EventOperationsLuckyBox, LogicLuckyBox::NewServer>);
