#include "Logic/Bag/GainTips.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Tip.h"

void GainTips::add(int item, int64_t count)
{
    const auto known = std::ranges::find(m_untold, item, &Untold::item);
    known == m_untold.end() ? m_untold.push_back({item, count}) : void(known->count += count);
    wait();
}

void GainTips::wait()
{
    constexpr int64_t kTogetherMs = 500;
    m_clock = DelayCaller::create([this] { tell(); });
    m_clock->start(kTogetherMs);
}

void GainTips::tell()
{
    // What was shown and never came to the bag would keep the next one of its kind untold.
    std::erase_if(m_untold, [](const Untold& gain) { return gain.count <= 0; });
    if (m_untold.empty()) return;
    const bool isBusy = LogicBattle::singleton().getState() != LogicBattle::State::Idle;
    if (isBusy || CGameLogic::singleton().isInTutorial()) return wait();
    std::string names;
    for (const auto& [item, count] : std::exchange(m_untold, {})) {
        const auto* row = ItemConfig::singleton().getItemInofByID(item);
        const bool isLeft = ItemManager::singleton().isHaveItem(item); // he may have used it meanwhile
        if (isLeft && row && CClientGlobalConfig::singleton().isShowSpecPoptipsItem(item))
            names += (names.empty() ? "" : ",") + tr(row->NameID);
    }
    if (!names.empty()) showTip({.textId = "drop_tips_1", .values = {names}, .priority = 1});
}
