#pragma once
#include "Engine/Scene/Node.h"
#include "Logic/CLoadingManager.h"
#include "Net/MessageSubject.h"

#include <initializer_list>
#include <ostream>

// A screen, box, tip or cell with sample data.
struct Sample {
    const char* name;
    std::function<Node*()> open;
    std::function<void()> close = {}; // of what is no dialog
    bool needsTables = false;         // it closes without the sample's tables
};

// All of them. The gallery test opens each in many ways, and the desktop program has them, too: `open item view` of a
// script shows one in place of the last. A feature adds its own by a file in this folder:
//   static const Samples s_bank({{"bank", [] { return showUniqueDialog<CBankUI>({.gold = 500}); }}, ...});
class Samples {
public:
    explicit Samples(std::initializer_list<Sample> more);
    static const std::vector<Sample>& all();
};

// Something that is no dialog: what `fill` puts into a node in the middle of the screen.
Sample widgetSample(const char* name, std::function<void(Node& holder)> fill);
inline void PrintTo(const Sample& sample, std::ostream* out) // in a test's failure
{
    *out << sample.name;
}

inline bool s_tellsSamples = true; // false: the server alone tells, as in the game
template <class M>
void tell(M message) // as if the server had
{
    if (!s_tellsSamples) return;
    unsigned char buffer[0xFFFF];
    CIStream out(buffer, sizeof buffer);
    packData(message, out);
    CMsg frame;
    if (frame.Create(reinterpret_cast<const char*>(buffer), out.position()))
        MessageSubject::singleton().onMessage(frame);
    CLoadingManager::singleton().onMsg(message.id);
}
