#include "Engine/Widgets/WebView.h"

void WebView::load(const std::string& address)
{
    const Ref<WebView> alive(this);
    if (const auto function = m_onLoad; function && !function(*this, address)) return;
    m_address = address;
    m_label->setText(address.substr(0, address.find('?'))); // what follows may tell who the player is
    m_reading = std::make_shared<int>();
    if (readPage)
        readPage(address, [this, reading = std::weak_ptr(m_reading)](const std::string& words) {
            if (!reading.expired()) m_label->setText(words);
        });
}

void WebView::onSizeChanged()
{
    m_label->setPosition({getContentSize().w / 2, getContentSize().h / 2});
    constexpr float kMargin = 16;
    m_label->setArea({std::max(0.f, getContentSize().w - 2 * kMargin), 0});
    m_label->setAlign(Align::Centre);
}

void WebView::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    m_label->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}
