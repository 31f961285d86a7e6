/*
 * Runs the single job on the anvil. onForge takes in each new state and either hands over the
 * finished piece or waits for the end time. getRecipe works out what a kind needs and which piece
 * is used up, whyNotForge judges that recipe, and the two request methods send only when it finds
 * no obstacle. In the tutorial nothing is sent for this: requestForge and tryGetEquip feed onForge
 * with messages of their own.
 */
#include "Config/Building.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Tip.h"

// The anvil: one piece at a time, step by step along the chain of its kind.

static constexpr int kFinished = 4; // a state of the forge
static constexpr size_t kRoom = 5;  // for what a piece is made from

void LogicLordEquipment::onForge(const CMSG_LORD_EQUIP_MERGE_SYN& m)
{
    m_state.forge = m;
    m_state.isForgePlayed = false;
    // The wait for the former job is dropped first, so it can't fire for a job that has been
    // replaced.
    m_state.forgeEnd = nullptr;
    if (m.state == kFinished) {
        m_state.forge.endTime = 0;
        // The finish played in the tutorial carries no piece, so nothing is added to the bag for
        // it.
        if (m.equipId) {
            if (auto* piece = find(m.equipId))
                piece->configId = m.configId; // it keeps its gems
            else
                m_state.bag.push_back({.equipId = m.equipId, .configId = m.configId});
            m_state.fresh.insert(m.equipId);
            pieceTaken(m.equipId);
            ItemManager::singleton().rewardsCame({.rewards = {{SRewards::OwnedPiece, m.equipId, 1}}});
        }
    } else if (m.endTime > SSTimer::getServerTime())
        m_state.forgeEnd = awaitNextPhase({{.changesAt = m.endTime}}, [this] { forgeChanged(); });
    told();
    forgeChanged();
    raise("NOTICE_LORD_EQUIP_MERGE_SYN");
}

// The end is moved from server time to the clock of getTimeCountSEC by adding the seconds left.
// The whole time is worked out with the smithy of today, which may be quicker than at the start,
// so it is never taken as less than what is left: 100 left against 90 in all gives 100.
RunningJob LogicLordEquipment::job() const
{
    const int64_t left = m_state.forge.endTime - SSTimer::getServerTime();
    const Row* row = rowOf(m_state.forge.configId);
    if (left <= 0) return {};
    const int64_t whole = row ? GetReduceForgeTime(row->time) : 0;
    return {SSTimer::getTimeCountSEC() + left, std::max(left, whole)};
}

bool LogicLordEquipment::isFinished() const
{
    return IsForging() && m_state.forge.endTime <= SSTimer::getServerTime();
}

int LogicLordEquipment::GetReduceForgeTime(int seconds)
{
    const int smithy = CBuildingDataManager::singleton().getHighestLvl(kSmithy);
    const auto* row = CBuildingFunctionConfig::singleton().getArmoryFunction(kSmithy, smithy);
    // The bonus is in ten-thousandths: 2500 turns 3600 seconds into 2700. The product is made in
    // double because 300000 times 7500 would already be too large for a 32-bit int. Without a row
    // the time stays as it is.
    return row ? int(double(seconds) * (10000 - row->accelerate) / 10000) : seconds;
}

int64_t LogicLordEquipment::goldForTime(int64_t seconds)
{
    constexpr int kTime = 100; // a kind of cost
    return GetMainPlayer()->getSingleTimeCost(kTime, seconds);
}

LogicLordEquipment::Recipe LogicLordEquipment::getRecipe(int config, int piece) const
{
    Recipe recipe{.row = rowOf(config)};
    if (!recipe.row) return recipe;
    const Row& row = *recipe.row;
    recipe.isAwakening = row.equip_lv > kLastStep;
    recipe.needsPiece = row.consume_equip > 0;
    // Awakening also takes a piece that is already of the wanted kind, which is then awakened
    // again.
    const auto fits = [&](const LordEquipBase& each) {
        return each.configId == row.consume_equip || (recipe.isAwakening && each.configId == config);
    };
    const auto* given = FindEquipment(piece);
    if (given && fits(*given) && !IsForging(piece)) recipe.piece = piece;
    // If the given piece doesn't fit or is on the anvil, the first fitting one takes its place. If
    // none fits, recipe.piece stays 0 and whyNotForge answers Missing.
    if (recipe.needsPiece && !recipe.piece) {
        const Pieces all = GetAllEquipments(); // the store's first
        const auto first = std::ranges::find_if(all, fits);
        if (first != all.end()) recipe.piece = first->equipId;
    }
    const auto* used = FindEquipment(IsForging(piece) ? piece : recipe.piece); // what the work began with
    // A piece that is no longer of the source kind has been awakened before, and then the second
    // set of costs applies.
    const bool isAgain = recipe.isAwakening && used && used->configId != row.consume_equip;
    const auto& materials = isAgain ? row.forging2 : row.forging;
    // In ordinary forging the consumed piece takes one of the five places, so at most four
    // materials are used. Awakening leaves all five to materials.
    const size_t room = recipe.needsPiece && !recipe.isAwakening ? kRoom - 1 : kRoom;
    const auto count = std::ptrdiff_t(std::min(materials.size(), room));
    recipe.materials.assign(materials.begin(), materials.begin() + count);
    recipe.steel = isAgain ? row.steel2 : row.steel;
    recipe.seconds = isPlayed() ? 1 : GetReduceForgeTime(row.time);
    recipe.gold = goldForTime(recipe.seconds);
    return recipe;
}

// The order of the checks decides which obstacle is told when there are several. An unknown row
// comes first, as the later checks read it.
LogicLordEquipment::Obstacle LogicLordEquipment::whyNotForge(const Recipe& recipe) const
{
    const bool hasSource = !recipe.materials.empty() || (recipe.needsPiece && !recipe.isAwakening);
    if (!recipe.row || !hasSource) return Obstacle::Unknown;
    if (IsForging()) return Obstacle::Busy;
    const auto isThere = [](const auto& material) {
        return ItemManager::singleton().getItemCount(int(material.id)) >= int(material.count);
    };
    const bool hasAll = (!recipe.needsPiece || recipe.piece) &&
        GetMainPlayer()->getValue(kAttrSteel) >= recipe.steel &&
        std::ranges::all_of(recipe.materials, isThere);
    // In the tutorial the work goes on even without the piece, steel or materials.
    if (!hasAll && !isPlayed()) return Obstacle::Missing;
    if (!isWearable(*recipe.row)) return Obstacle::LordLevel;
    // Work on an existing piece adds none to the store, so room is asked for only when a new one
    // is made.
    return recipe.piece || hasRoomToTake() ? Obstacle::None : Obstacle::StoreFull;
}

static int awakenedKind(const LogicLordEquipment::Recipe& recipe) // 0: it awakes for the first time
{
    const auto* used = LogicLordEquipment::singleton().FindEquipment(recipe.piece);
    return used && used->configId == recipe.row->id ? recipe.row->id : 0;
}

bool LogicLordEquipment::isPlayed()
{
    return CGameLogic::singleton().isInTutorial();
}

bool LogicLordEquipment::requestForge(const Recipe& recipe)
{
    if (whyNotForge(recipe) != Obstacle::None) return false;
    if (isPlayed()) {
        onForge(
            {.state = 1, .configId = recipe.row->id, .endTime = SSTimer::getServerTime() + recipe.seconds});
        // onForge has just cleared this flag, so it can be set only after that call. tryGetEquip
        // reads it to finish the job without the server.
        return m_state.isForgePlayed = true;
    }
    if (recipe.isAwakening)
        return send(CMSG_LORD_EQUIP_NORMAL_AWAKE{.configId = awakenedKind(recipe), .equipId = recipe.piece});
    return send(CMSG_LORD_EQUIP_NORMAL_MERGE{.configId = recipe.row->id, .usedEquipId = recipe.piece});
}

bool LogicLordEquipment::requestGoldForge(const Recipe& recipe) const
{
    // Gold does not replace missing materials: the same obstacles hold as for ordinary forging.
    if (whyNotForge(recipe) != Obstacle::None) return false;
    if (recipe.isAwakening)
        return send(CMSG_LORD_EQUIP_GOLD_AWAKE{.configId = awakenedKind(recipe), .equipId = recipe.piece});
    return send(CMSG_LORD_EQUIP_GOLD_MERGE{.configId = recipe.row->id, .usedEquipId = recipe.piece});
}

// A full store is no hindrance if the piece on the anvil is already counted in it, since onForge
// then changes that piece in place.
bool LogicLordEquipment::hasRoomToTake() const
{
    const int improved = m_state.forge.equipId;
    return int(GetAllEquipments().size()) < kMost || (IsForging(improved) && FindEquipment(improved));
}

bool LogicLordEquipment::tryGetEquip()
{
    // This job was never sent, so it is ended here by a finished state without a piece, and
    // onForge clears the flag.
    if (m_state.isForgePlayed) {
        pieceTaken(0);
        onForge({.state = kFinished});
        return true;
    }
    if (!hasRoomToTake()) {
        showTip({.textId = "lord_equip_build_text33"});
        return false;
    }
    return send(CMSG_LORD_EQUIP_COMPLETE_MERGE{});
}
