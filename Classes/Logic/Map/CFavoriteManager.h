#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Map/FavoriteMsg.h"

enum eFavoriteType { kFavoriteSign, kFavoriteFriend, kFavoriteEnemy, kFavoriteAll };

// The places on the map that the player has noted.
class CFavoriteManager final : public Manager<CFavoriteManager> {
public:
    static constexpr size_t kMost = 100, kNameBytes = 24;
    Signal<> listCame; // to be shown
    Signal<> changed;  // one was stored or deleted

    void init();
    void OnGameReloaded() override { m_state = {}; }

    void sendMsgToRequestFavoriteInfo(); // and shows them
    void learn();                        // only asks, and only if they are not known yet
    void sendMsgToRequestUpdateFavoriteInfo(const FavoriteData& favorite) const
    {
        send(CMSG_UPDATE_FAVORITE_REQUEST{.favorite = favorite});
    }
    void sendMsgToDelFavoriteInfo(uint32_t server, int x, int y) const;
    const std::vector<FavoriteData>& getFavoriteInfo() const { return m_state.favorites; }
    std::vector<FavoriteData> getFavoriteInfo(eFavoriteType type) const;
    const FavoriteData* find(uint32_t server, int x, int y) const; // null: the place is not noted
    eFavoriteType getFavoriteType() const { return m_state.type; } // the tab that is shown next
    void setFavoriteType(eFavoriteType type) { m_state.type = type; }

private:
    void onList(const CMSG_FAVORITE_INFO_RETURN& m);
    void onStored(const CMSG_UPDATE_FAVORITE_RETURN& m);
    void onDeleted(const CMSG_DEL_FAVORITE_RETURN& m);
    struct State {
        std::vector<FavoriteData> favorites;
        eFavoriteType type = kFavoriteAll;
        bool isKnown = false;
        Pending learning; // the answer shows nothing
    } m_state;
};
