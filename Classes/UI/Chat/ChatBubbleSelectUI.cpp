#include "UI/Chat/ChatBubbleSelectUI.h"

#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/Lists/CellRows.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/Foundation/ScreenOpeners.h"

static CChatBubbleManager& bubbles()
{
    return CChatBubbleManager::singleton();
}
using Bubbles = CChatBubbleManager;
static constexpr size_t kInRow = 2;

static const Opener s_items([](ScreenOpeners&) {
    ItemAnswers::singleton().isBubbleUnlocked = [](int bubble) {
        return bubbles().isChatBubbleUnlock(bubble);
    };
});

static void showTimeLimit(Controls& ui, const char* label, int64_t endTime, std::function<void()> onEnd)
{
    const int64_t left = endTime - SSTimer::getServerTime();
    ui.show(label, left > 0);
    if (left > 0) ui.countdown(label, own, left, std::move(onEnd));
}

void ChatBubbleCell::show(int type, bool isSelected)
{
    static constexpr const char* kStates[] = {
        "chat_bubble_state_1", "", "chat_bubble_state_2", "chat_bubble_state_3"};
    setClickFunction([type](Widget&) {
        if (auto* screen = ChatBubbleSelectUI::_getDialog()) screen->select(type);
    });
    const auto* row = Bubbles::getType(type);
    if (!row) return;
    const auto status = bubbles().getBubbleStatusByBubbleType(type);
    ui.text("m_pTextTempBubbleName", own, tr(row->BubbleNameTid));
    ui.image("m_pImgTempBubbleType", row->Bubble);
    ui.show("m_pImgTempStatusBg", status.nStatus != Bubbles::kUsable);
    ui.show("m_pTextTempStatus", status.nStatus != Bubbles::kUsable);
    if (status.nStatus != Bubbles::kUsable) ui.text("m_pTextTempStatus", kStates[status.nStatus]);
    ui.gray("m_pImgTempBubbleType", status.nStatus == Bubbles::kLocked);
    showTimeLimit(ui, "m_pTextTempTimeLimit", status.tEndTime, [] {
        if (auto* screen = ChatBubbleSelectUI::_getDialog()) screen->updateUI();
    });
    ui.show("m_pImgTempSelect", isSelected);
    ui.show("m_pImgTempRedTip", bubbles().isBubbleTypeNeedShowRedTip(type));
}

void ChatBubbleSelectUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextCurBubble", "m_pTextBubbleList", "m_pBtnUse");
    ui.click("m_pBtnUse", [this] { use(); });
    ui.click("m_pPopMenuBg", [this] { onShowCondition(); });
    listen(bubbles().bubbleChanged, [this] { updateUI(); });
}

void ChatBubbleSelectUI::initData(const SBubble& bubble)
{
    const auto* type =
        Bubbles::getTypeOfBubble(bubble.id < 0 ? bubbles().getPlayerCurUsingBubbleID() : bubble.id);
    m_type = type ? type->Type : 0;
    m_types = bubbles().getSortedChatBubble();
    updateUI();
    scrollToSelected();
}

void ChatBubbleSelectUI::scrollToSelected()
{
    auto* list = ui.find(Name<ListView>("m_pListView"));
    if (!list) return;
    list->forceLayout();
    const auto place = std::ranges::find(m_types, m_type) - m_types.begin();
    const Widget* row = list->getItem(size_t(place) / kInRow);
    const float hidden = list->getInner().getContentSize().h - list->getContentSize().h;
    if (row && hidden > 1)
        list->scrollToPercentY(std::max(0.f, hidden - row->getPosition().y) * 100 / hidden, 0.5f);
}

void ChatBubbleSelectUI::select(int type)
{
    m_type = type;
    bubbles().readBubbleRedTip(type);
    updateUI();
}

void ChatBubbleSelectUI::updateUI()
{
    auto* list = ui.find(Name<ListView>("m_pListView"));
    auto* model = ui.find(Name<Widget>("m_pPanelBubbleContainer"));
    if (!list || !model) return;
    if (!Bubbles::getType(m_type) && !m_types.empty()) m_type = m_types[0];
    fillRows<ChatBubbleCell>(*list, *model, kInRow, m_types, [this](ChatBubbleCell& cell, int type) {
        cell.show(type, type == m_type);
    });
    updateSelectBubbleTop();
    updateSelectBubbleBottom();
}

void ChatBubbleSelectUI::updateSelectBubbleTop() // how it looks
{
    Node* panel = ui.find(Name<>("m_pPanelCurTalk"));
    if (!panel) return;
    panel->removeAllChildren();
    const ChatHistory line = bubbles().getSimulateUserChatData(Bubbles::getBubbleFirstID(m_type));
    m_sample = make<ChatCell_Global>();
    if (!m_sample->load(getpath(line))) return;
    m_sample->show(line);
    m_sample->setAnchorPoint({0.5, 0.5});
    m_sample->setPosition({panel->getContentSize().w / 2, panel->getContentSize().h / 2});
    panel->addChild(m_sample);
}

void ChatBubbleSelectUI::updateSelectBubbleBottom() // what can be done
{
    const auto* row = Bubbles::getType(m_type);
    if (!row) return;
    const auto status = bubbles().getBubbleStatusByBubbleType(m_type);
    ui.text("m_pTextBubbleName", own, tr(row->BubbleNameTid));
    ui.text("m_pTextUnlockCond", own, tr(row->Source));
    showTimeLimit(ui, "m_pTextTimeLimit", status.tEndTime, [this] { updateUI(); });
    ui.show("m_pBtnUse", status.nStatus == Bubbles::kUsable || status.nStatus == Bubbles::kInBag);
    ui.show("m_pPopMenuBg", status.nStatus == Bubbles::kInBag);
    ui.show("m_pTextUnlockCond", status.nStatus == Bubbles::kLocked);
    if (status.nStatus != Bubbles::kInBag) return;
    const auto usable = bubbles().getSubBubbleUsableVec(m_type);
    if (!std::ranges::count(usable, m_subBubble)) setMatchCondition(usable[0]);
}

void ChatBubbleSelectUI::setMatchCondition(int bubble)
{
    m_subBubble = bubble;
    ui.text("m_pTxtBonus", own, Bubbles::getLimitDayCount(bubble));
}

void ChatBubbleSelectUI::onShowCondition()
{
    Node* anchor = ui.find(Name<>("m_pPopMenuBg"));
    if (!anchor) return;
    std::vector<FilterRow> rows;
    for (const int bubble : bubbles().getSubBubbleUsableVec(m_type))
        rows.push_back({bubble, tr("chat_bubble_days", Bubbles::getLimitDayCount(bubble))});
    FilterUI::toggle(*anchor, rows, m_subBubble, [this](int bubble) { setMatchCondition(bubble); });
}

void ChatBubbleSelectUI::use()
{
    const auto status = bubbles().getBubbleStatusByBubbleType(m_type);
    if (status.nStatus == Bubbles::kUsable)
        bubbles().requestSetBubbleID(status.nBubbleID);
    else if (status.nStatus == Bubbles::kInBag)
        bubbles().requestUnlockBubbleAndUseBubble(m_subBubble);
}
