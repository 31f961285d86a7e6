/*
 * Lists what the league's reward levels and ranks bring and gathers one choice per level until the
 * player takes them together. The level rows are rebuilt from the manager's state on each of its
 * signals, so the choices live in m_chosen, outside the rows, and are handed back to the new ones.
 * A tap goes from the item to its cell, which moves the tick, then through the cell's callback
 * into m_chosen and on to the receive button.
 */
#include "UI/Competition/Mobilization/MobilizationRewardUI.h"

#include "Config/Xml/Mobilization.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"

// Cells

void MobilizationRewardItem::show(const NumberValue& item, bool canChoose, std::function<void()> choose)
{
    // An id of 0 draws no reward, but the rest of the item is still set up.
    if (item.id) showRewards(ui.find(Name<>("m_pLayoutProps")), toRewards(std::vector{item}), {.side = 96});
    ui.show("m_pImageSelect", canChoose);
    ui.click("m_pImageSelect", std::move(choose));
    // Starts without a tick; the cell sets the right one after this call.
    setCheck(false);
}

void MobilizationRewardCell::show(const SRewardLevel& level)
{
    // A copy is kept because a later tap still needs the chosen index and the callback.
    m_level = level;
    ui.text("m_pBMFontLabelLv", own, level.level);
    ui.gray("m_pImageLvBg", !level.isReached);
    ui.gray("m_pImageBg", !level.isReached);
    // The cell can be shown again, so the items of the last time leave their slots first; exchange
    // empties m_items for the new ones.
    for (const auto& item : std::exchange(m_items, {}))
        item->removeFromParent();
    for (size_t i = 0; i < level.choices.size(); ++i) {
        Node* slot = ui.find(Name<>(numbered("m_pPanelBaglist_%d", int(i) + 1)));
        const auto item = slot ? makeCell<MobilizationRewardItem>() : Ref<MobilizationRewardItem>();
        // Choice 0 goes into slot 1. Stopping at the first missing slot, rather than skipping it,
        // keeps an index in m_items equal to the index in choices, which the ticks rely on.
        if (!item) break;
        item->show(level.choices[i], level.canChoose, [this, i] { onButtonCheck(int(i)); });
        item->setCheck(int(i) == level.chosen);
        slot->addChild(item);
        m_items.push_back(item);
    }
}

void MobilizationRewardCell::onButtonCheck(int item) // once more: not this one
{
    // With 1 chosen, a tap on 1 gives -1 and a tap on 2 gives 2. The callback is told about -1
    // too, so that the page forgets the choice.
    m_level.chosen = m_level.chosen == item ? -1 : item;
    for (size_t i = 0; i < m_items.size(); ++i)
        m_items[i]->setCheck(int(i) == m_level.chosen);
    if (m_level.choose) m_level.choose(m_level.chosen);
}

void MobilizationRewardTitleUI::show(int grade)
{
    if (const auto* row = League_eventXml::singleton().getCellByKey(1, grade))
        ui.text("m_pSegmentTitle", own, tr(row->LeagueName));
}

// The screen

void MobilizationRewardUI::bindController()
{
    ui.localise("m_pTextTitle", "Text_Receive", "Text_RewardTip", "m_pTextReceiveTip");
    const auto* season = League_eventXml::singleton().getHeadByIndex(0);
    // The number of rows in the rank rewards is the number of places that are paid, as each row
    // stands for one place.
    const auto paid = League_event_rank_rewardXml::singleton().getDataArr().size();
    if (season) ui.text("Text_RankTip", own, int(paid), season->NeedScore);
    ui.click("m_pButtonReceive", [this] {
        std::vector<uint8_t> chosen;
        // The map is sorted by level, so the choices go out in that order and without their level:
        // {1: 2, 2: 0} is sent as 2, 0. The button is allowed only when there are as many choices
        // as reached levels.
        for (const auto& [level, item] : m_chosen)
            chosen.push_back(uint8_t(item));
        mobilization().requestMobilizationGetReward(chosen);
    });
    listen(mobilization().choicesCame, [this] { updateLevels(); });
    listen(mobilization().infoCame, [this] { updateLevels(); });
    listen(mobilization().scoreChanged, [this] { updateLevels(); });
    listen(mobilization().rewardAnswered, [this] {
        // Cleared before the rebuild, which would otherwise put the old ticks back.
        m_chosen.clear();
        updateLevels();
    });
}

void MobilizationRewardUI::initControls()
{
    m_tabs.choose(0);
    showRanks();
    askServer(*this, [this] {
        // The list waits only if the call reports that an answer is to be expected.
        if (mobilization().requestMobilizationRewardConfig())
            ui.await<CMSG_MOBILIZATION_REWARD_CONFIG_RETURN>("m_pListViewReward");
        mobilization().requestMobilizationActionStatus(); // others have worked, too
    });
    // Draws what the manager already knows without waiting for the server.
    updateLevels();
}

void MobilizationRewardUI::updateLevels()
{
    const bool isOpen = mobilization().isOpen(), canTake = mobilization().isRewardNeedGet();
    const int reached = mobilization().getMobilizationRewardLevel();
    showBadge(ui, "m_pTextTipNum", canTake);
    ui.show("m_pPanelButton", canTake);
    const Node* panel = ui.find(Name<>("m_pPanelButton"));
    if (ListView* list = m_levels.view(); list && panel) { // down to the button, or to the page's edge
        const float anchor = list->getAnchorPoint().y;
        // The upper edge stays where it is and only the lower one moves. With y 500, height 400
        // and anchor 0.5 the top is 700; above a button 100 high the list becomes 600 high at y
        // 400, and its top is again 700. Repeated calls therefore don't shift it.
        const float top = list->getPosition().y + list->getContentSize().h * (1 - anchor),
                    bottom = canTake ? panel->getContentSize().h : 0;
        list->setContentSize({list->getContentSize().w, top - bottom});
        list->setPosition({list->getPosition().x, bottom + (top - bottom) * anchor});
    }
    Refill levels(m_levels);
    // A title is put in only where the grade limit grows: limits of 1, 1, 2 give titles before the
    // first and the third level, a limit of 0 gives none.
    for (int lastGrade = 0; const auto& [level, choices] : mobilization().getChoices()) {
        const auto* row = League_event_rewardXml::singleton().getCellByKey(int(level));
        if (row && row->LimitRank > lastGrade)
            levels.add<MobilizationRewardTitleUI>(lastGrade = row->LimitRank);
        // If the score doesn't count for this player, no level is greyed. With 3 reached, level 4
        // is grey for a joined league in an open round, but in colour for one that has not joined.
        // Choosing still needs a level that is really reached.
        const bool isReached = level <= reached, counts = isOpen ? mobilization().hasJoined() : canTake;
        const auto known = m_chosen.find(level);
        levels.add<MobilizationRewardCell>(SRewardLevel{
            .level = level,
            .choices = choices,
            .isReached = isReached || !counts,
            .canChoose = canTake && isReached,
            .chosen = known == m_chosen.end() ? -1 : known->second,
            .choose = [this, level = level](int item) {
                // The cell has already moved its ticks, so only the map and the button change and
                // the list needn't be rebuilt.
                m_chosen[level] = item;
                updateButton();
            }});
    }
    updateButton();
}

void MobilizationRewardUI::updateButton() // something of every level
{
    const int reached = mobilization().getMobilizationRewardLevel();
    // A choice taken back stays in the map as -1, so values are counted, not entries: {1: 0, 2:
    // -1, 3: 1} makes 2 of 3 and the button stays off. It is off with no reached level as well.
    const auto chosen = std::ranges::count_if(m_chosen, [](const auto& one) { return one.second >= 0; });
    ui.allow("m_pButtonReceive", reached && int(chosen) == reached);
}

void MobilizationRewardUI::showRanks()
{
    m_ranks.clear();
    // The same level is given as first and last place, so a row covers a single rank.
    for (const auto* row : League_event_rank_rewardXml::singleton().getDataArr())
        m_ranks.add<AcitiviRankMarkOrRankUI>(rankRow(row->Level, row->Level, toRewards(row->ItemReward)));
}
