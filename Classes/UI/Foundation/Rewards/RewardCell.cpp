#include "UI/Foundation/Rewards/RewardCell.h"

#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Texts/FilledText.h"

static constexpr Name<Text> kCount{"m_pTextBag"}, kName{"m_pTextItemname"};

void RewardCell::setInfo(const RewardInfo& reward)
{
    constexpr float kGap = 20;
    const SRewardLook look = lookOf(reward);
    ui.image("m_pImageIcon", look.icon);
    ui.text(kCount, own, countOf(reward));
    Text* name = ui.find(kName);
    if (!name) return;
    TextInfo info = FilledText(name->getLayoutText(), {look.name}).get();
    colourByQuality(info, look.quality);
    ui.text(kName, info);

    const Text* count = ui.find(kCount);
    const Layout* whole = ui.find(Name<Layout>("m_pPanelTotalSize"));
    if (!count || !whole) return;
    const float room = whole->getContentSize().w - count->getContentSize().w - kGap;
    const float width = name->getRenderedSize().w;
    name->setScale(width > room && room > 0 ? room / width : 1);
}
