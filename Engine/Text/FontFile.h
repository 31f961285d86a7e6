#pragma once
#include "Engine/Core/Files.h"
#include "Engine/Text/Font.h"

struct _TTF_Font;

// One TrueType file.
class FontFile {
public:
    FontFile(Files::Bytes bytes, short number);
    ~FontFile();
    bool isOpen() const { return m_font; }
    short getNumber() const { return m_number; } // among the open ones
    bool has(char32_t code) const;
    Font::Letter measure(char32_t code);
    float getAscent();
    float getDescent();
    Glyph getGlyph(char32_t code, int sizePx, int outlinePx);

private:
    void setSize(int px, int outlinePx);
    void addGlyph(uint64_t key, char32_t code, int sizePx, int outlinePx);
    Files::Bytes m_bytes; // read from as long as the font is open
    _TTF_Font* m_font = nullptr;
    int m_sizePx = 0, m_outlinePx = 0;
    short m_number;
};

// The path of a system font by its name or its file's name, without regard to case, spaces and hyphens; or empty.
std::string findSystemFont(const std::string& name);
