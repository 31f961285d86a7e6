#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/IBaseUIComponent.h"

// Above the ring of buttons: what was tapped and where it is. A star notes the place.
class MenuInfo_CoordOnly : public IBaseUIComponent {
public:
    explicit MenuInfo_CoordOnly(const char* layout = "ui/building_text_1.csb") : IBaseUIComponent(layout) {}
    void setCoord(int x, int y, const std::string& favouriteName = {});
    void setTitle(const std::string& name) { ui.plain("m_pTextName", name); }
};

// With what is left in a field; it falls while somebody gathers there.
class MenuInfo_Resource final : public MenuInfo_CoordOnly {
public:
    MenuInfo_Resource() : MenuInfo_CoordOnly("ui/building_text.csb") {}
    void setResource(const SResourceSyncInfoBase& field, int64_t receivedMs);
};

// With what a march is about, and its time.
class MenuInfo_March final : public MenuInfo_CoordOnly {
public:
    MenuInfo_March() : MenuInfo_CoordOnly("ui/building_text_2.csb") {}
    void setExpedition(const ModelMarchInfo& march);

private:
    void askName(int64_t player);
};

template <class Info>
Ref<Info> makeInfo(const std::string& name, int x, int y)
{
    auto info = makeCell<Info>();
    if (!info) return info;
    info->setTitle(name);
    info->setCoord(x, y, name);
    return info;
}
