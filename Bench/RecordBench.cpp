// Decoding and packing records against copying the same bytes by hand, without a single check.
#include "Bench/Compare.h"
#include "Protocol/Map/DominionMsg.h"

namespace {

// Sets the protocol's own packing and decoding against hand-written copies of the same fields. One
// byHand() per message lists the fields in wire order and works in both directions, depending on
// whether it is given a reader or a writer; each returns the place where it stopped. Three samples
// stress plain numbers, lists of records and strings. decode() packs a sample once and reads it
// many times, while pack() writes eight messages in turn, and compare() times both ways.
struct CopyIn {
    const char* at;
    void operator()(auto&... fields) { (get(fields), ...); }
    template <class T>
    void count(std::vector<T>& list)
    {
        uint16_t size;
        get(size);
        // The list takes its size from the frame first, so that the loop in byHand() then finds
        // elements to fill.
        list.resize(size);
    }
    template <class T>
    void get(T& value)
    {
        // Fields lie next to each other in the frame without padding, so they are copied and not
        // read through a typed pointer, which could be misaligned.
        std::memcpy(&value, at, sizeof value);
        at += sizeof value;
    }
    // Preferred over the template for strings, whose own bytes must not be copied. The wire holds
    // a 16-bit length and then the letters, with no closing zero.
    void get(std::string& text)
    {
        uint16_t size;
        get(size);
        text.assign(at, size);
        at += size;
    }
};

struct CopyOut {
    char* at;
    // The comma fold works from left to right, so the order of the arguments is the order on the
    // wire.
    void operator()(const auto&... fields) { (put(fields), ...); }
    template <class T>
    void count(const std::vector<T>& list)
    {
        put(uint16_t(list.size()));
    }
    template <class T>
    void put(const T& value)
    {
        std::memcpy(at, &value, sizeof value);
        at += sizeof value;
    }
    void put(const std::string& text)
    {
        // Lengths are cut to 16 bits, so a text must stay under 65,536 bytes. The writer checks no
        // room either: the frame has to be large enough.
        put(uint16_t(text.size()));
        std::memcpy(at, text.data(), text.size());
        at += text.size();
    }
};

struct Attributes { // like what the server tells of a player
    uint16_t length = 0, id = 1;
    int64_t gold = 0, food = 0, wood = 0, iron = 0, silver = 0;
    uint8_t vip = 0;
    uint32_t level = 0, experience = 0, figure = 0;
    uint64_t power = 0;
    int16_t x = 0, y = 0;
    uint8_t skin = 0, bubble = 0;
    int64_t shieldEndTime = 0, banEndTime = 0, serverTime = 0;
    int32_t medals = 0, points = 0, vigour = 0;
};
// Takes the copier by value, so the caller's own pointer does not move and the end is known only
// from the result. Going field by field leaves out the padding that the struct has in memory.
auto byHand(auto copy, Attributes& m)
{
    copy(
        m.length, m.id, m.gold, m.food, m.wood, m.iron, m.silver, m.vip, m.level, m.experience, m.figure,
        m.power);
    copy(
        m.x, m.y, m.skin, m.bubble, m.shieldEndTime, m.banEndTime, m.serverTime, m.medals, m.points,
        m.vigour);
    return copy.at;
}

auto byHand(auto copy, CMSG_SYNC_DOMINION_INFO& m)
{
    copy(m.length, m.id);
    // Has to come before the loop: a reader resizes the list here and a writer stores its size.
    // Otherwise a reader would walk an empty list.
    copy.count(m.dominions);
    for (auto& d : m.dominions)
        copy(
            d.dominionId, d.level, d.upgradeEndTime, d.placeCount, d.defendHeroMax, d.defendHeroCount,
            d.spareFlag, d.shieldEndTime, d.spareValue);
    copy.count(m.extraValues);
    for (auto& value : m.extraValues)
        copy(value);
    return copy.at;
}

auto byHand(auto copy, CMSG_SYNC_DOMINION_OFFICIAL_INFO& m)
{
    copy(m.length, m.id, m.dominionId);
    copy.count(m.officials);
    for (auto& o : m.officials)
        copy(o.dominionPlaceId, o.playerId, o.coolDownEndTime);
    copy.count(m.slaves);
    // Strings may stand between numbers, so later fields have no fixed place and each one starts
    // where the last ended.
    for (auto& s : m.slaves)
        copy(s.dominionPlaceId, s.playerId, s.playerName, s.endTime, s.headId);
    copy.count(m.otherLeagueOfficials);
    for (auto& o : m.otherLeagueOfficials)
        copy(o.dominionPlaceId, o.playerId, o.playerName, o.headId);
    return copy.at;
}

struct Numbers {
    Attributes message{.gold = 5000, .x = 630, .y = 630};
};
// Twenty records and twenty loose numbers, so that the work per element outweighs the head of the
// message.
struct Elements {
    CMSG_SYNC_DOMINION_INFO message{
        .dominions = std::vector<SDominionInfoBase>(20, {.dominionId = 4, .level = 2}),
        .extraValues = std::vector<int32_t>(20, 7)};
};
struct Texts {
    CMSG_SYNC_DOMINION_OFFICIAL_INFO message{
        .dominionId = 3,
        .officials = std::vector<SDominionOfficialInfoBase>(8, {.playerId = 5}),
        .slaves = std::vector<Slave_Data>(8, {.playerName = "Merrit of Larkstead"}),
        .otherLeagueOfficials = std::vector<SOtherLeagueViewDominionOfficial>(8, {.playerName = "Old Pike"})};
};

constexpr int kTimes = 200;

// Both ways run through the same loop, so that they meet the same memory.
template <class M>
[[gnu::noinline]] void decodeTimes(int times, void (*read)(M& message, const char* frame), const char* frame)
{
    while (times--) {
        // A new message each time, so both ways pay for growing its lists and strings again and
        // never reuse old memory.
        M message{};
        read(message, frame);
    }
}
template <class M>
[[gnu::noinline]] void packTimes(
    int times, void (*write)(M& message, CIStream& out), std::vector<M>& messages)
{
    static unsigned char frame[0xFFFF];
    static CIStream out(frame, sizeof frame);
    while (times--) {
        // Starts over at the head of the same frame; without it the messages would pile up behind
        // each other.
        out.reset();
        // times has already been lowered, so 200 rounds use 199 down to 0 and the index goes 7, 6,
        // 5 and so on to 0. The list must not be empty.
        write(messages[times % messages.size()], out);
    }
}

template <class Sample>
void decode(benchmark::State& state)
{
    auto message = Sample().message;
    using M = decltype(message);
    unsigned char frame[0xFFFF];
    CIStream out(frame, sizeof frame);
    // Packed by our own code, so the hand-written reader works only while its field order agrees
    // with that of the protocol.
    packData(message, out);
    const char* bytes = reinterpret_cast<const char*>(frame);
    compare(
        state,
        [&] {
            decodeTimes<M>(
                kTimes, [](M& m, const char* from) { getData(m, from); }, bytes);
        },
        [&] {
            decodeTimes<M>(
                kTimes, [](M& m, const char* from) { byHand(CopyIn{from}, m); }, bytes);
        });
}

template <class Sample>
void pack(benchmark::State& state)
{
    using M = decltype(Sample::message);
    std::vector<M> messages(8, Sample().message); // one alone would wait for its own length to be stored
    const auto ours = [](M& m, CIStream& out) { packData(m, out); };
    const auto hand = [](M& m, CIStream& out) {
        char* begin = reinterpret_cast<char*>(out.buffer());
        // The copier writes past the stream's knowledge, so the stream is told afterwards where
        // the data ends and position() gives the length.
        out.moveTo(byHand(CopyOut{begin}, m));
        m.length = out.position();
        // The length is the first field but is known only at the end, so its two bytes are written
        // again over the old ones.
        std::memcpy(begin, &m.length, 2);
    };
    compare(
        state, [&] { packTimes<M>(kTimes, ours, messages); }, [&] { packTimes<M>(kTimes, hand, messages); });
}

} // namespace

// Numbers have neither lists nor strings, so this pair shows the cost of single fields alone.
BENCHMARK(decode<Numbers>)->UseManualTime();
BENCHMARK(decode<Elements>)->UseManualTime();
BENCHMARK(decode<Texts>)->UseManualTime();
BENCHMARK(pack<Numbers>)->UseManualTime();
BENCHMARK(pack<Elements>)->UseManualTime();
BENCHMARK(pack<Texts>)->UseManualTime();
