#include "UI/Mail/CMailResource.h"

#include "Base/DateTime.h"
#include "Config/Monster.h"
#include "Config/Xml/League.h"
#include "Logic/Mail/MailTitles.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Mail/CMailUI.h"
#include "UI/Mail/MailSections.h"

namespace {
class CMailResourceItem final : public IBaseUIComponent {
public:
    CMailResourceItem() : IBaseUIComponent("ui/mail_resource_cell_item1.csb") {}
    void show(const RewardInfo& gain, int row)
    {
        ui.show("m_pBgImg", row % 2 == 0);
        showGain(ui, lookOf(gain), gain.type == RewardInfo::Item ? gain.id : 0);
        ui.text("m_pTextItemnum", "mail_resource_itemnum", getFormatCount(gain.count));
    }
};
} // namespace

static std::string placeName(const ResourceReport& r)
{
    constexpr int kOfLeague = 1;
    if (r.ucResourceType == kOfLeague) {
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(r.nResourceID);
        return row ? tr(row->name) : "";
    }
    const auto* row = CResourceConfig::singleton().getResourceConfigInfo(unsigned(r.nResourceID));
    return row ? tr("monster_ui_attack_name_lv", tr(row->name), row->lv) : "";
}

void CMailResource::show(CMailUI&, const SMailRow& row)
{
    constexpr int kHeroExperience = 17;
    const auto* read = row.mail->get<ResourceReport>();
    const ResourceReport r = read ? *read : ResourceReport();
    ui.text("m_pTextLv", "mail_resource_name", read ? placeName(r) : tr("mail_unreadable"));
    ui.text("m_pTextResourcetime", "mail_resource_time", FormateDateFromNow(row.mail->info.time));
    CMailUI::SetPositionLabel(
        ui, "m_pTextMap", "mail_resource_collect_map", r.serverid, r.nResourcePosX, r.nResourcePosY);
    Rewards gains;
    if (const int kind = getResourceKind(r)) gains.push_back({RewardInfo::Attribute, kind, r.nValue});
    if (r.nExp > 0) gains.push_back({RewardInfo::Attribute, kHeroExperience, r.nExp});
    std::ranges::copy(toGifts(r.drop), std::back_inserter(gains));
    m_items.fill<CMailResourceItem>(gains);
    growWith(*this, m_items);
}
