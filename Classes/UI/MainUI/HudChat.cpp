#include "UI/MainUI/HudChat.h"

#include "Engine/Text/Bidi.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Mail/MailTitles.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

// The name takes what it needs; the words or the emoji stand beside it and have the rest of the line.
static void standSideBySide(Text* name, Node* content)
{
    if (!name || !content) return;
    constexpr float kMostName = 260, kGap = 8;
    const Size line = content->getParent()->getContentSize();
    const float width = std::min(name->getRenderedSize().w + 2, kMostName), rest = line.w - width - kGap;
    name->setContentSize({width, line.h});
    if (auto* words = dynamic_cast<Text*>(content)) {
        words->setContentSize({rest, line.h}); // what they need is known once they have all there is
        words->setContentSize({std::min(words->getRenderedSize().w + 2, rest), line.h});
    }
    const auto place = [](Node& node, float left) {
        node.setPosition({left + node.getAnchorPoint().x * node.getContentSize().w, node.getPosition().y});
    };
    place(*name, 0);
    place(*content, width + kGap);
}

void MainChatCell::show(const ChatHistory& line)
{
    const std::string words = getRealString(line);
    const int face = EmojiManager::getEmojiID(words);
    ui.show("m_pPanelEmoji", face);
    ui.show("m_pPanelChatUnusualText", !face);
    const char* name = face ? "m_pChatName" : "m_pChatName2";
    if (line.strLeagueName.empty())
        ui.text(name, "main_chat_txt_emoji", line.strName);
    else
        ui.text(name, "main_chat_guild_txt_emoji", line.strName, line.strLeagueName);
    if (const auto* row = EmojiManager::getEmojiConfig(face))
        showEmoji(ui.find(Name<ImageView>("Sprite_Emoji")), *row);
    if (face) return standSideBySide(ui.find(Name<Text>(name)), ui.find(Name<>("Sprite_Emoji")));
    ui.text("m_pChatContent2", "main_chat_content", asWritten(words.substr(0, words.find('\n'))));
    Text* content = ui.find(Name<Text>("m_pChatContent2"));
    standSideBySide(ui.find(Name<Text>(name)), content);
    if (content) // its beginning in full size: all of it stands in the chat
        content->setClipping(content->getRenderedSize().w > content->getContentSize().w);
}

HudChat::HudChat(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        if (ListView* list = m_lines.view()) list->setTouchEnabled(false); // a tap opens the chat
        m_ui.localise("m_pTextMail_content");
        endTip();
        m_ui.click("m_pLayerMail_Information", [this] {
            endTip();
            ScreenClasses::openOrTell("CMailAllUI");
        });
        listen(
            ChatManager::singleton().linesMoved, [this](ChatChannel, size_t, size_t) { updateChatForAll(); });
        listen(ChatManager::singleton().linesChanged, [this](ChatChannel) { updateChatForAll(); });
        auto& mails = CMailManager::singleton();
        listen(mails.letterCame, [this](const MailPtr& mail) { showNewMail(*mail); });
        listen(mails.mailsRead, [this] { endTip(); });
        listen("ClickMainUIMailButton", [this] { endTip(); });
        m_ui.click(
            "m_pPanelChatClick", [this] { ScreenClasses::openOrTell("ChatMainUI", m_reading.channel); });
        listen(LeagueDataManager::singleton().ownerInfoCame, [this] { followLeague(); });
        listen(LeagueDataManager::singleton().left, [this] { followLeague(); });
        setChatChannel(m_reading.channel);
        followLeague();
    });
}

void HudChat::followLeague()
{
    const bool isInLeague = LeagueDataManager::singleton().isSelfInLeague();
    if (isInLeague == std::exchange(m_reading.isInLeague, isInLeague)) return;
    const auto& chat = ChatManager::singleton();
    setChatChannel(isInLeague ? chat.getLeagueChannel() : chat.getWorldChannel());
}

void HudChat::goOnReading(const Reading& reading)
{
    m_reading = reading;
    setChatChannel(reading.channel);
    followLeague();
}

void HudChat::setChatChannel(ChatChannel channel)
{
    m_reading.channel = channel;
    m_ui.show("Image_channel_tip1", !isLeagueChannel(channel));
    m_ui.show("Image_channel_tip2", isLeagueChannel(channel));
    updateChatForAll();
}

void HudChat::updateChatForAll()
{
    constexpr size_t kLines = 2;
    const auto& lines = ChatManager::singleton().getHistoryByChannel(m_reading.channel);
    m_lines.clear();
    std::vector<const ChatHistory*> last;
    for (auto line = lines.rbegin(); line != lines.rend() && last.size() < kLines; ++line)
        if (line->un64SenderId) last.insert(last.begin(), &*line); // notices stay in the chat
    for (const ChatHistory* line : last)
        m_lines.add<MainChatCell>(*line);
    m_ui.show("m_pTextChat", last.empty());
    m_ui.localise("m_pTextChat");
}

void HudChat::showNewMail(const CMail& mail)
{
    constexpr int64_t kShownMs = 10'000;
    m_hasTip = true;
    updateTip();
    m_ui.text("m_pTextMail_title", own, getMailTitle(mail));
    m_ui.showLong("m_pTextMail_title");
    m_tipEnd = DelayCaller::create([this] { endTip(); });
    m_tipEnd->start(kShownMs);
}
