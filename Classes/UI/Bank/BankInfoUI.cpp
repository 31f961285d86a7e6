/*
 * Lists the bank's three terms, each with its days and rates, and opens the detail dialog of the
 * one whose button is tapped. The followed callback renews the gold and fills the list anew, so a
 * cell takes its state from the bank each time it is shown.
 */
#include "UI/Bank/BankInfoUI.h"

#include "Config/Building.h"
#include "Config/MarkupText.h"
#include "Logic/City/CBankManager.h"
#include "UI/Bank/BankInfoDetailUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Store/CGiftPackNewUI.h"

void BankInfoCell::bindController()
{
    ui.localise("m_pTextFinish");
    ui.rich("m_pTextRate");
    // The plan is read at the tap, so binding may come before show() has set it.
    ui.click("m_pBtnShow", [this] { showUniqueDialog<BankInfoDetailUI>(m_plan); });
}

void BankInfoCell::show(int plan)
{
    m_plan = plan;
    for (int i = 0; i < 3; ++i)
        ui.show(numbered("m_pPanel_%d", i), i == plan);
    const TradeInterest* interest = CBankManager::findPlan(CBankManager::getHighestLevel(), plan);
    if (interest) {
        ui.text("m_pTextBtn", own, CBankManager::daysOf(interest));
        const std::string rate = tr("ui_bank_total_rate_tip");
        // A second rate of 0 is left out by choosing a text with one rate less.
        ui.text(
            "m_pTextRate",
            interest->secondRate > 0
                ? fillMarkup("ui_bank_total_rate_tip2", {rate, interest->firstRate, interest->secondRate})
                : fillMarkup("ui_bank_total_rate_tip3", {rate, interest->firstRate}));
    }
    // At most one term matches the bank's plan; the others hide both panels.
    const bool isOwn = bank().isInvested() && bank().getInfo().planIndex == plan;
    ui.show("m_pPanelFinish", isOwn && bank().isDue());
    ui.show("m_pPanelProcessing", isOwn && !bank().isDue());
    if (isOwn) showJob(ui, "LoadingBar_processing", "m_pTextProcessing", "ui_bank_time", bank().job());
}

void BankInfoUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextInfo");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    follow(*this, [this] {
        showOwnGold(ui);
        refill<BankInfoCell>(m_plans, std::vector{0, 1, 2});
    });
}
