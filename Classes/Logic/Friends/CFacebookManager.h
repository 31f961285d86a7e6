#pragma once
#include "Engine/Core/Single.h"

#include <json/value.h>

#include <functional>
#include <string>
#include <vector>

struct FacebookUser {
    std::string id, name, pictureUrl;
};
struct FacebookApprequest {
    std::string id, applicationId, fromName, fromId;
    int dataKind = -1; // the number before the first blank of its data; -1: there is none
    std::string dataText, message;
};

// The player's friends on the social network, and the invitations that he got there. Lists come in pages, each with the
// address of the next one; it is empty behind the last. Of a page that fails nobody hears.
class CFacebookManager final : public Single<CFacebookManager> {
public:
    using Friends = std::function<void(const std::string& next, const std::vector<FacebookUser>&, int tag)>;
    using Apprequests = std::function<void(const std::string& next, const std::vector<FacebookApprequest>&)>;

    void FetchFacebookToken(std::function<void(const std::string& token)> fetched); // the lists need one
    void RequestAppShare(const std::string& text, std::function<void(bool succeeded)> done);
    void RequestApprequest(
        const std::string& message, const std::string& recipients,
        const std::string& data); // ids with commas
    // Without an address the first page. Each answer goes to whoever asked last.
    void RequestInvitableFriends(Friends came, const std::string& address, int tag);
    void RequestApprequests(Apprequests came, const std::string& address);
    void ClearCallback();

private:
    void request(
        const std::string& list, const std::string& address, std::function<void(const Json::Value&)> read);
    std::string m_accessToken; // never log it, nor the addresses that hold it
    Friends m_invitableFriendsCallback;
    Apprequests m_apprequestsCallback;
};
