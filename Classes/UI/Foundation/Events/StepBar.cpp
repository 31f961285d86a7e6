#include "UI/Foundation/Events/StepBar.h"

#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Logic/PlayerDisplay.h"

void ActivityLoadingBarBoxCell::show(const RewardStep& step, const std::string& closed)
{
    static constexpr Name<> kBox{"Image_6"};
    ui.text("Text_1", "activity_act_acttarget", FormateNumber(step.mark));
    ui.image("Image_6", step.state == RewardStep::Taken ? "icons/chest_open.png" : closed);
    ui.show("m_pNodeEffect", step.state == RewardStep::Ready);
    Node* box = ui.find(kBox);
    const bool isReady = step.state == RewardStep::Ready;
    if (!box || isReady == (box->getRunningActions() > 0)) return;
    box->stopAllActions();
    box->setRotation(0);
    if (!isReady) return;
    const auto turn = [](float degrees) { return act::rotateBy(0.08f, degrees); };
    box->runAction(
        act::repeatForever(act::sequence(turn(8), turn(-16), turn(16), turn(-8), act::delay(1.6f))));
}

void StepBar::show(
    const RewardSteps& steps, std::function<void(int step)> tapped, const std::vector<std::string>& closed)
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
        if (!box && (box = makeCell<ActivityLoadingBarBoxCell>())) holder->addChild(box);
        if (!box) return;
        i < closed.size() ? box->show(all[i], closed[i]) : box->show(all[i]);
        const auto isBefore = [&](const RewardStep& step) {
            return step.mark < all[i].mark || (step.mark == all[i].mark && &step < &all[i]);
        };
        const auto place = std::ranges::count_if(all, isBefore); // whatever the table's order
        const float way = float(place + 1) / float(all.size());
        box->setAnchorPoint({0.5f, 0.5f});
        box->setPosition({size.w * way, size.h / 2});
        box->ui.click("Image_6", [tapped, i] { tapped(int(i)); });
    }
}
