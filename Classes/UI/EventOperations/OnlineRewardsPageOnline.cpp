#include "UI/EventOperations/OnlineRewardsPageOnline.h"

#include "Engine/Widgets/PageView.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Lists/PagePoints.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static constexpr Name<PageView> kBoxes{"m_pPageViewRewards"};

void OnlineRewardsPageOnlineCell::bindController()
{
    ui.localise("Text_Tip", "Text_Completed");
    setClickFunction([this](Widget&) { onClick(); });
}

void OnlineRewardsPageOnlineCell::show(int reward)
{
    m_reward = reward;
    const auto* row = OnlineXml::singleton().getHeadByKey(reward);
    if (row) ui.text("m_pTextName", "online_minutes", std::max(1, row->Time / 60));
    refresh();
}

void OnlineRewardsPageOnlineCell::refresh()
{
    const auto* row = OnlineXml::singleton().getHeadByKey(m_reward);
    if (!row || m_isOpening) return;
    const int next = signs().getOnlineRewardIndex(), left = signs().getOnlineRewardTime();
    const bool isTaken = next < 1 || next > m_reward, isNext = next == m_reward;
    enum { Closed, Ready, Opening, Opened };
    setRewardBoxEff(
        ui.find(Name<>("m_pNodeEffect")), row->BoxType,
        isTaken               ? Opened
            : isNext && !left ? Ready
                              : Closed);
    ui.show("m_pImageBg_got", isTaken);
    ui.show("m_pImageTimeBg", isNext && left);
    ui.show("m_pImageTipBg", isNext && !left);
    if (isNext && left) ui.countdown("m_pTextTime", "online_left", left, [this] { refresh(); });
}

void OnlineRewardsPageOnlineCell::onClick()
{
    const auto* row = signs().getCurrentOnlineReward();
    if (!signs().isOnlineRewardDue() || signs().getOnlineRewardIndex() != m_reward || m_isOpening) return;
    constexpr int kOpening = 2;
    constexpr float kMostWaitSec = 4; // the answer may be lost
    m_isOpening = true;
    ui.hide("m_pImageTipBg");
    setRewardBoxEff(ui.find(Name<>("m_pNodeEffect")), row->BoxType, kOpening);
    signs().sendOnlineRewardRequestWithNotice();
    const auto end = [this](float) {
        m_isOpening = false;
        refresh();
    };
    scheduleOnce("opened", end, kMostWaitSec);
}

void OnlineRewardsPageOnline::bindController()
{
    ui.localise("Text_description");
    PageView* view = ui.find(kBoxes);
    if (!view) return;
    std::vector<int> rewards;
    for (const auto* row : OnlineXml::singleton().getDataArr())
        rewards.push_back(row->ID);
    std::ranges::sort(rewards);
    for (const int reward : rewards) {
        auto box = makeCell<OnlineRewardsPageOnlineCell>();
        if (!box) return;
        box->show(reward);
        view->addPage(Ref<Widget>(box));
        m_boxes.push_back(std::move(box));
    }
    view->setPageFunction([this](PageView&) { updateInfo(); });
    listen(signs().onlineChanged, [this] { refreshUI(); });
}

void OnlineRewardsPageOnline::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    updateCellSizeAndOrder(); // as the pages move
    IBaseUIComponent::visit(renderer, parent, parentMoved);
}

void OnlineRewardsPageOnline::refreshUI()
{
    for (const auto& box : m_boxes)
        box->refresh();
    const int next = signs().getOnlineRewardIndex();
    const auto box = std::ranges::find(m_boxes, next, [](const auto& each) { return each->reward(); });
    const int last = int(m_boxes.size()) - 1; // when all are taken
    if (PageView* view = ui.find(kBoxes)) view->jumpToPage(std::min(int(box - m_boxes.begin()), last));
    ui.text(
        "m_pTextTime",
        next < 1                          ? "online_all_taken"
            : signs().isOnlineRewardDue() ? "task_reward_open_tips"
                                          : "task_reward_online_tips_2");
    updateInfo();
}

// The further a box is from the middle, the smaller and paler it is.
void OnlineRewardsPageOnline::updateCellSizeAndOrder()
{
    const PageView* view = ui.find(kBoxes);
    if (!view || view->getContentSize().w <= 0) return;
    for (const auto& box : m_boxes) {
        const float far = std::abs(box->getPosition().x) / view->getContentSize().w;
        Node* content = box->ui.find(Name<>("m_pPanelBox"));
        if (!content) continue;
        content->setScale(std::max(0.f, 1 - 0.4f * far));
        content->setOpacity(uint8_t(std::clamp(255 * (1 - far / 2), 0.f, 255.f)));
    }
}

void OnlineRewardsPageOnline::updateInfo()
{
    const PageView* view = ui.find(kBoxes);
    const int page = view ? view->getCurrentPage() : 0;
    showPagePoints(ui, page, int(m_boxes.size()));
    const bool isThere = page >= 0 && size_t(page) < m_boxes.size();
    const auto* row =
        isThere ? OnlineXml::singleton().getHeadByKey(m_boxes[size_t(page)]->reward()) : nullptr;
    Rewards rewards;
    if (row)
        for (const int item : row->DropItem)
            rewards.push_back({RewardInfo::Item, item});
    showRewards(ui.find(Name<>("m_pPanelItems")), rewards, {.side = 108, .centred = true});
}
