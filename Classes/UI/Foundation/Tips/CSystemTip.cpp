#include "UI/Foundation/Tips/CSystemTip.h"

#include "Config/Image.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Text/Utf8.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/TextStyles.h"

static constexpr float kUsualDelaySec = 2, kLetterSec = 0.05f; // so long a letter is read
static constexpr Name<Widget> kTipPanel{"Panel_1"};

void CSystemTip::setDelayCloseTime(float seconds)
{
    m_delaySec = seconds > 0 ? seconds : kUsualDelaySec;
}

void CSystemTip::updatePanelPosition(Vec2 place)
{
    if (Widget* panel = ui.find(kTipPanel)) panel->setPosition(place);
}

void CSystemTip::initControls()
{
    info.autoClosable = false; // the back key is meant for the screen below
    if (const Widget* panel = ui.find(kTipPanel)) m_panelSize = panel->getContentSize();
}

void CSystemTip::initData(const SysTipInfo& tip)
{
    if (m_priority && tip.priority < *m_priority) return;
    m_priority = tip.priority;
    updateUI(tip);
    // One of two lines would be gone before it is read.
    const float readingSec = kLetterSec * float(countLetters(tip.text.getIn("item_msg_05").text));
    stopAllActions();
    runAction(act::sequence(act::delay(std::max(m_delaySec, readingSec)), act::call([this] { closeUI(); })));
}

// Wrapped at the label's width; how high it is then.
static float showLine(Text* label, const TextInfo& info, bool isRich)
{
    if (!label) return 0;
    label->removeAllChildren();
    const float width = label->getContentSize().w;
    label->setTextArea({width, 0});
    if (!isRich) {
        applyText(*label, info);
        const float height = info.text.empty() ? 0 : label->getRenderedSize().h;
        label->setContentSize({width, height});
        return height;
    }
    BBRichText* rich = showRichText(*label, info);
    const float height = rich->getRenderedSize().h;
    label->setContentSize({width, height});
    rich->setPosition({width / 2, height / 2});
    return height;
}

static void setBottom(Text* label, float y)
{
    if (!label) return;
    label->setPosition({label->getPosition().x, y + label->getContentSize().h * label->getAnchorPoint().y});
}

void CSystemTip::updateUI(const SysTipInfo& tip)
{
    static constexpr float kGap = 5, kBorder = 24;
    const bool hasTitle = bool(tip.title);
    const std::string icon =
        hasTitle && tip.icon.empty() ? CImagePathConfig::singleton().getPath("default_note_image") : tip.icon;
    ui.show("m_pImgFlag", !icon.empty());
    if (!icon.empty()) ui.image("m_pImgFlag", icon);
    ui.show("m_pTextOne", hasTitle);
    ui.show("m_pTextTwo", hasTitle);
    ui.show("m_pTextIntermediate", !hasTitle);

    Text* title = ui.find(Name<Text>("m_pTextOne"));
    Text* text = ui.find(Name<Text>(hasTitle ? "m_pTextTwo" : "m_pTextIntermediate"));
    const float titleHeight = hasTitle ? showLine(title, tip.title.getIn("item_msg_04"), false) : 0;
    const float textHeight = showLine(text, tip.text.getIn("item_msg_05"), tip.richText);
    const float height = titleHeight + (hasTitle && textHeight > 0 ? kGap : 0) + textHeight;

    Widget* panel = ui.find(kTipPanel);
    if (!panel) return;
    panel->setContentSize({m_panelSize.w, std::max(m_panelSize.h, height + 2 * kBorder)});
    panel->layOutChildren();
    const Node* middle = ui.reader.FindController("m_pNodeStopPos");
    const float top = (middle ? middle->getPosition().y : panel->getContentSize().h / 2) + height / 2;
    if (hasTitle) setBottom(title, top - titleHeight);
    setBottom(text, top - height);
}
