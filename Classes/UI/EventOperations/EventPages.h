#pragma once
#include "Engine/Core/Single.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The pages that the event hub and the gift shop show, by their number. A page registers itself beside its code:
//   static const EventPage s_wheel(33, [] { return makeCell<EventOperationsLuckyWheel>(1); });
class EventPages final : public Single<EventPages> {
public:
    using Make = std::function<Ref<IBaseUIComponent>()>;
    static std::map<int, Make>& all(); // complete before the game starts
};
struct EventPage {
    EventPage(int number, EventPages::Make make) { EventPages::all()[number] = std::move(make); }
};
