#pragma once
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Mail/IBaseMailCell.h"

// What a march has gathered, told in full.
class CMailResource final : public IBaseMailCell {
public:
    void show(CMailUI& mails, const SMailRow& row) override;

private:
    List m_items{ui, "ListView_1"};
};
