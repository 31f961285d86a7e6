#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The dresses of a wife, one to a page. It opens with her.
class WifeClothUI final : public UniqueDialog<WifeClothUI, int> {
public:
    WifeClothUI() : UniqueDialog({.layout = "ui/wife_cloth.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& wife) override;

private:
    void onPageScroll();
    void turn(int pages);
    int getSuit(); // of the page; 0: there is none
    std::vector<int> m_suits;
    int m_asked = 0; // for her to wear
};
// How she looks in a dress, where there is no model of her: "wife_full_1_2.png" is her second one.
std::string pictureInSuit(const std::string& body, int suit);
