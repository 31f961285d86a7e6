#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <vector>

// How an army divides into types of soldiers, in percent: together a hundred, and who is there has at least one.
inline std::map<int, int> sharesOf(std::map<int, int64_t> soldiers)
{
    int64_t all = 0;
    for (const int type : {1, 2, 4, 8})
        soldiers.try_emplace(type, 0);
    for (const auto& [type, count] : soldiers)
        all += count;
    std::vector<std::pair<int, int64_t>> bySize(soldiers.begin(), soldiers.end());
    std::ranges::stable_sort(bySize, {}, [](const auto& one) { return one.second; });
    std::map<int, int> shares;
    int64_t left = 100; // the largest gets what the others leave
    for (const auto& [type, count] : bySize) {
        const int64_t share = count ? std::max<int64_t>(1, count * 100 / all) : 0;
        const int64_t given = type == bySize.back().first ? left : std::min(share, left);
        shares[type] = all ? int(given) : 0;
        left -= given;
    }
    return shares;
}
