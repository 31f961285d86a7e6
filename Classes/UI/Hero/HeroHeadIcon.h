#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A hero's head wherever heroes stand in rows: portrait, frame of his quality, level, stars and army, and how many of
// his soldiers are there. It follows the player's own hero unless it is told not to.
class HeroHeadIcon final : public IBaseUIComponent {
public:
    HeroHeadIcon() : IBaseUIComponent("ui/hero_haed_cell.csb") {}
    static Ref<HeroHeadIcon> create(int hero, int quality, int level, int grade);           // null: no layout
    static HeroHeadIcon* create(Node* parent, int hero, int quality, int level, int grade); // as wide as it
    void bindController() override;

    void initData(int hero, int quality, int level, int grade); // level 0, grade -1: not shown
    void show(int hero);                                        // the player's, as he is now
    int getHeroID() const { return m_hero; }
    void setIcon(const std::string& picture) { ui.image("m_pImgHeroIcon", picture); }
    void setHeroLv(int level);
    void setGradeLv(int grade);
    void setSoldierNum(int count); // and how full his ranks are
    void setArmyPercent(float percent);
    void showArmyBar(bool visible) { ui.show("m_PanelBar", visible); }
    void setSelected(bool selected) { ui.show("m_pPanelShadow", selected); }
    void setOutVisible(bool visible) { ui.show("m_pPanelOut", visible); }
    void setSuperHero(bool visible) { ui.show("m_pImageSuperHero", visible); }
    void setIsInOtherQueue(bool isIn);
    void setAutoUpdateHero(bool follows) { m_follows = follows; }

    void activeTeamFullEffect(std::function<void()> onEnd = {})
    {
        ui.effect("m_pNodeEffect", 1064, std::move(onEnd));
    }
    void activeNotEnoughEffect(std::function<void()> onEnd)
    {
        ui.effect("m_pNodeLack", 1226, std::move(onEnd));
    }
    void activeExpeditionEffect(std::function<void()> onEnd);
    void setClickedCallback(std::function<void(int hero)> clicked);
    void setDelayClickEnabled(bool on); // held for a while, it opens the hero's page

private:
    int m_hero = 0;
    bool m_follows = false, m_opensPage = false, m_isHeld = false;
};
