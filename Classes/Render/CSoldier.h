#pragma once
#include "Config/Xml/Soldier.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Action.h"

// A figure of one kind of troop: plays the frame animations that the table of soldier actions has for it, in the
// direction nearest to its angle. Whatever changes takes effect in the next frame.
class CSoldier : public Node {
public:
    explicit CSoldier(int soldierType);
    ~CSoldier() override;
    const char* kind() const override { return "soldier"; }

    void setId(int soldierType);
    int getId() const { return m_soldierType; }
    // How often: 0 as the table says, negative without end. The callback comes after the last pass; also when the table
    // has no such animation. The same name again goes on playing, or starts anew what has ended.
    void setAnimationName(const std::string& name, int repeat = 0, std::function<void()> atEnd = {});
    using EndCallbackWithParams = std::function<void(void* parameter)>;
    void setAnimationNameWithParams(
        const std::string& name, int repeat, EndCallbackWithParams atEnd, void* parameter);
    void setRepeat(int repeat);
    // the frame number that it begins with; of listed frames, the place in the list
    void setStartPlayIdx(int index);
    // For each frame of the animation, from the next change on.
    void setRandomStartEnable(bool random);
    void setAdjustDelayPerUnit(float seconds) { m_adjustSec = seconds; }
    float getAdjustDelayPerUnit() const { return m_adjustSec; }

    void setAngle(float radians); // 0 looks right, pi / 2 up
    float getAngle() const { return m_angle; }
    int getDirection() const; // counted from up, clockwise

    void pauseAction();  // it stands still
    void resumeAction(); // the pass begins anew
    bool isPauseAction() const { return m_paused; }
    void stopAction();
    void reset(); // forgets the callbacks and begins anew
    void updateSoldier() { m_dirty = true; }
    Sprite* getSprite() const { return m_sprite; }                 // null: it has not drawn anything yet
    const std::vector<int>& getFrames() const { return m_frames; } // their numbers, in the order of playing

    void onEnter() override;
    void update(float seconds) override;

    // For developers: every animation of a kind of soldier in all directions; 0: the kinds one after the other.
    static void testAllSoldier(Node* parent, int soldierType);

private:
    using Row = SoldierActXml::Cell;
    void change(int& value, int to);
    void rebuild();
    void end();
    std::vector<int> listFrames(const Row& row);
    std::vector<Frame> findPictures(const Row& row, const std::string& pattern) const;
    void playAction(std::vector<Frame> pictures);
    bool passEnded(); // true: another one follows

    int m_soldierType, m_direction = 0, m_directions = 8;
    std::string m_name;
    float m_angle = 0, m_delaySec = 0, m_elapsed = 0, m_adjustSec = 0;
    int m_repeat = 0, m_left = 0, m_start = 0; // left: passes to come, -1 without end
    bool m_isListed = false, m_randomStart = false, m_dirty = true, m_playing = false, m_paused = false;
    std::function<void()> m_atEnd;
    EndCallbackWithParams m_atEndWithParams;
    void* m_parameter = nullptr;
    Sprite* m_sprite = nullptr; // a child
    Ref<Action> m_pass;
    std::vector<int> m_frames;
};
