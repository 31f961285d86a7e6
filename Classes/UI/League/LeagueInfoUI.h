#pragma once
#include "Protocol/League/LeagueElements.h"
#include "UI/Foundation/IUniqueDialog.h"

// A league as everybody may see it, the player's or another: who leads and advises it, what it says, and how to join.
class LeagueInfoUI final : public UniqueDialog<LeagueInfoUI, SLeagueInfo> {
public:
    LeagueInfoUI() : UniqueDialog({.layout = "ui/alliance_information.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SLeagueInfo& league) override;

private:
    void showRequirements();
    void placePower(bool isBehindLevel);
    void showAdvisers();
    void onClickApply();
    void writeToLeader();
    void showMembers();
    void showWords(const std::string& words); // the strip is as high as they need
    void showTranslated(bool translated);
    void onClickTranslate();
    int m_kingdom = 0;                        // 0: the player's own
    std::string m_declaration, m_translation; // what the league says; empty: not translated
    bool m_isTranslated = false;
    float m_powerMoved = 0; // from its place in the layout
};

// A few words to a league that chooses whom it takes.
class LeagueApplyUI final : public UniqueDialog<LeagueApplyUI, uint64_t> {
public:
    LeagueApplyUI() : UniqueDialog({.layout = "ui/alliance_apply.csb"}) {}
    void bindController() override;
    void initData(const uint64_t& league) override;

private:
    static constexpr size_t kMaxText = 100; // bytes
    void showLeft();
};
