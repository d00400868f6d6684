/*
 * Builds the paths and file names under which content is found, and turns texts of the background
 * sheet into enum values. The folder paths and GetResourcePath share Version::RootPath, so a
 * change of it moves them together.
 */
#include "data/tables/binary_data_define.h"

#include "app/version.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"

std::string BinaryDataDefine::resourcePath(std::string_view name) {
    return fmt::format("/{}/{}/packresource/{}", Version::RootPath, os, name);
}

std::string BinaryDataDefine::fileResourcePath(std::string_view name) {
    return fmt::format("/{}/{}/fileresource/{}", Version::RootPath, os, name);
}

std::string BinaryDataDefine::GetResourcePath(std::string path) {
    std::string_view from = defaultRootPath, to = Version::RootPath;
    // The search goes on behind the inserted text, so a root path that itself contains quaveram
    // isn't replaced over and over.
    for (size_t place = path.find(from); place != std::string::npos; place = path.find(from, place + to.size()))
        path.replace(place, from.size(), to);
    return path;
}

std::string BinaryDataDefine::Numbered(const char* name, int index) {
    return index == 0 ? fmt::format("{}.bytes", name) : fmt::format("{}{}.bytes", name, index);
}

BGType BinaryDataDefine::StringToBGType(std::string_view name, int id) {
    if (name == "Figure") return BGType::Figure_Classic;
    if (name == "Hammer") return BGType::Mole_Classic;
    // These have no text of their own in the sheets.
    static constexpr std::string_view Unnamed[] = {"Standard", "Figure_Classic", "Mole_Classic", "Liar", "None"};
    std::optional<BGType> type = EnumFromName<BGType>(name);
    // A name from Unnamed counts as unknown although the enum may have it: Liar with id 5 gives
    // BGType(4).
    if (type && std::ranges::find(Unnamed, name) == std::end(Unnamed)) return *type;
    return BGType(id - 1);
}

GAMEMODE BinaryDataDefine::StringToBGTextureMode(std::string_view name) {
    if (name == "RANK_BUBBLE") return GAMEMODE::RANK_BUBBLE;
    if (name == "RANK_CLASSIC") return GAMEMODE::RANK_CLASSIC;
    return GAMEMODE::NONE;
}
