#pragma once
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Mail/IBaseMailCell.h"

// Fights with the monsters of the map, told in full.
class CMailMonsterCell final : public IBaseMailCell {
public:
    void bindController() override;
    void show(CMailUI& mails, const SMailRow& row) override;

private:
    List m_gains{ui, "m_pListItem"};
};

// The same with a boss, who is not beaten at once.
class CMailMonsterBossCell final : public IBaseMailCell {
public:
    void bindController() override;
    void show(CMailUI& mails, const SMailRow& row) override;

private:
    List m_gains{ui, "m_pListItem"};
};
