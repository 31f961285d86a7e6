/*
 * Shows the rewards for the player's points and those for the places of groups, on two tabs. The
 * points page is drawn at opening and again when scoresCame brings the real score, while the
 * ranking page is built from the config as one of its inner tabs is chosen.
 */
#include "UI/Competition/EmperorWar/ActivityEmperorWarRewardUI.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void ActivityEmperorWarRewardUI::bindController()
{
    ui.localise("m_pTextTitle", "Text_1", "TeamRewardTipText");
    listen(emperorWar().scoresCame, [this] { showScoreRewardPage(); });
}

void ActivityEmperorWarRewardUI::initControls()
{
    m_tabs.choose(0);
    showScoreRewardPage();
    askServer(*this, [this] {
        emperorWar().requestWorldBattleScoreData();
        ui.await<CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN>("m_pScoreTxt");
        ui.showNone("m_pScoreTxt", true, "m_pScoreTxt"); // no points before they are told
    });
}

void ActivityEmperorWarRewardUI::showScoreRewardPage()
{
    // Outside the battling stage the score counts as 0, whatever the manager still holds.
    const int64_t score =
        emperorWar().IsNowJoinBattlingStage() ? emperorWar().GetSoreData(emperorWar().Personal).score : 0;
    ui.text("m_pScoreTxt", own, getFormatCount(score));
    RewardSteps steps(score, RewardSteps::kByMail);
    for (const auto* row : World_champion_event_s_rewardXml::singleton().getDataArr())
        steps.add(row->Score, row->ItemReward);
    fillMarks(m_scores, steps);
}

void ActivityEmperorWarRewardUI::showRanking(int ranking)
{
    // Cleared before the lookup, so a ranking without bands shows an empty list and not the one
    // before.
    m_ranks.clear();
    const auto* bands = World_champion_event_l_rewardXml::singleton().getHeadByKey(ranking);
    if (!bands) return;
    for (const auto* band : bands->getDataArr()) {
        // Only the first band of ranking 1 also brings the emperor's reward.
        const bool isEmperor = ranking == 1 && band->Id == 1;
        std::vector items{CClientGlobalConfig::singleton().getKingBattleChatItem(ranking)};
        if (isEmperor) items.push_back(emperorWar().GetEmperorRewardInfo());
        // An item with id 0 stands for none and would make an empty reward.
        std::erase_if(items, [](const NumberValue& item) { return !item.id; });
        Rewards rewards = toRewards(items);
        for (const RewardInfo& reward : toRewards(band->ItemReward))
            rewards.push_back(reward);
        // The upper rank is passed less one: a band of {4, 11} reads 4 to 10.
        m_ranks.add<AcitiviRankMarkOrRankUI>(
            rankRow(band->Rank.first, band->Rank.second - 1, rewards, band->Name));
    }
}
