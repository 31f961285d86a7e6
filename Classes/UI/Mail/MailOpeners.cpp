#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Mail/CMailAllUI.h"
#include "UI/Mail/CMailBattleDetailUI.h"
#include "UI/Mail/CMailFavoriteUI.h"
#include "UI/Mail/CMailOtherUI.h"
#include "UI/Mail/MailSections.h"

static const Opener s_mails([](ScreenOpeners& open) {
    auto& mails = CMailManager::singleton();
    open.listen(mails.mailViewed, [](const MailPtr& mail) {
        if (mail->getBattleReport())
            showUniqueDialog<CMailBattleDetailUI>({mail});
        else
            showUniqueDialog<CMailOtherUI>(mail);
    });
    open.listen(mails.giftsCame, [](const MailPtr& mail) {
        const auto& gifts = mail->info.accessory;
        RewardEffect::singleton().showNewReward(toGifts(std::vector(gifts.begin(), gifts.end())));
    });
});
