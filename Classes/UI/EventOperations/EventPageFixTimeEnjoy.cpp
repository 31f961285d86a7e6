#include "UI/EventOperations/EventPageFixTimeEnjoy.h"

#include "Logic/Activity/Gifts/FixTimeEnjoyManager.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/MainUI/HudButtons.h"

static constexpr int kMeals = 3; // that the layout has room for

static FixTimeEnjoyManager& meals()
{
    return FixTimeEnjoyManager::singleton();
}

static Rewards lunchOf(const FixTimeEnjoyManager::Meal& meal)
{
    Rewards rewards;
    for (const auto& [type, id, count] : meal.Reward)
        rewards.push_back({type == 1 ? RewardInfo::Attribute : RewardInfo::Item, id, count});
    return rewards;
}

void EventPageFixTimeEnjoy::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTip");
    if (Node* place = ui.find(Name<>("m_pNodeSpine")))
        place->addChild(makeFigure("people/cook_full.png", 170));
    ui.click("m_pBtnHelp", [] {
        CHelpUI::open(FilledText("sydh_jm_6", tr("sydh_jm_10"), tr("sydh_jm_11"), tr("sydh_jm_12")));
    });
    for (int meal = 1; meal <= kMeals; ++meal) {
        const char* button = numbered("m_pBtnEnjoy_%d", meal);
        ui.localise(button, numbered("m_pTextComplete_%d", meal), numbered("m_pTextOverTime_%d", meal));
        ui.click(button, [this, meal] {
            meals().requestFixTimeEnjoy(meal);
            showPot("open");
        });
        const auto* row = Collect_energyXml::singleton().getCellByKey(meal);
        ui.show(numbered("m_pPanel_%d", meal), row);
        if (!row) continue;
        ui.text(numbered("m_pTextTime_%d", meal), "event_meal_hours", row->FixedTimeMin, row->FixedTimeMax);
        showRewards(ui.find(Name<>(numbered("m_pPanelItem_%d", meal))), lunchOf(*row));
    }
    follow(*this, [this] { refreshUI(); });
}

void EventPageFixTimeEnjoy::refreshUI()
{
    for (int meal = 1; meal <= kMeals; ++meal)
        showMeal(meal);
    showPot(meals().getTipNum() ? "receive" : "autoplay");
}

void EventPageFixTimeEnjoy::showPot(const std::string& animation)
{
    constexpr int kPot = 15000;
    Node* place = ui.find(Name<>("m_pNodeEffect"));
    const bool isServed = animation == "open"; // until that ends
    if (!place || (!isServed && !place->getChildren().empty() && (m_pot == "open" || m_pot == animation)))
        return;
    m_pot = animation;
    place->removeAllChildren();
    const auto next = [this] { scheduleOnce("pot", [this](float) { refreshUI(); }); };
    IEffect* pot = isServed ? IEffect::createFromID(kPot, place, "open", next)
                            : IEffect::adorn(kPot, place, animation.c_str());
    if (pot && !isServed) pot->stir();
}

static bool isAnnounced(int meal)
{
    return meals().getRound(meal).phase == EventPhase::Announced;
}

void EventPageFixTimeEnjoy::showMeal(int meal)
{
    const auto round = meals().getRound(meal);
    const bool isTaken = meals().hasTakenFixTimeReward(meal);
    const bool isLate = !isTaken && round.phase == EventPhase::Over;
    const char *button = numbered("m_pBtnEnjoy_%d", meal), *clock = numbered("m_pTextEnjoy_%d", meal);
    ui.show(numbered("m_pImageComplete_%d", meal), isTaken);
    ui.show(numbered("m_pTextComplete_%d", meal), isTaken);
    ui.show(numbered("m_pTextOverTime_%d", meal), isLate);
    ui.show(button, !isTaken && round.isRunning());
    ui.gray(numbered("m_pPanelItem_%d", meal), isTaken || isLate);
    ui.show(clock, !isTaken && !isLate);
    if (isAnnounced(meal) && meal > 1 && isAnnounced(meal - 1)) // not the next one
        ui.text(clock, "sydh_jm_7");
    else
        showClock(ui, clock, round, {}, {.announced = "sydh_jm_5", .running = "sydh_jm_3"});
}

static const EventPage s_mealPage(FixTimeEnjoyManager::kPage, makePage<EventPageFixTimeEnjoy>);

static const HudButton s_mealButton(
    "m_pLayerBtn_Collect", [] { return meals().getTipNum() > 0; },
    [] { EventOperationsUI::open(FixTimeEnjoyManager::kPage); });
