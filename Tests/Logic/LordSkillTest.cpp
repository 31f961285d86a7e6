#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Research.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Protocol/City/ScienceMsg.h"
#include "Tests/World.h"

namespace {
class LordSkill : public World {
protected:
    LordSkill()
    {
        std::string table = "<s>";
        for (const int id : {5, 6, 24, 29, 110, 130})
            table += "<Skill ID='" + std::to_string(id) +
                "' LordSkillType='2'><Level Lv='1' EffectID='7' ContinueTime='600' CDTime='7200' "
                "Info='about' "
                "UseInfo='used'/></Skill>";
        memoryFiles()[Lord_skillXml::file] = table + "</s>";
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
        {5, 250, 1, "about(+2.5%, 10, 2)"},
        {24, 7200, 0, "about(+2, 2)"}, // hours
        {29, 180, 0, "about(+3, 2)"},  // minutes
        {130, 1, 0, "about(10, 2)"},
    };
    for (const auto& c : cases) {
        CBuffEffect::singleton().rows[7] = {{.ValueShow = c.value, .Vtype = c.isPercent}};
        EXPECT_EQ(LogicLordSkill::getSkillDesc(c.skill, 1), c.text);
    }
    EXPECT_EQ(LogicLordSkill::getSkillDesc(99, 1), "");
}

TEST_F(LordSkill, OneOfThemTellsWhatTheServerCounted)
{
    CBuffEffect::singleton().rows[7] = {{.ValueShow = 5}};
    EXPECT_EQ(LogicLordSkill::getUseInfo({.skillId = 6, .results = {1, 2, 3, 4}}), "used(1, 2, 3, 4)");
    EXPECT_EQ(LogicLordSkill::getUseInfo({.skillId = 6}), "used(+5, 10)");
}
