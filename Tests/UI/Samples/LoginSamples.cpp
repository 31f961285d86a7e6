/*
 * Opens the login, account and settings screens. Those that need nothing come from the screen
 * template; the others have a function that first prepares the configuration, the agreement text
 * or a server message. What these functions put into the singletons stays there after the dialog
 * is open.
 */
#include "Config/Global.h"
#include "Logic/CGameLogic.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Login/AccountOther.h"
#include "UI/Login/LoginChooseLanguage.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Login/LoginUI.h"
#include "UI/Login/LogoUI.h"
#include "UI/Login/MergeServerUI.h"
#include "UI/Login/OldPlayerReturnUI.h"
#include "UI/Setting/CAccountUI.h"
#include "UI/Setting/CLanguageUI.h"
#include "UI/Setting/CSetingUI.h"
#include "UI/Setting/ExchangeUI.h"
#include "UI/Setting/GameSettingUI.h"
#include "UI/Setting/NotifySettingUI.h"

// Makes the whole table entry for a dialog that opens without arguments.
template <class Screen>
static Sample screen(const char* name)
{
    return {name, [] { return showUniqueDialog<Screen>(); }};
}

static Node* chooseAccount()
{
    auto* login = showUniqueDialog<LoginUI>();
    // The choice is a state of the open login dialog, so it can only be switched after the dialog
    // is there.
    login->changeChooseLoginPanel(true);
    return login;
}

static Node* welcomeBack()
{
    auto& rewards = CGlobalConfig::singleton().PlayerReturnreward.Reward;
    // Added only when the configuration has no reward, so opening the sample again does not pile
    // up more.
    if (rewards.empty()) rewards.push_back({10001, 5});
    return showUniqueDialog<OldPlayerReturnUI>({0});
}

static Node* terms()
{
    CGameLogic::singleton().retAgreementUrl(
        {"1", "https://example.org/terms", "Terms of service", "2", "https://example.org/privacy",
         "Privacy"});
    std::string text = "Be kind to the soup.";
    // Forty rounds of a 60 character sentence after the first 20 give a text of 2420 characters.
    for (int i = 0; i < 40; ++i)
        text += " Geese have the right of way in all corridors of the castle.";
    return showUniqueDialog<LoginServiceUI1>({"Terms", text, "I will"});
}

static Node* mergeNotice()
{
    CMergeServerManager::singleton().markTipped(); // else it would come by itself, too
    const int64_t now = SSTimer::getServerTime();
    auto& messages = MessageSubject::singleton();
    CIStream& frame = messages.getIStream();
    // The merge begins now and lasts 93600 seconds, which is 26 hours. The player's own server is
    // in the list, so the merge concerns him.
    CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG schedule{
        .merges = {
            {1,
             {.beginTime = now, .endTime = now + 93600, .serverIds = {GetMainPlayer()->getServerId(), 2}}}}};
    // The schedule is packed into the subject's own stream, and the message is then made from the
    // bytes written so far. The length is cast to 16 bits, so the frame must stay below 65536
    // bytes. If Create fails nothing is delivered, but the dialog opens all the same.
    packData(schedule, frame);
    CMsg message;
    if (message.Create(reinterpret_cast<const char*>(frame.buffer()), uint16_t(frame.position())))
        messages.onMessage(message);
    return showUniqueDialog<MergeServerUI>();
}

static const Samples s_login({
    screen<LogoUI>("logo"),
    screen<LoginUI>("login"),
    {"login choice", chooseAccount},
    screen<LoginChooseLanguage>("first language"),
    screen<AccountOther>("other accounts"),
    {"terms", terms},
    {"returning player", welcomeBack},
    {"merge notice", mergeNotice},
    screen<CSetingUI>("settings"),
    screen<CAccountUI>("account"),
    screen<CLanguageUI>("languages"),
    screen<GameSettingUI>("sound settings"),
    screen<NotifySettingUI>("notifications"),
    screen<ExchangeUI>("gift code"),
});
