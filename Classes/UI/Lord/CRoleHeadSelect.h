#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Inputs/NameInput.h"

// A page with one figure.
class CRoleHead final : public IBaseUIComponent {
public:
    CRoleHead() : IBaseUIComponent("ui/roles_system_list_1.csb") {}
    void show(int figure);
    int getID() const { return m_figure; }
    void setDistance(float pages, float height); // from the middle: smaller and darker

private:
    int m_figure = 0;
};

enum class LordImage {
    Change, // for an item or gold
    Create, // a new player names his lord first, and can't leave before
};

// The lord's figure, chosen by swiping from one to the next.
class CRoleHeadSelect final : public UniqueDialog<CRoleHeadSelect, LordImage> {
public:
    CRoleHeadSelect() : UniqueDialog({.layout = "ui/roles_system_0.csb", .directClose = true}) {}
    const char* getUIFilePath() const override
    {
        return data == LordImage::Create ? "ui/create_role.csb" : "ui/roles_system_0.csb";
    }
    void handleCustomData(const LordImage& mode) override;
    void bindController() override;
    void initData(const LordImage&) override;
    void onClose() override;

private:
    PageView* pages() { return ui.find(Name<PageView>("m_pPageView")); }
    int figure(); // of the page shown; 0: none
    void fillPages();
    void updateInfo();
    void updatePoints();
    void updateCellSizeAndOrder();
    void turn(int by);
    void onChangeHead();
    void changeRoleName();
    void onNameAnswered(int result);
    void pay();
    void request(int figure, int item); // 0: for gold
    void onButtonRandom();

    NameInput m_name{ui};
    std::vector<int> m_figures;
    long m_lastRandom = -1;
    bool m_isNamed = false;
    std::string m_wish; // the name that he asked for
};
