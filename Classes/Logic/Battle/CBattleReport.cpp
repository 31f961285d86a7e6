/*
 * Finds battle reports by id and tells the listeners how it went. requestDownload() looks among
 * the loaded reports, then in the DOWN folder, and only then asks the game server or the file
 * server. Whatever arrives goes through store() and take(), which unpack and parse it before it is
 * kept. m_state.current is the report the listeners wait for; results for other ids are kept or
 * dropped without telling them.
 */
#include "Logic/Battle/CBattleReport.h"

#include "Base/KeepNewestFiles.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/CGameLogic.h"

#include <zlib.h>

#include <algorithm>

// Reports held in memory, and files that init() leaves in the DOWN folder.
static constexpr size_t kMostLoaded = 4, kMostFiles = 5;

static std::string pathOf(const std::string& id)
{
    return "DOWN/" + id;
}

// Ids come from mails: one that leads out of the folder is none.
static bool isName(const std::string& id)
{
    // Taken as unsigned char, because std::isalnum is undefined for negative values.
    const auto fits = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.'; };
    return !id.empty() && id.size() < 128 && id[0] != '.' && std::ranges::all_of(id, fits);
}

void CBattleReport::init()
{
    receive(&CBattleReport::onBATTLE_DETAIL_REPORT);
    listen(CGameLogic::singleton().userInfoComplete, [this] { // the last connection owes no answer
        if (!m_state.asked.empty()) send(CMSG_BATTLE_DETAIL_REPORT_REQUEST{.reportKey = m_state.asked});
    });
    keepNewestFiles("UP", 0);
    keepNewestFiles("DOWN", kMostFiles);
}

void CBattleReport::dispathFinish(bool success, const char* whyNot)
{
    // Set before the listeners are called, so that they can already read the reason.
    m_state.whyNot = whyNot;
    each([&](IBattleReportListener& listener) { listener.onFinish(success); });
}

void CBattleReport::fail(const std::string& id, const char* whyNot)
{
    if (id == m_state.current) dispathFinish(false, whyNot); // of another one nobody waits to hear
}

const BattleDetailReport* CBattleReport::findReport(const std::string& id) const
{
    const auto found = std::ranges::find(m_state.reports, id, &BattleDetailReport::id);
    return found == m_state.reports.end() ? nullptr : &*found;
}

void CBattleReport::requestDownload(const std::string& id, From from)
{
    // Has to come first: take() and fail() tell the listeners only about the current id.
    m_state.current = id;
    if (!isName(id)) return dispathFinish(false);
    if (findReport(id)) return dispathFinish(true);
    // A file that cannot be parsed is removed in there and the search goes on below.
    if (read(id)) return;
    if (from == From::GameServer)
        requestBattleReport(id);
    else
        download(id);
}

bool CBattleReport::requestBattleReport(const std::string& id)
{
    // Another id ends the wait for the previous answer. For the same id the wait stands, and
    // begin() decides whether to send again.
    if (std::exchange(m_state.asked, id) != id) m_state.request.end();
    return m_state.request.begin() && send(CMSG_BATTLE_DETAIL_REPORT_REQUEST{.reportKey = id});
}

void CBattleReport::onBATTLE_DETAIL_REPORT(const CMSG_BATTLE_DETAIL_REPORT& m)
{
    if (!m.pushed && m.reportKey != m_state.asked) return; // he has gone on to another one
    // Once answered, it must not be asked for again at the next connection.
    if (m.reportKey == m_state.asked) m_state.asked.clear();
    if (!m.pushed && m.state == 1) // it is still being written
        return fail(m.reportKey, "msg_mail_battledetail_create");
    constexpr size_t kNoFile = 3;
    if ((m.pushed || m.state) && m.content.size() > kNoFile) {
        m_state.current = m.reportKey;
        store(m.reportKey, m.content);
    } else {
        // Without usable content the file server is next. From::Files keeps this from asking the
        // game server in a circle.
        requestDownload(m.reportKey, From::Files);
    }
}

void CBattleReport::download(const std::string& id)
{
    const std::string address = CUrlConfig::singleton().getBattleFileUrl();
    if (address.empty()) return dispathFinish(false);
    // A second request for the same id adds no download; the answer to the first serves both if
    // the id is still current.
    if (!m_state.downloads.insert(id).second) return; // it is on its way
    if (!m_state.login) m_state.login = ++m_logins;
    HttpRequest request{.address = fillText(address, {id, CUrlConfig::kStoreGame}), .tag = id};
    request.done = [this, id, login = m_state.login](const HttpResponse& answer) {
        // An answer to a download begun under another login must not touch the present state.
        if (login != m_state.login) return;
        m_state.downloads.erase(id);
        // A status of 0 means that no answer came at all, which gets its own message.
        if (!answer.ok) return fail(id, answer.status ? kGone : "page_no_answer");
        // The length is given because the last byte is a zero, at which a plain literal would end.
        static constexpr std::string_view kPacked("\x1f\x8b\x08\x00", 4);
        constexpr size_t kHeader = 15;
        // The size is checked too, since substr() throws when it starts beyond the end.
        const bool isPacked = answer.body.starts_with(kPacked) && answer.body.size() > kHeader;
        store(id, isPacked ? answer.body.substr(kHeader) : answer.body);
    };
    HttpClient::singleton().send(std::move(request));
}

void CBattleReport::store(const std::string& id, const std::string& file)
{
    // Only what could be parsed is written, and in its packed form, so that read() can pass it to
    // take() in the same way.
    if (!isName(id) || !take(id, file)) return fail(id);
    Files::singleton().write(pathOf(id), file);
}

bool CBattleReport::read(const std::string& id) // true: the listeners know
{
    const std::string path = Files::singleton().getWritablePath(pathOf(id));
    if (path.empty() || Files::singleton().getSize(path) < 0) return false;
    const auto bytes = Files::singleton().readBytes(path);
    if (take(id, {bytes.begin(), bytes.end()})) return true;
    Files::singleton().remove(pathOf(id)); // the next request fetches it anew
    return false;
}

bool CBattleReport::take(const std::string& id, const std::string& file)
{
    BattleDetailReport report;
    if (!report.parse(uncompressData(file))) return false;
    report.id = id;
    // The newest is in front, so findReport() meets it first if an id is there twice. A pointer to
    // the report dropped from the back no longer holds.
    m_state.reports.push_front(std::move(report));
    if (m_state.reports.size() > kMostLoaded) m_state.reports.pop_back();
    if (id == m_state.current) dispathFinish(true);
    return true;
}

// Expects four bytes of length, lowest first, and then zlib data: 10 27 00 00 in hexadecimal
// announces 10000 bytes. Returns an empty string for whatever does not fit.
std::string CBattleReport::uncompressData(const std::string& file)
{
    constexpr size_t kLength = 4, kMost = 16 << 20;
    if (file.size() <= kLength || file.find("errmsg") != file.npos) return "";
    size_t length = 0;
    for (size_t i = 0; i < kLength; ++i)
        length |= size_t(uint8_t(file[i])) << (8 * i);
    // Checked before the memory is taken, as the length comes from the file itself: at most 16
    // MiB.
    if (length > kMost) return "";
    std::string text(length, '\0');
    uLongf filled = length;
    const auto* packed = reinterpret_cast<const Bytef*>(file.data() + kLength);
    const int result =
        uncompress(reinterpret_cast<Bytef*>(text.data()), &filled, packed, uLong(file.size() - kLength));
    // More data than announced ends here as well, because uncompress() reports a full buffer as an
    // error.
    if (result != Z_OK) return "";
    // Fewer bytes than announced are accepted; the unused zeros at the end are cut off.
    text.resize(filled);
    return text;
}

MADE_HERE(CBattleReport);
