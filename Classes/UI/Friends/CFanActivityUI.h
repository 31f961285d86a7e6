#pragma once
#include "Config/Xml/Friends.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class CFanActivityCelllUI final : public IBaseUIComponent {
public:
    CFanActivityCelllUI() : IBaseUIComponent("ui/system_fan_activity_cell.csb") {}
    void bindController() override;
    void show(const Fans_rewardXml::Cell& row);

private:
    void onLinkUrl();
    void share();
    void take();
    void showReward(bool taken);
    Fans_rewardXml::Cell m_row; // the answer to a share may come when the tables were read again
};

// The game's pages elsewhere. Each rewards the first visit, one of them a share.
class CFanActivityUI final : public UniqueDialog<CFanActivityUI> {
public:
    CFanActivityUI()
        : UniqueDialog({.layout = "ui/system_fan_activity.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initControls() override;
    void showPopFrame(const Fans_rewardXml::CREWARD& reward);
    void showPopFrame2(); // the reward was taken already

private:
    void closePopFrame();
    List m_pages{ui, "m_pListView"};
};
