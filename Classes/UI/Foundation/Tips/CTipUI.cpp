#include "UI/Foundation/Tips/CTipUI.h"

#include "Engine/App/View.h"
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/UIManager.h"

Ref<CTipUI> CTipUI::create(const std::vector<TipInfoEx>& gains)
{
    if (gains.empty()) return {};
    const int shown = std::min(kMost, int(gains.size()));
    auto tip = make<CTipUI>();
    tip->load(numbered("ui/message_prompt_%d.csb", shown));
    tip->showInfo(gains);
    return tip;
}

void CTipUI::showInfo(const std::vector<TipInfoEx>& gains)
{
    for (int i = 0; i < kMost && i < int(gains.size()); ++i) {
        const TipInfoEx& gain = gains[i];
        const char* picture = numbered("m_pImgItem_%d", i + 1);
        ui.show(picture, !gain.icon.empty());
        if (!gain.icon.empty()) ui.image(picture, gain.icon);
        if (gain.count) ui.text(numbered("m_pTextItem_Num_%d", i + 1), gain.count.get());
    }
    CUIWalkForNodes(this, [](Node& node) { node.setCascadeOpacity(true); });
}

void CTipUIManager::showTip(const std::vector<TipInfoEx>& gains)
{
    static constexpr int kLevel = 18;
    static constexpr size_t kMostTips = 5;
    const auto tip = CTipUI::create(gains);
    if (!tip || !UIManager::singleton().addGameUI(tip.get(), kLevel)) return;
    tip->setAnchorPoint({0.5f, 0.5f});
    tip->runAction(act::sequence(act::delay(2), act::fadeOut(0.5f), act::callWith([this](Node& node) {
                                     std::erase_if(
                                         m_tips, [&](const auto& shown) { return shown.get() == &node; });
                                     node.removeFromParent();
                                 })));
    m_tips.push_back(tip);
    if (m_tips.size() > kMostTips) {
        m_tips.front()->removeFromParent();
        m_tips.erase(m_tips.begin());
    }
    place();
}

void CTipUIManager::place()
{
    const Size view = View::singleton().getDesignSize();
    float y = view.h * 2 / 3 - 20;
    for (auto tip = m_tips.rbegin(); tip != m_tips.rend(); ++tip) {
        (*tip)->setPosition({view.w / 2, y});
        y += (*tip)->getContentSize().h;
    }
}
