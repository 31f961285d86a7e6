#include "App/OpenUrl.h"

#include "App/DeviceID.h"
#include "Engine/Java/JavaBridge.h"

void OpenUrl::open_url(const std::string& address)
{
    java().call("com/url", "openUrl", address);
}

void OpenUrl::open_urlByType(int kind)
{
    java().call("com/url", "openUrlByType", kind);
}

// Nobody sees in our texts what keeps names together (`keptTogether`). Other programs, and the server, would.
static std::string withoutMarks(std::string text)
{
    for (const std::string_view mark : {"\u2060", "\u2067", "\u2068", "\u2069"})
        for (size_t at = 0; (at = text.find(mark, at)) != text.npos;)
            text.erase(at, mark.size());
    return text;
}

void OpenUrl::setClipboard(const std::string& text)
{
    const std::string words = withoutMarks(text);
    java().call(DeviceID::getActivityClass().c_str(), "setClipboard", JavaBytes(words.begin(), words.end()));
}
