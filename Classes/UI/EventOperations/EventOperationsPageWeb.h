#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

class WebView;

// News from the operator: a web page that knows the player, and that may open others.
class EventOperationsPageWeb final : public IBaseUIComponent {
public:
    EventOperationsPageWeb() : IBaseUIComponent("ui/event_operations_page_web.csb") {}
    void bindController() override;
    void initController() override;
    void setVisible(bool visible) override;

private:
    void addPage();
    static void requestPage();
    bool isFollowed(const std::string& address); // false: it was a command to the game
    void openLater(const std::string& address, bool outside);
    WebView* m_web = nullptr;
};
