/*
 * Builds the page of a battle's mail that sums it up. fillBriefPage works out the sides, booty,
 * notes and leader bonuses from the report and adds a cell for each part that has something to
 * tell; the result and the two sides are always there. The cells format what they are given, and
 * those with text or rows of varying length adjust their own height.
 */
#include "UI/Mail/BattleBriefPage.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Logic/Mail/BattleBrief.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Mail/CMailUI.h"
#include "UI/Mail/MailSections.h"

namespace {

class CMailBattleTitleCell final : public IBaseUIComponent {
public:
    CMailBattleTitleCell() : IBaseUIComponent("ui/mail_battlefield_v2_1.csb") {}
    void show(const BattleReport& report, const SBattleSides& sides, int64_t time)
    {
        const bool isStage = getBattleFoe(report) == BattleFoe::Stage; // it is won with one to three stars
        ui.show("img_lab_bg_1", report.victory);
        ui.show("img_lab_bg_2", !report.victory);
        ui.show("m_pTextResult", !isStage);
        ui.show("panel_star", isStage);
        // For a stage, protect_injured carries the number of stars: 2 shows the first and second.
        // In other battles the panel around them is hidden.
        for (int star = 1; star <= 3; ++star)
            ui.show(numbered("img_star_%d", star), star <= int(report.protect_injured));
        ui.text("m_pTextResult", report.victory ? "mail_battle_won" : "mail_battle_lost");
        ui.plain("m_pRltLab", getBattleTitle(report, sides));
        ui.text("m_pTextTime", "mail_battle_time", FormateDateMin(time));
        constexpr uint32_t kNone = 255;
        const auto& side = report.getOwnSide();
        // Both 0 and 255 mean that no portrait was chosen; then the side's head is shown.
        const uint32_t portrait = side.portrait == kNone || !side.portrait ? side.head : side.portrait;
        if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(int(portrait)))
            ui.image("m_pSpLord", head->SmallIcon);
    }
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
        // The break goes in front of a line and is left out while the text is empty, so "a" and
        // "b" become "a\nb" with none at the end.
        for (const std::string& line : lines)
            (text += text.empty() ? "" : "\n") += line;
        // The designed height must be read before the label changes. With the width kept and the
        // height at 0 the text wraps freely, and the cell grows by the difference: 40 designed and
        // 100 rendered add 60.
        const Size before = label->getContentSize();
        label->setTextArea({before.w, 0});
        label->setText(text);
        const float grown = label->getRenderedSize().h - before.h;
        setContentSize({getContentSize().w, getContentSize().h + grown});
    }
};

class MailBuffInfoCell final : public IBaseUIComponent {
public:
    MailBuffInfoCell() : IBaseUIComponent("ui/mail_battlefield_v2_7_cell.csb") {}
    void show(const SLeaderAddEffDisp& bonus, int row)
    {
        ui.show("m_pBuffItemBg", row % 2 == 0);
        ui.plain("m_pBuffNameTxt1", bonus.name);
        ui.text("m_pBuffValueTxt1", idOf(bonus.attacker, bonus.defender), bonus.attacker);
        ui.text("m_pBuffValueTxt2", idOf(bonus.defender, bonus.attacker), bonus.defender);
    }

private:
    // A negative value takes the "less" text, however it compares. Otherwise the greater one gets
    // text6 and the other text5: 5 against 3 gives 6 and 5, while equal values both get text5.
    static const char* idOf(float value, float other)
    {
        if (value < 0) return "leader_mail_text_less";
        return value > other ? "leader_mail_text6" : "leader_mail_text5";
    }
};

class CMailBattleLeaderCompareCell final : public IBaseUIComponent {
public:
    CMailBattleLeaderCompareCell() : IBaseUIComponent("ui/mail_battlefield_v2_6.csb") {}
    void show(const std::vector<SLeaderAddEffDisp>& bonuses)
    {
        ui.localise("m_pPootyTitle", "m_pLeftName", "m_pRightName");
        m_rows.fill<MailBuffInfoCell>(bonuses);
        // Has to follow the fill, as the cell's growth depends on the rows in the list.
        growWith(*this, m_rows);
    }

private:
    List m_rows{ui, "m_pBuffListView"};
};

} // namespace

void CMailBattlePlayerCellUI::bindController()
{
    ui.localise(
        "m_pTextBattlefieldatk10", "m_pTextBattlefieldatk1", "m_pTextBattlefieldatk2",
        "m_pTextBattlefieldatk6", "m_pTextBattlefieldatk3", "m_pTextBattlefieldatk4", "m_pTextAtkTrapTitle");
}

void CMailBattlePlayerCellUI::show(
    const BattleReport::SideInfo& attacker, const BattleReport::SideInfo& defender, const SBattleSides& sides,
    bool knowsDefender)
{
    // Both sides take the same path through showSide and differ in their node names. These are
    // matched by position, so their order must be that of the fields in Names. The attacker's
    // numbers are always shown.
    showSide(
        attacker, sides.attacker,
        {"m_pAttLordHeadImg", "m_pTextAtkname", "m_pTextCoordinate_1", "m_pTextCombat_1", "m_pTextAtkone",
         "m_pTextAtktwo", "m_pTextAtk6", "m_pTextAtkInjured", "m_pTextAtkSurvival", "m_pTextAtkTrapValue"},
        true);
    showSide(
        defender, sides.defender,
        {"m_pDefLordHeadImg", "m_pTextDefname", "m_pTextCoordinate_2", "m_pTextCombat_2", "m_pTextDefone",
         "m_pTextDeftwo", "m_pTextDef6", "m_pTextDefInjured", "m_pTextDefSurvival", "m_pTextDefTrapValue"},
        knowsDefender);
}

// An unknown side still shows its name and place; its seven numbers turn into question marks.
// Without a picture the layout's own image stays.
void CMailBattlePlayerCellUI::showSide(
    const BattleReport::SideInfo& numbers, const SBattleSide& side, const Names& names, bool isKnown)
{
    if (!side.picture.empty()) ui.image(names.head, side.picture);
    ui.text(names.name, "mail_battlefield_atk_name", side.getFullName());
    ui.showLong(names.name);
    CMailUI::SetPositionLabel(ui, names.place, "mail_battlefield_atk_map", side.server, side.x, side.y);
    const std::pair<const char*, int64_t> values[] = {
        {names.power, numbers.power},     {names.kill, numbers.kill},
        {names.loss, numbers.loss},       {names.amount, numbers.amount},
        {names.injured, numbers.injured}, {names.survival, numbers.survival},
        {names.traps, numbers.trap_loss},
    };
    for (const auto& [name, value] : values)
        ui.text(name, "mail_battlefield_num", isKnown ? getFormatCount(value) : "?");
}

// The order of the calls is the order on the page. When isAllDied holds, the defender's numbers
// are masked and the comparison of the leaders is left out, since both would tell what the player
// did not learn.
void fillBriefPage(List& page, const CMail& mail, const BattleReport& report)
{
    const SBattleSides sides = getBattleSides(report);
    const bool isAllDead = isAllDied(report);
    page.add<CMailBattleTitleCell>(report, sides, mail.info.time);
    page.add<CMailBattlePlayerCellUI>(report.attack_side, report.defend_side, sides, !isAllDead);
    if (const auto booty = getBattleBooty(mail); !booty.empty()) {
        // Used just for a league boss: the first title needs both victory and destroy, any other
        // outcome takes the second.
        const char* invaders =
            report.victory && report.destroy ? "anubis_mail_title2_1" : "anubis_mail_title1_1";
        const bool isBoss = getBattleFoe(report) == BattleFoe::LeagueBoss;
        // The sign of the first entry decides the title for all of them; front() relies on the
        // check for empty booty above.
        const bool isRaid = booty.front().value < 0; // others took it
        page.add<CMailBattleResourceCellUI>(
            booty,
            isBoss ? tr(invaders, sides.shortName) : tr(isRaid ? "w_battle_robbed" : "w_battle_booty"));
    }
    if (const auto notes = getBattleNotes(mail, sides); !notes.empty()) page.add<CMailBattleTextCell>(notes);
    if (const auto bonuses = compareLeaders(report); !bonuses.empty() && !isAllDead)
        page.add<CMailBattleLeaderCompareCell>(bonuses);
}
