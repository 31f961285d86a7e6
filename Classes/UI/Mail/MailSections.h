#pragma once
#include "Logic/Mail/CMail.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// The parts that pages of mails consist of, one below the other.

class CMailTxtContentCell final : public IBaseUIComponent { // a text with markup
public:
    CMailTxtContentCell() : IBaseUIComponent("ui/mail_spy_8.csb") {}
    void show(const std::string& text);
};

class CMailTxtTitleCell final : public IBaseUIComponent { // one fact
public:
    CMailTxtTitleCell() : IBaseUIComponent("ui/mail_spy_7.csb") {}
    void show(const std::string& title, const std::string& value);
};

// The picture and name in a row of gains. A tap on an item tells what it is; 0: it is none.
void showGain(Controls& ui, const SRewardLook& look, int item);

// Resources and items, below 0 those that were lost. Ids below 44 are attributes.
class CMailBattleResourceCellUI final : public IBaseUIComponent {
public:
    CMailBattleResourceCellUI() : IBaseUIComponent("ui/mail_battlefield_v2_3.csb") {}
    void show(const std::vector<BattleReport::Resource>& entries, const std::string& title);

private:
    List m_items{ui, "m_pListViewAll"};
};

// What was found or given, as a row of pictures below a title.
class CMailNoticeGiftListCell final : public IBaseUIComponent {
public:
    CMailNoticeGiftListCell() : IBaseUIComponent("ui/mail_notice_cell_2.csb") {}
    void show(const Rewards& gifts, const std::string& title, bool isTaken);
};

class CMailNoticeHero final : public IBaseUIComponent { // one that came along
public:
    CMailNoticeHero() : IBaseUIComponent("ui/mail_notice_cell_hero.csb") {}
    void show(int hero, int64_t count);
};

// All but the heroes, who have rows of their own.
Rewards toGifts(const std::vector<MailAccessory>& gifts);
Rewards toGifts(const std::vector<ReportDrop>& drops); // without those of which nobody knows anything
