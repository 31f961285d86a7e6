#pragma once
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/MessageBox/MessageBoxParams.h"

using ItemBoxFunction = std::function<void(eMessageBoxEvent event, int count)>;

// Asks how many: by a slider, plus and minus, or typed. Its function is called once. CMessageBoxMgr shows it.
class CMessageBoxItem final : public CUIDialogManager {
public:
    CMessageBoxItem() : CUIDialogManager({.layout = "ui/messagebox.csb", .level = 40}) {}
    void show(const ItemParam& param, ItemBoxFunction answered);
    void bindController() override;
    void initControls() override;
    void onClose() override;

private:
    void choose(int count); // cut to what is allowed
    void onClick();
    ItemParam m_param{.text = {}, .stands = Stands::IsRead};
    ItemBoxFunction m_answered;
    int m_count = 0;
    BoxMessage m_message{ui, "m_pTextShuoming", "m_pPanelBox"};
};
