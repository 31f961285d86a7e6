/*
 * Pins what the streams, packData and CMsgCodec do at the edge of their room: data moves while it
 * fits, and after the first failure nothing more does. CIStream is the writing side and COStream
 * the reading side. The tables walk the limit through a number, a text, a list and the frame's own
 * length, and check error, position and target together.
 */
#include "Protocol/Codec.h"
#include "Protocol/Message.h"

#include <gtest/gtest.h>

#include <functional>

namespace {
// Packs into 20 bytes with the values used below: 4 of header, 2 + 2 of text, 8 of number, 2 + 2
// of list.
struct CMSG_SAMPLE {
    uint16_t length = 0, id = 7;
    std::string text;
    uint64_t number = 0;
    std::vector<uint8_t> list;
};
} // namespace

TEST(Streams, NothingIsWrittenBehindWhatDidNotFit)
{
    // A text takes 2 bytes of count and then its letters: "ab" fills 4, "abc" would need 5, and
    // then the count is not left behind either.
    const struct {
        const char* name;
        uint16_t capacity;
        std::function<void(CIStream&)> write;
        int error;
        std::string bytes;
    } cases[] = {
        {"a number fits exactly", 4, [](auto& out) { out << 0x01020304u; }, 0, "\4\3\2\1"},
        {"one byte short", 3, [](auto& out) { out << 0x01020304u << uint8_t(5); }, 1, ""},
        {"a text with its count", 4, [](auto& out) { out << std::string("ab"); }, 0, {"\2\0ab", 4}},
        {"not even its count", 4, [](auto& out) { out << std::string("abc") << uint8_t(5); }, 2, ""},
        {"longer than its count can say", 0xFFFF, [](auto& out) { out << std::string(0x10000, 'x'); }, 2, ""},
        {"low word first", 8, [](auto& out) { out << (uint64_t(1) << 32 | 2); }, 0, {"\2\0\0\0\1\0\0\0", 8}},
    };
    for (const auto& c : cases) {
        unsigned char buffer[0xFFFF];
        CIStream out(buffer, c.capacity);
        c.write(out);
        EXPECT_EQ(out.error(), c.error) << c.name;
        EXPECT_EQ(std::string(reinterpret_cast<char*>(buffer), out.position()), c.bytes) << c.name;
    }
}

TEST(Streams, TheFrameStatesHowFarIsRead)
{
    const std::string frame("\x0b\0\7\0\3\0abcde", 11);
    const struct {
        const char* name;
        uint8_t length;
        int error;
        const char* text;
    } cases[] = {{"whole", 11, 0, "abc"}, {"in the text", 8, 3, "old"}, {"in its count", 5, 2, "old"}};
    for (const auto& c : cases) {
        std::string cut = frame;
        // The stream gets only a pointer, so the length in the frame is its limit: 8 ends after
        // "ab", 5 splits the count.
        cut[0] = char(c.length);
        COStream in(cut.data());
        uint32_t header = 0;
        std::string text = "old";
        in >> header >> text;
        EXPECT_EQ(in.error(), c.error) << c.name;
        EXPECT_EQ(text, c.text) << c.name;
        // A text that fails gives its count back: the position is 4 again, just behind the header.
        EXPECT_EQ(in.position(), c.error ? 4 : 9) << c.name;

        COStream same(cut.data()); // as a record reads it
        Wire w(same);
        std::string again = "old";
        uint8_t after = 9;
        w(header, again, after);
        EXPECT_EQ(same.error(), c.error) << c.name;
        EXPECT_EQ(again, c.text) << c.name;
        EXPECT_EQ(after, c.error ? 9 : 'd') << c.name;
    }
}

TEST(Streams, APackedRecordEndsAtTheFirstFieldThatDoesNotFit)
{
    const CMSG_SAMPLE full{.text = "ab", .number = 5, .list = {1, 2}};
    // With 19 bytes the list loses its second entry; with 17 its count no longer fits and the
    // record ends at 16, behind the number.
    const struct {
        uint16_t capacity, length;
        int error;
    } cases[] = {{20, 20, 0}, {19, 19, 1}, {17, 16, 1}, {15, 8, 1}, {7, 4, 2}, {3, 2, 1}, {1, 0, 1}};
    for (const auto& c : cases) {
        unsigned char buffer[32] = {};
        CIStream out(buffer, c.capacity);
        CMSG_SAMPLE message = full;
        // The result is 1 even for a cut record; only error() tells.
        EXPECT_EQ(packData(message, out), 1);
        EXPECT_EQ(message.length, c.length) << c.capacity;
        EXPECT_EQ(out.error(), c.error) << c.capacity;
        EXPECT_EQ(buffer[0], c.length) << c.capacity;
        // The byte behind the capacity must stay untouched.
        EXPECT_EQ(buffer[c.capacity], 0) << c.capacity;
    }
    CIStream none(nullptr, 0);
    CMSG_SAMPLE message;
    EXPECT_EQ(packData(message, none), 0);
    EXPECT_EQ(getData(message, nullptr), 0);
}

TEST(Codec, NeedsAPayload)
{
    for (uint8_t length : {0, 8, 9, 12}) {
        // Decode works in place, so the two keys need a copy each. The first 8 bytes are no
        // payload: a length of 8 is refused, 9 is enough.
        unsigned char frame[12] = {length, 0, 1, 0, 0, 0, 0, 0, 1, 2, 3, 4}, sealed[12];
        const std::string plain(frame, frame + 12);
        EXPECT_EQ(CMsgCodec::Encode(frame, 0x1234), length > 8) << int(length);
        std::copy(frame, frame + 12, sealed);
        // Only the checksum tells.
        EXPECT_EQ(CMsgCodec::Decode(frame, 0x4321) && length > 8, length > 8) << int(length);
        EXPECT_EQ(CMsgCodec::Decode(sealed, 0x1234), length > 8) << int(length);
        EXPECT_EQ(std::string(sealed + 8, sealed + 12), plain.substr(8)) << int(length);
    }
    EXPECT_FALSE(CMsgCodec::Encode(nullptr, 0));
    EXPECT_FALSE(CMsgCodec::Decode(nullptr, 0));
}
