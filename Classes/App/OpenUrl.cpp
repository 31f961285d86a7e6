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

void OpenUrl::setClipboard(const std::string& text)
{
    java().call(DeviceID::getActivityClass().c_str(), "setClipboard", JavaBytes(text.begin(), text.end()));
}
