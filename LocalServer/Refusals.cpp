// A server that refuses each so many-th request: with the answers of refusals.txt, or with silence.
#include "LocalServer/LocalServer.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/SystemMsg.h"

#include <fstream>
#include <sstream>

static std::map<std::string, std::string> readRefusals()
{
    std::map<std::string, std::string> refusals;
    std::ifstream in(SERVER_DIR "refusals.txt");
    for (std::string line; std::getline(in, line);)
        if (const size_t colon = line.find(": CMSG_"); colon != line.npos)
            refusals[line.substr(0, colon)] = line.substr(colon + 2);
    return refusals;
}

bool LocalServer::isRefused(unsigned request)
{
    constexpr unsigned kFirstOfGame = 50; // before: the login
    static const std::set<unsigned> kAlways{CMSG_KEEP_LIVE_TEST{}.id, CMSG_PM_COMMAND{}.id};
    if (refuseEvery <= 0 || request < kFirstOfGame || kAlways.contains(request)) return false;
    if (++m_untilRefusal < refuseEvery) return false;
    m_untilRefusal = 0;
    return true;
}

void LocalServer::refuse(const std::string& request)
{
    static const std::map<std::string, std::string> refusals = readRefusals();
    std::istringstream words(request);
    std::vector<std::string> values;
    for (std::string word; words >> word;)
        values.push_back(word);
    const auto found = refusals.find(values.at(0));
    if (found == refusals.end()) return;
    std::string answer = found->second;
    for (size_t at; (at = answer.find('$')) != answer.npos;) {
        const size_t value = size_t(answer.at(at + 1) - '0');
        answer.replace(at, 2, value < values.size() ? values[value] : "0");
    }
    const std::string frame = wireTable().write(answer);
    deliver(frame.data(), uint16_t(frame.size()));
}
