#include "UI/League/LeagueFlagCell.h"

#include "Config/Xml/League.h"

LeagueFlagIcon::LeagueFlagIcon(int kind)
    : IBaseUIComponent(kind == Emblem ? "ui/alliance_flag_cell_2.csb" : "ui/alliance_flag_cell_3.csb"),
      m_kind(kind)
{
}

void LeagueFlagIcon::setInfo(int value)
{
    const auto* parts = FlagXml::singleton().getHeadByKey(m_kind);
    if (!parts) return;
    const auto* part = parts->getCellByKey(value);
    if (!part) part = parts->getCellByIndex(0);
    if (part) ui.image("m_pImageIcon", part->flag_icon);
}

LeagueFlagCell* LeagueFlagCell::create(int flag, Node* host, Light light)
{
    if (flag < 0 || !host) return nullptr;
    constexpr auto kHolder = "Node_Flag";
    if (const Node* there = host->getChildByName(kHolder))
        if (auto* cell = dynamic_cast<LeagueFlagCell*>(there->getChildren().front().get()))
            return cell->setInfo(flag), cell->ui.show("m_pNodeLight", light == Light::On), cell;
    const auto cell = makeCell<LeagueFlagCell>();
    if (!cell) return nullptr;
    auto holder = make<Node>();
    holder->setName(kHolder);
    const Size room = host->getContentSize(), size = cell->getContentSize();
    holder->setPosition({room.w / 2, room.h / 2});
    if (room.w > 0 && room.h > 0) holder->setScale(std::min(room.w / size.w, room.h / size.h));
    cell->setAnchorPoint({0.5f, 0.5f});
    cell->setInfo(flag);
    cell->ui.show("m_pNodeLight", light == Light::On);
    holder->addChild(cell);
    host->addChild(holder);
    return cell.get();
}

void LeagueFlagCell::setInfo(int flag)
{
    showPart("m_pNodeBg", LeagueFlagIcon::Cloth, flag >> 4 & 15);
    showPart("m_pNodeIcon", LeagueFlagIcon::Emblem, flag & 15);
}

void LeagueFlagCell::showPart(const char* name, int kind, int value)
{
    Node* node = ui.find(Name<>(name));
    if (!node) return;
    auto* icon = dynamic_cast<LeagueFlagIcon*>(node->getChildByTag(kind));
    if (!icon) {
        const auto made = makeCell<LeagueFlagIcon>(kind);
        if (!made) return;
        made->setAnchorPoint({0.5f, 0.5f});
        node->addChild(made, 0, kind);
        icon = made.get();
    }
    icon->setInfo(value);
}
