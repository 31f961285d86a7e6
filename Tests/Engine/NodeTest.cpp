#include "Engine/App/Scheduler.h"
#include "Engine/Scene/Action.h"
#include "Tests/Engine/EngineTest.h"

namespace {

struct Tracked : Node { // writes down what happens to it
    Tracked(std::string name, std::string& story) : m_story(story) { setName(std::move(name)); }
    ~Tracked() override { m_story += "~" + getName() + " "; }
    void onEnter() override { m_story += "+" + getName() + " "; }
    void onExit() override { m_story += "-" + getName() + " "; }
    void update(float) override { m_story += getName() + " "; }
    void draw(Renderer&, const Mat4&) override { m_story += getName() + " "; }
    std::string& m_story;
};

struct Forever : Action { // counts its steps
    explicit Forever(std::vector<float>& steps) : steps(steps) {}
    void step(float seconds) override { steps.push_back(seconds); }
    bool isDone() const override { return false; }
    Ref<Action> clone() const override { return make<Forever>(steps); }
    std::vector<float>& steps;
};

} // namespace

class NodeTest : public EngineTest {
protected:
    Tracked& node(const char* name, Node* parent = nullptr, int z = 0)
    {
        auto made = make<Tracked>(name, story);
        (parent ? parent : scene.get())->addChild(made, z);
        return *made;
    }
    std::string told() { return std::exchange(story, {}); }
    std::string story;
};

TEST_F(NodeTest, DrawsChildrenBehindThenItselfThenChildrenInFront)
{
    auto& a = node("a");
    node("front", &a, 1);
    node("first", &a);
    node("second", &a);
    node("behind", &a, -1);
    told();
    frame();
    EXPECT_EQ(told(), "behind a first second front ");
    frame();
    EXPECT_EQ(told(), "") << "nothing changed, nothing is drawn";
    a.getChildByName("first")->setLocalZOrder(1);
    frame();
    EXPECT_EQ(told(), "behind a second front first ");
}

TEST_F(NodeTest, ARemovedNodeLivesUntilTheFrameEnds)
{
    auto& a = node("a");
    node("b", &a);
    told();
    a.setOnExitCallback([&] { story += a.isLeavingForGood() ? "for good " : "moved "; });
    a.removeFromParent();
    EXPECT_EQ(told(), "-b -a for good ");
    frame();
    EXPECT_EQ(told(), "~a ~b ");
}

TEST_F(NodeTest, AMovedNodeKeepsItsActions)
{
    std::vector<float> steps;
    auto& a = node("a");
    a.runAction(make<Forever>(steps));
    const Ref<Node> alive(&a);
    a.removeFromParent(Node::Removal::Moved);
    frame(1);
    EXPECT_TRUE(steps.empty()) << "outside the scene it stands still";
    scene->addChild(alive);
    frame(1);
    frame(1);
    EXPECT_EQ(steps, (std::vector<float>{0, 1}));
    a.removeFromParent();
    EXPECT_EQ(a.getRunningActions(), 0u);
}

TEST_F(NodeTest, RealTimeActionsCatchUpAfterAPause)
{
    std::vector<float> real, plain, late;
    auto& a = node("a");
    a.runAction(make<Forever>(real))->setRealTime(true);
    a.runAction(make<Forever>(plain));
    frame(1);
    Director::singleton().frame(1, 60);
    ActionManager::singleton().setCatchUpLimit(300);
    Director::singleton().frame(1, 301);
    Scheduler::singleton().setTimeScale(2);
    Director::singleton().frame(1, 200);
    EXPECT_EQ(real, (std::vector<float>{0, 60, 0, 400}));
    EXPECT_EQ(plain, (std::vector<float>{0, 0, 0, 0}));
}

TEST_F(NodeTest, ConvertsBetweenSpaces)
{
    auto& parent = node("parent");
    parent.setPosition({100, 50});
    parent.setScale(2);
    auto& child = node("child", &parent);
    child.setContentSize({10, 20});
    child.setAnchorPoint({0.5f, 0.5f});
    child.setPosition({5, 5});
    child.setRotation(90); // clockwise: its right side points down
    const Vec2 right = child.toWorldSpace({10, 10});
    EXPECT_NEAR(right.x, 110, 1e-3);
    EXPECT_NEAR(right.y, 50, 1e-3);
    const Vec2 back = child.toNodeSpace(right);
    EXPECT_NEAR(back.x, 10, 1e-3);
    EXPECT_NEAR(back.y, 10, 1e-3);
    const Rect box = child.getBoundingBox();
    EXPECT_NEAR(box.w, 20, 1e-3);
    EXPECT_NEAR(box.x, -5, 1e-3);
}

TEST_F(NodeTest, InAMirroredOnePlacesCountFromTheRight)
{
    auto panel = make<Node>(), child = make<Node>(), inner = make<Node>();
    scene->addChild(panel);
    panel->addChild(child);
    child->addChild(inner);
    panel->setPosition({100, 0});
    panel->setContentSize({300, 100});
    child->setContentSize({40, 20});
    child->setPosition({10, 5});
    inner->setPosition({3, 0});              // in one that isn't mirrored
    const auto seen = [](const Node& node) { // as it is drawn
        return transformed({0, 0, node.getContentSize().w, node.getContentSize().h}, node.getNodeToWorld());
    };
    panel->setMirrored(true);
    EXPECT_EQ(seen(*child), (Rect{350, 5, 40, 20}));
    EXPECT_EQ(seen(*inner).x, 353);
    EXPECT_EQ(child->getBoundingBox(), (Rect{10, 5, 40, 20}));
    EXPECT_EQ(panel->toWorldSpace({10, 5}), (Vec2{390, 5}));
    EXPECT_EQ(panel->toNodeSpace({390, 5}), (Vec2{10, 5}));
    panel->setContentSize({200, 100});
    EXPECT_EQ(seen(*child).x, 250) << "it follows the edge";
    child->setAnchorPoint({0.5f, 0.5f});
    child->setPosition({30, 15});
    child->setRotation(90);
    EXPECT_NEAR(child->toWorldSpace({40, 10}).y, 35, 0.01) << "it turns the other way";
    EXPECT_EQ(panel->clone()->isMirrored(), true);
    panel->setMirrored(false);
    child->setRotation(0);
    EXPECT_EQ(seen(*child).x, 110);
}

TEST_F(NodeTest, OpacityReachesChildrenOnlyWhenCascading)
{
    auto& parent = node("parent");
    auto& child = node("child", &parent);
    parent.setOpacity(128);
    EXPECT_EQ(child.getDisplayedColor().a, 255);
    parent.setCascadeOpacity(true);
    child.setOpacity(128);
    EXPECT_EQ(child.getDisplayedColor().a, 64);
    EXPECT_EQ(child.getOpacity(), 128);
    parent.setCascadeOpacity(false);
    EXPECT_EQ(child.getDisplayedColor().a, 128);
}

TEST_F(NodeTest, ClonesTheWholeTree)
{
    auto model = make<Node>();
    model->setName("model");
    model->setUserObject(make<LayoutProperty>("words"));
    model->addChild(make<Node>(), 3, 7);
    model->getChildByTag(7)->setVisible(false);
    const auto copy = model->clone();
    EXPECT_EQ(copy->getName(), "model");
    EXPECT_EQ(copy->getUserObject(), model->getUserObject());
    ASSERT_TRUE(copy->getChildByTag(7));
    EXPECT_FALSE(copy->getChildByTag(7)->isVisible());
    EXPECT_EQ(copy->getChildByTag(7)->getLocalZOrder(), 3);
}

TEST_F(NodeTest, HandlersMayTakeItOutWhileItComesOrGoes)
{
    struct Leaving : Tracked {
        using Tracked::Tracked;
        void onEnter() override
        {
            Tracked::onEnter();
            if (leavesAtOnce) leavesAtOnce->removeFromParent();
        }
        void onExit() override
        {
            Tracked::onExit();
            removeFromParent(); // a touch that ends here may close the dialog, say
            addChild(make<Tracked>("late", m_story));
        }
        Node* leavesAtOnce = nullptr;
    };
    const auto come = [&](bool takesParent) {
        auto parent = make<Tracked>("parent", story);
        auto child = make<Leaving>("child", story);
        child->leavesAtOnce = takesParent ? static_cast<Node*>(parent.get()) : child.get();
        child->setOnExitCallback([this] { story += "gone "; });
        parent->addChild(child);
        parent->addChild(make<Tracked>("other", story));
        scene->addChild(parent);
        EXPECT_EQ(parent->isRunning(), !takesParent);
        EXPECT_FALSE(child->isRunning());
        if (!takesParent) parent->removeFromParent();
        return told();
    };
    EXPECT_EQ(come(false), "+parent +child -child gone +other -other -parent ");
    EXPECT_EQ(come(true), "+parent +child -child gone -parent ");
}
