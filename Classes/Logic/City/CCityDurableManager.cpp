/*
 * Keeps two end times for the city, that of the fire and that of the wait before the next repair,
 * and fires changed when they are set or run out. Both arrive as seconds left and become times on
 * the clock of getTimeCountSEC. Putting out the fire takes effect here at once, and is taken back
 * if no answer comes.
 */
#include "Logic/City/CCityDurableManager.h"

#include "Base/Plausible.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Shares.h"

static constexpr int64_t kLongestFireSec = 172'800; // two days
static constexpr int kEffectDurability = 109;

void CCityDurableManager::init()
{
    receive(&CCityDurableManager::onRevServerFireTime);
    join(CUserManager::singleton(), this);
}

void CCityDurableManager::sendMsgToAddDurable() const
{
    send(CMSG_ADD_CITYDEFENSE_REQUEST{});
}

void CCityDurableManager::sendMsgToPutOutFire()
{
    // The old end is captured before it is overwritten below, so that it can be restored.
    m_state.unanswered = DelayCaller::create([this, end = m_state.fireEndSec] { // it burns on
        m_state.fireEndSec = end;
        changed();
    });
    m_state.unanswered->await();
    m_state.fireEndSec = SSTimer::getTimeCountSEC();
    send(CMSG_OUTFIRE_REQUEST{});
    changed();
}

// 0 if the config has no row for the highest wall's level.
int64_t CCityDurableManager::getMaxDurability() const
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kWall);
    const auto* row = CBuildingFunctionConfig::singleton().getWallFunction(kWall, level);
    return row ? withEffects(row->wear, {kEffectDurability}) : 0;
}

void CCityDurableManager::onRevServerFireTime(const CMSG_SYN_CITYDEFENSE_FIRE& m)
{
    setFireTime(m.fireTime);
}

void CCityDurableManager::setFireTime(int64_t seconds)
{
    // The server has spoken, so the old end must not be restored any more.
    m_state.unanswered = nullptr;
    m_state.fireEndSec = SSTimer::getTimeCountSEC() + seconds;
    runPutOutFireLogic(seconds);
    changed();
}

void CCityDurableManager::runPutOutFireLogic(int64_t seconds)
{
    m_state.fireEnd = DelayCaller::create([this] { // the seconds may have been set right meanwhile
        const int64_t left = getFireLeftTime();
        left ? runPutOutFireLogic(left) : changed();
    });
    // A longer fire is waited out in parts: of 259,200 seconds the first wait takes 172,800, then
    // the callback starts again with what is left.
    m_state.fireEnd->start(std::clamp<int64_t>(seconds, 1, kLongestFireSec) * 1000);
}

void CCityDurableManager::runTimeOutCanAddDurability(int64_t seconds)
{
    if (seconds < 1) return;
    m_state.repairEnd = DelayCaller::create([this] { changed(); });
    m_state.repairEnd->start(plausible(seconds) * 1000);
}

void CCityDurableManager::onMainPlayerExtraAttr(int attribute)
{
    // kExtraAll may include the cool-down, so it is read anew then too.
    if (attribute == kExtraRepairCoolDown || attribute == kExtraAll) {
        const int64_t seconds = GetMainPlayer()->getExtraAttr(kExtraRepairCoolDown);
        m_state.repairEndSec = SSTimer::getTimeCountSEC() + seconds;
        runTimeOutCanAddDurability(seconds);
        changed();
    } else if (attribute == kExtraDurability) {
        changed();
    }
}

MADE_HERE(CCityDurableManager);
