/*
 * Reads, writes and deletes files by names that are resolved against Files::DataParent(). Each
 * method first asks pathForDocumentsFile, whose empty answer means a refused name, and leaves the
 * disk alone in that case. The typed templates of the header go through WriteMarked and ReadBytes.
 */
#include "assets/mobile_save_load.h"

#include "platform/device/files.h"
#include "platform/scene/log.h"

std::string MobileSaveLoad::pathForDocumentsFile(std::string_view name) {
    std::optional<std::string> path = Files::JoinInside(Files::DataParent(), name);
    if (!path) Log::Error("\"{}\" names no file of this client", name);
    return path.value_or("");
}

bool MobileSaveLoad::WriteMarked(const std::string& name, std::span<const uint8_t> bytes) {
    std::string path = pathForDocumentsFile(name);
    if (path.empty()) return false;
    // Whoever looks into a player's folder sees by this which file was being written when the client ended.
    std::string lock = path + ".lock";
    Files::CreateFolder(path.substr(0, path.rfind('/')));
    // A lock left by an earlier run goes first, since Append would add to it.
    Files::Delete(lock);
    Files::Append(lock, "writing");
    // On failure the lock stays behind on purpose of the marking: only a finished write removes
    // it.
    if (!Files::Write(path, bytes)) {
        Log::Warning("파일 저장 중 오류 발생: {}", path);
        return false;
    }
    Files::Delete(lock);
    return true;
}

bool MobileSaveLoad::WriteBytes(const std::string& name, std::span<const uint8_t> bytes) {
    std::string path = pathForDocumentsFile(name);
    return !path.empty() && Files::Write(path, bytes);
}

std::optional<std::vector<uint8_t>> MobileSaveLoad::ReadBytes(const std::string& name) {
    std::string path = pathForDocumentsFile(name);
    // A refused name and an unreadable file look the same to the caller.
    return path.empty() ? std::nullopt : Files::ReadBytes(path);
}

void MobileSaveLoad::CreatePath(const std::string& folder) {
    if (std::string path = pathForDocumentsFile(folder); !path.empty()) Files::CreateFolder(path);
}

void MobileSaveLoad::deletBinaryToFile(const std::string& name) {
    if (std::string path = pathForDocumentsFile(name); !path.empty()) Files::Delete(path);
}
