/*
 * Answers lookups in the shared data tables, each with a fixed result for a missing id: a number,
 * an empty record, an empty list or null. Several lookups also report the id through ErrorPopup.
 * ReadDJInfo and ReadNPCInfo turn rows into users through UserOf, and the box getters rely on
 * ContentsOf to pick the side of a row that fits the player. Nothing here fills the tables, so
 * they have to be loaded first.
 */
#include "data/tables/binary_data_reader.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/error_popup.h"
#include "play/chart_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

static int ValueOr(const OrderedMap<int, int>& table, int key, int otherwise) {
    auto found = table.find(key);
    return found == table.end() ? otherwise : found->second;
}

int BinaryDataReader::GetExp(int level) {
    return ValueOr(dicLevelTable, level, -1);
}

int BinaryDataReader::GetFamExp(int level) {
    return ValueOr(dicFamLevelTable, level, -1);
}

int BinaryDataReader::GetMaxExp() {
    // Takes levels to run from 1 without gaps, so that the number of rows is also the last level:
    // with 50 rows, row 50 is read. An empty table gives 0, not -1.
    return ValueOr(dicLevelTable, int(dicLevelTable.size()), 0);
}

std::shared_ptr<DJInfo> BinaryDataReader::GetDJInfo(int id) {
    if (auto info = dicDJInfoTable.get(id)) return info;
    ErrorPopup::Popup(fmt::format("요청하신 DJ의 정보를 찾을 수 없습니다.{}", id));
    return std::make_shared<DJInfo>();
}

std::shared_ptr<NPCInfo> BinaryDataReader::GetNPCInfo(int id) {
    if (auto info = dicNPCInfoTable.get(id)) return info;
    ErrorPopup::Popup(fmt::format("요청하신 DJ의 정보를 찾을 수 없습니다.{}", id));
    return std::make_shared<NPCInfo>();
}

// Serves DJs and NPCs alike, since both have Costume, DJ_Name and Gender(). Without a costume
// SetBody is left out.
template <class Character>
static std::shared_ptr<UserInfo> UserOf(const Character& character) {
    auto user = std::make_shared<UserInfo>();
    if (const FigureChar* costume = character.Costume.get()) {
        user->SetBody(*costume);
    }
    user->m_nickName = character.DJ_Name;
    user->Gender = character.Gender();
    return user;
}

std::vector<std::shared_ptr<UserInfo>> BinaryDataReader::ReadDJInfo() {
    std::vector<std::shared_ptr<UserInfo>> users;
    for (const auto& [id, info] : dicDJInfoTable)
        if (info) users.push_back(UserOf(*info));
    return users;
}

std::shared_ptr<UserInfo> BinaryDataReader::ReadNPCInfo(int id) {
    std::shared_ptr<UserInfo> user;
    // Compares the ID inside the record, not the key of the table, and runs to the end, so the
    // last match wins. Without a match the result is null, and no popup appears.
    for (const auto& [key, info] : dicNPCInfoTable)
        if (info && info->ID == id) user = UserOf(*info);
    return user;
}

std::shared_ptr<ChallengeReward> BinaryDataReader::GetChallengeReward(GENDER gender, int id) {
    auto reward = dicChallengeRewardTable.get(id);
    if (!reward) {
        ErrorPopup::Popup(fmt::format("도전 정보를 찾을 수 없습니다.{}", id));
        return nullptr;
    }
    // Another gender than these two gets null without a popup.
    return gender == GENDER::FEMALE ? reward->femaleinfo : gender == GENDER::MALE ? reward->maleinfo : nullptr;
}

std::shared_ptr<Keynote_Classic> BinaryDataReader::GetKeynoteClassic(int musicId) {
    auto chart = dicKeynote_Classic.get(musicId);
    if (!chart) ErrorPopup::Popup(fmt::format("요청하신 키노트 정보를 찾을 수 없습니다. ({})", musicId));
    return chart;
}

std::shared_ptr<Keynote_Classic> BinaryDataReader::GetClassic_Tutorial(int tutorialId) {
    auto chart = dicClassic_Tutorial.get(tutorialId);
    if (!chart) ErrorPopup::Popup(fmt::format("요청하신 튜토리얼 정보를 찾을 수 없습니다. ({})", tutorialId));
    return chart;
}

const OrderedMap<int, std::vector<std::shared_ptr<KeyPattern_Classic>>>& BinaryDataReader::GetKeyPattern(int id) {
    // Static, because the method returns a reference that has to outlive the call.
    static const OrderedMap<int, List<KeyPattern_Classic>> none;
    auto found = dicKeyPattern.find(id);
    return found == dicKeyPattern.end() ? none : found->second;
}

// Looked up anew each time: another character may have logged in since.
std::vector<std::shared_ptr<BoxItemInfo>> BinaryDataReader::ContentsOf(
    const OrderedMap<int, List<BoxItemInfo_Couple>>& table, int group) {
    List<BoxItemInfo> contents;
    GENDER gender = PlayerInfo::Inst() ? PlayerInfo::Inst()->m_Gender : GENDER::NONE;
    if (auto found = table.find(group); found != table.end()) {
        for (const auto& line : found->second) {
            // Without a player, or with a gender that is neither of these two, the list stays
            // empty even if the group exists.
            if (gender == GENDER::MALE) contents.push_back(line->maleinfo);
            if (gender == GENDER::FEMALE) contents.push_back(line->femaleinfo);
        }
    }
    return contents;
}

std::optional<int> BinaryDataReader::GetDeviceLatency(const std::string& model, const std::string& version) {
    auto device = dicDeviceLatency.find(model);
    if (device == dicDeviceLatency.end()) return std::nullopt;
    auto latency = device->second.find(version);
    if (latency == device->second.end()) return std::nullopt;
    return latency->second;
}

std::vector<std::string> BinaryDataReader::GetLoadingToolTip(int kind) {
    return dicLoadingToolTip.get(kind);
}
