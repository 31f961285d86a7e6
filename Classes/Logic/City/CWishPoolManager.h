#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/City/WishPoolMsg.h"

// The wishing pool: free wishes, and how often the player has wished for each resource today.
class CWishPoolManager final : public Manager<CWishPoolManager> {
public:
    Signal<> changed;
    // resource, how much, so many times; the numbers are up to date already
    Signal<int, int64_t, int> wishGranted;
    static constexpr int kResources[] = {4, 3, 5, 6, 22}; // in the order of the screen

    void init();
    void OnGameReloaded() override { m_state = {}; }
    // 0: one, free while there are such, else for gold
    void sendMsgToServerWish(int resource, int freeCount = 0);
    bool isAsked() const { return m_state.asked.isRunning(); } // for a wish: then the numbers are old

    struct Count {
        int wishes = 0, paid = 0;
    };
    Count getCount(int resource) const; // today
    const MSG_WISHINGPOOL_INFO* getPlayerWishPoolInfo() const { return &m_state.info; }
    int64_t getAmount(int resource, int wishes = 1) const; // that the next ones bring
    int getGoldCost(int resource) const;                   // of the next paid one
    bool canWish(int resource) const;                      // free, or there is a price
    bool isHaveFreeTimesWish() const { return getFreeTimesWish() > 0; }
    int getFreeTimesWish() const { return m_state.info.freeWishes; }

    // Until the player has confirmed it once, a wish for gold is asked for.
    bool isFirstTimesUseGoldWish(int resource) const { return !m_state.confirmed.contains(resource); }
    void setFirstTimesUseGoldWish(int resource, bool first);

private:
    void onRevServerWishPoolInfo(const CMSG_WISHINGPOOL_INFO& m);
    void onRevServerWishPoolBack(const CMSG_WISHING_RETURN& m);
    void onRecvServerWishPoolFreeMultBack(const CMSG_FREE_WISHES_RETURN& m);
    struct State {
        MSG_WISHINGPOOL_INFO info{};
        int lastResource = 0;
        int64_t expected = 0; // of the last wish
        Pending asked;
        std::set<int> confirmed;
    } m_state;
};
