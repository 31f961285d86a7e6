#include "UI/Map/CastleBubbleUI.h"

#include "Config/Lord.h"
#include "Engine/Widgets/Text.h"
#include "Logic/Chat/EmojiManager.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

Ref<CastleBubbleUI> CastleBubbleUI::CreateBubble(int head, int emoji, const std::string& text)
{
    auto bubble = makeCell<CastleBubbleUI>(emoji < 1 ? "ui/castle_talk_1.csb" : "ui/castle_talk_2.csb");
    if (!bubble) return bubble;
    const auto* face = emoji > 0 ? EmojiManager::getEmojiConfig(emoji) : nullptr;
    if (emoji < 1)
        bubble->say(head, text);
    else if (face)
        showEmoji(bubble->ui.find(Name<ImageView>("m_pImageIcon")), *face);
    return bubble;
}

void CastleBubbleUI::say(int head, const std::string& text)
{
    if (const auto* info = CLordHeadConfig::singleton().getHeadInfo(head))
        ui.image("m_pImageIcon", info->SmallIcon);
    auto* words = ui.find(Name<Text>("m_pTextInput"));
    if (!words) return;
    const Size before = words->getContentSize();
    words->setTextArea({before.w, 0});
    ui.plain("m_pTextInput", text);
    const Size size = words->getRenderedSize();
    const float more = std::max(0.f, size.h - before.h); // the bubble grows upwards
    words->setContentSize({before.w, before.h + more});
    if (Node* background = ui.find(Name<>("m_pPanelBg"))) {
        const Size panel = background->getContentSize();
        background->setContentSize({panel.w, panel.h + more});
    }
}
