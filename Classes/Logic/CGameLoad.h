#pragma once
#include "Engine/Render/Texture.h"
#include "Logic/CGameLogic.h"

class IGameLoadListener {
public:
    virtual ~IGameLoadListener() = default;
    virtual void onComplete() = 0; // the game is loaded and shows itself in the next frame
};

enum E_LoadSetup { kLoadSetupStart = 1, kLoadSetupLogic, kLoadSetupSave, kLoadSetupTown, kLoadSetupUserInfo };

// Takes the player from the game server's yes into the game, a little each frame so that the login screen stays alive.
// The managers are made before the first message is handled: they miss none. Their list is CGameLoad_Managers.cpp.
class CGameLoad final : public Manager<CGameLoad>,
                        public ILogicRunner,
                        public VectorRegister<IGameLoadListener> {
public:
    // Answers whether the step is done; `subStep` begins with 0 and is the step's own.
    using Step = std::function<bool(int& subStep)>;
    Signal<> began; // the login screen entertains the player meanwhile
    Signal<> mainUIDue, cityDue;
    Signal<const std::vector<int>&> oldPlayerPagesDue; // rewards for a player who has come back

    void init();
    void OnGameReloaded() override {}
    void run() override;
    void onEnter() override { reset(); }
    void onExit() override;
    void reset(); // begins anew
    void registerLoad(int number, Step step, float startPercent, float endPercent);
    void onMsg(uint16_t id);                                 // each received message
    bool isThreadLoading() const { return *m_pictures > 0; } // pictures; nobody has to wait for them

    static bool makeManagers(int row); // false: that was the last
    static bool makeTables(int row);

private:
    struct LoadEvent {
        Step step;
        int subStep = 0;
        float start = 0, end = 0; // percent
    };
    struct Preload {
        std::string sheet, picture;
        bool isKept = false;
    };
    bool loadGame();
    void executeLoadData();
    void awaitUserInfo(LoadEvent& event);
    void goOnToNext() { ++m_step; }
    bool loadLogic(int& subStep);
    bool loadTown(int& subStep);
    bool loadMsgRecComplete(int& subStep);
    void loadPictures();
    bool addNextSheet(); // false: there is none
    void onComplete();
    void onUserInfo(const struct CMSG_USERINFO_RETURN& m);

    std::map<int, LoadEvent> m_events;
    int m_step = 0, m_row = 0; // of the tables, then of the managers
    bool m_isFinished = false, m_hasUserInfo = false;
    bool m_countsMessages = false;
    int m_messages = 0, m_quietFrames = 0;
    std::vector<Preload> m_preloads;
    std::shared_ptr<int> m_pictures = std::make_shared<int>(0); // under way for this login
    std::map<std::string, Ref<Texture>> m_keptPictures;
};
