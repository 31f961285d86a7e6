#pragma once
#include "Base/Json.h"
#include "Engine/Core/Single.h"

#include <functional>

struct FacebookUser {
    std::string id, name, pictureUrl;
    void load(const base::JsonReader& json);
};
struct FacebookApprequest {
    std::string id, applicationId, fromName, fromId;
    int dataKind = -1; // the number before the first blank of its data; -1: there is none
    std::string dataText, message;
    void load(const base::JsonReader& json);
};

// The player's friends on the social network, and the invitations that he got there. Lists come in pages, each with the
// address of the next one; it is empty behind the last. Of a page that fails nobody hears.
class CFacebookManager final : public Single<CFacebookManager> {
public:
    using Friends = std::function<void(const std::string& next, const std::vector<FacebookUser>&, int tag)>;
    using Apprequests = std::function<void(const std::string& next, const std::vector<FacebookApprequest>&)>;

    void FetchFacebookToken(std::function<void(const std::string& token)> fetched); // the lists need one
    void RequestAppShare(const std::string& text, std::function<void(bool succeeded)> done);
    // To friends by their ids, with commas between them.
    void RequestApprequest(
        const std::string& message, const std::string& recipients, const std::string& data);
    // Without an address the first page. Each answer goes to whoever asked last.
    void RequestInvitableFriends(Friends came, const std::string& address, int tag);
    void RequestApprequests(Apprequests came, const std::string& address);
    void ClearCallback();

private:
    using Read = std::function<void(const base::JsonReader& answer, const std::string& next)>;
    void request(const std::string& list, const std::string& address, Read read);
    std::string m_accessToken; // never log it, nor the addresses that hold it
    Friends m_invitableFriendsCallback;
    Apprequests m_apprequestsCallback;
};
