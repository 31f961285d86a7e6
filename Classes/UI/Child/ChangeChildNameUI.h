#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Inputs/NameInput.h"

struct CMSG_WIFE_CHILD_NAME_RETURN;

// A child's name: the first is free, others cost gold. It opens with the child.
class ChangeChildNameUI final : public UniqueDialog<ChangeChildNameUI, uint64_t> {
public:
    ChangeChildNameUI()
        : UniqueDialog(
              {.layout = "ui/child_change_name.csb", .level = 12, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;

private:
    bool isFree() const;
    void showPrice();
    void onButtonRandom();
    void confirm();
    void request();
    void onCmsgChangeNameReturn(const CMSG_WIFE_CHILD_NAME_RETURN& m);
    NameInput m_name{ui};
};
