#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

#include "Base/SSTimer.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoiceEx.h"
#include "UI/Foundation/MessageBox/SimpleMessageBox.h"
#include "UI/Foundation/Rewards/RewardInfo.h"
#include "UI/Foundation/Tips/CSystemTip.h"

// Boxes that are closed are used again: one of them may still run its own handler.
template <class Box>
Box& CMessageBoxMgr::another(std::vector<std::unique_ptr<Box>>& boxes)
{
    for (const auto& box : boxes)
        if (!box->isOpen()) return *box;
    return *boxes.emplace_back(std::make_unique<Box>());
}

static void closeShared(CMessageBoxConfirm& confirm, CMessageBoxItem& item)
{
    confirm.closeDirectly();
    item.closeUI();
}

BoxFunction CMessageBoxMgr::ifConfirmed(std::function<void()> then)
{
    return [then = std::move(then)](eMessageBoxEvent event) {
        if (event == kBoxConfirmed) then();
    };
}

CMessageBoxConfirm* CMessageBoxMgr::showConfirm(const ConfirmParam& param, BoxFunction answered, Boxes boxes)
{
    if (boxes == Boxes::Shared) closeShared(m_confirm, m_item);
    CMessageBoxConfirm& box = boxes == Boxes::Shared ? m_confirm : another(m_confirms);
    box.show(param, std::move(answered));
    return &box;
}

CMessageBoxConfirm* CMessageBoxMgr::showTip(const FilledText& text, Boxes boxes)
{
    auto* box = showConfirm(
        {.text = text, .stands = Stands::IsRead, .buttonText = "item_pop_btn_01"}, BoxFunction(), boxes);
    box->setCloseVisible(false);
    return box;
}

void CMessageBoxMgr::showItem(const ItemParam& param, ItemBoxFunction answered, Boxes boxes)
{
    if (boxes == Boxes::Shared) closeShared(m_confirm, m_item);
    (boxes == Boxes::Shared ? m_item : another(m_items)).show(param, std::move(answered));
}

void CMessageBoxMgr::closeAll()
{
    closeShared(m_confirm, m_item);
    for (size_t i = 0; i < m_confirms.size(); ++i) // who hears of it may ask the next question
        m_confirms[i]->closeDirectly();
    for (size_t i = 0; i < m_items.size(); ++i)
        m_items[i]->closeDirectly();
    const auto close = [](IUniqueDialog* box) {
        if (box) box->closeDirectly();
    };
    close(CMessageBoxChoice::_getDialog());
    close(CMessageBoxChoiceEx::_getDialog());
    close(SimpleMessageBox::_getDialog());
}

static void showOnceAnswered(const std::function<void(CMessageBoxChoice&)>& fill)
{
    static constexpr int kDelayMs = 300; // until then, the box that asks is closed
    const auto show = [fill] {
        if (auto* box = showUniqueDialog<CMessageBoxChoice>()) fill(*box);
    };
    if (CMessageBoxChoice::_getDialog())
        DelayCaller::callOnce(show, kDelayMs);
    else
        show();
}

void CMessageBoxMgr::showTwoButtons(const TwoButtonParam& param, BoxFunction answered)
{
    showOnceAnswered([=](CMessageBoxChoice& box) { box.setParam(param, answered); });
}

void CMessageBoxMgr::showConfirmWithFunMsgBoxRet(
    const TwoButtonParam& param, std::function<bool(eMessageBoxEvent)> answered)
{
    showOnceAnswered([=](CMessageBoxChoice& box) { box.setDecidingParam(param, answered); });
}

void CMessageBoxMgr::showChoice(const ChoiceButonParam& param, std::function<void(int)> answered)
{
    if (auto* box = showUniqueDialog<CMessageBoxChoiceEx>()) box->setParam(param, std::move(answered));
}

void CMessageBoxMgr::showSimpleConfirm(const SimpleButtonParam& param, BoxFunction answered)
{
    if (auto* box = showUniqueDialog<SimpleMessageBox>()) box->setParam(param, std::move(answered));
}

// When something is missing

void CMessageBoxMgr::buyGold()
{
    ScreenClasses::openOrTell("CGiftPackNewUI");
}

void CMessageBoxMgr::buyResource(int attribute, int64_t missing)
{
    if (attribute != kAttrGold && !isResourceAttribute(attribute)) { // no shop sells it
        const std::string name = lookOf({RewardInfo::Attribute, attribute}).name;
        return CSystemTip::showTid("goods_too_dear", getFormatCount(missing), name);
    }
    if (attribute != kAttrGold) {
        if (ItemAnswers::singleton().isAttributeLocked(attribute)) return;
        ScreenClasses::openOrTell(
            "CBuyResourceUI", SMissingResource{attribute, std::max<int64_t>(0, missing)});
        return;
    }
    if (missing == 0) return;
    showConfirm(
        {.text = {"msg_nogold_txt", getFormatPrice(missing)},
         .stands = Stands::Leads,
         .buttonText = "msg_nogold_btn"},
        [this] { buyGold(); });
}
