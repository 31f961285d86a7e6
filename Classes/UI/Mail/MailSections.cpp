#include "UI/Mail/MailSections.h"

#include "Base/Plausible.h"
#include "Config/Hero.h"
#include "Config/Image.h"
#include "Logic/Mail/BattleBrief.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Hero/HeroHeadIcon.h"
#include "UI/Hero/HeroIntroductionUI.h"

void CMailTxtContentCell::show(const std::string& text)
{
    Text* label = ui.find(Name<Text>("m_pTextTxt"));
    if (!label) return;
    label->removeAllChildren();
    const Size before = label->getContentSize();
    const BBRichText* markup = showRichText(*label, {.text = text});
    const float height = markup->getContentSize().h;
    setContentSize({getContentSize().w, getContentSize().h + height - before.h});
    label->setContentSize({before.w, height});
    label->getChildren()[0]->setPosition({before.w / 2, height / 2});
}

void CMailTxtTitleCell::show(const std::string& title, const std::string& value)
{
    ui.plain("Text_6_2", title);
    ui.plain("m_pTextCityassess", value);
}

// Resources

void showGain(Controls& ui, const SRewardLook& look, int item)
{
    constexpr float kSide = 52;
    ui.show("m_pIconResource", !item);
    ui.image("m_pIconResource", look.icon);
    showRewards(
        ui.find(Name<>("m_pItemRoot")), item ? Rewards{{RewardInfo::Item, item}} : Rewards(),
        {.side = kSide});
    ui.plain("m_pTextItemname", look.name);
}

namespace {
class CMailBattleResourceItem final : public IBaseUIComponent {
public:
    CMailBattleResourceItem() : IBaseUIComponent("ui/mail_battlefield_v2_3_cell.csb") {}
    void show(const BattleReport::Resource& entry)
    {
        const bool isItem = entry.key >= kFirstNoAttribute && entry.key != kArenaCup;
        showGain(ui, lookOfEntry(entry.key), isItem ? entry.key : 0);
        const std::string amount = getFormatCount(std::abs(plausible(entry.value)));
        ui.text("m_pTextItemnum", entry.value < 0 ? "resource_quantity_loss" : "resource_quantity", amount);
    }

private:
    static SRewardLook lookOfEntry(int id)
    {
        if (id == kArenaCup)
            return {tr("arena_mail_cup_get"), CImagePathConfig::singleton().getPath("arena_cup")};
        return lookOf({id < kFirstNoAttribute ? RewardInfo::Attribute : RewardInfo::Item, id});
    }
};
} // namespace

void CMailBattleResourceCellUI::show(
    const std::vector<BattleReport::Resource>& entries, const std::string& title)
{
    ui.plain("m_pTitleTxt", title);
    m_items.fill<CMailBattleResourceItem>(entries);
    growWith(*this, m_items);
}

// Gifts

Rewards toGifts(const std::vector<MailAccessory>& gifts)
{
    Rewards rewards;
    for (const auto& [kind, id, count] : gifts)
        if (kind != kMailHero)
            rewards.push_back({kind == kMailItem ? RewardInfo::Item : RewardInfo::Attribute, id, count});
    return rewards;
}

Rewards toGifts(const std::vector<ReportDrop>& drops)
{
    Rewards rewards;
    for (const ReportDrop& drop : drops) {
        if (drop.nType != ReportDrop::Attribute && drop.nType != ReportDrop::Item) continue;
        const auto type = drop.nType == ReportDrop::Item ? RewardInfo::Item : RewardInfo::Attribute;
        const RewardInfo reward{type, int(drop.nItemID), drop.nCount};
        if (!lookOf(reward).icon.empty()) rewards.push_back(reward);
    }
    return rewards;
}

void CMailNoticeHero::show(int hero, int64_t count)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return;
    Node* holder = ui.find(Name<>("m_pImageHero"));
    if (auto* head = holder ? HeroHeadIcon::create(holder, hero, -1, 0, -1) : nullptr)
        head->setClickedCallback(HeroIntroductionUI::open);
    ui.text("m_pTextItemname", "mail_notice_item", tr(row->Name));
    ui.text("m_pTextItemnum", "mail_notice_item", getFormatCount(count));
}

void CMailNoticeGiftListCell::show(const Rewards& gifts, const std::string& title, bool isTaken)
{
    ui.plain("m_pTitleTxt", title);
    ui.show("Image_3", isTaken);
    Node* holder = ui.find(Name<>("m_pItemRoot"));
    if (!holder) return;
    const Size before = holder->getContentSize();
    const float height = showRewards(holder, gifts, {.grows = true});
    setContentSize({getContentSize().w, getContentSize().h + height - before.h});
}
