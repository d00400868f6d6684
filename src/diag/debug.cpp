/*
 * Keeps lines of text in files of the data folder: each write appends, so earlier lines stay, and
 * a read gives the whole file.
 */
#include "diag/debug.h"

#include "platform/device/files.h"
#include "platform/scene/entity.h"

std::string FileRW::pathForDocumentsFile(std::string_view filename) const {
    return fmt::format("{}/{}", Files::DataFolder(), filename);
}

void FileRW::writeStringToFile(std::string_view str, std::string_view filename) const {
    std::string path = pathForDocumentsFile(filename);
    if (!Files::Append(path, fmt::format("{}\n", str))) throw Error(path + " can't be written");
}

std::string FileRW::readStringFromFile(std::string_view filename) const {
    std::string path = pathForDocumentsFile(filename);
    // Checked first, so that only a file that exists and still can't be read ends in an Error.
    if (!Files::Exists(path)) return "";
    std::optional<std::string> text = Files::Read(path);
    if (!text) throw Error(path + " can't be read");
    constexpr std::string_view MARK = "\xEF\xBB\xBF";  // that some editors put before UTF-8
    return text->starts_with(MARK) ? text->substr(MARK.size()) : *text;
}
