#include "Logic/Friends/CFacebookManager.h"

#include "App/AuthManager.h"
#include "App/PlatformImpl.h"
#include "Config/Version.h"
#include "Engine/Core/Json.h"
#include "Engine/Net/HttpClient.h"

#include <cstdlib>

static Json::Value member(const Json::Value& value, const char* name)
{
    return value.isObject() ? value[name] : Json::Value();
}

static std::string textOf(const Json::Value& value, const char* name)
{
    const Json::Value text = member(value, name);
    return text.isString() ? text.asString() : "";
}

static std::string nextOf(const Json::Value& answer)
{
    return textOf(member(answer, "paging"), "next");
}

static std::vector<Json::Value> entriesOf(const Json::Value& answer)
{
    const Json::Value data = member(answer, "data");
    return data.isArray() ? std::vector<Json::Value>(data.begin(), data.end()) : std::vector<Json::Value>();
}

static FacebookApprequest apprequestOf(const Json::Value& entry)
{
    const Json::Value from = member(entry, "from");
    FacebookApprequest request{
        .id = textOf(entry, "id"),
        .applicationId = textOf(member(entry, "application"), "id"),
        .fromName = textOf(from, "name"),
        .fromId = textOf(from, "id"),
        .dataText = textOf(entry, "data"),
        .message = textOf(entry, "message")};
    if (const size_t blank = request.dataText.find(' '); blank != std::string::npos) {
        request.dataKind = std::atoi(request.dataText.c_str());
        request.dataText.erase(0, blank + 1);
    }
    return request;
}

void CFacebookManager::FetchFacebookToken(std::function<void(const std::string&)> fetched)
{
    AuthManager::singleton().fetchFaceBookToken(
        [this, fetched = std::move(fetched)](const std::string& token) {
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

void CFacebookManager::request(
    const std::string& list, const std::string& address, std::function<void(const Json::Value&)> read)
{
    const std::string& graph = CUrlConfig::singleton().getGraphUrl();
    if (address.empty() && graph.empty()) return;
    auto& http = HttpClient::singleton();
    http.setTimeouts(3, 10);
    http.send(
        {.address = address.empty() ? graph + "/v5.0/me/" + list + "?limit=50&access_token=" + m_accessToken
                                    : address,
         .done = [read = std::move(read)](const HttpResponse& response) {
             const Json::Value answer = response.ok ? parseJson(response.body) : Json::Value();
             if (answer.isObject()) read(answer);
         }});
}

void CFacebookManager::RequestInvitableFriends(Friends came, const std::string& address, int tag)
{
    m_invitableFriendsCallback = std::move(came);
    request("invitable_friends", address, [this, tag](const Json::Value& answer) {
        std::vector<FacebookUser> friends;
        for (const Json::Value& entry : entriesOf(answer))
            friends.push_back(
                {textOf(entry, "id"), textOf(entry, "name"),
                 textOf(member(member(entry, "picture"), "data"), "url")});
        if (const auto tell = m_invitableFriendsCallback) tell(nextOf(answer), friends, tag);
    });
}

void CFacebookManager::RequestApprequests(Apprequests came, const std::string& address)
{
    m_apprequestsCallback = std::move(came);
    request("apprequests", address, [this](const Json::Value& answer) {
        std::vector<FacebookApprequest> requests;
        for (const Json::Value& entry : entriesOf(answer))
            if (auto request = apprequestOf(entry);
                request.applicationId == CUrlConfig::singleton().getGraphAppId())
                requests.push_back(std::move(request));
        if (const auto tell = m_apprequestsCallback) tell(nextOf(answer), requests);
    });
}

void CFacebookManager::ClearCallback()
{
    m_invitableFriendsCallback = {};
    m_apprequestsCallback = {};
}
