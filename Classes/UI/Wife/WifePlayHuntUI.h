#pragma once
#include "UI/Wife/SmallGame.h"

enum EAnimalType { kHare, kPiglet, kDeer, kHedgehog, kDuck, kWolf };

// Somebody who runs over the meadow. A ball of wool on the nose catches him at once, elsewhere the second one does.
class WifeHuntAniamlCell final : public IBaseUIComponent {
public:
    enum class Hit { None, Brushed, Caught, Nose };
    WifeHuntAniamlCell() : IBaseUIComponent("ui/wife_hunt_animal.csb") {}
    void show(EAnimalType type);
    void run(float way); // so far, and away; backwards below 0
    Hit hit(Vec2 world); // and shows it
    EAnimalType getAnimalType() const { return m_type; }
    int getScore(Hit hit) const; // for this kind of hit alone

private:
    void runOn();
    bool covers(const char* box, Vec2 world);
    void playDieAction();
    EAnimalType m_type = kHare;
    float m_targetX = 0;
    int m_score = 0, m_hp = 2;
};

// What an arrow has brought, as it rises from the ground.
class WifeHuntScoreCell final : public IBaseUIComponent {
public:
    WifeHuntScoreCell() : IBaseUIComponent("ui/wife_hunt_hit_show_score.csb") {}
    void show(const char* textId, int points, bool isSpecial);
};
class WifeHuntAddArrowCell final : public IBaseUIComponent {
public:
    WifeHuntAddArrowCell() : IBaseUIComponent("ui/wife_hunt_show_add_arrow.csb") {}
    void show(int arrows, bool isWolfArrow);
};

// The soft hunt: a tap sends an arrow with a ball of wool to that place. Ducks bring more arrows, the wolf now and then
// one to keep. It ends with the time or the last arrow.
class WifePlayHuntUI final : public SmallGame {
public:
    WifePlayHuntUI() : SmallGame("ui/wife_hunt_ground.csb", 6, "wife_hunt_exit_tips") {}
    void bindController() override;
    std::string getRewardTitle() const override;

private:
    void getReady() override;
    void begin() override;
    void end() override;
    float getFarewellSec() const override { return 1.5f; } // to see what the last arrow has hit
    void send(int score) override;
    void showTime(int seconds) override;
    int paidFor() const override { return WifeDataManager::kHunt; }
    void initPrey(float intervalSec); // from now on one comes after each interval
    void spawn();
    void showRushHourTip(bool isRush);
    void shoot(Vec2 world);
    void isHitTarget(Vec2 world);
    void showAddArrow(Vec2 place);
    void showAddWolfArrow(Vec2 place);
    void flyToBag(Vec2 place);
    void rise(IBaseUIComponent& cell, Vec2 place, float delaySec);

    std::vector<Ref<WifeHuntAniamlCell>> m_animals;
    int m_seed = 0; // of who comes next
    int m_arrows = 0, m_flying = 0, m_plainHits = 0, m_favour = 0;
    int m_wolfArrows = 0, m_wolfChance = 0;
};
