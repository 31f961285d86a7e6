#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/Manager.h"

#include <vector>

// Who waits for which message: the whole game, or single controls. The UI shows it.
class CLoadingManager final : public Manager<CLoadingManager> {
public:
    Signal<bool> globalLoading;               // the loading dialog is due; false: it closes
    Signal<Node&> loadingBegan, loadingEnded; // a control's spinner; told again, it may be there already

    void init();
    void OnGameReloaded() override;
    void setGlobalLoading(uint16_t message); // takes the place of the one before; 0: only a reload ends it
    bool isGlobalMsgType(uint16_t message) const { return message == m_globalMessage; }
    // A node waits for one message at a time: until it comes, the node's screen closes, or half a minute has passed.
    void addListener(Node* node, uint16_t message);
    void removeListener(const Node& node);
    void onMsg(uint16_t message); // it has come
    void clearLoading();          // of all controls

private:
    struct Waiting {
        Ref<Node> node; // may leave the scene meanwhile
        uint16_t message;
    };
    uint16_t m_globalMessage = 0;
    std::vector<Waiting> m_waiting;
};
