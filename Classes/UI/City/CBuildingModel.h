#pragma once
#include "Base/SSTimer.h"
#include "UI/Foundation/IBaseUIComponent.h"

struct BuildingLook;
class CMainCityBuilding;

// A building as it stands in the city: its picture, the scaffolding around it, and above all roofs the time of its work
// and a sign. It draws what `lookOf` says, and looks again when that changes by itself.
class CBuildingModel final : public IBaseUIComponent {
public:
    CBuildingModel(int position, Size size, Node& overlay)
        : m_position(position),
          m_size(size),
          m_overlay(overlay)
    {
    }
    ~CBuildingModel() override { clear(); }
    bool show(const CMainCityBuilding& building); // false: its layout can't be read
    void playFinish();                            // of a work
    void play(int effect);                        // once
    void choose();                                // marked until it is shown anew
    void showSign(bool visible);                  // hidden while the ring is open
    void showLine(bool visible); // hidden while the name above another's ring would cover half of it
    Widget* getSign() const;     // what can be tapped over its roof; null: nothing
    void act(const std::function<void()>& tap); // of its sign: a slow answer shows a spinner
    bool hasBar() const { return bool(m_timeBar); }
    std::function<void(int position)> onClick;
    std::function<void(int position)> onLook; // it may offer something else from now on

private:
    void clear();
    void showBoost();
    void showFences(const BuildingLook& look);
    void showBar(const BuildingLook& look);
    void showTip(const BuildingLook& look);
    Ref<IBaseUIComponent> makeTip(const BuildingLook& look);
    void playAround(int effect);
    void placeEffects(int kind);
    void hop();
    void lookAgainIn(int64_t milliseconds);
    // In the overlay, where the layout has the middle of this control.
    void place(Node& node, const char* control, Vec2 anchor, float height = 0.5f);
    int m_position;
    Size m_size;     // of its plot
    Node& m_overlay; // above all buildings
    std::string m_layoutName;
    DelayCallerPtr m_lookAgain;
    Ref<IBaseUIComponent> m_fences, m_timeBar, m_tip;
    bool m_isSign = false; // the tip only tells; it asks for no tap
    bool m_isLine = false; // it is a line of text
    bool m_isBoosted = false, m_isFull = false;
    int m_aroundId = 0;
    Ref<Node> m_around;
    int64_t m_jobEndSec = 0;
};
