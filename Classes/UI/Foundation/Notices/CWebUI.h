#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/WrappedText.h"

class WebView;

WebView* placeWebView(Controls& ui, Name<> holder); // over all of it

struct SWebPage {
    std::string address;
    std::function<void()> closed = {}; // by the player
};

// A web page over the whole screen, such as the terms of service.
class CWebUI final : public UniqueDialog<CWebUI, SWebPage> {
public:
    CWebUI()
        : UniqueDialog({.layout = "ui/system_web.csb", .level = 41, .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const SWebPage& page) override;
    void onClose() override;
    void initUI(const std::string& address); // none: nothing happens
    void setCallBack(std::function<void()> closed) { m_closed = std::move(closed); }

private:
    WebView* m_web = nullptr;
    std::function<void()> m_closed;
};

// The event page, which knows the player by a token. One of the windows that greet him after the login.
class CActiveWebUI final : public UniqueDialog<CActiveWebUI> {
public:
    CActiveWebUI()
        : UniqueDialog(
              {.layout = "ui/system_activity.csb", .level = 41, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void onClose() override;
    void initUI(const std::string& address);

private:
    WebView* m_web = nullptr; // none without an address
};

// What the server has to tell everybody before the game.
class CBulletinUI final : public UniqueDialog<CBulletinUI, std::string> {
public:
    CBulletinUI()
        : UniqueDialog(
              {.layout = "ui/system_urgent.csb", .level = 41, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const std::string& text) override { initUI(text); }
    void onClose() override;
    void initUI(const std::string& text);

private:
    GrowingPanel m_content{ui, "m_pPanelContent", "m_pListView"};
};

// The server writes a line break as \n.
std::string breakLines(std::string text);
