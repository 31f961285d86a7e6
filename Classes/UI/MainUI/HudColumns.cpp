#include "UI/MainUI/HudColumns.h"

#include "Engine/Scene/Actions.h"

static constexpr Name<> kRightList{"m_pPanelBtnRight_top"}, kEvents{"m_pPanelScrollBtns"},
    kGifts{"m_pPanelGiftPack"}, kStages{"m_pPanelPve"}, kLeftColumn{"m_pPanelBtnLeft"},
    kCalendar{"m_pLayerBtn_Activity"}, kSeason{"m_pContest"};

void HudColumns::bind()
{
    const std::pair<Name<>, Vec2*> places[] = {
        {kStages, &m_stagesAt}, {kRightList, &m_listAt},  {kEvents, &m_eventsAt},
        {kSeason, &m_seasonAt}, {kLeftColumn, &m_leftAt},
    };
    for (const auto& [name, place] : places)
        if (const Node* node = m_ui.find(name)) *place = node->getPosition();
    m_ui.click("m_pScrollBtns", [this] { slideEvents(); });
}

void HudColumns::closeUp(bool isInCity)
{
    constexpr float kButton = 112;
    const Node* gifts = m_ui.find(kGifts);
    const float noGifts = gifts && !gifts->isVisible() ? kButton : 0;
    const float noStages = isInCity ? 0 : kButton;
    if (Node* stages = m_ui.find(kStages)) stages->setPosition(m_stagesAt + Vec2{0, noGifts});
    if (Node* list = m_ui.find(kRightList)) list->setPosition(m_listAt + Vec2{0, noGifts + noStages});
    const Node* calendar = m_ui.find(kCalendar);
    const bool hasCalendar = calendar && calendar->isVisible();
    Node* season = m_ui.find(kSeason);
    if (season) season->setPosition(m_seasonAt + Vec2{0, hasCalendar ? 0 : kButton});
    m_ui.show(kRightList, hasCalendar || (season && season->isVisible()));
    constexpr float kNextTask = 72; // it leaves its place, too; on a tablet the castle's name needs that
    if (Node* column = m_ui.find(kLeftColumn))
        column->setPosition(m_leftAt - Vec2{0, isInCity ? 0 : kNextTask});
}

void HudColumns::hideLeft(bool hides)
{
    m_ui.show(kLeftColumn, !hides);
}

void HudColumns::slideEvents()
{
    Node* events = m_ui.find(kEvents);
    if (!events) return;
    m_areEventsOut = !m_areEventsOut;
    m_ui.show("m_pImgScrollBtnsUp", m_areEventsOut);
    m_ui.show("m_pImgScrollBtnsDown", !m_areEventsOut);
    events->stopAllActions();
    const Vec2 place = m_eventsAt + Vec2{0, m_areEventsOut ? 0 : events->getContentSize().h};
    events->runAction(act::easeIn(act::moveTo(0.3f, place), m_areEventsOut ? 0.6f : 0.1f));
}
