#include "UI/Chat/CEmojiUI.h"

#include "Logic/Chat/EmojiManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackPopUI.h"

static constexpr Name<PageView> kPages{"PageView_emoji"};
static constexpr int kSlots = 10; // of a page

void CEmojiUI::bindController()
{
    auto* pages = ui.find(kPages);
    if (!pages) return;
    pages->setTurnThreshold(pages->getContentSize().w / 4);
    const int count = (CEmojiConfig::singleton().getEmojiNums() + kSlots - 1) / kSlots;
    for (int i = 0; i < count; ++i)
        addPage(i);
    addDots();
    pages->setPageFunction([this](PageView&) { updateDots(); });
    updateDots();
    listen(CGiftPackManager::singleton().emojisChanged, [this] { updateLocks(); });
    updateLocks();
}

void CEmojiUI::addPage(int number)
{
    auto* pages = ui.find(kPages);
    const auto* model = ui.find(Name<Widget>("Image_template"));
    if (!model) return;
    auto page = make<Layout>();
    page->setContentSize(pages->getContentSize());
    page->setMirrored(pages->isMirrored());
    for (int slot = 1; slot <= kSlots; ++slot) {
        const auto* emoji = EmojiManager::getEmojiConfig(number * kSlots + slot);
        const Node* place = ui.find(Name<>(numbered("m_pNode%d", slot)));
        const Ref<Node> copy = model->clone();
        const Ref<ImageView> face(dynamic_cast<ImageView*>(copy.get()));
        if (!emoji || !place || !face) continue;
        face->setVisible(true);
        showEmoji(face.get(), *emoji);
        face->setPosition(place->getPosition());
        face->setTouchEnabled(true);
        face->setClickFunction([this, emoji = *emoji](Widget&) { click(emoji); });
        page->addChild(face);
        m_faces[emoji->ID] = face;
    }
    pages->addPage(page);
}

void CEmojiUI::addDots()
{
    constexpr float kApart = 40;
    Node* row = ui.find(Name<>("m_pIndexPannel"));
    const auto* model = ui.find(Name<Widget>("m_pPanelIndexImgTmp"));
    const size_t count = ui.find(kPages)->getPages().size();
    if (!row || !model || count < 2) return;
    const Size size = row->getContentSize();
    for (size_t i = 0; i < count; ++i) {
        const Ref<Node> copy = model->clone();
        const Ref<Widget> dot(dynamic_cast<Widget*>(copy.get()));
        dot->setVisible(true);
        dot->setPosition({size.w / 2 + (float(i) - float(count - 1) / 2) * kApart, size.h / 2});
        row->addChild(dot);
        m_dots.push_back(dot);
    }
}

void CEmojiUI::updateDots()
{
    for (size_t i = 0; i < m_dots.size(); ++i)
        m_dots[i]->setOpacity(int(i) == ui.find(kPages)->getCurrentPage() ? 255 : 90);
}

void CEmojiUI::click(const EmojiConfigInfo& emoji) const
{
    if (!EmojiManager::isEmojiLocked(emoji.ID)) return m_chosen(emoji.t);
    if (!CGiftPackManager::singleton().isOnSale(emoji.GiftID)) return CSystemTip::showTid("emoji_not_sold");
    CGiftPackPopUI::open({emoji.GiftID});
}

void CEmojiUI::updateLocks()
{
    for (const auto& [number, face] : m_faces)
        SetNodeGray(face.get(), EmojiManager::isEmojiLocked(number));
}
