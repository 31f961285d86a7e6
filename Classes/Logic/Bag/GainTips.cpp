#include "Logic/Bag/GainTips.h"

#include "Config/Item.h"
#include "Config/Text.h"
#include "Logic/Tip.h"

static constexpr int64_t kTogetherMs = 500;

void GainTips::came(const std::vector<int>& items)
{
    const int64_t now = SSTimer::getTimeCountMS();
    std::erase_if(m_shownMs, [now](const auto& shown) { return now - shown.second > kTogetherMs; });
    for (const int item : items)
        if (!m_shownMs.contains(item)) m_untold.insert(item);
    if (m_untold.empty()) return;
    m_clock = DelayCaller::create([this] { tell(); });
    m_clock->start(kTogetherMs);
}

void GainTips::shown(int item)
{
    m_shownMs[item] = SSTimer::getTimeCountMS();
    m_untold.erase(item);
}

void GainTips::tell()
{
    std::string names;
    for (const int id : std::exchange(m_untold, {}))
        if (const auto* row = ItemConfig::singleton().getItemInofByID(id))
            names += (names.empty() ? "" : ",") + tr(row->NameID);
    if (!names.empty()) showTip({.textId = "drop_tips_1", .values = {names}, .priority = 1});
}
