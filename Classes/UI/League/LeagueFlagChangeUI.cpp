#include "UI/League/LeagueFlagChangeUI.h"

#include "Config/Xml/League.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueTexts.h"

void LeagueFlagSelectList::bindController()
{
    for (int i = 1; i <= kColumns; ++i)
        ui.click(numbered("Panel_%d", i), [this, i] {
            const auto choose = m_row.choose; // this row is filled anew by it
            if (size_t(i) <= m_row.values.size()) choose(m_row.kind, m_row.values[size_t(i) - 1]);
        });
}

void LeagueFlagSelectList::show(const Row& row)
{
    m_row = row;
    for (int i = 1; i <= kColumns; ++i) {
        const char* name = numbered("Panel_%d", i);
        const bool isThere = size_t(i) <= row.values.size();
        ui.show(name, isThere);
        ui.show(numbered("Image_select_%d", i), isThere && row.values[size_t(i) - 1] == row.chosen);
        Node* panel = ui.find(Name<>(name));
        if (!isThere || !panel) continue;
        auto* icon = dynamic_cast<LeagueFlagIcon*>(panel->getChildByTag(row.kind));
        if (!icon) {
            const auto made = makeCell<LeagueFlagIcon>(row.kind);
            if (!made) continue;
            const Size room = panel->getContentSize();
            made->setScale(0.8f * room.w / made->getContentSize().w);
            made->setAnchorPoint({0.5f, 0.5f});
            made->setPosition({room.w / 2, room.h / 2});
            made->setTouchEnabled(false);
            panel->addChild(made, 0, row.kind);
            icon = made.get();
        }
        icon->setInfo(row.values[size_t(i) - 1]);
    }
}

void LeagueFlagSelectList::choose(int flag)
{
    m_row.chosen = m_row.kind == LeagueFlagIcon::Cloth ? flag >> 4 & 15 : flag & 15;
    show(Row(m_row));
}

void LeagueFlagSelect::show(int kind)
{
    ui.text(
        "m_pTextTitle", own, tr(kind == LeagueFlagIcon::Cloth ? "league_flag_text2" : "league_flag_text3"));
}

void LeagueFlagChangeUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTextOk", "m_pBtnNo");
    ui.click("m_pBtnOk", [this] { onClicked(); });
    ui.click("m_pBtnNo", [this] { closeUI(); });
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().attributeChanged, [this](int type) {
        if (type == int(ELeagueAttrType::BannerId)) refresh();
    });
}

void LeagueFlagChangeUI::initData(const NoData&)
{
    m_flag = int(leagues().getLeague().bannerId);
    m_choices.clear();
    for (const int kind : {LeagueFlagIcon::Cloth, LeagueFlagIcon::Emblem}) {
        const auto* parts = FlagXml::singleton().getHeadByKey(kind);
        if (!parts) continue;
        m_choices.add<LeagueFlagSelect>(kind);
        LeagueFlagSelectList::Row row{
            .kind = kind, .choose = [this](int k, int value) { onClickItem(k, value); }};
        for (const auto* part : parts->getDataArr()) {
            row.values.push_back(part->ID);
            if (row.values.size() < LeagueFlagSelectList::kColumns) continue;
            m_choices.add<LeagueFlagSelectList>(row);
            row.values.clear();
        }
        if (!row.values.empty()) m_choices.add<LeagueFlagSelectList>(row);
    }
    refresh();
    follow(
        *this, [this] { showPrice(ui, "m_pTextCose", LeagueConfigManager::singleton().change_flag_cost); });
}

void LeagueFlagChangeUI::onClickItem(int kind, int value)
{
    m_flag = kind == LeagueFlagIcon::Cloth ? leagues().genFlagId(value, m_flag & 15)
                                           : leagues().genFlagId(m_flag >> 4 & 15, value);
    refresh();
}

void LeagueFlagChangeUI::refresh()
{
    LeagueFlagCell::create(m_flag, ui.find(Name<>("m_pImageBanner")), LeagueFlagCell::Light::On);
    ui.gray("m_pBtnOk", m_flag == int(leagues().getLeague().bannerId));
    if (const ListView* list = m_choices.view())
        for (Widget* item : list->getItems())
            if (auto* row = dynamic_cast<LeagueFlagSelectList*>(item)) row->choose(m_flag);
}

void LeagueFlagChangeUI::onClicked()
{
    if (m_flag == int(leagues().getLeague().bannerId)) return;
    askToPay(
        "msg_change_league_flag", LeagueConfigManager::singleton().change_flag_cost, whileInLeague(),
        [flag = m_flag] {
            if (leagues().may(LeagueRight::ChangeFlag)) leagues().setBanner(flag);
        });
}
