#include "Config/Model.h"
#include "Tests/UI/Gallery.h"
#include "UI/Battle/BallisticNode.h"
#include "UI/Battle/BattleScenarioUi.h"

namespace {
class BattleScreens : public ScreenTest {
protected:
    BattleScreens() { useSample(kEnglish); }
};
} // namespace

TEST_F(BattleScreens, ALineWaitsForTheAnimationBeforeIt)
{
    constexpr int kArrives = 1, kShowsHow = 2; // the sample's stories
    Probe baron(showUniqueDialog<BattleScenarioUi>(kArrives));
    run(1);
    EXPECT_FALSE(baron.visible("m_pTalkPage"));
    run(1);
    EXPECT_TRUE(baron.visible("m_pTalkPage"));
    baron.click("m_pPanelTouchNext");
    run();
    EXPECT_FALSE(BattleScenarioUi::isSPlaying());

    auto* advice = showUniqueDialog<BattleScenarioUi>(kShowsHow); // while one reads it
    Probe ui(advice);
    run(5);
    EXPECT_TRUE(ui.visible("m_pTalkPage"));
    EXPECT_EQ(advice->findByName("m_pImageEffNode")->getChildren().size(), 1u);
    ui.click("m_pPanelTouchNext");
    run();
    EXPECT_FALSE(BattleScenarioUi::isSPlaying());
}

TEST_F(BattleScreens, OfAThrownStoneTheDustStays)
{
    const auto& effects = EffectConfigManager::singleton();
    constexpr int kStone = 10003, kArrow = 10008;
    const auto stone = make<BallisticNode>(*effects.getEffectConfig(kStone)),
               arrow = make<BallisticNode>(*effects.getEffectConfig(kArrow));
    Node* field = showUniqueDialog<BattleScenarioUi>(2);
    constexpr Vec2 kFrom{100, 100}, kTo{400, 200};
    for (int shot = 0; shot < 2; ++shot) { // they are used again
        for (const auto& node : {stone, arrow}) {
            node->setPosition(kFrom);
            node->setScale(0.4f);
            field->addChild(node);
            node->PlayBallist(2, kTo, 80);
        }
        run(1);
        const Vec2 flies = stone->findByName("EffRootNode")->toWorldSpace({});
        EXPECT_LT(flies.distance(arrow->toWorldSpace({})), 1);
        EXPECT_GT(flies.distance(field->toWorldSpace(kFrom)), 100);
        EXPECT_EQ(stone->getPosition(), kFrom);
        run(2);
        EXPECT_FALSE(stone->getParent());
    }
}
