#include "UI/Mail/CMailCannonCell.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Mail/BattleTroopsPage.h"
#include "UI/Mail/MailSections.h"

namespace {

class CMailCannonKillCell final : public IBaseUIComponent {
public:
    CMailCannonKillCell() : IBaseUIComponent("ui/mail_cannon_5.csb") {}
    void show(const CannonBattleReport::BattleCannon& cannon)
    {
        const int id = int(cannon.id);
        const auto* row = CDominionConfig::singleton().getConfig(id);
        const auto* look = CDominionBuildingConfig::singleton().getBuildingConifig(id, id);
        const std::string name = row ? tr(row->TID) : "";
        if (look) ui.image("m_pIcon", look->Icon);
        ui.plain(
            "m_pNameLab",
            cannon.name.empty() ? tr("mail_cannon_guild_name2", name)
                                : tr("mail_cannon_guild_name", cannon.name, name));
        ui.showLong("m_pNameLab");
        ui.text("m_pTextBattlefield", own, getFormatCount(cannon.kill));
    }
};

class CMailCannonHeroCell final : public IBaseUIComponent {
public:
    CMailCannonHeroCell() : IBaseUIComponent("ui/mail_cannon_4.csb") {}
    void show(const CannonBattleReport::BattlePlayer::BattleArmy& army)
    {
        showTroop(
            ui,
            {.id = int(army.id),
             .hero = int(army.hero_id),
             .skillLevel = int(army.skilllevel),
             .level = int(army.level)});
        ui.text("m_pTextBattlefield1", own, getFormatCount(army.alive));
        ui.text("m_pTextBattlefield3", own, getFormatCount(int64_t(army.loss) + army.injured));
    }
};

} // namespace

void CMailCannonCell::bindController()
{
    ui.localise("m_pTextFighting");
}

void CMailCannonCell::show(CMailUI&, const SMailRow& row)
{
    ui.text("m_pTextTime", "mail_cannon_time", FormateDateMin(row.mail->info.time));
    m_rows.clear();
    if (const auto* report = row.mail->get<CannonBattleReport>()) {
        auto cannons = report->vecCannon; // those of one owner together
        std::ranges::stable_sort(cannons, {}, &CannonBattleReport::BattleCannon::name);
        for (const auto& cannon : cannons)
            m_rows.add<CMailCannonKillCell>(cannon);
        for (const auto& player : report->vecPlayer) {
            if (!GetMainPlayer()->isSelf(player.id)) continue;
            int64_t lost = 0;
            for (const auto& army : player.armys)
                lost += int64_t(army.loss) + army.injured;
            m_rows.add<CMailTxtTitleCell>(
                getNameWithLeague(player.league, player.name),
                tr("mail_cannon_total_kill", FormateNumber(lost)));
            for (const auto& army : player.armys)
                m_rows.add<CMailCannonHeroCell>(army);
        }
    }
    growWith(*this, m_rows);
}
