#pragma once
#include "Engine/Core/Signal.h"
#include "Logic/GameReloadManager.h"
#include "Logic/Stands.h"

#include <map>
#include <string>

// A box with a text and a button. Managers ask, the message box shows it, tests answer it.
struct SQuestion {
    std::string textId;
    std::vector<std::string> values = {}; // for {1}, {2}, ...
    std::string text = {};                // in place of the id's
    Stands stands = Stands::IsRead;       // who hears the answer says what it stands on
    std::string buttonTextId = "ui_msg_quit_btn";
    bool blocks = false;   // it waits for its answer, and the game for it
    bool isNews = false;   // nobody waits for it: it comes when he has closed what he looks at
    bool isNotice = false; // takes the place of the last notice; others wait for their answers
    bool hasCloseButton = true;
    bool outsideTapCloses = true;
    std::function<void(int event)> answered = {}; // kConfirmed: the button; any other: closed
};

class Questions final : public Single<Questions>, public IGameReloaded {
public:
    static constexpr int kConfirmed = 1;
    using Id = unsigned;
    Signal<Id> asked, closed; // closed: answered or withdrawn

    Questions();
    void OnGameReloaded() override { withdrawAll(); }
    Id ask(SQuestion question);
    void answer(Id id, int event = kConfirmed); // a question that is closed already hears nothing
    void withdraw(Id id);                       // without an answer
    void withdrawAll();
    const SQuestion* find(Id id) const;
    const std::map<Id, SQuestion>& getOpen() const { return m_open; } // the topmost last
    bool isBlocking() const;                                          // one of them blocks

private:
    std::map<Id, SQuestion> m_open;
    Id m_last = 0;
};

inline Questions::Id askPlayer(SQuestion question)
{
    return Questions::singleton().ask(std::move(question));
}
