/*
 * Loads mail groups, system mail texts, notifications and chat faces, and turns the server's
 * arguments into words for a mail. getTitleArg and getContentArg split the text at commas, then a
 * switch on the mail type replaces ids by translated names. Listed types return from the switch,
 * some of them with nothing added if parts are lacking; all others fall past it and pass their
 * parts on unchanged.
 */
#include "Config/Mail.h"

#include "Base/SSString.h"
#include "Config/Dominion.h"
#include "Config/League.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"

#include <algorithm>
#include <cstdlib>

using table::children;

void CMailConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        MailGroupInfo info;
        table::read(*e, info);
        // Taken before the push, so it equals the row's place in rows.
        info.index = int(rows.size());
        rows.push_back(info);
    }
}

const MailGroupInfo* CMailConfig::getGroupInfo(int type) const
{
    const auto found = std::ranges::find(rows, type, &MailGroupInfo::id);
    return found == rows.end() ? nullptr : &*found;
}

void CSystemMailConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.root()), rows, table::Again::Updates);
}

const SysMailInfo* CSystemMailConfig::getSysMailInfo(int type) const
{
    // One empty record serves all unknown types, so callers need no null check.
    static const SysMailInfo none;
    const auto* found = lookUp(rows, type);
    return found ? found : &none;
}

namespace {

// What the server sent, read piece by piece. A name is empty when its record is missing.
class Arguments {
public:
    explicit Arguments(const std::string& text) : m_text(text) { SSString::splitTo(text, m_parts, ','); }
    size_t size() const { return m_parts.size(); }
    // The index is not checked here; callers compare size first.
    const std::string& text(size_t i) const { return m_parts[i]; }
    int number(size_t i) const { return std::atoi(m_parts[i].c_str()); }
    // atoi stops at the first comma, so of "12,5" this is 12.
    int whole() const { return std::atoi(m_text.c_str()); }
    const std::vector<std::string>& all() const { return m_parts; }

    // ABC becomes (ABC); an empty part gives no brackets.
    std::string league(size_t i) const { return text(i).empty() ? "" : '(' + text(i) + ')'; } // before a name
    std::string pack(size_t i) const
    {
        const auto* info = CGiftPackConfig::singleton().getInfo(number(i));
        return info ? tr(info->Tid) : "";
    }
    // The part is a rank bit: 8 leads to guild_leaguer_type_3.
    std::string office(size_t i) const
    {
        return tr(LeagueConfigManager::getLeaguePower2OfficeTid(number(i)));
    }
    static std::string dominion(int id)
    {
        const auto* info = CDominionConfig::singleton().getConfig(id, 0);
        return info ? tr(info->TID) : "";
    }
    static std::string place(int dominion, int id)
    {
        const auto* info = CDominionPlaceConfig::singleton().getPlaceInfo(dominion, id);
        return info ? tr(info->TID) : "";
    }
    // Takes two parts: the dominion at i and the place at i + 1.
    std::string place(size_t i) const { return place(number(i), number(i + 1)); }

private:
    std::string m_text;
    std::vector<std::string> m_parts;
};

} // namespace

void CSystemMailConfig::getTitleArg(
    int type, const std::string& argText, std::vector<std::string>& values) const
{
    const Arguments a(argText);
    const auto add = [&](const std::string& value) { values.push_back(value); };
    switch (type) {
    case 11:
        // An unknown pack adds nothing, instead of an empty name.
        if (a.size() >= 1 && CGiftPackConfig::singleton().getInfo(a.number(0))) add(a.pack(0));
        return;
    case 12:
        if (a.size() < 2) return;
        add(a.text(0));
        add(tr("package_tid_" + a.text(1)));
        return;
    case 16:
        if (a.size() < 2) return;
        add(a.text(0));
        // With three parts the middle one is a league: 7,ABC,Ann gives 7 and (ABC)Ann.
        add(a.size() == 2 ? a.text(1) : a.league(1) + a.text(2));
        return;
    case 17:
        // One part is the dominion alone; with more, the league comes first: ABC,3 gives (ABC) and
        // the name of dominion 3 as one value.
        if (a.size() == 1) add(Arguments::dominion(a.number(0)));
        if (a.size() < 2) return;
        add(a.league(0) + Arguments::dominion(a.number(1)));
        return;
    case 31:
    case 32:
    case 222: add(Arguments::dominion(a.whole())); return;
    }
    values.insert(values.end(), a.all().begin(), a.all().end());
}

void CSystemMailConfig::getContentArg(
    int type, const std::string& argText, std::vector<std::string>& values) const
{
    const Arguments a(argText);
    const auto add = [&](const std::string& value) { values.push_back(value); };
    // For names looked up by id, which are empty when the record is missing.
    const auto addKnown = [&](const std::string& name) {
        if (!name.empty()) add(name);
    };
    switch (type) {
    case 11:
        if (a.size() < 2) return;
        add(a.pack(0));
        add(a.text(1));
        return;
    case 12:
        if (a.size() < 3) return;
        add(a.text(0));
        add(a.pack(1));
        add(tr("package_tid_" + a.text(2)));
        return;
    case 33:
    case 34:
    case 35:
        // Type 35 names a second place, in parts 4 and 5, and so needs six.
        if (a.size() < (type == 35 ? 6 : 4)) return;
        add(a.office(0));
        add(a.text(1));
        addKnown(a.place(2));
        if (type == 35) addKnown(a.place(4));
        return;
    case 36:
        if (a.size() >= 2) addKnown(a.place(0));
        return;
    case 46:
        if (a.size() < 9) return;
        // Parts 0 to 5 go in as they are. The place in parts 7 and 8 then comes before part 6, so
        // nine parts are needed.
        values.insert(values.end(), a.all().begin(), a.all().begin() + 6);
        add(a.place(7));
        add(a.text(6));
        return;
    case 47:
        if (a.size() >= 1) add(a.text(0));
        return;
    case 200:
    // The text holds just the place; its dominion is the one under King in the banner settings.
    case 201: addKnown(Arguments::place(BannerInfoConfig::singleton().King.id, a.whole())); return;
    }
    values.insert(values.end(), a.all().begin(), a.all().end());
}

void NotifyConfig::loadData()
{
    const table::XmlFile xml(file, "NotifyConfig::_loadConfig");
    if (!xml.root()) return;
    // The rules are read from the root itself; the messages stand under SetPush.
    table::read(*xml.root(), static_cast<NotifyRules&>(*this));
    table::readRows(children(xml.child("SetPush"), "List"), rows);
}

void CEmojiConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.root()), rows, table::Again::Updates);
}
