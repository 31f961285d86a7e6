#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// Gifts for the levels of the castle.
class EventOperationsPageCastleUpgrade final : public IBaseUIComponent {
public:
    EventOperationsPageCastleUpgrade() : IBaseUIComponent("ui/event_operations_page_castleupgrade.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_gifts{ui, "m_pListViewCastalUpgrade"};
};

// A fund that is bought once and pays at those levels.
class EventOperationsPageCastleFund final : public IBaseUIComponent {
public:
    EventOperationsPageCastleFund() : IBaseUIComponent("ui/event_operations_page_castlefund.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_steps{ui, "m_pListView"};
};
