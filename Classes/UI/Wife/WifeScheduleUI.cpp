#include "UI/Wife/WifeScheduleUI.h"

#include "Config/Xml/Wife.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static constexpr int kTimes = 4, kPlaces = 5;

static std::string nameOfPlace(int place)
{
    return tr(numbered("wife_schedule_0%d", std::clamp(place, 1, kPlaces)));
}

static const Wife_scheduleXml::Cell* rowOf(int wife, int time)
{
    return Wife_scheduleXml::singleton().getCellByKey(wife, time);
}

void WifeScheduleUI::bindController()
{
    for (int time = 1; time <= kTimes; ++time) {
        const char* button = numbered("m_pBtnModify_%d", time);
        ui.localise(button);
        ui.click(button, [this, time] {
            showUniqueDialog<WifeScheduleModifyUI>({data, WifeDataManager::TimeOfDay(time)});
        });
    }
}

void WifeScheduleUI::initData(const int&)
{
    if (!data && !wives().getWives().empty()) data = wives().getWives().begin()->first; // by its name
    follow(*this, [this] { refresh(); }); // also the time of day
}

void WifeScheduleUI::refresh()
{
    if (const auto* row = WifeXml::singleton().getHeadByKey(data))
        ui.text("m_pTextTitle", own, tr(row->Name));
    const auto now = wives().getTimeOfDay();
    for (int time = 1; time <= kTimes; ++time) {
        const int today = wives().getSceneTypeByTime(time, data);
        if (const auto* row = rowOf(data, time)) ui.text(numbered("m_pTextTime_%d", time), row->Time_Name);
        ui.text(numbered("m_pTextPlace_%d", time), "family_today", nameOfPlace(today));
        ui.text(
            numbered("m_pTextNextPlace_%d", time), "wife_schedule_tomorrow",
            nameOfPlace(wives().getNextSceneTypeByTime(time, data)));
        ui.image(numbered("m_pImgPlace_%d", time), numbered("family/room_%d", today));
        ui.show(numbered("m_pImgSelect_%d", time), time == now);
    }
    ui.countdown("m_pTextTip", own, wives().getNextRefreshTime(), {});
}

// Tomorrow

void WifeScheduleModifyUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextItemcheck");
    for (int place = 1; place <= kPlaces; ++place) {
        ui.text(numbered("m_pTextSelect_%d", place - 1), "family_place", nameOfPlace(place));
        ui.image(numbered("m_pImgPlace_%d", place), numbered("family/room_%d", place));
        ui.click(numbered("m_pBtnSelect_%d", place - 1), [this, place] { setSelected(place); });
    }
    ui.click("m_pBtnItemcheck", [this] { confirm(); });
}

int WifeScheduleModifyUI::getCost() const
{
    const auto* row = rowOf(data.wife, data.time);
    return row ? row->Cost : 0;
}

void WifeScheduleModifyUI::initData(const SWifeTime& time)
{
    follow(*this, [this] { showGold(ui, "m_pTextMoney", getCost()); }); // the player may buy some meanwhile
    const auto* wife = WifeXml::singleton().getHeadByKey(time.wife);
    const auto* row = rowOf(time.wife, time.time);
    const char* purpose = numbered("wife_time_schedule_0%d", std::clamp(int(time.time), 1, kTimes));
    if (wife && row) ui.text("m_pTextScheduleDes", own, tr(wife->Name), tr(row->Time_Name), tr(purpose));
    setSelected(wives().getSceneTypeByTime(time.time, time.wife));
}

void WifeScheduleModifyUI::setSelected(int place)
{
    m_place = place;
    for (int i = 1; i <= kPlaces; ++i)
        ui.show(numbered("m_pImgSelect_%d", i), i == place);
    ui.allow(
        "m_pBtnItemcheck", place != wives().getNextSceneTypeByTime(data.time, data.wife)); // nothing to ask
}

void WifeScheduleModifyUI::confirm()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"wife_tip_modify_schedule", getCost()},
         .stands = unchanged([] { return wives().getScheduleEnd(); }), // its tomorrow may have begun
         .buttonText = "item_pop_btn_01",
         .cost = getCost(),
         .checkGold = true},
        [time = data, place = m_place] {
            wives().requestModifySchedule(time.wife, time.time, WifeDataManager::Place(place));
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}
