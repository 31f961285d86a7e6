#include "UI/Lord/Prison/PrisonUI.h"

#include "Base/DateTime.h"
#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Config/Xml/Lord.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueTexts.h"
#include "UI/Lord/Prison/LordOfferSettingUI.h"
#include "UI/Lord/Prison/PrisonDialogs.h"

// A prisoner

void PrisionerCell::bindController()
{
    ui.localise("m_pBtnFree", "m_pBtnKill", "m_pBtnPunish", "m_pBtnSetting");
    ui.click("m_pPanelHead", [this] {
        CUserManager::singleton().requestPlayerInfo(uint64_t(m_playerId), GetMainPlayer()->getServerId());
    });
    ui.click(
        "m_pSignBtn", [this] { ScreenClasses::openOrTell("ChangeCitySignature", uint64_t(m_playerId)); });
    ui.click("m_pBtnSetting", [this] { showUniqueDialog<LordRasomSettingUI>(m_playerId); });
    ui.click("m_pBtnFree", [this] {
        showUniqueDialog<LordHandConfirmUI>({SPrisonerDecision::Release, m_playerId});
    });
    ui.click("m_pBtnKill", [this] {
        showUniqueDialog<LordHandConfirmUI>({SPrisonerDecision::Execute, m_playerId});
    });
    ui.click("m_pBtnPunish", [this] { punishSlave(); });
    follow(*this, [this] { updateTime(); });
}

void PrisionerCell::show(const LordCathInfo& prisoner)
{
    m_playerId = prisoner.playerId;
    showHead(ui, "m_pImgLord", prisoner.headId);
    ui.text(
        "m_pTxtName", own,
        prisonerName(prisoner.leagueShortName, prisoner.name, "capture_build_text9", "capture_build_text10"));
    ui.text("m_pLordLvText", "capture_build_lord_lv", prisoner.level);
    const LogicLordPrison::Amounts ransom = {prisoner.ransomFood, prisoner.ransomWood, prisoner.ransomIron};
    for (size_t i = 0; i < ransom.size(); ++i)
        ui.text(numbered("m_pTxtRes%d", placeOfResource(i)), "capture_lord_res", FormateNumber(ransom[i]));
    updateTime();
}

void PrisionerCell::updateTime()
{
    const auto* prisoner = prison().getPrisionerInfo(m_playerId);
    if (!prisoner) return;
    ui.text(
        "m_pTxtStatus",
        prisoner->state == LogicLordPrison::kServing    ? "capture_lord_state7_buildui"
            : LogicLordPrison::canBePunished(*prisoner) ? "capture_lord_state1_buildui"
                                                        : "capture_lord_state2_buildui");
    ui.text("m_pTxtTime", "capture_time_buildui", FormatTimeString(prison().getSecondsLeft(*prisoner), 3));
    ui.show("m_pPunishTipImg", prison().CanPunishSlave(m_playerId));
}

void PrisionerCell::punishSlave()
{
    const auto* prisoner = prison().getPrisionerInfo(m_playerId);
    if (!prison().CanTodayPunishSlave()) return CSystemTip::showTid("lord_catch_tips_1");
    if (!prison().CanPunishSlave(m_playerId))
        return CSystemTip::showTid("lord_catch_tips_3", prisoner ? prisoner->name : "");
    prison().requestPunish(m_playerId);
}

// The log

std::string PunishRecordCell::textOf(const PunishRecord& record)
{
    const auto* row = Lord_catchXml::singleton().getCellByKey(record.punishId);
    const auto* item = ItemConfig::singleton().getItemInofByID(record.itemId);
    return row ? tr(row->HostTextID, record.slaveName, item ? tr(item->NameID) : "", record.itemCount) : "";
}

std::string PunishRecordCell::timeOf(const PunishRecord& record)
{
    const int64_t passed = SSTimer::getServerTime() - record.time;
    if (passed < kMinuteSec) return tr("mail_list_time_now");
    if (passed < kHourSec) return tr("guild_leaguer_time1", passed / kMinuteSec);
    if (passed < kDaySec) return tr("guild_leaguer_time2", passed / kHourSec);
    return FormateDateDay(record.time).substr(5);
}

void PunishRecordCell::show(const PunishRecord& record)
{
    ui.text("m_pText1", own, timeOf(record));
    ui.text("m_pText2", own, textOf(record));
}

// The screen

static int highestLordLevel() // that the prison can hold
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kPrison);
    const auto* row = CBuildingFunctionConfig::singleton().getPrisonFunction(kPrison, level);
    return row ? row->catch_maxlv : 0;
}

void PrisonUI::bindController()
{
    ui.localise("m_pBoxTile", "m_pTxtAddValue_Tip", "m_pTxtEmpty0", "m_pBtnOkBox", "m_pTextPrisoner_info");
    ui.text("m_pTxtEmpty1", own, CGlobalConfig::singleton().prison.Catchlordlevel, highestLordLevel());
    ui.click("m_pBtnHelp", [] { CHelpUI::open({"capture_build_text1", highestLordLevel()}); });
    ui.click("m_pBtnBonus", [] { showUniqueDialog<LordAtkBonusUI>(); });
    ui.click("m_pPunishLogPanel", [this] { showRecords(true); });
    ui.click("m_pPunishInfoPanel", [this] { showRecords(false); });
    ui.click("m_pBtnOkBox", [this] { showRecords(false); });
    ui.click("m_pBtnCloseBox", [this] { showRecords(false); });
    listen(prison().prisonersChanged, [this] { updatePrisoners(); });
}

void PrisonUI::initControls()
{
    showRecords(false);
    updatePrisoners();
    follow(*this, [this] {
        onRespPunishRecord();
        updateSecond();
    });
    askServer(*this, [] { prison().requestPrisoners(); });
}

static std::vector<int64_t> whoCanWork()
{
    std::vector<int64_t> ids;
    for (const auto& prisoner : prison().getCatchLordInfos())
        if (LogicLordPrison::canBePunished(prisoner)) ids.push_back(prisoner.playerId);
    return ids;
}

void PrisonUI::updatePrisoners()
{
    const auto& prisoners = prison().getCatchLordInfos();
    m_working = whoCanWork();
    ui.show("m_pTxtEmpty0", prisoners.empty());
    ui.show("m_pTxtEmpty1", prisoners.empty());
    m_prisoners.clear();
    for (const auto& prisoner : prisoners)
        if (auto cell = makeCell<PrisionerCell>(LogicLordPrison::canBePunished(prisoner));
            cell && m_prisoners.view()) {
            cell->show(prisoner);
            m_prisoners.view()->addItem(cell);
        }
    updateSecond();
}

void PrisonUI::updateSecond()
{
    if (m_working != whoCanWork()) return updatePrisoners(); // another layout
    ui.text(
        "m_pTxtPrisonerNum", "capture_build_text3", prison().getCatchLordInfos().size(),
        LogicLordPrison::getMaxPrisonerCount());
    ui.text(
        "m_pPunishTimesLab", own, prison().GetTodayPunishTimes(), LogicLordPrison::GetTodayMaxPunishTimes());
    updateBonus();
}

void PrisonUI::updateBonus()
{
    const int highest = prison().getHighestPrisoner(),
              least = CGlobalConfig::singleton().prison.buildbufflevel;
    if (!highest) return ui.text("m_pTxtAddValue", "capture_build_state6", 0);
    if (CBuildingDataManager::singleton().getHighestLvl(kPrison) < least)
        return ui.text("m_pTxtAddValue", "capture_build_text6", least, highest);
    float percent = 0;
    for (const auto& bonus : CGlobalConfig::singleton().getPrisonAtkBounds())
        if (bonus.minLevel <= highest && highest <= bonus.maxLevel) percent = float(bonus.att) / 100;
    ui.text("m_pTxtAddValue", "capture_build_text8", percent, highest);
}

void PrisonUI::onRespPunishRecord()
{
    const auto& records = prison().GetPunishRecordVector();
    showBarBelow(ui, "m_pListPrisioner", "m_pPunishLogPanel", !records.empty());
    if (records.empty()) return;
    ui.text(
        "m_pLogContTxt", "capture_build_punish_log_brief", PunishRecordCell::timeOf(records.back()),
        PunishRecordCell::textOf(records.back()));
    refill<PunishRecordCell>(m_records, std::vector<PunishRecord>(records.rbegin(), records.rend()));
}

void PrisonUI::showRecords(bool isShown)
{
    ui.show("m_pPunishInfoPanel", isShown);
}

static const Opener s_prison([](ScreenOpeners&) {
    ItemAnswers::singleton().asksBeforeShield = [](std::function<void()> use) {
        if (prison().getCatchLordInfos().empty()) return false;
        prison().checkWhenBuySheild(std::move(use));
        return true;
    };
});
