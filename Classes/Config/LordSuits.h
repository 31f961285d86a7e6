#pragma once
#include "Config/Client.h"

// The suits whose pieces the smithy lists together. They stand among the client's own values.
struct CLordSuitConfig : BaseConfig<CLordSuitConfig> {
    static constexpr auto file = CClientGlobalConfig::file;
    std::vector<LordSuit> suits; // in file order
    void loadData();
    const LordSuit* getSuit(int id) const;
};
