#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/Text.h"
#include "Tests/Engine/EngineTest.h"

static const char kBox[] = R"(# a window
panel m_pRoot 0 0 400 200
  text m_pText 20 150 200 30 "two \"words\"" size=24 color=#ffe0a0 pin=top,left,right
  button m_pBtn 300 10 80 40 "common_ok" tag=7 z=2 data=fontStyle:3 hidden
  list m_pList 0 0 50% 25% margin=4
anim open 0 60
  m_pBtn scale 0:0.5 30:1 60:2
  m_pBtn visible 0:0 30:1
  - event 10:click 60:end
anim loop 61 120
  m_pText position 61:0,0 120:60,120 out
)";

class LayoutTest : public EngineTest {
protected:
    LayoutTest() { memoryFiles()["box.csb"] = kBox; }
    Ref<Node> box()
    {
        auto root = loadLayout("box.csb");
        scene->addChild(root);
        return root;
    }
};

TEST_F(LayoutTest, MakesTheControls)
{
    const auto root = box();
    auto* text = dynamic_cast<Text*>(root->getChildByName("m_pText"));
    ASSERT_TRUE(text);
    EXPECT_EQ(text->getText(), "two \"words\"");
    EXPECT_EQ(text->getTextStyle().size, 24);
    EXPECT_EQ(text->getContentSize(), (Size{200, 30}));
    auto* button = dynamic_cast<Button*>(root->getChildByTag(7));
    ASSERT_TRUE(button);
    EXPECT_EQ(button->getLayoutText(), "common_ok");
    EXPECT_EQ(button->getPosition(), (Vec2{340, 30})) << "the box's lower left corner is at 300, 10";
    EXPECT_FALSE(button->isVisible());
    EXPECT_EQ(static_cast<LayoutProperty*>(button->getUserObject())->text, "fontStyle:3");
    const auto copy = root->clone();
    EXPECT_EQ(writeLayout(*copy), writeLayout(*root));
}

TEST_F(LayoutTest, PinnedControlsFollowTheirParent)
{
    const auto root = box();
    root->setContentSize({600, 300});
    static_cast<Widget&>(*root).layOutChildren();
    const Node& text = *root->getChildByName("m_pText");
    EXPECT_EQ(text.getBoundingBox(), (Rect{20, 250, 400, 30}));
    EXPECT_EQ(root->getChildByName("m_pBtn")->getPosition(), (Vec2{340, 30}));
    EXPECT_EQ(root->getChildByName("m_pList")->getContentSize(), (Size{300, 75}));
}

TEST_F(LayoutTest, WhoReadsFromTheRightSeesItInAMirror)
{
    memoryFiles()["ui/row.csb"] = R"(panel - 0 0 400 100
  image m_pIcon 10 0 40 40
  panel m_pCount 60 0 100 40 turn=place
    text m_pNow 0 0 40 40 "5"
    text m_pMost 50 0 50 40 "/ 8"
  panel m_pMap 200 0 100 100 turn=no
    image m_pTown 10 0 20 20
  button m_pGo 10 50 80 40 pin=right
  layout m_pSign 300 0 0 0 file=sign.csb)";
    memoryFiles()["sign.csb"] = "panel - 0 0 50 50\n  image m_pPin 5 0 10 10";
    memoryFiles()["skip.csb"] = "panel - 0 0 50 50 turn=yes\n  image m_pPin 5 0 10 10";
    LayoutCache::singleton().setTurning([](const std::string& file) { return file.starts_with("ui/"); });
    const auto leftEdge = [](const char* file, const char* name) {
        const auto root = loadLayout(file);
        const Node& node = *root->findByName(name);
        return transformed({0, 0, node.getContentSize().w, 0}, node.getNodeToWorld()).x;
    };
    const struct {
        const char *file, *name;
        float fromLeft, fromRight;
    } cases[] = {
        {"ui/row.csb", "m_pIcon", 10, 350},  {"ui/row.csb", "m_pNow", 60, 240},
        {"ui/row.csb", "m_pMost", 110, 290}, {"ui/row.csb", "m_pTown", 210, 210},
        {"ui/row.csb", "m_pGo", 10, 310},    {"ui/row.csb", "m_pPin", 305, 55},
        {"skip.csb", "m_pPin", 5, 35},       {"sign.csb", "m_pPin", 5, 5},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(leftEdge(c.file, c.name), c.fromLeft) << c.name;
        textDirection().rightToLeft = true;
        EXPECT_EQ(leftEdge(c.file, c.name), c.fromRight) << c.name;
        textDirection() = {};
    }
    LayoutCache::singleton().setTurning({});
}

TEST_F(LayoutTest, MistakesAreNamedWithTheirLine)
{
    const struct {
        const char *text, *problem;
    } cases[] = {
        {"", "line 1: there is no control"},
        {"panel a 0 0 1 1\n  text b 0 0 1", "line 2: x, y, width and height are four numbers"},
        {"panel a 0 0 1 1e9", "line 1: x, y, width and height are four numbers"},
        {"panel a 0 0 1 1\npanel b 0 0 1 1", "line 2: indented too far, or a second root"},
        {"panel a 0 0 1 1 \"open", "line 1: a quote is not closed"},
        {"panel a 0 0 1 1\nanim x 5 2", "line 2: an animation is: anim name first last"},
        {"panel a 0 0 1 1\nanim x 0 2\n  a size 0:1", "line 3: unknown property of an animation"},
        {"panel a 0 0 1 1\nanim x 0 2\n  a scale 2:1 0:1",
         "line 3: keys are frame:value, in the order of their frames"},
    };
    for (const auto& c : cases) {
        std::string problem;
        EXPECT_FALSE(parseLayout(c.text, problem)) << c.text;
        EXPECT_EQ(problem, c.problem);
    }
    std::string problem;
    EXPECT_TRUE(parseLayout("bar a 0 0 1 1 percent=5", problem)) << "the rest of it is sound";
    EXPECT_EQ(problem, "line 1: a bar knows no \"percent\"");
    memoryFiles()["bad.csb"] = "runes";
    EXPECT_FALSE(loadLayout("bad.csb"));
    EXPECT_EQ(log(), "bad.csb, line 1: a control needs a name, or \"-\" for none\n");
    EXPECT_TRUE(LayoutCache::singleton().isBroken("bad.csb"));
    EXPECT_FALSE(loadLayout("missing.csb"));
    EXPECT_FALSE(LayoutCache::singleton().isBroken("missing.csb"));
}

TEST_F(LayoutTest, CutOffAndGarbledFilesNeverCrash)
{
    const std::string whole = kBox;
    std::string problem;
    for (size_t at = 0; at < whole.size(); ++at) {
        for (std::string text : {whole.substr(0, at), whole}) {
            if (text.size() == whole.size()) text[at] = char(text[at] ^ 1);
            if (const auto layout = parseLayout(text, problem)) makeLayout(*layout);
        }
    }
}

TEST_F(LayoutTest, NestedLayoutsHaveTimelinesOfTheirOwn)
{
    memoryFiles()["outer.csb"] =
        "panel - 0 0 500 500\n  layout m_pInner 50 60 0 0 file=box.csb\n  layout - 0 0 0 0 file=outer.csb";
    std::string seen, nested;
    const auto root = loadLayout(
        "outer.csb",
        {.node = [&](Node& node) { seen += node.getName() + ' '; },
         .nested =
             [&](const std::string& file, Timeline& timeline) {
                 nested = file;
                 timeline.play("open", Timeline::Loop::Once);
             }});
    ASSERT_TRUE(root);
    EXPECT_NE(seen.find("m_pBtn "), seen.npos);
    EXPECT_EQ(seen.find("m_pRoot "), seen.npos) << "it has the name of its place";
    EXPECT_EQ(nested, "box.csb");
    scene->addChild(root);
    const Node* inner = root->getChildByName("m_pInner");
    ASSERT_TRUE(inner);
    EXPECT_EQ(inner->getBoundingBox(), (Rect{50, 60, 400, 200}));
    frame(0);
    frame(0.5f);
    EXPECT_EQ(inner->getChildByName("m_pBtn")->getScaleX(), 1);
}

TEST_F(LayoutTest, ControlsMayGoWhileTheirTimelinePlays)
{
    auto root = box();
    const auto timeline = loadTimeline("box.csb");
    root->runAction(timeline);
    timeline->play("open", Timeline::Loop::Forever);
    frame();
    root->getChildByName("m_pBtn")->removeFromParent();
    frame();
    frame();
    timeline->setEventCallback([&](const std::string&) { root->removeFromParent(); });
    run(1);
    root = {};
    frame();
    EXPECT_TRUE(timeline->play("loop", Timeline::Loop::Once)) << "nothing moves, nothing breaks";
    timeline->showFrame(5);
}

TEST_F(LayoutTest, ATimelinePlaysByName)
{
    const auto root = box();
    const Node& button = *root->getChildByName("m_pBtn");
    const auto timeline = loadTimeline("box.csb");
    ASSERT_TRUE(timeline);
    EXPECT_EQ(timeline->getDuration(), 120);
    root->runAction(timeline);
    std::string story;
    timeline->setEventCallback([&](const std::string& event) { story += event + ' '; });
    timeline->setLastFrameCallback([&] { story += "last "; });
    EXPECT_FALSE(timeline->play("none", Timeline::Loop::Once));
    EXPECT_TRUE(timeline->play("open", Timeline::Loop::Once));
    EXPECT_EQ(button.getScaleX(), 0.5f) << "at once";
    EXPECT_FALSE(button.isVisible());
    frame(0);
    frame(0.25f);
    EXPECT_EQ(button.getScaleX(), 0.75f);
    frame(0.5f);
    EXPECT_EQ(button.getScaleX(), 1.5f);
    EXPECT_TRUE(button.isVisible());
    frame(1);
    frame(1);
    EXPECT_EQ(button.getScaleX(), 2);
    EXPECT_EQ(story, "click end last ");

    story.clear();
    timeline->setSpeed(2);
    timeline->setLastFrameCallback([&] {
        story += "pass ";
        if (story.size() > 8) timeline->showFrame(0);
    });
    timeline->play("loop", Timeline::Loop::Forever);
    for (int i = 0; i < 8; ++i)
        frame(0.25f);
    EXPECT_EQ(story, "pass pass ");
    EXPECT_FALSE(timeline->isPlaying());
    EXPECT_EQ(button.getScaleX(), 0.5f);
}
