#pragma once
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Mail/IBaseMailCell.h"

// Cannons that shot at the player's marches: whose they are, and who was hit.
class CMailCannonCell final : public IBaseMailCell {
public:
    void bindController() override;
    void show(CMailUI& mails, const SMailRow& row) override;

private:
    List m_rows{ui, "m_pCannonListView"};
};
