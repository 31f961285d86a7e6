#pragma once
#include "Engine/Scene/Part.h"
#include "Engine/Text/Label.h"
#include "Engine/Widgets/Widget.h"

// The place of a web page. Phones lay their own browser over it; elsewhere it shows the page's words, if somebody reads
// them, or where it is.
class WebView : public Widget {
public:
    WebView()
    {
        setColor({122, 98, 72, 255}); // of the letters, on paper
        m_label->setStyle({.size = 26});
    }
    void load(const std::string& address); // also when the page itself leads there
    const std::string& getAddress() const { return m_address; }
    // May refuse an address, for instance because it is a command to the game.
    using LoadFunction = std::function<bool(WebView& sender, const std::string& address)>;
    void setLoadFunction(LoadFunction function) { m_onLoad = std::move(function); }
    using Tell = std::function<void(const std::string& words)>;
    static inline std::function<void(const std::string& address, Tell tell)>
        readPage; // it may tell later, or never
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override { return {}; } // one page is loaded once

private:
    Part<Label> m_label{*this};
    std::string m_address;
    std::shared_ptr<int> m_reading; // while the page that was asked for is the one wanted
    LoadFunction m_onLoad;
};
