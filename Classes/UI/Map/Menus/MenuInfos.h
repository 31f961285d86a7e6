#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/IBaseUIComponent.h"

// Above the ring of buttons: what was tapped and where it is. A star notes the place, a button beside it tells others.
class MenuInfo_CoordOnly : public IBaseUIComponent {
public:
    explicit MenuInfo_CoordOnly(const char* layout = "ui/building_text_1.csb") : IBaseUIComponent(layout) {}
    void setCoord(int x, int y);
    void setTitle(const std::string& name);
    void setShare(const std::string& line); // of the chat; empty: nobody is told

private:
    std::string m_share;
};

// With what is left in a field; it falls while somebody gathers there.
class MenuInfo_Resource final : public MenuInfo_CoordOnly {
public:
    MenuInfo_Resource() : MenuInfo_CoordOnly("ui/building_text.csb") {}
    void setResource(const SResourceSyncInfoBase& field, int64_t receivedMs);
    void setWorker(const std::string& name); // above it all
};

// With what a march is about, and its time.
class MenuInfo_March final : public MenuInfo_CoordOnly {
public:
    MenuInfo_March() : MenuInfo_CoordOnly("ui/building_text_2.csb") {}
    void setExpedition(const ModelMarchInfo& march);
    void askName(int64_t player); // its owner's: nobody has told it yet
};

// What the line of a march leads to, and when it arrives.
class MenuInfo_MarchLine final : public MenuInfo_CoordOnly {
public:
    void setInfo(const ModelMarchInfo& march);
};

template <class Info>
Ref<Info> makeInfo(const std::string& name, int x, int y)
{
    auto info = makeCell<Info>();
    if (!info) return info;
    info->setTitle(name);
    info->setCoord(x, y);
    return info;
}
