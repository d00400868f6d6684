/*
 * Sets TZ for the whole process and, when destroyed, puts the earlier value back or removes the
 * variable if there was none.
 */
#pragma once
#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

// The device's time zone, as long as this lives.
class DeviceZone {
public:
    explicit DeviceZone(const char* name) {
        // Copied into a string, since setenv may invalidate the pointer from getenv.
        if (const char* zone = std::getenv("TZ")) m_before = zone;
        Use(name);
    }
    ~DeviceZone() {
        if (m_before) {
            Use(m_before->c_str());
        } else {
            unsetenv("TZ");
            tzset();
        }
    }
    DeviceZone(const DeviceZone&) = delete;
    DeviceZone& operator=(const DeviceZone&) = delete;

    static void Use(const char* name) {
        setenv("TZ", name, 1);
        // Makes the C library read TZ again.
        tzset();
    }

private:
    std::optional<std::string> m_before;
};
