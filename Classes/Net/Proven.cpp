#include "Net/Proven.h"

#include "Net/Taps.h"

#include <utility>

void whenProven(std::function<bool()> proof, std::function<void()> tell, std::function<void()> unproven)
{
    Proofs::singleton().await({std::move(proof), std::move(tell), std::move(unproven)});
}

void Proofs::await(Awaited success)
{
    const auto place = m_all.insert(m_all.end(), std::move(success));
    place->end = DelayCaller::create([this, place] {
        if (Taps::singleton().isLineAway()) return place->end->await(); // it hasn't been asked for yet
        const auto tellNone = std::move(place->unproven);
        m_all.erase(place);
        if (tellNone) tellNone();
    });
    place->end->await();
}

void Proofs::ask()
{
    std::list<Awaited> proven; // what they tell may begin another one
    for (auto next = m_all.begin(); next != m_all.end();) {
        const auto one = next++;
        if (one->proof()) proven.splice(proven.end(), m_all, one);
    }
    for (const Awaited& success : proven)
        success.tell();
}

void Proofs::keep(size_t count)
{
    while (m_all.size() > count)
        m_all.pop_back();
}

void Proofs::lineBroke()
{
    for (const Awaited& lost : std::exchange(m_all, {}))
        if (lost.unproven) lost.unproven();
}
