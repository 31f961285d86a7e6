/*
 * Places soldiers in rows behind one another and walks them to new places when the troop turns.
 * setAnimationAngle() only notes the angle; update() waits until the soldiers have arrived, or
 * long enough has passed, and then lets updatePosition() work out the places. Of several turns
 * during one walk just the last counts. changeAngle() hands a place to a soldier, who walks by an
 * action and turns in his own update().
 */
#include "Render/TroopAnimation.h"

#include "Engine/Scene/Actions.h"

#include <cmath>
#include <numbers>

static constexpr float kTurn = 2 * std::numbers::pi_v<float>;

void SoldierMode::changeAngle(float delaySec, float angle, Vec2 place, Way way)
{
    // The end of an earlier walk would otherwise report him as arrived while he is still on the
    // new one.
    stopAllActions();
    m_targetAngle = angle;
    m_hasArrived = way == Way::AtOnce;
    if (m_hasArrived) {
        setAngle(angle);
        setPosition(place);
        return;
    }
    // Brings the angle into one turn, as update() expects: -π/2 becomes 3π/2.
    m_targetAngle -= kTurn * std::floor(angle / kTurn);
    constexpr float kSpeed = 500, kLeastSec = 0.3f;
    const float seconds = std::max(getPosition().distance(place) / kSpeed, kLeastSec);
    runAction(act::sequence(
        act::delay(delaySec), act::moveTo(seconds, place), act::call([this] { m_hasArrived = true; })));
}

void SoldierMode::update(float seconds)
{
    CSoldier::update(seconds);
    constexpr float kStep = 0.1f;
    const float missing = m_targetAngle - getAngle();
    if (missing == 0) return;
    if (std::abs(missing) <= kStep) return setAngle(m_targetAngle);
    // The shorter way round: from 0.2 to 6.2 it is 6.0 upwards, more than half a turn, so he goes
    // down past 0 and comes out near 6.18.
    const bool isShorterUp = missing > 0 ? missing < kTurn / 2 : -missing >= kTurn / 2;
    const float next = getAngle() + (isShorterUp ? kStep : -kStep);
    setAngle(next > kTurn ? next - kTurn : next < 0 ? next + kTurn : next);
}

TroopAnimation::TroopAnimation()
{
    addColumn({1001});
}

void TroopAnimation::addColumn(const std::vector<int>& soldierTypes)
{
    auto& column = m_columns.emplace_back();
    for (const int type : soldierTypes) {
        auto soldier = make<SoldierMode>(type);
        soldier->setAnimationName(m_name);
        addChild(soldier);
        column.push_back(std::move(soldier));
    }
}

void TroopAnimation::setAnimationName(const std::string& name)
{
    m_name = name;
    for (const auto& column : m_columns)
        for (const auto& soldier : column)
            soldier->setAnimationName(name);
}

void TroopAnimation::setAnimationAngle(float radians)
{
    m_angle = radians;
    m_isTurned = true;
}

void TroopAnimation::updatePosition(SoldierMode::Way way)
{
    constexpr float kDepth = 60, kWidth = 50, kDelaySec = 0.1f;
    m_isTurned = false;
    m_sinceSec = 0;
    const Vec2 centre{getContentSize().w / 2, getContentSize().h / 2};
    const float cosine = std::cos(m_angle), sine = std::sin(m_angle);
    float row = 0;
    for (const auto& column : m_columns) {
        if (column.empty()) continue;
        // Centres the column across the march: three soldiers stand at 50, 0 and -50, two at 25
        // and -25.
        float y = (float(column.size()) - 1) / 2 * kWidth;
        for (const auto& soldier : column) {
            const float x = -kDepth * row;
            // Places are turned about the centre. Later rows set off later, the third 0.2 seconds
            // after the first.
            soldier->changeAngle(
                kDelaySec * row, m_angle, centre + Vec2{x * cosine - y * sine, x * sine + y * cosine}, way);
            y -= kWidth;
        }
        ++row;
    }
}

void TroopAnimation::onEnter()
{
    Widget::onEnter();
    scheduleUpdate();
}

void TroopAnimation::update(float seconds)
{
    constexpr float kLongestSec = 2; // then those who still walk are sent on
    m_sinceSec += seconds;
    if (!m_isTurned) return;
    const bool haveArrived = std::ranges::all_of(m_columns, [](const auto& column) {
        return std::ranges::all_of(column, [](const auto& soldier) { return soldier->hasArrived(); });
    });
    if (haveArrived || m_sinceSec >= kLongestSec) updatePosition(SoldierMode::Way::Walks);
}
