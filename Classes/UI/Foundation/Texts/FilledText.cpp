#include "UI/Foundation/Texts/FilledText.h"

TextInfo FilledText::get() const
{
    if (m_id.empty()) return m_info;
    TextInfo info = *TextConfigManager::singleton().getConfig(m_id);
    info.text = formatText(m_id, m_values);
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
