#pragma once

// The small values that the client keeps on the device between runs. Main thread only.
//
// Reading and setting work in memory. At the end of each frame Save() hands what changed to the system: that is cheap,
// and safe from a crash of the client. SaveForGood() also waits for the disk; the main loop calls it at a pause and the
// end.
namespace Settings {

// The fallback answers for a missing key and for a value of another kind.
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetString(std::string_view key, std::string_view fallback = {});

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

void Save();
void SaveForGood();

// From now on the value of this key is enciphered in the file, and so is one that an earlier version stored in the
// clear. To be called at every start, before the key is used.
void MarkSecret(std::string_view key);
// A secret that is in the file but can't be opened just now. It reads as missing, and setting it loses it for good.
bool IsLocked(std::string_view key);

// Forgets what is in memory, also what was not saved and which keys are secret, and reads the current data folder's
// file on the next use.
void Reload();

}  // namespace Settings
