#include "Logic/CGlobalControl.h"

#include "Config/Activity.h"
#include "Config/XmlFile.h"

int64_t CGlobalControl::parseMaintainTime(const std::string& text)
{
    const auto parts = table::split(text, ' ');
    if (parts.size() < 2) return 0;
    const auto date = table::numbers(parts[0], '-');
    auto clock = table::numbers(parts[1], ':');
    if (date.size() != 3 || clock.empty() || clock.size() > 3) return 0;
    clock.resize(3); // the minutes and seconds may be missing
    return mkgmtime(date[0], date[1], date[2], clock[0], clock[1], clock[2]);
}
