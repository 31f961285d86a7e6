#pragma once
#include "Config/Text.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Login/LoginWay.h"

// The face of the way into the game, from the start until the game is loaded: progress, what is going on, the choice of
// an account, versions. It starts the login as soon as the account service is ready; from then on it follows the signals
// of CGameLogic. In test editions the account is typed in.
class LoginUI final : public UniqueDialog<LoginUI> {
public:
    LoginUI()
        : UniqueDialog(
              {.layout = "ui/loading.csb",
               .level = 33,
               .directClose = true,
               .autoClosable = false,
               .topMargin = 0,
               .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initControls() override;
    void initData(const NoData&) override;
    void update(float seconds) override;

    // Progress
    void onSetLoadPercent(float percent);
    void processToPercent(float target, float seconds); // from where the bar is
    void setPercentTid(const std::string& textId) { m_percentTid = textId; }
    void setTip(const std::string& textId, const std::vector<std::string>& values = {}); // empty: no tip
    void autoplayTip() { randTip(); }
    void showDownloadError(int kind); // 4: at once; 2, 3: if it lasts; others end the notice

    // The account
    void initPanel(); // the account service has started
    void chooseLanguageFinish();
    void changeChooseLoginPanel(bool choose);
    void autoConnect();
    static void s_android_AutoLogin(int result); // the player has answered the app's request for permissions

private:
    void listenToLogin();
    void listenToFiles();
    void bindManualLogin();
    void showBackground();
    void setTipByContext(const std::string& text);
    void randTip();
    void connectByHand();
    void onAutoLoginClicked();
    void onEnterButtonClicked();
    void onBtnLastLogin();

    LoginWay m_lastWay{ui};
    std::string m_percentTid = "login_percent_loading";
    TextInfo m_tipStyle;
    int m_tips = 0;            // that take turns
    float m_tipWidth = 0;      // they wrap there
    float m_setPercent = 0;    // by others
    float m_shownPercent = -1; // by the texts and marks around the bar
};

// Whether the first start has offered its choice of a language.
bool IsChooseLanguageFlag();
void SetChooseLanguageFlag();
