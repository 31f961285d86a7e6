#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// Whatever is a picture with a level and a name: harbours, computer leagues, invaders, what players and leagues put
// up. Which picture and which name, each kind says for itself.
class MapPlaceModel final : public MapBaseModel {
public:
    struct Look {
        std::string picture;
        FilledText name;
        const SceneModelInfo* model = nullptr; // in place of the picture
        int level = 0;                         // 0: none
        float life = -1;                       // in percent; below 0: it can't be hurt
        float size = 1;
        int64_t endSec = 0;       // when it leaves; it is told by turns with its life
        bool isProtected = false; // for ever
        bool isMarked = false;
        bool hasStar = false; // beside its level
    };
    using Describe = Look (*)(const MapObject& object);
    explicit MapPlaceModel(Describe describe) : MapBaseModel("scene/map_place.csb"), m_describe(describe) {}
    void show(const MapObject& object) override;

private:
    void tick();
    const Describe m_describe;
    Look m_look;
    int m_seconds = 0;
};

template <MapPlaceModel::Describe kDescribe>
Ref<MapBaseModel> makePlace(const MapObject&)
{
    return makeCell<MapPlaceModel>(kDescribe);
}

Ref<MapBaseModel> makeThirdCastle(const MapObject& object); // of a league that the computer plays
