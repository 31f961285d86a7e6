#include "UI/Empire/ForceMemberPage.h"

#include "Base/DateTime.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarMemberUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"

void ForceMemberPage::bindController()
{
    ui.localise("m_pTextDesc0", "m_pTextDesc1", "m_pTextDesc2", "m_pTextDesc3");
    ui.rich("m_pTextTip");
    for (auto* signal : {&emperorWar().forceChanged, &emperorWar().ranksCame, &emperorWar().scoresCame})
        listen(*signal, [this] { updateData(); });
    updateData();
    askServer(*this, [this] {
        emperorWar().requestWorldBattleScoreData(); // it tells which force is his
        emperorWar().requestWorldBattleForceMember();
        ui.await<CMSG_SYNC_FORCE_POWER_INFO_RETURN>("m_pListView");
    });
}

void ForceMemberPage::updateData()
{
    using War = CEmperorWarActivityManager;
    auto members = emperorWar().GetForceMembers();
    std::ranges::stable_sort(members, std::greater(), [](const SForceMemberInfo& member) {
        return std::tuple(War::rankOf(member), War::isAtWar(member), member.power);
    });
    refill<ActivityEmperorWarMemberCell>(m_members, members);
    uint64_t power = 0;
    for (const SForceMemberInfo& member : members)
        power += member.power;
    const auto atWar = std::ranges::count_if(members, War::isAtWar);
    const auto& force = emperorWar().GetSelfWorldBattleGroupSimpInfo();
    ui.show("Panel_4", !members.empty());
    ui.show("m_pTextName", force.groupId); // until it is told
    ui.text("m_pTextName", own, force.shortName, force.groupName);
    ui.text("m_pTextMemberCount", own, int(atWar), int(members.size()));
    ui.text("m_pTextBattlePower", own, FormateNumber(int64_t(power)));
    autoRefreshData();
}

void ForceMemberPage::autoRefreshData()
{
    const int64_t next = emperorWar().GetLastForcePowerNextUpdateTime();
    m_next.await(next, [] {
        emperorWar().requestWorldBattleScoreData();
        emperorWar().requestWorldBattleForceMember();
    });
    if (next) {
        const int64_t left = std::max<int64_t>(0, next - SSTimer::getServerTime());
        return ui.countdown("m_pTextTip", "champion_war_event_force_page_tip_1", left, {});
    }
    constexpr int kUsualSec = 10;
    const auto rows = World_champion_eventXml::singleton().getDataArr();
    const int every = rows.size() ? (*rows.begin())->ForceLeaderRefreshTime : kUsualSec;
    ui.text("m_pTextTip", "champion_war_event_force_page_tip_1", FormatTimeString(every, 3));
}

void DominionState2UI::initData(const int& city)
{
    constexpr int kScoreOfCities = 28;
    ui.localise("m_pTextTitle", "m_pDescText");
    const auto* row = World_champion_event_cityXml::singleton().getCellByKey(city);
    const auto* scores = World_champion_event_scoreXml::singleton().getHeadByKey(kScoreOfCities);
    const auto* score = row && scores ? scores->getCellByKey(row->Lv) : nullptr;
    if (score) ui.text("m_pTextScore", own, score->Mark);
}
