#include "UI/Foundation/Growth/NeedRow.h"

#include "Config/Client.h"
#include "Engine/Widgets/Text.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

SNeed needOfResource(int resource, int64_t amount)
{
    const int64_t has = GetMainPlayer()->getResValue(resource);
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(resource);
    return {
        .picture = icon ? icon->Icon : "",
        .name = icon ? tr(icon->tid) : "",
        .needed = amount,
        .has = has,
        .go = [=] { CMessageBoxMgr::singleton().buyResource(resource, amount - has); },
        .canBuy = true};
}

void NeedRow::show(const SNeed& need)
{
    ui.image(m_names.picture, need.picture);
    ui.show("m_pImgFull", need.isMet());
    ui.show("m_pImgLess", !need.isMet());
    ui.show(m_names.button, !need.isMet() && need.go);
    if (need.go) ui.click(m_names.button, need.go);
    ui.show("m_pImgFree", need.isFree);
    ui.show("Image_2", !need.isFree);
    ui.plain(m_names.need, need.name);
    const char* style = need.isMet() ? "check_main_have_value" : "check_main_have_value_red";
    if (need.leftSec)
        ui.countdown(m_names.have, "check_main_have_value_time", need.leftSec, {});
    else
        ui.text(m_names.have, style, need.write(need.has), need.write(need.needed));
    fitName();
}

// A long one may have what the number beside it leaves.
void NeedRow::fitName()
{
    auto* name = dynamic_cast<Text*>(ui.find(m_names.need));
    const auto* number = dynamic_cast<Text*>(ui.find(m_names.have));
    if (!name || !number) return;
    constexpr float kGap = 12;
    const auto leftOf = [](const Node& node) {
        return node.getPosition().x - node.getAnchorPoint().x * node.getContentSize().w;
    };
    const float begin = leftOf(*number) + number->getContentSize().w - number->getRenderedSize().w;
    const std::pair shown(name->getText(), begin);
    if (std::exchange(m_fitted, shown) == shown) return; // nothing is drawn anew
    const auto [width, height] = name->getContentSize();
    if (!m_nameWidth) m_nameWidth = width;
    const float left = leftOf(*name), most = std::max(m_nameWidth, begin - kGap - left);
    name->setContentSize({most, height}); // what it needs is known once it has all there is
    const float needed = std::clamp(name->getRenderedSize().w + 2, m_nameWidth, most);
    name->setContentSize({needed, height});
    name->setPosition({left + name->getAnchorPoint().x * needed, name->getPosition().y});
}
