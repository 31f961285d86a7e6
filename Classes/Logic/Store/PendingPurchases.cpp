#include "Logic/Store/PendingPurchases.h"

#include "Config/Client.h"
#include "Engine/Core/Files.h"

#include <algorithm>
#include <sstream>

static int64_t now()
{
    return wallClockMs() / 1000;
}
static int64_t holdSec()
{
    return CClientGlobalConfig::singleton().BuyGoldTime.time;
}

void PendingPurchases::load(uint64_t account)
{
    if (account == std::exchange(m_account, account)) return;
    m_until.clear();
    m_file = std::to_string(account) + "_gitf_pack.tmp";
    const Files& files = Files::singleton();
    const std::string text = files.readText(files.getWritablePath(m_file));
    const size_t first = text.find("buying=\"");
    std::istringstream in(
        first == text.npos ? "" : text.substr(first + 8, text.find('"', first + 8) - first - 8));
    int product = 0;
    int64_t until = 0;
    for (char comma, end; in >> product >> comma >> until >> end;)
        if (until > now())
            m_until[product] = std::min(until, now() + holdSec()); // the clock may have been wrong
    awaitEnd();
}

void PendingPurchases::begin(int productId, int64_t waitSec)
{
    m_until[productId] = now() + (waitSec ? waitSec : holdSec());
    save();
    awaitEnd();
}

bool PendingPurchases::isPaid(int productId)
{
    const bool isMissing = m_until.contains(productId);
    if (isMissing) begin(productId);
    return isMissing;
}

void PendingPurchases::end(int productId)
{
    if (!m_until.erase(productId)) return;
    save();
    awaitEnd();
}

bool PendingPurchases::has(int productId) const
{
    const auto it = m_until.find(productId);
    return it != m_until.end() && it->second > now();
}

void PendingPurchases::save() const
{
    if (m_file.empty()) return;
    std::ostringstream out;
    out << R"(<?xml version="1.0" encoding="UTF-8" standalone="yes" ?><gift buying=")";
    for (const auto& [product, until] : m_until)
        out << product << ',' << until << ';';
    out << R"(" home="1"/>)";
    Files::singleton().write(m_file, out.str());
}

void PendingPurchases::awaitEnd()
{
    m_clock.reset();
    int64_t next = 0; // what is over stays: the store's window may be open for longer
    for (const auto& [product, until] : m_until)
        if (until > now() && (!next || until < next)) next = until;
    if (next) {
        m_clock = DelayCaller::create([this] { awaitEnd(); });
        m_clock->start((next - now()) * 1000);
    }
    changed();
}
