#pragma once
#include "Engine/Core/Single.h"

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

// Finds a picture by what it is called. Each folder of pictures has an "index.txt" with a line a picture: its name, the
// words that it is found by, and for frames the insets at which it may be stretched. So a game without its art still
// shows a chest where "ui/box_reward_3.png" is missing. A file that needs a certain picture stands there with "as=",
// and a picture that points along the way of reading, as the arrow to the next page does, with "way=reading".
class PictureIndex final : public Single<PictureIndex> {
public:
    struct Insets {
        float left = 0, top = 0, right = 0, bottom = 0;
    };
    void add(const std::string& folder);   // "art/icons/"
    void addAll(const std::string& above); // the folders that its "folders.txt" names
    // The picture of that name, else the one whose words fit the file's name and the control's best. Empty: none fits.
    std::string find(const std::string& file, const std::string& control = {}) const;
    const Insets* getInsets(const std::string& file) const; // null: it is no frame
    bool pointsAlong(const std::string& file) const;        // the way of reading: in a mirror it is flipped

private:
    // The next entry's file, while there is none of that name.
    void standIn(const std::string& name, const std::string& file);
    struct Entry {
        std::string file;
        std::vector<std::string> words;
        Insets insets;
        bool isFrame = false, pointsAlong = false;
    };
    std::vector<Entry> m_entries;
    std::unordered_map<std::string, size_t> m_byName; // "chest", "icons/chest"
    std::unordered_map<std::string, int> m_uses;      // how many entries have a word: rare ones count more
};
