#include "UI/Friends/RankUI.h"

#include "Config/Activity.h"
#include "Config/Language.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/League/LeagueTexts.h"

void RankUI::bindController()
{
    ui.localise("m_pTextNullTip");
    ui.click("m_pBtnSelectLanguage", [this] { chooseLanguage(); });
    listen(CRankManager::singleton().rankCame, [this](const SRankList& list) { showList(list); });
}

void RankUI::initData(const int& type)
{
    data = type ? type : int(kRankPower); // opened by its name
    m_language = 0;
    const auto* rank = CRankConfig::singleton().getConfig(data);
    ui.text("m_pTextTitle", rank ? rank->Text1 : "rank_title");
    ui.text("m_pText_2", rank ? rank->Text2 : "");
    ui.show("m_pPanelLanguage", data == kRankLeague || data == kRankWorldLeague);
    ui.text("m_pBtnLabelSelectLanguage", "rank_league_language_select_all");
    ui.hide("m_pTextNullTip");
    showBarBelow(ui, "m_pPanelAll", "m_pMyRankInfo", false);
    m_rows.fill({});
    CRankManager::singleton().requestRank(data);
    ui.await<CMSG_RANK_INFO_RETURN>("m_pPanelAll");
}

void RankUI::showList(const SRankList& list)
{
    if (list.type != data || list.language != m_language) return; // another one was chosen meanwhile
    std::vector<std::pair<int, SRankRow>> rows;
    for (const SRankRow& row : list.rows)
        rows.emplace_back(list.type, row);
    const bool hasOwn = list.own.id && !m_language;
    showBarBelow(ui, "m_pPanelAll", "m_pMyRankInfo", hasOwn);
    m_rows.fill(rows);
    ui.show("m_pTextNullTip", rows.empty());
    Node* holder = ui.find(Name<>("m_pMyInfoNode"));
    if (!holder || !hasOwn) return;
    holder->removeAllChildren();
    if (const auto cell = makeCell<RankCell>(RankCell::ECellType::Own)) {
        cell->show({list.type, list.own});
        holder->addChild(cell);
    }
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
        m_rows.fill({});
        CRankManager::singleton().requestRank(data, language);
        ui.await<CMSG_RANK_INFO_RETURN>("m_pPanelAll");
    });
}
