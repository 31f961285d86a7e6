#include "Engine/Widgets/ListView.h"

#include "Tests/Engine/EngineTest.h"

namespace {

class ListViewTest : public EngineTest {
protected:
    ListViewTest()
    {
        list.setAnchorPoint({});
        list.setContentSize({100, 100});
        list.setScrollFunction([this](ScrollView&, ScrollEvent event) { events.push_back(event); });
    }
    Ref<Widget> item(float height, std::string name = {})
    {
        auto made = make<Widget>();
        made->setContentSize({50, height});
        made->setName(std::move(name));
        return made;
    }
    void fill(int count)
    {
        for (int i = 0; i < count; ++i)
            list.addItem(item(30, std::to_string(i)));
        list.forceLayout();
    }
    std::string names() const
    {
        std::string all;
        for (const Widget* widget : list.getItems())
            all += widget->getName();
        return all;
    }
    std::vector<ScrollEvent> events;
    ListView& list = add<ListView>();
};

struct Drawn : Widget { // counts its drawings
    explicit Drawn(int& count) : count(count) {}
    void draw(Renderer&, const Mat4&) override { ++count; }
    int& count;
};

TEST_F(ListViewTest, KeepsItsItemsInOrder)
{
    fill(4);
    list.insertItem(item(30, "a"), 1);
    list.insertItem(item(30, "b"), 99);
    list.removeItem(0);
    list.getItem(1)->removeFromParent();
    EXPECT_EQ(names(), "a23b");
    EXPECT_EQ(list.getIndex(list.getItem(2)), 2u);
    EXPECT_FALSE(list.getIndex(&list));
    EXPECT_FALSE(list.getItem(4));
    EXPECT_FALSE(list.addDefaultItem());
    list.setItemModel(list.getItem(3));
    EXPECT_EQ(names(), "a23");
    list.insertDefaultItem(0);
    list.addDefaultItem();
    EXPECT_EQ(names(), "ba23b");
    const auto copy = list.clone();
    list.removeAllItems();
    EXPECT_EQ(names(), "");
    std::string copied;
    for (const Widget* widget : dynamic_cast<ListView&>(*copy).getItems())
        copied += widget->getName();
    EXPECT_EQ(copied, "ba23b");
    EXPECT_TRUE(dynamic_cast<ListView&>(*copy).addDefaultItem());
}

TEST_F(ListViewTest, LaysOutAtOnceWhenAskedAndElseBeforeDrawing)
{
    list.setItemMargin(10);
    fill(2);
    EXPECT_EQ(list.getInnerSize(), (Size{100, 100}));
    EXPECT_EQ(list.getItem(0)->getBoundingBox(), (Rect{25, 70, 50, 30}));
    EXPECT_EQ(list.getItem(1)->getBoundingBox(), (Rect{25, 30, 50, 30}));
    list.addItem(item(100));
    EXPECT_EQ(list.getInnerSize().h, 100);
    frame();
    EXPECT_EQ(list.getInnerSize().h, 180);
    EXPECT_EQ(list.getOffset().y, -80) << "the top stays";
    list.jumpTo(ScrollEdge::Bottom);
    list.getItem(0)->setContentSize({50, 50}); // cells follow their layouts
    frame();
    EXPECT_EQ(list.getInnerSize().h, 200);
    list.removeAllItems();
    frame();
    EXPECT_EQ(list.getOffset().y, 0);

    list.setDirection(ScrollDirection::Horizontal);
    list.setMirrored(true);
    fill(3);
    EXPECT_EQ(list.getInnerSize().w, 170);
    const auto rightEdge = [&](size_t i) {
        return list.getItem(i)->toWorldSpace({list.getItem(i)->getContentSize().w, 0}).x;
    };
    EXPECT_EQ(rightEdge(0), list.toWorldSpace({}).x) << "begins at the right";
    EXPECT_LT(rightEdge(1), rightEdge(0));
}

TEST_F(ListViewTest, AnEmptyListAsksForItsFirstItemsOnce)
{
    const std::vector<ScrollEvent> top{ScrollEvent::Top};
    frame();
    EXPECT_EQ(events, top);
    fill(1);
    list.removeAllItems();
    run(0.1f);
    EXPECT_EQ(events, top);
}

TEST_F(ListViewTest, MoreItemsDoNotDisturbAScroll)
{
    fill(10); // 300 high
    list.setScrollFunction([&](ScrollView&, ScrollEvent event) {
        if (event == ScrollEvent::Bottom && list.getItems().size() == 10) fill(10);
    });
    list.scrollTo(ScrollEdge::Bottom, 0.5f);
    run(1);
    EXPECT_EQ(list.getItems().size(), 20u);
    EXPECT_EQ(list.getOffset().y - list.getMinOffset().y, 200);
}

TEST_F(ListViewTest, ClickMayRebuildTheList)
{
    fill(5);
    for (Widget* widget : list.getItems()) {
        widget->setTouchEnabled(true);
        widget->setClickFunction([&](Widget&) {
            list.removeAllItems();
            fill(2);
        });
    }
    tap({50, 50});
    EXPECT_EQ(names(), "01");
    EXPECT_FALSE(list.isDragging());
    frame();
}

TEST_F(ListViewTest, DrawsWhatCanBeSeen)
{
    int drawn = 0;
    for (int i = 0; i < 1000; ++i) {
        auto widget = make<Drawn>(drawn);
        widget->setContentSize({100, 20});
        list.addItem(widget);
    }
    list.getItem(500)->setLocalZOrder(-1);
    for (const float percent : {0.f, 50.f, 100.f, 33.f}) {
        list.scrollToPercentY(percent);
        drawn = 0;
        frame();
        EXPECT_GE(drawn, 5) << percent;
        EXPECT_LE(drawn, 9) << percent;
    }
    list.setClipping(false);
    drawn = 0;
    frame();
    EXPECT_EQ(drawn, 1000);
}

} // namespace
