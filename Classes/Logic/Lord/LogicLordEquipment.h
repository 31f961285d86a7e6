#pragma once
#include "Config/Xml/Lord.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/EffectSum.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Logic/RunningJob.h"
#include "Protocol/Lord/LordEquipMsg.h"

#include <optional>
#include <set>

// The lord's equipment: pieces worn in eight places and pieces in the store, their gems, the suits, and the piece on the
// anvil. A piece is known by its id; what kind it is (configId) changes when it is improved.
class LogicLordEquipment final : public Manager<LogicLordEquipment>, public ILogicState {
public:
    static constexpr int kPlaces = 8, kMost = 200, kSockets = 4;
    static constexpr int kLastStep = 20; // what lies above is awakened, not forged
    using Pieces = std::vector<LordEquipBase>;
    using Row = Lord_equipXml::Cell;

    Signal<> piecesChanged, suitsChanged, forgeChanged;
    Signal<> putOnOrOff;    // one of the pieces
    Signal<int> pieceTaken; // from the anvil; 0: it was only played
    Signal<> suitPutOn, editedSuitChanged;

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
    Pieces GetEquipmentCountByID(int config) const; // of one kind
    int GetEquipFreeCount() const;
    int GetEquipPower(int piece) const;
    EffectSum effectsOf(int piece) const;         // with its gems
    bool HasBestGem(int piece, int socket) const; // a better one than it has lies in the bag
    bool IsNewEquipment(int piece) const { return m_state.fresh.count(piece); }
    bool HasNewEquipment() const { return !m_state.fresh.empty(); }
    void SetEquipmentOld(int piece) { m_state.fresh.erase(piece); }
    static const Row* rowOf(int config) { return Lord_equipXml::singleton().getCellByKey(config); }
    static bool isWearable(const Row& row);
    static int partOf(int slot); // 0: there is no such place
    static bool IsSlotUnLock(int slot);
    static int unlockLevel(int slot);  // of the smithy
    int GetEquipSlot(int part) const;  // a free place, else the first one; -1: none is open
    static int IsUnlockPart(int part); // the smithy's level that opens it; 0: it is open
    enum class WhyNot { Nothing, LordLevel, Smithy };
    WhyNot whyNotWear(int piece) const;

    bool requestSetEquip(int piece, int slot) const
    {
        return send(CMSG_LORD_EQUIP_PUT{.equipId = piece, .slot = uint8_t(slot)});
    }
    bool requestSetGem(int piece, int socket, int gem, int removalItem = 0) const;
    bool requestDestroyEquip(int piece) const { return send(CMSG_LORD_EQUIP_DECOMPOSE{.equipId = piece}); }

    // Suits. One is edited at a time: what is put into its places is worn only when it is saved and used.
    const std::vector<LordEquipPackageInfo>& GetEquipSuit() const { return m_state.suits; }
    static int64_t costOfSuit(size_t number); // of the next one, counted from 1; -1: there are no more
    bool requestAddSuit(const std::string& name) const;
    bool requestUseSuit(int index) const;
    void requestEditSuit(int index);
    void endEditSuit();
    bool isEditingSuit() const { return m_state.edited.has_value(); }
    const LordEquipPackageInfo* GetEquipEditSuitInfo() const
    {
        return isEditingSuit() ? &*m_state.edited : nullptr;
    }
    bool IsEditSuitInfoHasChange() const; // against the saved one
    void requestEditSuitName(const std::string& name);
    void requestSetSuitSlot(int piece, int slot); // 0: the place is left free
    int GetEditSuitSlot(int piece) const;         // -1: it is not in there
    bool requestSaveSuit();
    bool isSavingSuit() const; // as he has changed it

    // What is made of what
    static int GetNextForgeEquipID(int config); // the next step; 0: it is the last
    static int GetNextForgeGemID(int gem);
    static int GetNextForgeMaterialID(int material);
    static std::vector<int> GetEquipAdvanceSheet(int config); // all steps, the first one first
    static std::vector<int> GetGemAdvanceSheet(int gem);
    static std::vector<int> GetMaterialAdvanceSheet(int material);
    static int GetEquipClassLev(int config); // its step, counted from 1
    static int GetFirstEquipByPart(int part);
    enum class Upgrade { None, Forge, Awake, AwakeAgain };
    Upgrade getEquipUpgradeStatus(int piece) const;
    bool isEquipEnableWakeUp(int piece) const { return getEquipUpgradeStatus(piece) >= Upgrade::Awake; }
    static int GetHonourForgeEquipID(int config); // what awakening makes of it; 0: nothing
    static std::vector<const Row*> getAllHonourRandomEffect(int config); // all that it could have become
    Pieces getHonourEquipsByPart(int part) const; // those that can be awakened, the one on the anvil, too
    void sortEquipment(Pieces& pieces) const;     // worn ones first, then the best

    // The anvil
    const CMSG_LORD_EQUIP_MERGE_SYN& GetLordEquipForgeInfo() const { return m_state.forge; }
    bool IsForging() const { return m_state.forge.endTime > 0; }
    bool IsForging(int piece) const { return piece && IsForging() && m_state.forge.equipId == piece; }
    RunningJob job() const;
    bool isFinished() const;                     // it waits to be taken
    static int64_t goldForTime(int64_t seconds); // no part of it is free
    static int GetReduceForgeTime(int seconds);  // with the smithy's help
    struct Recipe {
        const Row* row = nullptr; // what comes of it
        int piece = 0;            // what it is made from; 0: none is there, or needed
        bool needsPiece = false, isAwakening = false;
        std::vector<ItemCount> materials;
        int steel = 0, seconds = 0;
        int64_t gold = 0; // for the time
    };
    Recipe getRecipe(int config, int piece = 0) const; // without a piece it takes the first that will do
    enum class Obstacle { None, Unknown, Busy, LordLevel, Missing, StoreFull };
    Obstacle whyNotForge(const Recipe& recipe) const;
    static bool isPlayed(); // in the tutorial: nothing is used up, nothing comes of it, no server hears
    bool requestForge(const Recipe& recipe);
    bool requestGoldForge(const Recipe& recipe) const;
    bool requestFinish() const { return IsForging() && send(CMSG_LORD_EQUIP_GOLD_SPEED_MERGE{}); }
    bool SendItemSpeedUp(int item, int count) const
    {
        return send(CMSG_LORD_EQUIP_ITEM_SPEED_MERGE{.itemId = item, .count = count});
    }
    bool hasRoomToTake() const; // a piece that is improved has its room already
    bool tryGetEquip();         // takes the finished piece, while there is room

    // Gems and materials: several become one of the next kind, and one several of the kind below.
    static ItemCount madeFrom(int item); // what one of it is made from; none: {}
    static int mostToMerge(int item);
    bool requestMerge(int item, int count) const;
    bool requestDecompose(int item, int count) const;

    // What a filter asks for, by its number in the filter table; 0: everything.
    static std::string GetConditionNameTid(int condition);
    static bool containEffect(const std::vector<int>& effects, int condition);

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
    void onMerged(int item, int count) const;
    void onMaterialMerged(const CMSG_LORD_MATERIAL_MERGE_RETURN& m) { onMerged(m.itemId, m.count); }
    void onGemMerged(const CMSG_LORD_GEM_MERGE_RETURN& m) { onMerged(m.itemId, m.count); }
    void onDecomposedItem(int item, int count) const;
    void onMaterialDecomposed(const CMSG_LORD_MATERIAL_DECOMPOSE_RETURN& m)
    {
        onDecomposedItem(m.itemId, m.count);
    }
    void onGemDecomposed(const CMSG_LORD_GEM_DECOMPOSE_RETURN& m) { onDecomposedItem(m.itemId, m.count); }
    void told();

    struct State {
        Pieces bag;
        std::vector<LordEquipInfo> worn;
        std::vector<LordEquipPackageInfo> suits;
        std::optional<LordEquipPackageInfo> edited; // a copy
        LordEquipPackageInfo sent;                  // and how it was last to be saved
        Pending saving;
        std::set<int> fresh; // not looked at yet
        CMSG_LORD_EQUIP_MERGE_SYN forge;
        bool isForgePlayed = false;
        DelayCallerPtr forgeEnd;
    } m_state;
};

inline LogicLordEquipment& equipment()
{
    return LogicLordEquipment::singleton();
}
