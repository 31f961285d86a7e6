#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/Pending.h"

#include <functional>
#include <vector>

// A draw whose outcome the server decides: something runs through the places until the answer comes, slows down and
// stops at each place that won. `show` draws a moment: the place, with its fraction, counted on from round to round.
class DrawRun {
public:
    DrawRun(Node& owner, int places, std::function<void(float place)> show)
        : m_owner(owner),
          m_places(places),
          m_show(std::move(show))
    {
    }
    void start(std::function<void()> gaveUp = {}); // called when no answer has come after some seconds
    void stopAt(std::vector<int> places, std::function<void(int place)> won, std::function<void()> done);
    void stopNow(); // the answer failed, or the player is in a hurry
    bool isRunning() const { return m_running; }

private:
    void next(std::vector<int> places, std::function<void(int)> won, std::function<void()> done);
    Node& m_owner; // ends the run when it leaves
    int m_places;
    std::function<void(float)> m_show;
    float m_place = 0;
    bool m_running = false;
    Pending m_answer;
};
