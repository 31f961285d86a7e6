#pragma once
#include "Config/Xml/Lord.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/EffectSum.h"
#include "Logic/Manager.h"
#include "Logic/RunningJob.h"
#include "Protocol/LordEquipMsg.h"

#include <optional>
#include <set>

// The lord's equipment: pieces worn in eight places and pieces in the store, their gems, the suits, and the piece on the
// anvil. A piece is known by its id; what kind it is (configId) changes when it is improved.
class LogicLordEquipment final : public Manager<LogicLordEquipment>, public ILogicState {
public:
    static constexpr int kPlaces = 8, kMost = 200, kSockets = 4;
    using Pieces = std::vector<LordEquipBase>;
    using Row = Lord_equipXml::Cell;

    Signal<> piecesChanged, suitsChanged, forgeChanged;
    Signal<int> pieceCame; // a new one

    void init();
    void OnGameReloaded() override { m_state = {}; }
    int getType() const override { return 8; }
    void calculateState() override;

    // Pieces
    const std::vector<LordEquipInfo>& GetUseEquipment() const { return m_state.worn; }
    const LordEquipBase* FindEquipment(int piece) const;    // null: he has none
    const LordEquipInfo* FindUseEquipment(int piece) const; // null: it is not worn
    int GetSlotEquipID(int slot) const;                     // 0: free
    Pieces GetAllEquipments() const;                        // the store's first; without the one on the anvil
    Pieces GetEquipmentCountByType(int part, bool onlyWearable) const;
    int GetEquipFreeCount() const;
    int GetEquipPower(int piece) const;
    EffectSum effectsOf(int piece) const; // with its gems
    bool HasBestGem(int piece, int socket) const; // a better one than it has lies in the bag
    bool IsNewEquipment(int piece) const { return m_state.fresh.count(piece); }
    bool HasNewEquipment() const { return !m_state.fresh.empty(); }
    void SetEquipmentOld(int piece) { m_state.fresh.erase(piece); }
    static const Row* rowOf(int config) { return Lord_equipXml::singleton().getCellByKey(config); }
    static bool isWearable(const Row& row);
    static int partOf(int slot);             // 0: there is no such place
    static bool IsSlotUnLock(int slot);
    static int unlockLevel(int slot);        // of the smithy
    int GetEquipSlot(int part) const;        // a free place, else the first one; -1: none is open

    bool requestSetEquip(int piece, int slot) const
    {
        return send(CMSG_LORD_EQUIP_PUT{.equipId = piece, .slot = uint8_t(slot)});
    }
    bool requestSetGem(int piece, int socket, int gem, int removalItem = 0) const;
    bool requestDestroyEquip(int piece) const { return send(CMSG_LORD_EQUIP_DECOMPOSE{.equipId = piece}); }

    // Suits
    const std::vector<LordEquipPackageInfo>& GetEquipSuit() const { return m_state.suits; }
    bool requestAddSuit(const std::string& name) const;
    bool requestSaveSuit(const LordEquipPackageInfo& suit) const { return send(CMSG_LORD_PACKAGE_SET{.suit = suit}); }
    bool requestUseSuit(int index) const;

    // The anvil
    const CMSG_LORD_EQUIP_MERGE_SYN& GetLordEquipForgeInfo() const { return m_state.forge; }
    bool IsForging() const { return m_state.forge.endTime > 0; }
    bool IsForging(int piece) const { return piece && IsForging() && m_state.forge.equipId == piece; }
    RunningJob job() const;
    bool isFinished() const; // it waits to be taken
    static int GetNextForgeEquipID(int config); // the next step; 0: it is the last
    static std::vector<int> GetEquipAdvanceSheet(int config); // all steps, the first one first
    static int GetFirstEquipByPart(int part);
    static int GetReduceForgeTime(int seconds); // with the smithy's help
    int pieceToUse(int config) const; // what this step is forged from; 0: none is there, or needed
    bool canForge(int config) const;  // piece, material, steel and a free anvil
    int64_t goldToForge(int config) const; // for the time
    bool requestForge(int config) const;
    bool requestGoldForge(int config) const;
    bool requestFinish() const { return IsForging() && send(CMSG_LORD_EQUIP_GOLD_SPEED_MERGE{}); }
    bool tryGetEquip() const; // takes the finished piece, while there is room

private:
    void onSync(const CMSG_LORD_EQUIP_SYN& m);
    void onNew(const CMSG_LORD_NEW_EQUIP_SYN& m);
    void onPut(const CMSG_LORD_EQUIP_PUT_RETURN& m);
    void onGem(const CMSG_LORD_GEM_PUT_RETURN& m);
    void onDecomposed(const CMSG_LORD_EQUIP_DECOMPOSE_RETURN& m);
    void onSuitAdded(const CMSG_LORD_PACKAGE_ADD_RETURN& m);
    void onSuitSet(const CMSG_LORD_PACKAGE_SET_RETURN& m);
    void onSuitUsed(const CMSG_LORD_PACKAGE_USE_RETURN& m);
    void onForge(const CMSG_LORD_EQUIP_MERGE_SYN& m);
    LordEquipBase* find(int piece);
    void told();

    struct State {
        Pieces bag;
        std::vector<LordEquipInfo> worn;
        std::vector<LordEquipPackageInfo> suits;
        std::set<int> fresh; // not looked at yet
        CMSG_LORD_EQUIP_MERGE_SYN forge;
        DelayCallerPtr forgeEnd;
    } m_state;
};
