/*
 * Shows what a league earns at each score and what the best players earn, and lets the player
 * claim the league's part. Both the tabs and the war's changed signal lead to refresh, which
 * redraws only the visible tab from the war's current data. Each league row keeps its own chosen
 * slot across redraws, and claim gathers these choices from the cells at the moment the button is
 * pressed.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordRewardUI.h"

#include "Base/Format.h"
#include "Config/Xml/LordWar.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"

void COverlordGuildRewardDataCell::show(const Row& row)
{
    // A row can be chosen from only when its score is reached and the claim is open; claim skips
    // the rows where this is false.
    m_isEnabled = row.isReached && row.isOpen;
    ui.text(
        "m_pScoreText_num",
        row.isReached ? "lord_war_event_reward_league_score1" : "lord_war_event_reward_league_score2",
        getFormatCount(row.reward.score));
    ui.text(
        "m_pTextScore_txt",
        row.isReached ? "lord_war_event_reward_league_score3" : "lord_war_event_reward_league_score4");
    ui.show("PanelLight", row.isReached);
    // Slots count from 0 and the widgets from 1. With two items, slots 0 and 1 fill m_pItemRoot1
    // and m_pItemRoot2, while the third root and its checkbox are hidden.
    for (int slot = 0; slot < kSlots; ++slot) {
        const bool isThere = size_t(slot) < row.reward.items.size();
        ui.show(numbered("m_pItemRoot%d", slot + 1), isThere);
        ui.show(numbered("m_pCheckBoxBg%d", slot + 1), isThere && m_isEnabled);
        if (!isThere) continue;
        showRewards(
            ui.find(Name<>(numbered("m_pItemRoot%d", slot + 1))),
            toRewards(std::vector{row.reward.items[size_t(slot)]}));
        // A tap on the slot already chosen gives -1 and so takes the choice back.
        ui.click(
            numbered("m_pCheckBoxBg%d", slot + 1), [this, slot] { choose(m_choice == slot ? -1 : slot); });
    }
    // The cell may be shown again with new data: an enabled row gets its earlier choice back, any
    // other loses it.
    choose(m_isEnabled ? m_choice : -1);
}

void COverlordGuildRewardDataCell::choose(int slot)
{
    m_choice = slot;
    // At most one slot is marked, and -1 matches none, so it clears them all.
    for (int i = 0; i < kSlots; ++i) {
        ui.show(numbered("m_pCheckBoxFg%d", i + 1), i == slot);
        ui.show(numbered("m_pItemLight%d", i + 1), i == slot);
    }
}

LeagueWar& ActivityOverlordRewardUI::war() const
{
    return OverlordBuffWarManager::getInstance(data);
}

void ActivityOverlordRewardUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextAct_title_1_t2", "m_pClaimRewardBtn");
    ui.click("m_pClaimRewardBtn", [this] { claim(); });
    for (const int kind : {LeagueWar::Plain, LeagueWar::WithBuff})
        listen(OverlordBuffWarManager::getInstance(kind).changed, [this, kind] {
            if (kind == data) refresh();
        });
}

void ActivityOverlordRewardUI::initData(const int& kind)
{
    // The old cells carry choices that a refill would keep, so they are dropped before the rows of
    // this war are drawn.
    m_league.clear();
    ui.text(
        "m_pTextAct_title_2_t2",
        kind == LeagueWar::Plain ? "lord_war_event_reward_personal_rank" : "elemental_war_reward_title");
    refresh();
}

void ActivityOverlordRewardUI::refresh()
{
    m_tabs.current() == 1 ? showPersonal() : showLeague();
}

void ActivityOverlordRewardUI::showLeague()
{
    const auto claim = war().getClaim();
    const int64_t score = war().GetOverlordActivityInfo().leagueScore;
    const auto rewards = war().GetOverlordGuildRewardList();
    std::vector<COverlordGuildRewardDataCell::Row> rows;
    // With a league score of 500, a reward at 300 counts as reached and one at 800 does not.
    // Reached rows still stay closed until the claim is open and the player may claim.
    for (const auto& reward : rewards)
        rows.push_back(
            {reward, score >= reward.score, claim == LeagueWar::Claim::Open && war().canClaimReward()});
    refill<COverlordGuildRewardDataCell>(m_league, rows); // what was chosen stays so
    ui.show("m_pClaimRewardBtn", claim != LeagueWar::Claim::None);
    ui.allow("m_pClaimRewardBtn", war().canClaimReward());
    // The first condition that holds wins, so the score matters only when the claim is open but
    // the player may not claim. It is compared with the first reward alone, which relies on the
    // list beginning with the lowest score.
    const char* hint = claim == LeagueWar::Claim::None      ? "lord_war_event_reward_preview"
        : claim == LeagueWar::Claim::Taken                  ? "mail_notice_btn_over"
        : war().canClaimReward()                            ? "lord_war_event_reward_message"
        : !rewards.empty() && score < rewards.front().score ? "lord_war_event_reward_message1"
                                                            : "lord_war_event_reward_message2";
    ui.text("Text_66", hint);
}

void ActivityOverlordRewardUI::showPersonal()
{
    m_personal.clear();
    const auto* bands = Lord_war_event_lord_rewardXml::singleton().getHeadByKey(war().getRewardedType());
    if (!bands) return;
    // The upper end of a band is exclusive: one from 4 to 11 is shown as places 4 to 10.
    for (const auto* band : bands->getDataArr())
        m_personal.add<AcitiviRankMarkOrRankUI>(
            rankRow(band->Level.first, band->Level.second - 1, toRewards(band->ItemReward), band->TitleTid));
}

void ActivityOverlordRewardUI::claim()
{
    std::vector<uint8_t> choices;
    // The choices are sent in row order without their rows, as slot numbers from 0. One enabled
    // row without a choice therefore stops the whole claim, and nothing is sent.
    for (const Widget* item : m_league.view()->getItems()) {
        const auto* cell = dynamic_cast<const COverlordGuildRewardDataCell*>(item);
        if (!cell || !cell->IsEnabled()) continue;
        if (cell->GetCheckedBoxIndex() < 0) return CSystemTip::showTid("lord_war_event_reward_message");
        choices.push_back(uint8_t(cell->GetCheckedBoxIndex()));
    }
    if (choices.empty()) return CSystemTip::showTid("lord_war_event_reward_message");
    war().requestClaimGuildReward(choices);
}
