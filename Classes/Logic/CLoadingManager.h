#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/Manager.h"

#include <map>
#include <vector>

// Who waits for which message: the whole game, or single controls. The UI shows it.
class CLoadingManager final : public Manager<CLoadingManager> {
public:
    Signal<bool> globalLoading;               // the loading dialog is due; false: it closes
    Signal<Node&> loadingBegan, loadingEnded; // a control's spinner; told again, it may be there already

    void init();
    void OnGameReloaded() override;
    static constexpr int64_t kPatienceMs = SSTimer::kPatienceMs; // then the answer seems to be lost
    // Takes the place of the one before. Message 0: only a reload ends it. Patience 0: it waits as long as it takes.
    void setGlobalLoading(uint16_t message, int64_t patienceMs = 0);
    bool isGlobalMsgType(uint16_t message) const { return message == m_globalMessage; }
    // A node waits for one message at a time: until it comes, the node's screen closes, or the patience ends.
    void addListener(Node* node, uint16_t message);
    void removeListener(const Node& node);
    bool isAwaiting(const Node& node) const;
    size_t countWaiting() const { return m_waiting.size() + (m_patience || m_globalMessage); }
    void onMsg(uint16_t message); // it has come
    void clearLoading();          // of all controls
    // What it last waited for never came, maybe as the line was away: it has nothing to show yet.
    bool isUnanswered(const Node& node) const;

private:
    struct Waiting {
        Ref<Node> node; // may leave the scene meanwhile
        uint16_t message;
    };
    uint16_t m_globalMessage = 0;
    DelayCallerPtr m_patience;
    std::vector<Waiting> m_waiting;
    std::map<const Node*, uint16_t> m_unanswered; // also those that have given up
};
