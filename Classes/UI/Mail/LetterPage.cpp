#include "UI/Mail/LetterPage.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Dominion.h"
#include "Config/Lord.h"
#include "Config/Shop.h"
#include "Logic/EffectSum.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Mail/SystemLetter.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Store/PackContents.h"

namespace {

class CMailNoticeTitleCell final : public IBaseUIComponent {
public:
    CMailNoticeTitleCell() : IBaseUIComponent("ui/mail_notice_cell_1.csb") {}
    void show(const std::string& title, const MailInfo& info)
    {
        ui.text("m_pTextNoticename", "mail_notice_name", title);
        ui.showLong("m_pTextNoticename");
        ui.plain("m_pTextName", info.senderName.empty() ? tr("mail_notice_title") : info.senderName);
        ui.text("m_pTextTime", "mail_notice_time", FormateDateMin(info.time));
        const int portrait = int(GetMainPlayer()->getValue(kAttrPortrait));
        if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(portrait))
            ui.image("m_pImg", head->SmallIcon);
    }
};

// What an office or a dominion brings.
class CMailDomainAdditionCellItem final : public IBaseUIComponent {
public:
    CMailDomainAdditionCellItem() : IBaseUIComponent("ui/mail_notice_cell_4_item.csb") {}
    void show(const EffectSum::Line& line, int row)
    {
        ui.show("m_pImgBg", row % 2 == 0);
        ui.plain("m_pTextName", line.name);
        ui.plain("m_pTextCount1", line.value);
    }
};

class BonusCell : public IBaseUIComponent {
public:
    BonusCell() : IBaseUIComponent("ui/mail_notice_cell_4.csb") {}

protected:
    template <class Buffs>
    void showBonuses(
        const std::string& title, const Buffs* buffs, const char* help,
        const std::vector<SPackLine>& rights = {})
    {
        ui.plain("Text_14", title);
        ui.click("m_pBtnInfoMore", [help] { callHelpUI(help); });
        EffectSum sum;
        if (buffs) sum.addAll(*buffs);
        auto lines = sum.lines();
        for (const SPackLine& right : rights)
            lines.push_back({right.name});
        m_bonuses.fill<CMailDomainAdditionCellItem>(lines);
        growWith(*this, m_bonuses);
    }

private:
    List m_bonuses{ui, "m_pListViewAll"};
};

class CMailDomainAdditionCellUI final : public BonusCell {
public:
    void show(int dominion, int level, bool isFirst)
    {
        ui.show("m_pBtnInfoMore", isFirst);
        const bool isKings = dominion == BannerInfoConfig::singleton().King.id;
        const auto* row = CDominionConfig::singleton().getConfig(dominion);
        const auto* gains = CDominionConfig::singleton().getProfitInfo(dominion)
            ? CDominionBuildingConfig::singleton().getBuildingLvlUpConfig(dominion, dominion, level)
            : nullptr;
        showBonuses(
            isKings ? tr("king_add_details_title") : tr("mail_dominion_bonus", row ? tr(row->TID) : ""),
            gains ? &gains->Wealth : nullptr,
            isKings ? "king_detail_buff_text" : "dominion_detail_buff_text");
    }
};

class CMailPositionBuffCellUI final : public BonusCell {
public:
    void show(int dominion, int place)
    {
        const auto* row = CDominionPlaceConfig::singleton().getPlaceInfo(dominion, place);
        showBonuses(tr("guild_place_effect"), row ? &row->EffectID : nullptr, "guild_place_des");
    }
};

class CMailPackBuffCell final : public BonusCell {
public:
    void show(const SystemLetter& letter, const std::vector<SPackLine>& rights)
    {
        ui.hide("m_pBtnInfoMore");
        const auto& effects = letter.packEffects;
        showBonuses(
            effects.empty() ? tr("mail_pack_buffs") : tr("package_info_cell_buff_txt", letter.packDays),
            &effects, "", rights);
    }
};

class CMailNoticeButtonCell final : public IBaseUIComponent {
public:
    CMailNoticeButtonCell() : IBaseUIComponent("ui/mail_notice_cell_3.csb") {}
    void show(const MailPtr& mail)
    {
        ui.localise("m_pTextBtntext");
        ui.click("Button_10", [mail] { CMailManager::singleton().recvAccessory(mail); });
    }
};

} // namespace

void fillLetterPage(List& page, const MailPtr& mail)
{
    const SystemLetter letter(*mail);
    page.add<CMailNoticeTitleCell>(letter.title, mail->info);
    if (!letter.text.empty()) page.add<CMailTxtContentCell>(letter.text);
    const bool isTaken = mail->isMailFlag(kMailTaken);
    const Rewards gifts = toGifts(letter.gifts);
    if (letter.showsAmounts && !gifts.empty()) {
        std::vector<BattleReport::Resource> amounts;
        for (const RewardInfo& gift : gifts)
            amounts.push_back({gift.id, gift.count});
        page.add<CMailBattleResourceCellUI>(
            amounts, tr(isTaken ? "mail_notice_taken" : "dominion_profit_configure_title"));
    } else if (!gifts.empty()) {
        page.add<CMailNoticeGiftListCell>(
            gifts,
            tr(letter.isRansom ? "capture_button_button10"
                   : isTaken   ? "mail_notice_taken"
                               : "mail_notice_gifts"),
            isTaken);
    }
    for (const MailAccessory& gift : letter.gifts)
        if (gift.kind == kMailHero) page.add<CMailNoticeHero>(gift.id, gift.count);
    if (mail->canTakeGifts()) page.add<CMailNoticeButtonCell>(mail);
    if (letter.reward)
        page.add<CMailBattleResourceCellUI>(std::vector{*letter.reward}, tr("mail_notice_reward"));
    for (const int dominion : letter.dominions)
        page.add<CMailDomainAdditionCellUI>(dominion, letter.dominionLevel, dominion == letter.dominions[0]);
    const auto* pack = CPackageShopConfig::singleton().getInfo(letter.boughtPack);
    const auto rights = pack && !pack->smallGifts.empty()
        ? rightsOf(letter.boughtPack, pack->smallGifts[0].smallGiftId)
        : std::vector<SPackLine>();
    if (!letter.packEffects.empty() || !rights.empty()) page.add<CMailPackBuffCell>(letter, rights);
    if (letter.place) page.add<CMailPositionBuffCellUI>(letter.placeDominion, letter.place);
}
