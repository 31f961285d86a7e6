/*
 * Shows the time left as text and the time passed as a bar with a light at its edge: with 2.5 of
 * 10 seconds left, the bar stands at 75 percent.
 */
#include "UI/Battle/BattleBossKillCDUi.h"

#include <cmath>

void BattleBossKillCDUi::show(float leftSec, float totalSec)
{
    const float left = std::clamp(leftSec, 0.f, totalSec), passed = (totalSec - left) * 100 / totalSec;
    char text[16];
    // Rounded down, so 2.58 reads 2.5.
    std::snprintf(text, sizeof text, "%.1f", std::floor(double(left) * 10) / 10);
    ui.text("m_pTimeLab", own, text);
    ui.percent("m_pProgRoot", passed);
    // No light at an empty or a full bar.
    const bool moves = left > 0 && passed > 0;
    ui.show("m_pProgLight", moves);
    const Node* way = ui.find(Name<>("m_pProgPanel"));
    Node* light = ui.find(Name<>("m_pProgLight"));
    if (way && light) light->setPosition({light->getPosition().x, way->getContentSize().h * passed / 100});
}
