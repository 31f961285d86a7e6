#include "UI/Friends/RankCell.h"

#include "Config/Activity.h"
#include "Config/Text.h"
#include "Engine/Text/Bidi.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Friends/PlayerMenu.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueTexts.h"

const char* noPlaceIn(int rankType)
{
    return rankType == kRankWorldLeague ? "rank_list_myrank_over2" : "rank_list_myrank_over";
}

void RankCell::bindController()
{
    ui.click("m_pImageButton", [this] { onRankCellClicked(); });
    if (const Node* name = ui.find(Name<>("m_pTextName"))) m_nameAt = name->getPosition();
}

void RankCell::show(const std::pair<int, SRankRow>& shown)
{
    m_type = shown.first;
    m_row = shown.second;
    const auto* rank = CRankConfig::singleton().getConfig(m_type);
    const bool isLeague = isLeagueRank(m_type), isBest = m_row.rank >= 1 && m_row.rank <= 3;
    if (rank) ui.image("m_pImageAtk_49", rank->Image);
    ui.show("m_pImageRanknum", isBest);
    if (isBest) ui.image("m_pImageRanknum", "events/medal_" + std::to_string(m_row.rank));
    setRankEff(ui.find(Name<>("m_pNodeEffect")), m_row.rank);
    ui.show("m_pTextRanknum", !isBest);
    ui.text("m_pTextRanknum", m_row.rank ? "rank_list_rank" : noPlaceIn(m_type), m_row.rank);
    ui.show("m_pLordHeadPanel", !isLeague);
    ui.show("m_pNodeFlag", isLeague);
    if (isLeague)
        LeagueFlagCell::create(m_row.iconId, ui.find(Name<>("m_pNodeFlag")));
    else
        showHead(ui, "m_pImageIcon", m_row.iconId);
    const std::string lord = isWorldRank(m_type) && !m_row.name.empty()
        ? tr("war_rank_name", m_row.serverId, m_row.name)
        : m_row.name;
    ui.text("m_pTextName", "rank_list_name", isLeague ? m_row.leagueText : lord);
    ui.showLong("m_pTextName");
    std::string second = isLeague ? lord : m_row.leagueText;
    if (m_type == kRankDonation) { // of the league's members it says their rank
        const auto& leagues = LeagueDataManager::singleton();
        second = leagues.getMemberLevelName(leagues.getRankNumber(uint32_t(std::atoi(second.c_str()))));
    }
    const bool isByLanguage = m_type == kRankLeague || m_type == kRankWorldLeague;
    const std::string language = isByLanguage && m_row.language ? languageName(uint32_t(m_row.language)) : "";
    if (!language.empty()) second = keptTogether(second) + (second.empty() ? "" : " - ") + language;
    ui.text("m_pTextAlliance", "rank_list_league", second);
    ui.showLong("m_pTextAlliance");
    Node *name = ui.find(Name<>("m_pTextName")), *below = ui.find(Name<>("m_pTextAlliance"));
    if (name && below) // alone it stands between the two lines
        name->setPosition(
            {m_nameAt.x, second.empty() ? (m_nameAt.y + below->getPosition().y) / 2 : m_nameAt.y});
    ui.text(
        "m_pTextAtknum", "rank_list_value",
        m_type == kRankCastle ? getBuildingLvString(int(m_row.value)) : getFormatCount(m_row.value));
}

void RankCell::onRankCellClicked()
{
    if (isLeagueRank(m_type))
        LeagueDataManager::singleton().requestOtherLeague(m_row.id, m_row.serverId);
    else
        lookAtPlayer(m_row.id, m_row.serverId);
}
