#include "UI/Child/ChildMarriageProposeUI.h"

#include "Engine/Widgets/PageView.h"
#include "Logic/Bag/ItemManager.h"
#include "UI/Child/ChildMarriageParts.h"
#include "UI/Child/ChildMarriageRequestUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr Name<PageView> kPages{"m_pPageChildren"};

static bool isFromChat(const MarryRequestInfo& proposal)
{
    return !proposal.expiryTime;
}

static void showProposed(Controls& ui, const SBetrothed& child)
{
    if (child.looks()) ui.image("m_pImgChildIcon", child.looks()->AdultIcon);
    ui.text("m_pTxtChildName", own, child.name);
    ui.showLong("m_pTxtChildName");
    ui.text("m_pTxtChildLevel", own, child.title());
    if (TextHolder* title = ui.find(Name<TextHolder>("m_pTxtChildLevel")))
        setTxtWhiteBackgroundQuality(*title, child.officeLevel);
}

static void showLarge(Controls& ui, const SBetrothed& child)
{
    showProposed(ui, child);
    if (child.looks()) ui.image("m_pImgChildImage", child.looks()->AdultImage);
    ui.text("m_pTxtFatherName", own, child.parent);
    ui.showLong("m_pTxtFatherName");
}

// Who asks

void ChildMarriageProposeItemUI::bindController()
{
    ui.localise("m_pBtnAgree", "m_pBtnDisagree");
    ui.click("m_pBtnAgree", [this] { showUniqueDialog<ChildMarriageObjectInfoUI>(m_proposal); });
    ui.click(
        "m_pBtnDisagree", [this] { children().requestRefuseMarry(m_proposal.playerId, m_proposal.childId); });
}

void ChildMarriageProposeItemUI::show(const MarryRequestInfo& proposal)
{
    m_proposal = proposal;
    const SBetrothed child = proposedChild(proposal);
    showProposed(ui, child);
    ui.text("m_pTxtPlayerName", own, child.parent);
    ui.showLong("m_pTxtPlayerName");
}

void ChildMarriageProposeUI::bindController()
{
    ui.localise("m_pTxtTitle", "m_pTxtNull", "m_pBtnIgnore");
    ui.click("m_pBtnTips", [] { showUniqueDialog<CHelpUI>("posterity_adult_marriage_help"); });
    ui.click("m_pBtnIgnore", [] { children().requestRefuseAllMarry(); });
    listen(children().proposalsChanged, [this] { updateUI(); });
    listen(children().engaged, [this](uint64_t child) {
        const bool isLast = children().getMarryRequestList().empty();
        if (isLast && children().hasSaidYes(child)) closeUI(); // the nursery shows the couple
    });
}

void ChildMarriageProposeUI::initData(const NoData&)
{
    updateUI();
    askServer(*this, [this] {
        if (children().requestMarryList()) ui.await<CMSG_WIFE_CHILD_MARRY_LIST_RETURN>("m_pListView");
    });
}

void ChildMarriageProposeUI::updateUI()
{
    const auto& proposals = children().getMarryRequestList();
    m_proposals.fill<ChildMarriageProposeItemUI>(proposals);
    ui.showNone("m_pTxtNull", proposals.empty(), "m_pListView");
    ui.allow("m_pBtnIgnore", !proposals.empty());
}

// One of them

static bool isInFamily(uint64_t partner) // he has been accepted
{
    const auto couples = children().getChildCatalogueTabData(ChildDataManager::kCouples);
    return std::ranges::any_of(
        couples, [=](uint64_t id) { return children().getChild(id)->partnerChildId == partner; });
}

void ChildMarriageObjectInfoUI::bindController()
{
    listen(children().acceptFailed, [this] { closeUI(); });
    listen(children().childChanged, [this](uint64_t) {
        if (isInFamily(data.childId)) closeUI();
    });
    ui.localise("m_pTxtTitle", "m_pTxtCostLabel", "m_pTxtCheck");
    ui.click("m_pBtnCheck", [this] {
        if (children().findMatchMarryChildren(data.officeLevel, data.headId).empty())
            return CSystemTip::showTid("posterity_adult_marriage_no_tips");
        showUniqueDialog<ChildMarriageSelectMemberUI>(data);
    });
}

void ChildMarriageObjectInfoUI::initData(const MarryRequestInfo& proposal)
{
    showLarge(ui, proposedChild(proposal));
    follow(*this, [this] { updateItems(); });
}

void ChildMarriageObjectInfoUI::updateItems()
{
    const bool canPay = showMarriageCost(ui, data.officeLevel, data.headId);
    ui.allow(
        "m_pBtnCheck", canPay && !(isFromChat(data) && children().checkAppliedChatMarriage(data.childId)));
}

// For whom

void ChildMarriageSelectMemberItemUI::show(uint64_t id)
{
    const auto* child = children().getChild(id);
    if (!child) return;
    const SBetrothed who = ownChild(*child);
    showProposed(ui, who);
    if (who.looks()) ui.image("m_pImgChildIcon", who.looks()->AdultImage);
}

void ChildMarriageSelectMemberUI::bindController()
{
    ui.localise("m_pBtnAgree", "m_pTxtTitle");
    ui.click("m_pBtnPre", [this] { turn(-1); });
    ui.click("m_pBtnNext", [this] { turn(1); });
    ui.click("m_pBtnAgree", [this] { onClickAccept(); });
    if (PageView* pages = ui.find(kPages))
        pages->setPageFunction([this](PageView&) { updateSelectButtonVisible(); });
    listen(children().acceptFailed, [this] { closeUI(); });
    listen(children().childChanged, [this](uint64_t) {
        if (isInFamily(data.childId)) closeUI();
    });
    listen(children().engaged, [this](uint64_t) { // to somebody else, who has said yes meanwhile
        if (!isOpen()) return;
        initData(data);
        if (m_children.empty()) closeUI();
    });
}

void ChildMarriageSelectMemberUI::initData(const MarryRequestInfo& proposal)
{
    showLarge(ui, proposedChild(proposal));
    m_children = children().findMatchMarryChildren(proposal.officeLevel, proposal.headId);
    if (PageView* pages = ui.find(kPages)) {
        pages->removeAllPages();
        for (const uint64_t id : m_children)
            if (auto cell = makeCell<ChildMarriageSelectMemberItemUI>()) {
                cell->show(id);
                pages->addPage(cell);
            }
    }
    updateSelectButtonVisible();
}

void ChildMarriageSelectMemberUI::updateSelectButtonVisible()
{
    const PageView* pages = ui.find(kPages);
    const int page = pages ? pages->getCurrentPage() : 0;
    ui.show("m_pBtnPre", page > 0);
    ui.show("m_pBtnNext", page + 1 < int(m_children.size()));
}

void ChildMarriageSelectMemberUI::turn(int by)
{
    if (PageView* pages = ui.find(kPages)) pages->scrollToPage(pages->getCurrentPage() + by);
}

void ChildMarriageSelectMemberUI::onClickAccept()
{
    const PageView* pages = ui.find(kPages);
    const size_t page = pages ? size_t(pages->getCurrentPage()) : 0;
    if (page >= m_children.size() || !children().getChild(m_children[page])) return;
    showUniqueDialog<ChildRequestComfirmUI>(
        {m_children[page], true, [child = m_children[page], proposal = data] {
             children().requestAcceptMarry(child, proposal.playerId, proposal.childId, isFromChat(proposal));
         }});
}
