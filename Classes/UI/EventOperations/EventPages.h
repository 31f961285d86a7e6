#pragma once
#include "Engine/Core/Single.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The pages that the event hub and the gift shop show, by their number. A page registers itself beside its code:
//   static const EventPage s_wheel(33, makePage<EventOperationsLuckyWheel, 1>);
class EventPages final : public Single<EventPages> {
public:
    using Make = std::function<Ref<IBaseUIComponent>()>;
    static std::map<int, Make>& all(); // complete before the game starts
};
struct EventPage {
    EventPage(int number, EventPages::Make make) { EventPages::all()[number] = std::move(make); }
};
template <class Page, int... values> // what its constructor takes
Ref<IBaseUIComponent> makePage()
{
    return makeCell<Page>(values...);
}

// Those of a screen, in its "m_pPanelContent". One is shown, each is made when it is first chosen.
class ChosenPage {
public:
    explicit ChosenPage(Controls& ui) : m_ui(ui) {}
    bool choose(int number);                // false: there is no such page
    int number() const { return m_number; } // 0: none yet
    IBaseUIComponent* get() const;

private:
    Controls& m_ui;
    std::map<int, Ref<IBaseUIComponent>> m_pages;
    int m_number = 0;
};

// A page that can't do with less height than its layout has, such as one with a board: on a tablet all of it is smaller.
class WholePage final : public IBaseUIComponent {
public:
    explicit WholePage(Ref<IBaseUIComponent> page);
    void setContentSize(Size size) override;

private:
    Ref<IBaseUIComponent> m_page;
    Size m_size; // of its layout
};
template <class Page, int... values>
Ref<IBaseUIComponent> makeWhole()
{
    auto page = makeCell<Page>(values...);
    return page ? Ref<IBaseUIComponent>(make<WholePage>(Ref<IBaseUIComponent>(page)))
                : Ref<IBaseUIComponent>();
}
