#pragma once

// The device's files. Paths and names are UTF-8. A failed operation answers false or none and has written the reason
// to the log; a missing file is no failure when reading or deleting.
namespace Files {

// The client's own folder that outlives a run, and the folder around it, which holds what is shared between versions:
// downloaded lists, charts and pictures. Both exist after the call.
const std::string& DataFolder();
std::string DataParent();
// Another folder, for tests and for a second client on one computer; an empty name goes back to the usual one.
void SetDataFolder(const std::string& folder);

// What ships inside the program: the folder "builtin" beside it or, in a source tree, above it.
const std::string& BuiltinFolder();
void SetBuiltinFolder(const std::string& folder);
// Of a file there, or else among the pictures that the build has drawn.
std::string BuiltinPath(const std::string& name);
std::optional<std::string> ReadBuiltin(const std::string& name);

// The path of `name` inside `folder`, for names that come from a server or an archive: none when the name would lead
// out of the folder.
std::optional<std::string> JoinInside(std::string_view folder, std::string_view name);

bool Exists(const std::string& path);
bool IsFolder(const std::string& path);
// Bytes of a file, or of everything in a folder; 0 when there is none.
uint64_t Size(const std::string& path);

std::optional<std::string> Read(const std::string& path);
std::optional<std::vector<uint8_t>> ReadBytes(const std::string& path);

enum class Access { Everyone, OwnerOnly };

// Whoever reads the path finds the old content or the new one, whole, also after a crash. Creates missing folders.
bool Write(const std::string& path, std::string_view data, Access access = Access::Everyone);
bool Write(const std::string& path, std::span<const uint8_t> data, Access access = Access::Everyone);
// Adds to the end of the file without waiting for the disk.
bool Append(const std::string& path, std::string_view data, Access access = Access::Everyone);
// Waits until the disk holds what was written to the file.
bool Flush(const std::string& path);
bool Move(const std::string& from, const std::string& to);

// A file, or a folder with everything in it. True when nothing of that name is left.
bool Delete(const std::string& path);
bool CreateFolder(const std::string& path);
// Names in the folder, sorted.
std::vector<std::string> List(const std::string& folder);
// Every file in the folder and its subfolders, as sorted paths relative to it.
std::vector<std::string> ListAllFiles(const std::string& folder);

}  // namespace Files
