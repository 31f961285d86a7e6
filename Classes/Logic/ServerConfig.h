#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

struct SLoginServer {
    std::string host;
    uint16_t port = 0;
};

// What the server configuration says: an XML document that the Java side fetches before each login. Addresses, resource
// versions and switches go to those who keep them; the rest leads the login.
struct ServerConfig {
    std::vector<SLoginServer> loginServers;
    std::map<std::string, SLoginServer> reviewServers; // by client version
    std::map<std::string, int> languageServers;        // by language flag
    std::map<std::string, int> countryServers;         // by country, in lower case
    int recommendedServer = 0;                         // for new players; 0: none
    std::vector<int> hiddenServers;
    std::set<int> maintainedServers;
    std::set<int64_t> exemptAccounts; // from the maintenance
    bool isMaintained = false, isUpdateOffered = false, isUpdateRequired = false;
    std::string version, notice, maintenanceText, updateText, requiredUpdateText;
    std::map<std::string, int> numbers; // of the element "Update"

    static bool isReadable(const std::string& document);
    bool read(const std::string& document); // false, and nothing has changed: it can't be read
};
