#pragma once

// Digests of files, and the small files that tests and reports write.
namespace CustomFunction {

std::string ComputeMD5Hash(std::span<const uint8_t> data);
std::string GetFileHash(const std::string& filePath);  // throws for a file that can't be read
bool AreFilesIdentical(const std::string& filePath1, const std::string& filePath2);
bool AreFilesIdentical(const std::string& filePath1, std::span<const uint8_t> data);
std::string ComputeSHA256(const std::string& filePath);  // empty for a file that can't be read

// One line for each text that isn't empty. Throws when it can't be written.
void SaveCSVText(const std::string& path, const std::string& fileName, const std::vector<std::string>& lines);

// The next start loads every table again.
void ResetTable();
void ShowStartLoadCRCFileList();
// A stopwatch for the log: the time since the last call.
void ElapseTimeRecord(bool init);

}  // namespace CustomFunction
