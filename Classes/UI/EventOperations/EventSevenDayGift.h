#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

class SevenDayGift;

// A pack that pays on seven days: its price until it is bought, and the days.
class EventSevenDayGift : public IBaseUIComponent {
public:
    EventSevenDayGift();
    void bindController() override;

protected:
    EventSevenDayGift(SevenDayGift& gift, const char* layout) : IBaseUIComponent(layout), m_gift(gift) {}

private:
    void refreshUI();
    SevenDayGift& m_gift;
    List m_days{ui, "m_pListView"};
};

class EventSevenDayGiftNew final : public EventSevenDayGift { // the edition that is sold for some days only
public:
    EventSevenDayGiftNew();
};
