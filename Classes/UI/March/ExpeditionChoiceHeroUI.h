#pragma once
#include "Logic/Hero/ClientHeroInfo.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Hero/HeroHeadIcon.h"

#include <array>

struct ExpeditionChoice {
    eQueueType type = kMarchQueue;
    int queue = -1; // one that does not exist yet: only heroes at home may join it
    std::vector<int> heroes;
    int maximum = int(HeroQueueDataManager::SC_MAX_HERO_COUNT);
    std::function<void(const std::vector<int>& heroes)> onOk;
};

// A hero who can be chosen, with what he brings and the teams that he is in.
class ExpeditionChoiceHeroItem final : public IBaseUIComponent {
public:
    struct Row {
        int hero = 0, queue = -1;
        eQueueType type = kMarchQueue;
        bool isChosen = false;
    };
    ExpeditionChoiceHeroItem() : IBaseUIComponent("ui/hero_gust_hero_item.csb") {}
    void show(const Row& row);

private:
    Ref<HeroHeadIcon> m_head;
};

// A place in the team: locked, free, or a hero with his soldiers and his first skill.
class HeroIconInfo final : public IBaseUIComponent {
public:
    HeroIconInfo() : IBaseUIComponent("ui/hero_gust_choice_slot.csb") {}
    void SetLock(bool locked);
    void SetHeroInfo(const ClientHeroInfo* hero); // null: free

private:
    Ref<HeroHeadIcon> m_head;
};

// Chooses the heroes of a team from one list of all. "OK" hands them to who asked.
class ExpeditionChoiceHeroUI final : public UniqueDialog<ExpeditionChoiceHeroUI, ExpeditionChoice> {
public:
    ExpeditionChoiceHeroUI()
        : UniqueDialog({.layout = "ui/hero_gust_choice_hero.csb", .level = 12, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const ExpeditionChoice& choice) override;
    void choose(int hero); // or no longer

private:
    void refresh();
    LongList<ExpeditionChoiceHeroItem, ExpeditionChoiceHeroItem::Row> m_list{ui, "m_pHeroItemList"};
    std::array<Ref<HeroIconInfo>, HeroQueueDataManager::SC_MAX_HERO_COUNT> m_slots;
};
