#include "UI/Mail/CMailPlayerSoulTip.h"

#include "Config/Item.h"

static constexpr int kSlots = 5;

void CMailPlayerSoulTip::bindController()
{
    for (int i = 1; i <= kSlots; ++i)
        ui.localise(numbered("m_pText_no_%d", i));
}

void CMailPlayerSoulTip::initData(const SPlayerSouls& shown)
{
    for (int i = 1; i <= kSlots; ++i) {
        const SlotsInfo soul = size_t(i) <= shown.souls.size() ? shown.souls[size_t(i - 1)] : SlotsInfo();
        const bool isWorn = soul.unSoulID > 0;
        ui.show(numbered("m_pText_no_%d", i), !isWorn);
        ui.show(numbered("m_pImgSoul_%d", i), isWorn);
        ui.show(numbered("m_pTextLv_%d", i), isWorn);
        if (!isWorn) continue;
        if (const auto* item = ItemConfig::singleton().getItemInofByID(soul.unSoulID))
            ui.image(numbered("m_pImgSoul_%d", i), item->IconFile);
        ui.image(numbered("m_pImgSoulBg_%d", i), ItemConfig::singleton().getSoulQuality(soul.unSoulID, true));
        ui.text(numbered("m_pTextLv_%d", i), own, soul.ucLevel);
    }
    Node* tip = ui.find(Name<>("m_pNode"));
    if (!tip || !tip->getParent()) return;
    const float height = tip->getContentSize().h, most = tip->getParent()->getContentSize().h - height;
    const Vec2 head = tip->getParent()->toNodeSpace({shown.x, shown.y});
    const float y = head.y - height - 60; // below the head
    tip->setPosition({tip->getPosition().x, std::clamp(y, 0.f, std::max(0.f, most))});
    const bool isLeft = head.x < tip->getParent()->getContentSize().w / 2;
    ui.show("m_pIndicateImg1", isLeft); // the arrow to the side where he stands
    ui.show("m_pIndicateImg2", !isLeft);
}
