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

static Node* addHolder(Node& host, const Size& size) // in its middle, as large as there is room
{
    const auto holder = make<Node>();
    const Size room = host.getContentSize();
    holder->setPosition({room.w / 2, room.h / 2});
    if (room.w > 0 && room.h > 0) holder->setScale(std::min(room.w / size.w, room.h / size.h));
    host.addChild(holder);
    return holder.get();
}

LeagueFlagCell* LeagueFlagCell::create(int flag, Node* host, Light light)
{
    if (flag < 0 || !host) return nullptr;
    constexpr auto kHolder = "Node_Flag";
    Node* holder = host->getChildByName(kHolder); // a layout may have it, still empty
    Node* there = holder && !holder->getChildren().empty() ? holder->getChildren().front().get() : nullptr;
    auto* cell = dynamic_cast<LeagueFlagCell*>(there);
    if (!cell) {
        const auto made = makeCell<LeagueFlagCell>();
        if (!made) return nullptr;
        cell = made.get();
        cell->setAnchorPoint({0.5f, 0.5f});
        if (!holder) holder = addHolder(*host, cell->getContentSize()), holder->setName(kHolder);
        holder->removeAllChildren();
        holder->addChild(made);
    }
    cell->setInfo(flag);
    cell->ui.show("m_pNodeLight", light == Light::On);
    return cell;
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
