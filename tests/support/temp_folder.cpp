/*
 * Makes a new folder and points the client's files and settings at it until the object ends.
 * Folders nest: each remembers the one before it and returns to it, so they must end in reverse
 * order.
 */
#include "support/temp_folder.h"

#include <filesystem>

#include "platform/device/files.h"
#include "platform/device/settings.h"

static std::string s_innermostFolder;

static void UseFolder(const std::string& path) {
    s_innermostFolder = path;
    Files::SetDataFolder(path.empty() ? "" : path + "/files");
    Settings::Reload();
}

// In memory where there is room: the client waits for the disk after each file that it writes.
static std::string PlaceForFolders() {
    constexpr uintmax_t ROOM = 2ull << 30;
    std::error_code error;
    // A failed query reports the largest possible number as available, so the error has to be
    // checked too.
    bool hasRoom = std::filesystem::space("/dev/shm", error).available > ROOM && !error;
    return hasRoom && !std::getenv("TMPDIR") ? "/dev/shm" : std::filesystem::temp_directory_path();
}

TempFolder::TempFolder() {
    std::string pattern = PlaceForFolders() + "/client-test-XXXXXX";
    if (!mkdtemp(pattern.data())) throw std::runtime_error("no folder for the test: " + pattern);
    m_path = pattern;
    m_outer = s_innermostFolder;
    UseFolder(m_path);
}

TempFolder::~TempFolder() {
    // The client moves out before the folder is deleted.
    UseFolder(m_outer);
    Files::Delete(m_path);
}
