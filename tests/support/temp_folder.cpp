#include "support/temp_folder.h"

#include <filesystem>

#include "platform/device/files.h"
#include "platform/device/settings.h"

TempFolder::TempFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "client-test-XXXXXX";
    if (!mkdtemp(pattern.data())) throw std::runtime_error("no folder for the test: " + pattern);
    m_path = pattern;
    Files::SetDataFolder(m_path + "/files");
    Settings::Reload();
}

TempFolder::~TempFolder() {
    Settings::Reload();
    Files::SetDataFolder("");
    Files::Delete(m_path);
}
