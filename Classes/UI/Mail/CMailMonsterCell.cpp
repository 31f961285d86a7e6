#include "UI/Mail/CMailMonsterCell.h"

#include "Base/DateTime.h"
#include "Config/Monster.h"
#include "Config/Xml/Boss.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Mail/CMailUI.h"
#include "UI/Mail/MailSections.h"

namespace {
constexpr int kHeroExperience = 17, kLordExperience = 30; // as common icons

class CMailMonsterFirstKillCell final : public IBaseUIComponent { // what the march brought home
public:
    CMailMonsterFirstKillCell() : IBaseUIComponent("ui/mail_monster_cell1.csb") {}
    void show(const std::string& title, const Rewards& rewards)
    {
        ui.plain("m_pTextFirstkillTitle", title);
        Node* holder = ui.find(Name<>("m_pPanelItem"));
        if (!holder) return;
        const float before = holder->getContentSize().h,
                    height = showRewards(holder, rewards, {.grows = true});
        setContentSize({getContentSize().w, getContentSize().h + height - before});
    }
};
} // namespace

static void bindLabels(Controls& ui)
{
    ui.localise("TextResult_Fail", "TextResult_Win", "Text_75", "Text_76", "Text_75_1", "Text_75_1_1");
}

template <class Report>
static void showNumbers(Controls& ui, const Report& r, int64_t time)
{
    ui.text("m_pTextMonstertime", "mail_monster_time", FormateDateFromNow(time));
    const std::tuple<const char*, const char*, int64_t> numbers[] = {
        {"m_pTextFightnum", "mail_monster_fight_num", r.battle},
        {"m_pTextInjurednum", "mail_monster_injured_num", int64_t(r.loss) + r.injured},
        {"m_pTextTroopsnum", "mail_monster_troops_num", r.army},
        {"m_pTextOvernum", "mail_monster_over_num", r.survival},
    };
    for (const auto& [name, textId, number] : numbers)
        ui.text(name, textId, getFormatCount(number));
}

// Monsters

void CMailMonsterCell::bindController()
{
    bindLabels(ui);
}

void CMailMonsterCell::show(CMailUI&, const SMailRow& row)
{
    m_gains.clear();
    const auto* r = row.mail->get<MonsterBattleReport>();
    ui.show("m_pSucPanel", r && r->bWin);
    ui.show("m_pFailPanel", r && !r->bWin);
    const auto* monster = r ? CMonsterConfig::singleton().getMonsterConfigInfo(r->nMonsterID) : nullptr;
    ui.show("m_pImageHeroicon", monster);
    ui.text("m_pTextMonstername", "mail_unreadable");
    if (monster) {
        ui.text("m_pTextMonstername", "mail_monster_name", tr(monster->name), monster->lv);
        ui.image("m_pImageHeroicon", monster->icon);
    }
    const MonsterBattleReport report = r ? *r : MonsterBattleReport();
    showNumbers(ui, report, row.mail->info.time);
    CMailUI::SetPositionLabel(
        ui, "m_pTextMap", "mail_monster_map", int(report.server_id), int(report.nMonsterPosX),
        int(report.nMonsterPosY));
    ui.show("m_pTextAttackTime", report.ucTimes > 1);
    ui.text("m_pTextAttackTime", "mail_monster_attack_times", report.ucTimes);
    const auto add = [this](const std::string& title, const Rewards& gains, const auto& drops) {
        const auto isHero = [](const ReportDrop& drop) { return drop.nType == ReportDrop::Hero; };
        if (!gains.empty() || std::ranges::any_of(drops, isHero))
            m_gains.add<CMailMonsterFirstKillCell>(title, gains);
        for (const ReportDrop& drop : drops)
            if (isHero(drop)) m_gains.add<CMailNoticeHero>(int(drop.nItemID), drop.nCount);
    };
    if (report.bFirstKill)
        add(tr("mail_monster_first_kill", monster ? monster->lv : 0), toGifts(report.first_kill_drop),
            report.first_kill_drop);
    Rewards gains;
    if (report.nLordExp) gains.push_back({RewardInfo::Attribute, kLordExperience, report.nLordExp});
    if (report.nExp) gains.push_back({RewardInfo::Attribute, kHeroExperience, report.nExp});
    std::ranges::copy(toGifts(report.drop), std::back_inserter(gains));
    if (report.bWin) add(tr("mail_monster_gains"), gains, report.drop);
    growWith(*this, m_gains);
}

// Bosses

void CMailMonsterBossCell::bindController()
{
    bindLabels(ui);
    ui.localise("Text_76_1");
}

static float healthOf(const BossBattleReport& r) // in percent; alive is more than nothing
{
    constexpr float kLeast = 0.01f;
    const auto* level = Boss_lvXml::singleton().getCellByKey(int(r.nID));
    if (!level || level->BossHP <= 0 || !r.nHp) return 0;
    return std::clamp(float(r.nHp) / float(level->BossHP) * 100, kLeast, 100.f);
}

void CMailMonsterBossCell::show(CMailUI&, const SMailRow& row)
{
    m_gains.clear();
    const auto* read = row.mail->get<BossBattleReport>();
    const BossBattleReport r = read ? *read : BossBattleReport();
    const auto* boss = read ? Boss_baseXml::singleton().getCellByIndex(0) : nullptr;
    const std::string name = tr(boss ? boss->NameID : "mail_unreadable");
    ui.show("m_pImageHeroicon", boss);
    if (boss) ui.image("m_pImageHeroicon", boss->MonsterIcon);
    ui.plain("m_pTextMonstername", name);
    showNumbers(ui, r, row.mail->info.time);
    ui.text("m_pTextDamagenum", "boss_mail_damage_num", getFormatCount(r.nHurt));
    CMailUI::SetPositionLabel(
        ui, "m_pTextMap", "mail_monster_map", int(r.server_id), int(r.nPosX), int(r.nPosY));
    const int64_t left = r.nEndTime - SSTimer::getServerTime();
    const auto tellBack = [this] { ui.text("m_pTextRefreshTime", "boss_mail_time_loss"); };
    left < 0 ? tellBack() : ui.countdown("m_pTextRefreshTime", "boss_mail_time", left, tellBack);
    const float health = healthOf(r);
    ui.percent("m_pBossHpBar", health);
    ui.text("m_pBossHpTxt", "boss_mail_hp", health);
    const bool isKilled = read && r.nHp == 0;
    ui.show("m_pKillFlagIcon", isKilled);
    ui.show("m_pKillBossTipLab", isKilled);
    ui.text("m_pKillBossTipLab", "boss_mail_kill", name);
    if (const Rewards gains = toGifts(r.drop); !gains.empty())
        m_gains.add<CMailMonsterFirstKillCell>(tr("mail_monster_gains"), gains);
    growWith(*this, m_gains);
}
