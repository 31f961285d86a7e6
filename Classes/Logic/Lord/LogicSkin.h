#pragma once
#include "Logic/Manager.h"

struct CMSG_ATTRIBUTE_INFO;
struct CMSG_CHANGE_SKIN_RETURN;
struct CMSG_SYNC_SKIN_INFO;
struct CMSG_USE_SKIN_SUCESS;

// The looks of the player's castle. Of each type he may wear one skin: his own, or one that a buff lends him for a time.
class LogicSkin final : public Manager<LogicSkin> {
public:
    Signal<> skinChanged;                        // he wears another one
    Signal<> ownedChanged;                       // which he may wear
    static constexpr int kFirstOfficial = 10001; // of rulers; a type and a skin at once

    void init();
    void OnGameReloaded() override { m_state = {}; }
    bool requestUseSkin(int skin) const; // by the item that gives it; false: there is none
    bool requestChangeSkin(int skin) const;

    int getCurUsedSkinID() const { return m_state.worn; }
    void setCurUsedSkinID(int skin) { m_state.worn = skin; }
    int getCurUsedSkinType() const;                                             // 0: the castle as it is
    const std::map<int, int>& getCurHaveSkin() const { return m_state.usable; } // skin by type
    bool isHaveSkinByType(int type) const { return m_state.usable.contains(type); }
    bool isHaveSkinByID(int skin) const;
    void reloadCurHaveSkin();

private:
    void onAttributes(const CMSG_ATTRIBUTE_INFO& m);
    void onChanged(const CMSG_CHANGE_SKIN_RETURN& m);
    void onOwned(const CMSG_SYNC_SKIN_INFO& m);
    void onUsed(const CMSG_USE_SKIN_SUCESS& m);
    struct State {
        int worn = 0;
        std::set<int32_t> owned; // for good
        std::map<int, int> usable;
    } m_state;
};
