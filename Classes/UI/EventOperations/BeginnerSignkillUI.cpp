#include "UI/EventOperations/BeginnerSignkillUI.h"

#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/KingdomMapView.h"

class BeginnerSignkillCell final : public CellTemplate {
public:
    BeginnerSignkillCell() : CellTemplate("ui/sign_beginner_kill_cell.csb") {}
    void show(NumberValue item)
    {
        showRewards(ui.find(Name<>("m_pNode")), {{RewardInfo::Item, item.id, item.value}});
    }
};

void BeginnerSignkillUI::bindController()
{
    ui.localise("m_pTextTitle1", "m_pTextTitle2", "m_pTextInfo", "m_pTextClaim");
    showGifts();
    ui.click("m_pButtonClaim", [this] { onBtnClaim(); });
    listen(LogicBeginnerSignkill::singleton().changed, [this] {
        if (!LogicBeginnerSignkill::singleton().isCanReward()) closeUI();
    });
}

void BeginnerSignkillUI::showGifts()
{
    constexpr size_t kAcross = 4;
    m_gifts.fill<BeginnerSignkillCell>(LogicBeginnerSignkill::singleton().getRewards());
    ListView* list = m_gifts.view();
    if (!list || !m_gifts.size() || m_gifts.size() > kAcross) return;
    const auto count = float(m_gifts.size()); // few of them stand in the middle
    const float width = count * list->getItems()[0]->getContentSize().w + (count - 1) * list->getItemMargin();
    list->setContentSize({width, list->getContentSize().h});
    const float left = (list->getParent()->getContentSize().w - width) / 2;
    list->setPosition({left + width * list->getAnchorPoint().x, list->getPosition().y});
}

void BeginnerSignkillUI::onBtnClaim()
{
    auto& hunt = LogicBeginnerSignkill::singleton();
    if (!hunt.isCanReward()) return closeUI();
    hunt.requestReceiveSignActivity();
}

static const HudButton s_firstWeekButton(
    "m_pSlaughter",
    [] { return LogicBeginnerSignkill::singleton().isCanReward() && !KingdomMapView::singleton().isOpen(); },
    [] { BeginnerSignkillUI::open({}); });
