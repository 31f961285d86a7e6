#include "UI/Chat/ChatCell_Global.h"

#include "Base/DateTime.h"
#include "Base/Markup.h"
#include "Base/StringTool.h"
#include "Config/Lord.h"
#include "Config/Xml/Chat.h"
#include "Engine/Text/Bidi.h"
#include "Engine/Text/Utf8.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Chat/ChatMenus.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Inputs/HeldClicks.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Mail/CMailAllUI.h"
#include "UI/Map/MapWays.h"

static bool isOwn(const ChatHistory& line)
{
    return GetMainPlayer()->isSelf(line.un64SenderId);
}

static bool isNotice(const ChatHistory& line) // what happened, between the lines
{
    return line.un64SenderId == 0 && line.strExtend.empty();
}

std::string getpath(const ChatHistory& line)
{
    if (isNotice(line)) return "ui/chat_talk_operator.csb";
    const bool own = isOwn(line);
    switch (getChatFunction(line.strExtend)) {
    case ChatFunction::RedEnvelope: return own ? "ui/chat_talk_7.csb" : "ui/chat_talk_8.csb";
    case ChatFunction::MarryRequest: return own ? "ui/chat_talk_9.csb" : "ui/chat_talk_10.csb";
    case ChatFunction::MarryBless: return own ? "ui/chat_talk_11.csb" : "ui/chat_talk_12.csb";
    default: break;
    }
    if (line.cVipLevel) return own ? "ui/chat_talk_6.csb" : "ui/chat_talk_4.csb";
    return own ? "ui/chat_talk_5.csb" : "ui/chat_talk_3.csb";
}

bool ChatCell_Global::isCard() const
{
    return m_function.type == ChatFunction::RedEnvelope || m_function.type == ChatFunction::MarryRequest ||
        m_function.type == ChatFunction::MarryBless;
}

void ChatCell_Global::bindController()
{
    if (const Node* bubble = ui.find(Name<>("Panel_1bg"))) {
        const float left = bubble->getBoundingBox().x;
        m_side = std::min(left, getContentSize().w - left - bubble->getContentSize().w);
    }
    for (const char* name : {"m_pTextInput", "m_pTxtContent"})
        if (const auto* text = dynamic_cast<Text*>(ui.reader.FindController(name))) {
            m_widest = text->getContentSize().w;
            m_bare = getContentSize().h - text->getContentSize().h;
        }
    ui.click("m_pBtnTranslate", [this] { ChatManager::singleton().switchTranslation(m_line); });
    ui.click("m_pImageIcon", [this] { popMenu(); });
    ui.click("m_pImageBg", [this] { follow(); });
    constexpr float kHeldSec = 2;
    const auto held = [this](float) {
        if (!m_function.action) popMenu(); // else it leads somewhere
    };
    for (const Name<Widget> said : {"m_pImageBg", "m_pImageEmoji"})
        AddDelayClickEventTo(ui.find(said), held, kHeldSec);
}

void ChatCell_Global::show(const ChatHistory& line)
{
    m_line = line;
    filterGroupTitle(line.strContent, m_line.strContent);
    m_function = createFunctionFromJson(line);
    if (isNotice(line)) return showNotice();
    showSender();
    showBubble();

    const int face = EmojiManager::getEmojiID(m_line.strContent);
    const auto* emoji = face ? EmojiManager::getEmojiConfig(face) : nullptr;
    const bool isTold = !m_function.text.text.empty();
    const std::string translation = ChatManager::singleton().getTranslation(m_line);
    const bool isForeign = !isOwn(m_line) && m_line.un64SenderId != kSystemSender;
    const std::string heading = getHeading(line);
    ui.show("m_pTextTitle", !heading.empty());
    ui.text("m_pTextTitle", "tid_chat_league_broadcast", heading);
    ui.show("m_pPanelTranslate", isForeign && !emoji && !isTold);
    ui.text("m_pTxtTranslateTip", translation.empty() ? "ui_chat_translate_to" : "ui_chat_translate_from");
    if (emoji) return showFace(*emoji);
    showText(toMarkup(translation.empty() ? m_line.strContent : translation));
}

void ChatCell_Global::showSender()
{
    const bool isSystem = m_line.cHead == kSystemHead;
    const auto* head = CLordHeadConfig::singleton().getHeadInfo(m_line.cHead);
    ui.image("m_pImageIcon", isSystem ? "icons/horn.png" : head ? head->SmallIcon : "people/lord_man.png");
    ui.show("m_pImageBgKing", m_line.un64SenderId == CRedEnvelopesManager::singleton().getKingQoxID());
    std::string name = getNameWithLeague(m_line.strLeagueName, m_line.strName);
    if (m_line.bBigWorldHorn)
        name = keptTogether(name) + tr("tid_chat_main_playname_server_id", m_line.sFromServerId);
    ui.text("m_pTextName", "tid_chat_main_playname", name);
    ui.showLong("m_pTextName");
    const bool isOnWay = isOwn(m_line) && !m_line.un64Id;
    ui.text(
        "m_pTextDate", "tid_chat_main_time",
        isOnWay ? tr("chat_line_on_way") : FormateDateFromNow(m_line.tSendTime));
    showChatVip(ui, m_line.cVipLevel);
    ui.show("m_pImgHonor", m_line.ucWorldBattleReward > 0);
    if (m_line.ucWorldBattleReward)
        ui.image("m_pImgHonor", SSString::format("icons/honour_{1}.png", int(m_line.ucWorldBattleReward)));

    auto* icon = ui.find(Name<ImageView>("m_pImageIcon"));
    const auto* frame = Chat_boxXml::singleton().getCellByKey(m_line.nChatBoxID);
    const int effect = frame ? frame->EffectID : 0;
    if (!icon || (effect && icon->getChildByTag(effect))) return;
    icon->removeAllChildren();
    constexpr float kChoiceWidth = 100; // of the portraits that the frames are drawn for
    const Size size = icon->getContentSize();
    if (auto* played = effect ? IEffect::createFromID(effect, icon) : nullptr) {
        played->setTag(effect);
        played->setPosition({size.w / 2, size.h / 2});
        played->setScale(size.w / kChoiceWidth);
    }
}

void ChatCell_Global::showBubble()
{
    auto* bubble = ui.find(Name<ImageView>("m_pImageBg"));
    if (!bubble) return;
    const bool own = isOwn(m_line);
    if (m_function.type == ChatFunction::RedEnvelope) { // it has a look of its own
        const bool isGot = CRedEnvelopesManager::singleton().isGot(m_line.un64Id);
        ui.image("m_pImageGift", isGot ? "icons/red_envelope_open.png" : "icons/red_envelope.png");
        ui.text("Text_tip", isGot ? "tid_chat_main_red_envelopes_got" : "tid_chat_main_red_envelopes_tip");
        return bubble->setFlip(own == bubble->isMirrored(), false);
    }
    std::string picture = CChatBubbleManager::getChatBubbleImgPathByID(m_line.nChatBubbleID);
    if (m_line.nChatBubbleID == CChatBubbleManager::DEFAULT_BUBBLE_ID) picture.clear();
    if (m_line.bHorn && picture.empty())
        picture = m_line.bBigWorldHorn ? "theme/bubble_violet.png" : "theme/bubble_gold.png";
    const bool isDefault = picture.empty();
    ui.image("m_pImageBg", !isDefault ? picture : own ? "theme/bubble_own.png" : "theme/bubble.png");
    const bool isTurned = !isDefault && !own; // they are drawn for the player's own side
    bubble->setFlip(isTurned != bubble->isMirrored(), false);
}

void ChatCell_Global::showFace(const EmojiConfigInfo& emoji)
{
    showEmoji(ui.find(Name<ImageView>("m_pImageEmoji")), emoji);
    ui.show("m_pImageEmoji");
    ui.hide("m_pTextInput", "m_pImageBg");
    constexpr Size kFace{96, 44}; // its cell keeps as much free
    fit(kFace);
}

static constexpr const char *kLink = "[color #2f7fb5]", *kText = "[color #503820]";

static std::string inBubble(std::string markup) // written for a dark ground, where plain words are white
{
    for (const std::string_view white : {"[color #ffffff]", "[color #FFFFFF]", "[color white]"})
        for (size_t at = 0; (at = markup.find(white)) != markup.npos;)
            markup.replace(at, white.size(), kText);
    return markup;
}

std::string ChatCell_Global::toMarkup(const std::string& typed)
{
    const std::string& told = m_function.text.text;
    const std::string words = told.empty() ? typed : toPlainText(told);
    const bool isRich = BBRichText::isRichText(told);
    const std::string markup = isRich ? inBubble(told) : escapeMarkup(words);
    if (m_function.action && !isCard()) return kLink + markup;
    const bool isNews = isRich || (!told.empty() && m_function.type != ChatFunction::None);
    TypedPlace place;
    if (m_function.action || isNews || !modifyString(words, place)) return markup;
    m_function.action = [=] { goToPlace({place.server, place.x, place.y}, Arrival::Taps); };
    return escapeMarkup(place.before) + kLink + escapeMarkup(place.link) + kText + escapeMarkup(place.after);
}

void ChatCell_Global::showText(const std::string& markup)
{
    ui.hide("m_pImageEmoji");
    ui.show("m_pImageBg");
    ui.show("m_pTextInput");
    Text* label = ui.find(Name<Text>("m_pTextInput"));
    if (!label) return;
    label->removeAllChildren();
    const std::string words = toPlainText(markup);
    const bool isForeign = // whoever wrote them, in whatever language the game is
        beginsAtRight(toLetters(words)) != textDirection().rightToLeft;
    label->setAlign(isForeign ? Align::Right : Align::Left, label->getVerticalAlign());
    label->setTextArea({});
    label->setText(asWritten(words));
    if (label->getRenderedSize().w > m_widest) label->setTextArea({m_widest, 0});
    Size size = label->getRenderedSize();
    label->setContentSize(size);
    BBRichText* rich =
        BBRichText::isRichText(markup) ? showRichText(*label, {.text = asWritten(markup)}) : nullptr;
    if (rich) size.h = rich->getContentSize().h;
    fit(size);
    label->setContentSize(size);
    if (rich) rich->setPosition({size.w / 2, size.h / 2});
}

void ChatCell_Global::showNotice()
{
    ui.plain("m_pTxtTime", FormateDateMin(m_line.tSendTime));
    Text* label = ui.find(Name<Text>("m_pTxtContent"));
    if (!label) return;
    label->setTextArea({m_widest, 0});
    label->setText(m_line.strContent);
    const Size size = label->getRenderedSize();
    setContentSize({getContentSize().w, m_bare + size.h});
    label->setContentSize({m_widest, size.h});
}

// What follows the bubble's width stands beside it, wherever its own anchor is.
static void putBeside(Node& node, float edge, bool isRightEdge)
{
    const float width = node.getContentSize().w, left = isRightEdge ? edge - width : edge;
    node.setPosition({left + node.getAnchorPoint().x * width, node.getPosition().y});
}

void ChatCell_Global::fit(Size content)
{
    constexpr float kMargin = 64; // left and right of the text, together
    constexpr float kNarrowest = 96, kLowest = 30, kGap = 4;
    setContentSize({getContentSize().w, m_bare + std::max(content.h, kLowest)});
    auto* bubble = ui.find(Name<Widget>("Panel_1bg"));
    if (!bubble) return;
    const float width = isCard() ? bubble->getContentSize().w : std::max(content.w + kMargin, kNarrowest);
    bubble->setContentSize({width, bubble->getContentSize().h});
    bubble->layOutChildren();
    putBeside(*bubble, isOwn(m_line) ? getContentSize().w - m_side : m_side, isOwn(m_line));
    if (Node* translate = ui.find(Name<>("m_pPanelTranslate")))
        putBeside(*translate, m_side + width + kGap, false);
}

void ChatCell_Global::follow()
{
    const ChatFunctionText function = m_function; // the line may go
    if (!function.action) return;
    function.action();
    if (function.type == ChatFunction::Mail || function.type == ChatFunction::RedEnvelope) return;
    if (auto* chat = ChatMainUI::_getDialog()) chat->closeUI();
    if (auto* mails = CMailAllUI::_getDialog()) mails->closeUI();
}

void ChatCell_Global::popMenu()
{
    if (m_line.un64SenderId != kSystemSender) showLineMenu(m_line);
}
