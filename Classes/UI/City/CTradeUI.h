#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

// Sends resources to a member of the league. One cart takes all four; a tax takes its share on the way. Opens with the
// member's player id.
class CTradeUI final : public UniqueDialog<CTradeUI, uint64_t> {
public:
    CTradeUI() : UniqueDialog({.layout = "ui/city_transaction.csb"}) {}
    void bindController() override;
    void initData(const uint64_t& member) override;

private:
    AmountChooser::Names row(int number) const;
    void update();
    void refresh();
    int64_t getLoad() const;
    void onClickTrade();

    int64_t m_capacity = 0, m_bonus = 0; // of the cart
    double m_tax = 0;                    // 0.2: a fifth is lost
    bool m_isRefreshing = false;
    std::function<void(int64_t)> m_changed = [this](int64_t) { refresh(); };
    AmountChooser m_amounts[4]{
        {ui, row(1), m_changed}, {ui, row(2), m_changed}, {ui, row(3), m_changed}, {ui, row(4), m_changed}};
};
