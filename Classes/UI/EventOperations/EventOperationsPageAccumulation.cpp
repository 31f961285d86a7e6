#include "UI/EventOperations/EventOperationsPageAccumulation.h"

#include "Base/Format.h"
#include "Config/Xml/Accumulation.h"
#include "Config/Xml/Recharge.h"
#include "Logic/Activity/Gifts/AccumulationManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static AccumulationManager& savings()
{
    return AccumulationManager::singleton();
}

static const char* unitOf(int type) // a text
{
    return type == AccumulationManager::Consumption ? "accumulation_gold" : "activity_points";
}

void EventOperationsPageAccumulation::bindController()
{
    ui.localise("m_pBtnRankText", "Text_Recharge");
    ui.text("m_pTextTitle", numbered("accumulation_%d", m_type));
    ui.click("m_pBtnRank", [this] { CAccumulationRankPage::open(m_type); });
    ui.click("m_pButtonRecharge", [] { ScreenClasses::openOrTell("CGiftPackNewUI"); });
    ui.click("m_pButtonRechargeDes", [] { EventOperationsPointsDesUI::open({}); });
    ui.show("m_pButtonRechargeDes", m_type != AccumulationManager::Consumption);
    follow(*this, [this] { refreshUI(); });
}

void EventOperationsPageAccumulation::refreshUI()
{
    const auto round = savings().getRound(m_type);
    showClock(ui, "m_pTextTime", round, {});
    ui.show("m_pButtonRecharge", round.isRunning());
    const auto boxes = savings().getBoxes(m_type);
    const char* worth = unitOf(m_type);
    ui.text("m_pTextScore", worth, getFormatCount(boxes.reached()));
    constexpr size_t kOnBar = 6; // the list below has them all
    m_steps.show(
        boxes.first(kOnBar), [reached = boxes.reached(), worth](const RewardStep& box, const BoxLook&) {
            ActivityMarkBoxPreviewUI::open({.step = box, .reached = reached, .unit = worth});
        });
    const auto caption = [worth](const RewardStep& box) -> FilledText {
        return {worth, getFormatCount(box.mark)};
    };
    fillSteps(m_boxes, boxes, caption, [this](int box) { savings().requestReward(m_type, box); });
}

// Places

void CAccumulationRankPage::bindController()
{
    ui.localise("Text_Title", "Text_RewardPostTip");
    listen(savings().rankCame, [this](const CMSG_ACCUMULATION_RANK_RETURN& m) {
        int last = 0; // place that is paid
        if (const auto* places = Fixed_accumulation_rankXml::singleton().getHeadByKey(data))
            for (const auto* row : places->getDataArr())
                last = std::max(last, row->End - 1);
        ui.text("m_pMyScoreText", unitOf(data), getFormatCount(m.myScore));
        ui.text(
            "m_pMyRankText",
            placeText({
                          .rank = m.myRank,
                          .score = m.myScore,
                          .lowest = m.rankThreshold,
                          .gap = m.scoreGap,
                          .lastPaid = last,
                      })
                .get());
    });
}

void CAccumulationRankPage::initData(const int& type)
{
    for (const char* label : {"m_pMyScoreText", "m_pMyRankText"})
        ui.plain(label, ""); // until they are told
    m_places.clear();
    if (const auto* places = Fixed_accumulation_rankXml::singleton().getHeadByKey(type))
        for (const auto* row : places->getDataArr())
            m_places.add<AcitiviRankMarkOrRankUI>(rankRow(row->Begin, row->End - 1, toRewards(row->Fix_ID)));
    askServer(*this, [this] {
        savings().requestRank(data);
        ui.await<CMSG_ACCUMULATION_RANK_RETURN>("m_pMyRankText");
    });
}

// Points

namespace {
class EventOperationsPointsDesCell final : public CellTemplate {
public:
    EventOperationsPointsDesCell() : CellTemplate("ui/event_operations_points_des_cell.csb") {}
    void setCellInfo(const Recharge_pointXml::Cell& row, const std::string& icon)
    {
        ui.show("Image_bg", row.ID % 2);
        const std::string price = CProductManager::singleton().getPriceText(row.Code);
        ui.plain("m_pTextGold", price.empty() ? tr("package_no_price") : price);
        ui.text("m_pTextAdd", "activity_points", getFormatCount(row.Point));
        if (!icon.empty()) ui.image("m_pImagePower", icon);
    }
    void show(const Recharge_pointXml::Cell* row, const std::string& icon) { setCellInfo(*row, icon); }
};
} // namespace

void EventOperationsPointsDesUI::initData(const std::string& icon)
{
    m_points.clear();
    for (const auto* row : Recharge_pointXml::singleton().getDataArr())
        m_points.add<EventOperationsPointsDesCell>(row, icon);
}

static const EventPage s_recharge(8, makePage<EventOperationsPageAccumulation, 1>),
    s_spending(9, makePage<EventOperationsPageAccumulation, 2>),
    s_newServer(13, makePage<EventOperationsPageAccumulation, 3>);
