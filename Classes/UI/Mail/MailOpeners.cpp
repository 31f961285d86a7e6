#include "Protocol/Social/ChatMsg.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Mail/CMailAllUI.h" // it has no other file: included here, the screen is known by its name
#include "UI/Mail/CMailBattleDetailUI.h"
#include "UI/Mail/CMailFavoriteUI.h" // the same
#include "UI/Mail/CMailOtherUI.h"
#include "UI/Mail/MailSections.h"

static const Opener s_mails([](ScreenOpeners& open) {
    auto& mails = CMailManager::singleton();
    const auto view = [](const MailPtr& mail) {
        if (mail->getBattleReport())
            showUniqueDialog<CMailBattleDetailUI>({mail});
        else
            showUniqueDialog<CMailOtherUI>(mail);
    };
    open.listen(mails.mailViewed, whileThere(view));
    open.listen(mails.giftsCame, [&mails](const MailPtr& mail) {
        const auto& gifts = mail->info.accessory;
        const Rewards things = toGifts(std::vector(gifts.begin(), gifts.end()));
        if (things.empty()) return;
        // Those of another letter, which would seem to have brought these.
        const bool takesNext = mails.isTaking();
        takesNext ? RewardEffect::singleton().showReward(things) : tellReward(things);
    });
});
