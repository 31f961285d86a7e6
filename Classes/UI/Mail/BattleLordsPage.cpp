/*
 * Builds the page that compares the lords of a battle, first the attackers, then the defenders.
 * For each side addLords puts a summary by kind of soldier in front of one cell per lord. The bars
 * are shares: of the side's largest kind, of its total kills, or of a lord's own soldiers.
 */
#include "UI/Mail/BattleLordsPage.h"

#include "Base/LookUp.h"
#include "Logic/PlayerDisplay.h"

namespace {

// An empty whole gives 0 instead of a division by zero, so a side without kills shows empty bars.
float shareOf(int64_t part, int64_t whole) // in percent
{
    return whole > 0 ? float(part) * 100 / float(whole) : 0;
}

class CMailBattleLordSoldierStatisticsUI final : public IBaseUIComponent {
public:
    CMailBattleLordSoldierStatisticsUI() : IBaseUIComponent("ui/mail_battlefield_info_5.csb") {}
    void show(const std::vector<RoundPlayer>& side, const char* name)
    {
        ui.text("Text_1", name);
        const auto kinds = sumByKind(side);
        // The largest kind fills its bar and the others are measured against it: with 200 and 50
        // the bars stand at 100 and 25. A kind that the side lacks is shown with zeros.
        int64_t greatest = 0;
        for (const auto& [kind, sum] : kinds)
            greatest = std::max(greatest, sum.total);
        for (const Row& row : kRows)
            showKind(lookUp(kinds, row.kind, {}), greatest, row);
    }

private:
    struct Row { // of a kind of soldiers
        int kind;
        const char *total, *lost, *totalBar, *lostBar;
    };
    static constexpr Row kRows[] = {
        {1, "m_pInftNum1", "m_pInftNum2", "m_pInftProg1Nd", "m_pInftProg2Nd"},
        {2, "m_pCavNum1", "m_pCavNum2", "m_pCavProg1Nd", "m_pCavProg2Nd"},
        {4, "m_pArcNum1", "m_pArcNum2", "m_pArcProg1Nd", "m_pArcProg2Nd"},
        {8, "m_pMacNum1", "m_pMacNum2", "m_pMacProg1Nd", "m_pMacProg2Nd"}};
    void showKind(const SArmySummaryData& sum, int64_t greatest, const Row& row)
    {
        // Whole percents, rounded down: 2 lost of 3 are 66. The text below depends on the number
        // lost, not on this percentage, so 1 of 300 reads as 0 percent rather than as no loss.
        const int64_t lost = sum.total > 0 ? sum.lost * 100 / sum.total : 0;
        ui.text(row.total, own, getFormatCount(sum.total));
        if (sum.lost)
            ui.text(row.lost, "mail_battledetail_des_14", lost);
        else
            ui.text(row.lost, "mail_battledetail_des_15");
        ui.percent(row.totalBar, shareOf(sum.total, greatest));
        ui.percent(row.lostBar, float(lost));
    }
};

class CMailBattleLordInfoUI final : public IBaseUIComponent {
public:
    CMailBattleLordInfoUI() : IBaseUIComponent("ui/mail_battlefield_info_6.csb") {}
    void show(const RoundPlayer& player, int64_t killOfSide)
    {
        ui.localise("m_pTextBattlefield1", "m_pTextBattlefield2");
        int64_t count = 0, survival = 0;
        for (const RoundItemInfo& item : player.items) {
            // Items of kind Other count neither as soldiers nor as survivors, or they would
            // distort the share of those alive.
            if (item.kind == RoundItemInfo::Other) continue;
            count += item.getCount();
            survival += item.survival;
        }
        const float kill = shareOf(player.kill, killOfSide), alive = shareOf(survival, count);
        ui.text("m_pNameLab", own, player.name);
        ui.showLong("m_pNameLab");
        ui.text("m_pTextBattlefield1_1", own, kill);
        ui.text("m_pTextBattlefield1_2", own, getFormatCount(player.kill));
        ui.text("m_pTextBattlefield2_1", own, alive);
        ui.text("m_pTextBattlefield2_2", own, getFormatCount(survival));
        ui.percent("m_pProgBattlefield1", kill);
        ui.percent("m_pProgBattlefield2", alive);
        if (!player.picture.empty()) ui.image("m_pLordHeadIcon", player.picture);
        ui.show("m_pMvpImg", player.isBest);
    }
};

} // namespace

// A side without lords adds nothing, not even its title. The kills are summed before any lord's
// cell is added because each needs the whole: 30 of 120 kills fill a quarter of the bar.
static void addLords(List& page, const std::vector<RoundPlayer>& side, const char* name)
{
    if (side.empty()) return;
    int64_t kill = 0;
    for (const RoundPlayer& player : side)
        kill += player.kill;
    page.add<CMailBattleLordSoldierStatisticsUI>(side, name);
    for (const RoundPlayer& player : side)
        page.add<CMailBattleLordInfoUI>(player, kill);
}

void fillLordsPage(List& page, const Rounds& round)
{
    addLords(page, round.attackers, "mail_battledetail_attackers");
    addLords(page, round.defenders, "mail_battledetail_defenders");
}
