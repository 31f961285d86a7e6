#pragma once
#include "Config/Xml/Soul.h"
#include "Logic/Manager.h"
#include "Protocol/Lord/HeroSoulMsg.h"

struct ClientHeroSoulInfo : HeroSoulInfo {
    const SoulXml::Cell* cell() const; // of its level; null: the table has none
    int soulChoice() const;            // 0: it fits everywhere
};

// The player's souls, worn by heroes or waiting in the bag.
class CSoulManager final : public Manager<CSoulManager> {
public:
    static constexpr size_t kMost = 400;             // in the bag
    using Souls = std::map<int, ClientHeroSoulInfo>; // by uid
    Signal<> soulsChanged;
    Signal<const CMSG_HERO_SOUL_EMBED_RESULT&> embedded; // a hero wears another one
    Signal<bool> strengthened;                           // false: the server refused

    void init();
    void OnGameReloaded() override { m_state = {}; }
    const ClientHeroSoulInfo* getHeroSoulInfo(int uid) const;
    const ClientHeroSoulInfo* getHadUsedSoul(int uid) const { return lookUp(m_state.used, uid); }
    const Souls& bagSouls() const { return m_state.bag; }
    int getSoulNumByID(int soul) const;  // in the bag
    int getSoulNumByLv(int level) const; // of that level at least, worn ones too
    // Those in the bag that fit, the best first. Choice -1: any of them.
    std::vector<const ClientHeroSoulInfo*> getUseSoul(int exceptUid, int choice) const;
    bool isHadMaxSoul() const { return m_state.bag.size() >= kMost; }
    bool reqEmbed(int hero, int slot, int uid) const;
    bool reqStrengthen(int uid, const std::vector<int>& material) const;

private:
    void onSouls(const CMSG_SYNC_HERO_SOUL& m);
    void onGained(const CMSG_SYNC_ADD_HERO_SOUL& m);
    void onEmbedded(const CMSG_HERO_SOUL_EMBED_RESULT& m);
    void onStrengthened(const CMSG_HERO_SOUL_STRENGTHEN_RESULT& m);
    void told(); // heroes first, then the screens

    struct State {
        Souls bag, used;
    } m_state;
};
