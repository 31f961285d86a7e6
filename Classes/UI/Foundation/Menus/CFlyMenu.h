#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/FilledText.h"

struct FlyMenuItem {
    FilledText name;
    std::string icon = {};
    std::function<void()> action = {};
};
struct FlyMenuInfo {
    std::string title; // as it stands: a player's name, say
    std::vector<FlyMenuItem> items;
};

// A small list of things to do with something. Choosing one closes it.
class CFlyMenu final : public UniqueDialog<CFlyMenu, FlyMenuInfo> {
public:
    CFlyMenu()
        : UniqueDialog(
              {.layout = "ui/chat_main_cell_2.csb", .level = 15, .directClose = true, .fullScreen = false})
    {
    }
    static void showUI(const FlyMenuInfo& menu); // in place of an open one
    void bindController() override;
    void initData(const FlyMenuInfo& menu) override;

private:
    Size m_panelSize, m_listSize; // as the layout has them
    List m_rows{ui, "m_pListView"};
};
