#include "UI/Foundation/Events/DrawRun.h"

#include "Engine/Scene/Actions.h"

#include <cmath>

static constexpr int kTag = 7301;

void DrawRun::start(std::function<void()> gaveUp)
{
    if (std::exchange(m_running, true)) return;
    m_answer = Pending([this, gaveUp] { // it may be lost; what was won is in the bag all the same
        stopNow();
        m_show(m_place = 0); // nothing looks as if it had won
        if (gaveUp) gaveUp();
    });
    m_answer.begin();
    constexpr float kRoundSec = 0.9f;
    auto round = act::custom(kRoundSec, [this, last = 0.f](Node&, float share) mutable {
        m_place += (share - last + (share < last)) * float(m_places);
        last = share;
        m_show(m_place);
    });
    m_owner.runAction(act::repeatForever(round))->setTag(kTag);
}

void DrawRun::stopNow()
{
    m_answer.end();
    m_owner.stopActionByTag(kTag);
    m_running = false;
}

void DrawRun::stopAt(std::vector<int> places, std::function<void(int)> won, std::function<void()> done)
{
    stopNow();
    m_running = true;
    next(std::move(places), std::move(won), std::move(done));
}

void DrawRun::next(std::vector<int> places, std::function<void(int)> won, std::function<void()> done)
{
    if (places.empty()) {
        m_running = false;
        return done();
    }
    const int place = places.front();
    places.erase(places.begin());
    const float rounds = places.empty() ? 2 : 1; // the last one is the slowest
    const float from = m_place, to = std::ceil(from / m_places + rounds) * m_places + place;
    const float seconds = places.empty() ? 2.4f : 1.1f;
    auto run = act::custom(
        seconds, [this, from, to](Node&, float share) { m_show(m_place = from + (to - from) * share); });
    constexpr float kSeenSec = 0.5f; // what won, before anything covers it
    auto then = act::call([this, places, won, done] { next(places, won, done); });
    m_owner
        .runAction(act::sequence(
            act::easeOut(run, 2.5f), act::call([place, won] { won(place); }), act::delay(kSeenSec), then))
        ->setTag(kTag);
}
