#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A gift pack that helps with a work; a tap offers it.
class CItemSpeedUpPackageCell final : public IBaseUIComponent {
public:
    CItemSpeedUpPackageCell() : IBaseUIComponent("ui/props_accelerate_2.csb") {}
    void show(int pack, const std::function<void()>& ended); // its sale
};

// Below the speed-up screen: the packs on sale that suit its kind of work, a page each. Without any it hides.
class SpeedUpPackages {
public:
    explicit SpeedUpPackages(Controls& ui);
    void initPackageTable(int kind); // SpeedUpTarget::Kind
    static std::vector<int> getSpeedUpPackage(int kind);

private:
    void updatePoints();
    Controls& m_ui;
    std::vector<int> m_packs;
};
