#pragma once
#include "Logic/CUserManager.h"
#include "Logic/Map/MapObjects.h"
#include "UI/Foundation/IUniqueDialog.h"

struct SpyUIInfo {
    enum Style { Castle, Alien, Place };
    int64_t target = 0;
    std::string image, name;
    int x = 0, y = 0;
    int64_t cost = 0; // in food
    int64_t seconds = 0;
    Style style = Place;
};

// Whom a scout would look at, for how much food, and how long he takes.
class CSpyUI final : public UniqueDialog<CSpyUI, SpyUIInfo>, public IUserListener {
public:
    CSpyUI();
    void bindController() override;
    void initData(const SpyUIInfo& info) override { setInfo(info); }
    void setInfo(const SpyUIInfo& info);
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { showCost(); }

private:
    bool hasFood() const;
    void showCost();
    void spy();
};

// The screen for an object of the map. The player is asked first if that ends his own protection.
void callSpyUI(const MapObject& object, int64_t cost, const std::string& image, const std::string& name);
void callCastleSpyUI(const MapObject& object, int castleLevel, int head, const std::string& name);
void callAlienCastleSpyUI(
    const MapObject& object, int level, const std::string& image, const std::string& name);
