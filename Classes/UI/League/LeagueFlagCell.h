#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// One part of a flag: the emblem or the cloth.
class LeagueFlagIcon final : public IBaseUIComponent {
public:
    enum Kind { Emblem = 1, Cloth };
    explicit LeagueFlagIcon(int kind = Emblem);
    void setInfo(int value); // its id in the flag table; one that is not there shows the first

private:
    const int m_kind;
};

// A league's flag wherever it is shown. Its number is 16 times that of the cloth, plus that of the emblem.
class LeagueFlagCell final : public IBaseUIComponent {
public:
    enum class Light { Off, On };
    LeagueFlagCell() : IBaseUIComponent("ui/alliance_flag_cell_1.csb") {}
    // In the middle of the host, as large as it, in place of what was there. Null: there is no flag, or no host.
    static LeagueFlagCell* create(int flag, Node* host, Light light = Light::Off);
    void setInfo(int flag);

private:
    void showPart(const char* node, int kind, int value);
};
