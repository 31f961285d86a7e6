#pragma once
#include "Tests/UI/Probe.h"

#include <map>

enum class Edition { Sample, LongWords, Larger }; // of texts, and of tables, too
// The sample's layouts, texts, tables and pictures, as the game finds them. A text that is missing there is a failure.
void useSample(E_LANGUAGE_TYPE language);
void useEdition(Edition edition); // before that

// Texts that don't fit into their boxes or are none, and buttons too low for a finger.
void expectReadable(Node& screen, const std::string& name);
// Whoever stands there may have a long name, in Arabic or in Latin letters.
void expectRoomForNames(Node& screen, const std::string& name);

// Where everything that one sees of a screen stands, by its way down from the screen.
struct SeenPlace {
    Rect box;
    bool isTurned; // for who reads from the right
};
using Places = std::map<std::string, SeenPlace>;
Places placesOf(const Node& screen);
// Who reads from the right sees the same screen in a mirror, but for what isn't turned.
void expectMirrored(const Places& fromRight, const Places& fromLeft, const std::string& name);

// Into the folder that the environment variable GALLERY names, to look at; without one, nowhere.
void savePicture(const std::string& name);
