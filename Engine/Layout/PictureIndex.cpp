#include "Engine/Layout/PictureIndex.h"

#include "Engine/Core/Files.h"
#include "Engine/Render/Texture.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <sstream>

static std::string withoutEnding(const std::string& file)
{
    const size_t dot = file.rfind('.'), slash = file.rfind('/');
    return dot == file.npos || (slash != file.npos && dot < slash) ? file : file.substr(0, dot);
}

// "run_01", the frame of an animation, is called "run_1" here.
static std::string withoutZeros(std::string name)
{
    const size_t digits = name.find_last_not_of("0123456789") + 1;
    const size_t first = name.find_first_not_of('0', digits);
    if (first != name.npos) name.erase(digits, first - digits);
    return name;
}

// "ui/m_pBtnRewardBox_3" has the words btn, reward, box.
static std::vector<std::string> wordsOf(const std::string& name)
{
    std::vector<std::string> words;
    std::string word;
    const auto end = [&] {
        if (word.size() > 2) words.push_back(word);
        word.clear();
    };
    for (const char c : name) {
        if (!std::isalpha(static_cast<unsigned char>(c)) || std::isupper(static_cast<unsigned char>(c)))
            end();
        if (std::isalpha(static_cast<unsigned char>(c)))
            word += char(std::tolower(static_cast<unsigned char>(c)));
    }
    end();
    return words;
}

void PictureIndex::addAll(const std::string& above)
{
    std::istringstream folders(Files::singleton().readText(above + "folders.txt"));
    for (std::string folder; std::getline(folders, folder);)
        add(above + folder + '/');
}

void PictureIndex::standIn(const std::string& name, const std::string& file)
{
    m_byName.try_emplace(name, m_entries.size());
    const std::string path = name + ".png";
    if (name.find('/') != name.npos && !Files::singleton().exists(path))
        Files::singleton().setAlias(path, file);
}

void PictureIndex::add(const std::string& folder)
{
    std::istringstream lines(Files::singleton().readText(folder + "index.txt"));
    const size_t slash = folder.rfind('/', folder.size() - 2);
    const std::string shelf = folder.substr(slash == folder.npos ? 0 : slash + 1);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream in(line);
        std::string name, word;
        if (!(in >> name)) continue;
        Entry entry{.file = folder + name + ".svg"};
        while (in >> word) {
            Insets& i = entry.insets;
            if (std::sscanf(word.c_str(), "slice=%f,%f,%f,%f", &i.left, &i.top, &i.right, &i.bottom) == 4)
                entry.isFrame = i.left + i.top + i.right + i.bottom > 0;
            else if (word.starts_with("as="))
                standIn(word.substr(3), entry.file);
            else if (word == "way=reading")
                entry.pointsAlong = true;
            else if (++m_uses[word])
                entry.words.push_back(word);
        }
        for (const char* ending : {"", ".png"}) // as layouts and tables call it
            Files::singleton().setAlias(shelf + name + ending, entry.file);
        m_byName.try_emplace(name, m_entries.size());
        m_byName.try_emplace(shelf + name, m_entries.size());
        m_byName.try_emplace(folder + name, m_entries.size());
        m_entries.push_back(std::move(entry));
    }
    TextureCache::singleton().setSubstitute([](const std::string& file) { return singleton().find(file); });
}

std::string PictureIndex::find(const std::string& file, const std::string& control) const
{
    const std::string name = withoutZeros(withoutEnding(file));
    for (const std::string& known : {name, name.substr(name.rfind('/') + 1)})
        if (const auto found = m_byName.find(known); found != m_byName.end())
            return m_entries[found->second].file;

    std::unordered_map<std::string, float> asked; // word: its weight
    for (const auto& word : wordsOf(control))
        asked[word] = 0.5f;
    for (const auto& word : wordsOf(name))
        asked[word] = 1;
    const Entry* best = nullptr;
    float bestScore = 0;
    for (const auto& entry : m_entries) {
        float score = 0;
        for (const auto& word : entry.words)
            if (const auto found = asked.find(word); found != asked.end())
                score += found->second / float(m_uses.at(word));
        if (score > bestScore) best = &entry, bestScore = score;
    }
    return best ? best->file : "";
}

const PictureIndex::Insets* PictureIndex::getInsets(const std::string& file) const
{
    const auto found = m_byName.find(withoutEnding(file));
    return found != m_byName.end() && m_entries[found->second].isFrame ? &m_entries[found->second].insets
                                                                       : nullptr;
}

bool PictureIndex::pointsAlong(const std::string& file) const
{
    const auto found = m_byName.find(withoutEnding(file));
    return found != m_byName.end() && m_entries[found->second].pointsAlong;
}
