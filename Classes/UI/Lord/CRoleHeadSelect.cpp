#include "UI/Lord/CRoleHeadSelect.h"

#include "Base/Random.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Lord.h"
#include "Config/Text.h"
#include "Config/Xml/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"
#include "Net/Proven.h"
#include "Protocol/Account/AttributeMsg.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

#include <cmath>

void CRoleHead::show(int id)
{
    m_figure = id;
    showLord(ui.find(Name<>("m_pImgHerohead")), id, 280);
}

void CRoleHead::setDistance(float pages, float height)
{
    constexpr float kFigureHeight = 620; // as designed, with the floor below
    Node* content = ui.find(Name<>("m_pPanelContent"));
    if (!content) return;
    const float away = std::abs(pages);
    setLocalZOrder(int(-away * 100));
    content->setScale(std::abs(2 - away) * std::min(1.f, height / kFigureHeight));
    content->setOpacity(uint8_t(std::clamp(255 * (1 - 0.4f * away), 0.f, 255.f)));
}

enum { kDone, kIllicit, kLong, kTaken, kHasOne, kHasOneToo }; // the answers to a name

static const ClientItem* imageItem() // pays for another figure; null: gold does
{
    constexpr int kPainter = 1;
    return ItemManager::singleton().getItemByTypeAndFun(kItemFunction, kPainter);
}

void CRoleHeadSelect::handleCustomData(const LordImage& mode)
{
    info.autoClosable = mode == LordImage::Change;
    if (mode == LordImage::Create) info.topMargin = 0;
}

void CRoleHeadSelect::bindController()
{
    ui.localise("m_pTextLoard", "TextChange", "m_pTextNow");
    ui.click("m_pBtnChange", [this] { onChangeHead(); });
    ui.click("m_pButtonRandom", [this] { onButtonRandom(); });
    ui.click("m_pBtnLeft", [this] { turn(-1); });
    ui.click("m_pBtnRight", [this] { turn(1); });
    MessageSubject::singleton().registerListener<CMSG_CHANGE_NAME_RETURN>(
        this, [this](const CMSG_CHANGE_NAME_RETURN& m) { onNameAnswered(m.result); });
    listen(CGameLogic::singleton().userInfoComplete, [this] { // a lost connection took the answer
        if (!m_wish.empty() && m_name.name() == m_wish && m_wish == GetMainPlayer()->getName())
            onNameAnswered(kDone);
    });
    constexpr int kFinger = 8189; // shows how to swipe
    if (Node* hint = ui.find(Name<>("m_pNodeEffect"))) IEffect::createFromID(kFinger, hint, "right");
    if (PageView* view = pages()) {
        view->setTurnThreshold(view->getContentSize().w / 4);
        view->setPageFunction([this](PageView&) {
            ui.hide("m_pNodeEffect");
            updateInfo();
            updatePoints();
        });
        view->schedule(
            "look", [this](float) { updateCellSizeAndOrder(); }, 0);
    }
}

void CRoleHeadSelect::onClose()
{
    MessageSubject::singleton().unregisterListener(this);
}

void CRoleHeadSelect::initData(const LordImage&)
{
    m_name.open(CClientGlobalConfig::singleton().ChangeName.max);
    fillPages();
    follow(*this, [this] { updateInfo(); });
    updatePoints();
    updateCellSizeAndOrder();
}

void CRoleHeadSelect::fillPages()
{
    constexpr int kFigures = 1; // the group of portraits that have one
    PageView* view = pages();
    const auto* ids = CLordHeadConfig::singleton().getHeadIDVectorByType(kFigures);
    if (!view || !ids) return;
    view->removeAllPages();
    m_figures.clear();
    int worn = 0;
    for (const int id : *ids) {
        auto page = makeCell<CRoleHead>();
        if (!page) return;
        page->show(id);
        if (data == LordImage::Change && id == GetMainPlayer()->getValue(kAttrFigure))
            worn = int(m_figures.size());
        m_figures.push_back(id);
        view->addPage(page);
    }
    view->jumpToPage(worn);
}

int CRoleHeadSelect::figure()
{
    const PageView* view = pages();
    const auto page = size_t(view ? view->getCurrentPage() : 0);
    return page < m_figures.size() ? m_figures[page] : 0;
}

void CRoleHeadSelect::turn(int by)
{
    if (PageView* view = pages()) view->scrollToPage(view->getCurrentPage() + by);
}

void CRoleHeadSelect::updateInfo()
{
    const auto* row = CLordHeadConfig::singleton().getHeadInfo(figure());
    const bool isNew = data == LordImage::Create;
    const bool isWorn = !isNew && figure() == GetMainPlayer()->getValue(kAttrFigure);
    ui.allow("m_pBtnChange", !isWorn);
    ui.show("m_pTextNow", isWorn);
    ui.show("TextChange", !isWorn);
    ui.show("m_pTextGold", !isNew && !isWorn);
    if (imageItem())
        ui.text("m_pTextGold", own, 1);
    else
        showGold(ui, "m_pTextGold", CGlobalConfig::singleton().getHeadChangeCost());
    ui.show("Image_11qq", !isNew && !isWorn && !imageItem());
    ui.show("m_pImageIcon", !isNew && !isWorn && imageItem());
    if (row) ui.text("m_pTextLordInfo", own, tr(row->LordInfo));
}

// A light dot for each figure, a dark one for that in the middle.
void CRoleHeadSelect::updatePoints()
{
    Node* panel = ui.find(Name<>("m_pPanelPoints"));
    const PageView* view = pages();
    if (!panel || !view) return;
    panel->removeAllChildren();
    const float pitch = 36, count = float(m_figures.size());
    for (size_t i = 0; i < m_figures.size(); ++i) {
        const bool isShown = int(i) == view->getCurrentPage();
        auto point = make<ImageView>(isShown ? "theme/dot_on.png" : "theme/dot_off.png");
        point->setContentSize({24, 24});
        point->setPosition(
            {panel->getContentSize().w / 2 + (float(i) - (count - 1) / 2) * pitch,
             panel->getContentSize().h / 2});
        panel->addChild(point);
    }
}

void CRoleHeadSelect::updateCellSizeAndOrder()
{
    const PageView* view = pages();
    if (!view || view->getContentSize().w < 1) return;
    for (Widget* page : view->getPages())
        if (auto* head = dynamic_cast<CRoleHead*>(page))
            head->setDistance(page->getPosition().x / view->getContentSize().w, view->getContentSize().h);
}

// Choosing

void CRoleHeadSelect::onChangeHead()
{
    if (data == LordImage::Create && !m_isNamed) return changeRoleName();
    pay();
}

// What he chose at the beginning costs him something later: should it go with the line, it is asked for again.
static void wear(int figure, int item, uint64_t player, int triesLeft = 3)
{
    const auto isWorn = [=] { return GetMainPlayer()->getValue(kAttrFigure) == figure; };
    if (isWorn() || !GetMainPlayer()->isSelf(player) || triesLeft == 0) return;
    const auto again = [=] {
        constexpr int kLineIsBackMs = 3000;
        DelayCaller::callOnce([=] { wear(figure, item, player, triesLeft - 1); }, kLineIsBackMs);
    };
    if (!ItemManager::singleton().getItemCount(item)) return; // it has paid for the first one
    CUserManager::singleton().requestChangeHeadIcon(figure);
    CUserManager::singleton().requestChgHead(figure, item);
    whenProven(
        isWorn, [] {}, again);
}

void CRoleHeadSelect::pay()
{
    const int chosen = figure();
    const ClientItem* item = imageItem();
    if (!chosen) return;
    if (data ==
        LordImage::Create) { // the portrait goes with the figure; without the item he keeps the usual one
        if (item) wear(chosen, item->id, GetMainPlayer()->getQoxID());
        return closeUI();
    }
    const auto& global = CGlobalConfig::singleton();
    const bool isForGold = !item && global.getHeadChangeCostType() == kAttrGold;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = item ? "setting_select_icon_check_item" : "setting_select_icon_check_gold",
         .stands = whileOpen<CRoleHeadSelect>(),
         .buttonText = "setting_select_icon_btn",
         .cost = isForGold ? global.getHeadChangeCost() : 0,
         .checkGold = isForGold},
        [chosen, paysWith = item ? item->id : 0] { _getDialog()->request(chosen, paysWith); });
}

void CRoleHeadSelect::request(int chosen, int item)
{
    if (item && !ItemManager::singleton().getItemCount(item)) return pay(); // used up since he was asked
    const auto& global = CGlobalConfig::singleton();
    if (!item && GetMainPlayer()->getValue(global.getHeadChangeCostType()) < global.getHeadChangeCost())
        return global.getHeadChangeCostType() == kAttrGold ? CMessageBoxMgr::singleton().buyGold() : void();
    CUserManager::singleton().requestChgHead(chosen, item);
    closeUI();
}

// A new lord's name

void CRoleHeadSelect::changeRoleName()
{
    if (!m_name.fits(CClientGlobalConfig::singleton().ChangeName.min)) return;
    if (m_name.name() == GetMainPlayer()->getName()) return pay(); // a lost connection took the answer
    m_wish = m_name.name();
    const ClientItem* ribbon = ItemManager::singleton().findChangedNameItem();
    CUserManager::singleton().requestChangeName(
        m_name.name(), ribbon ? CUserManager::WithItem : CUserManager::WithGold, ribbon ? ribbon->id : 0);
}

void CRoleHeadSelect::onNameAnswered(int result)
{
    if (data != LordImage::Create || m_isNamed) return;
    switch (result) {
    case kDone:
    case kHasOne:
    case kHasOneToo: m_isNamed = true; return pay();
    case kIllicit: return CSystemTip::showTid("setting_name_msg_illicit");
    case kLong: return CSystemTip::showTid("setting_name_msg_long");
    case kTaken: return CSystemTip::showTid("setting_name_msg_repeat");
    }
}

// One part from each of the first three lists, by the digits of one random number that is never the last one again.
void CRoleHeadSelect::onButtonRandom()
{
    constexpr size_t kParts = 3;
    long random = m_lastRandom;
    while (random == m_lastRandom)
        random = randomBetweenInt(0, 100'000);
    m_lastRandom = random;
    std::string name;
    const auto& lists = Name_randomXml::singleton().getDataArr();
    for (size_t i = 0; i < std::min(kParts, lists.size()); ++i) {
        const auto& parts = lists[i]->getDataArr();
        if (parts.empty()) continue;
        if (!name.empty()) name += ' ';
        name += parts[size_t(random) % parts.size()]->name;
        random /= 10;
    }
    m_name.set(name);
}
