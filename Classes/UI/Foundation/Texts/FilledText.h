#pragma once
#include "Config/Text.h"

// A text that is handed on, to a box or a tip: an id of the text tables with its values, {"msg_nogold_txt", 50}, or one
// that has a style of its own already.
class FilledText {
public:
    FilledText() = default; // none
    template <class... A>
    requires(std::is_constructible_v<TextValue, A>&&...) FilledText(const char* id, const A&... values)
        : m_id(id),
          m_values{TextValue(values)...}
    {
    }
    FilledText(std::string id, std::vector<TextValue> values = {})
        : m_id(std::move(id)),
          m_values(std::move(values))
    {
    }
    FilledText(TextInfo info) : m_info(std::move(info)) {}
    // No id: the server's words.
    static FilledText plain(const std::string& text) { return TextInfo{.text = text}; }
    explicit operator bool() const { return !m_id.empty() || !m_info.text.empty(); }
    TextInfo get() const;
    TextInfo getStyled(const char* styleId) const; // one without a style of its own has that of this text
    TextInfo getIn(const char* styleId) const;     // always in that one's

private:
    std::string m_id;
    std::vector<TextValue> m_values;
    TextInfo m_info;
};
