#include "Logic/EffectSum.h"

#include "Config/Buff.h"
#include "Config/Lord.h"
#include "Config/Text.h"

static std::string valueText(int type, int value, bool isPercent)
{
    constexpr int kTime = 110; // in seconds
    if (type == kTime) return tr("buff_value_minute", value / 60);
    return TextConfigManager::singleton().getValueString(float(value), isPercent, true, false);
}

void EffectSum::add(int buff)
{
    const auto* effect = CBuffEffect::singleton().getBuffEffectData(buff);
    if (!effect) return;
    auto& total = m_totals[{effect->Type, effect->Target, effect->Range, effect->Vtype, effect->Limit}];
    total.nameTid = effect->getNameTid();
    total.order = Lord_orderXml::singleton().getOrderIndex(*effect);
    total.value += effect->ValueShow;
}

void EffectSum::add(const EffectSum& other)
{
    for (const auto& [kind, more] : other.m_totals) {
        auto& total = m_totals[kind];
        total.nameTid = more.nameTid;
        total.order = more.order;
        total.value += more.value;
    }
}

std::vector<EffectSum::Line> EffectSum::values() const
{
    auto all = lines();
    for (Line& line : all)
        line.change = 0;
    return all;
}

std::vector<EffectSum::Line> EffectSum::difference(const EffectSum& worn) const
{
    EffectSum rest = *this;
    for (const auto& [kind, total] : worn.m_totals)
        rest.m_totals.try_emplace(kind, Total{total.nameTid, total.order, 0}).first->second.value -=
            total.value;
    return rest.lines();
}

std::vector<EffectSum::Line> EffectSum::changes(const EffectSum& worn) const
{
    auto changed = difference(worn);
    std::erase_if(changed, [](const Line& line) { return !line.change; });
    return changed.empty() ? values() : changed;
}

std::vector<EffectSum::Line> EffectSum::compare(const EffectSum& worn) const
{
    auto all = m_totals;
    for (const auto& [kind, total] : worn.m_totals)
        all.try_emplace(kind, Total{total.nameTid, total.order, 0}); // what would be lost shows as +0
    std::vector<std::pair<Kind, Total>> ordered(all.begin(), all.end());
    std::ranges::stable_sort(ordered, {}, [](const auto& entry) { return entry.second.order; });
    std::vector<Line> lines;
    for (const auto& [kind, total] : ordered) {
        const auto other = worn.m_totals.find(kind);
        const int change = total.value - (other == worn.m_totals.end() ? 0 : other->second.value);
        lines.push_back({
            tr(total.nameTid),
            valueText(kind.type, total.value, kind.isPercent),
            change,
            kind.type,
        });
    }
    return lines;
}
