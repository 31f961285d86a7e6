#include "UI/Lord/CRoleDetailUI.h"

#include "App/CSystemEnvironment.h"
#include "Base/Format.h"
#include "Config/Xml/Lord.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/RoleFacts.h"
#include "UI/Lord/RoleUISoldierBufEff.h"

#include <cmath>

// Which value of the server's record each row shows.
namespace {
enum class As { Number, Percent };
struct ValueRow {
    int row, value; // counted from 1; the record's own values before these are 1 to 5
    As as;
};
} // namespace
static constexpr int kFirstValue = 6;
static constexpr ValueRow kRows[] = {
    {1, 6, As::Number},    {6, 11, As::Number},   {7, 12, As::Number},   {8, 13, As::Number},
    {11, 14, As::Number},  {12, 15, As::Number},  {13, 16, As::Number},  {14, 17, As::Number},
    {15, 44, As::Number},  {16, 19, As::Percent}, {17, 20, As::Percent}, {19, 22, As::Number},
    {20, 23, As::Percent}, {21, 24, As::Percent}, {26, 29, As::Number},  {27, 30, As::Percent},
    {29, 32, As::Percent}, {31, 34, As::Percent}, {32, 35, As::Percent}, {33, 36, As::Percent},
    {34, 37, As::Percent}, {35, 38, As::Percent}, {36, 39, As::Percent}, {37, 42, As::Percent},
    {38, 43, As::Percent}, {44, 62, As::Number},  {47, 46, As::Percent}, {50, 47, As::Percent},
    {51, 48, As::Percent}, {52, 49, As::Percent}, {53, 50, As::Percent}, {54, 51, As::Percent},
    {55, 52, As::Percent}, {56, 53, As::Percent}, {57, 54, As::Percent}, {58, 55, As::Percent},
    {59, 56, As::Percent}, {60, 57, As::Percent}, {61, 58, As::Percent}, {62, 59, As::Percent},
    {63, 60, As::Percent}, {64, 61, As::Percent}, {65, 40, As::Percent}, {66, 41, As::Percent},
    {71, 67, As::Percent}, {72, 68, As::Percent}, {73, 69, As::Percent}, {74, 70, As::Percent}};

void CRoleAttrCell::bindController()
{
    ui.localise("m_pTextAttributes_6", "m_pBtnSoldierBonus");
    ui.click("m_pBtnSoldierBonus", [] { showUniqueDialog<RoleUISoldierBufEff>(); });
}

static void write(Controls& ui, int row, const std::string& text, int64_t sign)
{
    ui.text(
        numbered("m_pTextAttrValue_%d", row),
        sign < 0 ? "lord_info_combat_less_tip" : "lord_info_combat_add_tip", sign ? text : "0");
}

static int64_t upkeep() // of all soldiers, an hour
{
    double sum = 0;
    for (const auto& [id, count] : ownedSoldiers())
        if (const auto* row = LogicNewSoldier::getSoldierConfigById(id))
            sum += double(count) * row->OneConsumeC;
    return int64_t(std::ceil(sum));
}

void CRoleAttrCell::show(const CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE& details)
{
    const auto value = [&](int number) { return details.detailValues[size_t(number - kFirstValue)]; };
    const auto number = [&](int row, int64_t amount) { write(ui, row, getFormatCount(amount), amount); };
    for (const ValueRow& row : kRows) {
        const auto hundredths = int32_t(value(row.value));
        if (row.as == As::Number)
            number(row.row, value(row.value));
        else
            write(ui, row.row, percentText(hundredths, Percent::Signed), hundredths);
    }
    constexpr int kForAll = 45; // a bonus of all armies counts for each
    for (int army = 0; army < 4; ++army) {
        const auto hundredths = int32_t(value(63 + army) + value(kForAll));
        write(ui, 67 + army, percentText(hundredths, Percent::Signed), hundredths);
    }
    const auto& player = *GetMainPlayer();
    const auto* level = Lord_level_growXml::singleton().getCellByKey(int(player.getValue(kAttrLordLevel)));
    const int64_t food = upkeep();
    write(ui, 24, signedCount(food), food);
    number(39, details.detailValue5);
    number(41, player.getValue(kAttrPower));
    number(42, level ? level->Power : 0);
    number(43, HeroDataManager::singleton().getActivityHeroTotalPower());
    number(45, HeroDataManager::getAllSoldierPower());
    m_where.current() < 0 ? m_where.choose(kAll) : onClickSubType(m_where.current());
}

void CRoleAttrCell::onClickSubType(int where)
{
    const auto& city = LogicNewSoldier::singleton();
    const auto& marches = HeroQueueDataManager::singleton();
    const auto& hidden = CHideSoldierManager::singleton();
    const auto of = [where](int64_t home, int64_t away) {
        return (where == kAway ? 0 : home) + (where == kCity ? 0 : away);
    };
    ui.text(
        "m_pTextCurSoldierNum", own,
        FormateNumber(of(
            city.getAllSoldierNum(), marches.getAllExpeditionSoldierNum() + hidden.getAllHideSoldierNum())));
    for (int army = 0; army < 4; ++army) {
        const int type = 1 << army;
        const int64_t away =
            marches.getExpeditionSoldierNumByType(type) + hidden.getHideSoldierNumByType(type);
        ui.text(
            numbered("m_pTextSlodier%d", army + 1), own,
            FormateNumber(of(city.getSoldierNumByType(type), away)));
    }
}

// The screen

void CRoleDetailUI::bindController()
{
    ui.localise("m_pTextLoard", "m_pTextAlliance_Non", "m_pTextOffice_Non", "m_pTextAlliance");
    ui.click("m_pHerohead", [] { ScreenClasses::openOrTell("RoleHeadChangeUI"); });
    ui.click("m_pLayerRenamed", [] { ScreenClasses::openOrTell("ChangeRoleNameUI"); });
}

void CRoleDetailUI::initControls()
{
    m_cell = m_values.add<CRoleAttrCell>(CUserManager::singleton().getMyAttrData());
    follow(*this, [this] {
        updateHead();
        updateLeague();
        updateUI();
    });
    askServer(*this, [this] {
        MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
        if (!CUserManager::singleton().getMyAttrData().length)
            ui.await<CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE>("m_pListView");
    });
}

void CRoleDetailUI::updateHead()
{
    const auto& player = *GetMainPlayer();
    ui.plain("m_pTextInfo", player.getName());
    showHead(ui, "m_pHerohead", int(player.getValue(kAttrPortrait)));
    ui.text("m_pTextHeroLv", "lord_info_my_lv", CBuildingDataManager::singleton().getHighestLvl(kCastle));
    ui.text("m_pTextMainland", own, player.getServerId());
    ui.text("m_pTextLanguage", own, languageName(uint32_t(CSystemEnvironment::singleton().getCurLanguage())));
}

void CRoleDetailUI::updateLeague()
{
    const auto& leagues = LeagueDataManager::singleton();
    const auto* self = leagues.getSelf();
    ui.show("m_pTextAlliance_Non", !self);
    ui.show("m_pTextAlliance_Name", self);
    ui.show("m_pFlag", self);
    if (self) {
        ui.text("m_pTextAlliance_Name", own, leagues.getLeague().shortName, leagues.getLeague().leagueName);
        LeagueFlagCell::create(int(leagues.getLeague().bannerId), ui.find(Name<>("m_pFlag")));
    }
    showOffice(ui, self ? int(self->officialPlaceType) : 0, self ? int(self->officialPlaceId) : 0);
}

void CRoleDetailUI::updateUI()
{
    const auto& details = CUserManager::singleton().getMyAttrData();
    ui.text("m_pTextPower", own, getFormatCount(GetMainPlayer()->getValue(kAttrPower)));
    ui.show("m_pTextKill", details.length); // 0: they aren't told yet
    ui.text("m_pTextKill", own, getFormatCount(details.detailValue5));
    if (!m_cell) return;
    m_cell->setVisible(details.length);
    m_cell->show(details);
}
