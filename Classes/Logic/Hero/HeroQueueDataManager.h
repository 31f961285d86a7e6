#pragma once
#include "Logic/Manager.h"
#include "Protocol/Lord/HeroMsg.h"

enum eQueueType { kMarchQueue, kDefenceQueue };

struct CityPlusStatus;

struct CandidateQueue { // heroes in the order in which the player placed them
    std::vector<int32_t> heroes;
};

// The teams of heroes that the player has prepared for marches and for the wall, and the marches that are out with
// their heroes and soldiers. Heroes who are out are marked so in their own records.
class HeroQueueDataManager final : public Manager<HeroQueueDataManager> {
public:
    static constexpr size_t SC_MAX_HERO_COUNT = 5, SC_MAX_QUEUE_COUNT = 5;
    static constexpr int kMostDefenders = 10;     // of the best wall
    using Queues = std::map<int, CandidateQueue>; // by their place, from 0
    using Soldiers = std::map<int, int64_t>;      // by soldier id

    Signal<> queuesChanged;   // the prepared ones
    Signal<> marchesChanged;  // who is out
    Signal<bool> noMarchLeft; // no further one may leave; true: the player can get more of them

    void init();
    void OnGameReloaded() override { m_state = {}; }

    bool canExpedition(); // tells why not
    bool haveExpedition() const { return !m_state.marches.empty(); }
    bool isAllHeroAtHome() const { return m_state.marches.empty(); }
    int getExpeditionQueueCount() const { return int(m_state.marches.size()); }
    const std::vector<int>* getExpeditionQueueByID(int march) const; // its heroes; null: it is not out
    int64_t getExpeditionSoldierNumByType(int type) const;
    int64_t getAllExpeditionSoldierNum() const;
    Soldiers getExpeditionSoldiers() const;    // of all marches
    void setAllHeroReturn();                   // the battle map that they were on is left
    void setPveQueue(std::vector<int> heroes); // held by a scene battle

    const Queues& getPresetQueueInfoByType(eQueueType type) const
    {
        return m_state.presets[type == kDefenceQueue];
    }
    const CandidateQueue* getPresetQueueInfoByIndex(eQueueType type, int index) const;
    const CandidateQueue& getDefendQueue() const;
    static bool isQueueInfoValid(const CandidateQueue* queue) { return queue && !queue->heroes.empty(); }
    static int getDefenderLimit();                            // for how many the wall has room
    static const CityPlusStatus* getMoreDefenders();          // the bonus that makes room; null: none runs
    static bool isQueueInfoFull(const CandidateQueue& queue); // nobody else can join the defenders
    bool isQueueInfoChanged(eQueueType type, const CandidateQueue& queue) const; // against the first one
    void onHeroPresetQueueInfoChanged(eQueueType type, int index, const CandidateQueue& queue);
    void requestSetDefendQueue(const CandidateQueue& queue, bool tells);
    void removePresetQueueInfoByIndex(eQueueType type, int index); // the later ones move up
    bool isHeroInOtherQueue(eQueueType type, int index, int hero) const;
    std::vector<int> getHeroInQueues(eQueueType type, int hero) const;

    void setAutoRecruitForUI(bool on);

private:
    struct March {
        std::vector<int> heroes;
        Soldiers soldiers;
    };
    void onCmsgHeroCandidateQueueInfo(const CMSG_HERO_CANDIDATE_QUEUE_INFO& m);
    void onCmsgHeroDefendQueueInfo(const CMSG_HERO_DEFINE_QUEUE_INFO& m);
    void onCmsgHeroQueueExpeditionInfo(const CMSG_HERO_QUEUE_EXPEDITION_INFO& m);
    void onCmsgHeroQueueArmyReturn(const CMSG_HERO_QUEUE_ARMY_RETURN& m);
    void sendPresets(eQueueType type, int index);
    void marchesAreOthers();

    struct State {
        std::array<Queues, 2> presets; // by eQueueType
        std::map<int, March> marches;
        std::vector<int> pveHeroes;
    } m_state;
    bool m_autoRecruit = true; // soldiers for a march are trained at once; a setting of the device
};

inline HeroQueueDataManager& queues()
{
    return HeroQueueDataManager::singleton();
}
