#include "UI/Chat/ChatCell_Global.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Engine/Text/Bidi.h"
#include "Engine/Text/Utf8.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/BBRichText.h"

#include <charconv>

static bool isOwn(const ChatHistory& line)
{
    return GetMainPlayer()->isSelf(line.un64SenderId);
}

std::string getpath(const ChatHistory& line)
{
    const int own = isOwn(line) ? 2 : 0, plain = line.cVipLevel ? 1 : 0;
    return "ui/chat_talk_" + std::to_string(3 + own + plain) + ".csb";
}

namespace {
// A place that a player typed: "1,630,634" is a server, a column and a row.
struct TypedPlace {
    std::string before, after;
    int server = 0, x = 0, y = 0;
};
} // namespace

static bool findPlace(const std::string& text, TypedPlace& place) // false: there is none
{
    static constexpr int kWidest = 1200; // of the map
    const char *const begin = text.data(), *const end = begin + text.size();
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    for (const char* at = begin; at != end; ++at) {
        if (!isDigit(*at) || (at != begin && isDigit(at[-1]))) continue;
        int numbers[3];
        const char* next = at;
        size_t count = 0;
        while (count < 3) {
            const auto [after, error] = std::from_chars(next, end, numbers[count]);
            if (error != std::errc() || !isDigit(*next)) break;
            next = after;
            if (++count == 3 || next == end || *next != ',') break;
            ++next;
        }
        if (count < 3 || numbers[1] > kWidest || numbers[2] > kWidest) continue;
        place = {std::string(begin, at), std::string(next, end), numbers[0], numbers[1], numbers[2]};
        return true;
    }
    return false;
}

void ChatCell_Global::bindController()
{
    if (const Node* bubble = ui.find(Name<>("Panel_1bg"))) {
        const float left = bubble->getBoundingBox().x;
        m_side = std::min(left, getContentSize().w - left - bubble->getContentSize().w);
    }
    if (const Text* text = ui.find(Name<Text>("m_pTextInput"))) {
        m_widest = text->getContentSize().w;
        m_bare = getContentSize().h - text->getContentSize().h;
    }
    ui.click("m_pBtnTranslate", [this] { clickTranslate(); });
    ui.click("m_pImageBg", [this] { clickBackground(); });
    listen(ChatManager::singleton().translated, [this](uint64_t id) {
        if (id == m_line.un64Id) m_showsOriginal = false;
    });
}

void ChatCell_Global::show(const ChatHistory& line)
{
    if (m_line.un64Id != line.un64Id) m_showsOriginal = false;
    m_line = line;
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(line.cHead))
        ui.image("m_pImageIcon", head->SmallIcon);
    ui.text("m_pTextName", "tid_chat_main_playname", getNameWithLeague(line.strLeagueName, line.strName));
    ui.text("m_pTextDate", "tid_chat_main_time", FormateDateFromNow(line.tSendTime));
    ui.text("m_pBmfVip", "tid_chat_main_vip", line.cVipLevel);

    const int face = EmojiManager::getEmojiID(line.strContent);
    const auto* emoji = face ? EmojiManager::getEmojiConfig(face) : nullptr;
    const std::string translation = ChatManager::singleton().getTranslation(line.un64Id);
    const bool isTranslated = !translation.empty() && !m_showsOriginal;
    ui.show("m_pPanelTranslate", !isOwn(line) && !emoji);
    ui.text("m_pTxtTranslateTip", isTranslated ? "ui_chat_translate_from" : "ui_chat_translate_to");
    emoji ? showFace(emoji->image) : showText(isTranslated ? translation : line.strContent);
}

void ChatCell_Global::showFace(const std::string& picture)
{
    ui.image("m_pImageEmoji", picture);
    ui.show("m_pImageEmoji");
    ui.hide("m_pTextInput", "m_pImageBg");
    fit({96, 44});
}

void ChatCell_Global::showText(const std::string& words)
{
    ui.hide("m_pImageEmoji");
    ui.show("m_pImageBg");
    ui.show("m_pTextInput");
    Text* label = ui.find(Name<Text>("m_pTextInput"));
    if (!label) return;
    label->removeAllChildren();
    const std::u32string letters = toLetters(words); // whoever wrote them, in whatever language the game is
    const bool isArabic = hasRightToLeft(letters) && BidiParagraph(letters, false).isRightToLeft();
    label->setAlign(isArabic ? Align::Right : Align::Left, label->getVerticalAlign());
    TypedPlace place;
    const bool hasPlace = findPlace(words, place);
    const std::string link =
        hasPlace ? tr("tid_chat_share_place_chat", place.server, place.x, place.y) : std::string();
    // Measured as plain text; the rich one takes the same room.
    label->setTextArea({});
    label->setText(hasPlace ? place.before + link + place.after : words);
    if (label->getRenderedSize().w > m_widest) label->setTextArea({m_widest, 0});
    const Size size = label->getRenderedSize();
    fit(size);
    label->setContentSize(size);
    if (!hasPlace) return;
    BBRichText* rich = showRichText(
        *label,
        {.text = BBRichText::escape(place.before) + "[color #2f7fb5]" + BBRichText::escape(link) +
             "[color #503820]" + BBRichText::escape(place.after)});
    rich->setPosition({size.w / 2, size.h / 2});
}

// What follows the bubble's width stands beside it, wherever its own anchor is.
static void putBeside(Node& node, float edge, bool isRightEdge)
{
    const float width = node.getContentSize().w, left = isRightEdge ? edge - width : edge;
    node.setPosition({left + node.getAnchorPoint().x * width, node.getPosition().y});
}

void ChatCell_Global::fit(Size content)
{
    static constexpr float kMargin = 64; // left and right of the text
    setContentSize({getContentSize().w, m_bare + std::max(content.h, 30.f)});
    auto* bubble = ui.find(Name<Widget>("Panel_1bg"));
    if (!bubble) return;
    const float width = std::max(content.w + kMargin, 96.f);
    bubble->setContentSize({width, bubble->getContentSize().h});
    bubble->layOutChildren();
    putBeside(*bubble, isOwn(m_line) ? getContentSize().w - m_side : m_side, isOwn(m_line));
    if (Node* translate = ui.find(Name<>("m_pPanelTranslate")))
        putBeside(*translate, m_side + width + 4, false);
}

void ChatCell_Global::clickTranslate()
{
    auto& chat = ChatManager::singleton();
    if (!chat.isTranslated(m_line.un64Id)) return chat.requestTranslation(m_line);
    m_showsOriginal = !m_showsOriginal;
    chat.translated(m_line.un64Id);
}

void ChatCell_Global::clickBackground()
{
    TypedPlace place;
    if (findPlace(m_line.strContent, place)) raise("MAP_FOCUS", std::pair(place.x, place.y));
}
