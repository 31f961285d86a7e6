#pragma once
#include "Config/Xml/Camel.h"
#include "Engine/Core/Geometry.h"
#include "Logic/Manager.h"
#include "Protocol/MapMsg.h"
#include "Protocol/OperationActivityMsg.h"

#include <array>

struct SLocateCamelCity { // a dominion that camels are driven to
    int cityId = 0;       // 0: none lies there; -1: the map ends
    int level = 0;        // 4: the main one
    std::string icon, nameTid;
    static constexpr int kMain = 4;
};

// The events of the operations hub: when they run. In one of them camels walk over the kingdom map, and the player drives
// them to certain dominions.
class COperationActivityManager final : public Manager<COperationActivityManager> {
public:
    static constexpr int kCamels = 1; // a type of event
    Signal<const std::vector<CamelPosInfo>&> camelsCame;
    Signal<Vec2> camelFound; // the nearest one, after a search

    void init();
    void OnGameReloaded() override { m_state = {}; }

    unsigned GetActivityId(int type) const; // 0: it is not announced
    bool IsOperationRuning(int type) const;
    const CamelXml::Head* getCamelRow() const; // how the camels look and what they are called; null: unknown

    // What lies around a tile, by direction: the tags of the arrows around a camel.
    using Directions = std::array<SLocateCamelCity, 8>;
    static Directions GetNearestCamelCity(Vec2 tile);
    void requestCamels() const { send(CMSG_ALL_CAMELS_REQUEST{}); }
    void DoSearchCamel();
    void request_DRIVE_CAMEL(
        const SCamelSyncInfoBase& camel, int direction, const std::vector<QueueHeroInfo>& heroes);

private:
    void onConfig(const CMSG_SYNC_OPERATION_ACTION_CONFIG& m);
    void onCamels(const CMSG_ALL_CAMELS_RETURN& m);
    struct State {
        std::map<int, unsigned> events; // ids by type
        uint32_t camelArt = 11;
        uint32_t driven = 0; // the camel that the player drives: he looks for that one first
        bool isSearching = false;
    } m_state;
};
