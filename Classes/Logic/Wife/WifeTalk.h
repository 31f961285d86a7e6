#pragma once
#include "Base/Listening.h"
#include "Config/Xml/Wife.h"
#include "Logic/Pending.h"

struct CMSG_WIFE_DATE_ANSWER_RETURN;

// A date as it is played, line after line. Runs of lines play here; the server decides where an answer leads and how
// it ends. What was lost with the connection is asked for again, so it can always go on.
class WifeTalk final : private Listening {
public:
    using Line = Wife_appointmentXml::Cell;
    enum Kind { kShe = 1, kMe, kNarrator, kChoice, kEnding };

    WifeTalk(int wife, int date);
    Signal<const Line&> said;  // one of the first three kinds
    Signal<const Line&> asked; // the player chooses
    Signal<int, bool> ended;   // ending, and whether it is a new one

    void begin(); // says the first line
    void goOn();  // while an answer is awaited nothing; when it stays away, the same question
    bool answer(int choice);
    void askAgain(); // the connection is back
    void leave();    // for good
    bool isWaiting() const { return m_isWaiting; }
    bool isUnderWay() const; // leaving now loses the date
    bool isOver() const { return m_isOver; }

private:
    void show(int line, int ending);
    void ask(int choice);
    bool isBeforeEnd() const;
    const int m_wife, m_date;
    int m_line = 0, m_choice = 0; // the one shown last, and what was answered to it
    int m_told = 0;               // the line that the server named last
    bool m_hasBegun = false, m_isWaiting = false, m_isOver = false, m_isLost = false;
    Pending m_patience;
};
