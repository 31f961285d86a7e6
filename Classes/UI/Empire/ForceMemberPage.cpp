#include "UI/Empire/ForceMemberPage.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static CEmperorWarActivityManager& war()
{
    return CEmperorWarActivityManager::singleton();
}

void ActivityEmperorWarMemberCell::show(const SForceMemberInfo& member)
{
    using War = CEmperorWarActivityManager;
    const bool isDeputy = member.authority == War::kR4, isLeader = member.authority == War::kR5;
    const bool isOwn = GetMainPlayer()->isSelf(member.playerId);
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(member.headId)) ui.image("m_pImgHead", head->SmallIcon);
    ui.plain("m_pTextName", member.playerName);
    ui.text("m_pTextPower", own, getFormatCount(int64_t(member.power)));
    ui.text("m_pTextRank", isLeader ? "force_leader" : isDeputy ? "force_deputy" : "force_member");
    ui.text("m_pTextState", War::isAtWar(member) ? "force_at_war" : "force_at_home");
    const bool mayChange = war().IsR5(uint64_t(GetMainPlayer()->getQoxID())) && !isOwn;
    ui.show("m_pBtnUp", mayChange && !isDeputy);
    ui.show("m_pBtnLvDown", mayChange && isDeputy);
    ui.localise("m_pBtnUp", "m_pBtnLvDown");
    ui.click("m_pBtnUp", [id = member.playerId] {
        if (war().IsR4Full())
            CMessageBoxMgr::singleton().showTip("champion_war_group_tip_4");
        else
            war().requestSetAuthority(id, War::kR4);
    });
    ui.click("m_pBtnLvDown", [id = member.playerId] { war().requestSetAuthority(id, War::kMember); });
}

void ForceMemberPage::bindController()
{
    ui.localise("m_pTextDesc0", "m_pTextDesc1", "m_pTextDesc2", "m_pTextDesc3");
    ui.rich("m_pTextTip");
    listen(war().forceChanged, [this] { updateData(); });
    updateData();
    war().requestWorldBattleForceMember();
    ui.await<CMSG_SYNC_FORCE_POWER_INFO_RETURN>("m_pListView");
}

void ForceMemberPage::updateData()
{
    const auto members = war().GetForceMembers();
    m_members.fill<ActivityEmperorWarMemberCell>(members);
    uint64_t power = 0;
    for (const SForceMemberInfo& member : members)
        power += member.power;
    const auto atWar = std::ranges::count_if(members, CEmperorWarActivityManager::isAtWar);
    const auto& force = war().GetSelfWorldBattleGroupSimpInfo();
    ui.text("m_pTextName", own, force.shortName, force.groupName);
    ui.text("m_pTextMemberCount", own, int(atWar), int(members.size()));
    ui.text("m_pTextBattlePower", own, FormateNumber(int64_t(power)));
    autoRefreshData();
}

void ForceMemberPage::autoRefreshData() // asks once when the time has come; the answer brings the next time
{
    const int64_t left = war().GetLastForcePowerNextUpdateTime() - SSTimer::getServerTime();
    if (left > 0)
        return ui.countdown("m_pTextTip", "champion_war_event_force_page_tip_1", left, [] {
            war().requestWorldBattleForceMember();
        });
    constexpr int kUsualSec = 10;
    const auto rows = World_champion_eventXml::singleton().getDataArr();
    const int every = rows.size() ? (*rows.begin())->ForceLeaderRefreshTime : kUsualSec;
    ui.text("m_pTextTip", "champion_war_event_force_page_tip_1", FormatTimeString(every, 3));
}

void DominionState2UI::initData(const int& city)
{
    constexpr int kScoreOfCities = 28;
    data = city;
    ui.localise("m_pTextTitle", "m_pDescText");
    const auto* row = World_champion_event_cityXml::singleton().getCellByKey(city);
    const auto* scores = World_champion_event_scoreXml::singleton().getHeadByKey(kScoreOfCities);
    const auto* score = row && scores ? scores->getCellByKey(row->Lv) : nullptr;
    if (score) ui.text("m_pTextScore", own, score->Mark);
}
