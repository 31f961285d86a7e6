#include "Render/TroopAnimation.h"

#include "Tests/Engine/EngineTest.h"

#include <numbers>

namespace {
class Troop : public EngineTest {};
constexpr float kPi = std::numbers::pi_v<float>;
} // namespace

TEST_F(Troop, ASoldierTurnsTheShorterWay)
{
    const struct {
        const char* name;
        float from, to, next;
    } cases[] = {
        {"up", 1, 2, 1.1f},
        {"down", 2, 1, 1.9f},
        {"through zero", 0.05f, 2 * kPi - 1, 2 * kPi - 0.05f},
        {"the last step", 1, 1.05f, 1.05f},
    };
    auto& soldier = add<SoldierMode>(1001);
    for (const auto& c : cases) {
        soldier.changeAngle(0, c.from, {}, SoldierMode::Way::AtOnce);
        soldier.changeAngle(0, c.to, {}, SoldierMode::Way::Walks);
        soldier.update(0);
        EXPECT_NEAR(soldier.getAngle(), c.next, 1e-4) << c.name;
    }
}

TEST_F(Troop, AFormationTurnsWhenAllStand)
{
    auto& troop = add<TroopAnimation>();
    troop.setContentSize({100, 100});
    troop.addColumn({1001, 1001});
    troop.updatePosition(SoldierMode::Way::AtOnce);
    const auto& second = troop.getColumns()[1];
    EXPECT_NEAR(second[0]->getPosition().x, -10, 1e-3);
    EXPECT_NEAR(second[0]->getPosition().y, 75, 1e-3);
    EXPECT_NEAR(second[1]->getPosition().y, 25, 1e-3);
    troop.setAnimationAngle(kPi);
    for (int i = 0; i < 20; ++i)
        frame(0.1f);
    EXPECT_NEAR(second[0]->getPosition().x, 110, 1e-3);
    EXPECT_TRUE(second[0]->hasArrived());
}
