#pragma once
#include "Render/CSoldier.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The ruins in which the secret boss stands: he stamps at the soldiers around him, and things fly at him. All of it is
// only to be seen; the server decides what a hit does.
class SecretBossScene {
public:
    explicit SecretBossScene(Controls& ui) : m_ui(ui) {}
    void begin();                                                         // once, when the screen is there
    void showBoss(const std::string& layout, std::function<void()> came); // the one before him dies first
    void removeBoss();                                                    // he flees
    bool hasBoss() const { return m_boss != nullptr; }
    enum class Shot { Stone, Fire };
    void load(Shot shot); // it lies ready
    void throwAt(Shot shot, std::function<void()> hit);

private:
    void play(const char* action, std::function<void()> done = {}); // then he stands again
    void letTimePass();                                             // a second
    void fight(CSoldier& soldier);
    void fall(CSoldier& soldier);
    void shoot(CSoldier& archer);
    void enter(const std::string& layout, const std::function<void()>& came);
    Controls& m_ui;
    Ref<IBaseUIComponent> m_boss;
    Ref<Node> m_loaded; // to be thrown next
    std::vector<Ref<CSoldier>> m_soldiers;
    bool m_isBusy = false;
    int m_untilBlow = 1, m_untilStamp = 10; // seconds
};
