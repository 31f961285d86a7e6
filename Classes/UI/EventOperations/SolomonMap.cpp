#include "UI/EventOperations/SolomonMap.h"

#include "Config/Lord.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/Games/SolomonManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IEffect.h"

static const char* layoutOf(int map)
{
    return map == 2 ? "ui/event_operations_solomon_map2.csb"
        : map == 3  ? "ui/event_operations_solomon_map3.csb"
                    : "ui/event_operations_solomon_map1.csb";
}

SolomonMap::SolomonMap(int map) : IBaseUIComponent(layoutOf(map)), m_map(map) {}

void SolomonMap::bindController()
{
    constexpr float kEachSec = 0.06f, kFallSec = 0.2f, kHeight = 60;
    const auto* map = SolomonManager::getMap(m_map);
    const size_t fields = map ? map->getDataArr().size() : 0;
    for (size_t i = 0; i <= fields; ++i) {
        const char* name = numbered("m_pImg%d", int(i));
        Node* field = ui.reader.FindController(name);
        if (!field) break;
        const Vec2 place = field->getPosition();
        m_fields.push_back({field, place});
        const auto* row = i ? map->getCellByIndex(unsigned(i) - 1) : nullptr;
        if (!row) continue;
        ui.image(numbered("m_pImgIcon%d", int(i)), row->Icon);
        constexpr int kAsks = 15102;
        const Size size = field->getContentSize();
        IEffect* sign =
            row->Type == SolomonManager::kQuestion ? IEffect::createFromID(kAsks, field) : nullptr;
        if (sign) sign->setPosition({size.w / 2, size.h / 2});
        field->setPosition(place + Vec2{0, kHeight});
        field->setVisible(false);
        field->runAction(act::sequence(
            act::delay(float(i) * kEachSec), act::show(), act::easeOut(act::moveTo(kFallSec, place))));
    }
    if (m_fields.empty()) return;
    m_head = makeCell<IBaseUIComponent>("ui/event_operations_solomon_head.csb");
    if (!m_head) return;
    const auto* portrait =
        CLordHeadConfig::singleton().getHeadInfo(int(GetMainPlayer()->getValue(kAttrPortrait)));
    if (portrait) m_head->ui.image("m_pImgIcon", portrait->circleicon);
    m_fields[0].node->getParent()->addChild(Ref<Node>(m_head), 1);
    setCurPos(0);
}

Vec2 SolomonMap::placeOf(int field) const
{
    const auto& [node, place] = m_fields[size_t(field)];
    const Size size = node->getContentSize(), own = m_head->getContentSize();
    const Vec2 anchor = node->getAnchorPoint();
    return {place.x + (0.5f - anchor.x) * size.w - own.w / 2, place.y + (0.6f - anchor.y) * size.h};
}

void SolomonMap::setCurPos(int field)
{
    m_field = field >= 0 && field < countFields() ? field : 0;
    if (!m_head) return;
    m_head->stopAllActions();
    m_head->setPosition(placeOf(m_field));
}

void SolomonMap::moveBy(int steps, std::function<void()> arrived)
{
    constexpr float kJumpSec = 0.4f, kHeight = 50;
    const int target = std::clamp(m_field + steps, 0, std::max(0, countFields() - 1));
    std::vector<act::Interval> way;
    for (int field = m_field + 1; m_head && field <= target; ++field)
        way.push_back(act::jumpTo(kJumpSec, placeOf(field), kHeight, 1));
    m_field = target;
    way.push_back(act::call(std::move(arrived)));
    (m_head ? static_cast<Node&>(*m_head) : *this).runAction(act::sequence(std::move(way)));
}
