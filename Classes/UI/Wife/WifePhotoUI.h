#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"

// A photograph of a date that went well. The album shows them in the order in which they were taken, then those that
// are still to be taken.
struct PhotoCellData {
    std::string image, lockedImage, shareImage; // pictures
    std::string from;                           // text id: where it was taken
    std::string link;                           // the name of an address
    int wife = 0, ending = 0;                   // that it shows
    int64_t takenSec = 0;                       // 0: not yet
};

class PhotoCell final : public CellTemplate {
public:
    PhotoCell() : CellTemplate("ui/wife_photo_cell.csb") {}
    void show(const PhotoCellData& photo);
};

// The album, four photographs to a page.
class WifePhotoUI final : public IBaseUIComponent {
public:
    WifePhotoUI() : IBaseUIComponent("ui/wife_photo_view.csb") {}
    void bindController() override;
    void initController() override;

private:
    void onPageScroll();
    void turn(int pages);
};

// A photograph to show to friends elsewhere: once.
class CFacebookSharePhoto final : public UniqueDialog<CFacebookSharePhoto, PhotoCellData> {
public:
    CFacebookSharePhoto()
        : UniqueDialog(
              {.layout = "ui/wife_photo_share.csb", .level = 11, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const PhotoCellData& photo) override;

private:
    void onShareClicked();
};
