#include "UI/EventOperations/LuckyWheelExtraReward.h"

#include "Logic/Activity/Games/LuckyWheelManager.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"

void LuckyWheelExtraReward::bindController()
{
    ui.localise("m_pTextTitle");
    auto& wheels = LuckyWheelManager::singleton();
    listen(wheels.changed, [this](int wheel) {
        if (wheel == data) initData(wheel);
    });
}

void LuckyWheelExtraReward::initData(const int& wheel)
{
    m_boxes.clear();
    const auto boxes = LuckyWheelManager::singleton().getBoxes(wheel);
    const auto ready = std::ranges::find(boxes.all(), RewardStep::Ready, &RewardStep::state);
    for (const auto& box : boxes.all())
        m_boxes.add<AcitiviRankMarkOrRankUI>(
            stepRow(box, {"wheel_spins", boxes.reached(), box.mark}, [wheel, stage = box.id] {
                LuckyWheelManager::singleton().requestLuckyWheelBoxOpen(wheel, stage);
            }));
    constexpr int kSeenFromTheTop = 3;
    const auto before = ready == boxes.all().end() ? 0 : ready - boxes.all().begin();
    if (before > kSeenFromTheTop) m_boxes.scrollBy(float(before));
}
