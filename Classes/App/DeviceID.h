#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <optional>
#include <string>

// What Java tells once about the device and the app; the answers are kept.
class DeviceID final : public Single<DeviceID> {
public:
    static const std::string& getJniPackPath(); // where the app's own Java classes lie: "com/example/game/"
    static std::string getActivityClass() { return getJniPackPath() + "VK2"; }
    static std::string getDeviceMode() { return "Android"; }
    static int getDevicePlatform() { return 3; }
    static const std::string& getDeviceInfo(); // without any space

private:
    std::optional<std::string> m_packPath, m_info;
};

namespace DeviceHelper {
int64_t getFreeSpace(); // bytes of the storage; -1: unknown
}
