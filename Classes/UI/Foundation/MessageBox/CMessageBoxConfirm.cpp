#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Shop.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static constexpr Name<CheckBox> kNoRemind{"m_nNoRemindNextTimeCheckBox"};
static constexpr Name<Button> kConfirm{"m_pButtonConfirm"};
static constexpr Name<Layout> kTime{"m_pLayerTime"}, kItem{"m_pLayoutItemShow"}, kTaken{"m_pPanelResLine"};

void CMessageBoxConfirm::show(const ConfirmParam& param, BoxFunction answered)
{
    closeDirectly(); // whoever asked before hears that it was closed
    m_param = param;
    m_answered = std::move(answered);
    info.autoClosable = param.backKeyCloses;
    if (showUI()) closeWhenOver(ui, m_param.stands, [this] { closeDirectly(); });
}

void CMessageBoxConfirm::change(const ConfirmParam& param, BoxFunction answered)
{
    m_param = param;
    m_answered = std::move(answered);
    initControls();
}

void CMessageBoxConfirm::withdraw()
{
    m_answered = nullptr;
    closeDirectly();
}

void CMessageBoxConfirm::setCloseVisible(bool visible)
{
    ui.show("m_pBtnClose", visible);
    Button* button = ui.find(kConfirm);
    if (!button) return;
    const float middle = button->getParent()->getContentSize().w / 2;
    button->setPosition({visible ? m_buttonPlace.x : middle, m_buttonPlace.y});
}

void CMessageBoxConfirm::bindController()
{
    ui.localise("m_pBtnClose", "m_nNoRemindNextTimeTxt");
    ui.click(kConfirm, [this] { onClick(); });
    if (const Button* button = ui.find(kConfirm)) m_buttonPlace = button->getPosition();
}

void CMessageBoxConfirm::initControls()
{
    if (!m_param.outsideTapCloses) {
        if (ui.reader.FindWidget("touchclose")) ui.click("touchclose", {});
        if (!m_param.backKeyCloses) ui.click("m_pBtnClose", [] { CGameLogic::singleton().exitGame(); });
    }
    CheckBox* noRemind = ui.find(kNoRemind);
    if (noRemind) {
        noRemind->setSelected(false);
        noRemind->getParent()->setVisible(m_param.noRemindBox);
    }
    ui.show(kTime, m_param.secondsLeft && m_param.secondsLeft());
    ui.hide("m_pTextTimeInfo"); // the message stays above the time
    if (m_param.secondsLeft) showTime();
    showItem();
    showResources();
    showPrice();
    m_message.show(
        m_param.text, m_param.richText,
        m_message.stackBelow(
            {noRemind ? noRemind->getParent() : nullptr, ui.find(kTime), ui.find(kItem), ui.find(kTaken)}));
}

void CMessageBoxConfirm::showTime()
{
    const auto show = [this](float) {
        ui.text("m_pTextOne", "item_pop_lasttime", FormateDateTime(unsigned(m_param.secondsLeft())));
    };
    show(0);
    if (Node* root = ui.reader.FindRoot()) root->schedule("time", show);
}

// The price

bool CMessageBoxConfirm::isInBoundGold() const
{
    const ItemShopInfo* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(m_param.shopItem);
    return good && good->priceType == kAttrBoundGold;
}

void CMessageBoxConfirm::showPrice()
{
    const bool hasPrice = m_param.cost > 0;
    if (hasPrice || !m_param.icon.empty())
        ui.plain(kConfirm, ""); // the price stands there
    else if (m_param.buttonText)
        ui.text(kConfirm, m_param.buttonText.get());
    ui.show(kPriceIcon, hasPrice || !m_param.icon.empty());
    ui.show("m_pText_icon", hasPrice || (!m_param.icon.empty() && m_param.iconText));
    if (!hasPrice) {
        if (m_param.icon.empty()) return;
        ui.image(kPriceIcon, m_param.icon);
        ui.text("m_pText_icon", m_param.iconText.get());
        return centrePrice(ui);
    }
    const int attribute = isInBoundGold() ? kAttrBoundGold : kAttrGold;
    const int64_t missing = m_param.cost - GetMainPlayer()->getResValue(attribute);
    if (missing > 0 && !m_param.goldPrompt) return showMissing({attribute, missing});
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(attribute))
        ui.image(kPriceIcon, icon->Icon);
    writePrice(ui, m_param.cost, missing > 0);
}

// Who was offered gold has seen no question: he isn't taken at his word when gold comes meanwhile.
static BoxFunction buyingGold(BoxFunction answered)
{
    return [answered = std::move(answered)](eMessageBoxEvent event) {
        if (answered) answered(kBoxClosed);
        if (event != kBoxClosed) CMessageBoxMgr::singleton().buyGold();
    };
}

void CMessageBoxConfirm::showMissing(const Price& price) // in place of the question
{
    const bool isGold = price.attribute == kAttrGold;
    ui.hide(kPriceIcon, "m_pText_icon", kTime, kTaken);
    m_param.resources.clear();
    m_param.text = {isGold ? "msg_nogold_txt" : "msg_noDenarius_txt", getFormatPrice(price.missing)};
    m_param.richText = false;
    ui.text(kConfirm, "msg_nogold_btn");
    if (!isGold) m_answered = nullptr; // nothing sells it: the button just closes the box
    if (isGold && m_param.checkGold) m_answered = buyingGold(std::move(m_answered));
}

void CMessageBoxConfirm::showItem()
{
    const ItemShopInfo* good = m_param.itemCount > 0 && !(m_param.cost > 0 && isInBoundGold())
        ? CItemShopConfig::singleton().getItemShopCfgInfoByID(m_param.shopItem)
        : nullptr;
    const int item = good ? good->valueType : 0;
    ui.show(kItem, item);
    ItemCellUI* cell = item ? ItemCellUI::createItemCell(ui.find(kItem)) : nullptr;
    if (!cell) return;
    cell->setItemID(item);
    cell->setItemCount(m_param.itemCount);
}

void CMessageBoxConfirm::showResources()
{
    const Rewards taken = toRewards(std::vector<NumberValue>(), m_param.resources); // they look the same
    ui.show(kTaken, !taken.empty());
    showRewards(ui.find(Name<>("m_pCostPanel")), taken, {.centred = true});
}

bool CMessageBoxConfirm::lacksResource()
{
    for (const auto [resource, amount] : m_param.resources) {
        const int64_t missing = amount - GetMainPlayer()->getResValue(resource);
        if (missing <= 0) continue;
        closeDirectly();
        CMessageBoxMgr::singleton().buyResource(resource, missing);
        return true;
    }
    return false;
}

// The answer

void CMessageBoxConfirm::onClick()
{
    if (!isOpen()) return; // it still plays its closing effect
    if (isOver(m_param.stands, m_param.cost > 0 || !m_param.icon.empty())) return closeDirectly();
    if (lacksResource()) return;
    if (m_param.checkGold && GetMainPlayer()->getResValue(kAttrGold) < m_param.cost) {
        const bool asks = m_param.goldPrompt;
        const int64_t missing = m_param.cost - GetMainPlayer()->getResValue(kAttrGold);
        closeDirectly();
        if (!asks) return CMessageBoxMgr::singleton().buyGold();
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"msg_nogold_txt", getFormatPrice(missing)},
             .stands = Stands::Leads,
             .buttonText = "mesbox_use_gold_check_btn"},
            [] { CMessageBoxMgr::singleton().buyGold(); });
        return;
    }
    const CheckBox* box = m_param.noRemindBox ? ui.find(kNoRemind) : nullptr;
    const auto answered = std::exchange(m_answered, nullptr);
    const eMessageBoxEvent event = box && box->isSelected() ? kBoxConfirmedForGood : kBoxConfirmed;
    const int64_t cost = m_param.cost;
    const bool isBound = isInBoundGold();
    closeDirectly(); // first: the answer may ask the next question
    if (!answered) return;
    if (cost <= 0) return answered(event);
    spendGold(
        cost, [&] { answered(event); }, isBound);
}

void CMessageBoxConfirm::onClose()
{
    if (const auto answered = std::exchange(m_answered, nullptr)) answered(kBoxClosed);
}
