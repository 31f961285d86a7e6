#include "Logic/Hero/ClientHeroInfo.h"

#include "Config/Buff.h"
#include "Config/Grants.h"
#include "Config/Image.h"
#include "Config/Text.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"

static const HeroConfig& heroRows()
{
    return HeroConfig::singleton();
}

ClientHeroInfo::ClientHeroInfo(const HeroCfgInfo& row) : config(row), heroId(row.ID)
{
    updateHeroPower();
}

bool ClientHeroInfo::setServerInfo(const HeroInfo& info)
{
    const auto told = [this] { return std::tuple(recruited, star, level, state, exp, souls); };
    const auto before = told();
    recruited = true;
    star = info.grade;
    level = info.level;
    exp = info.experience;
    state = info.away;
    for (size_t i = 0; i < souls.size(); ++i)
        souls[i] = info.souls[i];
    updateHeroPower();
    return told() != before;
}

int ClientHeroInfo::qualityLv() const
{
    return recruited ? getHeroQualityLv(star) : 1;
}
const QualityInfo& ClientHeroInfo::quality() const
{
    return *CClientGlobalConfig::singleton().getQualityInfo(qualityLv());
}
int ClientHeroInfo::chipNum() const
{
    return ItemManager::singleton().getItemCount(config.PieceID);
}
int ClientHeroInfo::starChipNeed() const
{
    const auto* row = lookUp(config.stars, star);
    return row ? row->Exp : 0;
}
int ClientHeroInfo::levelExp() const
{
    return heroRows().getLvGrowExp(level, config.growType);
}
int ClientHeroInfo::soulSlots() const
{
    return heroRows().getLvGrowSoulNum(level, config.growType);
}

int ClientHeroInfo::soldierNum() const
{
    const auto* row = lookUp(config.stars, star);
    return (row ? row->Troops : 0) + heroRows().getLvGrowTroops(level, config.Strong, config.growType);
}

static int highestLevel(const HeroCfgInfo& config) // that the hall allows
{
    const int hall = CBuildingDataManager::singleton().getHighestLvl(kHeroesHall);
    return std::min(config.maxLevel, heroRows().getHeroMaxLevelByHomeLevel(hall));
}

ClientHeroInfo::Growth ClientHeroInfo::withExp(int64_t more) const
{
    const int highest = std::max(level, highestLevel(config));
    const auto needed = [this](int at) { return int64_t(heroRows().getLvGrowExp(at, config.growType)); };
    int reached = level;
    int64_t left = exp + more;
    for (; reached < highest && left > needed(reached); ++reached)
        left -= needed(reached);
    return {reached, int(std::min(left, std::max<int64_t>(exp, needed(reached))))};
}

int64_t ClientHeroInfo::expToHighest() const
{
    if (isMaxLevel()) return 0;
    int64_t sum = -exp;
    for (int at = level; at <= highestLevel(config); ++at) // the first point of the last level is enough
        sum += at < config.maxLevel ? heroRows().getLvGrowExp(at, config.growType) : 1;
    return std::max<int64_t>(0, sum);
}

void ClientHeroInfo::updateHeroPower()
{
    const auto* row = lookUp(config.stars, star);
    power = (row ? row->Power : 0) + heroRows().getLvGrowPower(level, config.Strong, config.growType);
    for (const int uid : souls)
        if (const auto* soul = CSoulManager::singleton().getHeroSoulInfo(uid))
            if (const auto* cell = soul->cell()) power += cell->Power;
}

std::vector<NumberValue> ClientHeroInfo::skills() const
{
    return getSpecHeroSkill(heroId, star);
}

std::string ClientHeroInfo::getArmyTypeIcon() const
{
    return fillText(CImagePathConfig::singleton().getPath("hero_army_type"), {getArmyType()});
}

std::string ClientHeroInfo::getArmyTypeName() const
{
    return LogicNewSoldier::getSoldierTypeName(getArmyType());
}
int ClientHeroInfo::getCurMaxSoldierLv() const
{
    return LogicNewSoldier::getSoldierLevel(getArmyType());
}
std::string ClientHeroInfo::getNameText() const
{
    return tr(config.Name);
}
std::string ClientHeroInfo::getInfoText() const
{
    return tr(config.Info);
}
std::string ClientHeroInfo::getSourceText() const
{
    return tr(config.Source);
}
std::string ClientHeroInfo::getDescText() const
{
    return tr(config.Desc, config.CallNeed, getNameText());
}

int ClientHeroInfo::getSpecBufEffMaxValue(int effectType) const
{
    int most = 0;
    for (const int uid : souls) {
        const auto* soul = CSoulManager::singleton().getHeroSoulInfo(uid);
        const auto* cell = soul ? soul->cell() : nullptr;
        if (!cell) continue;
        for (const int id : cell->BuffId)
            if (const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
                effect && effect->Type == effectType)
                most = std::max(most, effect->ValueShow);
    }
    return most;
}

int ClientHeroInfo::moreTroopsAt(int other) const
{
    ClientHeroInfo then = *this;
    then.level = other;
    return then.getSoldierNumEx() - getSoldierNumEx();
}

bool ClientHeroInfo::canUpgreadLevel(int from) const
{
    const int hall = CBuildingDataManager::singleton().getHighestLvl(kHeroesHall);
    return hall >= heroRows().getLvGrowHomeLevel(from, config.growType);
}

int ClientHeroInfo::getSoldierNumEx() const
{
    std::vector<int> effects;
    for (const auto& skill : skills())
        if (const auto* row = HeroSkillConfig::singleton().getSkillLvInfo(skill.id, skill.value))
            effects.insert(effects.end(), row->CulEffect.begin(), row->CulEffect.end());
    for (const int uid : souls)
        if (const auto* soul = CSoulManager::singleton().getHeroSoulInfo(uid))
            if (const auto* cell = soul->cell())
                effects.insert(effects.end(), cell->BuffId.begin(), cell->BuffId.end());
    const auto& player = *GetMainPlayer();
    int more = 0;
    int64_t share = 10'000 + player.getEffectValue(3) + player.getEffectValue(403);
    for (const int id : effects) {
        const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
        if (!effect || effect->Target != 2 || (effect->Type != 3 && effect->Type != 4)) continue;
        if (effect->Vtype)
            share += effect->ValueShow;
        else
            more += effect->ValueShow;
    }
    return more + int(soldierNum() * share / 10'000) + player.getEffectValue(4);
}
