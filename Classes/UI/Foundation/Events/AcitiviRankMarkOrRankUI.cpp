#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"

#include "Base/Format.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"

#include <cmath>

FilledText placeText(const SOwnPlace& own)
{
    const std::string gap = getFormatCount(own.gap);
    if (own.rank < 1 && own.gap <= 0) return "activity_reward_norank"; // nobody tells how many are missing
    if (own.rank < 1)
        return {own.score < own.lowest ? "activity_act_rank_no" : "activity_act_rank_no_1", gap};
    if (own.rank == 1) return {"activity_act_rank_onerank", own.rank, gap};
    if (own.lastPaid && own.rank > own.lastPaid)
        return {"activity_act_rank_noreward", own.rank, own.lastPaid, gap};
    return {"activity_act_rank_torank", own.rank, own.rank - 1, gap};
}

Stu_Activity_Rank_Mark_Info rankRow(int first, int last, const Rewards& rewards, const std::string& titleId)
{
    const bool isOne = first >= last;
    return {
        .caption = !titleId.empty() ? FilledText(titleId, {first, last})
            : isOne                 ? FilledText("activity_reward_rank_1", first)
                                    : FilledText("activity_reward_rank_2", first, last),
        .rewards = rewards,
        .medal = isOne && first <= 3 ? first : 0};
}

Stu_Activity_Rank_Mark_Info stepRow(const RewardStep& step, FilledText caption, std::function<void()> take)
{
    using Row = Stu_Activity_Rank_Mark_Info;
    const Row::State state = step.state == RewardStep::Taken ? Row::Taken
        : step.state == RewardStep::Ready                    ? Row::Ready
                                                             : Row::Locked;
    return {
        .state = state,
        .caption = std::move(caption),
        .rewards = toRewards(step.rewards),
        .step = step.id,
        .take = std::move(take)};
}

void AcitiviRankMarkOrRankUI::bindController()
{
    ui.localise("Text_Get");
    ui.click("m_pBtnGet", [this] {
        if (const auto take = m_take) take();
    });
}

void AcitiviRankMarkOrRankUI::show(const Stu_Activity_Rank_Mark_Info& row)
{
    using Row = Stu_Activity_Rank_Mark_Info;
    static constexpr Name<> kItems{"m_pContPanel"};
    m_take = row.take;
    m_step = row.step;
    ui.text("m_pTextQuest", row.caption.get());
    ui.show("m_pImageComplete", row.state == Row::Taken);
    ui.show("m_pBtnGet", row.state == Row::Ready);
    ui.show("m_pPanelLock", row.state == Row::Locked);
    constexpr int kGlow = 8174;
    const Node* glow = ui.find(Name<>("m_pNodeEffect"));
    ui.show("m_pNodeEffect", row.state == Row::Ready);
    if (glow && glow->isVisible() && glow->getChildren().empty()) ui.effect("m_pNodeEffect", kGlow);
    ui.show("m_pImageRanking", row.medal);
    if (Text* caption = ui.find(Name<Text>("m_pTextQuest"))) {
        constexpr float kBesideMedal = 72, kAlone = 22;
        const float anchor = caption->getAnchorPoint().x * caption->getContentSize().w;
        caption->setPosition({anchor + (row.medal ? kBesideMedal : kAlone), caption->getPosition().y});
    }
    if (row.medal) ui.image("m_pImageRanking", "events/medal_" + std::to_string(row.medal) + ".png");
    Node* items = ui.find(kItems);
    if (!items) return;
    constexpr float kLeft = 20, kWholeRow = 640, kBesideButton = 456, kOneLine = 98;
    const SRewardLines lines{.perLine = row.state == Row::Shown ? 5 : 4};
    const float count = std::ceil(float(row.rewards.size()) / float(lines.perLine));
    const float height = std::max(kOneLine, count * (lines.side + lines.gap) - lines.gap);
    setContentSize({getContentSize().w, getContentSize().h + height - items->getContentSize().h});
    const float width = row.state == Row::Shown ? kWholeRow : kBesideButton;
    items->setContentSize({width, height});
    items->setPosition({kLeft + items->getAnchorPoint().x * width, items->getPosition().y});
    showRewards(items, row.rewards, lines);
}

void fillSteps(
    List& list, const RewardSteps& steps, const std::function<FilledText(const RewardStep&)>& caption,
    const std::function<void(int)>& take, TakenSteps taken)
{
    std::vector<Stu_Activity_Rank_Mark_Info> rows;
    for (const bool isTaken : {false, true})
        for (const RewardStep& step : steps.all())
            if ((step.state == RewardStep::Taken) == isTaken && (!isTaken || taken == TakenSteps::Last))
                rows.push_back(stepRow(step, caption(step), [take, id = step.id] { take(id); }));
    refillInPlace<AcitiviRankMarkOrRankUI>(list, rows);
}
