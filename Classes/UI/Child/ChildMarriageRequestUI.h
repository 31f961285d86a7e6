#pragma once
#include "UI/Child/ChildMarriageParts.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

enum class ChildMarriageRequestType { League = 1, Kingdom, Players, Random };

// One way to ask for a partner.
class ChildMarriageRequestItemUI final : public IBaseUIComponent {
public:
    ChildMarriageRequestItemUI() : IBaseUIComponent("ui/child_marriage_request_item.csb") {}
    void bindController() override;
    void show(uint64_t child, ChildMarriageRequestType type);
    ChildMarriageRequestType getType() const { return m_type; }

private:
    void onUpdateUI();
    void onClickBtn();
    void askInChat();
    void askPlayers();
    bool isChat() const { return m_type <= ChildMarriageRequestType::Kingdom; }
    uint64_t m_child = 0;
    ChildMarriageRequestType m_type = ChildMarriageRequestType::League;
};

// Somebody for a grown-up child: what a marriage costs, and the ways to ask. It opens with the child.
class ChildMarriageRequestUI final : public UniqueDialog<ChildMarriageRequestUI, uint64_t> {
public:
    ChildMarriageRequestUI()
        : UniqueDialog({.layout = "ui/child_marriage_request.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    List m_ways{ui, "m_pListChannel"};
};

// Asks whether to spend what a marriage costs.
class ChildRequestComfirmUI final : public UniqueDialog<ChildRequestComfirmUI, SMarriageQuestion> {
public:
    ChildRequestComfirmUI()
        : UniqueDialog(
              {.layout = "ui/child_marriage_request_confirm.csb",
               .level = 13,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SMarriageQuestion& question) override;
};

// How proposals were received, above the box that says they are sent. It goes by itself.
class ChildRequestTipsUI final : public UniqueDialog<ChildRequestTipsUI, std::string> {
public:
    ChildRequestTipsUI() : UniqueDialog(overlay("ui/child_request_tips.csb", 41)) {}
    void initData(const std::string& text) override;
};

// Somebody's child whom the server found, beside the player's own.
class ChildMarriageProposeGlobalUI final
    : public UniqueDialog<ChildMarriageProposeGlobalUI, ChildMarriageProposeGlobalData> {
public:
    ChildMarriageProposeGlobalUI()
        : UniqueDialog(
              {.layout = "ui/child_marriage_propose_global.csb",
               .level = 12,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const ChildMarriageProposeGlobalData& found) override;

private:
    void updateUI(size_t candidate);
    void updateRefreshState();
    void onClickAccept();
    size_t m_shown = 0;
};
