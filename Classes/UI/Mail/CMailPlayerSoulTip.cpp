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
    constexpr float kBetween = 60;
    const float height = tip->getContentSize().h;
    const Vec2 head = tip->getParent()->toNodeSpace({shown.x, shown.y});
    const bool isBelow = head.y >= height + kBetween; // else above the head
    const float middle = head.y + (isBelow ? -1 : 1) * (kBetween + height / 2);
    tip->setPosition({tip->getPosition().x, middle + (tip->getAnchorPoint().y - 0.5f) * height});
    const bool isLeft = head.x < tip->getParent()->getContentSize().w / 2;
    for (const auto& [name, isHis] :
         {std::pair("m_pIndicateImg1", isLeft), std::pair("m_pIndicateImg2", !isLeft)}) {
        ui.show(name, isHis); // the arrow to the side where he stands
        Node* arrow = ui.find(Name<>(name));
        if (!arrow) continue;
        const Vec2 at = arrow->getPosition();
        arrow->setPosition({at.x, isBelow ? std::max(at.y, height - at.y) : std::min(at.y, height - at.y)});
        arrow->setRotation(isBelow ? 0 : 180);
    }
}
