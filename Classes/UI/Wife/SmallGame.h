#pragma once
#include "Logic/Pending.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Notices/News.h"

class CMessageBoxConfirm;

// The frame of the family's small games, each a panel of the main view: get ready, play against the clock, the server
// gives the reward. The player may leave at any moment; then nothing is sent, and the game he paid for is over.
// A game says what happens while it runs, and what its score is worth asking for.
class SmallGame : public IBaseUIComponent {
public:
    explicit SmallGame(const char* layout, int game, const char* leaveText = "family_game_leave")
        : IBaseUIComponent(layout),
          m_leaveText(leaveText),
          m_game(game)
    {
    }
    void bindController() override;
    void start(int wife);
    void leave(); // asks first, unless it is over
    bool take(
        const SGameReward& reward); // the last one that is due ends the game; false: it is of another one
    void closeGame();
    Signal<> closed;
    const SGameReward& getReward() const { return m_reward; } // all that it has brought
    bool isAnswered() const { return m_answers; }             // false: it was left, or the server is silent
    virtual std::string getRewardTitle() const { return tr("wife_get_reward"); }

protected:
    virtual void getReady() {}        // the rules show: put things in their places
    virtual void begin() = 0;         // the clock starts
    virtual void end() = 0;           // it has run out: tidy up
    virtual void send(int score) = 0; // for the reward
    virtual bool hasClock() const { return true; }
    virtual bool isClockStopped() const { return false; }
    virtual void showTime(int seconds);
    virtual int countAnswers() const { return 1; }         // that the server owes
    virtual bool isEndedByServer() const { return false; } // with its reward
    virtual float getFarewellSec() const { return 0; }     // to look at how it ended
    virtual int paidFor() const { return m_wife; }         // as the manager counts it
    void playSound();
    virtual int64_t getSoundRestMs() const { return 0; }             // between two
    virtual size_t chooseSound(size_t /*count*/) const { return 0; } // of those in its row
    void addScore(int points);
    void addScore(int points, Vec2 place); // and shows them there
    static void addHearts(Node& air, Vec2 place);
    void finish();    // before the time is up
    void stopClock(); // the server ends the game by itself
    bool isPlaying() const { return m_state == Playing; }
    int wife() const { return m_wife; }
    int score() const { return m_score; }
    int game() const { return m_game; } // its row

private:
    enum State { Closed, Ready, Playing, Sent } m_state = Closed;
    void showTip(const std::string& textId);
    void run();
    void endWithReward();
    void endUnanswered();
    void withdrawQuestion();
    const char* const m_leaveText;
    const int m_game;
    int m_wife = 0, m_score = 0;
    float m_left = 0;
    int m_answers = 0;
    Pending m_reply{[this] { endUnanswered(); }};
    int64_t m_soundMs = 0; // when the last one was heard
    SGameReward m_reward;
    std::optional<Undisturbed> m_undisturbed; // while it is open
    CMessageBoxConfirm* m_question = nullptr; // whether he leaves, while it is open
};

// Hearts, and how much more she likes him: in a host of such games. With her name where several are asked along.
void showImpressionAdd(Controls& ui, int points, const std::string& name = {});
// For what a window tells with it: at once, or when hearts that are rising have been seen.
void showAfterHearts(std::function<void()> show);
// The window with what it has given, after the hearts.
void showGameGifts(const SmallGame& game);
// For the buttons of a host: when the player has seen what the game has brought. Until then he may still be tapping.
void callAfterReward(Node& host, const SmallGame& game, std::function<void()> function);
