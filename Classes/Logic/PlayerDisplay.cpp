/*
 * Turns numbers, buffs and event times into what the player reads. The buff functions look a row
 * up by its id and share one reading of it: without Vtype the value is a plain number, otherwise
 * hundredths of a percent, and the free building time is told in minutes. An id without a row
 * gives an empty or zero result, so callers need not check first. Nothing is stored here; the
 * results depend on the arguments, the tables and the language.
 */
#include "Logic/PlayerDisplay.h"

#include "App/CSystemEnvironment.h"
#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"
#include "Logic/PlayerUser.h"

std::string FormateNumber(int64_t value, bool isShort)
{
    if (g_bInChina) return std::to_string(value);
    static constexpr struct {
        uint64_t size;
        char letter;
    } kUnits[] = {{1'000'000'000, 'B'}, {1'000'000, 'M'}, {1000, 'K'}};
    // Negated as an unsigned number, since the lowest int64_t has no positive counterpart.
    const uint64_t amount = value < 0 ? 0 - uint64_t(value) : uint64_t(value);
    std::string text = std::to_string(amount);
    // From the largest unit down, so the first that fits is the right one; below 1000 the plain
    // digits stay.
    for (const auto& [size, letter] : kUnits) {
        if (amount < size) continue;
        text = std::to_string(amount / size);
        // 1950 gives 1 and 1950 / 100 % 10 = 9, so 1.9K. The short form drops the decimal only if
        // nothing remains: 5000 becomes 5K, but 5040 still 5.0K.
        if (!isShort || amount % size) text += '.' + std::to_string(amount / (size / 10) % 10);
        text += letter;
        break;
    }
    return value < 0 ? '-' + text : text;
}

std::string getFormatValue(int attribute, int64_t value)
{
    return attribute == kAttrPower || attribute == kAttrKills ? getFormatCount(value) : FormateNumber(value);
}

std::string getNameWithLeague(const std::string& league, const std::string& name)
{
    return league.empty() ? name : tr("tid_chat_main_clanname", league) + name;
}

int getHeroQualityLv(int quality)
{
    // Steps of four: up to 4 gives 2, 5 to 8 gives 3, and from 17 on it stays at 6.
    return quality < 5 ? 2 : quality < 9 ? 3 : quality < 13 ? 4 : quality < 17 ? 5 : 6;
}

// Buffs

static int language()
{
    return CSystemEnvironment::singleton().getCurLanguage();
}

static int freeMinutes(int value) // what a buff of the free building time comes to
{
    // Seconds cut to whole minutes after adding: 290 from the config and 100 from the buff make
    // 390, shown as 6.
    return (CGlobalConfig::singleton().getBuildingFreeTimeWithoutEffect() + value) / 60;
}

std::string getBuffEffectString(int id, bool arabicFirst, bool urduFirst)
{
    const auto* buff = CBuffEffect::singleton().getBuffEffectData(id);
    if (!buff) return "0";
    if (!buff->Vtype) return std::to_string(buff->ValueShow);
    const bool signFirst = (arabicFirst && language() == kArabic) || (urduFirst && language() == kUrdu);
    return fillText(signFirst ? "%{1}" : "{1}%", {buff->ValueShow / 100.});
}

SBuffText getBuffEffectAttribPair(int id, int base)
{
    const auto* buff = CBuffEffect::singleton().getBuffEffectData(id);
    if (!buff) return {};
    const std::string name = tr(buff->getNameTid());
    const int change = buff->ValueShow - base;
    // This one is a total that includes the config's own free time, not an increase, and so it has
    // no sign.
    if (!buff->Vtype && buff->Type == kEffectFreeBuildingTime)
        return {name, tr("heroui_equip_info_buf_time_add", freeMinutes(change))};
    // The sign is kept apart from the amount because it moves to the other end for languages
    // written from the right: -250 is the amount 2.5, with the percent sign before it and the
    // minus after it. No change counts as plus.
    const std::string sign = change < 0 ? "-" : "+";
    if (!buff->Vtype) return {name, sign + getFormatCount(std::abs(change))};
    const TextValue amount(std::abs(change / 100.));
    const bool fromRight = language() == kUrdu || language() == kArabic;
    return {name, fromRight ? '%' + amount.text + sign : sign + amount.text + '%'};
}

std::string getBuffEffectDes(int id, int base)
{
    const auto text = getBuffEffectAttribPair(id, base);
    return text.value.empty() ? text.name : text.name + ' ' + text.value;
}

std::string getQualitySkillEffectDes(int hero, int level, bool isNext)
{
    const auto* equip = CHeroEquipConfig::singleton().getHeroEquipData(hero, level);
    const auto* buff = equip ? CBuffEffect::singleton().getBuffEffectData(equip->Effects) : nullptr;
    if (!buff) return "";
    const TextValue value = buff->Vtype         ? TextValue(buff->ValueShow / 100.)
        : buff->Type == kEffectFreeBuildingTime ? TextValue(freeMinutes(buff->ValueShow))
                                                : TextValue(buff->ValueShow);
    const char* textId = isNext ? "hero_quality_skill_lv_up_next_des2" : "hero_quality_skill_lv_up_next_des";
    return formatText(textId, {tr(equip->ComboTextId), value});
}

int getVipEffectValue(int vipLevel, int effect)
{
    const auto* row = CVipCfg::singleton().getVipCfgInfo(vipLevel);
    if (!row) return 0;
    // The first buff of the wanted type decides; several of one type are not added up.
    for (int id : table::numbers(row->status, ',')) {
        const auto* buff = CBuffEffect::singleton().getBuffEffectData(id);
        if (buff && buff->Type == effect) return buff->ValueShow;
    }
    return 0;
}

std::string getArmyAttributeName(int attribute)
{
    // Three for each kind of soldiers, after three for all
    static constexpr const char* kTexts[] = {
        "Effect_101",         "Effect_102",         "Effect_103",         "Effect_200_3_1_2_1",
        "Effect_202_3_1_2_1", "Effect_201_3_1_2_1", "Effect_200_3_1_2_2", "Effect_202_3_1_2_2",
        "Effect_201_3_1_2_2", "Effect_200_3_1_2_4", "Effect_202_3_1_2_4", "Effect_201_3_1_2_4",
        "Effect_200_3_1_2_8", "Effect_202_3_1_2_8", "Effect_201_3_1_2_8"};
    // 101 is the first entry and 115 the last. A smaller attribute wraps round to a huge index, so
    // the one comparison catches both ends.
    const size_t index = size_t(attribute) - 101;
    return index < std::size(kTexts) ? tr(kTexts[index]) : "";
}

// Times

SShowTime recordShowTimeAndRestOfTime(int64_t now, int64_t start, int64_t end, int64_t window, int64_t grace)
{
    SShowTime shown;
    // Counted from now even while the event is still running or to come; without a grace time it
    // stays 0.
    shown.graceLeft = grace ? std::max<int64_t>(0, end + grace - now) : 0;
    // Of countdown and left at most one is set. With a window of 60, a start 60 seconds away is
    // shown and one 61 away is not.
    if (now < start)
        shown.countdown = start - now <= window ? start - now : 0;
    else
        shown.left = std::max<int64_t>(0, end - now);
    return shown;
}
