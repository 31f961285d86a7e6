#include "UI/Foundation/Events/StepBar.h"

#include "Engine/Widgets/LoadingBar.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

void showRewardBox(Node* holder, RewardStep::State state, BoxLook look)
{
    enum { Closed, Due, Opening, Open };
    if (!holder) return;
    const bool isNew = holder->getChildren().empty();
    const std::string shown = isNew ? "" : holder->getChildren().front()->getName();
    const bool isOpened = state == RewardStep::Taken && (shown == "receiveTip" || shown == "openBox");
    setRewardBoxEff(
        holder, look.type,
        state == RewardStep::Locked      ? Closed
            : state == RewardStep::Ready ? Due
            : isOpened                   ? Opening
                                         : Open);
    if (look.light > 0 && isNew) IEffect::adorn(look.light, holder);
}

const char* dailyMark(RewardStep::State state)
{
    return state == RewardStep::Taken ? "task_daily_item_target_got"
        : state == RewardStep::Ready  ? "task_daily_item_target_reward"
                                      : "task_daily_item_target";
}

void ActivityLoadingBarBoxCell::show(const RewardStep& step, BoxLook look)
{
    static constexpr Name<> kBox{"m_pNodeEffect"};
    ui.text(
        "Text_1", look.isDaily ? dailyMark(step.state) : "activity_act_acttarget", FormateNumber(step.mark));
    showRewardBox(ui.find(kBox), step.state, look);
}

void StepBar::show(
    const RewardSteps& steps, std::function<void(const RewardStep&, const BoxLook&)> tapped,
    const std::vector<BoxLook>& looks)
{
    m_ui.percent(m_bar, steps.percent());
    Node* holder = m_ui.find(m_boxes);
    if (!holder) return;
    const auto& all = steps.all();
    if (holder->getChildren().size() != all.size()) holder->removeAllChildren();
    const Size size = holder->getContentSize();
    for (size_t i = 0; i < all.size(); ++i) {
        const auto& boxes = holder->getChildren();
        Ref<ActivityLoadingBarBoxCell> box(
            i < boxes.size() ? dynamic_cast<ActivityLoadingBarBoxCell*>(boxes[i].get()) : nullptr);
        const BoxLook look = i < looks.size() ? looks[i] : BoxLook();
        if (!box && (box = makeCell<ActivityLoadingBarBoxCell>(look.isDaily))) holder->addChild(box);
        if (!box) return;
        box->setName(numbered("m_pBox_%d", all[i].id));
        box->show(all[i], look);
        const float way = float(i + 1) / float(all.size());
        box->setAnchorPoint({0.5f, 0.5f});
        box->setPosition({size.w * way, size.h / 2});
        box->ui.click("Image_6", [tapped, step = all[i], look] { tapped(step, look); });
    }
}
