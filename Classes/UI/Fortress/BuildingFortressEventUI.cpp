#include "UI/Fortress/BuildingFortressEventUI.h"

#include "Config/Xml/Village.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "UI/Fortress/HoldCells.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/RewardItems.h"

namespace {
class ResultCell final : public BuildingFortressItemCell {
public:
    ResultCell() : BuildingFortressItemCell("ui/building_fortress_mgr_item_cell.csb") {}
};
} // namespace

void BuildingFortressEventUI::bindController()
{
    ui.localise("m_pTextNumLeft", "m_pTextNumRight", "m_pTextTips");
    ui.click("panel_touch_close", [this] { closeUI(); });
    ui.click("m_pBtnLeft", [this] { onAnswerBtnClick(1); });
    ui.click("m_pBtnRight", [this] { onAnswerBtnClick(2); });
    if (Node* place = ui.find(Name<>("node_spine")))
        place->addChild(makeFigure("people/townswoman_full_1.png", 420));
    listen(holds().eventAnswered, [this](const CMSG_CPART_BUILD_EVENT_RETURN& m, bool& isShown) {
        if (!m_answer.isRunning()) return; // that was another hold
        isShown = true;
        showAnswerResult(m);
    });
    listen(CGameLogic::singleton().userInfoComplete, [this] { closeUI(); }); // the answer may be lost
}

int BuildingFortressEventUI::getHappy() const
{
    const auto* hold = CBuildingDataManager::singleton().getBuilding(data.position);
    return hold ? hold->getCpartHappyState() : m_happyBefore;
}

void BuildingFortressEventUI::initData(const HoldQuestion&)
{
    m_answer.end();
    m_happyBefore = getHappy();
    ui.hide("panel_touch_close", "panel_result");
    ui.show("panel_btn");
    const auto* row = Village_event_2Xml::singleton().getCellByKey(data.event);
    if (!row) return closeUI();
    ui.text("m_pTextTip", row->village_event_2_question);
    ui.text("m_pTextLeft", own, tr(row->village_event_2_choice1));
    ui.text("m_pTextRight", own, tr(row->village_event_2_choice2));
}

void BuildingFortressEventUI::onAnswerBtnClick(int answer)
{
    const auto* row = Village_event_2Xml::singleton().getCellByKey(data.event);
    if (!row || !m_answer.begin()) return;
    m_isRight = answer == row->village_event_2_tof;
    holds().answerEvent(data.position, m_isRight);
}

void BuildingFortressEventUI::showAnswerResult(const CMSG_CPART_BUILD_EVENT_RETURN& result)
{
    m_answer.end();
    const int happy = getHappy();
    const bool isUp = happy >= m_happyBefore && (happy != 2 || m_happyBefore != 2);
    ui.text(
        "m_pTextResult", m_isRight ? "building_fortress_event_reward1" : "building_fortress_event_reward2");
    ui.show("panel_touch_close");
    ui.show("panel_result");
    ui.hide("panel_btn");
    ui.image("img_face_old", getHappyIcon(m_happyBefore));
    ui.image("img_face_new", getHappyIcon(happy));
    ui.show("img_state_up", isUp);
    ui.show("img_state_down", !isUp);
    needNoTip(toRewards(result.rewards));
    m_rewards.clear();
    for (const auto& [id, count] : result.rewards)
        m_rewards.add<ResultCell>(id, count);
}
