#include "Engine/Layout/LayoutFile.h"

#include <map>

static constexpr std::string_view kLetters = "text bmtext rich button field edit";

// All that may follow a control's numbers and text, and which kinds understand it; none: all of them.
static const std::map<std::string_view, std::string_view> kWords = {
    {"align", "text bmtext field edit"}, // left, centre, right
    {"anchor", ""},                      // 0.5,0.5: what it turns and grows around
    {"bar", "slider"},                   // the picture of what is chosen
    {"cascade", ""},                     // its children take on its colour and opacity
    {"class", "custom"},                 // of the game's: see `NodeReaders::addClass`
    {"clip", "panel"},                   // nothing shows beyond its edges
    {"color", ""},                       // #rrggbb or #rrggbbaa; of a text its letters
    {"data", ""},                        // for the game, such as fontStyle:3
    {"direction", "scroll list"},        // vertical, horizontal; of a scroll also both
    {"disabled", "button"},              // its picture then
    {"file", "layout particles"},        // what stands there
    {"fit", "list"},                     // its window is only as high as its rows need
    {"font", kLetters},
    {"from", "bar"}, // right: it fills from there
    {"hidden", ""},  // until the game shows it
    {"image", "image button panel sprite bar slider check"},
    {"inner", "scroll"},           // 700,2000: the size of what is scrolled
    {"margin", "list panel"},      // between what stands in it
    {"mark", "check"},             // the picture of its tick
    {"most", "slider field edit"}, // the highest number; how many letters
    {"on", "check"},               // with its tick
    {"opacity", ""},               // 0 to 255
    {"outline", kLetters},         // its width
    {"outlinecolor", kLetters},
    {"pin", ""},                           // top,left: see `placementOf`
    {"pressed", "button"},                 // its picture then
    {"rotation", ""},                      // degrees
    {"row", "panel"},                      // vertical, horizontal: its children stand in one
    {"scale", ""},                         // 2, or 2,1
    {"shadow", kLetters},                  // its colour
    {"size", kLetters},                    // of the letters
    {"slices", "image button bar slider"}, // left,top,right,bottom: what of the picture isn't stretched
    {"sound", ""},                         // of a tap on what holds it: a file, else its tag is the number
    {"tag", ""},
    {"thumb", "slider"},                  // the picture of its knob
    {"touch", "panel image"},             // it takes taps
    {"turn", ""},                         // in Arabic: see Mirror.h
    {"valign", "text bmtext field edit"}, // top, centre, bottom
    {"value", "bar slider"},              // of a bar 0 to 100
    {"z", ""},                            // higher ones lie above their neighbours
};

bool isLayoutWord(std::string_view word, std::string_view kind)
{
    const auto known = kWords.find(word);
    return known != kWords.end() &&
        (known->second.empty() || known->second.find(kind) != std::string_view::npos);
}
