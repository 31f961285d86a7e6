/*
 * Turns the server's report on one building into values that can be asked at any time without a
 * new message. The report is stamped with the local clock, and the stored amount and the end of
 * the work are derived from that stamp. Table rows are looked up once per report and may be null,
 * so the public questions about storage check for the resource row before they use the private
 * helpers.
 */
#include "Logic/City/CMainCityBuilding.h"

#include "Config/Client.h"
#include "Logic/Shares.h"
#include "Protocol/City/BuildingMsg.h"

static constexpr int kEffectBuildingSpeed = 100;

void CMainCityBuilding::setInfo(const MSG_BUILDING_INFO& info)
{
    m_position = info.position;
    m_kind = info.kind;
    m_level = info.level;
    // A state outside the known range counts as idle, so the cast cannot yield an unnamed value.
    m_status = info.state > kIdle && info.state <= kRemoving ? BuildingState(info.state) : kIdle;
    m_stored = info.storedAmount;
    m_storedSec = SSTimer::getTimeCountSEC();
    m_endSec = m_storedSec + info.secondsLeft;
    m_areaState = info.areaState;
    m_outputSec = info.outputStartTime;
    m_client = CClientBuildingConfigManager::singleton().getInfo(m_kind, m_level);
    m_nextLevel = CBuildingLevelUpConfig::singleton().getBuildInfo(m_kind, m_level + 1);
    m_resource = CBuildingFunctionConfig::singleton().getResourctFunction(m_kind, m_level);
}

int64_t secondsFor(const LevelUpInfo& level)
{
    return GetMainPlayer()->getTimeSpeed(kEffectBuildingSpeed, unsigned(level.requirement_time));
}

RunningJob CMainCityBuilding::job() const
{
    // During an upgrade m_level is still the old level, so the time is in the row of the next one:
    // from 4 to 5 it is row 5. Building and removing use the row of the present level.
    const LevelUpInfo* row = CBuildingLevelUpConfig::singleton().getBuildInfo(
        m_kind, m_status == kUpgrading ? m_level + 1 : m_level);
    if (!row || !isBusy()) return {m_endSec, 0};
    return {m_endSec, m_status == kRemoving ? row->remove_time : secondsFor(*row)};
}

double CMainCityBuilding::getGrowth() const
{
    // The effects are applied to 10,000 and the ratio is used, so a small yield keeps its
    // fraction: if 10,000 becomes 12,500, a yield of 2 becomes 2.5 a second. m_resource must not
    // be null.
    constexpr int kUsual = 10'000;
    return m_resource->harvest_num * double(withHarvestEffects(kUsual, m_resource->harvest_type)) / kUsual;
}

static double capacityOf(const ResourceFunction& field)
{
    return double(withHarvestEffects(int64_t(field.max_capacity), field.harvest_type));
}

double CMainCityBuilding::getStorage() const
{
    if (!m_resource) return 0;
    // With 100 stored, a growth of 2 and 30 seconds gone, this gives 160 before the cap.
    const double grown = getGrowth() * double(SSTimer::getTimeCountSEC() - m_storedSec);
    return std::min(m_stored + grown, capacityOf(*m_resource));
}

void CMainCityBuilding::setStorage(double amount)
{
    m_stored = amount;
    m_storedSec = SSTimer::getTimeCountSEC();
}

int CMainCityBuilding::getFullAmount() const
{
    // The setting is a percentage: 10 with a capacity of 5000 gives 500. m_resource must not be
    // null.
    return int(CClientGlobalConfig::singleton().mainui.resource_full * capacityOf(*m_resource) / 100);
}

bool CMainCityBuilding::isResourceFull() const
{
    return m_resource && getStorage() >= getFullAmount();
}

int64_t CMainCityBuilding::getSecondsToFill() const
{
    return m_resource && getGrowth() > 0 ? int64_t(capacityOf(*m_resource) / getGrowth()) : 0;
}

int64_t CMainCityBuilding::getMsUntilFull() const
{
    if (!m_resource || isResourceFull() || getGrowth() <= 0) return 0;
    // The added second makes up for a clock that counts whole seconds. With 100 missing at 3 a
    // second, 33 seconds bring only 99; the result of 34,333 ms lets the 34th pass.
    return int64_t((getFullAmount() - getStorage()) * 1000 / getGrowth()) + 1000;
}
