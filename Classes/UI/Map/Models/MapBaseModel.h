#pragma once
#include "Base/LookUp.h"
#include "Base/PartOf.h"
#include "Logic/Map/MapObjects.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

class NodeTreeOrderDrawer;
struct SceneModelInfo;

// What stands on the map for one object: upright pictures on the ground, and a plate in the flat layer above. The layout
// holds both; "m_pLayerName" is the plate, "m_pMenuNode" where the ring of buttons opens. A model is used again for
// another object of its kind, so `show` sets all that may differ.
class MapBaseModel : public IBaseUIComponent {
public:
    explicit MapBaseModel(const char* layout) : IBaseUIComponent(layout) {}
    virtual void show(const MapObject& object) = 0;
    virtual void playDeath(std::function<void()> atEnd) { atEnd(); }

    void initController(NodeTreeOrderDrawer& drawer); // hands over the plate
    void placeAt(Vec2 tile);
    bool covers(Vec2 screen) const;            // its picture
    Vec2 getMenuPlace() const;                 // on the screen
    virtual void playHighlightEffect(bool on); // while its menu is open
    void playFoundEffect();                    // the player looked for it
    void playHitEffect(int effect, float seconds);
    void setNameVisible(bool visible); // beside an open menu there is no room for it
    void setVisible(bool visible) override;

protected:
    void fall(const std::string& dead, std::function<void()> atEnd, float liesSec = 1.2f); // and fades
    void keepEffects(const char* holder, std::vector<int> ids); // those that run already go on; 0: none
    void showPicture(const std::string& file) { ui.image("m_pLayerModel", file); }
    void showModel(const SceneModelInfo& model); // its picture, as large and where the table wants it
    void showFigure(const SceneModelInfo* model, const std::string& usual, float size = 1);
    void showLevel(int level);
    void showName(const FilledText& name);

private:
    NodeTreeOrderDrawer* m_drawer = nullptr;
    std::map<std::string, std::vector<int>> m_effects; // by holder
    std::optional<Vec2> m_picturePlace;                // in the layout
};

// All that the view needs to know of a kind. Each kind is one static object in its own file.
struct MapKindInfo {
    enum TapOrder { Bosses, Camels, Buildings, Rest }; // who is hit first where pictures overlap
    Ref<MapBaseModel> (*make)(const MapObject& object) = nullptr;
    void (*tapped)(const MapObject& object) = nullptr; // opens its menu or its screen; null: nothing happens
    TapOrder tapOrder = Rest;
};
class MapKinds final : public Single<MapKinds> {
public:
    void init() { PartOf<MapKinds>::addAll(*this); }
    void add(MapKind kind, MapKindInfo info) { m_kinds[kind] = info; }
    const MapKindInfo* find(MapKind kind) const { return lookUp(m_kinds, kind); }

private:
    std::map<MapKind, MapKindInfo> m_kinds;
};
using MapKindPart = PartOf<MapKinds>;
