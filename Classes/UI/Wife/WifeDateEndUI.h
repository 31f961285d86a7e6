#pragma once
#include "Config/Xml/Wife.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class WifeDateEndCell final : public IBaseUIComponent {
public:
    WifeDateEndCell() : IBaseUIComponent("ui/wife_date_end_cell.csb") {}
    void show(const Wife_resultXml::Cell& ending, bool isReached);
};

// How a date may end; how those went that the player has not seen stays a secret.
struct SDateEndings {
    int wife = 0, date = 0;
};
class WifeDateEndUI final : public UniqueDialog<WifeDateEndUI, SDateEndings> {
public:
    WifeDateEndUI() : UniqueDialog({.layout = "ui/wife_date_end.csb", .level = 12, .fullScreen = false}) {}
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initData(const SDateEndings& of) override;

private:
    List m_endings{ui, "m_pListView"};
};

// A perfect ending gives something for ever.
struct SGoodEnding {
    std::vector<int> buffs = {};
    std::function<void()> closed = {};
};
class WifeDateGoodEndNewUI final : public UniqueDialog<WifeDateGoodEndNewUI, SGoodEnding> {
public:
    WifeDateGoodEndNewUI()
        : UniqueDialog({.layout = "ui/wife_good_ending_2.csb", .level = 20, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SGoodEnding& ending) override;
    void onClose() override;

private:
    List m_buffs{ui, "m_pListView"};
};
