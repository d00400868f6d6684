#pragma once
#include "data/tables/nrbf.h"

// The files that outlive an update of the client: lists, records, charts and pictures, in the folder around the
// client's own. Names may hold a subfolder; one that would lead elsewhere counts as missing.
class MobileSaveLoad {
public:
    static std::string pathForDocumentsFile(std::string_view name);

    // Whoever reads the file finds the old object or the new one, whole, also after a crash.
    template <class T>
    static bool writeBinaryToFile(const std::string& name, const T& object) {
        return WriteMarked(name, Nrbf::Write(object));
    }
    // None when the file is missing; throws when it is damaged or holds something else.
    template <class T>
    static std::optional<T> readBinaryFromFile(const std::string& name) {
        std::optional<std::vector<uint8_t>> bytes = ReadBytes(name);
        if (!bytes) return std::nullopt;
        T object;
        Nrbf::Read(*bytes, object);
        return object;
    }

    // The bytes as they are.
    static bool WriteBytes(const std::string& name, std::span<const uint8_t> bytes);
    static std::optional<std::vector<uint8_t>> ReadBytes(const std::string& name);

    static void CreatePath(const std::string& folder);
    static void deletBinaryToFile(const std::string& name);  // a file, or a folder with everything in it

private:
    static bool WriteMarked(const std::string& name, std::span<const uint8_t> bytes);
};
