#pragma once
#include "Logic/Map/CFavoriteManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A noted place: a tap leads there.
class CFavoriteCellUI final : public IBaseUIComponent {
public:
    CFavoriteCellUI() : IBaseUIComponent("ui/favorite_list.csb") {}
    void show(const FavoriteData& favorite);
};

// The places that the player has noted, by kind.
class CFavoriteUI final : public UniqueDialog<CFavoriteUI> {
public:
    CFavoriteUI() : UniqueDialog({.layout = "ui/favorite.csb", .directClose = true, .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;

private:
    void refresh();
    List m_places{ui, "ListView_1"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnFavorite_1", "Text_BtnFavorite_1", "m_pImageTabBtn_1", ""},
         {"m_pBtnFavorite_2", "Text_BtnFavorite_2", "m_pImageTabBtn_2", ""},
         {"m_pBtnFavorite_3", "Text_BtnFavorite_3", "m_pImageTabBtn_3", ""},
         {"m_pBtnFavorite_4", "Text_BtnFavorite_4", "m_pImageTabBtn_4", ""}},
        [this](int) { refresh(); }};
};

struct FavoriteEditParam {
    int x = 0, y = 0, serverId = 0;
    std::string name = {};
    bool isKnown = false;   // it is noted already, and only changes
    std::string share = {}; // what the chat shows of it; empty: just the place
};

// Notes a place: a name and a kind.
class CFavoriteRefreshUI final : public UniqueDialog<CFavoriteRefreshUI, FavoriteEditParam> {
public:
    CFavoriteRefreshUI() : UniqueDialog({.layout = "ui/favorite_pos.csb", .level = 12}) {}
    void bindController() override;
    void initData(const FavoriteEditParam& place) override;

private:
    std::string typed();
    void choose(eFavoriteType type);
    void showRoom();
    void onClickSure();
    void send();
    eFavoriteType m_type = kFavoriteSign;
    std::optional<Color> m_usualColor; // of the kinds that are not chosen
};
