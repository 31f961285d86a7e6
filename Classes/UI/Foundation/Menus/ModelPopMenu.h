#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

struct tModelPopMenuInfo { // one button of the ring
    int operation = 0;     // the owner's own number
    FilledText title, time, own, cost;
    std::string icon, costIcon; // without a cost icon there is no cost
    std::function<void()> click;
    bool redPoint = false, greenPoint = false;
    int pointCount = 0;
    std::function<void(Controls& cell)> finish = {}; // what is special about it, after the usual way
    bool leavesRing = false;                         // on the map others close it
};
using CPopMenuInfoVec = std::vector<tModelPopMenuInfo>;

// The ring of buttons around a building or an object of the map. The layouts know where so many buttons stand.
class ModelPopMenu final : public IBaseUIComponent, public IUserListener {
public:
    enum class MenuType { City, CityField, Map };
    enum class EAttachedObjectType { None, March };
    // It closes by a tap beside it. `closed` is called once, however that comes.
    static ModelPopMenu* create(
        Node& parent, MenuType type, CPopMenuInfoVec buttons, std::function<void()> closed = {});
    void close();
    Widget* getButton(int operation) const; // null: the ring has none
    // By its place from 0 on, or by its picture's name without folder and ending; "flag_" is any that begins so.
    Widget* findButton(const std::string& name) const;
    Node* getInfoNode() { return ui.find(Name<>("m_pInfoNode")); } // above the ring, for the owner to fill

    void setAttachedObjectID(uint64_t id, EAttachedObjectType type) { m_object = id, m_objectType = type; }
    bool isAttachedInObject(uint64_t id, EAttachedObjectType type) const
    {
        return id != 0 && id == m_object && type == m_objectType;
    }
    // The owner computes the costs anew, whenever the player or the bag changes.
    void setCostFunction(std::function<void(CPopMenuInfoVec&)> refresh) { m_refresh = std::move(refresh); }
    void UpdateMenuItemDisplay(float delaySec = 0);
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int /*attribute*/) override { UpdateMenuItemDisplay(); }
    // What a tap on the map may hit: the buttons, the background, and what the owner has put into the ring.
    const std::vector<Ref<Widget>>& getAllWidgetHasFunction() const { return m_touchable; }
    void registerTouchWidget(Widget* widget);
    void unregisterTouchWidget(const Widget* widget);

private:
    class Cell;
    void followPlayer();
    void fill(MenuType type);
    void addButton(const tModelPopMenuInfo& button, int place, const char* layout);
    void bindBackground();
    void onTouchable(Widget* widget, std::function<void()> click);
    CPopMenuInfoVec m_buttons;
    std::vector<Ref<Cell>> m_cells; // by button; null: it has no place
    std::vector<Ref<Widget>> m_touchable;
    std::function<void(CPopMenuInfoVec&)> m_refresh;
    uint64_t m_object = 0;
    EAttachedObjectType m_objectType = EAttachedObjectType::None;
    bool m_isClosing = false;
};
