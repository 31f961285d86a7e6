/*
 * Builds a preview under the given node or the running scene: a grey background, a scroll view
 * with one column for each animation of a soldier kind and one soldier for each direction, and two
 * buttons to change the kind. Each call removes the former preview by its name and builds a new
 * one. The buttons move a static index and call the function again with kind 0, so they browse by
 * that index even after a certain kind was asked for.
 */
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Widgets/ScrollView.h"
#include "Engine/Widgets/Text.h"
#include "Render/CSoldier.h"
#include "Render/ShaderMgr.h"

#include <numbers>

static constexpr float kColumn = 200, kFirstColumn = 140, kNameY = 160, kFirstRow = 200, kRow = 90;
static constexpr char kPreview[] = "soldier preview";

static Ref<Text> makeText(const std::string& string, float size, Vec2 at)
{
    auto text = make<Text>();
    TextStyle style;
    style.size = size;
    text->setTextStyle(style);
    text->setText(string);
    text->setPosition(at);
    return text;
}

void CSoldier::testAllSoldier(Node* parent, int soldierType)
{
    static int s_shown = 0; // of the kinds, when none is asked for
    if (!parent) parent = Director::singleton().getScene();
    if (!parent) return;
    if (Node* former = parent->getChildByName(kPreview)) former->removeFromParent();
    const auto& table = SoldierActXml::singleton();
    const int kinds = int(table.getDataArr().size());
    // A given kind is looked up by its key; otherwise the index counts, and an empty table gives
    // none, which also avoids a remainder by zero.
    const auto* kind = soldierType ? table.getHeadByKey(soldierType)
        : kinds                    ? table.getHeadByIndex(unsigned(s_shown % kinds))
                                   : nullptr;

    const Size view = View::singleton().getDesignSize();
    auto back = make<Node>();
    back->setName(kPreview);
    parent->addChild(back);
    // A single grey pixel, stretched to the size of the view.
    auto grey = make<Sprite>(make<Texture>(Image{1, 1, {128, 128, 128, 255}, {}, false}));
    grey->setAnchorPoint({});
    grey->setScale(view.w, view.h);
    back->addChild(grey);
    auto scroll = make<ScrollView>();
    scroll->setAnchorPoint({});
    scroll->setContentSize(view);
    scroll->setDirection(ScrollDirection::Both);
    back->addChild(scroll);

    const float buttonY = view.h - (View::singleton().hasSafeArea() ? 80 : 20);
    for (const auto& [name, x, step] : {std::tuple{"Prev", 220.f, -1}, std::tuple{"Next", 20.f, 1}}) {
        auto button = makeText(name, 30, {view.w - x, buttonY});
        button->setAnchorPoint({1, 1});
        button->setTouchEnabled(true);
        button->setClickFunction([parent, step = step, kinds](Widget&) {
            // Adding the count keeps the remainder from going negative: from 0 of 5 kinds, "Prev"
            // gives (0 - 1 + 5) % 5 = 4.
            if (kinds > 0) s_shown = (s_shown + step + kinds) % kinds;
            testAllSoldier(parent, 0);
        });
        back->addChild(button);
    }
    // Background and buttons stay even when there is no kind to show.
    if (!kind) return;
    float x = kFirstColumn;
    for (const auto* row : kind->getDataArr()) {
        scroll->addChild(makeText(row->Name, 24, {x, kNameY}));
        const int directions = int(row->animationArr.size());
        for (int i = 0; i < directions; ++i) {
            auto soldier = make<CSoldier>(kind->ID);
            soldier->setPosition({x, kFirstRow + kRow * float(i)});
            // Four directions stand at 0, a quarter, a half and three quarters of a turn, from the
            // bottom row upwards.
            soldier->setAngle(float(i) / float(directions) * 2 * std::numbers::pi_v<float>);
            soldier->setAnimationName(row->Name);
            scroll->addChild(soldier);
            if (i % 2) continue;
            // Builds the sprite now instead of in the next frame, so that it is there when the
            // shader is set.
            soldier->update(0);
            ShaderMgr::singleton().setSwapRBShader(soldier.get());
        }
        x += kColumn;
    }
    scroll->setInnerSize({x, view.h});
}
