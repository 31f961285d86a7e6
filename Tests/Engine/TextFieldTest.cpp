#include "Engine/Text/Label.h"
#include "Engine/Widgets/EditBox.h"
#include "Tests/Engine/EngineTest.h"

namespace {

void type(const std::string& text)
{
    View::singleton().getTextInput()->insert(text);
}
void pressEnter()
{
    const auto enter = View::singleton().getTextInput()->enter;
    enter();
}

template <class Field>
class FieldTest : public EngineTest {
protected:
    FieldTest()
    {
        field.setContentSize({200, 30});
        field.setPosition({200, 200});
        field.setEventFunction(
            [this](TextField&, TextField::Event event) { events += std::to_string(int(event)); });
    }
    std::string events;
    Field& field = add<Field>();
};
using TextFieldTest = FieldTest<TextField>;

TEST_F(TextFieldTest, tapOpensTheKeyboardAndATapElsewhereClosesIt)
{
    field.setText("By code");
    EXPECT_EQ(events, "");
    tap({200, 200});
    EXPECT_TRUE(field.hasKeyboard());
    type("!");
    tap({210, 200});
    View::singleton().getTextInput()->deleteBackward();
    EXPECT_EQ(field.getText(), "By code");
    run(2); // the caret blinks
    tap({500, 500});
    EXPECT_FALSE(field.hasKeyboard());
    EXPECT_EQ(events, "0231");
}

TEST_F(TextFieldTest, handlersEmptyAndRestoreTheText)
{
    field.setText("Old");
    field.setEventFunction([](TextField& sender, TextField::Event event) {
        if (event == TextField::Event::Attached) sender.setText("");
        if (event == TextField::Event::Detached && sender.getText().empty()) sender.setText("Old");
    });
    field.openKeyboard();
    EXPECT_EQ(field.getText(), "");
    pressEnter();
    EXPECT_EQ(field.getText(), "Old");
    EXPECT_FALSE(field.hasKeyboard());
}

TEST_F(TextFieldTest, typedTextIsCutAndCleaned)
{
    field.setMaxLength(5);
    field.openKeyboard();
    type("g\x01r\nö");
    type("ßer");
    EXPECT_EQ(field.getText(), "gr öß");
    type("x");
    EXPECT_EQ(events, "022");
    View::singleton().getTextInput()->deleteBackward();
    EXPECT_EQ(field.getText(), "gr ö");
    field.setMaxLength(0);
    field.setContentSize({200, 100}); // room for more lines
    pressEnter();
    EXPECT_EQ(field.getText(), "gr ö\n");
    EXPECT_TRUE(field.hasKeyboard());
    field.setSingleLine(true);
    pressEnter();
    EXPECT_FALSE(field.hasKeyboard());
}

TEST_F(TextFieldTest, leavingTheSceneClosesTheKeyboard)
{
    field.openKeyboard();
    field.setEventFunction([](TextField& sender, TextField::Event) { sender.removeFromParent(); });
    type("x");
    EXPECT_FALSE(View::singleton().getTextInput());
    auto& other = add<TextField>();
    other.openKeyboard();
    scene->removeAllChildren();
    EXPECT_FALSE(View::singleton().getTextInput());
    frame();
}

TEST_F(TextFieldTest, oneFieldHasTheKeyboard)
{
    auto& other = add<TextField>();
    other.openKeyboard();
    field.openKeyboard();
    EXPECT_FALSE(other.hasKeyboard());
    EXPECT_TRUE(field.hasKeyboard());
    const Ref<Node> copy = field.clone();
    EXPECT_FALSE(static_cast<TextField&>(*copy).hasKeyboard());
}

// A tap at a share of the text's width, then "|" and whatever keys are named.
struct CaretCase {
    const char* name;
    const char* text;
    float tapAt;
    std::vector<View::EditKey> keys;
    const char* after;
};

TEST_F(TextFieldTest, lettersGoInWhereTheCaretStands)
{
    using enum View::EditKey;
    const CaretCase cases[] = {
        {"before the first letter", "nnnn", 0.02f, {}, "|nnnn"},
        {"near a letter's edge", "nnnn", 0.55f, {}, "nn|nn"},
        {"beyond the last letter", "nnnn", 1.5f, {}, "nnnn|"},
        {"Arabic begins at its right", "سسسس", 1.1f, {}, "|سسسس"},
        {"between Arabic letters", "سسسس", 0.55f, {}, "سس|سس"},
        {"and ends at its left", "سسسس", 0.02f, {}, "سسسس|"},
        {"two letters that are drawn as one", "لا", 0.5f, {}, "ل|ا"},
        {"a letter with its mark", "سَ", 0.1f, {}, "سَ|"},
        {"a Latin word among Arabic ones", "س nnnnnnnnnn س", 0.5f, {}, "س nnnnn|nnnnn س"},
        {"digits among them", "س 1111111111 س", 0.5f, {}, "س 11111|11111 س"},
        {"an Arabic word among Latin ones", "n سسسسسسسس n", 0.5f, {}, "n سسسس|سسسس n"},
        {"keys", "nnnn", 0, {Right, Right, End, Left}, "nnn|n"},
        {"they stop at both ends", "nn", 0, {Left, Right, Right, Right}, "nn|"},
        {"left is onwards in Arabic", "سسسس", 0, {Home, Left}, "س|سسس"},
        {"and goes past marks", "سَسس", 0, {Home, Left}, "سَ|سس"},
        {"deleted with its mark", "سَسس", 0, {Home, Delete}, "|سس"},
        {"nothing behind it to delete", "nn", 0, {End, Delete}, "nn|"},
        {"never within an emoji", "👨‍👩‍👧", 0.4f, {}, "👨‍👩‍👧|"},
        {"past a family and a flag",
         "👨‍👩‍👧🇸🇦🇪🇬n",
         0,
         {Home, Right, Right},
         "👨‍👩‍👧🇸🇦|🇪🇬n"},
        {"an emoji is deleted at once", "👍🏽n", 0, {Home, Delete}, "|n"},
    };
    for (const auto& c : cases) {
        field.setText(c.text);
        Label measure;
        measure.setStyle(field.getTextStyle());
        measure.setText(c.text);
        tap(field.toWorldSpace({measure.getContentSize().w * c.tapAt, 15}));
        ASSERT_TRUE(field.hasKeyboard()) << c.name;
        for (const auto key : c.keys)
            View::singleton().getTextInput()->press(key);
        type("|");
        EXPECT_EQ(field.getText(), c.after) << c.name;
    }
    field.setMirrored(true); // its letters are drawn where they were
    field.setText("nnnn");
    tap({101, 200});
    type("|");
    EXPECT_EQ(field.getText(), "|nnnn");
    textDirection().rightToLeft = true; // the words go on there
    field.setText("nnnn");
    tap({101, 200});
    type("|");
    EXPECT_EQ(field.getText(), "nnnn|");
    field.setText("nnnn س"); // an English sentence stays one
    for (const auto key : {View::EditKey::Home, View::EditKey::Right})
        View::singleton().getTextInput()->press(key);
    type("|");
    EXPECT_EQ(field.getText(), "n|nnn س");
    textDirection() = {};
}

TEST_F(TextFieldTest, deletingTakesWhatIsBeforeTheCaretAndLimitsTakeNothing)
{
    const auto erase = [] { View::singleton().getTextInput()->deleteBackward(); };
    field.setText("abسَ");
    field.openKeyboard();
    erase();
    EXPECT_EQ(field.getText(), "abس") << "the mark first";
    tap(field.toWorldSpace({1, 15}));
    erase();
    EXPECT_EQ(field.getText(), "abس") << "nothing is before it";
    View::singleton().getTextInput()->press(View::EditKey::Right);
    erase();
    EXPECT_EQ(field.getText(), "bس");
    field.setMaxLength(3);
    type("xyz");
    EXPECT_EQ(field.getText(), "xbس") << "what is refused takes nothing away";
    field.setMaxLength(0);
    field.setMaxBytes(6);
    type("سa");
    EXPECT_EQ(field.getText(), "xسbس") << "nor do bytes";
    field.setText("new");
    type("!");
    EXPECT_EQ(field.getText(), "new!") << "behind what code has set";
}

struct PasteCase {
    const char* name;
    const char* pasted;
    const char* text;
    const char* deleted; // after one backspace
    int letters = 0, bytes = 100;
};

TEST_F(TextFieldTest, whatIsPastedStaysWholeAndHasNothingHidden)
{
    const PasteCase cases[] = {
        {"lines and tabs", "a\tb\r\nc\x01\x7F", "a b c", "a b "},
        {"direction marks", "\u202Eab\u200F\u061C\u2066c\u200B", "abc", "ab"},
        {"half an emoji", "ab\xF0\x9F", "ab", "a"},
        {"a picture from elsewhere", "a\uFFFC", "a", ""},
        {"a family", "a👨‍👩‍👧", "a👨‍👩‍👧", "a"},
        {"a hand with its colour", "a👍🏽", "a👍🏽", "a"},
        {"a heart in colour", "a❤️", "a❤️", "a"},
        {"a key", "a1️⃣", "a1️⃣", "a"},
        {"two flags", "🇸🇦🇪🇬", "🇸🇦🇪🇬", "🇸🇦"},
        {"the flag of England", "a🏴󠁧󠁢󠁥󠁮󠁧󠁿", "a🏴󠁧󠁢󠁥󠁮󠁧󠁿", "a"},
        {"a Persian word", "می‌خواهم", "می‌خواهم", "می‌خواه"},
        {"marks go one by one", "سَّ", "سَّ", "سَ"},
        {"no room for all letters of an emoji", "a👨‍👩‍👧", "a", "", 4},
        {"nor for its bytes", "a👨‍👩‍👧", "a", "", 0, 15},
        {"nor for a letter's mark", "سسَ", "س", "", 2},
        {"just enough", "a👨‍👩‍👧b", "a👨‍👩‍👧", "a", 6},
    };
    field.openKeyboard();
    for (const auto& c : cases) {
        field.setText("");
        field.setMaxLength(c.letters);
        field.setMaxBytes(size_t(c.bytes));
        type(c.pasted);
        EXPECT_EQ(field.getText(), c.text) << c.name;
        View::singleton().getTextInput()->deleteBackward();
        EXPECT_EQ(field.getText(), c.deleted) << c.name;
    }
}

TEST_F(TextFieldTest, whoTypesInTheMiddleStaysThereWhenTheTextIsFiltered)
{
    field.setEventFunction([](TextField& sender, TextField::Event) {
        std::string text = sender.getText();
        std::erase(text, 'x');
        if (const size_t at = text.find("س"); at != text.npos) text.replace(at, 2, "**");
        sender.setText(text);
    });
    field.setText("12");
    field.openKeyboard();
    View::singleton().getTextInput()->press(View::EditKey::Left);
    for (const char* letter : {"x", "3", "س", "4"})
        type(letter);
    EXPECT_EQ(field.getText(), "13**42");
}

TEST_F(TextFieldTest, theCaretStaysInSight)
{
    for (const std::string letter : {"n", "س"}) {
        std::string text;
        for (int i = 0; i < 200; ++i)
            text += letter;
        const bool isArabic = letter != "n";
        const Vec2 front = field.toWorldSpace({isArabic ? 199.f : 1.f, 15});
        const Vec2 back = field.toWorldSpace({isArabic ? 1.f : 199.f, 15});
        const auto find = [&] { // where the next letter would go
            type("|");
            const size_t at = field.getText().find('|') / letter.size();
            View::singleton().getTextInput()->deleteBackward();
            return at;
        };
        field.setText(text);
        tap(front);
        EXPECT_EQ(find(), 0u) << "a long text opens at its beginning";
        tap(back);
        const size_t seen = find();
        EXPECT_GT(seen, 5u);
        EXPECT_LT(seen, 50u);
        tap(back);
        EXPECT_GT(find(), seen) << "there is always more to tap on";
        press(front);
        for (int i = 0; i < 100; ++i)
            drag(back + (back - front) * (i % 2 ? 1.f : 1.1f));
        EXPECT_EQ(find(), 200u) << "a finger pulls it along";
        lift(back);
        tap(front);
        EXPECT_GT(find(), 200 - seen - 5);
        field.closeKeyboard();
    }
}

TEST_F(TextFieldTest, longTextsWrapWhereThereIsRoom)
{
    using enum View::EditKey;
    field.setContentSize({200, 3.5f * field.getTextStyle().size});
    field.setSingleLine(true);
    field.setText("one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen");
    const auto typeAt = [&](Vec2 at) {
        tap(field.toWorldSpace(at));
        type("|");
        const std::string text = field.getText();
        View::singleton().getTextInput()->deleteBackward();
        return text.substr(0, text.find('|'));
    };
    const float top = field.getContentSize().h - 2;
    EXPECT_EQ(typeAt({0, top}), "");
    const std::string first = typeAt({199, top});
    EXPECT_TRUE(first.ends_with(' ')) << first;
    const std::string second = typeAt({0, top - 1.5f * field.getTextStyle().size});
    EXPECT_EQ(second, first);
    const auto press = View::singleton().getTextInput()->press;
    press(End);
    const std::string last = typeAt({0, top});
    EXPECT_GT(last.size(), first.size()) << "the last lines are seen";
    press(Home);
    press(Down);
    type("|");
    EXPECT_EQ(field.getText().find('|'), first.size());
    pressEnter();
    EXPECT_FALSE(field.hasKeyboard());
}

using EditBoxTest = FieldTest<EditBox>;

TEST_F(EditBoxTest, delegateHearsTheEditing)
{
    struct : EditBoxDelegate {
        void editBoxEditingDidBegin(EditBox&) override { heard += "begin "; }
        void editBoxTextChanged(EditBox&, const std::string& text) override { heard += text + " "; }
        void editBoxEditingDidEndWithAction(EditBox&, int action) override
        {
            heard += "end" + std::to_string(action) + " ";
        }
        void editBoxReturn(EditBox&) override { heard += "return "; }
        std::string heard;
    } delegate;
    field.setDelegate(&delegate);
    tap({200, 200});
    type("12");
    pressEnter();
    tap({200, 200});
    field.closeKeyboard();
    EXPECT_EQ(delegate.heard, "begin 12 end3 return begin end0 ");
}

} // namespace
