#include "UI/Friends/RedEnvelopesUseUI.h"

#include "Engine/Text/Utf8.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/RedEnvelopesListUI.h"

static constexpr Name<TextField> kMessage{"m_pTextMessage"};
static constexpr size_t kMostBytes = 80;

RedEnvelopesUseUI::RedEnvelopesUseUI()
    : UniqueDialog({.layout = "ui/red_envelopes_use.csb", .level = 12}),
      m_gold(
          ui, {"m_pBtnLessGold", "m_pBtnAddGold", "m_pSliderGoldNum", "m_pTextFieldGoldNum"},
          [this](int64_t) { refreshGoldUI(); }),
      m_count(
          ui, {"m_pBtnLessGift", "m_pBtnAddGift", "m_pSliderGiftNum", "m_pTextFieldGiftNum"},
          [this](int64_t) { updateGold(); })
{
}

void RedEnvelopesUseUI::bindController()
{
    ui.localise(
        "m_pTextUse", "m_pTextTitle", "Text_message", "Text_Gold", "Text_Gift", "Text_League",
        "Text_Kingdom");
    if (TextField* field = ui.input(kMessage)) limitBytes(*field, kMostBytes, [this] { showLeft(); });
    ui.click("m_pPanelKingdom", [this] { switchToChannel(kKingdom); });
    ui.click("m_pPanelLeague", [this] { switchToChannel(kLeague); });
    ui.click("m_pButtonUse", [this] { send(); });
    listen(LeagueDataManager::singleton().left, [this] { switchToChannel(kKingdom); });
}

void RedEnvelopesUseUI::initControls()
{
    const SRedEnvelopeLimits limits = CRedEnvelopesManager::getLimits();
    if (TextField* field = ui.find(kMessage))
        field->setText(cutToBytes(tr("red_envelopes_message_default"), kMostBytes));
    m_count.setRange(limits.leastCount, limits.mostCount);
    m_gold.set(std::min(limits.leastShare * limits.leastCount, limits.mostGold));
    ui.text("m_pTextGiftMax", own, limits.mostCount);
    switchToChannel(LeagueDataManager::singleton().isSelfInLeague() ? kLeague : kKingdom);
    showLeft();
    follow(*this, [this] { updateGold(); });
}

SRedEnvelope RedEnvelopesUseUI::makeEnvelope()
{
    return {m_channel, int(m_count.amount()), m_gold.amount(), ui.typed(kMessage)};
}

void RedEnvelopesUseUI::updateGold()
{
    const SRedEnvelopeLimits limits = CRedEnvelopesManager::getLimits();
    const int64_t most = limits.mostGold, needed = m_count.amount() * limits.leastShare;
    m_gold.setRange(
        needed <= most ? needed : std::min<int64_t>(1, most), most); // unless all he has is too little
    ui.text("m_pTextGoldMax", own, getFormatCount(most));
    refreshGoldUI();
}

void RedEnvelopesUseUI::refreshGoldUI()
{
    const SRedEnvelope envelope = makeEnvelope();
    const bool isEnough =
        CRedEnvelopesManager::isEnough(envelope) && envelope.gold <= GetMainPlayer()->getValue(kAttrGold);
    showGold(ui, "m_pTextGoldNum", envelope.gold);
    if (!isEnough) ui.text("m_pTextGoldNum", costText("job_gold", getFormatCount(envelope.gold), true));
    ui.allow("m_pButtonUse", isEnough);
}

void RedEnvelopesUseUI::switchToChannel(int channel)
{
    if (channel == kLeague && !LeagueDataManager::singleton().isSelfInLeague())
        return CSystemTip::showTid("msg_red_envelopes_noleague");
    m_channel = channel;
    ui.show("m_pImgGlobalSel", channel == kKingdom);
    ui.show("m_pImgleaguelSel", channel == kLeague);
}

void RedEnvelopesUseUI::showLeft()
{
    ui.text(
        "m_pTextLimitation", own, lettersLeft(makeEnvelope().message, kMostBytes),
        lettersLeft("", kMostBytes));
}

void RedEnvelopesUseUI::send()
{
    const SRedEnvelope envelope = makeEnvelope();
    if (!CRedEnvelopesManager::isEnough(envelope)) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_item_red_envelopes_confirm",
         .stands = whileOpen<RedEnvelopesUseUI>(),
         .buttonText = "item_pop_btn_01",
         .cost = envelope.gold,
         .checkGold = true},
        [envelope] {
            auto* screen = _getDialog();
            if (!CRedEnvelopesManager::singleton().requestSendLuckyGift(envelope)) return;
            screen->closeUI();
            if (auto* list = RedEnvelopesListUI::_getDialog()) list->closeUI(); // what it was opened from
            if (auto* bag = CBagItemShopAllUI::_getDialog()) bag->closeUI();
            showUniqueDialog<ChatMainUI>(envelope.channel == kLeague ? eCC_League : eCC_World);
        });
}
