#pragma once
#include "UI/Foundation/Controls.h"

// What the lord's page shows while he is held in another's prison, or on his way home from it.
class RolePrisonPanel {
public:
    explicit RolePrisonPanel(Controls& ui);
    RolePrisonPanel(const RolePrisonPanel&) = delete;
    void update();

private:
    void bind();
    void updateLordRansom();
    void updateTime();
    void onPayRansom() const;
    void onShowAddRes() const;
    void onReturnImmediately() const;
    void onGetOutByKey() const;
    Controls& m_ui;
};
