#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/WrappedText.h"

struct ItemViewInfo {
    int id = 0;
};

// What an item is: its picture, name, description and what it does, and how many the player has. Opened by
// showItemViewUIByItemID.
class CItemViewUI final : public UniqueDialog<CItemViewUI, ItemViewInfo> {
public:
    CItemViewUI() : UniqueDialog({.layout = "ui/itemview.csb", .directClose = true}) {}
    enum class Boxes { ShowContent, LikeItems }; // a drop box may show what can be in it
    static void showItemViewUIByItemID(int id, Boxes boxes = Boxes::ShowContent);
    void bindController() override;
    void initData(const ItemViewInfo& item) override { showInfo(item); }
    void showInfo(const ItemViewInfo& item);
    // with one, {1} is the time that is left
    void addListDes(const TextInfo& text, int64_t countdownSec = -1);

private:
    void showPower(int hero);
    void showSkin(int skinItem);
    List m_lines{ui, "m_pListContent"};
    GrowingPanel m_content{ui, "m_pContent", "m_pListContent"};
};

class ItemViewCell final : public IBaseUIComponent { // a text; empty, it is a gap
public:
    ItemViewCell() : IBaseUIComponent("ui/itemview_cell.csb") {}
    void show() {}
    void show(const TextInfo& text, int64_t countdownSec) { updateUI(text, countdownSec); }
    void updateUI(const TextInfo& text, int64_t countdownSec);
};

class ItemViewLineCell final : public IBaseUIComponent {
public:
    ItemViewLineCell() : IBaseUIComponent("ui/itemview_line_cell.csb") {}
    void show() {}
};

class ItemViewBufDesCell final : public IBaseUIComponent { // an effect and its value
public:
    ItemViewBufDesCell() : IBaseUIComponent("ui/itemview_buf_des_cell.csb") {}
    void bindController() override { ui.localise("m_pTextNonAttrib"); }
    void show(int effect);
};
