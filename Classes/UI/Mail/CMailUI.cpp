#include "UI/Mail/CMailUI.h"

#include "Config/Mail.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PerPlayer.h"
#include "UI/Chat/ChatCell_Personal.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Chat/Group/GroupChatUI.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Mail/CMailAllUI.h"
#include "UI/Mail/CMailBattleDetailUI.h"
#include "UI/Mail/CMailCannonCell.h"
#include "UI/Mail/CMailMainCell.h"
#include "UI/Mail/CMailMonsterCell.h"
#include "UI/Mail/CMailResource.h"
#include "UI/Mail/LetterPage.h"
#include "UI/Mail/SpyPage.h"
#include "UI/Map/MapWays.h"

static constexpr Name<CheckBox> kAll{"m_pSelAllBtn"};

namespace {
struct PlaceInMails {
    int type = 0;
    MailPtr mail;
    bool isLeft = false; // for a look at the map: the mailbox opens there again
};
} // namespace
static PerPlayer<PlaceInMails> s_place;

// Reports that their list tells in full have no page of their own.
struct SCellKind {
    int type;
    const char* layout;
    Ref<IBaseMailCell> (*make)();
};
template <class Cell>
static Ref<IBaseMailCell> makeMailCell()
{
    return make<Cell>();
}
static constexpr SCellKind kFullCells[] = {
    {kMailMonster, "ui/mail_monster_cell.csb", makeMailCell<CMailMonsterCell>},
    {kMailBoss, "ui/mail_monster_boss_cell.csb", makeMailCell<CMailMonsterBossCell>},
    {kMailResource, "ui/mail_resource_cell.csb", makeMailCell<CMailResource>},
    {kMailCannon, "ui/mail_cannon_2.csb", makeMailCell<CMailCannonCell>},
};
static constexpr SCellKind kMainCell{0, "ui/mail_cell.csb", makeMailCell<CMailMainCell>};

static bool isToldInFull(int type)
{
    return std::ranges::count(kFullCells, type, &SCellKind::type);
}

static const SCellKind& cellOf(const SMailRow& row)
{
    const auto* found = row.mail ? std::ranges::find(kFullCells, row.type, &SCellKind::type) : nullptr;
    return found && found != std::end(kFullCells) ? *found : kMainCell;
}

static Ref<IBaseMailCell> makeCellOf(const std::string& layout)
{
    for (const SCellKind& kind : kFullCells)
        if (layout == kind.layout) return kind.make();
    return kMainCell.make();
}

CMailUI::Table::Rows CMailUI::rowsOf(Rows& rows)
{
    return {
        .count = [&rows] { return rows.size(); },
        .layout = [&rows](size_t row) { return cellOf(rows[row]).layout; },
        .show = [this, &rows](IBaseMailCell& cell, size_t row) { cell.show(*this, rows[row]); },
        .make = makeCellOf};
}

CMailUI::CMailUI(IUniqueDialog& screen, E_MAIL_SHOW_TYPE show)
    : m_screen(screen),
      m_ui(screen.ui),
      m_show(show),
      m_kinds(m_ui, "m_pListLayer1", Table::Start::Top, rowsOf(m_kindRows)),
      m_mails(m_ui, "m_pListLayer2", Table::Start::Top, rowsOf(m_mailRows)),
      m_detail(m_ui, "m_pListViewAll"),
      m_actions(
          m_ui,
          {.mails = [this] { return mailsOf(m_mail ? m_mail->info.type : 0); },
           .show = [this](const MailPtr& mail) { showMail(mail); },
           .deleted = [this] { m_screen.onKeyBackImplement(); }})
{
    m_ui.whenBound([this] { bind(); });
}

void CMailUI::bind()
{
    m_ui.localise(
        "m_pTextNoMailTip", "m_pSelAllTxt", "m_pMarkAsReadBtn", "m_pDeleteBtn", "m_pDeleteBtn_3",
        "m_pReadAllmailBtn");
    m_ui.click("m_pBtnClose", [this] { m_screen.onKeyBackImplement(); });
    m_ui.click("m_pReadAllmailBtn", [this] { readAll(); });
    m_ui.click("m_pMarkAsReadBtn", [this] { readSelected(); });
    m_ui.click("m_pDeleteBtn", [this] { deleteSelected(); });
    m_ui.click("m_pDeleteBtn_3", [this] { deleteMails(mailsOf(m_type)); });
    if (CheckBox* all = m_ui.find(kAll))
        all->setSelectFunction([this](CheckBox&, bool on) { selectAll(on); });
    listen(mails().mailsChanged, [this] { reload(); });
    listen(mails().mailsRead, [this] { refresh(); });
    for (auto* gifts : {&mails().giftsCame, &mails().giftsFound})
        listen(*gifts, [this](const MailPtr& mail) {
            if (m_page == Page::Detail && mail == m_mail) showMail(mail);
        });
    listen(ChatManager::singleton().talkMoved, [this](uint64_t, size_t, size_t) { reload(); });
    listen(ChatManager::singleton().talkEnded, [this](uint64_t) { reload(); });
    listen(ChatManager::singleton().unreadChanged, [this] { refresh(); });
    listen(GroupChatManager::singleton().groupsChanged, [this] { reload(); });
}

// What is listed

CMailManager::Mails CMailUI::mailsOf(int type) const
{
    return m_show == E_MAIL_SHOW_TYPE::Favourites ? mails().getFavoriteMails(type)
                                                  : mails().getMailGroup(type);
}

CMailUI::Rows CMailUI::findKinds() const
{
    Rows rows;
    if (m_show == E_MAIL_SHOW_TYPE::All) rows = {{kKeptMails}, {kMailTalk}};
    for (const int type : mails().getMailGroups())
        if (!mailsOf(type).empty()) rows.push_back({type});
    return rows;
}

CMailUI::Rows CMailUI::findRows(int type) const
{
    Rows rows;
    if (type == kMailTalk)
        for (const SChatTalk& talk : getChatTalks())
            rows.push_back({.type = type, .partner = talk.partner, .group = talk.group});
    else
        for (const MailPtr& mail : mailsOf(type))
            rows.push_back({type, mail});
    return rows;
}

void CMailUI::turnTo(Page page)
{
    m_page = page;
    if (m_show == E_MAIL_SHOW_TYPE::All) *s_place = {m_type, m_mail};
    const bool isList = page == Page::Mails, isFull = isToldInFull(m_type);
    m_ui.show("m_pListLayer1", page == Page::Kinds);
    m_ui.show("m_pListLayer2", isList);
    m_ui.show("m_pListLayer3", page == Page::Detail);
    const Rows& rows = page == Page::Kinds ? m_kindRows : m_mailRows;
    const bool isEmpty = page != Page::Detail && rows.empty();
    m_ui.show("m_pTextNoMailTip", isEmpty);
    const bool hasChoice =
        isList && std::ranges::any_of(rows, [this](const SMailRow& row) { return canSelect(row); });
    const std::pair<const char*, bool> bars[] = {
        {"m_pReadAllPanel", page == Page::Kinds && m_show == E_MAIL_SHOW_TYPE::All},
        {"m_pExpndTypePanel", hasChoice && !isFull},
        {"m_p1BtnTypePanel", hasChoice && isFull},
        {"m_p3BtnTypePanel", page == Page::Detail && m_actions.isOwn()}};
    for (const auto& [name, isShown] : bars)
        m_ui.show(name, isShown);
    const bool hasBar = std::ranges::any_of(bars, [](const auto& bar) { return bar.second; });
    for (const char* layer : {"m_pListLayer1", "m_pListLayer2", "m_pListLayer3"})
        showBarBelow(m_ui, layer, "m_pBtmBtnPanel", hasBar);
    m_kinds.resize();
    m_mails.resize();
    const auto* group = page == Page::Kinds ? nullptr : CMailConfig::singleton().getGroupInfo(m_type);
    const char* title = m_show == E_MAIL_SHOW_TYPE::Favourites ? "mail_list_title1" : "mail_list_title";
    if (page != Page::Kinds && m_type == kMailTalk) title = "mail_list_title2";
    m_ui.text("m_pTextTitle", group ? group->name : title);
}

void CMailUI::showKinds()
{
    if (const PlaceInMails last = *s_place; last.isLeft && m_show == E_MAIL_SHOW_TYPE::All) {
        s_place->isLeft = false;
        const auto listed = mailsOf(last.type);
        if (std::ranges::count(listed, last.mail)) return showMail(last.mail);
        if (!listed.empty()) return showMails(last.type);
    }
    m_type = 0;
    m_mail = nullptr;
    m_kindRows = findKinds();
    turnTo(Page::Kinds);
    m_kinds.refresh();
}

void CMailUI::showMails(int type)
{
    const bool wasHere = std::exchange(m_type, type) == type; // before he opened a letter
    m_mail = nullptr;
    m_mailRows = findRows(type);
    turnTo(Page::Mails);
    wasHere ? m_mails.refresh() : m_mails.reload();
    selectAll(false);
    if (isToldInFull(type)) mails().readMails(mailsOf(type));
}

void CMailUI::showMail(const MailPtr& mail)
{
    const MailPtr opened = mail; // its row may go
    const bool isNew = std::exchange(m_mail, opened) != opened;
    m_type = opened->info.type;
    m_actions.setMail(opened);
    m_detail.clear();
    if (const auto* report = opened->get<SpyReport>())
        fillSpyPage(
            m_detail, *report, *opened,
            m_show == E_MAIL_SHOW_TYPE::Shared ? mails().getSharerName() : std::string());
    else if (opened->isLetter())
        fillLetterPage(m_detail, opened);
    else
        m_detail.add<CMailTxtContentCell>(tr("mail_unreadable"));
    if (ListView* list = m_detail.view(); list && isNew) // else he has taken what came with it
        list->jumpTo(ScrollEdge::Top);
    turnTo(Page::Detail);
}

bool CMailUI::back()
{
    switch (m_page) {
    case Page::Detail:
        if (m_show == E_MAIL_SHOW_TYPE::Shared) return false;
        if (!findRows(m_type).empty()) return showMails(m_type), true;
        [[fallthrough]];
    case Page::Mails: showKinds(); return !m_kindRows.empty();
    default: return false;
    }
}

void CMailUI::refresh()
{
    const auto show = [this](const Rows& rows) {
        return [this, &rows](IBaseMailCell& cell, size_t row) { cell.show(*this, rows[row]); };
    };
    if (m_page == Page::Kinds) m_kinds.forEachCell(show(m_kindRows));
    if (m_page == Page::Mails) m_mails.forEachCell(show(m_mailRows));
}

void CMailUI::reload()
{
    if (m_page == Page::Detail) return;
    if (m_page == Page::Kinds) return showKinds();
    const Rows rows = findRows(m_type);
    if (rows == m_mailRows) return refresh(); // others came
    const bool isLeft = m_type == kMailBoss || CMailBattleDetailUI::_getDialog(); // which showed the last one
    if (rows.empty() && isLeft) return m_screen.onKeyBackImplement();
    m_mailRows = rows;
    std::erase_if(m_selected, [&](int64_t id) { return !std::ranges::count(rows, id, &SMailRow::getId); });
    showWhetherAll();
    turnTo(Page::Mails);
    m_mails.refresh();
    if (isToldInFull(m_type)) mails().readMails(mailsOf(m_type));
}

// What the player does

void CMailUI::open(const SMailRow& row)
{
    const SMailRow opened = row; // the list goes
    if (opened.type == kKeptMails) return ScreenClasses::openOrTell("CMailFavoriteUI");
    if (opened.partner) {
        const auto* contact = ChatManager::singleton().getContactInfo(opened.partner);
        showUniqueDialog<ChatTwoPersonUI>({opened.partner, uint16_t(contact ? contact->nServerId : 0)});
        return;
    }
    if (opened.group) return void(showUniqueDialog<GroupChatUI>(opened.group));
    if (!opened.mail) return showMails(opened.type);
    if (isToldInFull(opened.type)) return;
    mails().readMail(opened.mail);
    if (opened.type == kMailBattle || opened.type == kMailArena)
        showUniqueDialog<CMailBattleDetailUI>({opened.mail, "", m_show == E_MAIL_SHOW_TYPE::Favourites});
    else
        showMail(opened.mail);
}

bool CMailUI::canSelect(const SMailRow& row) const
{
    return m_show == E_MAIL_SHOW_TYPE::All && row.getId() &&
        !(row.mail && row.mail->isMailFlag(kMailFavourite));
}

void CMailUI::select(const SMailRow& row, bool on)
{
    if (on)
        m_selected.insert(row.getId());
    else
        m_selected.erase(row.getId());
    showWhetherAll();
}

void CMailUI::showWhetherAll()
{
    const auto isLeft = [this](const SMailRow& one) { return canSelect(one) && !isSelected(one); };
    if (CheckBox* all = m_ui.find(kAll)) all->setSelected(std::ranges::none_of(m_mailRows, isLeft));
}

void CMailUI::selectAll(bool on)
{
    m_selected.clear();
    for (const SMailRow& row : m_mailRows)
        if (on && canSelect(row)) m_selected.insert(row.getId());
    if (CheckBox* all = m_ui.find(kAll)) all->setSelected(on);
    refresh();
}

std::vector<SMailRow> CMailUI::getSelected() const
{
    Rows rows;
    std::ranges::copy_if(
        m_mailRows, std::back_inserter(rows), [this](const SMailRow& row) { return isSelected(row); });
    return rows;
}

static CMailManager::Mails toMails(const std::vector<SMailRow>& rows)
{
    CMailManager::Mails mails;
    for (const SMailRow& row : rows)
        if (row.mail) mails.push_back(row.mail);
    return mails;
}

void CMailUI::readSelected()
{
    const Rows rows = getSelected();
    if (rows.empty()) return CSystemTip::showTid("mail_msg_btn_unfollow");
    selectAll(false);
    for (const SMailRow& row : rows)
        if (row.partner) ChatManager::singleton().setContactInfoRead(row.partner);
    mails().readMails(toMails(rows));
    refresh();
}

void CMailUI::deleteSelected()
{
    const Rows rows = getSelected(); // who goes loses his tick with it: the player may think better of it
    if (rows.empty()) return CSystemTip::showTid("mail_msg_btn_del");
    for (const SMailRow& row : rows)
        if (row.partner) ChatManager::singleton().deleteContact(row.partner);
    deleteMails(toMails(rows));
}

void CMailUI::readAll()
{
    auto& chat = ChatManager::singleton();
    for (const ChatHistory* line : chat.getPersonalSummary())
        chat.setContactInfoRead(ChatManager::getFindId(*line));
    auto& groups = GroupChatManager::singleton();
    for (const ChatGroup& group : groups.getGroups())
        groups.setReadGroup(group.groupId);
    groups.setReadGroup(0);
    mails().readAllMailByOneKey();
    refresh();
}

// Places

void CMailUI::onMapFocus(int x, int y, int server)
{
    const bool isReading = CMailAllUI::_getDialog(); // it closes
    if (goToPlace({server, x, y})) s_place->isLeft = isReading;
}

void CMailUI::SetPositionLabel(Controls& ui, Name<Text> name, const char* textId, int server, int x, int y)
{
    ui.show(name.value, x || y);
    if (!x && !y) return;
    if (!server) server = GetMainPlayer()->getServerId();
    const std::string place = KingdomMap::isEventMap(server) ? tr("lord_war_event_map_position", x, y)
                                                             : tr("map_coordinates", server, x, y);
    ui.text(name.value, textId, place);
    ui.click(name.value, [=] { onMapFocus(x, y, server); });
}
