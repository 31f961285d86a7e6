#pragma once
#include <functional>

class FilledText;
class IUniqueDialog;

// Windows that open without a tap, in the order in which they come when one event brings several. Each waits until the
// last one is closed. None comes while a scene changes, in a tutorial, over a question or what the player has just got,
// while he writes, or as long as somebody is `Undisturbed`. What games, the city, the lord, heroes and children have to
// tell waits until he has closed what he looks at, as a window would come under his finger there. A tap beside such a
// window doesn't close it.
enum class News {
    Game,
    Purchase,
    Answer, // see tellAnswer
    Gains,  // more than can be read as it flies past
    Hero,
    LevelReward,
    CastleRebuilt,
    LordLevel,
    VipLevel,
    Barracks,
    Soldiers,
    Child,
    Message,
    Invitation // has time until he rests in his city
};

// The function opens the window and returns it, or null if there is nothing to tell any more.
void tellNews(News kind, std::function<IUniqueDialog*()> open);
// What he has just asked for himself: its window opens for who still waits, at once or when the last one is closed. Past
// who looks at something else by now the text floats, as a window would come too late to be understood.
void tellAnswer(std::function<IUniqueDialog*()> open, const FilledText& text);
void newsAfter(const IUniqueDialog& screen); // which came in another way: they wait until it is closed
bool isNewsWaiting();                        // an invitation lets all else go first
bool isNewsWelcome();                        // false: it would wait, whatever it is

// A member of what needs all of the player's attention: a fight, a small game.
class Undisturbed {
public:
    Undisturbed();
    ~Undisturbed();
    Undisturbed(const Undisturbed&) = delete;
};
