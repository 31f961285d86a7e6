#pragma once
#include "Config/Text.h"
#include "Engine/Widgets/RichText.h"

#include <string_view>

class Text;

// A rich text filled from the game's own markup, which texts, chat lines and mails carry:
//   [color red]Danger[color #ffffff], see [url example.org] or ask [player Big Bob 123456]
// A tag acts until the end or until another one of its kind; "[[" is a bracket. What can't be read changes nothing.
class BBRichText : public RichText {
public:
    BBRichText(); // written in the direction of the player's language
    void setText(const std::string& markup) override;
    void setString(const std::string& markup) { setText(markup); }
    std::string getText() const override { return m_markup; }
    using RichText::setTextStyle;
    void setFontName(const std::string& name);
    void setFontSize(float size);
    void setFontColor(Color color);

    static bool isRichText(std::string_view text);
    // a player's words are data: their brackets are no markup
    static std::string escape(const std::string& words);
    // False: unreadable, and the colour is left as it was.
    static bool parseColor(std::string_view word, Color& color);
    // What a tap on any player's name does, for the whole game.
    static void addClickPlayEvent(std::function<void(uint64_t playerId)> function);

    void takePlaceOf(const Text& label); // with its name, place, size, style and layout text

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    std::string m_markup;
};

// Put into a label's middle and wrapped at its width, in place of the label's own text.
BBRichText* showRichText(Text& label, const TextInfo& info);
