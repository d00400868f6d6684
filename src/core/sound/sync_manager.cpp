/*
 * Holds the sound delay of this device in hundredths of a second. OnCreate takes the stored value,
 * held between LEAST and MOST, or else the one known for the device, or 10, and stores it;
 * SoundDelay then gives it to the notes in seconds.
 */
#include "core/sound/sync_manager.h"

#include "core/tables/net_component_data_collector.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"

REFLECT(SyncManager, Component)

void SyncManager::OnCreate() {
    constexpr int usual = 10;
    m_defaltDelay = BinaryDataReader::GetDeviceLatency(Device::Model(), Device::SystemDescription()).value_or(usual);
    if (Settings::Has(KEY_STRING)) {
        m_soundDelay = std::clamp(Settings::GetInt(KEY_STRING), LEAST, MOST);
    } else {
        m_soundDelay = m_defaltDelay;
        Settings::SetInt(KEY_STRING, m_soundDelay);
    }
}

float SyncManager::SoundDelay() {
    // Only against a recorded play may notes lag further behind: its own player's device did.
    constexpr int most = 30;
    bool isRecorded = Settings::GetInt("ShadowPlayer") == 1;
    // A delay of 45 gives 0.45 against a recorded play and 0.3 otherwise; -10 gives -0.1 in both.
    return float(isRecorded ? m_soundDelay : std::min(m_soundDelay, most)) / 100;
}

void SyncManager::SetTime(int time) {
    m_soundDelay = time;
    Settings::SetInt(KEY_STRING, time);
    if (auto reports = NetComponent_DataCollector::OfPlayer())
        reports->SendDeviceData(fmt::format("{};{}", Device::Model(), Device::SystemDescription()), time);
}
