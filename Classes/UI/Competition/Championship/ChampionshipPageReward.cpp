/*
 * Shows the reward levels of the championship and previews what the season can bring. The page
 * turns each level into an SPassLevel and refills its list whenever the season changes; taking a
 * reward only sends a request, and the change that follows redraws the page. The preview is filled
 * once, from the row of the current reward round.
 */
#include "UI/Competition/Championship/ChampionshipPageReward.h"

#include "Engine/Widgets/FittingList.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "UI/Competition/Championship/ChampionshipPackageUI.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void ChampionshipPageReward::bindController()
{
    ui.localise("Text_Reward_1", "Text_Reward_2", "Text_receive", "m_pTextUnLock");
    ui.click("m_pPanelLock", [] { showUniqueDialog<ChampionshipPackageUI>(); });
    ui.click("m_pButtonReceive", [] { season().requestGainReward(); });
    constexpr int kTempting = 14508;
    ui.effect("m_pPanelLockEffect", kTempting);
    listen(season().changed, [this] { refreshUI(); });
}

// The list is filled before it is scrolled, and only here is it scrolled: a later change redraws
// the levels without choosing a row again.
void ChampionshipPageReward::setContentSize(Size size)
{
    IBaseUIComponent::setContentSize(size);
    refreshUI();
    showFirstToTake();
}

static SPassLevel passLevelOf(const ChampionshipManager::Level& level)
{
    using Manager = ChampionshipManager;
    const int reached = season().getRewardLevel(), taken = season().getTaken(level.ID);
    // The bits of the rewards open to this player: the ordinary one, and the advanced one with a
    // pack.
    const int open = Manager::kOrdinary | (season().isAdvanceRewardEnable() ? Manager::kAdvanced : 0);
    // After the season a level counts as reached only while an open reward is untaken. Without a
    // pack, one whose ordinary reward is taken no longer counts; with a pack it does until the
    // advanced one is taken too.
    const bool counts = season().isActive() || (taken & open) != open; // or something still waits
    SPassLevel shown{
        .level = level.ID, .isReached = level.ID <= reached && counts, .isCurrent = level.ID == reached};
    Rewards ordinary;
    if (level.OrdinaryReward.id > 0)
        ordinary = {{RewardInfo::Item, level.OrdinaryReward.id, level.OrdinaryReward.count}};
    shown.rows.push_back({ordinary, true, bool(taken & Manager::kOrdinary)});
    const Rewards advanced = toRewards(level.AdvancedReward);
    // There are two advanced rows even if the level has fewer rewards, so each level has three
    // rows. Both share one bit, as they are taken together.
    for (size_t i = 0; i < 2; ++i)
        shown.rows.push_back(
            {i < advanced.size() ? Rewards{advanced[i]} : Rewards(), season().isAdvanceRewardEnable(),
             bool(taken & Manager::kAdvanced)});
    shown.take = [number = level.ID] { season().requestGainReward(number); };
    return shown;
}

void ChampionshipPageReward::refreshUI()
{
    constexpr float kBetween = 12;
    std::vector<SPassLevel> levels;
    for (const auto* level : season().getLevels())
        levels.push_back(passLevelOf(*level));
    m_levels.fill(std::move(levels));
    ui.allow("m_pButtonReceive", season().isRewardCanGet());
    ui.show("m_pPanelLock", !season().isAdvanceRewardEnable());
    centreRow(ui, {"m_pPanelLock", "m_pButtonReceive"}, kBetween);
    ui.allow("m_pPanelLock", season().isActive()); // the packs are those of a season
}

void ChampionshipPageReward::showFirstToTake()
{
    const auto levels = season().getLevels();
    const auto isTaken = [](const auto* level) {
        return season().getTaken(level->ID) & ChampionshipManager::kOrdinary;
    };
    const auto first = std::ranges::find_if_not(levels, isTaken);
    // Starts one row above the first untaken level: with four levels taken that one has index 4
    // and row 3 is shown. If all are taken it is the last row; if none are, or there are no
    // levels, nothing moves.
    if (first != levels.begin()) m_levels.showRow(size_t(first - levels.begin()) - 1);
}

// All that it brings

void ChampionshipPreviewUI::bindController()
{
    ui.localise("m_pTextTitle", "Text_upgrade");
    const bool isWhole = season().isAdvanceRewardEnable();
    ui.show("m_pPanelButton", !isWhole);
    if (Node* button = ui.find(Name<>("m_pPanelButton")); button && isWhole) {
        constexpr float kEdge = 18;
        // Without the button its panel shrinks to an edge of 18: a height of 100 gives a change of
        // -82.
        growInWindow(*button, kEdge - button->getContentSize().h);
    }
    ui.allow("m_pButtonUpgrade", season().isActive());
    ui.click("m_pButtonUpgrade", [this] {
        showUniqueDialog<ChampionshipPackageUI>();
        closeUI();
    });
    const auto* rules = Championship_baseXml::singleton().getHeadByIndex(0);
    const auto* round = rules ? rules->getCellByKey(season().getCurRewardRounds()) : nullptr;
    if (!round) return;
    const auto add = [this](const char* title, const std::vector<int>& items) {
        Rewards rewards;
        for (const int item : items)
            rewards.push_back({RewardInfo::Item, item, 0});
        // A group without items gets no caption either.
        if (!rewards.empty())
            m_rewards.add<AcitiviRankMarkOrRankUI>(
                Stu_Activity_Rank_Mark_Info{.caption = title, .rewards = rewards});
    };
    add("championship_reward_view_info_1", round->OrdinaryReward);
    add("championship_reward_view_info_2", round->AdvancedReward);
}
