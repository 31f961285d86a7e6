#pragma once
#include "UI/March/TargetAttackUI.h"

// One of the player's items that summon a boss.
class ChoiceAnubisItemCell final : public IBaseUIComponent {
public:
    ChoiceAnubisItemCell() : IBaseUIComponent("ui/choice_anubis_buttoncell.csb") {}
    void show(const struct SAnubisItemMeta& item, int x, int y);
};

// Over an empty tile: with which item the player summons a boss there.
class ChoiceAnubisUI final : public IBaseUIComponent {
public:
    ChoiceAnubisUI() : IBaseUIComponent("ui/choice_anubis_item.csb") {}
    static void openAt(int x, int y); // one without items is told so

private:
    List m_items{ui, "m_pListView"};
};

// A boss that a league has summoned, before the rally against it.
class CrusadeAnubisUI final : public TargetAttackUI<CrusadeAnubisUI> {
public:
    CrusadeAnubisUI() : TargetAttackUI("ui/crusade_anubis.csb") {}
    void bindController() override;

private:
    bool showTarget(const MapObject& object) override;
    void attack(const MapObject& object) override;
};
