#pragma once
#include "Config/Dominion.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Map/MapWays.h"

// A post of a dominion, and who holds it. Officers give it, and take it back.
class CDominionPlaceCell final : public IBaseUIComponent {
public:
    CDominionPlaceCell() : IBaseUIComponent("ui/guild_placeinfo_cell_2.csb") {}
    void show(const std::pair<int, DominionPlace>& post) { showPost(ui, post.first, post.second); }
    // in a cell of the same layout
    static void showPost(Controls& ui, int dominion, const DominionPlace& place);
};

// What a post brings, and who holds it.
class CDominionOfficeDetailUI final : public UniqueDialog<CDominionOfficeDetailUI, std::pair<int, int>> {
public: // opens with the dominion and the post
    CDominionOfficeDetailUI()
        : UniqueDialog({.layout = "ui/guild_placeinfo_detail.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const std::pair<int, int>& post) override;

private:
    void refresh();
    List m_effects{ui, "ListView_3"};
};

// How a dominion stands: its picture, its defenders, and how long its present state lasts.
class CDominionBaseUI final : public IBaseUIComponent {
public:
    CDominionBaseUI() : IBaseUIComponent("ui/guild_info_cell.csb") {}
    void bindController() override;
    void showInfo(int dominion);

private:
    MapPlace m_place;
};

// All posts of one dominion.
class CDominionMembersUI final : public UniqueDialog<CDominionMembersUI, int> { // the dominion
public:
    CDominionMembersUI()
        : UniqueDialog({.layout = "ui/guild_placeinfo.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const int& dominion) override;

private:
    void refresh();
    Ref<CDominionBaseUI> m_header;
    List m_posts{ui, "m_pListViewAll"};
};
