#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/League/LeagueMemberList.h"

// An officer chooses whom he gives a post: of a dominion, and there.
class CDominionLeagueMemberUI final : public UniqueDialog<CDominionLeagueMemberUI, std::pair<int, int>> {
public:
    CDominionLeagueMemberUI();
    void bindController() override;
    void initData(const std::pair<int, int>& post) override;

private:
    void choose(const SLeagueMemberInfo& member);
    LeagueMemberBaseUI m_list;
};
