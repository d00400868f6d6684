#pragma once

enum class BGType : int;
enum class GAMEMODE : int;

// What the content servers call things: folders, lists, the table bundle and every table in it.
struct BinaryDataDefine {
    static constexpr const char* os = "android";
    static constexpr const char* defaultRootPath = "quaveram";
    static constexpr const char* updatePath = "update";  // ends the name of the patch servers' root folder
    static constexpr const char* binaryTableFile = "binarytable.abpack";
    static constexpr const char* UpdateBundleListFile = "updatebundlelist.bytes";
    static constexpr const char* dataVolumesFile = "volumes.bytes";
    static constexpr int NUM_DAFAULT_TEXTURE = 10;      // season backgrounds
    static constexpr int NUM_OF_DUMMY_BINARY_FILE = 5;  // copies of each list on the servers

    // The paths of a file in the two content folders.
    static std::string resourcePath(std::string_view name);
    static std::string fileResourcePath(std::string_view name);
    // The path of an asset's address with this build's root folder.
    static std::string GetResourcePath(std::string path);

    static const char* HashData() { return "binaryhashdata.bytes"; }
    static const char* storagedStartLoadCRC() { return "storagedstartloadcrc.bytes"; }
    static const char* storagedFileCRC() { return "storagedfilecrc.bytes"; }
    // The copies of the lists; the first has no number.
    static std::string startLoadCRC(int index) { return Numbered("startloadcrc", index); }
    static std::string fileCRC(int index) { return Numbered("filecrc", index); }
    static std::string normalBundlePathFile(int index) { return Numbered("normalbundlepath", index); }
    static std::string animationBundlePathFile(int index) { return Numbered("animationbundlepath", index); }

    // The columns of the background sheet. An unknown background is the one before the row's id.
    static BGType StringToBGType(std::string_view name, int id);
    static GAMEMODE StringToBGTextureMode(std::string_view name);

#define TABLE(name, asset, ...) static constexpr const char* name = asset;
#define PAIR(name, asset, ...) static constexpr const char* name = asset;
#define RECIPES(name, asset, ...) static constexpr const char* name = asset;
#define AGAIN(...)
#define SECOND(...)
#define MERGED(...)
#define STEP(...)
#include "data/tables/table_list.inc"
#undef TABLE
#undef PAIR
#undef RECIPES
#undef AGAIN
#undef SECOND
#undef MERGED
#undef STEP
    // One for each band of tempos.
    static constexpr std::array<const char*, 6> DanceTables = {"dancetable_69",  "dancetable_87",  "dancetable_106",
                                                               "dancetable_128", "dancetable_155", "dancetable_192"};
    static constexpr const char* MusicListTable_Base = "musiclisttable_base";
    static constexpr const char* WaitingRoomName = "waitingroomname";
    static constexpr const char* WaitingRoomName_Quiz = "waitingroomname_quiz";
    static constexpr const char* ItemDB = "db_item";  // a database, not a table

private:
    static std::string Numbered(const char* name, int index);
};
