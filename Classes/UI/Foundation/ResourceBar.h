#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/Controls.h"

// The player's gold and resources at the top of a screen, for every layout that has their controls. It follows the
// player; a tap on a resource leads to where one buys it.
class ResourceBar final : public IUserListener, Listening {
public:
    static bool isIn(const Controls& ui);
    explicit ResourceBar(Controls& ui);
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override { UpdateResource(attribute); }
    void UpdateResource(int attribute); // kAttrAll: all of them
    void fly(const Node* source, int attribute, Node& screen);

private:
    void UpdateSaveResource();
    Controls& m_ui;
    std::map<int, float> m_iconScales; // by attribute, as the layout has them
};
