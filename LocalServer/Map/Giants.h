#pragma once
#include "LocalServer/Map/Travels.h"

class Marches;

// Who is too strong for one fight, and hurts nobody: the boss of the kingdom, the guardians that the league has summoned and
// the guards of the holy place. Each blow leaves less of their life, and brings something.
class Giants final {
public:
    explicit Giants(Marches& marches, LocalServer& server);

    void hurtGuardian(const March& march);
    void hurtBoss(const March& march);
    void hurtHolyGuard(const March& march);

private:
    void restHolyGuards();

    Marches& m_marches;
    LocalServer& m_server;
    Travels& m_own;
};
