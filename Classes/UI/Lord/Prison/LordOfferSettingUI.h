#pragma once
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PerPlayer.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"

#include <array>

// Three amounts: wood, food and iron, each with a slider, two buttons and a field.
class LordOfferAmounts {
public:
    using Amounts = LogicLordPrison::Amounts;
    LordOfferAmounts(Controls& ui, const std::function<void()>& changed);
    LordOfferAmounts(const LordOfferAmounts&) = delete;
    void open(const Amounts& most, const Amounts& now);
    Amounts get() const;
    int64_t weight() const { return LogicLordPrison::weightOf(get()); }

private:
    AmountChooser makeRow(int place, const std::function<void()>& changed);
    Controls& m_ui;
    bool m_isOpening = false;
    std::array<AmountChooser, 3> m_rows; // by the place on the screen
};

// What the player asks for a prisoner. It closes when he has gone.
class LordRasomSettingUI final : public UniqueDialog<LordRasomSettingUI, int64_t> { // whom
public:
    LordRasomSettingUI() : UniqueDialog({.layout = "ui/lord_offer_setting.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& playerId) override;

private:
    void onConfirm();
    LordOfferAmounts m_amounts{ui, [this] { ui.allow("m_pBtnOk", m_amounts.weight() > 0); }};
};

// What the player offers to whoever frees his lord, and where it is told.
class LordRewardSettingUI final : public UniqueDialog<LordRewardSettingUI> {
public:
    LordRewardSettingUI() : UniqueDialog({.layout = "ui/lord_offer_setting2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    void updateOffer();
    void toggleGlobalSelect();
    void toggleLeagueSelect();
    void onConfirm();
    struct Choices {
        bool tellAll = false;
        std::optional<bool> tellLeague; // none yet: as soon as he is in one
    };
    static inline PerPlayer<Choices> s_choices;
    LordOfferAmounts m_amounts{ui, [this] { updateOffer(); }};
};
