#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Store/CGiftPackDetailPage.h"

// Gift packs side by side: one in the middle, its neighbours smaller and darker beside it, and dots that count them. A
// layout with the controls "m_pPageViewImage", "m_pPanelPoints" and "m_pCellPoint" can hold one.
class PackCarousel {
public:
    PackCarousel(Controls& ui, PackLook look);
    PackCarousel(const PackCarousel&) = delete;
    void show(std::vector<int> packs, int first = 0); // 0: the one that is shown stays
    int current() const;                              // 0: there is none
    bool has(int pack) const { return std::ranges::count(m_packs, pack); }
    size_t size() const { return m_packs.size(); }

private:
    PageView* view() const { return m_ui.find(Name<PageView>("m_pPageViewImage")); }
    void bind();
    void turn(int pages);
    void updatePageView();
    void updateCellSizeAndOrder();
    void updatePoints();
    Controls& m_ui;
    const PackLook m_look;
    std::vector<int> m_packs;                      // as they stand, from the left
    std::vector<Ref<CGiftPackDetailPage>> m_pages; // made for the one in the middle and beside it
};
