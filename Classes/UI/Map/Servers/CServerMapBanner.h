#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Five banners in a row.
class CServerMapBannerCell final : public IBaseUIComponent {
public:
    static constexpr int kBanners = 5;
    CServerMapBannerCell() : IBaseUIComponent("ui/map_server_banner_cell.csb") {}
    void show(int row);
    void choose(int banner); // its box shows, if it is one of these
};

// The king chooses his kingdom's banner.
class CServerMapBanner final : public UniqueDialog<CServerMapBanner, int> { // the kingdom
public:
    CServerMapBanner() : UniqueDialog({.layout = "ui/map_server_banner.csb", .level = 16}) {}
    void bindController() override;
    void initControls() override;
    void setBannerID(int banner);

private:
    void onClickChangeBanner();
    List m_rows{ui, "m_pListView"};
    int m_banner = 0;
};

// He names it, too.
class CServerMapChangeCountryName final : public UniqueDialog<CServerMapChangeCountryName> {
public:
    CServerMapChangeCountryName() : UniqueDialog({.layout = "ui/map_server_country.csb", .level = 16}) {}
    void bindController() override;
    void initControls() override;

private:
    void eventWriteWord();
    void onClickSure();
};
