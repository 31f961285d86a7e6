/*
 * Reads a mail's content when it is first asked for, into the variant that its type calls for, and
 * keeps the result in the mail.
 */
#include "Logic/Mail/CMail.h"

#include "Engine/Core/Json.h"

template <class Report>
static MailBody read(const Json::Value& value)
{
    Report report;
    report.load(base::JsonReader(value));
    return report;
}

static MailBody readBody(int type, const Json::Value& value)
{
    switch (type) {
    case kMailSpy: return read<SpyReport>(value);
    case kMailBattle:
    case kMailArena: return read<BattleReport>(value);
    case kMailMonster: return read<MonsterBattleReport>(value);
    case kMailBoss: return read<BossBattleReport>(value);
    case kMailResource: return read<ResourceReport>(value);
    case kMailCannon: return read<CannonBattleReport>(value);
    default: return read<SystemMailBody>(value);
    }
}

const MailBody& CMail::getBody() const
{
    // The flag is set before parsing, so unreadable content is tried once and the body stays
    // empty. Later changes to info don't reach a body already read.
    if (std::exchange(m_isParsed, true)) return m_body;
    const Json::Value value = parseJson(info.content);
    if (value.isObject()) m_body = readBody(info.type, value);
    return m_body;
}
