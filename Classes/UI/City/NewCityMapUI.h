#pragma once
#include "Engine/Widgets/OffsetScrollView.h"
#include "Logic/CGameLoad.h"
#include "UI/Foundation/IUniqueDialog.h"

class CNewMainCityUI;
class NewCityMap;

// The player's city, below all other screens: its ground and what stands on it, in one view that scrolls and zooms.
class NewCityMapUI final : public UniqueDialog<NewCityMapUI>, ScrollViewDelegate, IGameLoadListener {
public:
    NewCityMapUI()
        : UniqueDialog({.layout = "EmptyCsb.csb", .level = 1, .directClose = true, .autoClosable = false})
    {
    }
    ~NewCityMapUI() override;
    void initControls() override;
    void onClose() override;
    std::string getUIName() const override { return "maincity"; }
    // "78" or "plot_78" is what stands there or may, "building_52" the best farm, "Empty_52" a free plot for one more,
    // "tip_78" the sign over a roof; "operation_3" a button of the open ring, "menu_1" its second, "menu_flag" that picture.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    const OffsetScrollView* getView() const { return m_view.get(); }
    CNewMainCityUI* getMainCityUI() const { return m_city; } // null: its layout can't be read

private:
    void onComplete() override;
    void scrollViewDidScroll(OffsetScrollView& view) override;
    void scrollViewDidZoom(OffsetScrollView& view) override;
    void onScrollBegin(OffsetScrollView& view) override;
    void onScrollEnd(OffsetScrollView& view) override;
    Ref<OffsetScrollView> m_view;
    NewCityMap* m_ground = nullptr;
    CNewMainCityUI* m_city = nullptr;
};

CNewMainCityUI* goToCity();      // from the map, too, in place of the open screens; null: there is none
bool goToBuilding(int position); // and opens its ring
