#include "UI/Foundation/FilledText.h"

TextInfo FilledText::get() const
{
    if (m_id.empty()) return m_info;
    const auto* known = TextConfigManager::singleton().tryGetConfig(m_id);
    if (!known) return {.text = showMissingText(m_id, m_values)};
    TextInfo info = *known;
    info.text = fillText(info.text, m_values);
    return info;
}

TextInfo FilledText::getStyled(const char* styleId) const
{
    const TextInfo info = get();
    const bool hasStyle = info.hasColor || info.fontSize > 1 || info.outlineSize > 0;
    return hasStyle ? info : getIn(styleId);
}

TextInfo FilledText::getIn(const char* styleId) const
{
    const auto* style = TextConfigManager::singleton().tryGetConfig(styleId);
    if (!style) return get();
    TextInfo styled = *style;
    styled.text = get().text;
    return styled;
}
