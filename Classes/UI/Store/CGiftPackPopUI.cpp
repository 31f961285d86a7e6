#include "UI/Store/CGiftPackPopUI.h"

#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

void CGiftPackPopUI::initData(const int& packType)
{
    static constexpr Name<> kContent{"m_pPanelContent"};
    Node* content = ui.find(kContent);
    if (!m_page && content && (m_page = makeCell<CGiftPackDetailPage>())) {
        content->addChild(m_page);
        listen(m_page->gone, [this] { closeUI(); });
    }
    if (m_page && !m_page->initData(packType)) closeUI(); // it is gone meanwhile
}

void offerPacks(const std::vector<int>& packTypes, const char* textId)
{
    const auto& packs = CGiftPackManager::singleton();
    const auto offered = std::ranges::find_if(packTypes, [&](int type) {
        return packs.getRound(type).isRunning() && packs.getFirstGiftPack(type);
    });
    if (offered == packTypes.end()) return showTip({.textId = textId});
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{.text = textId, .yesText = "luckywheel_goto_gift", .noText = "buygold_btn_no"},
        [type = *offered](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) showUniqueDialog<CGiftPackPopUI>(type);
        });
}
