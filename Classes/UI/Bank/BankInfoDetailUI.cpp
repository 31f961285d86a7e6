/*
 * Shows one term of the bank, whose index is the dialog's data, and lets the player invest gold,
 * collect it once due or give it up before. Comparing that index with the one in the bank's info
 * gives three states: nothing is invested, this term runs, or another one does. The followed
 * callback renews the range of the amount first and the panel after it, because the panel ends by
 * filling the rows from that amount. Moving the amount fills the rows again and leaves the rest of
 * the panel alone.
 */
#include "UI/Bank/BankInfoDetailUI.h"

#include "Logic/City/CBankManager.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackNewUI.h"

static constexpr Name<LoadingBar> kProgress{"m_pProgress"};

void showOwnGold(Controls& ui)
{
    ui.text("m_pTextStarnum", "main_currency_gold", FormateNumber(GetMainPlayer()->getResValue(kAttrGold)));
}

void BankInfoDetailCell::show(int number, int64_t value, int row)
{
    // Numbers 1 to 3 are the days and the two rates, 4 and 5 are sums of gold, so the coin shows
    // from 4 on.
    constexpr int kFirstOfGold = 4;
    // The stripes go by the row in the list, not by the number, so they still alternate when a
    // rate is left out.
    ui.show("m_pImgBg1", row % 2 != 0);
    ui.show("m_pImgBg2", row % 2 == 0);
    ui.text("m_pTextTitle", numbered("ui_bank_detail_info_list_title%d", number));
    ui.text("m_pTextValue", numbered("ui_bank_detail_info_list_value%d", number), getFormatCount(value));
    ui.show("m_pImgGold", number >= kFirstOfGold);
}

void BankInfoDetailUI::bindController()
{
    ui.localise("m_pTextSelectNumTip1", "m_pTextGetTip");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    ui.click("m_pBtnProcess", [this] { onBtnProcess(); });
    ui.click("m_pBtnGiveUp", [this] { onBtnGiveUp(); });
}

void BankInfoDetailUI::initData(const int&)
{
    updateGoldNum();
    // The amount starts at the least the bank takes. The refreshes below renew its range but don't
    // start it over.
    m_amount.set(getUnit());
    follow(*this, [this] {
        updateGoldNum();
        updatePanel();
    });
}

int BankInfoDetailUI::getUnit() const
{
    // Never less than 1, even without a row in the config, because updateGoldNum() divides by it.
    const auto* row =
        CBuildingFunctionConfig::singleton().getBankFunction(kBank, CBankManager::getHighestLevel());
    return row ? std::max(1, row->min_gold) : 1;
}

void BankInfoDetailUI::updateGoldNum()
{
    showOwnGold(ui);
    const auto* row =
        CBuildingFunctionConfig::singleton().getBankFunction(kBank, CBankManager::getHighestLevel());
    // Both the bank's limit and the player's purse cap the sum. Without a row the limit is 0, and
    // nothing can be invested.
    const int64_t gold = std::min<int64_t>(row ? row->max_gold : 0, GetMainPlayer()->getResValue(kAttrGold));
    // Rounded down to whole steps: with a unit of 100 and 250 gold, most is 200.
    const int64_t unit = getUnit(), most = std::max<int64_t>(0, gold) / unit * unit;
    // With less gold than one unit, most is 0 and the lower end drops to 0 with it, so the range
    // never has its ends the wrong way round.
    m_amount.setRange(std::min(unit, most), most, unit);
    ui.text("m_pTextGoldMax", "item_ui_maxnum", getFormatCount(most));
}

void BankInfoDetailUI::updatePanel()
{
    const auto& info = bank().getInfo();
    const bool isInvested = bank().isInvested(), isOwn = isInvested && info.planIndex == data;
    // Invested gold keeps the bank level it was invested at. Before that, the highest level
    // decides what is offered.
    const TradeInterest* interest =
        CBankManager::findPlan(isInvested ? info.bankLevel : CBankManager::getHighestLevel(), data);
    for (int i = 0; i < 3; ++i)
        ui.show(numbered("m_pPanel_%d", i), i == data);
    ui.text("m_pTextTitle", "ui_bank_info_btn_title", CBankManager::daysOf(interest));
    ui.show("m_pPanelSelectNum", !isInvested);
    ui.show("m_pPanelProcessing", isOwn);
    // While another term runs, this tip takes the place of the amount and of the progress, and
    // neither button shows.
    ui.show("m_pTextTip", isInvested && !isOwn);
    ui.show("m_pBtnOperaterTip", isOwn);
    // One button serves for investing and for collecting; onBtnProcess() tells the two apart by
    // the bank's state. Giving up is offered just until the term is due, so the two buttons don't
    // show together.
    ui.show("m_pBtnProcess", !isInvested || (isOwn && bank().isDue()));
    ui.show("m_pBtnGiveUp", isOwn && !bank().isDue());
    ui.text("m_pTextBtnTitle", isOwn ? "ui_bank_detail_info_btn_title3" : "ui_bank_detail_info_btn_title1");
    ui.text("m_pTextBtnTitle2", "ui_bank_detail_info_btn_title2");
    const TradeInterest* running = bank().getPlan();
    ui.text("m_pTextTip", own, CBankManager::daysOf(running));
    if (isOwn) showRunning();
    fillRows();
}

void BankInfoDetailUI::showRunning()
{
    const auto& info = bank().getInfo();
    const bool isDue = bank().isDue();
    ui.text(
        "m_pTextGetNum", own,
        getFormatCount(CBankManager::getFinallyGoldNum(info.goldAmount, info.bankLevel, info.planIndex)));
    ui.show("m_pImgGet", isDue);
    ui.show(kProgress, !isDue);
    ui.text("m_pBtnOperaterTip", isDue ? "ui_bank_detail_info_tip2" : "ui_bank_detail_info_tip1");
    // A finished term has no time left to count, so fixed texts replace the countdown and the job
    // isn't shown.
    if (isDue) {
        ui.text("m_pTextProgressTime", "ui_bank_detail_info_progress_tip2");
        return ui.text("m_pTextLoadingBarTip", "ui_bank_detail_info_progress_tip4", tr("ui_bank_finish_tip"));
    }
    showJob(ui, kProgress, "m_pTextProgressTime", "ui_bank_time", bank().job());
    ui.text("m_pTextLoadingBarTip", "ui_bank_detail_info_progress_tip3");
}

void BankInfoDetailUI::fillRows()
{
    const auto& info = bank().getInfo();
    const bool isInvested = bank().isInvested(), isOther = isInvested && info.planIndex != data;
    const int level = isInvested ? info.bankLevel : CBankManager::getHighestLevel();
    const TradeInterest* interest = CBankManager::findPlan(level, data);
    // Another term's gold doesn't count here, so the sum is 0; for this term it is what was
    // invested, and before investing what the player has chosen.
    const int64_t amount = isOther ? 0 : isInvested ? info.goldAmount : m_amount.amount();
    Refill rows(m_rows);
    int row = 1;
    // The number picks the texts and row the stripe. Without a second rate, the numbers 1, 2, 4, 5
    // land in rows 1, 2, 3, 4.
    const auto add = [&](int number, int64_t value) { rows.add<BankInfoDetailCell>(number, value, row++); };
    add(1, CBankManager::daysOf(interest));
    if (interest && interest->firstRate > 0) add(2, interest->firstRate);
    if (interest && interest->secondRate > 0) add(3, interest->secondRate);
    add(4, amount);
    // Uses the same level as the rates above, so the sum at the end matches the rates that are
    // listed.
    add(5, CBankManager::getFinallyGoldNum(amount, level, data));
}

void BankInfoDetailUI::onBtnProcess()
{
    if (bank().isInvested()) {
        // Asked again on the tap, since the button may still stand there from an earlier state of
        // the bank.
        if (!bank().isDue()) return;
        ui.await<CMSG_INVEST_EARN_RETURN>("m_pBtnProcess");
        return bank().requestEarn();
    }
    if (m_amount.amount() > 0) {
        ui.await<CMSG_INVEST_RETURN>("m_pBtnProcess");
        // Copied into the callback, so that moving the slider afterwards doesn't change the sum
        // that is spent.
        const int gold = int(m_amount.amount());
        return spendGold(gold, [=, this] { bank().requestInvest(gold, data); });
    }
    // An amount of 0 has two answers: whoever owns at least one unit is told the minimum, whoever
    // owns less is led to buying gold.
    if (GetMainPlayer()->getResValue(kAttrGold) >= getUnit())
        return CSystemTip::showTid("ui_bank_detail_min_num_tip", getUnit());
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_nogold_txt", .stands = Stands::Leads, .buttonText = "mesbox_use_gold_check_btn"},
        [] { CMessageBoxMgr::singleton().buyGold(); });
}

void BankInfoDetailUI::onBtnGiveUp()
{
    // The condition is a function, not a value, so it can be asked anew while the question is
    // open: giving up makes sense only as long as the term runs and isn't due.
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "ui_bank_detail_info_give_up_tip",
            .stands = [] { return bank().isInvested() && !bank().isDue(); },
            .yesText = "mesbox_use_gold_check_btn",
            .noText = "buygold_btn_no"},
        [] { bank().requestCancel(); });
}
