#include "UI/Child/ChildMarriageParts.h"

#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Texts/TextStyles.h"

const Posterity_avatarXml::Cell* SBetrothed::looks() const
{
    return Posterity_avatarXml::singleton().getCellByKey(head);
}

std::string SBetrothed::title() const
{
    const auto* row =
        looks() ? Posterity_jazzXml::singleton().getCellByKey(officeLevel, looks()->Gender) : nullptr;
    return row ? tr(row->Name) : "";
}

static std::string withLeague(const std::string& league, const std::string& player)
{
    return league.empty() ? player : tr("guilds_name_text", league, player);
}

SBetrothed ownChild(const ClientChildInfo& child)
{
    const auto& leagues = LeagueDataManager::singleton();
    return {
        child.headId, child.officeLevel, child.calledName(),
        withLeague(leagues.isSelfInLeague() ? leagues.getShortName() : "", GetMainPlayer()->getName())};
}

SBetrothed partnerOf(const ClientChildInfo& child)
{
    return {
        child.partnerHeadId, int(child.partnerOfficeLevel), childCalled(child.partnerChildName),
        withLeague(child.partnerLeagueName, child.partnerPlayerName)};
}

SBetrothed proposedChild(const MarryRequestInfo& proposal)
{
    return {
        proposal.headId, proposal.officeLevel, childCalled(proposal.childName),
        withLeague(proposal.leagueName, proposal.playerName)};
}

void showBetrothed(Controls& ui, Side side, const SBetrothed& who)
{
    static constexpr struct {
        const char *parent, *child, *title, *picture;
    } kNames[] = {
        {"m_pTxtLeftParentName", "m_pTxtLeftChildName", "m_pTxtLeftChildLevel", "m_pImgChild_boy"},
        {"m_pTxtRightParentName", "m_pTxtRightChildName", "m_pTxtRightChildLevel", "m_pImgChild_girl"}};
    const auto& names = kNames[int(side)];
    ui.text(names.parent, own, who.parent);
    ui.showLong(names.parent);
    ui.text(names.child, own, who.name);
    ui.showLong(names.child);
    ui.text(names.title, own, who.title());
    if (TextHolder* title = ui.find(Name<TextHolder>(names.title)))
        setTxtWhiteBackgroundQuality(*title, who.officeLevel);
    if (who.looks()) ui.image(names.picture, who.looks()->AdultImage);
}

bool showMarriageCost(Controls& ui, int officeLevel, int head)
{
    const auto cost = ChildDataManager::getMarriageCost(officeLevel, head);
    if (const auto* item = ItemConfig::singleton().getItemInofByID(cost.item.item)) {
        ui.image("m_pImgItemIcon1", item->IconFile);
        ui.text("m_pTxtItemName1", own, tr(item->NameID));
    }
    const int64_t items = ItemManager::singleton().getItemCount(cost.item.item);
    const int64_t gold = GetMainPlayer()->getValue(kAttrGold);
    const auto amount = [&](const char* name, int64_t has, int64_t needs) {
        ui.text(
            name, has >= needs ? "posterity_cost" : "posterity_cost_red", getFormatCount(has),
            getFormatCount(needs));
    };
    amount("m_pTxtItemCount1", items, cost.item.count);
    ui.text("m_pTxtItemName2", own, tr("ui_resource_1"));
    amount("m_pTxtItemCount2", gold, cost.gold);
    return ChildDataManager::canPay(cost);
}
