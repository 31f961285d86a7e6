#pragma once
#include "Logic/Hero/HeroQueueDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/March/HeroExpeditionUI.h"

// Chooses the heroes who defend the wall, or those of a saved team for it: as many as the wall has room for.
class WallQueueEditPage final : public IBaseUIComponent {
public:
    WallQueueEditPage() : IBaseUIComponent("ui/garrison_walls_queue.csb") {}
    void bindController() override;
    void edit(int queue);                   // 0: who defends the wall now; else a team
    void onUsePresetTeamClicked(int queue); // takes its heroes over; they are saved where `edit` said

private:
    void onSlotClicked(size_t slot);
    void onHeroClicked(int hero);
    void onLockPanelClicked() const; // tells what opens the next place
    void refresh();
    void showSlots();
    void onButtonSave();
    std::array<HeroHeadIcon*, HeroQueueDataManager::kMostDefenders> m_slots{};
    HeroesByArmy m_all{ui};
    std::vector<int32_t> m_heroes;
    DelayCallerPtr m_bonusEnds;
    int m_queue = 0;
};

// Who defends the wall. The saved teams are a tap away.
class WallUI final : public UniqueDialog<WallUI> {
public:
    WallUI() : UniqueDialog({.layout = "ui/garrison_walls.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void onPresetQueueInfoChanged();
    void onUsePresetTeamClicked(int team);
    Ref<WallQueueEditPage> m_page;
    int m_team = 0; // whose heroes were taken over last
};

// The saved teams for the wall. It opens with one of them, from 1.
class WallQueueUI final : public UniqueDialog<WallQueueUI, int> {
public:
    WallQueueUI()
        : UniqueDialog({.layout = "ui/garrison_walls_prepare.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override;
    void initData(const int& team) override;

private:
    Ref<WallQueueEditPage> m_page;
};
