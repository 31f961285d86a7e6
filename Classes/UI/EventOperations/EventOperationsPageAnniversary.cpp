#include "UI/EventOperations/EventOperationsPageAnniversary.h"

#include "App/PlatformImpl.h"
#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Version.h"
#include "Logic/Activity/AnniversaryManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Lists/PagePoints.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static AnniversaryManager& party()
{
    return AnniversaryManager::singleton();
}

static constexpr int kPieces = 9;

void CAnniversaryPuzzleCell::show(int photo)
{
    const auto* picture = AnniversaryManager::getPicture(photo);
    if (Node* light = ui.find(Name<>("m_pNodeEffect"))) light->removeAllChildren();
    if (!picture) return;
    for (int i = 1; i <= kPieces; ++i) {
        const char* piece = numbered("Image_%d", i);
        ui.image(piece, fillText(picture->Image, {i}));
        ui.gray(piece, !party().isChipEnable(photo, i));
    }
    if (photo == party().getCurrentPhotoID() && !party().isCompleted()) showNextPiece(photo);
}

void CAnniversaryPuzzleCell::showNextPiece(int photo)
{
    constexpr int kFirstLight = 8207;
    int next = 1;
    while (next <= kPieces && party().isChipEnable(photo, next))
        ++next;
    const Node* piece = ui.find(Name<>(numbered("Image_%d", next)));
    Node* light = ui.find(Name<>("m_pNodeEffect"));
    if (!piece || !light) return;
    light->setPosition(middleIn(*getRootNode(), *piece->getParent()));
    ui.effect("m_pNodeEffect", kFirstLight + next - 1);
}

void EventOperationsPageAnniversary::bindController()
{
    ui.localise("Text_Donate", "Text_Lock");
    ui.click("m_pButtonDonate", [this] { onClickDonate(); });
    ui.click("m_pButtonShare", [this] { onClickShare(); });
    ui.click("m_pBtnHelp", [] { CHelpUI::open("anniversary_help"); });
    ui.click("m_pBtnLeft", [this] { turn(-1); });
    ui.click("m_pBtnRight", [this] { turn(1); });
    if (PageView* pages = photos()) {
        for (int i = 0; i < party().getPhotoNum(); ++i)
            if (auto puzzle = makeCell<CAnniversaryPuzzleCell>()) pages->addPage(std::move(puzzle));
        pages->setTurnThreshold(pages->getContentSize().w / 4);
        pages->jumpToPage(party().getCurrentPhotoID() - 1);
        pages->setPageFunction([this](PageView&) { showPhoto(); });
    }
    if (const auto* item = ItemConfig::singleton().getItemInofByID(party().getDonateItemID()))
        ui.image("m_pImageItem", item->IconFile);
    listen(party().changed, [this] { refreshUI(); });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refreshUI(); });
    askServer(*this, [] { party().requestAnniversaryDonateInfo(); });
    refreshUI();
}

int EventOperationsPageAnniversary::photo()
{
    const PageView* pages = photos();
    return pages ? pages->getCurrentPage() + 1 : std::max(1, party().getCurrentPhotoID());
}

void EventOperationsPageAnniversary::turn(int by)
{
    if (PageView* pages = photos()) pages->scrollToPage(pages->getCurrentPage() + by);
}

void EventOperationsPageAnniversary::refreshUI()
{
    const auto round = party().getRound();
    showClock(
        ui, "m_pTextTime", round, [this] { refreshUI(); }, {.over = "anniversary_donate_activity_time_over"});
    ui.allow("m_pButtonDonate", round.isRunning() && party().getUsefulGifts());
    const int owned = ItemManager::singleton().getItemCount(party().getDonateItemID());
    ui.text("m_pTextItemNum", "wheel_tokens", getFormatCount(owned));
    if (const PageView* pages = photos())
        for (int photo = 1; Widget * page : pages->getPages())
            if (auto* puzzle = dynamic_cast<CAnniversaryPuzzleCell*>(page)) puzzle->show(photo++);
    showPhoto();
    const RewardSteps boxes = party().getBoxes();
    const auto caption = [given = boxes.reached()](const RewardStep& box) -> FilledText {
        return {"anniversary_donate_today_demand", std::min(given, box.mark), box.mark};
    };
    fillSteps(m_boxes, boxes, caption, [](int box) { party().requestReceiveDonateReward(box); });
}

void EventOperationsPageAnniversary::showPhoto()
{
    const int count = party().getPhotoNum(), current = party().getCurrentPhotoID(), photo = this->photo();
    if (photo > count) return;
    showPagePoints(ui, photo - 1, count);
    ui.show("m_pBtnLeft", photo > 1);
    ui.show("m_pBtnRight", photo < count);
    const auto canShare = [](int picture) {
        return party().isEnableShare(picture) && !party().isShared(picture);
    };
    bool before = false, after = false;
    for (int other = 1; other <= count; ++other)
        (other < photo ? before : after) |= other != photo && canShare(other);
    ui.show("Image_small_red", before);
    ui.show("Image_big_red", after);
    const bool isDone = party().isEnableShare(photo);
    ui.show("m_pPanelProgress", photo == current && !isDone);
    ui.show("m_pPanelLock", photo != current && !isDone);
    ui.show("m_pPanelShare", isDone);
    const auto* picture = AnniversaryManager::getPicture(photo);
    const int64_t all = picture ? picture->DonateMax : 0;
    ui.text("m_pTextProgress", "event_progress", getFormatCount(party().getProgress()), getFormatCount(all));
    if (picture) showPieces(*picture);
    const bool isShared = party().isShared(photo);
    ui.text(
        "m_pTextButtonShare",
        isShared ? "anniversary_donate_share_btn_completed" : "anniversary_donate_share_btn");
    ui.allow("m_pButtonShare", !isShared);
}

void EventOperationsPageAnniversary::showPieces(const Anniversary_donateXml::Head& picture) // below the bar
{
    constexpr size_t kLabels = 9;
    const auto& marks = picture.DonateSchedule;
    RewardSteps pieces(party().getProgress());
    for (const int mark : marks)
        pieces.add(mark, std::vector<NumberValue>());
    ui.percent("m_pLoadingBarScore", pieces.percent());
    for (size_t i = 0; i < kLabels; ++i) {
        const char* label = numbered("m_pTextEnd_%d", int(i) + 1);
        ui.show(label, i < marks.size());
        if (i >= marks.size()) continue;
        const bool isReached = pieces.all()[i].state == RewardStep::Ready;
        ui.text(
            label, isReached ? "accumulation_recharge_score_2" : "accumulation_recharge_score_1",
            FormateNumber(marks[i], true));
    }
}

void EventOperationsPageAnniversary::onClickDonate()
{
    const int item = party().getDonateItemID();
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (!ItemManager::singleton().isHaveItem(item)) return CSystemTip::showTid("anniversary_donate_none");
    UsedItemInBatches::open(
        {.itemId = item,
         .use = [](int, int count) { party().requestDonate(count); },
         .most =
             [item] {
                 const int owned = ItemManager::singleton().getItemCount(item);
                 const int atOnce = std::min<int>(owned, CClientGlobalConfig::singleton().UseItem.max);
                 return std::min(party().getUsefulGifts(), atOnce);
             },
         .text = {"anniversary_donate_tips", row ? tr(row->NameID) : ""},
         .buttonText = "anniversary_donate_btn"});
}

void EventOperationsPageAnniversary::onClickShare()
{
    const auto* picture = AnniversaryManager::getPicture(photo());
    if (!picture || picture->ImageURL.empty()) return;
    const std::string text =
        tr("anniversary_donate_twitter_text") + CUrlConfig::singleton().getTaskUrl(picture->ImageURL.c_str());
    const std::string tag = "0 " + std::to_string(GetMainPlayer()->getQoxID());
    PlatformImpl::singleton().shareWithFriends(
        tr("anniversary_donate_twitter_title"), text, tag, [photo = photo()](bool succeeded) {
            if (succeeded) party().requestShareSuccess(photo);
        });
}

static const EventPage s_party(AnniversaryManager::kPage, makeWhole<EventOperationsPageAnniversary>);
