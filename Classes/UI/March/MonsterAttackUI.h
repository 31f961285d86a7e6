#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Something that a monster may drop.
class MonsterAttackCell final : public IBaseUIComponent {
public:
    MonsterAttackCell() : IBaseUIComponent("ui/map_attack_1.csb") {}
    void show(int item);
};

// The price of an attack in vigour, red when there is too little; the button then leads to the shop.
void showVigourPrice(Controls& ui, Name<TextHolder> text, int cost);
bool hasVigour(int cost); // else the player may buy some
void soundHorn(Controls& ui, Name<Widget> button); // when it is pressed

// A monster of the map before the attack: who it is, how strong, what it may drop. The troops are chosen afterwards.
class MonsterAttackUI final : public UniqueDialog<MonsterAttackUI, int64_t> { // the object
public:
    MonsterAttackUI() : UniqueDialog({.layout = "ui/map_attack.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& object) override;

private:
    const struct SMonsterConfigInfo* row() const; // null: it is gone
    int nextLevel() const;                        // the highest one that he may attack
    void updateEnergy();
    void attack(int times);
    void searchWeaker();
    List m_drops{ui, "m_pListView"};
};
