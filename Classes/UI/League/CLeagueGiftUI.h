#pragma once
#include "Protocol/League/LeagueGiftMsg.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Lists/TallList.h"

// A row of the list: an energy box that is ready, or a gift.
struct SLeagueGiftRow {
    int box = 0; // 0: it is a gift
    LEAGUE_GIFT_DATA gift;
    bool isGone = false; // a gap
};

class LeagueGiftRowUI : public IBaseUIComponent {
public:
    void bindController() override;
    virtual void show(const SLeagueGiftRow& row);
    void open(); // asks for what is in it
    void awaitContent();
    const SLeagueGiftRow& row() const { return m_row; }
    bool isOpening() const;     // from the tap until the list is drawn again
    bool hasJustOpened();       // asked for, and the answer has come; true once
    virtual void playEff() = 0; // it has been opened; the list is drawn again when that is over

protected:
    SLeagueGiftRow m_row;

private:
    int64_t m_tap = 0; // that asked for it
    bool m_isOpened = false;
    int m_openedBefore = 0; // boxes
};

class CLeagueGiftUICell final : public LeagueGiftRowUI {
public:
    static constexpr char kLayout[] = "ui/alliance_gift_cell_1.csb";
    void show(const SLeagueGiftRow& row) override;
    void playEff() override;
};

class CLeagueGiftUIBoxCell final : public LeagueGiftRowUI {
public:
    static constexpr char kLayout[] = "ui/alliance_gift_cell_2.csb";
    void show(const SLeagueGiftRow& row) override;
    void playEff() override;

private:
    Ref<IEffect> m_box;
};

// How much energy the next box still needs, and how many gifts there are.
class CLeagueGiftUIDetailCell final : public IBaseUIComponent {
public:
    CLeagueGiftUIDetailCell() : IBaseUIComponent("ui/alliance_gift_cell_3.csb") {}
    void bindController() override;
    void refresh();
    Vec2 getKeyPicWorldPos();
    void playLoadingBarEff(std::function<void()> onEnd) { ui.effect("m_pNodeLoadingBarEff", 8122, onEnd); }

private:
    int m_level = -1; // of the box that stands there
};

// What the league gets for the recharges of all its members.
class CLeagueRechargePage final : public IBaseUIComponent {
public:
    CLeagueRechargePage() : IBaseUIComponent("ui/alliance_gift_page_recharge.csb") {}
    void bindController() override;
    void refreshUI();

private:
    List m_stages{ui, "m_pListViewReward"};
    StepBar m_score{ui, "m_pLoadingBarScore", "m_pPanelScore"};
};

// What the members' purchases and the league's energy have brought for everybody, and the event of recharges.
class CLeagueGiftUI final : public UniqueDialog<CLeagueGiftUI> {
public:
    CLeagueGiftUI();
    void bindController() override;
    void initControls() override;
    void updatePanel();
    void flyKeyEff(Vec2 from); // to the box that the energy fills

private:
    void keepPlaces(std::vector<SLeagueGiftRow> rows);
    void onGiftsChanged();
    void onButtonAllReceive();
    void onBtnHelp() const;
    std::vector<SLeagueGiftRow> m_rows;
    TallList<LeagueGiftRowUI> m_list;
    CLeagueGiftUIDetailCell* m_detail = nullptr;
    Tabs m_tabs;
};
