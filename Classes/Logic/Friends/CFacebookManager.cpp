/*
 * Fetches friends and app requests from the Facebook Graph API and passes logins, shares and
 * invitations to the platform. The token from FetchFacebookToken must be there before a first page
 * is asked for, as it goes into the address. Each answer carries the address of the next page,
 * which the caller hands back to go on.
 */
#include "Logic/Friends/CFacebookManager.h"

#include "App/AuthManager.h"
#include "App/PlatformImpl.h"
#include "Config/Version.h"
#include "Engine/Core/Json.h"
#include "Engine/Net/HttpClient.h"

#include <cstdlib>

void FacebookUser::load(const base::JsonReader& json)
{
    READ_JSON(json, id, name);
    json.member("picture").member("data").readObject("url", pictureUrl);
}

void FacebookApprequest::load(const base::JsonReader& json)
{
    READ_JSON(json, id, message);
    json.member("application").readObject("id", applicationId);
    json.member("from").readObject("name", fromName);
    json.member("from").readObject("id", fromId);
    json.readObject("data", dataText);
    // The data holds a number, a blank and a text: "3 hello world" becomes kind 3 and "hello
    // world". Without a blank both stay as they were read.
    const size_t blank = dataText.find(' ');
    if (blank == std::string::npos) return;
    dataKind = std::atoi(dataText.c_str());
    dataText.erase(0, blank + 1);
}

void CFacebookManager::FetchFacebookToken(std::function<void(const std::string&)> fetched)
{
    AuthManager::singleton().fetchFaceBookToken(
        [this, fetched = std::move(fetched)](const std::string& token) {
            // Stored before the caller is told, so he can send requests from within his callback.
            m_accessToken = token;
            fetched(token);
        });
}

void CFacebookManager::RequestAppShare(const std::string& text, std::function<void(bool)> done)
{
    PlatformImpl::singleton().facebookAppshare(text.c_str(), std::move(done));
}

void CFacebookManager::RequestApprequest(
    const std::string& message, const std::string& recipients, const std::string& data)
{
    PlatformImpl::singleton().facebookApprequest(message.c_str(), recipients.c_str(), data.c_str());
}

void CFacebookManager::request(const std::string& list, const std::string& address, Read read)
{
    const std::string& graph = CUrlConfig::singleton().getGraphUrl();
    // Without a base address no first page can be asked for, and the callback is not called.
    if (address.empty() && graph.empty()) return;
    // A given address is used as it stands; only the first page is put together here.
    HttpClient::singleton().send(
        {.address = address.empty() ? graph + "/v5.0/me/" + list + "?limit=50&access_token=" + m_accessToken
                                    : address,
         .done = [read = std::move(read)](const HttpResponse& response) {
             const Json::Value answer = response.ok ? parseJson(response.body) : Json::Value();
             // A failed or unreadable answer ends here without a word to the caller.
             if (!answer.isObject()) return;
             const base::JsonReader json(answer);
             // Stays empty on the last page.
             std::string next;
             json.member("paging").readObject("next", next);
             read(json, next);
         }});
}

void CFacebookManager::RequestInvitableFriends(Friends came, const std::string& address, int tag)
{
    // There is one callback for each kind of list: a second request replaces it, and an answer to
    // the first then goes to the new one, with the tag of the first.
    m_invitableFriendsCallback = std::move(came);
    request(
        "invitable_friends", address, [this, tag](const base::JsonReader& answer, const std::string& next) {
            std::vector<FacebookUser> friends;
            answer.readObject("data", friends);
            // Called through a copy, so the callback may replace or clear the member while it
            // runs.
            if (const auto tell = m_invitableFriendsCallback) tell(next, friends, tag);
        });
}

void CFacebookManager::RequestApprequests(Apprequests came, const std::string& address)
{
    m_apprequestsCallback = std::move(came);
    request("apprequests", address, [this](const base::JsonReader& answer, const std::string& next) {
        std::vector<FacebookApprequest> requests;
        answer.readObject("data", requests);
        // A page may thus arrive empty although more pages follow: the end shows in next, not in
        // the list.
        std::erase_if(requests, [](const FacebookApprequest& request) { // of other games
            return request.applicationId != CUrlConfig::singleton().getGraphAppId();
        });
        if (const auto tell = m_apprequestsCallback) tell(next, requests);
    });
}

// Answers still on their way are then read but passed to nobody.
void CFacebookManager::ClearCallback()
{
    m_invitableFriendsCallback = {};
    m_apprequestsCallback = {};
}
