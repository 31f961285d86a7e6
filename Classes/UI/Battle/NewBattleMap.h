#pragma once
#include "Engine/Widgets/OffsetScrollView.h"
#include "UI/Battle/BattleView.h"
#include "UI/Foundation/IUniqueDialog.h"

struct SBattleMiceDispItemMeta;
class StageBattle;

// The battlefield: the tilted ground with the battle on it, which one drags and pinches. A tap chooses a troop, sends it
// to a place or at an enemy. It lets time pass in the battle.
class NewBattleMap final : public UniqueDialog<NewBattleMap>, ScrollViewDelegate {
public:
    NewBattleMap()
        : UniqueDialog(
              {.layout = "ui/new_battle_map.csb",
               .level = 1,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    ~NewBattleMap() override;
    void initControls() override;
    void onClose() override;
    // "clickObjHead_1", "clickObj_11": a unit, once the view stands there; "clickConfirmMice": the circle of a strategy.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

    void scrollToPos(Vec2 place, float seconds = 0.15f);
    void scrollToTroop(int unit);
    void setZoom(float zoom); // larger: farther away

    // The circle where a strategy will strike. No time passes while it is there.
    void beginMice(const SBattleMiceDispItemMeta& strategy, Vec2 screen);
    void moveMice(Vec2 screen);
    void endMice();  // uses it there, or says why not
    void dropMice(); // uses nothing

private:
    class ScrollView;
    void scrollViewDidScroll(OffsetScrollView&) override { doMoveMap(); }
    void doMoveMap();
    Vec2 withinField(Vec2 place) const;
    void matchScale();
    void showRearTroops(const StageBattle& stage);
    void onClicked(Vec2 screen);
    void onSelected(int unit, bool chosen);
    void pauseFigures(bool paused);
    Ref<Node> m_root, m_map;
    Size m_tiles;
    Ref<OffsetScrollView> m_scrollView;
    Ref<Widget> m_target; // that the tutorial points at
    Ref<Node> m_ground;   // another map may take its place
    Ref<BattleView> m_view;
    struct {
        int strategy = 0, level = 0;
        Ref<Node> circle;
        Vec2 place;
        bool isFree = true;
    } m_mice;
    bool m_isPlacing = false;
};
