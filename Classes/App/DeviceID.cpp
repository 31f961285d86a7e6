#include "App/DeviceID.h"

#include "App/JavaCalls.h"

const std::string& DeviceID::getJniPackPath()
{
    auto& path = singleton().m_packPath;
    if (!path) path = getAndroidPackageName();
    return *path;
}

const std::string& DeviceID::getDeviceInfo()
{
    auto& info = singleton().m_info;
    if (!info) {
        const auto bytes = java().get<JavaBytes>(getActivityClass().c_str(), "getDeviceInfo", {});
        info = std::string(bytes.begin(), bytes.end());
        std::erase(*info, ' ');
    }
    return *info;
}

int64_t DeviceHelper::getFreeSpace()
{
    return java().get<int64_t>("com/CommonUtility", "getFreeSpace", -1);
}
