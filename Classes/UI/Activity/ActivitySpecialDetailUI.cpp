#include "UI/Activity/ActivitySpecialDetailUI.h"

#include "Config/Activity.h"
#include "Config/XmlFile.h"
#include "Logic/Activity/CActivityManager.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static Rewards itemsOf(const std::string& numbers) // "10001,10102"
{
    Rewards items;
    for (const int item : table::numbers(numbers, ','))
        if (item) items.push_back({RewardInfo::Item, item});
    return items;
}

void ActivitySpecialDetailUI::bindController()
{
    listen(CActivityManager::singleton().listChanged, [this] { initData(data); }); // it may come again
}

void ActivitySpecialDetailUI::initData(const unsigned& group)
{
    const auto* row = CSpecialEventConfig::singleton().getActivityCfgInfoByGroupID(group);
    if (!row) return closeUI();
    ui.text("m_pTextTitle", "activity_act_title", tr(row->text1));
    ui.image("Image_44", row->event_img);
    if (Text* text = ui.find(Name<Text>("m_pTextIntroduce")))
        showWrapped(*text, *TextConfigManager::singleton().getConfig(row->text3));
    ui.text("m_pTextTime", "event_clock_over");
    for (const auto& event : CActivityManager::singleton().getListed())
        if (event.isSpecial && event.id == group)
            showClock(ui, "m_pTextTime", event.round, [this] { initData(data); });
    const Rewards items = row->Type.empty() ? Rewards() : itemsOf(row->event_item_icon);
    showRewards(ui.find(Name<>("m_pPanelDescription")), items, {.side = 100, .perLine = 5, .centred = true});
}
