#pragma once
#include "Base/Format.h"
#include "UI/Foundation/IBaseUIComponent.h"

// One thing that is needed to improve something: a resource, a building, another research, an item. What is met has a
// green mark; what is not has a red one and a button that leads to where one gets it.
struct SNeed {
    std::string picture, name;
    int64_t needed = 0, has = 0;
    std::function<void()> go = {}; // none: no button
    bool canBuy = false;           // on the way: it keeps nobody from going on
    int64_t leftSec = 0;           // it comes by itself after this time, which then stands for the numbers
    bool isFree = false;           // or at once, for nothing: its button
    bool isInPrice = false;        // who pays for all at once gets it, too
    std::string (*write)(int64_t number) = getFormatCount;
    bool isMet() const { return has >= needed; }
};
SNeed needOfResource(int resource, int64_t amount);

// Its row in a list.
class NeedRow : public IBaseUIComponent {
public:
    struct Names { // of the controls in its layout
        Name<ImageView> picture;
        Name<Widget> button;
        Name<TextHolder> need, have;
    };
    NeedRow(const char* layout, const Names& names) : IBaseUIComponent(layout), m_names(names) {}
    void show(const SNeed& need);

private:
    void fitName();
    const Names m_names;
    float m_nameWidth = 0;                  // in the layout
    std::pair<std::string, float> m_fitted; // the name, and where the number begins
};
