#include "UI/Wife/WifePhotoUI.h"

#include "App/PlatformImpl.h"
#include "Config/Version.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Widgets/PageView.h"
#include "Logic/PlayerUser.h"
#include "Logic/Wife/WifeDataManager.h"

static constexpr Name<PageView> kPhotos{"PageView_1"};
static constexpr size_t kOnPage = 4;

void PhotoCell::show(const PhotoCellData& photo)
{
    ui.image("m_pImgPhoto", photo.takenSec ? photo.image : photo.lockedImage);
    ui.gray("m_pImgPhoto", !photo.takenSec);
    ui.text("m_pTextFrom", photo.from);
    setTouchEnabled(photo.takenSec);
    setClickFunction([photo](Widget&) { showUniqueDialog<CFacebookSharePhoto>(photo); });
}

static std::vector<PhotoCellData> allPhotos()
{
    std::vector<PhotoCellData> photos;
    for (const auto* album : Wife_photoXml::singleton().getDataArr())
        for (const auto* row : album->getDataArr())
            photos.push_back(
                {row->Image, row->Unlock_Image, row->Share_Image, row->Get_Desc, row->ImageURL, row->Wife,
                 row->Get, WifeDataManager::singleton().isGetDateEndTimeByID(row->Wife, row->Get)});
    std::ranges::stable_sort(
        photos, {}, [](const auto& photo) { return std::pair(!photo.takenSec, photo.takenSec); });
    return photos;
}

void WifePhotoUI::bindController()
{
    ui.click("m_pBtnLeft", [this] { turn(-1); });
    ui.click("m_pBtnRight", [this] { turn(1); });
    if (PageView* pages = ui.find(kPhotos)) pages->setPageFunction([this](PageView&) { onPageScroll(); });
}

void WifePhotoUI::initController()
{
    PageView* pages = ui.find(kPhotos);
    if (!pages) return;
    pages->removeAllPages();
    const Size size = pages->getContentSize();
    Ref<Layout> page;
    for (size_t i = 0; const PhotoCellData& photo : allPhotos()) {
        const size_t place = i++ % kOnPage;
        if (!place) {
            page = make<Layout>();
            page->setContentSize(size);
            page->setMirrored(pages->isMirrored());
            pages->addPage(page);
        }
        auto cell = makeCell<PhotoCell>();
        if (!cell) return;
        cell->show(photo);
        const Size half{size.w / 2, size.h / 2}, own = cell->getContentSize();
        constexpr float kGap = 12;
        const float scale = std::min(1.f, (half.h - kGap) / own.h); // on a tablet
        cell->setScale(scale);
        cell->setAnchorPoint({0.5f, 0.5f});
        const float aside = (own.w * scale + kGap) / 2;
        cell->setPosition({half.w + (place % 2 ? aside : -aside), half.h * (place < 2 ? 1.5f : 0.5f)});
        page->addChild(cell);
    }
    onPageScroll();
}

void WifePhotoUI::turn(int by)
{
    if (PageView* pages = ui.find(kPhotos)) pages->scrollToPage(pages->getCurrentPage() + by);
}

void WifePhotoUI::onPageScroll()
{
    const PageView* pages = ui.find(kPhotos);
    if (!pages) return;
    const int page = pages->getCurrentPage(), count = int(pages->getPages().size());
    ui.show("m_pBtnLeft", page > 0);
    ui.show("m_pBtnRight", page + 1 < count);
    ui.text("m_pTextNum", "family_page", page + 1, std::max(1, count));
}

// Showing one

static std::string shareKey(int ending)
{
    return "wifeSharePhotoTip-" + std::to_string(GetMainPlayer()->getQoxID()) + "-" + std::to_string(ending);
}

void CFacebookSharePhoto::bindController()
{
    ui.localise("m_pTextShare");
    ui.click("m_pBtnShare", [this] { onShareClicked(); });
}

void CFacebookSharePhoto::initData(const PhotoCellData& photo)
{
    ui.image("m_pImgPhoto", photo.shareImage);
    ui.text("m_pTextFrom", photo.from);
    ui.show("m_pBtnShare", KeyValueStore::singleton().getBool(shareKey(photo.ending), true));
}

void CFacebookSharePhoto::onShareClicked()
{
    PlatformImpl::singleton().shareWithFriends(
        tr("share_wife_pic_01"), CUrlConfig::singleton().getTaskUrl(data.link.c_str()),
        "0 " + std::to_string(GetMainPlayer()->getQoxID()), [key = shareKey(data.ending)](bool succeeded) {
            if (succeeded) KeyValueStore::singleton().setBool(key, false);
        });
    closeUI();
}
