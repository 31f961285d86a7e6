#include "UI/EventOperations/EventOperationsPageAccumulation.h"

#include "Base/Format.h"
#include "Logic/Activity/AccumulationManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/EventClock.h"

static AccumulationManager& manager()
{
    return AccumulationManager::singleton();
}

void EventOperationsPageAccumulation::bindController()
{
    ui.text("m_pTextTitle", numbered("accumulation_%d", m_type));
    listen(manager().changed, [this](int type) {
        if (type == m_type) refreshUI();
    });
    refreshUI();
}

void EventOperationsPageAccumulation::refreshUI()
{
    showClock(ui, "m_pTextTime", manager().getRound(m_type), [this] { refreshUI(); });
    const auto boxes = manager().getBoxes(m_type);
    ui.text("m_pTextScore", "activity_points", getFormatCount(boxes.reached()));
    m_boxes.clear();
    for (int number = 0; const auto& box : boxes.all())
        m_boxes.add<AcitiviRankMarkOrRankUI>(
            stepRow(box, {"activity_points", getFormatCount(box.mark)}, [this, number = ++number] {
                manager().requestReward(m_type, number);
            }));
}

template <int type>
static Ref<IBaseUIComponent> makePage()
{
    return makeCell<EventOperationsPageAccumulation>(type);
}
static const EventPage s_recharge(8, makePage<1>), s_spending(9, makePage<2>), s_newServer(13, makePage<3>);
