#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"

#include "Base/Format.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void ActivityMarkBoxPreviewUI::bindController()
{
    ui.localise("m_pTextTitle", "Text_Get");
    ui.click("m_pBtnGet", [this] {
        const auto take = data.take; // closing ends the data
        closeUI();
        if (take) take();
    });
}

void ActivityMarkBoxPreviewUI::initData(const SMarkBox& box)
{
    static constexpr Name<> kItems{"m_pPanelItem"}, kBox{"m_pNodeEffect"};
    const bool isReady = box.step.state == RewardStep::Ready;
    enum { Closed, Due, Open = 3 };
    setRewardBoxEff(
        ui.find(kBox), box.look,
        isReady                                    ? Due
            : box.step.state == RewardStep::Locked ? Closed
                                                   : Open);
    if (box.name) ui.text("m_pTextTitle", box.name.get());
    const std::string text = box.step.state == RewardStep::Taken ? "event_box_taken"
        : isReady && !box.whyNot.empty()                         ? box.whyNot
        : isReady                                                ? "event_box_ready"
                                                                 : "event_box_missing";
    ui.text(
        "m_pTextProgress", text, tr(box.unit, getFormatCount(box.step.mark - box.reached)),
        getFormatCount(box.reached), getFormatCount(box.step.mark));
    if (box.step.state == RewardStep::Taken && box.step.isMailed)
        ui.text("m_pTextProgress", "event_box_mailed", tr(box.unit, getFormatCount(box.step.mark)));
    ui.show("m_pBtnGet", isReady && box.take);
    showRewards(
        ui.find(kItems), toRewards(box.step.rewards, box.resources),
        {.side = 110, .perLine = 4, .centred = true});
}
