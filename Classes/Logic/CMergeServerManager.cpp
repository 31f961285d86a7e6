#include "Logic/CMergeServerManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/PlayerUser.h"

#include <ctime>

std::optional<CMergeServerManager::Merge> CMergeServerManager::isServerInMerge(int serverId) const
{
    const int64_t now = SSTimer::getServerTime();
    for (const auto& [id, merge] : m_merges)
        if (merge.serverIds.contains(serverId) && merge.beginTime <= now && now < merge.endTime)
            return Merge{id, int((now - merge.beginTime) / kDaySec), merge.endTime - now};
    return std::nullopt;
}

const MergeServerActionData* CMergeServerManager::getMergeServerInfo(int mergeId) const
{
    return lookUp(m_merges, mergeId);
}

bool CMergeServerManager::isShowMergeServerTip() const
{
    const auto merge = isServerInMerge(GetMainPlayer()->getServerId());
    return merge && unsigned(merge->days) < getMergeServerInfo(merge->id)->tipDays;
}

static std::string tipKey()
{
    return GetMainPlayer()->getKey("MergeSrv" + std::to_string(GetMainPlayer()->getServerId()));
}

static int today() // 20240315
{
    const time_t time = SSTimer::getServerTime();
    tm local{};
    localtime_r(&time, &local);
    return (local.tm_year + 1900) * 10000 + (local.tm_mon + 1) * 100 + local.tm_mday;
}

bool CMergeServerManager::isCanTipToday() const
{
    return KeyValueStore::singleton().getInt(tipKey()) < today();
}

void CMergeServerManager::markTipped()
{
    KeyValueStore::singleton().setInt(tipKey(), today());
}

void CMergeServerManager::onConfig(const CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG& m)
{
    m_merges = m.merges;
    if (isShowMergeServerTip() && isCanTipToday()) noticeDue();
}

MADE_HERE(CMergeServerManager);
