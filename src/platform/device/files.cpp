/*
 * Finds the client's two root folders and does its reading, writing, listing and deleting of
 * files. Each root is worked out on first use and kept in a global until a setter changes it. Both
 * Read functions share ReadWhole, and Write fills a temporary file that then takes the place of
 * the old one. Failures of the system calls that matter to the caller go through FileProblem,
 * which logs them.
 */
#include "platform/device/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

#include "platform/scene/log.h"

namespace Files {
namespace {

namespace fs = std::filesystem;

std::string g_dataFolder;
std::string g_builtinFolder;

// The answer is false in every case, so a caller can log and fail in one return. The error number
// comes as an argument because later calls may change errno.
bool FileProblem(const char* action, const std::string& path, int error) {
    Log::Warning("cannot {} {}: {}", action, path, std::strerror(error));
    return false;
}

std::string DefaultDataFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    // Only absolute paths count. With HOME at /home/ann and no XDG_DATA_HOME the result is
    // /home/ann/.local/share/quaveram/files.
    if (data && data[0] == '/') return std::string(data) + "/quaveram/files";
    const char* home = std::getenv("HOME");
    return std::string(home && home[0] == '/' ? home : "/tmp") + "/.local/share/quaveram/files";
}

std::string FindBuiltinFolder() {
    std::error_code error;
    // The link names the running program, so the working directory plays no part. If it cannot be
    // read, the path is empty and the loop below is skipped.
    fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
    // Climbs towards the root: for /src/build/client it tries /src/build/builtin, /src/builtin and
    // /builtin.
    for (fs::path folder = program; !folder.empty(); folder = folder.parent_path()) {
        if (fs::is_directory(folder / "builtin", error)) return folder / "builtin";
        // The root is its own parent; without this the loop would not end.
        if (folder == folder.parent_path()) break;
    }
    return program / "builtin";
}

// An open file that closes itself, also when the reader throws for lack of memory.
class OpenFile {
public:
    OpenFile(const std::string& path, int flags, mode_t mode = 0644)
        : m_handle(::open(path.c_str(), flags | O_CLOEXEC, mode)) {}
    ~OpenFile() { Close(); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    explicit operator bool() const { return m_handle >= 0; }
    int Handle() const { return m_handle; }
    bool Close() {
        // Forgets the handle before closing it, so the destructor cannot close the same number
        // again after the system has given it to another file.
        int handle = std::exchange(m_handle, -1);
        return handle < 0 || ::close(handle) == 0;
    }

    bool WriteAll(std::string_view data) {
        while (!data.empty()) {
            // The system may take only part of the data, so the rest goes round again. A signal
            // that interrupts the call is no failure.
            ssize_t count = ::write(m_handle, data.data(), data.size());
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) return false;
            data.remove_prefix(size_t(count));
        }
        return true;
    }

private:
    int m_handle;
};

template <class Container>
std::optional<Container> ReadWhole(const std::string& path) {
    OpenFile file(path, O_RDONLY);
    if (!file) {
        // ENOTDIR means that a part of the path is a file, so what was asked for is missing here
        // too.
        if (errno != ENOENT && errno != ENOTDIR) FileProblem("open", path, errno);
        return std::nullopt;
    }
    // Zeroed, so that a failing fstat leaves a size of 0 and the reading starts with a buffer of
    // one byte.
    struct stat info {};
    ::fstat(file.Handle(), &info);
    Container data;
    size_t filled = 0;
    // The size is only a hint: the file may grow meanwhile, and some systems report none.
    data.resize(size_t(info.st_size) + 1);
    // The spare byte saves growing: a file of 100 bytes gets a buffer of 101, the first read takes
    // 100, and the second finds the end.
    while (true) {
        ssize_t count = ::read(file.Handle(), data.data() + filled, data.size() - filled);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) {
            FileProblem("read", path, errno);
            return std::nullopt;
        }
        if (count == 0) break;
        filled += size_t(count);
        // The buffer must not stay full: a read with no room would answer 0 and look like the end
        // of the file.
        if (filled == data.size()) data.resize(data.size() * 2);
    }
    data.resize(filled);
    return data;
}

mode_t ModeFor(Access access) {
    return access == Access::OwnerOnly ? 0600 : 0644;
}

// A new name is stored in the folder, not in the file, so the folder needs its own flush for a
// rename to outlast a power cut.
void FlushFolder(const std::string& folder) {
    OpenFile file(folder, O_RDONLY | O_DIRECTORY);
    if (file) ::fsync(file.Handle());
}

}  // namespace

const std::string& DataFolder() {
    if (g_dataFolder.empty()) SetDataFolder(DefaultDataFolder());
    return g_dataFolder;
}

std::string DataParent() {
    return fs::path(DataFolder()).parent_path();
}

void SetDataFolder(const std::string& folder) {
    // The usual folder is not worked out here but by the next call of DataFolder.
    if (folder.empty()) {
        g_dataFolder.clear();
        return;
    }
    // Made absolute so that a later change of working directory does not move it. The trailing
    // slash must go, or parent_path in DataParent would answer the folder itself.
    std::string path = fs::absolute(folder).lexically_normal();
    while (path.size() > 1 && path.back() == '/') path.pop_back();
    CreateFolder(path);
    g_dataFolder = path;
}

const std::string& BuiltinFolder() {
    if (g_builtinFolder.empty()) g_builtinFolder = FindBuiltinFolder();
    return g_builtinFolder;
}

void SetBuiltinFolder(const std::string& folder) {
    g_builtinFolder = folder;
}

std::string BuiltinPath(const std::string& name) {
    std::string path = BuiltinFolder() + "/" + name;
    // The second path is not checked, so a name found in neither place still gets a path under
    // "drawn".
    return Exists(path) ? path : BuiltinFolder() + "/drawn/" + name;
}

std::optional<std::string> ReadBuiltin(const std::string& name) {
    return Read(BuiltinFolder() + "/" + name);
}

std::optional<std::string> JoinInside(std::string_view folder, std::string_view name) {
    // System calls stop at a zero byte, so the name opened would not be the name checked here.
    if (name.find('\0') != name.npos) return std::nullopt;
    std::string path(folder);
    while (path.size() > 1 && path.back() == '/') path.pop_back();
    size_t start = path.size();
    while (!name.empty()) {
        // Archives packed on other systems separate with a backslash, and unpackers there take it as one.
        size_t end = std::min(name.find_first_of("/\\"), name.size());
        std::string_view part = name.substr(0, end);
        name.remove_prefix(std::min(end + 1, name.size()));
        // Dropping empty parts also tames a leading slash: "/a//b" inside "/data" becomes
        // "/data/a/b".
        if (part.empty() || part == ".") continue;
        // Refused even where the way would lead back inside, as in "a/../b".
        if (part == "..") return std::nullopt;
        path.append("/").append(part);
    }
    // Nothing was added, as for "" or "./", and the path would be the folder itself.
    if (path.size() == start) return std::nullopt;
    return path;
}

bool Exists(const std::string& path) {
    std::error_code error;
    return fs::exists(path, error);
}

bool IsFolder(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

uint64_t Size(const std::string& path) {
    std::error_code error;
    if (!fs::is_directory(path, error)) {
        uint64_t size = fs::file_size(path, error);
        return error ? 0 : size;
    }
    uint64_t total = 0;
    for (const std::string& file : ListAllFiles(path)) total += Size(path + "/" + file);
    return total;
}

std::optional<std::string> Read(const std::string& path) {
    return ReadWhole<std::string>(path);
}
std::optional<std::vector<uint8_t>> ReadBytes(const std::string& path) {
    return ReadWhole<std::vector<uint8_t>>(path);
}

bool Write(const std::string& path, std::string_view data, Access access) {
    std::string folder = fs::path(path).parent_path();
    if (!folder.empty() && !CreateFolder(folder)) return false;
    // Beside the target, because a rename replaces a file in one step only within one file system.
    std::string temporary = path + ".temp";
    // A left-over of an interrupted write may carry other rights.
    ::unlink(temporary.c_str());
    OpenFile file(temporary, O_WRONLY | O_CREAT | O_EXCL, ModeFor(access));
    if (!file) return FileProblem("create", temporary, errno);
    // The order matters: the content must be on the disk before the new name points to it, or a
    // crash could leave the name with an incomplete file. Closing is checked as well, since some
    // file systems report a failed write only then.
    if (!file.WriteAll(data) || ::fsync(file.Handle()) != 0 || !file.Close() ||
        ::rename(temporary.c_str(), path.c_str()) != 0) {
        // Kept before the clean-up, which may change errno.
        int error = errno;
        ::unlink(temporary.c_str());
        return FileProblem("write", path, error);
    }
    FlushFolder(folder.empty() ? "." : folder);
    return true;
}

bool Write(const std::string& path, std::span<const uint8_t> data, Access access) {
    return Write(path, std::string_view(reinterpret_cast<const char*>(data.data()), data.size()), access);
}

bool Append(const std::string& path, std::string_view data, Access access) {
    OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND, ModeFor(access));
    if (!file || !file.WriteAll(data) || !file.Close()) return FileProblem("append to", path, errno);
    return true;
}

bool Flush(const std::string& path) {
    // A fresh handle is enough, since fsync works on the file and not on what one handle wrote.
    OpenFile file(path, O_RDONLY);
    if (!file || ::fsync(file.Handle()) != 0) return FileProblem("flush", path, errno);
    return true;
}

bool Move(const std::string& from, const std::string& to) {
    // An existing file at the target is replaced. Between two file systems the call fails, as
    // nothing is copied.
    if (::rename(from.c_str(), to.c_str()) != 0) return FileProblem("move", from, errno);
    return true;
}

bool Delete(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    return !error || FileProblem("delete", path, error.value());
}

bool CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    // The error decides, not the result of create_directories, which is also false when the folder
    // was already there.
    return !error || FileProblem("create the folder", path, error.value());
}

std::vector<std::string> List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    // A folder that cannot be opened gives an empty list. Stepping with increment reports an error
    // where ++ would throw.
    for (fs::directory_iterator it(folder, error), end; !error && it != end; it.increment(error))
        names.push_back(it->path().filename());
    std::sort(names.begin(), names.end());
    return names;
}

std::vector<std::string> ListAllFiles(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::recursive_directory_iterator it(folder, error), end; !error && it != end; it.increment(error)) {
        // Separate from the loop's error, so that one entry that cannot be examined is left out
        // without ending the walk.
        std::error_code ignored;
        if (it->is_regular_file(ignored)) names.push_back(it->path().lexically_relative(folder));
    }
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace Files
