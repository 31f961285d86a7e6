#pragma once
#include "Logic/Manager.h"
#include "Protocol/Events/SpecialEventMsg.h"

#include <map>
#include <optional>

// The schedule by which kingdoms are merged. The notice of it shows once a day, during its first days.
class CMergeServerManager final : public Manager<CMergeServerManager> {
public:
    // the screen asks isShowMergeServerTip again when its turn comes, and calls markTipped
    Signal<> noticeDue;

    void init() { receive(&CMergeServerManager::onConfig); }
    void OnGameReloaded() override { m_merges.clear(); }

    struct Merge {
        int id = 0, days = 0; // whole days since it began
        int64_t secondsLeft = 0;
    };
    std::optional<Merge> isServerInMerge(int serverId) const; // nothing: it is not
    const MergeServerActionData* getMergeServerInfo(int mergeId) const;
    bool isShowMergeServerTip() const;
    bool isCanTipToday() const;
    void markTipped();

private:
    void onConfig(const CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG& m);
    std::map<int32_t, MergeServerActionData> m_merges;
};
