#include "Logic/EffectSum.h"

#include "Config/Buff.h"
#include "Tests/World.h"

static std::string show(const std::vector<EffectSum::Line>& lines)
{
    std::string all;
    for (const auto& line : lines)
        all += line.name + ' ' + line.value + "; ";
    return all;
}

class Effects : public World {
protected:
    Effects()
    {
        auto& rows = CBuffEffect::singleton().rows;
        rows[1] = {{.ValueShow = 500, .Vtype = 1, .Type = 1}};
        rows[2] = {{.ValueShow = 1500, .Vtype = 1, .Type = 1}};
        rows[3] = {{.ValueShow = 20, .Type = 2}};
        rows[4] = {{.ValueShow = 500, .Vtype = 1, .Type = 200, .Limit = {{{2, 1}}}}};
        rows[5] = {{.ValueShow = 700, .Vtype = 1, .Type = 200, .Limit = {{{2, 4}}}}};
    }
    static EffectSum sum(std::initializer_list<int> buffs)
    {
        EffectSum sum;
        sum.addAll(buffs);
        return sum;
    }
};

TEST_F(Effects, KindsOfTroopsStandApart)
{
    EXPECT_EQ(
        show(sum({1, 1, 4, 5}).lines()),
        "Effect_1_0_0 +10%; Effect_200_0_0_2_1 +5%; Effect_200_0_0_2_4 +7%; ");
}

TEST_F(Effects, ADifferenceTellsWhatIsWonAndLost)
{
    EXPECT_EQ(show(sum({1, 3}).difference(sum({2}))), "Effect_1_0_0 -10%; Effect_2_0_0 +20; ");
    EXPECT_EQ(sum({1}).difference(sum({2}))[0].change, -1000);
    EXPECT_EQ(show(sum({1, 3}).changes(sum({1}))), "Effect_2_0_0 +20; ");
    EXPECT_EQ(show(sum({1, 3}).changes(sum({1, 3}))), show(sum({1, 3}).lines()));
    EXPECT_EQ(sum({1, 3}).changes(sum({1, 3}))[0].change, 0) << "it has the same";
}
