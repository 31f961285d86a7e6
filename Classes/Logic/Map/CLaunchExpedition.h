#pragma once
#include "Base/VectorRegister.h"
#include "Logic/Manager.h"

enum class E_EXPEDITION_EVENT_TYPE : int {};

class IExpeditionEventListener {
public:
    virtual ~IExpeditionEventListener() = default;
    virtual void onExpeditionEvent(E_EXPEDITION_EVENT_TYPE type) = 0;
};

// Expeditions to other kingdoms: what is known of the one under way, and who hears of it. The servers take no request
// for one, so none is sent.
class CLaunchExpedition final : public Manager<CLaunchExpedition>,
                                public VectorRegister<IExpeditionEventListener> {
public:
    void init() {}
    void OnGameReloaded() override { expeditionState = 1, expeditionStep = 0; }

    void dispathEvent(E_EXPEDITION_EVENT_TYPE type) const;
    void requestExpedition(const std::vector<int>& /*heroes*/, int /*target*/) const {}
    void requestExpeditionBuildup(
        const std::vector<int>& /*heroes*/, int8_t /*kind*/, int /*target*/, bool /*calls*/) const
    {
    }

    int expeditionState = 1, expeditionStep = 0;
    int routeValue = 0; // beside the last distance to another kingdom that was asked for
};
