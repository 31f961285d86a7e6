#include "UI/Store/CGiftPackPopUI.h"

#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Store/CGiftPackUIPage.h"

void CGiftPackPopUI::bindController()
{
    listen(CProductManager::singleton().storeEvent, [this](int event) {
        if (event == 0) closeUI(); // the store wants the screen
    });
    listen(packs().changed, [this] {
        const auto* gift = packs().getSmallGiftConfig(data.pack, m_gift);
        if (gift && packs().isSmallGiftInBuying(*gift)) closeUI(); // another one may follow it
    });
}

void CGiftPackPopUI::onClose()
{
    CPopWindowManager::singleton().onCloseWindow(); // it may have greeted the player
}

void CGiftPackPopUI::initData(const SPackOffer& offer)
{
    static constexpr Name<> kContent{"m_pPanelContent"};
    Node* content = ui.find(kContent);
    if (m_page) m_page->removeFromParent(), m_page = {}; // another pack may look otherwise
    const auto* first = packs().getFirstGiftPack(offer.pack);
    m_gift = offer.smallGift ? offer.smallGift : first ? first->smallGiftId : 0;
    if (content && (m_page = makeCell<CGiftPackDetailPage>(offer.look))) {
        content->addChild(m_page);
        if (offer.isBought || offer.look == PackLook::Card)
            m_page->keepBought(); // the effects of a card stand only here
        listen(m_page->gone, [this] { closeUI(); });
        static constexpr Name<> kClose{"m_pBtnClose"};
        constexpr float kBelowTop = 46; // pages have several heights
        if (Node* close = ui.find(kClose))
            close->setPosition({close->getPosition().x, m_page->getContentSize().h - kBelowTop});
    }
    if (m_page && !m_page->initData(offer.pack, offer.smallGift)) {
        CSystemTip::showTid(packs().isInBuying(offer.pack) ? "package_in_buying" : "pack_not_sold");
        return closeUI();
    }
    CGiftPackManager::singleton().readPackage(offer.pack);
}

void offerPacks(const std::vector<int>& packTypes, const char* textId, const std::string& lacking)
{
    const auto& packs = CGiftPackManager::singleton();
    std::vector<int> sold;
    std::ranges::copy_if(packTypes, std::back_inserter(sold), [&](int type) {
        return packs.getRound(type).isRunning() && packs.getFirstGiftPack(type);
    });
    if (sold.empty()) return showTip({.textId = textId, .values = {lacking}});
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = {textId, lacking},
            .stands = Stands::Leads,
            .yesText = "luckywheel_goto_gift",
            .noText = "buygold_btn_no"},
        [sold] { CGiftPackPopPageViewUI::open({.packIds = sold}); });
}

static const Opener s_packs([](ScreenOpeners& open) {
    open.listen(packs().freePackCame, [](const GiftPackConfig& gift) { tellReward(rewardsOf(gift)); });
});
