#include "Logic/Mail/SystemLetter.h"

#include "Base/DateTime.h"
#include "Base/Markup.h"
#include "Base/Plausible.h"
#include "Base/SSString.h"
#include "Config/Buff.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Mail.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Config/Xml/SecretBoss.h"
#include "Config/Xml/Wife.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/MonthCardManager.h"

#include <algorithm>
#include <charconv>

namespace {

using Parts = std::vector<std::string>;

Parts split(const std::string& text, char separator = ',')
{
    Parts parts;
    SSString::splitTo(text, parts, separator);
    return parts;
}

int64_t number(const std::string& text)
{
    int64_t value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return plausible(value);
}

std::string dominionName(int id)
{
    const auto* dominion = CDominionConfig::singleton().getConfig(id);
    return dominion ? tr(dominion->TID) : "";
}

std::string itemName(const std::string& id)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(int(number(id)));
    return item ? tr(item->NameID) : "";
}

std::string stageName(const std::string& stage, bool knowsTotal) // of the expeditions
{
    const int64_t n = number(stage);
    if (n == 0 && knowsTotal) return tr("war_trek_stage_total");
    return n >= 1 && n <= 3 ? tr("war_trek_stage_" + std::to_string(n)) : "";
}

std::string filled(const std::string& textId, const Parts& values)
{
    return formatText(textId, {values.begin(), values.end()});
}

constexpr int kPackBought = 11, kStage = 155, kTotalStage = 156;

// Titles

std::string titleOf(const SystemMailBody& body, const SysMailInfo& row, const std::string& raw)
{
    const Parts parts = split(body.value);
    const std::string second = parts.size() > 1 ? parts[1] : "";
    if (row.Title_Tid.empty()) return tr("mail_title_47");
    if (!raw.empty()) {
        const Parts given = split(raw);
        if ((body.type == kStage || body.type == kTotalStage) && given.size() > 1)
            return tr(row.Title_Tid, stageName(given[0], body.type == kTotalStage), given[1]);
        Parts values;
        CSystemMailConfig::singleton().getTitleArg(body.type, raw, values);
        return filled(row.Title_Tid, values);
    }
    switch (body.type) {
    case 220: return tr("mail_title_220", itemName(second));
    case 222: return tr(row.Title_Tid, dominionName(body.dominionID));
    case 226: return tr("mail_title_226", second);
    case 227: return tr("mail_title_227", second);
    case 250: return tr(row.Title_Tid, parts.empty() ? "" : parts[0]);
    default: return tr(row.Title_Tid);
    }
}

// A league and whom the value names last: his name may have commas.
std::string lastPlayer(const Parts& parts, size_t league)
{
    std::string name = parts[league + 1];
    for (size_t i = league + 2; i < parts.size(); ++i)
        name += ',' + parts[i];
    return getNameWithLeague(parts[league], name);
}

// Texts. Those that read parts of the value need so many of them.

struct Text {
    int type;
    size_t parts;
    std::string (*words)(const SystemMailBody& body, const SysMailInfo& row, const Parts& parts);
    bool needsRow = false; // of the table
};
using Body = SystemMailBody;
using Row = SysMailInfo;

std::string tax()
{
    return std::to_string(CGlobalConfig::singleton().prison.tax / 100);
}

const Text kTexts[] = {
    {210, 2,
     [](const Body&, const Row&, const Parts& p) {
         const int64_t all = number(p[0]), kept = number(p[1]);
         return tr("mail_main_13", getFormatCount(all), getFormatCount(all - kept), getFormatCount(kept));
     }},
    {212, 1,
     [](const Body&, const Row&, const Parts& p) {
         const auto* boss = Secret_bossXml::singleton().getCellByKey(int(number(p[0])));
         return tr("mail_text_212", boss ? tr(boss->Name) : "");
     }},
    {213, 2,
     [](const Body&, const Row&, const Parts& p) { return tr("mail_text_213", lastPlayer(p, 0), tax()); }},
    {214, 2, [](const Body&, const Row&, const Parts& p) { return tr("mail_text_214", lastPlayer(p, 0)); }},
    {215, 2, [](const Body&, const Row&, const Parts& p) { return tr("mail_text_215", lastPlayer(p, 0)); }},
    {216, 4,
     [](const Body&, const Row&, const Parts& p) {
         return tr("mail_text_216", getNameWithLeague(p[0], p[1]), lastPlayer(p, 2));
     }},
    {217, 1,
     [](const Body&, const Row&, const Parts& p) {
         return p.size() > 1 ? "" : tr("mail_text_217", getFormatCount(number(p[0])));
     }},
    {218, 2,
     [](const Body&, const Row&, const Parts& p) { return tr("mail_text_218", lastPlayer(p, 0), tax()); }},
    {219, 0, [](const Body&, const Row&, const Parts&) { return tr("mail_text_219"); }},
    {220, 2,
     [](const Body&, const Row&, const Parts& p) { return tr("mail_main_220", p[0], itemName(p[1])); }},
    {221, 1, [](const Body&, const Row&, const Parts& p) { return tr("mail_main_221", p[0]); }},
    {224, 0,
     [](const Body& b, const Row&, const Parts&) {
         return tr("mail_notice_des", tr(b.slaveTextID, b.slaveHolder));
     }},
    {226, 2, [](const Body&, const Row&, const Parts& p) { return tr("mail_main_226", p[0], p[1]); }},
    {227, 2, [](const Body&, const Row&, const Parts& p) { return tr("mail_main_227", p[0], p[1]); }},
    {228, 0, [](const Body& b, const Row& r, const Parts&) { return tr(r.Main_Tid, b.value); }, true},
    {234, 0, [](const Body& b, const Row& r, const Parts&) { return tr(r.Main_Tid, b.value); }, true},
    {240, 1,
     [](const Body&, const Row& r, const Parts& p) {
         return tr(r.Main_Tid, dominionName(int(number(p[0]))));
     },
     true},
    {242, 2,
     [](const Body&, const Row&, const Parts& p) {
         const auto* wife = WifeXml::singleton().getHeadByKey(int(number(p[0])));
         return tr("mail_text_242", wife ? tr(wife->Name) : "", p[1]);
     }},
    {248, 2, [](const Body&, const Row& r, const Parts& p) { return filled(r.Main_Tid, p); }, true},
    {249, 2, [](const Body&, const Row& r, const Parts& p) { return filled(r.Main_Tid, p); }, true},
    {250, 1, [](const Body&, const Row& r, const Parts& p) { return tr(r.Main_Tid, p[0]); }, true},
    {kStage, 2,
     [](const Body&, const Row& r, const Parts& p) { return tr(r.Main_Tid, stageName(p[0], false), p[1]); },
     true},
    {kTotalStage, 2,
     [](const Body&, const Row& r, const Parts& p) { return tr(r.Main_Tid, stageName(p[0], true), p[1]); },
     true},
};

std::string textOf(const SystemMailBody& body, const SysMailInfo& row, const std::string& plain)
{
    const Parts parts = split(body.value);
    const auto own = std::ranges::find(kTexts, body.type, &Text::type);
    const bool hasRow = !row.Main_Tid.empty();
    if (own != std::end(kTexts) && (hasRow || !own->needsRow))
        return parts.size() < own->parts ? "" : own->words(body, row, parts);
    if (!hasRow) return plain;
    if (row.Main_Tid == "city_up_mail_text_3") return tr(row.Main_Tid, MapRules::FormatMigrateServerTime());
    Parts values;
    if (!body.value.empty()) CSystemMailConfig::singleton().getContentArg(body.type, body.value, values);
    const bool isFree = body.type == kPackBought && values.size() > 1 &&
        values[1].find_first_of("123456789") == std::string::npos; // "0.99" is a price
    return filled(isFree ? "mail_main_51" : row.Main_Tid, values);
}

// The king's dominion first, then by their numbers.
std::vector<int> dominionsOf(const std::string& value)
{
    std::vector<int> ids;
    for (const std::string& part : split(value))
        if (const int id = int(number(part)); id && !std::ranges::count(ids, id)) ids.push_back(id);
    const int king = BannerInfoConfig::singleton().King.id;
    std::ranges::sort(ids, {}, [&](int id) { return std::pair(id != king, id); });
    return ids;
}

std::string joinedNames(const std::vector<int>& dominions)
{
    std::string names;
    for (const int id : dominions)
        (names += names.empty() ? "" : " , ") += dominionName(id);
    return names;
}

} // namespace

SystemLetter::SystemLetter(const CMail& mail)
    : title(mail.info.title),
      gifts(mail.info.accessory.begin(), mail.info.accessory.end())
{
    const auto* body = mail.get<SystemMailBody>();
    if (!body) { // plain words
        text = mail.info.senderID ? escapeMarkup(mail.info.content) : mail.info.content;
        if (title.empty()) title = tr(mail.info.type == kMailSystem ? "mail_notice_title" : "mail_title_47");
        return;
    }
    const SysMailInfo& row = *CSystemMailConfig::singleton().getSysMailInfo(body->type);
    const bool isOwnWords = mail.info.type == kMailSystem;
    if (isOwnWords && (body->type == 217 || body->type == 219))
        title = tr("mail_title_" + std::to_string(body->type));
    else if (!isOwnWords)
        title = titleOf(*body, row, mail.info.title);
    if (title.empty()) title = tr("mail_notice_title");
    showsAmounts = row.Accessory_Show;

    constexpr int kDominionWon = 31, kDominionKept = 32, kOffice = 33, kRansom = 215, kTaxed = 218;
    isRansom = body->type == kRansom;
    if (const Parts bought = split(mail.info.title);
        body->type == kPackBought && !showsAmounts && !bought.empty())
        addPack(int(number(bought[0])));
    if (body->type == kDominionWon || body->type == kDominionKept) {
        dominions = dominionsOf(body->value);
        dominionLevel = body->dominion_level;
        text = row.Main_Tid.empty() ? tr("mail_main_47") : tr(row.Main_Tid, joinedNames(dominions));
    } else {
        text = textOf(*body, row, isOwnWords ? mail.info.content : tr("mail_main_47"));
    }
    if (const Parts parts = split(body->value); body->type == kOffice && parts.size() == 4)
        placeDominion = int(number(parts[2])), place = int(number(parts[3]));
    if (body->type == kTaxed && gifts.empty()) {
        gifts = {{1, 3, 0}, {1, 4, 0}, {1, 5, 0}}; // of these a share goes
        showsAmounts = false;
    }
    if (const Parts parts = split(body->reward, '|'); parts.size() > 1)
        reward = {int32_t(number(parts[0])), number(parts[1])};
}

void SystemLetter::addPack(int pack)
{
    if (const auto* items = CPackageShopConfig::singleton().getClientItems(unsigned(pack), 0))
        for (const GiftPackRewardItem& item : *items)
            gifts.insert(gifts.begin() + (&item - items->data()), {kMailItem, item.rewardId, 0});
    boughtPack = pack;
    const auto* card = MonthCardManager::rowOf(pack);
    packDays = card ? card->Days : MonthCardManager::kSubscriptionDays;
    if (const auto* buff = card ? CBuffConfig::singleton().getBuff(card->BuffID) : nullptr)
        packEffects = buff->EffectID;
    else if (CGlobalConfig::singleton().getSubcriptionPackInfo()->ID == pack)
        CGlobalConfig::singleton().getSubscriptionBuffEffectIDs(packEffects);
}
