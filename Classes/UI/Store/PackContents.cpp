#include "UI/Store/PackContents.h"

#include "Base/Format.h"
#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Shop.h"
#include "Config/Xml/Chat.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/EffectSum.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/ScienceGrowManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"

enum { kResource = 1, kItem, kHero }; // kinds of a pack's rewards

Rewards rewardsOf(const GiftPackConfig& gift)
{
    Rewards rewards;
    if (const int64_t gold = int64_t(gift.baseGold) + gift.bonusGold)
        rewards.push_back({RewardInfo::Attribute, 1, gold});
    for (const auto& [kind, id, count] : gift.rewards) {
        if (kind != kResource && kind != kItem) continue;
        const auto type = kind == kItem ? RewardInfo::Item : RewardInfo::Attribute;
        const auto same = [&, id = id](auto& reward) { return reward.type == type && reward.id == id; };
        const auto known = std::ranges::find_if(rewards, same);
        known == rewards.end() ? rewards.push_back({type, id, count}) : void(known->count += count);
    }
    return rewards;
}

void CGiftPackDetailCell::show(const SPackLine& line, int row)
{
    ui.show("m_pImageBg", row % 2 == 0);
    static constexpr Name<> kItemPlace{"m_pPanelItem"}, kPicture{"m_pImageItem"};
    ui.show("m_pImageItem", !line.icon.empty());
    ui.image("m_pImageItem", line.icon);
    if (Node* picture = ui.find(kPicture)) picture->setScale(line.scale);
    if (Node* place = line.effect ? ui.find(kItemPlace) : nullptr)
        if (auto* effect = IEffect::adorn(line.effect, place)) {
            constexpr float kFrame = 132; // for which it is drawn
            const Size size = place->getContentSize();
            effect->setPosition({size.w / 2, size.h / 2});
            effect->setScale(size.h / kFrame);
        }
    if (!line.name.empty() || line.effect) {
        ui.plain("m_pTextName", line.name);
        ui.plain("m_pTextNum", line.value);
        return;
    }
    showRewards(ui.find(kItemPlace), {{line.reward.type, line.reward.id}}, {.side = 84});
    ui.plain("m_pTextName", lookOf(line.reward).name);
    ui.text("m_pTextNum", "event_times", getFormatCount(line.reward.count));
    ui.show("m_pTextNum", line.reward.count > 0);
}

static void addEffects(List& list, const std::vector<int>& buffs, int days)
{
    EffectSum effects;
    effects.addAll(buffs);
    const auto lines = effects.lines();
    if (!lines.empty()) list.add<CGiftPackDetailCellMonth>(FilledText("package_info_cell_buff_txt", days));
    for (int row = 0; const auto& line : lines)
        list.add<CGiftPackDetailCell>(SPackLine("icons/star.png", line.name, line.value), row++);
}

SPackLine describeRight(const PrivilegeXml::Cell& right)
{
    SPackLine line(right.Icon, tr(right.Name));
    if (right.Scale > 0) line.scale = right.Scale;
    return line;
}

std::optional<SPackLine> findFrame(const Championship_packageXml::Cell& pack)
{
    const auto season = size_t(ChampionshipManager::singleton().getCurrentSeasonID());
    if (season < 1 || season > pack.ChatBox.size()) return {};
    const auto* frame = Chat_boxXml::singleton().getCellByKey(pack.ChatBox[season - 1]);
    if (!frame) return {};
    SPackLine line("", tr(frame->Name));
    line.effect = frame->EffectID;
    return line;
}

std::vector<SPackLine> rightsOf(int packType, int smallGift)
{
    constexpr int kChampionshipPage = 10;
    enum { kMoreExperience = 1, kSignIn };
    const auto* row = CGiftPackConfig::singleton().isInPackagePage(unsigned(packType), kChampionshipPage)
        ? Championship_packageXml::singleton().getCellByKey(smallGift)
        : nullptr;
    std::vector<SPackLine> rights;
    if (!row) return rights;
    for (const int right : {row->Exp ? kMoreExperience : 0, row->CheckIn ? kSignIn : 0})
        if (const auto* what = PrivilegeXml::singleton().getCellByKey(right))
            rights.push_back(describeRight(*what));
    if (const auto frame = findFrame(*row)) rights.push_back(*frame);
    return rights;
}

// What a pack opens of the rewards for research.
static void addGrowth(List& list, int packType, PackIs state)
{
    const auto* row = ScienceGrowManager::findPackage(packType);
    if (!row) return;
    const bool isBought = state == PackIs::Bought;
    const auto& names = isBought ? row->comfirm_reward_name : row->reward_name;
    const auto& icons = isBought ? row->comfirm_reward_icon : row->reward_icon;
    for (size_t i = 0; i < names.size(); ++i) {
        const bool isLast = isBought && i >= icons.size() && !icons.empty(); // goes on for the others
        const std::string icon = isLast ? icons.back() : i < icons.size() ? icons[i] : "";
        list.add<CGiftPackDetailCell>(SPackLine(icon, tr(names[i])), int(list.size()));
    }
}

// The gold that comes as a present has a line of its own where the table says how much more it is.
static std::vector<SPackLine> countedGoods(const GiftPackConfig& gift)
{
    const bool isPraised = gift.refund > 0 && gift.bonusGold > 0;
    GiftPackConfig paid = gift;
    if (isPraised) paid.bonusGold = 0;
    const Rewards goods = rewardsOf(paid);
    std::vector<SPackLine> lines(goods.begin(), goods.end());
    if (!isPraised) return lines;
    const SPackLine present(
        lookOf({RewardInfo::Attribute, kAttrGold}).icon, tr("package_info_giftratio", gift.refund),
        tr("event_times", getFormatCount(gift.bonusGold)));
    lines.insert(lines.begin() + (gift.baseGold > 0), present);
    return lines;
}

static void addCard(List& list, int packType)
{
    if (const auto* card = MonthCardManager::rowOf(packType)) {
        if (!card->DailyReward.empty())
            list.add<CGiftPackDetailCellMonth>(FilledText("package_info_cell_reward_txt", card->Days));
        for (int row = 0; const auto& reward : toRewards(card->DailyReward))
            list.add<CGiftPackDetailCell>(SPackLine(reward), row++);
        if (const auto* buff = CBuffConfig::singleton().getBuff(card->BuffID))
            addEffects(list, buff->EffectID, card->Days);
    } else if (packType == CGlobalConfig::singleton().getSubcriptionPackInfo()->ID) {
        std::vector<int> buffs;
        CGlobalConfig::singleton().getSubscriptionBuffEffectIDs(buffs);
        addEffects(list, buffs, MonthCardManager::kSubscriptionDays);
    }
}

void showPackContents(List& list, int packType, const GiftPackConfig& gift, PackIs state)
{
    list.clear();
    const auto add = [&list](const SPackLine& line) {
        list.add<CGiftPackDetailCell>(line, int(list.size()));
    };
    const auto goods = countedGoods(gift);
    const auto others = std::ranges::find_if(goods, [](const SPackLine& line) {
        return line.icon.empty() &&
            (line.reward.type != RewardInfo::Attribute || line.reward.id != kAttrGold);
    });
    std::for_each(goods.begin(), others, add);
    addCard(list, packType);
    if (const auto* extras =
            CPackageShopConfig::singleton().getClientItems(unsigned(packType), unsigned(gift.smallGiftId)))
        for (const auto& extra : *extras)
            if (extra.rewardType == kItem) add(SPackLine({RewardInfo::Item, extra.rewardId}));
    std::for_each(others, goods.end(), add);
    for (const auto& [kind, id, count] : gift.rewards)
        if (const auto* hero = kind == kHero ? HeroConfig::singleton().getHeroCfgInfoByID(id) : nullptr)
            add(SPackLine(hero->IconSmall, tr(hero->Name), getFormatCount(count)));
    for (const SPackLine& right : rightsOf(packType, gift.smallGiftId))
        add(right);
    addGrowth(list, packType, state);
    if (packType == CGlobalConfig::singleton().PermanentBuildPackage.ID)
        add(SPackLine("icons/hammer.png", tr("package_second_builder")));
}
