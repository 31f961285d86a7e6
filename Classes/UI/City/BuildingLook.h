#pragma once
#include "Base/Listening.h"
#include "Logic/City/CMainCityBuilding.h"
#include "UI/Foundation/Texts/FilledText.h"

// What a building shows in the city: its picture, its scaffolding, a bar, and one sign over its roof.
struct BuildingLook {
    // A sign, three that can be tapped, a line of text, a second bar
    enum Tip { None, Idle, Help, Free, Collect, Count, Cycle };
    std::string layout;
    std::string fences;  // the scaffolding's layout, while it is worked on
    RunningJob job;      // its bar; totalSec 0: there is none
    std::string jobIcon; // beside the bar; none: the hammer
    Tip tip = None;
    int effect = 0;              // the sign's
    std::string icon;            // of what can be collected, in place of an effect
    FilledText text;             // of `Count`
    RunningJob cycle;            // of `Cycle`: what goes on while the building is worked on
    std::function<void()> tap;   // of the tip
    std::function<void()> swipe; // a finger that passes over `Collect`; none: as the tap
    int beginSound = 0;          // of the work
    int around = 0;              // an effect that plays at the building all the time
    bool isBoosted = false;      // it brings more than usual
    int64_t changesInMs = 0;     // look again then; 0: when the bar is full, or never

    void work(const RunningJob& running, std::function<void()> finish); // the last minutes are free
    void idle(int sign) { tip = Idle, effect = sign; }
    void collect(int sign, std::function<void()> function) // a tap on the whole building does it, too
    {
        tip = Collect, effect = sign, tap = std::move(function);
    }
};
BuildingLook lookOf(const CMainCityBuilding& building);
bool hasOrders(
    int kind); // to study, forge, train: its bar tells of them, the others' of gold, the wounded or a cart

// Tells the city when the look of a kind is another one.
class LookChanges : Listening {
public:
    Signal<int> changed;    // kind
    Signal<int, int> plays; // an effect at a kind, once
    void init();
    template <class... A>
    void follow(int kind, Signal<A...>& signal)
    {
        listen(signal, [this, kind](const A&...) { changed(kind); });
    }
    void play(int kind, Signal<>& signal, int effect)
    {
        listen(signal, [this, kind, effect] { plays(kind, effect); });
    }
};

// What a kind of building shows while nobody works on it, or beside that. The feature that knows it adds the row beside
// its screens:
//   static const KindLook s_hospital(kHospital, [](auto& building, BuildingLook& look) { ... },
//       [](LookChanges& changes) { changes.follow(kHospital, soldiers().healingChanged); });
struct KindLook {
    using Show = void (*)(const CMainCityBuilding& building, BuildingLook& look);
    using Follow = void (*)(LookChanges& changes);
    KindLook(int kind, Show show, Follow follow = nullptr);
};
