#include "UI/Foundation/Texts/BBRichText.h"

#include "Tests/UI/Probe.h"

// The elements of a markup, each as text{what differs from the usual style}.
namespace {

std::string hex(Color c)
{
    char text[16];
    std::snprintf(text, sizeof text, "%02x%02x%02x", c.r, c.g, c.b);
    return text;
}

std::string describe(const std::string& markup)
{
    const auto text = make<BBRichText>();
    text->setText(markup);
    const TextStyle usual;
    std::string all;
    for (const RichElement& e : text->getElements()) {
        const TextStyle& s = e.style;
        std::string style;
        const auto add = [&](bool differs, const std::string& word) {
            if (differs) style += (style.empty() ? "" : " ") + word;
        };
        add(hex(s.color) != hex(usual.color), hex(s.color));
        add(s.color.a != 255, "opa" + std::to_string(s.color.a));
        add(s.size != usual.size, "size" + std::to_string(s.size));
        add(!s.font.empty(), s.font);
        add(s.outline != 0, "ol" + std::to_string(s.outline) + hex(s.outlineColor));
        add(s.hasShadow,
            "sd" + std::to_string(int(s.shadowOffset.x)) + ',' + std::to_string(int(s.shadowOffset.y)));
        add(s.underline, "ul");
        add(bool(e.click), "click");
        all += e.text + (style.empty() ? "" : '{' + style + '}') + (e.endsLine ? "/" : "|");
    }
    return all;
}

class RichMarkup : public ScreenTest {};

} // namespace

TEST_F(RichMarkup, BecomesElements)
{
    static constexpr const char* cases[][2] = {
        {"", ""},
        {"abc", "abc|"},
        {"a[[b] c", "a[b] c|"},
        {"[ul][\u2060url x.y][\u2060a]", "[url x.y][a]{ul}|"},
        {"A\n\nB", "A/B|"},
        {"\nA[color red]\nB", "A|B{ff0000}|"},
        {"[color red]A[color white]B[/color][b]C", "A{ff0000}|B|C|"},
        {"[color #00ff00]A[color 0X0000ff]B[color ffff00]C[color #f00]D[color pink]E",
         "A{00ff00}|B{0000ff}|C{ffff00}|D{ffff00}|E{ffff00}|"},
        {"[size 200]A[size 0]B[size x]C[size]D", "A{size140}|B{size0}|C{size0}|D{size0}|"},
        {"[size nan]A[ol 1e30]B", "A{size0}|B{size0 ol10000000000}|"},
        {"[ol 2]A[ol size=4]B[ol size=3 color=#ff0000ff]C", "A{ol2000000}|B{ol2000000}|C{ol3ff0000}|"},
        {"[sd x=1 y=-2]A", "A{sd1,-2}|"},
        {"[ul]A[ul none]B[ul maybe]C", "A{ul}|B|C|"},
        {"[opa 300]A", "A{opa44}|"},
        {"[font a.ttf ]A", "A{a.ttf}|"},
        {"[color red ]X", "X{ff0000}|"},
        {"X[color red", "X|"},
        {"[url example.org/a color=#00ff00]", "example.org/a{00ff00 ul click}|"},
        {"[url example.org?a=b][url]", ""},
        {"[player Big Bob 123456][player Bob]", "Big Bob{click}|"},
        {"[image path=none.png][]", ""},
    };
    for (const auto& [markup, elements] : cases)
        EXPECT_EQ(describe(markup), elements) << markup;
}

TEST_F(RichMarkup, IsToldFromOtherBrackets)
{
    for (const char* text : {"a [ color red ] b", "[x]", "[b][ul]"})
        EXPECT_TRUE(BBRichText::isRichText(text)) << text;
    for (const char* text : {"", "[b]bold", "[color red", "[[color red]", "color]"})
        EXPECT_FALSE(BBRichText::isRichText(text)) << text;
}

TEST_F(RichMarkup, TapOnAPlayerTellsWhom)
{
    uint64_t asked = 0;
    BBRichText::addClickPlayEvent([&](uint64_t id) { asked = id; });
    const auto text = make<BBRichText>();
    text->setText("[player Anna 18446744073709551615x]");
    text->getElements()[0].click();
    EXPECT_EQ(asked, 18446744073709551615u);
    BBRichText::addClickPlayEvent({});
    text->getElements()[0].click();
}
