// Decoding and packing records against copying the same bytes by hand, without a single check.
#include "Bench/Compare.h"
#include "Protocol/DominionMsg.h"
#include "Protocol/ExampleMsg.h"

namespace {

struct CopyIn {
    const char* at;
    void operator()(auto&... fields) { (get(fields), ...); }
    template <class T>
    void count(std::vector<T>& list)
    {
        uint16_t size;
        get(size);
        list.resize(size);
    }
    template <class T>
    void get(T& value)
    {
        std::memcpy(&value, at, sizeof value);
        at += sizeof value;
    }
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
        put(uint16_t(text.size()));
        std::memcpy(at, text.data(), text.size());
        at += text.size();
    }
};

void byHand(auto copy, CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE& m)
{
    copy(
        m.length, m.id, m.detailValue1, m.detailValue2, m.detailValue3, m.detailValue4, m.detailValue5,
        m.detailValues);
}

void byHand(auto copy, CMSG_SYNC_DOMINION_INFO& m)
{
    copy(m.length, m.id);
    copy.count(m.dominions);
    for (auto& d : m.dominions)
        copy(
            d.dominionId, d.level, d.upgradeEndTime, d.placeCount, d.defendHeroMax, d.defendHeroCount,
            d.spareFlag, d.shieldEndTime, d.spareValue);
    copy.count(m.extraValues);
    for (auto& value : m.extraValues)
        copy(value);
}

void byHand(auto copy, CMSG_SYNC_DOMINION_OFFICIAL_INFO& m)
{
    copy(m.length, m.id, m.dominionId);
    copy.count(m.officials);
    for (auto& o : m.officials)
        copy(o.dominionPlaceId, o.playerId, o.coolDownEndTime);
    copy.count(m.slaves);
    for (auto& s : m.slaves)
        copy(s.dominionPlaceId, s.playerId, s.playerName, s.endTime, s.headId);
    copy.count(m.otherLeagueOfficials);
    for (auto& o : m.otherLeagueOfficials)
        copy(o.dominionPlaceId, o.playerId, o.playerName, o.headId);
}

struct Numbers {
    CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE message{.detailValue1 = 1, .detailValues = {2, 3, 4}};
};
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

template <class Sample>
void decode(benchmark::State& state)
{
    auto message = Sample().message;
    unsigned char frame[0xFFFF];
    CIStream out(frame, sizeof frame);
    packData(message, out);
    const char* bytes = reinterpret_cast<const char*>(frame);
    compare(
        state,
        [&] {
            for (int i = 0; i < kTimes; ++i) {
                decltype(message) m{};
                getData(m, bytes);
                benchmark::DoNotOptimize(m);
            }
        },
        [&] {
            for (int i = 0; i < kTimes; ++i) {
                decltype(message) m{};
                byHand(CopyIn{bytes}, m);
                benchmark::DoNotOptimize(m);
            }
        });
}

template <class Sample>
void pack(benchmark::State& state)
{
    auto message = Sample().message;
    unsigned char frame[0xFFFF];
    compare(
        state,
        [&] {
            for (int i = 0; i < kTimes; ++i) {
                CIStream out(frame, sizeof frame);
                packData(message, out);
                benchmark::DoNotOptimize(frame);
            }
        },
        [&] {
            for (int i = 0; i < kTimes; ++i) {
                byHand(CopyOut{reinterpret_cast<char*>(frame)}, message);
                benchmark::DoNotOptimize(frame);
            }
        });
}

} // namespace

BENCHMARK(decode<Numbers>)->UseManualTime();
BENCHMARK(decode<Elements>)->UseManualTime();
BENCHMARK(decode<Texts>)->UseManualTime();
BENCHMARK(pack<Numbers>)->UseManualTime();
BENCHMARK(pack<Elements>)->UseManualTime();
BENCHMARK(pack<Texts>)->UseManualTime();
