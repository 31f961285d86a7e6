#pragma once
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/MessageBox/CMessageBoxItem.h"

// Where screens ask the player something. Questions that answer one another:
//   CMessageBoxMgr::singleton().showConfirm(
//       {.text = {"mesbox_sell", count}, .stands = whileOpen<SellUI>(), .cost = 50, .checkGold = true}, [] { sell(); });
// A function with a parameter of the type eMessageBoxEvent also hears of other answers.
// The next one takes the place of the open one, which hears kBoxClosed; with Boxes::Another it lies above it.
class CMessageBoxMgr final : public Single<CMessageBoxMgr> {
public:
    enum class Boxes { Shared, Another };
    CMessageBoxConfirm* showConfirm(
        const ConfirmParam& param, BoxFunction answered = {}, Boxes boxes = Boxes::Shared);
    CMessageBoxConfirm* showConfirm(
        const ConfirmParam& param, std::function<void()> confirmed, Boxes boxes = Boxes::Shared)
    {
        return showConfirm(param, ifConfirmed(std::move(confirmed)), boxes);
    }
    // to be read, with one button
    CMessageBoxConfirm* showTip(const FilledText& text, Boxes boxes = Boxes::Shared);
    void showItem(const ItemParam& param, ItemBoxFunction answered, Boxes boxes = Boxes::Shared);

    // A box that is open is answered first; this one follows shortly after. Callers name the type of the parameters:
    // braces alone mean the box with one button.
    template <std::same_as<TwoButtonParam> P>
    void showConfirm(const P& param, BoxFunction answered)
    {
        showTwoButtons(param, std::move(answered));
    }
    template <std::same_as<TwoButtonParam> P>
    void showConfirm(const P& param, std::function<void()> confirmed)
    {
        showTwoButtons(param, ifConfirmed(std::move(confirmed)));
    }
    // The same, and a false answer keeps the box open.
    void showConfirmWithFunMsgBoxRet(
        const TwoButtonParam& param, std::function<bool(eMessageBoxEvent)> answered);
    void showChoice(const ChoiceButonParam& param, std::function<void(int event)> answered);
    void showSimpleConfirm(const SimpleButtonParam& param, BoxFunction answered);
    void closeAll(); // of every kind

    // When something is missing
    void buyGold();                                   // opens the gift shop
    void buyResource(int attribute, int64_t missing); // gold: asks first

private:
    static BoxFunction ifConfirmed(std::function<void()> then);
    static void showTwoButtons(const TwoButtonParam& param, BoxFunction answered);
    template <class Box>
    Box& another(std::vector<std::unique_ptr<Box>>& boxes);
    CMessageBoxConfirm m_confirm;
    CMessageBoxItem m_item;
    std::vector<std::unique_ptr<CMessageBoxConfirm>> m_confirms; // those above it
    std::vector<std::unique_ptr<CMessageBoxItem>> m_items;
};

// What the screen opens with that sells resources.
struct SMissingResource {
    int attribute = 0;
    int64_t amount = 0;                  // 0: nothing in particular
    std::vector<NumberValue> costs = {}; // of all that is to be paid, for its other pages
};
