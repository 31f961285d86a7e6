#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Texts/FilledText.h"

struct tSocialMenuInfo {
    FilledText name;
    std::function<void()> click;
};

// A few buttons, with or without a title, in a layout made for so many. A tap beside them closes it.
class CUISocialMenu final : public IBaseUIComponent {
public:
    static Ref<CUISocialMenu> create(std::vector<tSocialMenuInfo> buttons, FilledText title = {});
    void bindController() override;

private:
    std::vector<tSocialMenuInfo> m_buttons;
    FilledText m_title;
};
