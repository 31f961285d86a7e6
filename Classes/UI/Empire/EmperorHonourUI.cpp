#include "UI/Empire/EmperorHonourUI.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Config/Map.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/FitPlate.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Foundation/Tips/CSystemTip.h"

using Data = EmperorHonourUIData;

// A row

void EmperorHonourCell::show(const Data& data, int row)
{
    for (const char* name :
         {"m_pBtnSet", "m_pBtnUnSet", "m_pImgBg", "m_pImgLordHead", "m_pImgServerIcon", "m_pTextName"})
        ui.show(name, false);
    ui.localise("m_pBtnSet", "m_pBtnUnSet");
    ui.gray("m_pImgLordHead", false);
    ui.show("m_pPage1", data.page == Data::Emperors);
    ui.show("m_pPage2", data.page != Data::Emperors);
    if (data.page == Data::Players) return showPlayerOffice(data, row);
    if (data.page == Data::Servers) return showServerOffice(data, row);
    showEmperor(row);
}

static void showEmperorsHead(Controls& ui, int head)
{
    const auto* info = CLordHeadConfig::singleton().getHeadInfo(head);
    ui.show("m_pImgLordHead", info);
    if (info) ui.image("m_pImgLordHead", info->SmallIcon);
}

static void showFree(Controls& ui, const char* picture) // the office waits for somebody
{
    ui.show("m_pImgLordHead");
    ui.image("m_pImgLordHead", picture);
    ui.gray("m_pImgLordHead", true);
}

void EmperorHonourCell::showPlayerOffice(const Data& data, int row)
{
    const auto* office = World_champion_p_titleXml::singleton().getCellByIndex(unsigned(row));
    if (!office) return;
    const bool isEmperor = unsigned(office->ID) == emperorWar().kEmperor;
    ui.show("m_pImgBg", isEmperor);
    ui.hide("m_pImgIcon"); // the one who has it is seen
    showOffice(tr(office->TID), office->EffectID);
    const auto* holder = emperorWar().GetPlayerOfficial(unsigned(office->ID));
    const bool isHeld = holder && holder->playerId;
    if (isHeld) {
        showEmperorsHead(ui, holder->headId);
        ui.show("m_pTextName");
        ui.text("m_pTextName", "champion_war_event_server_and_lord_name", holder->playerName);
    } else {
        showFree(ui, "icons/user");
    }
    if (!isEmperor)
        showAppointment(data, unsigned(office->ID), isHeld, holder ? int64_t(holder->cooldownEnd) : 0);
}

void EmperorHonourCell::showServerOffice(const Data& data, int row)
{
    const auto* office = World_champion_s_titleXml::singleton().getCellByIndex(unsigned(row));
    if (!office) return;
    ui.show("m_pImgIcon");
    ui.image("m_pImgIcon", office->Icon);
    showOffice(tr(office->TID), office->EffectID);
    const auto* holder = emperorWar().GetServerOfficial(unsigned(office->ID));
    const bool isHeld = holder && holder->serverId;
    const auto* server = isHeld ? CUserManager::singleton().getServerInfo(int(holder->serverId)) : nullptr;
    if (const auto* picture = isHeld
            ? CServerMapConfigManager::singleton().getServerMapConfig(int(holder->serverId))
            : nullptr) {
        ui.show("m_pImgServerIcon");
        ui.image("m_pImgServerIcon", picture->icon);
    }
    if (!isHeld) showFree(ui, "icons/castle");
    ui.show("m_pTextName", server);
    if (server && server->serverName.empty())
        ui.text("m_pTextName", "servermap_server", int(server->serverId));
    else if (server)
        ui.text("m_pTextName", "servermap_server_new", int(server->serverId), server->serverName);
    showAppointment(data, unsigned(office->ID), isHeld, holder ? int64_t(holder->officialValue) : 0);
}

void EmperorHonourCell::showEmperor(int row) // the last one first
{
    const auto& history = emperorWar().GetHistoryEmperorRecord();
    if (size_t(row) >= history.size()) return;
    const WorldBattle_History_Data& past = history[history.size() - 1 - size_t(row)];
    const auto* now = emperorWar().GetPlayerOfficial(emperorWar().kEmperor);
    const bool reigns = now && now->serverId == past.serverId && now->playerName == past.emperorName;
    ui.show("m_pImgBg", reigns);
    showEmperorsHead(ui, int(past.headId));
    ui.show("m_pTextName");
    ui.text("m_pTextName", "champion_war_event_emperor_regintime", FormateDateDay(int64_t(past.reignTime)));
    ui.text("m_pTextRank", own, int(past.term));
    ui.text(
        "m_pEmperorName",
        reigns ? "champion_war_event_emperor_lord_name_2" : "champion_war_event_emperor_lord_name_1",
        past.emperorName);
    ui.text("m_pTextLeagueName", own, int(past.serverId), past.emperorText);
}

void EmperorHonourCell::showOffice(const std::string& name, const std::vector<int>& effects)
{
    constexpr int kLines = 4;
    ui.text("m_pTextJobName", own, name);
    for (int i = 0; i < kLines; ++i) {
        const auto effect =
            size_t(i) < effects.size() ? getBuffEffectAttribPair(effects[size_t(i)]) : SBuffText();
        ui.plain(numbered("m_pBffTitle%d", i), effect.name);
        ui.plain(numbered("m_pBuffVal%d", i), effect.value);
    }
}

void EmperorHonourCell::showAppointment(const Data& data, unsigned office, bool isHeld, int64_t vacantUntil)
{
    if (data.mode != Data::Appoint) return;
    const auto appoint = [this, office, page = data.page](const char* button, int64_t whom) {
        ui.click(button, [=, this] {
            if (emperorWar().GetPlayerOfficialID() != emperorWar().kEmperor)
                return CSystemTip::showTid("ui_empire_authority_btn_title2");
            if (page == Data::Servers) { // the list tells whether it was done
                emperorWar().requestWorldBattleCountrySet(office, unsigned(whom));
                ui.await<CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN>(button);
            } else {
                emperorWar().requestWorldBattleJobSet(office, uint64_t(whom));
                ui.await<CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN>(button);
            }
        });
    };
    ui.show("m_pBtnSet", !isHeld);
    ui.show("m_pBtnUnSet", isHeld);
    appoint("m_pBtnSet", data.target);
    appoint("m_pBtnUnSet", 0);
    const int64_t left = isHeld ? 0 : vacantUntil - SSTimer::getServerTime();
    ui.allow("m_pBtnSet", left <= 0);
    if (left <= 0) return;
    ui.show("m_pTextName");
    ui.countdown("m_pTextName", "champion_war_event_server_title_cd_time", left, [this] {
        ui.hide("m_pTextName");
        ui.allow("m_pBtnSet", true);
    });
}

// The screen

void EmperorHonourUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pTabButtonText01", "m_pTabButtonText02", "m_pTabButtonText03");
    listen(emperorWar().officesChanged, [this] { refreshData(); });
    listen(emperorWar().historyCame, [this] { refreshData(); });
    listen(emperorWar().appointmentAnswered, [](bool isDone) {
        CSystemTip::showTid(isDone ? "appointment_failure_prompt_1" : "appointment_failure_prompt_2");
    });
}

void EmperorHonourUI::initData(const Data&)
{
    const bool appoints = data.mode == Data::Appoint; // then the page is given
    for (const char* tab : {"m_pTabBtnJob", "m_pTabBtnCountry", "m_pTabBtnEmperor"})
        ui.show(tab, !appoints);
    constexpr float kTabs = 70; // their height
    for (const char* name : {"m_pListView", "m_pImgBg"})
        if (appoints) heighten(ui.find(Name<Widget>(name)), kTabs);
    if (appoints) ui.text("m_pTextInfo", numbered("emperor_tab_%d", int(data.page) + 1));
    m_tabs.choose(data.page);
}

void EmperorHonourUI::setPageIndex(int page)
{
    data.page = Data::Page(page);
    m_rows.clear();
    askServer(*this, [this] { ask(); });
}

void EmperorHonourUI::ask()
{
    if (data.page == Data::Players) {
        ui.await<CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN>("m_pListView");
        emperorWar().requestWorldBattleJob();
    } else if (data.page == Data::Servers) {
        ui.await<CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN>("m_pListView");
        emperorWar().requestWorldBattleCountry();
    } else {
        ui.await<CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN>("m_pListView");
        emperorWar().requestWorldBattleJob(); // who of them reigns now
        emperorWar().requestWorldBattleHistoryEmperorRecord();
    }
}

void EmperorHonourUI::refreshData()
{
    const size_t count = data.page == Data::Emperors ? emperorWar().GetHistoryEmperorRecord().size()
        : data.page == Data::Players ? World_champion_p_titleXml::singleton().getDataArr().size()
                                     : World_champion_s_titleXml::singleton().getDataArr().size();
    refill<EmperorHonourCell>(m_rows, std::vector(count, data));
}
