#include "UI/Mail/CMailBattleDetailUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Lord.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/BBRichText.h"

namespace {

void showHead(Controls& ui, Name<ImageView> name, const BattleReport::SideInfo& side)
{
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(int(side.head)))
        ui.image(name, head->SmallIcon);
}

class CMailBattleTitleCell final : public IBaseUIComponent {
public:
    CMailBattleTitleCell() : IBaseUIComponent("ui/mail_battlefield_v2_1.csb") {}
    void show(const BattleReport& report, int64_t time)
    {
        ui.show("img_lab_bg_1", report.victory);
        ui.show("img_lab_bg_2", !report.victory);
        ui.text("m_pTextResult", report.victory ? "mail_battle_won" : "mail_battle_lost");
        ui.text("m_pRltLab", SSString::format("mail_type_22_{1}_{2}", report.type, report.victory ? 1 : 2));
        ui.text("m_pTextTime", "mail_battle_time", FormateDateMin(time));
        showHead(ui, "m_pSpLord", report.getOwnSide());
    }
};

class CMailBattlePlayerCellUI final : public IBaseUIComponent {
public:
    CMailBattlePlayerCellUI() : IBaseUIComponent("ui/mail_battlefield_v2_2.csb") {}
    void bindController() override
    {
        ui.localise(
            "m_pTextBattlefieldatk10", "m_pTextBattlefieldatk1", "m_pTextBattlefieldatk2",
            "m_pTextBattlefieldatk6", "m_pTextBattlefieldatk3", "m_pTextBattlefieldatk4",
            "m_pTextAtkTrapTitle");
    }
    void show(const BattleReport& report)
    {
        showSide(
            report.attack_side,
            {"m_pAttLordHeadImg", "m_pTextAtkname", "m_pTextCoordinate_1", "m_pTextCombat_1", "m_pTextAtkone",
             "m_pTextAtktwo", "m_pTextAtk6", "m_pTextAtkInjured", "m_pTextAtkSurvival",
             "m_pTextAtkTrapValue"});
        showSide(
            report.defend_side,
            {"m_pDefLordHeadImg", "m_pTextDefname", "m_pTextCoordinate_2", "m_pTextCombat_2", "m_pTextDefone",
             "m_pTextDeftwo", "m_pTextDef6", "m_pTextDefInjured", "m_pTextDefSurvival",
             "m_pTextDefTrapValue"});
    }

private:
    struct Names {
        const char *head, *name, *place, *power, *kill, *loss, *amount, *injured, *survival, *traps;
    };
    void showSide(const BattleReport::SideInfo& side, const Names& names)
    {
        showHead(ui, names.head, side);
        ui.text(names.name, "mail_battlefield_atk_name", getNameWithLeague(side.leguage, side.name));
        ui.text(names.place, "mail_battlefield_atk_map", side.server_id, side.posx, side.posy);
        const std::pair<const char*, int64_t> numbers[] = {
            {names.power, side.power},     {names.kill, side.kill},       {names.loss, side.loss},
            {names.amount, side.amount},   {names.injured, side.injured}, {names.survival, side.survival},
            {names.traps, side.trap_loss},
        };
        for (const auto& [name, number] : numbers)
            ui.text(name, "mail_battlefield_num", getFormatCount(number));
    }
};

class CMailBattleResourceItem final : public IBaseUIComponent {
public:
    CMailBattleResourceItem() : IBaseUIComponent("ui/mail_battlefield_v2_3_cell.csb") {}
    void show(const BattleReport::Resource& resource)
    {
        const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource.key);
        if (!icon) return;
        ui.image("m_pIconResource", icon->Icon);
        ui.text("m_pTextItemname", icon->tid);
        ui.text(
            "m_pTextItemnum", resource.value < 0 ? "resource_quantity_loss" : "resource_quantity",
            getFormatCount(std::abs(resource.value)));
    }
};

class CMailBattleResourceCellUI final : public IBaseUIComponent {
public:
    CMailBattleResourceCellUI() : IBaseUIComponent("ui/mail_battlefield_v2_3.csb") {}
    void show(const BattleReport& report)
    {
        ui.localise("m_pTitleTxt");
        const float before = m_items.view() ? m_items.view()->getContentSize().h : 0;
        for (BattleReport::Resource resource : report.resource) {
            if (!report.isAttack()) resource.value = -resource.value; // taken from the player
            if (resource.value) m_items.add<CMailBattleResourceItem>(resource);
        }
        if (!m_items.view()) return;
        m_items.view()->forceLayout();
        setContentSize({getContentSize().w, getContentSize().h + m_items.view()->getInnerSize().h - before});
        m_items.view()->forceLayout();
    }

private:
    List m_items{ui, "m_pListViewAll"};
};

class CMailBattleTextCell final : public IBaseUIComponent {
public:
    CMailBattleTextCell() : IBaseUIComponent("ui/mail_battlefield_v2_4.csb") {}
    void show(const std::vector<std::string>& lines)
    {
        ui.localise("m_pPootyTitle");
        Text* label = ui.find(Name<Text>("m_pTextDest"));
        if (!label) return;
        std::string text;
        for (const std::string& line : lines)
            (text += text.empty() ? "" : "\n") += line;
        const Size before = label->getContentSize();
        label->setTextArea({before.w, 0});
        label->setText(text);
        const float grown = label->getRenderedSize().h - before.h;
        setContentSize({getContentSize().w, getContentSize().h + grown});
    }
};

std::vector<std::string> linesOf(const BattleReport& report)
{
    std::vector<std::string> lines;
    if (report.getOpponent().survival == 0) lines.push_back(tr("mail_battlefield_fight_des1"));
    if (report.protect_injured)
        lines.push_back(tr("mail_battlefield_txt", getFormatCount(report.protect_injured)));
    if (report.nDieValue > 0)
        lines.push_back(tr("mail_battlefield_soldier_dead", getFormatCount(report.nDieValue)));
    if (report.bResourcesProtection) lines.push_back(tr("mail_castle_battle_catch_tip"));
    return lines;
}

} // namespace

void CMailBattleDetailUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextDel", "m_pTextShare", "m_pTextFav1", "m_pTextFav2");
    ui.click("m_pPrevBtn", [this] { step(-1); });
    ui.click("m_pNextBtn", [this] { step(1); });
    ui.click("m_pBtnBtlDel", [this] {
        if (CMailManager::singleton().deleteMail(data)) closeUI();
    });
    ui.click("m_pBtnBtlFav", [this] { CMailManager::singleton().favoriteMail(data, true); });
    ui.click("m_pBtnBtlUnFav", [this] { CMailManager::singleton().favoriteMail(data, false); });
    listen(CMailManager::singleton().mailsRead, [this] { updateBottomBtnState(); });
}

void CMailBattleDetailUI::initData(const MailPtr& mail)
{
    const auto& reports = CMailManager::singleton().getMailGroup(kMailBattle);
    data = mail || reports.empty() ? mail : reports.front(); // opened by its name: the newest
    if (!data) return closeUI();
    m_brief.clear();
    updateBottomBtnState();
    if (const BattleReport* report = data->getBattleReport()) show(*report);
}

void CMailBattleDetailUI::show(const BattleReport& report)
{
    m_brief.add<CMailBattleTitleCell>(report, data->info.time);
    m_brief.add<CMailBattlePlayerCellUI>(report);
    if (!report.resource.empty()) m_brief.add<CMailBattleResourceCellUI>(report);
    if (const auto lines = linesOf(report); !lines.empty()) m_brief.add<CMailBattleTextCell>(lines);
}

void CMailBattleDetailUI::updateBottomBtnState()
{
    if (!data) return;
    const bool isFavourite = data->isMailFlag(kMailFavourite);
    ui.show("m_pBtnBtlFav", !isFavourite);
    ui.show("m_pBtnBtlUnFav", isFavourite);
    const auto& mails = CMailManager::singleton().getMailGroup(data->info.type);
    ui.show("m_pPrevBtn", !mails.empty() && mails.front() != data);
    ui.show("m_pNextBtn", !mails.empty() && mails.back() != data);
}

void CMailBattleDetailUI::step(int way)
{
    const auto& mails = CMailManager::singleton().getMailGroup(data->info.type);
    const auto found = std::ranges::find(mails, data);
    const auto place = found - mails.begin() + way;
    if (found == mails.end() || place < 0 || place >= std::ssize(mails)) return;
    const MailPtr next = mails[size_t(place)];
    CMailManager::singleton().readMail(next);
    initData(next);
}
