#pragma once
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/OffsetScrollView.h"
#include "Logic/GridMap/NewMapBase.h"
#include "Render/EffectWater.h"

// The ground of the player's city: a small picture of the whole at once, and over it the pictures around the view, which
// come and go as it moves. So a large city needs few large textures.
class NewCityMap final : public Node, public NewMapBase {
public:
    explicit NewCityMap(OffsetScrollView& view);
    ~NewCityMap() override;
    void doMoveMap(); // the view has moved or zoomed
    void update(float seconds) override;

    // Water that moves: on pictures of the ground, and on models (NewCityMap_Water.cpp).
    struct SWaterArgs {
        std::string name;
        Vec2 position;
        float scale = 1;
    };
    static void addOutcityWaterEffect(Node& holder);
    static void addIncityWaterEffect(Node& holder);
    // `models`: a JSON document that tells where each of them lies. Null: there is no such model.
    static Ref<EasySprite3D> addWater(const std::string& name, Node& parent, const std::string& models);
    static SWaterArgs jsonArrayTowaterArgs(const std::string& models, const std::string& name);
    static void applyWaterEffect(EffectWater& effect, const std::string& name); // as its own file says

private:
    struct Tile {
        Ref<Sprite> small, large; // large: null until its picture has come
        bool isAsked = false;
    };
    void addSmallPictures(const std::string& whole);
    void ask(GridPoint tile);
    void show(GridPoint tile, Ref<Texture> texture);
    void dropFarTiles();
    GridPoint getFirst() const; // of the tiles in view, with a margin
    GridPoint getEnd() const;
    Vec2 getCentre() const;
    bool isWanted(GridPoint tile) const;

    OffsetScrollView& m_view;
    Size m_tileSize;
    Vec2 m_lastCentre{-1000, -1000};
    float m_lastZoom = 0;
    std::map<GridPoint, Tile> m_tiles;
    std::vector<GridPoint> m_pending;                             // the nearest last
    std::shared_ptr<bool> m_alive = std::make_shared<bool>(true); // for pictures that come later
};
