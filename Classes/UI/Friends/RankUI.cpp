#include "UI/Friends/RankUI.h"

#include "Config/Activity.h"
#include "Config/Language.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/League/LeagueTexts.h"

void RankUI::bindController()
{
    ui.localise("m_pTextNullTip");
    ui.click("m_pBtnSelectLanguage", [this] { chooseLanguage(); });
    listen(CRankManager::singleton().rankCame, [this](const SRankList& list) { showList(list); });
}

void RankUI::initData(const SRankChoice&)
{
    m_language = 0;
    const auto* rank = CRankConfig::singleton().getConfig(data.type);
    ui.plain("m_pTextTitle", data.title.empty() ? tr("rank_title") : data.title);
    ui.text("m_pText_1", rank ? rank->Text1 : "");
    ui.text("m_pText_2", rank ? rank->Text2 : "");
    ui.hide("Text_17");
    ui.show("m_pPanelLanguage", data.type == kRankLeague || data.type == kRankWorldLeague);
    ui.text("m_pBtnLabelSelectLanguage", "rank_league_language_select_all");
    ui.hide("m_pTextNullTip");
    showBarBelow(ui, "m_pPanelAll", "m_pMyRankInfo", false);
    m_rows.fill({});
    askServer(*this, [this] { ask(); });
}

void RankUI::ask()
{
    CRankManager::singleton().requestRank(data.type, m_language);
    ui.await<CMSG_RANK_INFO_RETURN>("m_pPanelAll");
}

void RankUI::showList(const SRankList& list)
{
    if (list.type != data.type || list.language != m_language) return; // another one was chosen meanwhile
    std::vector<std::pair<int, SRankRow>> rows;
    for (const SRankRow& row : list.rows)
        rows.emplace_back(list.type, row);
    const bool hasOwn = list.own.id && list.own.rank >= 0 && !m_language;
    showBarBelow(ui, "m_pPanelAll", "m_pMyRankInfo", hasOwn);
    m_rows.fill(rows);
    ui.show("m_pTextNullTip", rows.empty() && list.type != kRankWorldLeague);
    showPlace(list);
    Node* holder = ui.find(Name<>("m_pMyInfoNode"));
    if (!holder || !hasOwn) return;
    holder->removeAllChildren();
    if (const auto cell = makeCell<RankCell>(RankCell::ECellType::Own)) {
        cell->show({list.type, list.own});
        holder->addChild(cell);
    }
}

void RankUI::showPlace(const SRankList& list)
{
    const int rank = list.own.rank;
    ui.show("Text_17", !list.rows.empty() && !m_language);
    if (rank > 0)
        ui.text("Text_17", own, rank);
    else if (rank < 0)
        ui.text("Text_17", list.type == kRankArena ? "rank_list_myrank_no" : "rank_list_myrank_over1", rank);
    else
        ui.text("Text_17", own, tr(noPlaceIn(list.type)));
}

void RankUI::chooseLanguage()
{
    std::vector<FilterRow> rows = {{0, tr("rank_league_language_select_all")}};
    for (const LanguageData* language : CLanguageConfig::singleton().getAllSequenceData())
        rows.push_back({language->key, tr(language->name)});
    Node* anchor = ui.find(Name<>("m_pBtnSelectLanguage"));
    if (!anchor) return;
    FilterUI::toggle(*anchor, rows, m_language, [this](int language) {
        m_language = language;
        ui.plain(
            "m_pBtnLabelSelectLanguage",
            language ? languageName(uint32_t(language)) : tr("rank_league_language_select_all"));
        if (data.type == kRankLeague && CRankManager::singleton().chooseLeagues(language)) return;
        m_rows.fill({});
        ui.hide("Text_17");
        showBarBelow(ui, "m_pPanelAll", "m_pMyRankInfo", false);
        ask();
    });
}
