/*
 * Checks how behaviour trees are stepped: where a sequence resumes, when a running branch is
 * broken off, and what status a step ends with. The trees are constants built from members of Dog,
 * and each Day keeps one dog's progress through such a tree. step() sets the mood, moves the tree
 * on once and returns the names of the actions called. The result of sleep and dig is set from
 * outside through m_work, which lets a test hold an action in Running for as long as it likes.
 */
#include "Base/Behaviour.h"

#include <gtest/gtest.h>

#include <string>

using behaviour::branch, behaviour::firstOf, behaviour::forever, behaviour::sequence, behaviour::tree,
    behaviour::when;
using behaviour::Progress, behaviour::Status, behaviour::Tree, behaviour::Value;

namespace {

// The order counts, since one tree compares moods with <.
enum Mood : uint32_t { eHungry, eTired, eBusy, eBored };

struct Dog {
    Mood m_mood = eHungry;
    float m_weight = 1;
    Status m_work = Status::Running;
    std::string did;
    void eat() { did += "eat "; }
    void yawn() { did += "yawn "; }
    // The comma operator notes the call first and then returns the status.
    Status sleep() { return did += "sleep ", m_work; }
    Status dig() { return did += "dig ", m_work; }
    Status smell() { return did += "smell ", Status::Success; }
    Status fail() { return did += "fail ", Status::Failure; }
};
constexpr Value<&Dog::m_mood> mood;
constexpr Value<&Dog::m_weight> weight;

// Tells what a dog does in one step.
template <size_t N>
class Day {
public:
    // The tree's size N is deduced from this argument, so a test can write Day day(kOrder).
    Day(const Tree<Dog, N>& tree) : m_tree(tree) {}
    std::string step(Mood of)
    {
        dog.m_mood = of;
        dog.did.clear();
        status = m_tree.step(dog);
        return dog.did;
    }
    Dog dog;
    Status status = Status::None;

private:
    Progress<Dog> m_tree;
};

// Assigning to the constant changes nothing here; it makes an action that sets the weight when the
// sequence reaches it.
constexpr auto kOrder = sequence(&Dog::smell, &Dog::dig, weight = 2.5f, &Dog::eat);
constexpr auto kDay = forever(firstOf(
    when(mood == eHungry, &Dog::eat), when(mood == eTired, sequence(&Dog::yawn, &Dog::sleep)),
    when(mood == eBusy, kOrder)));

} // namespace

TEST(Behaviour, ASequenceGoesOnWhereItRunsAndEndsWithAFailure)
{
    Day day(kOrder);
    EXPECT_EQ(day.step(eHungry), "smell dig ");
    EXPECT_EQ(day.step(eHungry), "dig ");
    EXPECT_EQ(day.status, Status::Running);
    day.dog.m_work = Status::Failure;
    EXPECT_EQ(day.step(eHungry), "dig ");
    EXPECT_EQ(day.status, Status::Failure);
    // The failure ended the sequence before the assignment, so the weight is still 1.
    EXPECT_EQ(day.dog.m_weight, 1);
    day.dog.m_work = Status::Success;
    // After a failure the sequence starts again at its first action, not at dig.
    EXPECT_EQ(day.step(eHungry), "smell dig eat "); // anew
    EXPECT_EQ(day.dog.m_weight, 2.5f);
}

TEST(Behaviour, ABranchIsBrokenOffWhenAnotherOneIsFirst)
{
    Day day(kDay);
    EXPECT_EQ(day.step(eTired), "yawn sleep ");
    EXPECT_EQ(day.step(eTired), "sleep ");
    EXPECT_EQ(day.step(eHungry), "eat ");
    EXPECT_EQ(day.step(eTired), "yawn sleep "); // not where it was
    EXPECT_EQ(day.step(eBored), "");            // no branch at all breaks it off, too
    EXPECT_EQ(day.step(eTired), "yawn sleep ");
    // sleep is still running. Had the branch ended, forever would start it again rather than
    // finish.
    EXPECT_EQ(day.status, Status::Running);
}

TEST(Behaviour, AFailedBranchLeavesTheStepToThoseAfterIt)
{
    // Hungry meets only the first condition, whose action fails, so the whole step fails. Tired
    // meets all three: fail hands over to yawn, whose success keeps eat from being tried. Busy
    // meets only the last.
    static constexpr auto kTree = firstOf(
        when(mood < eBusy, &Dog::fail), when(mood == eTired, &Dog::yawn), when(mood != eHungry, &Dog::eat));
    Day day(kTree);
    const struct {
        Mood mood;
        const char* did;
        Status status;
    } cases[] = {
        {eHungry, "fail ", Status::Failure},
        {eTired, "fail yawn ", Status::Success},
        {eBusy, "eat ", Status::Success},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(day.step(c.mood), c.did);
        EXPECT_EQ(day.status, c.status) << c.did;
    }
}

TEST(Behaviour, AConditionThatRunsIsNotMetYet)
{
    static constexpr auto kTree = firstOf(
        when(sequence(mood == eBusy, &Dog::dig), &Dog::eat), when(mood == eBusy, forever(&Dog::yawn)));
    Day day(kTree);
    // dig is still running, so its condition does not hold yet and the step goes on to the second
    // branch, while the place inside the condition is kept.
    EXPECT_EQ(day.step(eBusy), "dig yawn ");
    EXPECT_EQ(day.status, Status::Running);
    day.dog.m_work = Status::Success;
    EXPECT_EQ(day.step(eHungry), "dig eat "); // its first part is not asked again
    EXPECT_EQ(day.status, Status::Success);
    // The first branch has ended, so its condition is asked from the start again, and a hungry dog
    // is not busy.
    EXPECT_EQ(day.step(eHungry), "");
}
