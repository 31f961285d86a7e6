#include "Config/Buff.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Research.h"
#include "Config/Xml/Castle.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Tests/World.h"

namespace {
class LordSkill : public World {
protected:
    LordSkill()
    {
        std::string table = "<s>";
        for (const int id : {5, 6, 24, 29, 60, 66, 110, 130, 200})
            table += "<Skill ID='" + std::to_string(id) +
                "' LordSkillType='2'><Level Lv='1' EffectID='7' ContinueTime='600' CDTime='7200' "
                "Info='about' "
                "UseInfo='used'/></Skill>";
        memoryFiles()[Lord_skillXml::file] = table + "</s>";
        CGlobalConfig::singleton().Leader_parameter.SkillID = 200;
        memoryFiles()[ScienceConfig::file] = "<r><ScienceType Type='1'/></r>";
    }
};
} // namespace

TEST_F(LordSkill, ItsTextNamesWhatItsTableKnows)
{
    const struct {
        int skill, value, isPercent;
        const char* text;
    } cases[] = {
        {5, 250, 1, "about(2.5%, 10, 2)"}, {24, 7200, 0, "about(2, 2)"}, // hours
        {29, 180, 0, "about(3, 2)"},                                     // minutes
        {130, 1, 0, "about(10, 2)"},       {200, 500, 1, "leader_skill_text2(5%, 10, 2)"},
    };
    for (const auto& c : cases) {
        CBuffEffect::singleton().rows[7] = {{.ValueShow = c.value, .Vtype = c.isPercent}};
        EXPECT_EQ(LogicLordSkill::getSkillDesc(c.skill, 1), c.text);
    }
    EXPECT_EQ(
        LogicLordSkill::getSkillDesc(200, 1, "green"), "leader_skill_text2(green(5%), green(10), green(2))");
    EXPECT_EQ(LogicLordSkill::getSkillDesc(99, 1), "");
}

TEST_F(LordSkill, WhoAsksForNoLevelReadsOfHisOwn)
{
    memoryFiles()[Lord_skillXml::file] = "<s><Skill ID='5' LordSkillType='2'><Level Lv='1' "
                                         "Info='first'/><Level Lv='2' Info='second'/></Skill></s>";
    EXPECT_EQ(LogicLordSkill::getSkillDesc(5, 0), "first");
    server.push(CMSG_LORD_SKILL_SYN{.levels = {{5, 2}}});
    run();
    EXPECT_EQ(LogicLordSkill::getSkillDesc(5, 0), "second");
}

TEST_F(LordSkill, WhatItDidIsToldInTheUnitOfItsText)
{
    const struct {
        int skill, value, isPercent;
        const char* text;
    } cases[] = {
        {5, 250, 0, "used(250, 10)"},
        {5, 250, 1, "used(2.5, 10)"},
        {60, 180, 1, "used(3, 10)"}, // minutes
        {66, 250, 0, "used(2.5, 10)"},
    };
    for (const auto& c : cases) {
        CBuffEffect::singleton().rows[7] = {{.ValueShow = c.value, .Vtype = c.isPercent}};
        EXPECT_EQ(LogicLordSkill::getUseInfo({.skillId = c.skill}), c.text);
    }
}

TEST_F(LordSkill, OneOfThemTellsWhatTheServerCounted)
{
    CBuffEffect::singleton().rows[7] = {{.ValueShow = 5}};
    EXPECT_EQ(LogicLordSkill::getUseInfo({.skillId = 6, .results = {1, 2, 3, 4}}), "used(1, 2, 3, 4)");
    EXPECT_EQ(LogicLordSkill::getUseInfo({.skillId = 6}), "used(5, 10)");
}

TEST_F(LordSkill, WhatIsForgottenWorksNoLonger)
{
    CGlobalConfig::singleton().Leader_parameter.Castle_lv = 1;
    const auto& skills = LogicLordSkill::singleton();
    server.push(CMSG_LORD_SKILL_SYN{.levels = {{5, 1}}});
    run();
    EXPECT_EQ(skills.getVec(), std::vector{7});
    server.push(CMSG_LORD_SKILL_SYN{});
    run();
    EXPECT_EQ(skills.getVec(), std::vector<int>());
}

TEST_F(LordSkill, EachBuildingOfHonourOpensItsOwn)
{
    memoryFiles()[Castle_gloryXml::file] =
        "<r><b ID='1'><l Level='31' unlock_skill='60'/><l Level='32' unlock_skill='61'/></b>"
        "<b ID='28'><l Level='31' unlock_skill='60'/></b></r>";
    memoryFiles()[CClientBuildingConfigManager::file] = "<r><item build_Type='1'><info level='1'/></item>"
                                                        "<item build_Type='28'><info level='1'/></item></r>";
    memoryFiles()[Lord_skillXml::file] = "<s><Skill ID='60' LordSkillType='5'/></s>";
    memoryFiles()[Lord_level_growXml::file] = "<s><Level Lv='1' Point='1'/></s>";
    CBuildingDataManager::singleton();
    const auto& skills = LogicLordSkill::singleton();
    server.push(CMSG_BUILDING_INFO{
        .buildings = {{.position = 1, .kind = 1, .level = 31}, {.position = 28, .kind = 28, .level = 33}}});
    server.push(CMSG_LORD_SKILL_SYN{});
    run();
    EXPECT_EQ(skills.getSkillLevel(60), 2);
    EXPECT_EQ(skills.getSkillLevel(61), 0);
    const int points = skills.getLeftSkillNum();
    server.push(CMSG_LORD_SKILL_SYN{.activeSkills = {{.skillId = 60, .lastUseTime = 1}}}); // it was used
    run();
    EXPECT_EQ(skills.getSkillLevel(60), 2);
    EXPECT_EQ(skills.getLeftSkillNum(), points);
    server.push(CMSG_UPDATE_BUILDING{.building = {.position = 1, .kind = 1, .level = 32}});
    run();
    EXPECT_EQ(skills.getSkillLevel(61), 1);
}

TEST_F(LordSkill, PointsThatNothingCanBeLearntWithAreNoNews)
{
    memoryFiles()[Lord_skillXml::file] = "<s><Skill ID='1' LordSkillType='1'><Level Lv='1'/></Skill>"
                                         "<Skill ID='60' LordSkillType='5'><Level Lv='1'/></Skill></s>";
    memoryFiles()[Lord_level_growXml::file] = "<s><Level Lv='1' Point='1'/></s>";
    const auto& skills = LogicLordSkill::singleton();
    GetMainPlayer()->setValue(kAttrLordLevel, 2);
    EXPECT_EQ(skills.getTipNum(), 2);
    server.push(CMSG_LORD_SKILL_SYN{.levels = {{1, 1}}});
    run();
    EXPECT_EQ(skills.getLeftSkillNum(), 1);
    EXPECT_EQ(skills.getTipNum(), 0);
}

TEST_F(LordSkill, ASkillIsOpenOrNotWhateverItsNextLevelSays)
{
    memoryFiles()[Lord_skillXml::file] = "<s><Skill ID='1' LordSkillType='1'><Level Lv='1' Lock='2'/>"
                                         "<Level Lv='2' Lock='9'/></Skill></s>";
    const auto& skills = LogicLordSkill::singleton();
    server.push(CMSG_LORD_SKILL_SYN{.levels = {{1, 1}}});
    run();
    for (const auto& [level, isOpen] : {std::pair(1, false), {2, true}}) {
        GetMainPlayer()->setValue(kAttrLordLevel, level);
        EXPECT_EQ(skills.isUnlocked(1), isOpen) << level;
    }
}
