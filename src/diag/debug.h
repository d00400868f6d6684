#pragma once

// Text files in the client's data folder. What the system refuses is thrown at the caller.
class FileRW {
public:
    std::string pathForDocumentsFile(std::string_view filename) const;
    void writeStringToFile(std::string_view str, std::string_view filename) const;  // as one more line
    void writeAddToFile(std::string_view str, std::string_view filename) const { writeStringToFile(str, filename); }
    std::string readStringFromFile(std::string_view filename) const;  // empty for a missing file
};

// Notes that only a developer's build would write down. This one is silent, so they may be made anywhere, on any thread
// and in every frame. What matters to players or to whoever looks after them goes to Log.
class DEBUG {
public:
    static void Log(std::string_view) {}
    static void PrintLog(std::string_view) {}
    static void Assert(bool) {}
    static void Assert(bool, std::string_view) {}
    static void Init(std::string_view) {}
    static inline const FileRW RW;
};
