/*
 * Keeps the client's small values in Settings, and its longer lists in binary files through
 * MobileSaveLoad. Nothing is cached here, so a setter and its getter are joined only by using the
 * same key or file. Values that can go stale or be damaged, such as the game mode and the market's
 * texts, are checked when they are read, and give way to a usual value or to none. A change of
 * account clears the personal part of both stores.
 */
#include "app/player_prefs_manager.h"

#include "app/scene_type.h"
#include "app/server.h"
#include "assets/mobile_save_load.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/tables/table_manager.h"
#include "data/inventory/item_table_class.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "room/custom_function_rooms.h"
#include "shop/market/market_records.h"

void PlayerPrefsManager::ProtectSecrets() {
    // RoomPassword is also the key of SetRoomPassword further down, so the two names have to stay
    // the same.
    for (const char* key : {"Network_Key", "UniqueIdentifier", "RoomPassword"}) Settings::MarkSecret(key);
}

void PlayerPrefsManager::BelongTo(uint32_t uid) {
    constexpr const char* OWNER = "AccountUID";
    // Without a stored owner the default is the uid itself, so the first log-in on a device counts
    // as the same account and deletes nothing. Both sides are converted to int in the same way, so
    // large uids compare correctly too.
    bool isAnother = Settings::GetInt(OWNER, int(uid)) != int(uid);
    Settings::SetInt(OWNER, int(uid));
    if (!isAnother) return;
    for (const char* key : {"Addressee", "AddresseeNames", "GreatExplorer", "RankingMatchGrade", "RankingMatchRank",
                            // which achievements have been reported
                            "SuccessTutorial_Bubble", "SuccessTutorial_Classic", "SuccessPlay_Bubble",
                            "SuccessPlay_BubbleTeam", "SuccessPlay_Classic", "SuccessPlay_Classic_Team"})
        Settings::Delete(key);
    // The contacts lie in a file and not in Settings, so they are emptied by writing an empty
    // list.
    SetConnectionUserNameList({});
}

bool PlayerPrefsManager::GetBoolean(std::string_view key) {
    return Settings::GetInt(key) == 1;
}
void PlayerPrefsManager::SetBoolean(std::string_view key, bool flag) {
    Settings::SetInt(key, flag ? 1 : 0);
}

// Each use defines a setter and a getter for one key, and `absent` is what the getter gives when
// the key was never written. Set and Get may be the same name, as for MarketPriceKey: the two are
// then overloads, told apart by the int parameter.
#define INT_SETTING(Set, Get, key, absent)    \
    void PlayerPrefsManager::Set(int value) { \
        Settings::SetInt(key, value);         \
    }                                         \
    int PlayerPrefsManager::Get() {           \
        return Settings::GetInt(key, absent); \
    }
#define TEXT_SETTING(Set, Get, key)                          \
    void PlayerPrefsManager::Set(const std::string& value) { \
        Settings::SetString(key, value);                     \
    }                                                        \
    std::string PlayerPrefsManager::Get() {                  \
        return Settings::GetString(key);                     \
    }

INT_SETTING(SetShufflePlayList, GetShufflePlayListFlag, "PlayListShuffle", -1)
INT_SETTING(SetDanceSeed, GetDanceSeed, "DanceSeed", -1)
INT_SETTING(SetLuckyCoinCount, GetLuckyCoinCount, "LuckyCoinCount", 0)
INT_SETTING(SetExplorerModeLevel, GetExplorerModeLevel, "ExplorerModeLevel", -1)
INT_SETTING(SetSettingMusicBPMSelection, GetSettingMusicBPMSelection, "Setting_BPMSection", -1)
INT_SETTING(SetSettingLevelSelection, GetSettingLevelSelection, "Setting_LevelSection", -1)
INT_SETTING(SetSettingRandomMusic, GetSettingRandomMusic, "Setting_Random_Music", 0)
INT_SETTING(SetSettingRandomStage, GetSettingRandomStage, "Setting_Random_Stage", 0)
INT_SETTING(SetSettingMusicID, GetSettingMusicID, "Setting_MusicID", 0)
INT_SETTING(SetSettingStage, GetSettingStage, "Setting_Stage", 0)
INT_SETTING(SetRoomNumber, GetRoomNumber, "RoomNumber", 0)
INT_SETTING(SetFamBackgroundItemID, GetFamBackgroundItemID, "FamBackgroundItemID", 0)
INT_SETTING(SetFamSkinItemID, GetFamSkinItemID, "FamSkinItemID", 0)
INT_SETTING(MarketPriceKey, MarketPriceKey, MarketUI_INI::ITEM_PRICE_KEY, 0)
INT_SETTING(MarketPriceSort, MarketPriceSort, MarketUI_INI::ITEM_PRICE_SORT, 0)
TEXT_SETTING(SetStartTime, GetStartTime, "StartTime")
TEXT_SETTING(SetLantacyedStartTime, GetLantancyedStartTime, "LantacyedStartTime")
TEXT_SETTING(SetPlayedMusicTime, GetPlayedMusicTime, "PlayedMusicTime")
TEXT_SETTING(SetRoomName, GetRoomName, "RoomNameStr")
TEXT_SETTING(SetRoomPassword, GetRoomPassword, "RoomPassword")
TEXT_SETTING(SetWhaleResultMsg, GetWhaleResultMsg, "WhaleMsg")

#undef INT_SETTING
#undef TEXT_SETTING

bool PlayerPrefsManager::HasStartTime() {
    return Settings::Has("StartTime");
}
bool PlayerPrefsManager::HasSettingStage() {
    return Settings::Has("Setting_Stage");
}
void PlayerPrefsManager::SetAllDownload(bool isOn) {
    SetBoolean("AllDownloadFlag", isOn);
}
bool PlayerPrefsManager::GetAllDownload() {
    return GetBoolean("AllDownloadFlag");
}
void PlayerPrefsManager::SetGreatExplorer(bool onRecord) {
    Settings::SetInt("GreatExplorer", onRecord ? 1 : 2);
}
int PlayerPrefsManager::GetGreatExplorer() {
    return Settings::GetInt("GreatExplorer");
}
void PlayerPrefsManager::SetRotationRoomGameMode(GAMEMODE mode) {
    Settings::SetInt("RotationRoomGameMode", int(mode));
}
GAMEMODE PlayerPrefsManager::GetRotationRoomGameMode() {
    return GAMEMODE(Settings::GetInt("RotationRoomGameMode"));
}

// Asks for the key first, so that a stored empty text still comes back as a text and only a
// missing key gives none.
static std::optional<std::string> StoredText(std::string_view key) {
    if (!Settings::Has(key)) return std::nullopt;
    return Settings::GetString(key);
}

void PlayerPrefsManager::SetPlayListData(const std::string& data) {
    Settings::SetString("PlayListData", data);
}
std::optional<std::string> PlayerPrefsManager::GetPlayListData() {
    return StoredText("PlayListData");
}

// While there is no Server instance the answer is false, and the ordinary key and mode apply.
static bool IsOnQuizServer() {
    Ref<Server> server = Server::Inst();
    return server && server->currentServer() == ServerType::Quiz;
}
// The two kinds of server have a key each, so choosing a mode on one leaves the choice for the
// other as it was.
static const char* GameModeKey() {
    return IsOnQuizServer() ? "Setting_GameMode_Quiz" : "Setting_GameMode";
}
static GAMEMODE UsualGameMode() {
    return IsOnQuizServer() ? GAMEMODE::QUIZ_KING : GAMEMODE::INDIVIDUAL_BUBBLE;
}

// The mode is checked against the current server before it is stored: a quiz mode set on an
// ordinary server is saved as INDIVIDUAL_BUBBLE, an ordinary one on a quiz server as QUIZ_KING.
void PlayerPrefsManager::SetSettingGameMode(GAMEMODE mode) {
    bool belongsHere = TableManager::IsQuizMode(mode) == IsOnQuizServer();
    Settings::SetInt(GameModeKey(), int(belongsHere ? mode : UsualGameMode()));
}

// Checks the stored mode anew at each reading, since what is on offer and the player's fam may
// have changed after it was saved. A mode that fails any of the checks is replaced in the answer,
// but the stored value stays.
GAMEMODE PlayerPrefsManager::GetSettingGameMode() {
    auto mode = GAMEMODE(Settings::GetInt(GameModeKey(), int(UsualGameMode())));
    bool belongsHere = TableManager::IsQuizMode(mode) == IsOnQuizServer();
    // On a quiz server the first check is enough; elsewhere the mode must also pass
    // PlayableThisMode.
    bool isOffered =
        TableManager::IsGameModeCheck(mode) && (IsOnQuizServer() || CustomFunction::PlayableThisMode(mode));
    // A fam mode chosen while the player was in a fam no longer counts once m_IsFam is false.
    // PlayerInfo has to exist by now.
    bool isOfFormerFam = CustomFunction::CheckFamMode(mode) && !PlayerInfo::Inst()->m_IsFam;
    return belongsHere && isOffered && !isOfFormerFam ? mode : UsualGameMode();
}

bool PlayerPrefsManager::HasKeySettingGameMode() {
    return Settings::Has(GameModeKey());
}

// One method for both directions, chosen by whether the name is empty. A stored name that matches
// no SCENE reads as SCENE::NONE; the -1 after storing only fills the return value.
int PlayerPrefsManager::PrevScene(const std::string& prevScene) {
    if (prevScene.empty()) return int(EnumFromName<SCENE>(Settings::GetString("PrevScene")).value_or(SCENE::NONE));
    Settings::SetString("PrevScene", prevScene);
    return -1;
}

void PlayerPrefsManager::SetPlayerTransform(float pos_x, float, float pos_z, float rot_x, float, float rot_z) {
    Settings::SetFloat("Pos_X", pos_x);
    Settings::SetFloat("Pos_Z", pos_z);
    Settings::SetFloat("Ros_X", rot_x);
    Settings::SetFloat("Ros_Z", rot_z);
}

// The y parts are taken from the arguments themselves, so the caller has to fill them in before
// the call.
void PlayerPrefsManager::GetPlayerTransform(glm::vec3& pos, glm::vec3& rot) {
    pos = {Settings::GetFloat("Pos_X"), pos.y, Settings::GetFloat("Pos_Z")};
    rot = {Settings::GetFloat("Ros_X"), rot.y, Settings::GetFloat("Ros_Z")};
}

// Numbers joined by a separator; none when something else stands between two of them.
static std::optional<std::vector<int>> ReadNumbers(std::string_view text, char separator, size_t count) {
    std::vector<int> numbers;
    for (const std::string& field : Text::Split(text, separator)) {
        std::optional<int> number = Culture::ParseInt(field);
        if (!number) return std::nullopt;
        numbers.push_back(*number);
    }
    // Too few or too many numbers are refused as well, so callers may use every index below
    // `count` without a check: "1|25|2|0" passes for a count of 4, "1|25" doesn't.
    if (numbers.size() != count) return std::nullopt;
    return numbers;
}

// The reader below relies on this order of the fields. Table type 1, item 25, price type 2 and
// sort option 0 are stored as "1|25|2|0".
void PlayerPrefsManager::MarketSearchHistory(const MarketReqSearch& data) {
    Settings::SetString(MarketUI_INI::SEARCH_PREFAB_KEY, fmt::format("{}|{}|{}|{}", int(data.tableType), data.itemID,
                                                                     int(data.pricetype), data.sortOption));
}

std::optional<MarketReqSearch> PlayerPrefsManager::MarketSearchHistory() {
    auto numbers = ReadNumbers(Settings::GetString(MarketUI_INI::SEARCH_PREFAB_KEY), '|', 4);
    if (!numbers) return std::nullopt;
    MarketReqSearch search;
    search.tableType = TABLE_TYPE((*numbers)[0]);
    search.itemID = (*numbers)[1];
    search.pricetype = PRICE_TYPE((*numbers)[2]);
    search.sortOption = (*numbers)[3];
    return search;
}

// Reads the stored list, moves or adds the item to its front and writes everything back. Adding B
// to A, B, C gives B, A, C.
void PlayerPrefsManager::AddMarketHistory(const ItemTableClass& table) {
    std::vector<ItemTableClass> items = AddMarketHistory().value_or(std::vector<ItemTableClass>());
    auto known = std::ranges::find_if(
        items, [&](const ItemTableClass& item) { return item.ID == table.ID && item.TableType == table.TableType; });
    // An item is the same only if both ID and table type agree, so equal IDs from different tables
    // stay separate entries.
    if (known != items.end()) items.erase(known);
    items.insert(items.begin(), table);
    // A call makes the list longer by one at most, so dropping a single item from the old end
    // keeps the limit.
    if (items.size() > MarketUI_INI::MARKET_ADD_MAXCOUNT) items.pop_back();
    std::string text;
    // The separator follows every entry, the last one too: table type 3 with ID 120 becomes
    // "3_120|". An empty piece behind it does no harm, because it can't yield two numbers.
    for (const ItemTableClass& item : items) text += fmt::format("{}_{}|", int(item.TableType), item.ID);
    Settings::SetString(MarketUI_INI::ADD_MARKET_KEY, text);
}

// None means that the key was never written; a stored text without a readable entry gives an empty
// list. An unreadable entry is left out and the others are kept, unlike the search, which is given
// up as a whole.
std::optional<std::vector<ItemTableClass>> PlayerPrefsManager::AddMarketHistory() {
    auto text = StoredText(MarketUI_INI::ADD_MARKET_KEY);
    if (!text) return std::nullopt;
    std::vector<ItemTableClass> items;
    for (const std::string& field : Text::Split(*text, '|'))
        if (auto numbers = ReadNumbers(field, '_', 2)) items.emplace_back(TABLE_TYPE((*numbers)[0]), (*numbers)[1]);
    return items;
}

// A damaged list counts as none.
template <class T>
static std::optional<std::vector<T>> ReadList(const char* file) {
    // Only Nrbf::Error counts as damage. Any other exception goes on to the caller.
    try {
        return MobileSaveLoad::readBinaryFromFile<std::vector<T>>(file);
    } catch (const Nrbf::Error& error) {
        Log::Warning("The list {} is damaged: {}", file, error.what());
        return std::nullopt;
    }
}

static PlayerPrefsManager::IntList ListFile(const char* file, const PlayerPrefsManager::IntList& data) {
    // None asks for reading. An empty list is still a list, and is written over the old one.
    if (!data) return ReadList<int>(file);
    MobileSaveLoad::writeBinaryToFile(file, *data);
    return std::nullopt;
}

PlayerPrefsManager::IntList PlayerPrefsManager::UseEmotionList(const IntList& data) {
    constexpr size_t most = 50;
    if (!data || data->size() <= most) return ListFile(useEmotionListfile, data);
    // The newest come first, so the cut takes the oldest: of 60 entries the last 10 are dropped.
    // The shortened list is a copy, and the caller's stays whole.
    return ListFile(useEmotionListfile, std::vector(data->begin(), data->begin() + most));
}

PlayerPrefsManager::IntList PlayerPrefsManager::BookMarkEmotionList(const IntList& data) {
    return ListFile(bookMarkEmotionFile, data);
}

PlayerPrefsManager::IntList PlayerPrefsManager::loginTexWaightList(const IntList& data) {
    return ListFile(loginTexWaightFile, data);
}

void PlayerPrefsManager::SetConnectionUserNameList(const std::vector<std::string>& names) {
    MobileSaveLoad::writeBinaryToFile(ConnectionUserNameListPath, names);
}

std::optional<std::vector<std::string>> PlayerPrefsManager::GetConnectionUserNameList() {
    return ReadList<std::string>(ConnectionUserNameListPath);
}
