#pragma once
#include "Protocol/Map/DominionMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/FilledText.h"

#include <json/forwards.h>

// What a piece of news says, by its kind (DominionLatestType) and its own JSON.
FilledText describeDominionNews(int kind, const Json::Value& news, int dominion);

// One piece of news of a dominion. A battle has a report; all but silence can be shared.
class DominionInfomationDetailUI final : public IBaseUIComponent {
public:
    DominionInfomationDetailUI() : IBaseUIComponent("ui/alliance_standings_list.csb") {}
    void show(const DominionLatestInfo& news);
};

class DominionInfomationUI final : public UniqueDialog<DominionInfomationUI> {
public:
    DominionInfomationUI()
        : UniqueDialog({.layout = "ui/alliance_standings.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override { ui.localise("m_pTextInfo"); }
    void initData(const NoData&) override;

private:
    List m_news{ui, "m_pListView"};
};
