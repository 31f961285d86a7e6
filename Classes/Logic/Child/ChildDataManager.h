#pragma once
#include "Config/Xml/Posterity.h"
#include "Logic/Manager.h"
#include "Protocol/ChildMsg.h"

struct ClientChildInfo : ChildInfo {
    const Posterity_avatarXml::Cell* looks() const; // null: the table has none
    const Posterity_jazzXml::Cell* title() const;
    int gender() const { return looks() ? looks()->Gender : 0; }
    int maxLevel() const; // with it the child is grown up
    int expOfLevel() const;
    bool isGrowing() const { return identityStatus == 0; }
    bool isBaby() const { return isGrowing() && level <= 1; }
    std::string picture() const; // the whole figure, at the present age
    std::string icon() const;
};

struct ChildStudyResult {
    uint64_t child = 0;
    int subject = 0, experience = 0; // the place on the wheel that it came to, counted from 1
    int oldLevel = 0, newLevel = 0, oldTalent = 0, newTalent = 0;
};

// The player's children: what they learn, how they grow up, and whom they marry.
class ChildDataManager final : public Manager<ChildDataManager> {
public:
    enum Status { kGrowing = 0, kSingle = 7, kEngaged, kMarried, kParting };
    enum Tab { kBabies, kYouths, kCouples };
    Signal<uint64_t> childChanged; // 0: all of them
    Signal<uint64_t> childBorn;
    Signal<const ChildStudyResult&> studied;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    const ClientChildInfo* getChild(uint64_t id) const { return lookUp(m_state.children, id); }
    std::vector<uint64_t> getChildCatalogueTabData(Tab tab) const; // the most advanced first
    int getChildNumByMontherId(int wife) const;
    int getFreeStudyNumAllChild() const; // children who may still study for nothing today
    bool hasFreeStudy(uint64_t id) const;
    int getTalentPower(int code) const; // 100103: talent 1001 at its third level

    struct Price {
        int item = 0, count = 0;
    };
    Price studyPrice(int times) const; // 1 or 10
    bool canPayStudy(int times) const;
    void requestStudy(uint64_t id, int times) const; // the day's first one is free

private:
    void onChildren(const CMSG_WIFE_SYNC_CHILD_INFO& m);
    void onBorn(const CMSG_WIFE_CHILD_GET_NEW_RETURN& m);
    void onFreeStudy(const CMSG_WIFE_CHILD_STUDY_FREE_RETURN& m);
    void onPaidStudy(const CMSG_WIFE_CHILD_STUDY_GOLD_RETURN& m);
    void learn(const auto& m, const std::vector<uint32_t>& subjects);

    struct State {
        std::map<uint64_t, ClientChildInfo> children;
    } m_state;
};
