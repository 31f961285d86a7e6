#pragma once
#include "Logic/Chat/ChatFunction.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Bosses, invaders and the guards of holy places before an attack: who it is, how much life is left, what it may drop.
// They follow the object on the map and close when it is gone.
template <class Self>
class TargetAttackUI : public UniqueDialog<Self, int64_t> { // the object
public:
    explicit TargetAttackUI(const char* layout)
        : UniqueDialog<Self, int64_t>({.layout = layout, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int64_t& object) override;

protected:
    virtual bool showTarget(const struct MapObject& object) = 0; // false: its tables are missing
    virtual void attack(const MapObject& object) = 0;
    static void closeOpen() // when the troops are chosen
    {
        if (auto* screen = Self::_getDialog()) screen->closeUI();
    }
    void showLife(float percent, float least = 0.01f); // see `getLifeText`
    void showDrops(const std::vector<int>& items);
    void showEnd(int64_t endSec); // by the server's clock
    // Members of the league hear in the chat where it is. The name is a text id.
    void offerToShare(int level, ChatFunction kind, const std::string& name);

private:
    void refresh();
    List m_drops{this->ui, "m_pListView"};
};

class BossAttackUI final : public TargetAttackUI<BossAttackUI> {
public:
    BossAttackUI() : TargetAttackUI("ui/map_attack_boss.csb") {}

private:
    bool showTarget(const MapObject& object) override;
    void attack(const MapObject& object) override;
};

class AlienAttackUI final : public TargetAttackUI<AlienAttackUI> {
public:
    AlienAttackUI() : TargetAttackUI("ui/alien_attack.csb") {}
    void bindController() override;

private:
    bool showTarget(const MapObject& object) override;
    void attack(const MapObject& object) override;
};

// Invaders reward only some attacks: without one left he may buy one, or go on for nothing.
void askForAlienReward(std::function<void()> attack);

class HolyMonsterAttackUI final : public TargetAttackUI<HolyMonsterAttackUI> {
public:
    HolyMonsterAttackUI() : TargetAttackUI("ui/map_attack_holy_monster.csb") {}

private:
    bool showTarget(const MapObject& object) override;
    void showAttacks(); // how many are left, and when there is one more
    void attack(const MapObject& object) override;
    List m_lastBlow{ui, "m_pListViewEnd"}; // what it brings
};
