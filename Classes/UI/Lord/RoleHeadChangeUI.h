#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TallList.h"

#include <span>

enum class HeadPanel { Heads, Frames }; // what the player chooses from

// What he may choose: by a hero, an office, a skin, or patience.
bool IsHeadIconEnabled(int head);
bool IsHeadFrameEnabled(int frame);

// A portrait or a frame.
class RoleHeadItemCell final : public IBaseUIComponent {
public:
    RoleHeadItemCell() : IBaseUIComponent("ui/roles_head_cell.csb") {}
    void show(HeadPanel panel, int id, bool isChosen);
};

// A row: the name of a group, up to five pictures, or the details of the chosen one.
class RoleHeadRow final : public IBaseUIComponent {
public:
    static constexpr int kColumns = 5;
    using Choose = std::function<void(int id)>;
    void showTitle(HeadPanel panel, int group);
    void showItems(HeadPanel panel, std::span<const int> ids, int chosen, const Choose& choose);
    void showDetail(HeadPanel panel, int id, int column);
};

// The portraits or their frames, in groups.
class RoleHeadChangeUI final : public UniqueDialog<RoleHeadChangeUI, HeadPanel>, IUserListener {
public:
    RoleHeadChangeUI()
        : UniqueDialog({.layout = "ui/roles_head_change.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const HeadPanel& panel) override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override;
    struct Row {
        enum Kind { Title, Items, Detail } kind = Title;
        int group = 0, column = 0;
        std::vector<int> ids = {};
    };
    void updateUI();
    void choose(int id);
    void showRow(RoleHeadRow& cell, size_t index);
    static const char* layoutOf(const Row& row);

    std::vector<Row> m_rows;
    TallList<RoleHeadRow> m_list{
        ui,
        "m_pPanelAll",
        TallList<RoleHeadRow>::Start::Top,
        {.count = [this] { return m_rows.size(); },
         .layout = [this](size_t row) { return std::string(layoutOf(m_rows[row])); },
         .show = [this](RoleHeadRow& cell, size_t row) { showRow(cell, row); }}};
    int m_chosen = 0;
};
