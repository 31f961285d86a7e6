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
