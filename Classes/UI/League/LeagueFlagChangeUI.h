#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A row of up to five pictures to choose from.
class LeagueFlagSelectList final : public IBaseUIComponent {
public:
    using Choose = std::function<void(int kind, int value)>;
    struct Row {
        int kind = 0;
        std::vector<int> values;
        int chosen = 0;
        Choose choose;
    };
    static constexpr int kColumns = 5;
    LeagueFlagSelectList() : IBaseUIComponent("ui/alliance_flag_cell_4.csb") {}
    void bindController() override;
    void show(const Row& row);
    void choose(int flag); // marks its part

private:
    Row m_row;
};

// The title above them.
class LeagueFlagSelect final : public IBaseUIComponent {
public:
    LeagueFlagSelect() : IBaseUIComponent("ui/alliance_flag_cell_5.csb") {}
    void show(int kind);
};

// The league's officers give it another flag.
class LeagueFlagChangeUI final : public UniqueDialog<LeagueFlagChangeUI> {
public:
    LeagueFlagChangeUI() : UniqueDialog({.layout = "ui/alliance_flag.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    void onClickItem(int kind, int value);
    void refresh();
    void onClicked();
    List m_choices{ui, "m_pListView"};
    int m_flag = 0;
};
