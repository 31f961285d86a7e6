#pragma once
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/MessageBox/MessageBoxParams.h"

// A message with one button, which may carry a price, a countdown, an item, and an offer not to ask again. Its function
// is called once: with the answer, or with kBoxClosed. CMessageBoxMgr shows it.
class CMessageBoxConfirm : public CUIDialogManager {
public:
    CMessageBoxConfirm() : CUIDialogManager({.layout = "ui/messagebox_ok.csb", .level = 40}) {}
    void show(const ConfirmParam& param, BoxFunction answered);
    void change(const ConfirmParam& param, BoxFunction answered); // while it is open: the same, as it is now
    void withdraw();                                              // closes it, and nobody hears of it
    void setCloseVisible(bool visible); // without it, the button stands in the middle
    void bindController() override;
    void initControls() override;
    void onClose() override;
    void onClick();

private:
    struct Price {
        int attribute;
        int64_t missing;
    };
    void showTime();
    bool isInBoundGold() const;
    void showPrice();
    void showMissing(const Price& price);
    void showItem();
    void showResources();
    bool lacksResource(); // and leads to its shop
    ConfirmParam m_param{.text = {}, .stands = Stands::IsRead};
    BoxFunction m_answered;
    Vec2 m_buttonPlace;
    BoxMessage m_message{ui, "m_pTextshuoming", "m_pPanelBox", 10};
};
