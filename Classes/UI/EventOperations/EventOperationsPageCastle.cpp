#include "UI/EventOperations/EventOperationsPageCastle.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Xml/Castle.h"
#include "Logic/Activity/Gifts/CCastleRewardManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Store/CGiftPackDetailPage.h"

using Castle = CCastleRewardManager;

static Castle& castle()
{
    return Castle::singleton();
}

void EventOperationsPageCastleUpgrade::bindController()
{
    follow(*this, [this] { refreshUI(); });
}

void EventOperationsPageCastleUpgrade::refreshUI()
{
    const auto caption = [](const RewardStep& step) -> FilledText {
        return {"castle_up_reward_lv", step.mark, castle().getGiftVip(step.id)};
    };
    const auto take = [](int step) { castle().requestReward(Castle::Gifts, step); };
    const auto steps = castle().getSteps(Castle::Gifts);
    ui.text("m_pTextTip", steps.next() ? "castle_up_reward_tip" : "castle_up_reward_all");
    fillSteps(m_gifts, steps, caption, take, TakenSteps::Gone);
}

void EventOperationsPageCastleFund::bindController()
{
    ui.localise("m_pLabelTip1", "Text_Bought", "m_pTextNoprice");
    follow(*this, [this] { refreshUI(); });
}

void EventOperationsPageCastleFund::refreshUI()
{
    const auto& rules = CGlobalConfig::singleton().CastleFund;
    const auto steps = castle().getSteps(Castle::Fund);
    int64_t gold = 0;
    for (const RewardStep& step : steps.all())
        gold += castle().getFundGold(step.id);
    ui.text("m_pBMFontNum", "castle_up_reward_num", rules.rebate);
    const auto* fund = Castle_fundXml::singleton().getHeadByIndex(0);
    ui.text("m_pTextNow", "castle_fund_now", getFormatCount(fund ? fund->Gold : 0));
    ui.text("m_pTextNext", "castle_fund_gold", getFormatCount(gold));
    const bool isBought = castle().isFundBought();
    ui.show("m_pPanelBought", isBought);
    ui.show("m_pButtonCost", !isBought);
    if (!isBought) showPackPrice(ui, rules.castle);
    const auto caption = [](const RewardStep& step) -> FilledText {
        return {"castle_fund_step", step.mark, getFormatCount(castle().getFundGold(step.id))};
    };
    const auto take = [](int step) { castle().requestReward(Castle::Fund, step); };
    fillSteps(m_steps, steps, caption, take, TakenSteps::Gone);
}

static const EventPage s_gifts(Castle::Gifts, makePage<EventOperationsPageCastleUpgrade>),
    s_fund(Castle::Fund, makePage<EventOperationsPageCastleFund>);
