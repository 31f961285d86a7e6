#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

struct TipInfoEx { // something the player got
    std::string icon;
    FilledText count;
};

// A few pictures with their counts, which float for a moment.
class CTipUI final : public IBaseUIComponent {
public:
    static constexpr int kMost = 3;
    static Ref<CTipUI> create(const std::vector<TipInfoEx>& gains); // the first three; null without any
    void showInfo(const std::vector<TipInfoEx>& gains);
};

// Up to five of them stand on the screen, the newest lowest.
class CTipUIManager final : public Single<CTipUIManager> {
public:
    void showTip(const std::vector<TipInfoEx>& gains);

private:
    void place();
    std::vector<Ref<CTipUI>> m_tips; // the oldest first
};
