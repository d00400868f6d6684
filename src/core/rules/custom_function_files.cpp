/*
 * Hashes and compares files, writes CSV text, and handles the stored CRC lists and a simple
 * stopwatch for the log. Failures differ: the MD5 helpers and SaveCSVText throw, ComputeSHA256
 * returns an empty string, and the CRC listing only logs.
 */
#include "core/rules/custom_function_files.h"

#include "assets/address_records.h"
#include "assets/mobile_save_load.h"
#include "data/tables/binary_data_define.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

namespace CustomFunction {

std::string ComputeMD5Hash(std::span<const uint8_t> data) {
    return Digest::Md5Hex(data);
}

std::string GetFileHash(const std::string& filePath) {
    auto hash = Digest::Md5HexOfFile(filePath);
    if (!hash) throw Error(fmt::format("The file {} can't be read", filePath));
    return *hash;
}

bool AreFilesIdentical(const std::string& filePath1, const std::string& filePath2) {
    // Digests are compared, not bytes. A file that can't be read throws instead of counting as
    // different.
    return GetFileHash(filePath1) == GetFileHash(filePath2);
}

bool AreFilesIdentical(const std::string& filePath1, std::span<const uint8_t> data) {
    return GetFileHash(filePath1) == ComputeMD5Hash(data);
}

std::string ComputeSHA256(const std::string& filePath) {
    // Empty for a file that is missing or unreadable, so check for that before comparing two
    // results.
    return Files::Exists(filePath) ? Digest::Sha256HexOfFile(filePath).value_or("") : "";
}

void SaveCSVText(const std::string& path, const std::string& fileName, const std::vector<std::string>& lines) {
    std::string text = "\xEF\xBB\xBF";  // by which spreadsheets know the encoding
    // Empty lines are left out, so line numbers in the file may differ from the indexes in
    // `lines`.
    for (const std::string& line : lines)
        if (!line.empty()) text += line + "\n";
    if (!Files::Write(path + "/" + fileName, text)) throw Error(fmt::format("{}/{} can't be written", path, fileName));
}

void ResetTable() {
    MobileSaveLoad::deletBinaryToFile(BinaryDataDefine::startLoadCRC(0));
    MobileSaveLoad::deletBinaryToFile(BinaryDataDefine::fileCRC(0));
}

void ShowStartLoadCRCFileList() {
    try {
        auto list =
            MobileSaveLoad::readBinaryFromFile<OrderedMap<std::string, BundleInfo>>(BinaryDataDefine::startLoadCRC(0));
        if (list) {
            for (const auto& [name, info] : *list) Log::Info("{}", name);
            return;
        }
    } catch (const std::runtime_error& error) {
        // After a read error the message below is logged as well.
        Log::Info("{}", error.what());
    }
    Log::Info("startLoadCRC 파일 없음");
}

void ElapseTimeRecord(bool init) {
    // One start time for all callers. Each call restarts it, so a log line gives the seconds since
    // the previous call, whoever made it.
    static double last = 0;
    double now = Time::RealSinceStart();
    if (!init) Log::Warning("소요시간 : {}", now - last);
    last = now;
}

}  // namespace CustomFunction
