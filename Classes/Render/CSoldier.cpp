/*
 * Plays a soldier's table animations on a child sprite. Setters store values and mark the soldier
 * dirty; the next update rebuilds: it looks up the row, picks the direction, orders the frame
 * numbers, finds their pictures and runs them as one Pass. After each run through the pictures the
 * Pass asks passEnded whether to go on, which counts m_left down and at last lets end() call the
 * callbacks. Those may change or release the soldier, hence the order of steps in end() and
 * rebuild().
 */
#include "Render/CSoldier.h"

#include "Base/Format.h"
#include "Engine/Core/Log.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

static constexpr int kPassTag = 151325;
// Bounds the list of frame numbers, whatever end index a table row gives.
static constexpr int kMostFrames = 10'000;

namespace {

// Shows one picture after the other, again and again as long as its owner wants.
class Pass final : public Action {
public:
    Pass(std::vector<Frame> pictures, float secondsEach, std::function<bool()> goesOn)
        : m_pictures(std::move(pictures)),
          m_secondsEach(secondsEach),
          m_goesOn(std::move(goesOn))
    {
        setTag(kPassTag);
    }
    void start(Node& sprite) override
    {
        Action::start(sprite);
        m_elapsed = 0;
        m_isDone = false;
        // One past the last index, so that the first showPicture sets its frame even when the same
        // pass is started again.
        m_shown = m_pictures.size();
        show();
    }
    void step(float seconds) override
    {
        // The question at the end of a pass may lead to a callback that drops the last reference
        // to this action.
        const Ref<Pass> alive(this);
        m_elapsed += seconds;
        const float duration = m_secondsEach * float(m_pictures.size());
        if (m_elapsed < duration) return show();
        // A long step may jump past the last picture; it is still the one left standing when the
        // animation ends.
        if (!m_pictures.empty()) showPicture(m_pictures.size() - 1);
        m_isDone = !m_goesOn();
        if (m_isDone || !getTarget()) return;
        // The surplus carries over: four pictures of 0.1 s and 0.45 s elapsed leave 0.05 s, so the
        // next pass keeps time. A step longer than several passes still counts as one.
        m_elapsed = duration > 0 ? std::fmod(m_elapsed, duration) : 0;
        show();
    }
    bool isDone() const override { return m_isDone; }
    Ref<Action> clone() const override { return {}; } // it belongs to one soldier

private:
    void show()
    {
        // Without a delay the first picture is shown.
        const size_t now = m_secondsEach > 0 ? size_t(m_elapsed / m_secondsEach) : 0;
        if (!m_pictures.empty()) showPicture(std::min(now, m_pictures.size() - 1));
    }
    void showPicture(size_t picture)
    {
        if (std::exchange(m_shown, picture) != picture)
            static_cast<Sprite*>(getTarget())->setFrame(m_pictures[picture]);
    }
    std::vector<Frame> m_pictures;
    float m_secondsEach, m_elapsed = 0;
    std::function<bool()> m_goesOn;
    size_t m_shown = 0;
    bool m_isDone = false;
};

} // namespace

CSoldier::CSoldier(int soldierType) : m_soldierType(soldierType)
{
    m_direction = getDirection();
    setCascadeOpacity(true);
}

CSoldier::~CSoldier()
{
    // The pass calls back into this soldier, and the sprite could outlive it if somebody else
    // holds it.
    stopAction();
}

void CSoldier::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

void CSoldier::change(int& value, int to)
{
    if (std::exchange(value, to) != to) m_dirty = true;
}

void CSoldier::setId(int soldierType)
{
    change(m_soldierType, soldierType);
}

void CSoldier::setRepeat(int repeat)
{
    change(m_repeat, repeat);
}

void CSoldier::setStartPlayIdx(int index)
{
    change(m_start, index);
}

void CSoldier::setRandomStartEnable(bool random)
{
    if (std::exchange(m_randomStart, random) == random) return;
    // 0 is what listFrames takes as not yet drawn, so the next rebuild picks a new random start.
    m_start = 0;
    m_dirty = true;
}

void CSoldier::setAnimationName(const std::string& name, int repeat, std::function<void()> atEnd)
{
    // The same name while playing does not start it anew, but the callback below is replaced all
    // the same, even by an empty one.
    m_dirty |= name != m_name || !m_playing;
    m_name = name;
    m_atEnd = std::move(atEnd);
    setRepeat(repeat);
}

void CSoldier::setAnimationNameWithParams(
    const std::string& name, int repeat, EndCallbackWithParams atEnd, void* parameter)
{
    m_dirty |= name != m_name || !m_playing;
    m_name = name;
    // Kept apart from the plain callback: setting one does not clear the other, and end() calls
    // both.
    m_atEndWithParams = std::move(atEnd);
    m_parameter = parameter;
    setRepeat(repeat);
}

// Directions

int CSoldier::getDirection() const
{
    constexpr float kUp = 1.5707964f, kTurn = 6.2831855f;
    if (m_directions <= 0) return 0;
    const float step = kTurn / float(m_directions);
    // Half a step is taken off so that each direction is centred on its angle. With 8 directions,
    // angle 0 gives 5.5 steps beyond, thus 8 - 5 - 1 = 2, and pi / 2 gives 7.5, thus 0.
    float beyond = std::fmod(m_angle - kUp - (0.001f + step / 2), kTurn);
    if (beyond < 0) beyond += kTurn;
    return std::clamp(m_directions - int(beyond / step) - 1, 0, m_directions - 1);
}

void CSoldier::setAngle(float radians)
{
    if (std::exchange(m_angle, radians) == radians) return;
    const int direction = getDirection();
    if (std::exchange(m_direction, direction) == direction) return;
    m_dirty = true;
    if (m_delaySec <= 0 || m_frames.empty()) return;
    // The same step of the walk, seen from another side.
    const size_t reached = size_t(m_elapsed / m_delaySec) % m_frames.size();
    // m_frames is already turned by m_start, so a place in the list needs both added: start 4 and
    // 3 steps reached among 6 give 1. Unlisted frames hold the number itself.
    setStartPlayIdx(m_isListed ? int((size_t(m_start) + reached) % m_frames.size()) : m_frames[reached]);
}

// Playing

void CSoldier::pauseAction()
{
    m_paused = true;
    stopAction();
}

void CSoldier::resumeAction()
{
    m_paused = false;
    const bool isOver = m_left == 0; // told already
    // m_pass keeps the action after the sprite has let go of it, so it can be run again; the
    // search by tag prevents a second one beside it.
    if (m_sprite && m_pass && !isOver && !m_sprite->getActionByTag(kPassTag)) m_sprite->runAction(m_pass);
}

void CSoldier::stopAction()
{
    if (m_sprite) m_sprite->stopActionByTag(kPassTag);
}

void CSoldier::reset()
{
    m_atEnd = nullptr;
    m_atEndWithParams = nullptr;
    m_parameter = nullptr;
    m_dirty = true;
    scheduleUpdate();
}

void CSoldier::update(float seconds)
{
    m_elapsed += seconds;
    if (m_dirty) rebuild();
}

void CSoldier::end()
{
    // A callback may remove the soldier from the scene or set new callbacks, so the soldier is
    // held and copies are called.
    const Ref<CSoldier> alive(this);
    const auto atEnd = m_atEnd;
    const auto withParams = m_atEndWithParams;
    void* parameter = m_parameter;
    // Cleared before the callbacks, so that one asking for the same name again starts it anew.
    m_playing = false;
    if (atEnd) atEnd();
    if (withParams && m_atEndWithParams) withParams(parameter); // the first one may have called for a reset
}

void CSoldier::rebuild()
{
    // Cleared first, so that a change made by a callback from end() below stays marked for the
    // next frame.
    m_dirty = m_playing = false;
    m_elapsed = 0;
    stopAction();
    if (m_name.empty()) return;
    const Row* row = SoldierActXml::singleton().getCellByKey(m_soldierType, m_name);
    if (!row) return end();
    if (row->animationArr.empty()) return;
    // A row may have another number of directions than the last one, and the old index could lie
    // outside it. Facing right is 2 of 8, but 1 of 4.
    if (const int count = int(row->animationArr.size()); std::exchange(m_directions, count) != count)
        m_direction = getDirection();
    const auto& look = row->animationArr[size_t(m_direction)];

    if (!m_sprite) {
        auto sprite = make<Sprite>();
        m_sprite = sprite.get();
        addChild(sprite);
        sprite->setCameraMask(getCameraMask());
    }
    m_sprite->setFlip(look.flip & 1, look.flip & 2);
    m_sprite->setScale(row->Scale);
    m_frames = listFrames(*row);
    m_delaySec = row->Speed + m_adjustSec;
    const int repeat = m_repeat == 0 ? row->Repeat : m_repeat;
    // A number from the caller wins over the table's unless it is 0; whatever is not positive then
    // becomes -1, without end.
    m_left = repeat > 0 ? repeat : -1;
    playAction(findPictures(*row, look.pattern));
}

// All frames, turned so that they begin with the chosen one.
std::vector<int> CSoldier::listFrames(const Row& row)
{
    std::vector<int> frames = row.idxArr;
    m_isListed = !frames.empty();
    if (m_isListed) {
        const int count = int(frames.size());
        if (m_randomStart && m_start == 0) m_start = int(lrand48() % count);
        if (m_start < 0 || m_start >= count) m_start = 0;
        // A list of 4, 5, 6, 7 with start 2 plays as 6, 7, 4, 5.
        std::rotate(frames.begin(), frames.begin() + m_start, frames.end());
        return frames;
    }
    const int first = std::max(row.StartIdx, 0), last = std::min(row.EndIdx, kMostFrames);
    if (m_randomStart && m_start == 0 && last > 0) m_start = int(lrand48() % last);
    if (m_start < 0 || m_start > last) m_start = 0;
    // The range 1 to 5 with start 3 gives 3, 4, 5 here and 1, 2 from the second loop. A start
    // below the range begins at its first frame.
    for (int frame = std::max(m_start, first); frame <= last; ++frame)
        frames.push_back(frame);
    for (int frame = first; frame < m_start; ++frame)
        frames.push_back(frame);
    return frames;
}

std::vector<Frame> CSoldier::findPictures(const Row& row, const std::string& pattern) const
{
    SheetCache& sheets = SheetCache::singleton();
    bool isInSheets = false;
    for (const auto& sheet : row.plistPath)
        isInSheets |= !sheet.empty() && sheets.addSheet(sheet);
    std::vector<Frame> pictures;
    for (const int frame : m_frames) {
        char digits[16];
        std::snprintf(digits, sizeof digits, "%02d", frame);
        const std::string name = SSString::format(pattern, digits);
        // Once any sheet is there, a missing frame gets a substitute picture; without sheets it is
        // left out, and the pass becomes shorter than m_frames.
        const Frame* picture = isInSheets ? sheets.getFrame(name) : sheets.getPicture(name);
        if (!picture && isInSheets) {
            if (!name.empty()) logLine("CSoldier::update---CC_SHOW_EMPTY_IMG---can't load(%s)", name.c_str());
            picture = sheets.getPicture(name.empty() ? "empty.png" : "common_lack.png");
        }
        if (picture) pictures.push_back(*picture);
    }
    return pictures;
}

void CSoldier::playAction(std::vector<Frame> pictures)
{
    stopAction();
    m_pass = make<Pass>(std::move(pictures), m_delaySec, [this] { return passEnded(); });
    m_sprite->runAction(m_pass);
    m_playing = true;
}

bool CSoldier::passEnded()
{
    // A pass that runs out during a pause is neither counted nor reported.
    if (m_paused) return false;
    // With 3 passes to come, the count goes to 2 and 1, which go on, and to 0, which ends.
    if (m_left < 0 || --m_left > 0) return true;
    m_left = 0;
    end();
    return false;
}
