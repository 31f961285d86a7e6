#include "UI/Foundation/Events/ActivityRewardExchangeNumBoxUI.h"

#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void ActivityRewardExchangeNumBoxUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pBtnItemcheck");
    ui.click("m_pBtnItemcheck", [this] {
        if (isOver(data.stands)) return closeUI();
        const auto buy = data.buy;
        const auto count = int(m_count.amount());
        closeUI();
        if (buy && count > 0) buy(count);
    });
}

void ActivityRewardExchangeNumBoxUI::initData(const SOffer& offer)
{
    updateMost();
    m_count.set(1);
    showTotal(m_count.amount());
    follow(*this, [this] { updateMost(); });
    closeWhenOver(ui, offer.stands, [this] { closeUI(); });
}

void ActivityRewardExchangeNumBoxUI::updateMost()
{
    const int most = data.most();
    ui.text("m_pTextItemcount", own, most);
    m_count.setRange(std::min(1, most), most);
    ui.allow("m_pBtnItemcheck", most > 0);
}

static Rewards times(Rewards rewards, int64_t count)
{
    for (RewardInfo& reward : rewards)
        reward.count *= count;
    return rewards;
}

void ActivityRewardExchangeNumBoxUI::showTotal(int64_t count)
{
    constexpr SRewardLines kLine{.side = 76, .perLine = 3, .centred = true};
    showRewards(ui.find(Name<>("m_pPanelPrice")), times(data.price, count), kLine);
    showRewards(ui.find(Name<>("m_pPanelReward")), times(data.goods, count), kLine);
}
