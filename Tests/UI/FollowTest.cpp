#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Probe.h"
#include "UI/Science/ScienceTreeSkill.h"

TEST_F(ScreenTest, TheStudyPanelFollowsTheResources)
{
    enterSample();
    auto* panel = showUniqueDialog<ScienceTreeSkill_Second>(105);
    ASSERT_TRUE(panel);
    run(0.2);
    const auto shown = [&] {
        std::string all;
        for (auto* cell : Probe(panel).cells<ScienceResourceList>("m_pLayer_Science_list"))
            all += Probe(cell).text("m_pTextScience_have_num") + "|" +
                Probe(cell).text("m_pTextScience_need_num") + " ";
        return all;
    };
    const std::string before = shown();
    server.earn(kAttrFood, 777'000);
    run(0.2);
    EXPECT_NE(shown(), before) << before;
}
