#include "Config/Building.h"
#include "Base/Plausible.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Tip.h"

// The anvil: one piece at a time, step by step along the chain of its kind.

static constexpr int kFinished = 4;  // a state of the forge
static constexpr int kLastStep = 20; // what lies above is awakened, not forged

void LogicLordEquipment::onForge(const CMSG_LORD_EQUIP_MERGE_SYN& m)
{
    m_state.forge = m;
    m_state.forgeEnd = nullptr;
    if (m.state == kFinished) {
        m_state.forge.endTime = 0;
        if (m.equipId) {
            if (auto* piece = find(m.equipId))
                piece->configId = m.configId; // it keeps its gems
            else
                m_state.bag.push_back({.equipId = m.equipId, .configId = m.configId});
            m_state.fresh.insert(m.equipId);
            pieceCame(m.equipId);
            ItemManager::singleton().rewardsCame({.rewards = {{SRewards::OwnedPiece, m.equipId, 1}}});
        }
    } else if (const int64_t left = m.endTime - SSTimer::getServerTime(); left > 0) {
        m_state.forgeEnd = DelayCaller::create([this] { forgeChanged(); });
        m_state.forgeEnd->start(plausible(left) * 1000);
    }
    told();
    forgeChanged();
    raise("NOTICE_LORD_EQUIP_MERGE_SYN");
}

RunningJob LogicLordEquipment::job() const
{
    const int64_t left = m_state.forge.endTime - SSTimer::getServerTime();
    const Row* row = rowOf(m_state.forge.configId);
    if (left <= 0) return {};
    return {SSTimer::getTimeCountSEC() + left, std::max<int64_t>(left, row ? row->time : 0)};
}

bool LogicLordEquipment::isFinished() const
{
    return IsForging() && m_state.forge.endTime <= SSTimer::getServerTime();
}

int LogicLordEquipment::GetNextForgeEquipID(int config)
{
    int next = 0;
    for (const auto* row : Lord_equipXml::singleton().getDataArr())
        if (config && row->consume_equip == config && row->equip_lv <= kLastStep) next = row->id;
    return next;
}

std::vector<int> LogicLordEquipment::GetEquipAdvanceSheet(int config)
{
    std::vector<int> chain;
    for (const Row* row = rowOf(config); row && !std::ranges::count(chain, row->id);
         row = rowOf(row->consume_equip))
        chain.insert(chain.begin(), row->id);
    for (int next = GetNextForgeEquipID(config); next && !std::ranges::count(chain, next);
         next = GetNextForgeEquipID(next))
        chain.push_back(next);
    return chain;
}

int LogicLordEquipment::GetFirstEquipByPart(int part)
{
    for (const auto* row : Lord_equipXml::singleton().getDataArr())
        if (row->parts == part) return GetEquipAdvanceSheet(row->id).front();
    return 0;
}

int LogicLordEquipment::GetReduceForgeTime(int seconds)
{
    const int smithy = CBuildingDataManager::singleton().getHighestLvl(kSmithy);
    const auto* row = CBuildingFunctionConfig::singleton().getArmoryFunction(kSmithy, smithy);
    return row ? int(double(seconds) * (10000 - row->accelerate) / 10000) : seconds;
}

int LogicLordEquipment::pieceToUse(int config) const
{
    const Row* row = rowOf(config);
    if (!row || row->consume_equip <= 0) return 0;
    for (const auto& piece : GetAllEquipments())
        if (piece.configId == row->consume_equip) return piece.equipId;
    return 0;
}

bool LogicLordEquipment::canForge(int config) const
{
    const Row* row = rowOf(config);
    if (!row || IsForging() || !row->isforging) return false;
    if (row->consume_equip > 0 ? !pieceToUse(config) : GetEquipFreeCount() < 1) return false;
    return GetMainPlayer()->getValue(kAttrSteel) >= row->steel &&
        std::ranges::all_of(row->forging, [](const auto& material) {
               return ItemManager::singleton().getItemCount(int(material.id)) >= int(material.count);
           });
}

int64_t LogicLordEquipment::goldToForge(int config) const
{
    const Row* row = rowOf(config);
    return row ? RunningJob::goldFor(GetReduceForgeTime(row->time)) : 0;
}

bool LogicLordEquipment::requestForge(int config) const
{
    return canForge(config) &&
        send(CMSG_LORD_EQUIP_NORMAL_MERGE{.configId = config, .usedEquipId = pieceToUse(config)});
}

bool LogicLordEquipment::requestGoldForge(int config) const
{
    return canForge(config) &&
        send(CMSG_LORD_EQUIP_GOLD_MERGE{.configId = config, .usedEquipId = pieceToUse(config)});
}

bool LogicLordEquipment::tryGetEquip() const
{
    if (int(GetAllEquipments().size()) >= kMost) {
        showTip({.textId = "lord_equip_build_text33"});
        return false;
    }
    return send(CMSG_LORD_EQUIP_COMPLETE_MERGE{});
}
