#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Lists/TallList.h"
#include "UI/Mail/IBaseMailCell.h"
#include "UI/Mail/MailActions.h"

#include <set>

enum class E_MAIL_SHOW_TYPE { All, Favourites, Shared };

// The pages of a mailbox: the kinds of mails, those of one kind, and one of them. The screens of all mails, of those that
// are kept and of one that somebody shared consist of it.
class CMailUI final : Listening {
public:
    CMailUI(IUniqueDialog& screen, E_MAIL_SHOW_TYPE show);
    void showKinds();
    void showMails(int type);
    void showMail(const MailPtr& mail);
    bool back(); // false: this was the first page, or nothing is left before it

    // For the cells.
    void open(const SMailRow& row); // what a tap on it does
    bool canSelect(const SMailRow& row) const;
    bool isSelected(const SMailRow& row) const { return m_selected.contains(row.getId()); }
    void select(const SMailRow& row, bool on);
    E_MAIL_SHOW_TYPE getShowType() const { return m_show; }

    static void onMapFocus(int x, int y, int server); // leads there
    // "Kingdom 1, 630:634" in the label, which leads there; hidden without a place.
    static void SetPositionLabel(Controls& ui, Name<Text> name, const char* textId, int server, int x, int y);

private:
    enum class Page { Kinds, Mails, Detail };
    using Rows = std::vector<SMailRow>;
    using Table = TallList<IBaseMailCell>;
    void bind();
    Table::Rows rowsOf(Rows& rows);
    CMailManager::Mails mailsOf(int type) const;
    Rows findKinds() const;
    Rows findRows(int type) const;
    void turnTo(Page page);
    void refresh(); // what the rows say
    void reload();  // other mails are there
    void selectAll(bool on);
    void showWhetherAll(); // are selected
    std::vector<SMailRow> getSelected() const;
    void readSelected();
    void deleteSelected();
    void readAll();

    IUniqueDialog& m_screen;
    Controls& m_ui;
    const E_MAIL_SHOW_TYPE m_show;
    Page m_page = Page::Kinds;
    int m_type = 0; // of the mails that are listed
    MailPtr m_mail; // that is open
    Rows m_kindRows, m_mailRows;
    Table m_kinds, m_mails;
    List m_detail;
    MailActions m_actions;
    std::set<int64_t> m_selected;
};
