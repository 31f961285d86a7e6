#pragma once
#include "Base/Format.h"
#include "Protocol/Elements.h"

#include <string>
#include <vector>

// How numbers and effects are shown everywhere.

// 1.9K, 3.0M, 1.2B: cut, not rounded. `isShort`: 5K in place of 5.0K.
std::string FormateNumber(int64_t value, bool isShort = false);
std::string getFormatValue(int attribute, int64_t value); // power and kills in full
inline std::string getFormatPrice(int64_t value)
{
    return getFormatCount(value);
}
template <class T>
std::string FormatThousandsSeparator(T value)
{
    return getFormatCount(value);
}
inline bool isResourceAttribute(int attribute)
{
    return attribute >= 3 && attribute <= 6;
}
std::string getNameWithLeague(const std::string& league, const std::string& name); // "(SPN) Old Pike"
int getHeroQualityLv(int quality);

// A buff's value; the languages that are written from the right may want the percent sign first.
std::string getBuffEffectString(int buff, bool arabicFirst = false, bool urduFirst = false);
struct SBuffText {
    std::string name, value; // both empty: there is no such buff
};
SBuffText getBuffEffectAttribPair(int buff, int base = 0); // the value less its base
std::string getBuffEffectDes(int buff, int base = 0);
std::string getQualitySkillEffectDes(int hero, int level, bool isNext);
int getVipEffectValue(int vipLevel, int effect);
std::string getArmyAttributeName(int attribute);

// What an event's clock shows, in seconds: until its start, if that is near, or until its end; and until the time after
// the end is over that still belongs to it.
struct SShowTime {
    int64_t countdown = 0, left = 0, graceLeft = 0;
};
SShowTime recordShowTimeAndRestOfTime(
    int64_t now, int64_t start, int64_t end, int64_t window, int64_t grace = 0);
