/*
 * Checks a set of small independent tools: text splitting, MD5, a binary stream, value lists from
 * text and XML, tree search, path search, random numbers, polygons and rates. The tests share no
 * fixture. Those that touch a singleton or reuse nodes put them back themselves, so the order of
 * steps within a test matters. Many cases pin what happens at a limit: an empty input, a full
 * buffer, a point on an edge.
 */
#include "Base/CAStarImpl.h"
#include "Base/CSyncRandom.h"
#include "Base/DataStream.h"
#include "Base/FindChild.h"
#include "Base/MD5.h"
#include "Base/Random.h"
#include "Base/Rate.h"
#include "Base/SimplePolygon.h"
#include "Base/StringTool.h"
#include "Base/ValueList.h"
#include "Engine/Core/Files.h"

#include <gtest/gtest.h>

#include <memory>

using Texts = std::vector<std::string>;

TEST(StringTool, Pieces)
{
    Texts pieces;
    SplitStr("a,,b,", ",", pieces);
    EXPECT_EQ(pieces, (Texts{"a", "", "b", ""}));
    // The result vector is replaced, not extended, and an empty text gives one empty piece, unlike
    // SSString::splitTo, which gives none.
    SplitStr("", ",", pieces);
    EXPECT_EQ(pieces, Texts{""});
    SplitStr("x::y", "::", pieces);
    EXPECT_EQ(pieces, (Texts{"x", "y"}));

    std::string text = "aabb";
    // The ab that forms when the middle is taken out of aabb stays, since removal does not start
    // over. An empty search text must return at once with 0.
    EXPECT_EQ(eraseStr(text, "ab"), 1);
    EXPECT_EQ(text, "ab");
    EXPECT_EQ(eraseStr(text, ""), 0);

    // Exactly one pair of braces with two filled parts is accepted; text around the braces is
    // ignored.
    for (const char* odd : {"{12}", "{1,2,3}", "{,2}", "{}", "1,2}", "{{1,2}", "}{1,2"})
        EXPECT_FALSE(SplitWithForm(odd, pieces)) << odd;
    EXPECT_TRUE(SplitWithForm("x{12,34}y", pieces));
    EXPECT_EQ(pieces, (Texts{"12", "34"}));
}

TEST(StringTool, GroupTitles)
{
    std::string text, marker;
    // The marker counts at the beginning of the text and is moved out into the third argument,
    // which may be left out. Without a match the text is still set, to the whole title.
    EXPECT_TRUE(filterGroupTitle("[chat_type: eCC_Group]Team", text, &marker));
    EXPECT_EQ(text + marker, "Team[chat_type: eCC_Group]");
    EXPECT_FALSE(filterGroupTitle("Team [type: eCC_Group]", text));
    EXPECT_EQ(text, "Team [type: eCC_Group]");
}

TEST(StringTool, TheFirstJsonObject)
{
    // The object runs from the first brace to its partner. Braces inside a quoted string do not
    // count, and an escaped quote does not end the string. An object without its end is returned
    // as far as it goes, and mostCount can cut it short, even right after a backslash.
    const struct {
        std::string bytes, object;
        int mostCount = 100;
    } cases[] = {
        {"ab{\"k\":{\"n\":1}}cd", "{\"k\":{\"n\":1}}"},
        {"{\"k\":\"}\\\"}\"}x", "{\"k\":\"}\\\"}\"}"},
        {"{\"k\":1", "{\"k\":1"},
        {"{\"k\\", "{\"k\\"},
        {"{{}}", "{{", 2},
        {"{\"\\\"\"}", "{\"\\", 3},
        {"none", ""},
    };
    for (const auto& c : cases) {
        // The old content shows that the result is emptied when no object is found.
        std::string object = "old";
        const std::vector<char> bytes(c.bytes.begin(), c.bytes.end());
        TramsformJsonData(&bytes, object, c.mostCount);
        EXPECT_EQ(object, c.object);
    }
}

TEST(StringTool, CopiesStayWithinTheirTarget)
{
    char text[4];
    EXPECT_EQ(strcpy_s(text, sizeof text, "abc"), 0);
    // Four characters and their zero need five bytes, so the copy is cut to three, still ends with
    // a zero and reports -1.
    EXPECT_EQ(strcpy_s(text, sizeof text, "wxyz"), -1);
    EXPECT_STREQ(text, "wxy");
    // The smaller of the two sizes is copied: two bytes turn wxy into mny, then one byte gives
    // Mny. A source shorter than the size asked for is reported as -1.
    EXPECT_EQ(memcpy_s(text, 2, "mnop", 4), 0);
    EXPECT_EQ(memcpy_s(text, 4, "M", 1), -1);
    EXPECT_STREQ(text, "Mny");
}

TEST(StringTool, LinesOfALocalFile)
{
    Files& files = Files::singleton();
    files.setWritableDirectory(testing::TempDir());
    // The directory for temporary files may still hold the file of an earlier run, and lines are
    // appended.
    deleteLocalFile("notices");
    saveLocalFile("notices", "%d;%s", 5, "built");
    saveLocalFile("notices", "%s", std::string(2000, 'x').c_str());
    const std::string text = files.readText(files.getWritablePath("notices"));
    EXPECT_EQ(text.substr(0, 12), "5;built\r\nxxx");
    // The first line takes 7 characters and a line break of 2. The second is cut to 1023
    // characters and gets its own break.
    EXPECT_EQ(text.size(), 9u + 1023 + 2);
    deleteLocalFile("notices");
    EXPECT_EQ(files.readText(files.getWritablePath("notices")), "");
    // The writable directory was set on a singleton, which must not pass to the next test.
    Singles::endAll();
}

TEST(MD5, Digests)
{
    // MD5 works in blocks of 64 bytes and ends with a marker byte and 8 bytes of length. So 55
    // characters just fit into one block, 56 need a second, and 64 and 65 lie around a full block.
    const struct {
        std::string text;
        const char* digest;
    } cases[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e"},
        {"abc", "900150983cd24fb0d6963f7d28e17f72"},
        {std::string(55, 'a'), "ef1772b6dff9a122358552954ad0df65"},
        {std::string(56, 'a'), "3b0c8ac703f828b04c6c197006d17218"},
        {std::string(64, 'a'), "014842d480b571495a4a0363793f7367"},
        {std::string(65, 'a'), "c743a45e0d2e6a95cb859adae0248435"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(base::MD5String(c.text), c.digest) << c.text.size();
        base::MD5Context context;
        base::MD5Digest digest;
        base::MD5Init(context);
        // Pieces of 7 bytes do not divide 64, so they cross block borders; the digest must be the
        // same as in one go.
        for (size_t i = 0; i < c.text.size(); i += 7)
            base::MD5Update(context, std::string_view(c.text).substr(i, 7));
        base::MD5Final(digest, context);
        EXPECT_EQ(base::MD5DigestToBase16(digest), c.digest) << c.text.size();
    }
}

TEST(DataStream, ValuesComeBackInTheirOrder)
{
    Core::DataStream stream(1024);
    const uint8_t small = 7;
    const int32_t number = -5;
    stream.WriteRawBuffer(&small, 1);
    // One byte takes up four, as each raw write here is filled up to a multiple of 4.
    EXPECT_EQ(stream.getLength(), 4u);
    stream.WriteRawBuffer(&number, 4);
    stream.Write("ab");
    EXPECT_EQ(stream.getPosition(), 20u);
    // The text is longer than the 1024 the stream was built with, so it has to grow without losing
    // what was written before.
    stream.Write(std::string(2000, 'x'));

    uint8_t smallBack = 0;
    int32_t numberBack = 0;
    std::string text, longText;
    EXPECT_TRUE(stream.Seek(0));
    EXPECT_TRUE(stream.ReadRawBuffer(&smallBack, 1) && stream.ReadRawBuffer(&numberBack, 4));
    EXPECT_TRUE(stream.Read(text) && stream.Read(longText));
    EXPECT_EQ(smallBack, 7);
    EXPECT_EQ(numberBack, -5);
    EXPECT_EQ(text + longText, "ab" + std::string(2000, 'x'));
}

TEST(DataStream, NothingIsReadBeyondTheData)
{
    // The four bytes are read as the length of a text, far more than the stream holds. The failed
    // read must neither touch the target nor move the position.
    const int32_t claimed = 1'000'000;
    Core::DataStream stream(&claimed, 4);
    std::string text = "old";
    int64_t wide;
    EXPECT_TRUE(stream.Seek(0));
    EXPECT_FALSE(stream.Read(text));
    EXPECT_FALSE(stream.ReadRawBuffer(&wide, 8));
    EXPECT_EQ(stream.getPosition(), 0u);
    EXPECT_EQ(text, "old");
    // Seeking is bounded by the buffer, not by the four bytes of data: 1024 is accepted, 1025 is
    // not.
    EXPECT_TRUE(stream.Seek(1024));
    EXPECT_FALSE(stream.Seek(1025));
}

TEST(ValueList, RecordsAndAttributes)
{
    std::vector<NumberValue64> values{{9, 9}};
    // Old entries are dropped, and records without exactly two numbers are skipped, which leaves
    // 1,100 and 4,9000000000. The second value needs 64 bits.
    convertSSStringToTypeValueVec("1,100;2;3,300,9;4,9000000000", values);
    ASSERT_EQ(values.size(), 2u);
    EXPECT_EQ(values[0].value, 100);
    EXPECT_EQ(values[1].value, 9'000'000'000);
    std::vector<int> all;
    convertStringToValueVec("1,2;3", all);
    EXPECT_EQ(all, (std::vector<int>{1, 2, 3}));

    tinyxml2::XMLDocument document;
    document.Parse(R"(<a name="x" pair="1,2" list="1,2;3,4"/>)");
    const auto* element = document.RootElement();
    std::string name = "old";
    NumberValue pair;
    std::vector<NumberValue> pairs;
    // A missing attribute or a null element leaves the target as it was, so a default can be set
    // beforehand.
    getString(name, element, "other");
    getString(name, nullptr, "name");
    EXPECT_EQ(name, "old");
    getString(name, element, "name");
    EXPECT_EQ(name, "x");
    getNumberValue(pair, element, "pair");
    getNumberValue(pair, element, "list"); // not two numbers
    EXPECT_EQ(pair.value, 2);
    getVecOfNumberValue(element, "list", pairs);
    EXPECT_EQ(pairs.size(), 2u);
    // Unlike the record lists, this one appends: three numbers from before and two from the pair
    // make five, and the missing attribute adds none.
    getVector(all, element, "pair");
    getVector(all, element, "other");
    EXPECT_EQ(all.size(), 5u);
}

TEST(FindChild, TheNearestComesFirst)
{
    struct Node {
        std::string name;
        std::vector<std::shared_ptr<Node>> children = {};
        const auto& getChildren() const { return children; }
        Node* getChildByName(std::string_view wanted) const
        {
            for (const auto& child : children)
                if (child->name == wanted) return child.get();
            return nullptr;
        }
    };
    const auto leaf = [](const char* name) { return std::make_shared<Node>(Node{name}); };
    // The first child contains an x, but the root has one of its own further on.
    Node root{"root", {std::make_shared<Node>(Node{"a", {leaf("x"), leaf("y")}}), leaf("x")}};
    // The search looks at the direct children before it goes deeper, so the second child wins over
    // the x inside the first. The root itself is not a candidate.
    EXPECT_EQ(findChildByName_recursion(&root, "x"), root.children[1].get());
    EXPECT_EQ(findChildByName_recursion(&root, "y"), root.children[0]->children[1].get());
    EXPECT_EQ(findChildByName_recursion(&root, "root"), nullptr);
    EXPECT_EQ(findChildByName_recursion<Node>(nullptr, "x"), nullptr);
}

TEST(CAStarImpl, TheCheapestWay)
{
    struct Walk : CAStarImpl {
        const CAStarNode* wall = nullptr;
        // An estimate of 0 leaves the choice to the real costs, and kImpossible closes a node.
        int Hn(const CAStarNode* node, const CAStarNode*, const CAStarNode*) override
        {
            return node == wall ? kImpossible : 0;
        }
    } search;
    CAStarNode start, dear, cheap, middle, goal;
    // Nodes keep their state from the last search, so it must be cleared before the same nodes are
    // searched again.
    const auto reset = [&] {
        for (auto* node : {&start, &dear, &cheap, &middle, &goal})
            node->m_state = 0;
    };
    start.m_neighbours = {&dear, &cheap};
    dear.m_neighbours = {&goal};
    dear.m_cost = 5;
    // The link back to the start makes a loop that the search must not follow forever.
    cheap.m_neighbours = {&start, &middle};
    middle.m_neighbours = {&goal};

    EXPECT_FALSE(search.Search(&start, &start));
    EXPECT_TRUE(search.Search(&start, &goal));
    EXPECT_EQ(search.GetPath(), (std::list<CAStarNode*>{&start, &cheap, &middle, &goal}));
    // Nodes cost 1 unless set: cheap, middle and goal make 3, against 5 + 1 = 6 by way of dear.
    // With middle closed, the 6 is what remains.
    EXPECT_EQ(goal.m_g, 3);
    reset();
    search.wall = &middle;
    EXPECT_TRUE(search.Search(&start, &goal));
    EXPECT_EQ(goal.m_g, 6);
    reset();
    dear.m_neighbours.clear();
    EXPECT_FALSE(search.Search(&start, &goal));
    EXPECT_TRUE(search.GetPath().empty());
}

TEST(Random, FollowsFromTheSeedAlone)
{
    EXPECT_EQ(CSyncRandom::getRand(0), 16'290);
    EXPECT_EQ(CSyncRandom::getRand(uint64_t(1) << 40 | 7), 25'389);
    EXPECT_EQ(CSyncRandom::getRandFromTo(3, 5, 5), 5);
    // The range covers 2^32 values, more than an int can hold, so its size must be computed in a
    // wider type.
    EXPECT_EQ(CSyncRandom::getRandFromTo(9, INT_MIN, INT_MAX), INT_MIN + CSyncRandom::getRand(9));
    for (uint64_t seed = 0; seed < 1024; ++seed) {
        // Swapped limits are put in order. Both belong to the range here, while randomBetweenInt
        // leaves out the upper one.
        const int number = CSyncRandom::getRandFromTo(seed, 7, 3);
        EXPECT_TRUE(number >= 3 && number <= 7) << seed;
        const int between = randomBetweenInt(7, 3);
        EXPECT_TRUE(between >= 3 && between < 7);
    }
    int cards[] = {1, 2, 3};
    shuffle(cards, 3);
    // The order is random, so the sum shows at least that no card was lost or doubled.
    EXPECT_EQ(cards[0] + cards[1] + cards[2], 6);
}

TEST(SimplePolygon, EdgesBelongToIt)
{
    SimplePolygon square, star;
    for (Vec2 v : {Vec2{0, 0}, {10, 0}, {10, 10}, {0, 10}})
        square.addVertex(v);
    // The second corner dents the bottom side up to the middle, which makes the notch a point
    // inside the square but outside this shape.
    for (Vec2 v : {Vec2{0, 0}, {5, 5}, {10, 0}, {10, 10}, {0, 10}})
        star.addVertex(v);
    // Points level with a corner are the hard cases for counting crossed sides: a corner belongs
    // to two sides and must not be counted in a way that turns outside into inside.
    const struct {
        const char* name;
        Vec2 point;
        bool inSquare, inStar;
    } cases[] = {
        {"middle", {5, 7}, true, true},
        {"beside", {15, 5}, false, false},
        {"vertex", {10, 10}, true, true},
        {"edge", {10, 5}, true, true},
        {"notch", {5, 2}, true, false},
        {"level with a vertex", {1, 5}, true, true},
        {"left, level with all", {-1, 0}, false, false},
        {"left of the top", {-1, 10}, false, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(square.isPtInPolygon(c.point), c.inSquare) << c.name;
        EXPECT_EQ(star.isPtInPolygon(c.point), c.inStar) << c.name;
    }
    EXPECT_EQ(square.removeVertex({1, 1}), -1);
    // Removal returns how many corners remain, and -1 if the point is not one of them.
    EXPECT_EQ(square.removeVertex({0, 0}), 3);
    square.clearAllVertex();
    EXPECT_FALSE(square.isPtInPolygon({0, 0}));
}

TEST(Rate, NothingIsLostByRates) // as a float would
{
    // The float 1.05 is a little below 1.05, so 7000 times it is about 7349.9997 and plain
    // truncation would give 7349. True fractions are still dropped: 49.5 becomes 49.
    EXPECT_EQ(atRate(7000, 1.05f), 7350);
    EXPECT_EQ(atRate(100, 0.29), 29);
    EXPECT_EQ(atRate(99, 0.5), 49);
}
