#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TallList.h"

enum class HeadPanel { Heads, Frames }; // what the player chooses from

// What he may choose: by a hero, an office, a skin, or patience.
bool IsHeadIconEnabled(int head);
bool IsHeadFrameEnabled(int frame);

// A portrait or a frame.
class RoleHeadItemCell final : public IBaseUIComponent {
public:
    explicit RoleHeadItemCell(HeadPanel panel)
        : IBaseUIComponent(
              panel == HeadPanel::Heads ? "ui/roles_head_cell.csb" : "ui/roles_head_frame_cell.csb"),
          m_panel(panel)
    {
    }
    void show(int id, bool isChosen);

private:
    const HeadPanel m_panel;
};

// A row of their list: the name of a group, its pictures, or the details of the chosen one.
struct RoleHeadRow {
    enum Kind { Title, Items, Detail } kind = Title;
    int group = 0, column = 0;
    std::vector<int> ids = {};
};

class RoleHeadRowCell : public IBaseUIComponent {
public:
    virtual void show(HeadPanel panel, const RoleHeadRow& row, int chosen) = 0;
};

class RoleHeadListTitleUI final : public RoleHeadRowCell {
public:
    void show(HeadPanel panel, const RoleHeadRow& row, int chosen) override;
};

class RoleHeadItemList final : public RoleHeadRowCell {
public:
    static constexpr int kMostColumns = 5;
    explicit RoleHeadItemList(std::function<void(int id)> choose) : m_choose(std::move(choose)) {}
    int columns(); // that its layout has room for
    void show(HeadPanel panel, const RoleHeadRow& row, int chosen) override;

private:
    std::function<void(int id)> m_choose;
};

class RoleHeadSelectedUI final : public RoleHeadRowCell {
public:
    void show(HeadPanel panel, const RoleHeadRow& row, int chosen) override;

private:
    void use(HeadPanel panel, int id);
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
    void updateUI();
    void choose(int id);
    std::string layoutOf(RoleHeadRow::Kind kind) const;
    Ref<RoleHeadRowCell> makeRow(const std::string& layout);

    std::vector<RoleHeadRow> m_rows;
    TallList<RoleHeadRowCell> m_list{
        ui,
        "m_pPanelAll",
        TallList<RoleHeadRowCell>::Start::Top,
        {.count = [this] { return m_rows.size(); },
         .layout = [this](size_t row) { return layoutOf(m_rows[row].kind); },
         .show = [this](RoleHeadRowCell& cell, size_t row) { cell.show(data, m_rows[row], m_chosen); },
         .make = [this](const std::string& layout) { return makeRow(layout); }}};
    int m_columns = 1;
    static constexpr int kNone = -1; // 0 is a frame, too
    int m_chosen = kNone;
};
