#include "UI/MainUI/IdleHint.h"

#include "Config/Client.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/UIManager.h"

static constexpr int kBeforeAll = -10000;

IdleHint::IdleHint(Controls& ui) : m_ui(ui), m_touches(make<TouchListener>())
{
    m_touches->began = [this](Touch&) {
        m_idleSec = 0;
        show(m_waitsForClick);
        return false; // the touch goes on to its target
    };
    EventDispatcher::singleton().add(Ref<Listener>(m_touches), kBeforeAll);
}

IdleHint::~IdleHint()
{
    EventDispatcher::singleton().remove(m_touches.get());
}

std::optional<int> IdleHint::secondsFor(int castleLevel)
{
    const auto& config = CClientGlobalConfig::singleton().mainui;
    if (castleLevel >= config.recommended_task_tip_lv) return std::nullopt;
    for (const auto& [level, seconds] : config.recommended_task_tip_time)
        if (castleLevel <= level) return seconds;
    return 0;
}

static bool isBusyElsewhere()
{
    const NewCityMapUI* city = NewCityMapUI::_getDialog();
    if (!city || !city->getMainCityUI() || city->getMainCityUI()->getSelectedBuilding() > 0) return true;
    return CTutorialManager::singleton().isInTutorial() || CTaskGuideManager::singleton().isInGuide();
}

void IdleHint::setWaitForClickPlotButton(bool waits)
{
    m_waitsForClick = waits;
    show(waits);
}

void IdleHint::update()
{
    if (m_waitsForClick) return;
    const auto wait = secondsFor(CBuildingDataManager::singleton().getHighestLvl(kCastle));
    const auto& plot = PlotTaskManager::singleton();
    if (!wait || isBusyElsewhere() || plot.isPlotCompleted() || plot.isChapterLock()) {
        m_idleSec = 0;
        return show(false);
    }
    for (const IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
        if (screen->isAutoClosable()) return; // he reads
    if (++m_idleSec >= *wait) show(true);
}

void IdleHint::show(bool on)
{
    if (on == std::exchange(m_isShown, on)) return;
    Node* holder = m_ui.find(Name<>{"m_pNodePlotEffect_do"});
    if (!holder) return;
    holder->removeAllChildren();
    if (on) m_ui.effect("m_pNodePlotEffect_do", kEffectFinger);
}
