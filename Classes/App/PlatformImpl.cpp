/*
 * Checks and converts what the game passes to the Java side, and keeps the callbacks of shares
 * until their answers come back.
 */
#include "App/PlatformImpl.h"

#include "Config/Version.h"

void PlatformImpl::requestGameConfig()
{
    android_RequestGameConfig(CUrlConfig::singleton().getGameInfo()->configTest);
}

void PlatformImpl::setGameConfig()
{
    const auto& url = CUrlConfig::singleton();
    const auto& info = *url.getGameInfo();
    if (info.gameIdText.empty() || info.secretKey.empty()) return;
    android_setGameConfig(info.gameIdText, info.secretKey, url.getQoxidcType(), info.configTest);
}

void PlatformImpl::setPlayerInfo(uint64_t playerId, int serverId)
{
    // The id is written as a signed 64-bit number, which is what a Java long holds: 2^63 and above
    // come out negative, the highest one as "-1".
    android_SetPlayerInfo(std::to_string(int64_t(playerId)), std::to_string(serverId));
}

void PlatformImpl::subscribeProduct(int productId, const char* payload, int subscriptionId)
{
    if (payload) android_BuyProduct(productId, payload, subscriptionId);
}

void PlatformImpl::facebookApprequest(const char* first, const char* second, const char* third)
{
    if (first && second) android_FacebookApprequest(first, second, third ? third : "");
}

void PlatformImpl::facebookAppshare(const char* text, Done done)
{
    if (!text) return;
    // Stored before the call, so that even an answer that comes during it finds its callback.
    m_appShared = std::move(done);
    android_FacebookAppshare(text);
}

void PlatformImpl::onFacebookAppshareCallBack(bool succeeded)
{
    // The field is emptied before the callback runs. The callback can thus start another share
    // without losing its own entry, and a second answer finds nothing to call.
    if (const auto done = std::exchange(m_appShared, {})) done(succeeded);
}

void PlatformImpl::inviteFriends(const Text& first, const Text& second, const Text& third)
{
    // An invitation has no callback, so an answer to it must not reach that of an earlier share.
    m_friendsShared = {};
    android_InviteFriend(first, second, third);
}

void PlatformImpl::shareWithFriends(const Text& first, const Text& second, const Text& third, Done done)
{
    m_friendsShared = std::move(done);
    android_MoreAppShare(first, second, third);
}

void PlatformImpl::onMoreAppshareCallBack(bool succeeded)
{
    if (const auto done = std::exchange(m_friendsShared, {})) done(succeeded);
}
