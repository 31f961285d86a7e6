#pragma once
#include "Config/Xml/Anniversary.h"
#include "Engine/Widgets/PageView.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// A picture in nine pieces; those that are not reached yet have no colours.
class CAnniversaryPuzzleCell final : public IBaseUIComponent {
public:
    CAnniversaryPuzzleCell() : IBaseUIComponent("ui/event_operations_page_anniversary_puzzle.csb") {}
    void show(int photo);

private:
    void showNextPiece(int photo); // the one that is being filled
};

// The pictures to which all players give, and the boxes for what one gives in a day.
class EventOperationsPageAnniversary final : public IBaseUIComponent {
public:
    EventOperationsPageAnniversary() : IBaseUIComponent("ui/event_operations_page_anniversary.csb") {}
    void bindController() override;

private:
    PageView* photos() { return ui.find(Name<PageView>("m_pPageViewPhoto")); }
    int photo(); // the shown one, from 1
    void turn(int by);
    void refreshUI();
    void showPhoto();
    void showPieces(const Anniversary_donateXml::Head& picture);
    void onClickDonate();
    void onClickShare();
    List m_boxes{ui, "m_pListViewReward"};
};
