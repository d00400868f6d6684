#pragma once

enum class GAMEMODE : int;
struct ItemTableClass;
struct MarketReqSearch;

// The one place for the small values that the client keeps between runs. Keys are part of the stored data: they never
// change. Every getter has an answer for a key that was never written.
class PlayerPrefsManager {
public:
    // Keys, identifiers and passwords are enciphered on the device, older clear values too. Called first at every
    // start.
    static void ProtectSecrets();

    // An account has logged in. It finds the device's settings, but not whom another one wrote to, its contacts, ranks
    // and achievements.
    static void BelongTo(uint32_t uid);

    // Flags are stored as 1; anything else is off.
    static bool GetBoolean(std::string_view key);
    static void SetBoolean(std::string_view key, bool flag);

    // Music.
    static void SetShufflePlayList(int flag);
    static int GetShufflePlayListFlag();  // -1 when never chosen
    static void SetPlayListData(const std::string& data);
    static std::optional<std::string> GetPlayListData();

    // The game that is starting, as the server announced it.
    static void SetDanceSeed(int seed);
    static int GetDanceSeed();  // -1 without one
    static void SetLuckyCoinCount(int count);
    static int GetLuckyCoinCount();
    static void SetStartTime(const std::string& time);
    static std::string GetStartTime();
    static bool HasStartTime();
    static void SetLantacyedStartTime(const std::string& time);
    static std::string GetLantancyedStartTime();
    static void SetPlayedMusicTime(const std::string& time);
    static std::string GetPlayedMusicTime();
    static void SetExplorerModeLevel(int level);
    static int GetExplorerModeLevel();  // -1 when never chosen

    // The options of the last room, for the next one.
    static void SetSettingMusicBPMSelection(int band);
    static int GetSettingMusicBPMSelection();
    static void SetSettingLevelSelection(int band);
    static int GetSettingLevelSelection();
    static void SetSettingRandomMusic(int isOn);
    static int GetSettingRandomMusic();
    static void SetSettingRandomStage(int isOn);
    static int GetSettingRandomStage();
    static void SetSettingMusicID(int id);
    static int GetSettingMusicID();
    static void SetSettingStage(int id);
    static int GetSettingStage();
    static bool HasSettingStage();
    // Quiz servers have a game mode of their own; a mode that doesn't belong to the server gives way to its usual one.
    static void SetSettingGameMode(GAMEMODE mode);
    static GAMEMODE GetSettingGameMode();
    static bool HasKeySettingGameMode();
    static void SetRotationRoomGameMode(GAMEMODE mode);
    static GAMEMODE GetRotationRoomGameMode();

    // Rooms.
    static void SetRoomName(const std::string& name);
    static std::string GetRoomName();
    static void SetRoomNumber(int number);
    static int GetRoomNumber();
    static void SetRoomPassword(const std::string& password);
    static std::string GetRoomPassword();
    // The player's place in the waiting room, without heights: those stay as the caller has them.
    static void SetPlayerTransform(float pos_x, float pos_y, float pos_z, float rot_x, float rot_y, float rot_z);
    static void GetPlayerTransform(glm::vec3& pos, glm::vec3& rot);
    static void SetWhaleResultMsg(const std::string& msg);
    static std::string GetWhaleResultMsg();

    // With a scene's name it is stored; without one the stored scene's number comes back, or -1.
    static int PrevScene(const std::string& prevScene);
    static void SetAllDownload(bool isOn);
    static bool GetAllDownload();

    // The player's own fam, as last seen.
    static void SetFamBackgroundItemID(int id);
    static int GetFamBackgroundItemID();
    static void SetFamSkinItemID(int id);
    static int GetFamSkinItemID();
    // 1: on the explorers' record list, 2: no longer, 0: never known.
    static void SetGreatExplorer(bool onRecord);
    static int GetGreatExplorer();

    // The market's last choices. A stored text that can't be read counts as none.
    static void MarketPriceKey(int value);
    static int MarketPriceKey();
    static void MarketPriceSort(int value);
    static int MarketPriceSort();
    static void MarketSearchHistory(const MarketReqSearch& data);
    static std::optional<MarketReqSearch> MarketSearchHistory();
    static void AddMarketHistory(const ItemTableClass& table);  // newest first, each item once
    static std::optional<std::vector<ItemTableClass>> AddMarketHistory();

    // Lists in files of their own. With a list they write it and return none.
    using IntList = std::optional<std::vector<int>>;
    static IntList UseEmotionList(const IntList& data);  // the latest 50, the last used first
    static IntList BookMarkEmotionList(const IntList& data);
    static IntList loginTexWaightList(const IntList& data);
    static void SetConnectionUserNameList(const std::vector<std::string>& names);
    static std::optional<std::vector<std::string>> GetConnectionUserNameList();

    static constexpr const char* ConnectionUserNameListPath = "connectionusernamelist.bytes";
    static constexpr const char* useEmotionListfile = "useEmotionList.bytes";
    static constexpr const char* bookMarkEmotionFile = "bookMarkEmotionFile.bytes";
    static constexpr const char* loginTexWaightFile = "logintexwaigth.bytes";
};
