#include "UI/Foundation/Notices/CMarqueeUI.h"

#include "Base/Markup.h"
#include "Config/MarkupText.h"
#include "Engine/App/View.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Text/Bidi.h"
#include "Engine/Text/Utf8.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/UIManager.h"

static constexpr Name<Text> kContents{"m_pTextContents"};
static constexpr Name<Widget> kWindow{"m_pLayerText"};

CMarqueeUI::CMarqueeUI()
    : UniqueDialog(
          {.layout = "ui/announcement.csb",
           .level = 40,
           .autoClosable = false,
           .touchTransparent = true,
           .fullScreen = false,
           .topMargin = View::singleton().getSafeTop()})
{
}

void CMarqueeUI::bindController()
{
    ui.click("m_pBtnClose", [this] { onCloseClick(); });
}

void CMarqueeUI::initControls()
{
    follow(*this, [this] {
        constexpr float kBar = 70; // without it the title and all below it stand higher
        const bool hasBar =
            std::ranges::any_of(UIManager::singleton().getOpenScreens(), [](const auto* screen) {
                return screen->isVisible() && ResourceBar::isIn(screen->ui);
            });
        ui.reader.FindRoot()->setPosition({0, hasBar ? 0 : kBar});
    });
}

static bool isLate(const SNotice& notice)
{
    return notice.isShout || notice.isLate;
}

void CMarqueeUI::pushNotice(const SNotice& notice)
{
    constexpr size_t kMostWaiting = 50; // about ten minutes
    const auto place = isLate(notice) ? m_waiting.end() : std::ranges::find_if(m_waiting, isLate);
    m_waiting.insert(place, notice);
    if (m_waiting.size() > kMostWaiting) m_waiting.pop_back();
    if (!std::exchange(m_isPlaying, true)) play();
}

// One line, as wide as its text
static void showNotice(Text& label, const TextInfo& info, bool hasMarkup)
{
    label.removeAllChildren();
    label.setTextArea({});
    if (!hasMarkup) return applyText(label, info);
    if (!BBRichText::isRichText(info.text)) return applyText(label, info, unescapeMarkup(info.text));
    label.setText("");
    auto text = make<BBRichText>();
    text->setTextStyle(label.getTextStyle());
    text->setAnchorPoint({0, 0});
    applyText(*text, info);
    text->setTouchEnabled(
        false); // names are in it, and players choose them: no link of theirs is one of the game's
    text->layOut();
    label.addChild(text);
    label.setContentSize(text->getContentSize());
}

void CMarqueeUI::play()
{
    if (m_waiting.empty()) return closeDirectly();
    const SNotice notice = std::move(m_waiting.front());
    m_waiting.pop_front();
    Text* contents = ui.find(kContents);
    if (!contents) return;
    // Players write as they like.
    showNotice(*contents, fillMarkup("ui_msg_notice", {notice.text}), !notice.isShout);
    const bool isMirrored = textDirection().rightToLeft;
    const std::u32string letters = toLetters(notice.text);
    const bool isArabic = notice.isShout ? beginsAtRight(letters) : isMirrored && hasRightToLeft(letters);
    playAnimation(*contents, isArabic != isMirrored);
}

void CMarqueeUI::playAnimation(Text& contents, bool isForeign)
{
    constexpr float kSecPerWidth = 6; // of the window
    const Widget* window = ui.find(kWindow);
    const float width = window ? std::max(1.f, window->getContentSize().w) : 1;
    const float length = contents.getContentSize().w;
    const float left = contents.getAnchorPoint().x * length, y = contents.getPosition().y;
    float from = width + left, to = left - length;
    if (isForeign) std::swap(from, to); // its beginning comes first, too
    contents.stopAllActions();
    contents.setPosition({from, y});
    contents.runAction(act::sequence(
        act::moveTo((width + length) / width * kSecPerWidth, {to, y}), act::call([this] { play(); })));
}

void CMarqueeUI::onCloseClick()
{
    CMarqueeManager::singleton().closeMarqueeUI();
    closeDirectly();
}

static const Opener s_marquee([](ScreenOpeners& open) {
    open.listen(CMarqueeManager::singleton().scrolled, [](const SNotice& notice) {
        showUniqueDialog<CMarqueeUI>(notice);
    });
});
