#include "Logic/Hero/HeroWebExchange.h"

#include "Base/Json.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/PlayerUser.h"

void HeroWebExchange::init()
{
    constexpr int kForgottenMs = 600'000;
    SSTimer::singleton().RegListener(this, kForgottenMs, SSTimer::Rhythm);
}

void HeroWebExchange::onDataClear()
{
    m_heroes.clear();
    m_callbacks.clear();
}

// His own

void HeroWebExchange::sendHeroToWeb(int id)
{
    constexpr size_t kMostWaiting = 1024;
    const auto* hero = heroes().getHeroInfoByID(id);
    if (!hero || m_uploads.size() >= kMostWaiting) return;
    Json::Value content;
    content["id"] = hero->heroId;
    content["level"] = hero->level;
    content["maxLevel"] = hero->config.maxLevel;
    content["exp"] = hero->levelExp();
    content["CurExp"] = hero->exp;
    const std::string player = std::to_string(GetMainPlayer()->getQoxID());
    m_uploads.push_back(
        {"hero_info_" + player + '_' + std::to_string(id) + ".gz", writeJson(content) + '\n'});
    if (!m_isPosting) postHeroInfo();
}

void HeroWebExchange::postHeroInfo()
{
    m_isPosting = !m_uploads.empty();
    if (!m_isPosting) return;
    const PostWebHeroInfo file = std::move(m_uploads.front());
    m_uploads.pop_front();
    HttpClient::singleton().send(
        {.address = CUrlConfig::singleton().getFilePushUrl(),
         .form = {{"g_id", CUrlConfig::kStoreGame}, {"video", file.content, file.fileName}},
         .connectSec = 5,
         .readSec = 10,
         .done = [this](const HttpResponse&) { postHeroInfo(); }});
}

// Those of others

const ClientHeroInfo* HeroWebExchange::getNetworkHeroInfo(const std::string& key) const
{
    const auto found = m_heroes.find(key);
    return found != m_heroes.end() && found->second ? &*found->second : nullptr;
}

const ClientHeroInfo* HeroWebExchange::getNetworkHeroInfoAndCall(const std::string& key, Came came)
{
    if (!m_heroes.try_emplace(key).second) {
        if (const auto* hero = getNetworkHeroInfo(key); hero && came) came(*hero);
        return getNetworkHeroInfo(key);
    }
    m_callbacks[key] = std::move(came);
    HttpClient::singleton().send(
        {.address = fillText(CUrlConfig::singleton().getBattleFileUrl(), {key, CUrlConfig::kStoreGame}),
         .tag = key,
         .done = [this](const HttpResponse& answer) { requestHeroInfoCallback(answer); }});
    return nullptr;
}

void HeroWebExchange::requestHeroInfoCallback(const HttpResponse& answer)
{
    if (!answer.ok || answer.body.empty()) return;
    const std::string& key = answer.request.tag;
    m_heroes.erase(key);
    const Json::Value document = parseJson(answer.body);
    if (!document.isObject()) return;
    const base::JsonReader json(document);
    int id = 0;
    json.readObject("id", id);
    const auto* row = json.has("error") ? nullptr : HeroConfig::singleton().getHeroCfgInfoByID(id);
    if (!row) return;

    ClientHeroInfo hero(*row);
    double power = 0;
    json.readObject("power", power);
    json.readObject("level", hero.level);
    json.readObject("maxLevel", hero.config.maxLevel);
    json.readObject("CurExp", hero.exp);
    json.readObject("skillLevel", hero.star);
    for (size_t i = 0; i < hero.souls.size(); ++i)
        json.readObject(("soldier_soul" + std::to_string(i) + "ID").c_str(), hero.souls[i]);
    hero.power = int(std::clamp(power, 0., double(INT32_MAX)));
    hero.recruited = true; // his star tells his quality
    const ClientHeroInfo& kept = *(m_heroes[key] = std::move(hero));
    if (const auto waiting = m_callbacks.extract(key); waiting && waiting.mapped()) waiting.mapped()(kept);
}

MADE_HERE(HeroWebExchange);
