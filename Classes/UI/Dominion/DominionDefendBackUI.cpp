#include "UI/Dominion/DominionDefendBackUI.h"

#include "Engine/Widgets/CheckBox.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Hero/HeroHeadIcon.h"

void DominionDefendBackCell::show(const LeagueBattleArmy& army, int number)
{
    constexpr size_t kHeroes = 5;
    ui.text("m_pTextGrrison", own, number);
    for (size_t i = 0; i < kHeroes && i < army.armies.size(); ++i) {
        const auto& one = army.armies[i];
        HeroHeadIcon::create(
            ui.find(Name<>(numbered("m_pNodeHero%d", int(i)))), int(one.heroId),
            getHeroQualityLv(one.heroQuality), int(one.heroLevel), one.heroQuality);
    }
    if (auto* box = ui.find(Name<CheckBox>("m_pBtnSelect")))
        box->setSelectFunction([this](CheckBox&, bool on) {
            if (selected) selected(on);
        });
}

void DominionDefendBackUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextWithdraw");
    ui.click("m_pBtnWithdraw", [this] { onBtnBack(); });
    listen(leagues().left, [this] { closeUI(); });
}

void DominionDefendBackUI::initData(const std::pair<GarrisonKey, MapPlace>& place)
{
    m_selectedQueues.clear();
    m_armies.clear();
    ui.allow("m_pBtnWithdraw", false);
    const Garrison* garrison = GarrisonManager::singleton().get(place.first);
    for (int number = 1; garrison && number <= int(garrison->armies.size()); ++number) {
        const auto& army = garrison->armies[size_t(number) - 1];
        auto* cell = army.isOwn() ? m_armies.add<DominionDefendBackCell>(army, number) : nullptr;
        if (!cell) continue;
        cell->selected = [this, queue = army.queueId](bool on) {
            if (on)
                m_selectedQueues.insert(queue);
            else
                m_selectedQueues.erase(queue);
            ui.allow("m_pBtnWithdraw", !m_selectedQueues.empty());
        };
    }
}

void DominionDefendBackUI::onBtnBack()
{
    const Garrison* garrison = GarrisonManager::singleton().get(data.first);
    if (!garrison || m_selectedQueues.empty()) return;
    std::vector<int> queues;
    for (const auto& army : garrison->ownArmies())
        if (m_selectedQueues.contains(army.queueId)) queues.push_back(army.queueId);
    std::ranges::sort(queues);
    GarrisonManager::singleton().recall(queues);
    goToPlace(data.second); // closes this and the garrison's screen
    if (isOpen()) closeUI();
}
