#pragma once
#include "Logic/Stands.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Screens show wood, food and iron; the prison counts food, wood and iron.
constexpr int placeOfResource(size_t resource)
{
    return resource == 0 ? 1 : resource == 1 ? 0 : int(resource);
}

// "(SPN) Old Pike" of a kingdom
std::string prisonerName(
    const std::string& league, const std::string& name, const char* alone = "capture_build_text12",
    const char* inLeague = "capture_build_text13");
std::string nameInOffer(const std::string& league, const std::string& name);

// Who holds the player's lord, and the reward on his head.
class LordCheckOfferUI final : public UniqueDialog<LordCheckOfferUI> {
public:
    LordCheckOfferUI() : UniqueDialog({.layout = "ui/lord_check_offer.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;
    static void issueReward(bool toAll, bool toLeague); // in their chats

private:
    void update();
};

// What others offer for a lord.
class LordOfferCellUI final : public IBaseUIComponent {
public:
    LordOfferCellUI() : IBaseUIComponent("ui/lord_offer_cell.csb") {}
    void show(const LordBeRewardInfo& offer);
};
class LordOffersUI final : public UniqueDialog<LordOffersUI, int64_t> { // whose head
public:
    LordOffersUI() : UniqueDialog({.layout = "ui/lord_offers.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& playerId) override;
    void onClose() override;

private:
    List m_offers{ui, "m_pLstOffer"};
};

// Whether a prisoner is really to go, or to work. It closes when he has gone by himself.
struct SPrisonerDecision {
    enum What { Release, Execute } what = Release;
    int64_t playerId = 0;
};
class LordHandConfirmUI final : public UniqueDialog<LordHandConfirmUI, SPrisonerDecision> {
public:
    LordHandConfirmUI() : UniqueDialog({.layout = "ui/lord_handler_confirm.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SPrisonerDecision& decision) override;

private:
    void onConfirm();
};

// What it costs to have one's lord caught.
class DebuffCell final : public IBaseUIComponent {
public:
    DebuffCell() : IBaseUIComponent("ui/lord_prisoned_debuff_cell.csb") {}
    void show(int buffEffect, int row);
};
class LordPrisonedDebuffUI final : public UniqueDialog<LordPrisonedDebuffUI> {
public:
    LordPrisonedDebuffUI() : UniqueDialog({.layout = "ui/lord_prisoned_debuff.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    List m_effects{ui, "m_pListView"};
};

// What prisoners of each level add to the attack.
struct PrisonAtkBouns;
class LordAtkBonusCellUI final : public IBaseUIComponent {
public:
    LordAtkBonusCellUI() : IBaseUIComponent("ui/lord_atk_bonus_cell.csb") {}
    void show(const PrisonAtkBouns& bonus, int row);
};
class LordAtkBonusUI final : public UniqueDialog<LordAtkBonusUI> {
public:
    LordAtkBonusUI() : UniqueDialog({.layout = "ui/lord_atk_bonus.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    List m_levels{ui, "m_pLstBuff"};
};

// Asks whether to use one of an item.
struct SItemQuestion {
    int item = 0;
    std::string textId = {};
    Stands stands = Stands::Lasts;
    std::function<void()> use = {};
};
class PrisionUseKeyUI final : public UniqueDialog<PrisionUseKeyUI, SItemQuestion> {
public:
    PrisionUseKeyUI() : UniqueDialog({.layout = "ui/messagebox_useitem.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SItemQuestion& question) override;

private:
    void onConfirm();
};
