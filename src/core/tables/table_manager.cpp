/*
 * Answers questions about the loaded tables by key lookup or by scanning rows in table order. It
 * keeps no rows of its own: the names it uses refer to the reader's static tables, and results
 * share the rows with them, so a change to a returned row shows everywhere. SetTableManagerData is
 * the one step that rearranges a table, and it has to run again after each load. A miss gives null
 * or an empty list, except that GetModeInfo and GetBroochABInfo first try a substitute.
 */
#include "core/tables/table_manager.h"

#include "assets/address_records.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "data/catalogue/small_item_records.h"
#include "diag/debug.h"
#include "games/game_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

REFLECT(TableManager, Component)

constinit Ref<TableManager> TableManager::m_Inst;

namespace {

constexpr int PLAINEST_BROOCH = 9000001;

// Rows of a table or list, in its order.
template <class T>
const std::shared_ptr<T>& RowOf(const std::shared_ptr<T>& row) {
    return row;
}
// A map entry yields its value and a list element yields itself, so the scans below work on both
// kinds of table.
template <class Key, class T>
const std::shared_ptr<T>& RowOf(const std::pair<const Key, std::shared_ptr<T>>& entry) {
    return entry.second;
}
// Empty rows are skipped, so a test may use its row without checking it. If several rows match,
// the earliest in the table wins.
template <class Table, class Test>
auto FirstRow(const Table& table, Test test) {
    // The expression inside decltype is never run, so an empty table does no harm. Stripping const
    // and the reference leaves a plain shared pointer that starts as null.
    std::remove_cvref_t<decltype(RowOf(*table.begin()))> none;
    for (const auto& entry : table)
        if (RowOf(entry) && test(*RowOf(entry))) return RowOf(entry);
    return none;
}
// Matches keep the table's order, which the callers that sort afterwards rely on for ties.
template <class Table, class Test>
auto AllRows(const Table& table, Test test) {
    std::vector<std::remove_cvref_t<decltype(RowOf(*table.begin()))>> rows;
    for (const auto& entry : table)
        if (RowOf(entry) && test(*RowOf(entry))) rows.push_back(RowOf(entry));
    return rows;
}

// Both values must match exactly: a count of 3 doesn't fall back to the row for 2.
template <class T>
std::shared_ptr<T> StakeRow(const OrderedMap<int, std::shared_ptr<T>>& table, int userCount, DiceGoodsType goodsType) {
    return FirstRow(table, [&](const T& row) { return row.UserCount == userCount && row.goodsType == goodsType; });
}

}  // namespace

void TableManager::SetTableManagerData() {
    // Sorting works on a copy because the keys inside a map are const. The table is then emptied
    // and refilled in the new order. Modes with Sorting 2, 1, 1 end up with the two 1s first, in
    // their former order, and the 2 last.
    std::vector<std::pair<GAMEMODE, Row<MODEINFO>>> modes(m_ModeTable.begin(), m_ModeTable.end());
    std::ranges::stable_sort(modes, {}, [](const auto& entry) { return entry.second->Sorting; });
    m_ModeTable.clear();
    for (const auto& [mode, info] : modes) m_ModeTable.emplace(mode, info);
}

std::shared_ptr<MODEINFO> TableManager::GetModeInfo(GAMEMODE mode) {
    // NONE borrows the row of INDIVIDUAL_BUBBLE. IsGameModeCheck and IsQuizMode make no such swap
    // and look for NONE itself.
    auto info = m_ModeTable.get(mode == GAMEMODE::NONE ? GAMEMODE::INDIVIDUAL_BUBBLE : mode);
    if (!info) DEBUG::Log(fmt::format("GetModeInfo 정보가 없습니다. {}", EnumName(mode)));
    return info;
}

bool TableManager::IsGameModeCheck(GAMEMODE mode) {
    return m_ModeTable.contains(mode);
}

bool TableManager::IsQuizMode(GAMEMODE mode) {
    auto info = m_ModeTable.get(mode);
    return info && info->ChannelType == ChannelType::Orivel;
}

std::shared_ptr<ABInfo> TableManager::GetTextureABInfo(const std::string& fileName) {
    // The name isn't the key of this table, so it takes a scan, whereas the shared textures are
    // keyed by name.
    for (const auto& [id, info] : m_TextureTable)
        if (info && info->AssetName == fileName) return info;
    return nullptr;
}

std::shared_ptr<ABInfo> TableManager::GetSharedTextureABInfo(const std::string& fileName) {
    return m_SharedTextureTable.get(fileName);
}

std::shared_ptr<ABInfo> TableManager::GetBroochABInfo(int id) {
    auto info = m_BroochTable.get(id);
    // The result can still be null if the table lacks the substitute too.
    return info ? info : m_BroochTable.get(PLAINEST_BROOCH);
}

std::shared_ptr<BalloonInfo> TableManager::GetBalloonInfo(int id) {
    auto info = m_BalloonTable.get(id);
    if (!info) DEBUG::Log(fmt::format("해당하는 ID의 아이템이 없습니다.(GetBalloonInfo) {}", id));
    return info;
}

std::shared_ptr<BalloonInfo> TableManager::GetBalloonInfo_AccID(int id) {
    auto info = FirstRow(m_BalloonTable, [&](const BalloonInfo& row) { return row.Acc_ID == id; });
    if (!info) DEBUG::Log(fmt::format("해당하는 Acc_ID의 아이템이 없습니다.(GetBalloonInfo_AccID) {}", id));
    return info;
}

const std::vector<std::shared_ptr<BalloonAni>>* TableManager::GetBalloonAniInfo(int id, int balloonType) {
    auto balloon = m_BalloonAniTable.find(id);
    if (balloon == m_BalloonAniTable.end()) return nullptr;
    auto frames = balloon->second.find(balloonType);
    // An empty list of frames counts as a miss, so a caller that gets a list can rely on a first
    // frame. The pointer leads into the table itself and holds only while that entry stays there.
    return frames == balloon->second.end() || frames->second.empty() ? nullptr : &frames->second;
}

const std::vector<std::shared_ptr<RareAniInfo>>* TableManager::GetRareAni(const std::string& rareAniTable,
                                                                          FIGURE figure) {
    auto table = Reader::dicRareAniTable.find(rareAniTable);
    if (table == Reader::dicRareAniTable.end()) return nullptr;
    auto effects = table->second.find(figure);
    // Also a pointer into the table, but here the list may be empty.
    return effects == table->second.end() ? nullptr : &effects->second;
}

std::shared_ptr<ScaleItemData> TableManager::GetScaleEventTable(int accItemID, GENDER gender, FIGURE figure) {
    return FirstRow(Reader::listScaleTableData, [&](const ScaleItemData& row) {
        return row.ItemNO == accItemID && row.eGender == gender && row.Figure == figure;
    });
}

std::vector<std::shared_ptr<QUIZ_REWARD_DATA>> TableManager::FindQuizRewardData(int player) {
    return AllRows(m_QuizRewardTable, [&](const QUIZ_REWARD_DATA& row) { return row.Player == player; });
}

std::shared_ptr<DICEOFFATE_MONEY_DATA> TableManager::GetDiceMoneyData(int userCount, DiceGoodsType goodsType) {
    return StakeRow(m_DiceOfFateMoneyTable, userCount, goodsType);
}

std::shared_ptr<YUTGAME_MONEY_DATA> TableManager::GetYutMoneyData(int userCount, DiceGoodsType goodsType) {
    return StakeRow(m_YutGameMoneyTable, userCount, goodsType);
}

std::shared_ptr<ZOO_MONEY_DATA> TableManager::GetZooMoneyData(int userCount, DiceGoodsType goodsType) {
    return StakeRow(m_ZooMoneyTable, userCount, goodsType);
}

std::shared_ptr<QUIZ_MONEY_DATA> TableManager::GetQuizMoneyData(GAMEMODE mode, DiceGoodsType type) {
    // Stakes are nested by mode and then by goods type; a miss at either level gives null.
    auto stakes = m_QuizMoneyData.find(mode);
    return stakes == m_QuizMoneyData.end() ? nullptr : stakes->second.get(type);
}

std::vector<std::shared_ptr<Notice_Attendance>> TableManager::GetNoticeAttendanceData(FIGURE figure) {
    auto rows = AllRows(m_noticeAttendance, [&](const Notice_Attendance& row) { return row.Figure == figure; });
    // Only the list of matches is sorted, not the table. Rows with equal numbers stay in table
    // order.
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->NoticeNum; });
    return rows;
}

std::shared_ptr<Paperdraw> TableManager::GetPaperDrawTable(int index) {
    return FirstRow(Reader::listpaperdraw, [&](const Paperdraw& row) { return row.seq == index; });
}

std::vector<std::shared_ptr<PaperdrawReward>> TableManager::GetPaperDrawRewordTable(int index) {
    return AllRows(Reader::listPaperDrawReward, [&](const PaperdrawReward& row) { return row.paperdraw_seq == index; });
}

std::shared_ptr<NpcDjData> TableManager::GetNpcDjTable(int djUid) {
    return Reader::dicNpcDjData.get(djUid);
}

std::vector<std::shared_ptr<ShopInfoData>> TableManager::GetShopInfoTable() {
    // Closed shops are dropped before the sort, so a position in the result needn't equal the
    // slotID.
    auto rows = AllRows(Reader::listShopInfoData, [](const ShopInfoData& row) { return row.IsShopOpen; });
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->slotID; });
    return rows;
}

std::vector<std::string> TableManager::GetNPCMOnthlyShopIndex() {
    std::vector<std::string> categories;
    // Each category is listed once, where it first appears: rows of A, B, A give A, B.
    for (const auto& row : Reader::listMonthlyShopData)
        if (std::ranges::find(categories, row->Category) == categories.end()) categories.push_back(row->Category);
    return categories;
}

std::vector<std::shared_ptr<MonthlyShopData>> TableManager::GetNPCMonthlyShopTable(const std::string& category) {
    // Without a player the gender is NONE, so only goods marked NONE pass. With a player, those
    // goods pass along with the ones for the player's own gender.
    GENDER gender = PlayerInfo::Inst() ? PlayerInfo::Inst()->m_Gender : GENDER::NONE;
    auto rows = AllRows(Reader::listMonthlyShopData, [&](const MonthlyShopData& row) {
        return row.Category == category && (row.Gender == gender || row.Gender == GENDER::NONE);
    });
    // The last matching row of the table comes first in the result.
    std::ranges::reverse(rows);
    return rows;
}
