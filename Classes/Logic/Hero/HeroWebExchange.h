#pragma once
#include "Logic/Hero/ClientHeroInfo.h"
#include "Logic/Manager.h"

#include <deque>
#include <optional>

struct HttpResponse;

// Heroes whom players show each other: each is a small file in the web store, known by its name. Nobody is told of a file
// that can't be sent or fetched.
class HeroWebExchange final : public Manager<HeroWebExchange>, public ISSTimerListener {
public:
    void init();
    void OnGameReloaded() override { onDataClear(); }
    int onTimeUp(uint64_t) override { return onDataClear(), 0; }

    void sendHeroToWeb(int hero); // of the player's

    // Whoever is here is given and told of at once; null: he is fetched. Until he comes, or all are forgotten, nobody
    // else can ask for him. A pointer holds until then, too.
    using Came = std::function<void(const ClientHeroInfo&)>;
    const ClientHeroInfo* getNetworkHeroInfoAndCall(const std::string& key, Came came);
    const ClientHeroInfo* getNetworkHeroInfo(const std::string& key) const;
    void unbindNetworkCallback(const std::string& key) { m_callbacks.erase(key); }
    void onDataClear(); // forgets all

private:
    struct PostWebHeroInfo {
        std::string fileName, content;
    };
    void postHeroInfo(); // the next file
    void requestHeroInfoCallback(const HttpResponse& answer);
    std::deque<PostWebHeroInfo> m_uploads;
    bool m_isPosting = false;
    std::map<std::string, std::optional<ClientHeroInfo>> m_heroes; // without one: he is on his way
    std::map<std::string, Came> m_callbacks;
};
