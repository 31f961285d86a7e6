#include "UI/Foundation/Rewards/RewardCell.h"

#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Texts/FilledText.h"

static constexpr Name<Text> kItemCount{"m_pTextBag"}, kItemName{"m_pTextItemname"};

void RewardCell::setInfo(const RewardInfo& reward)
{
    constexpr float kGap = 20;
    const SRewardLook look = lookOf(reward);
    ui.image("m_pImageIcon", look.icon);
    ui.text(kItemCount, own, countOf(reward));
    Text* name = ui.find(kItemName);
    if (!name) return;
    TextInfo info = FilledText(name->getLayoutText(), {look.name}).get();
    colourByQuality(info, look.quality);
    ui.text(kItemName, info);

    const Text* count = ui.find(kItemCount);
    const Layout* whole = ui.find(Name<Layout>("m_pPanelTotalSize"));
    if (!count || !whole) return;
    const float room = whole->getContentSize().w - count->getRenderedSize().w - kGap;
    if (room > 0) name->setContentSize({room, name->getContentSize().h}); // a longer name is painted smaller
}
