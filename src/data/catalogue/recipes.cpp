// The recipes of alchemy and dyeing. They come from the item database; when that is missing, from the table.
#include <sqlite3.h>

#include "core/rules/custom_function_items.h"
#include "data/catalogue/item_table.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/log.h"

namespace {

// Lets the unique_ptr close the connection. SQLite refuses to close one that still has unfinalized
// statements, which is why Query finalizes its statement before it returns.
struct CloseDatabase {
    void operator()(sqlite3* database) const { sqlite3_close(database); }
};
// Shared by all ItemTable objects, as loading and unloading are static. Null means that the
// searches below use the rows of BinaryDataReader instead.
std::unique_ptr<sqlite3, CloseDatabase> g_itemDBConnection;

// Finds a column by its exact name, since SELECT * leaves the order of the columns to the
// database. Gives -1 when the row has no such column.
int ColumnOf(sqlite3_stmt* row, const std::string& name) {
    for (int column = 0; column < sqlite3_column_count(row); ++column)
        if (name == sqlite3_column_name(row, column)) return column;
    return -1;
}

// A column that holds NULL reads as 0.
int NumberOf(sqlite3_stmt* row, const std::string& name) {
    return sqlite3_column_int(row, ColumnOf(row, name));
}

// Copies the text, because SQLite's pointer lasts only until the statement moves on or is
// finalized. NULL becomes an empty string.
std::string TextOf(sqlite3_stmt* row, const std::string& name) {
    const unsigned char* text = sqlite3_column_text(row, ColumnOf(row, name));
    return text ? reinterpret_cast<const char*>(text) : "";
}

// Builds a recipe from the row on which the statement stands. Everything is copied, so the recipe
// outlives both the statement and the connection.
std::shared_ptr<CompositionTable> RecipeOf(sqlite3_stmt* row) {
    auto recipe = std::make_shared<CompositionTable>();
    recipe->Composutuon_Seq = NumberOf(row, "composition_seq");
    recipe->Delivery_Type = NumberOf(row, "delivery_type");
    recipe->isDrawing = NumberOf(row, "is_drawing");
    recipe->Sender = TextOf(row, "sender");
    recipe->composition_Type = NumberOf(row, "composition_type");
    recipe->Subject = TextOf(row, "subject");
    recipe->message = TextOf(row, "message");
    recipe->rewardItemType = eItemType(NumberOf(row, "reward_item_type"));
    recipe->rewardItem_Seq = NumberOf(row, "reward_item_seq");
    int owner = NumberOf(row, "reward_item_owner");
    // 1, 2 and 3 are the limited periods Day1, Day7 and Day30. Any other number counts as
    // unlimited: 2 gives Day7, while 0 and 7 both give UNLIMITED.
    recipe->rewardItem_owner = owner >= 1 && owner <= 3 ? DAY(owner) : DAY::UNLIMITED;
    recipe->ElementTotal = NumberOf(row, "element_total");
    // The columns count their places from 1 and the array from 0, so index 0 is filled from
    // item_seq_1 and its neighbours. A material is created even for a place that the recipe leaves
    // unused, so here, unlike in rows of the table, no entry is null.
    for (size_t i = 0; i < recipe->matrials.size(); ++i) {
        std::string place = std::to_string(i + 1);
        auto material = std::make_shared<Composition_MatrialData>();
        material->isGroup = NumberOf(row, "is_group_sn_" + place) != 0;
        material->id = NumberOf(row, "item_seq_" + place);
        material->itemType = eItemType(NumberOf(row, "item_type_" + place));
        material->itemCount = NumberOf(row, "item_count_" + place);
        recipe->matrials[i] = material;
    }
    return recipe;
}

// Runs a search on the open connection, which the caller has to check first. The values are bound
// in order to ?1, ?2 and so on; the condition becomes part of the SQL text and so should hold
// placeholders instead of values. A failure is logged and gives the rows read up to then, possibly
// none.
std::vector<std::shared_ptr<CompositionTable>> Query(const std::string& condition, std::initializer_list<int> values) {
    std::vector<std::shared_ptr<CompositionTable>> recipes;
    std::string text = fmt::format("SELECT * FROM {} WHERE {}", BinaryDataDefine::CompositionTable, condition);
    sqlite3_stmt* statement = nullptr;
    // When this fails, the statement stays null: the bindings then have no effect, the loop is
    // skipped and finalizing does nothing, so the one error check below covers this case too.
    int result = sqlite3_prepare_v2(g_itemDBConnection.get(), text.c_str(), -1, &statement, nullptr);
    int place = 0;
    // SQLite numbers its parameters from 1, hence the increment before use.
    for (int value : values) sqlite3_bind_int(statement, ++place, value);
    if (result == SQLITE_OK)
        while ((result = sqlite3_step(statement)) == SQLITE_ROW) recipes.push_back(RecipeOf(statement));
    // After a complete read the last step gives SQLITE_DONE. Anything else is the error of the
    // preparation or of the step that broke off. The message is fetched before the statement is
    // finalized, as later calls on the connection can replace it.
    if (result != SQLITE_DONE)
        Log::Error("The item database can't be read: {}", sqlite3_errmsg(g_itemDBConnection.get()));
    sqlite3_finalize(statement);
    return recipes;
}

// An item and a group may have the same number, so the id counts only together with the group flag
// and the type: item 12 doesn't match a material that names group 12.
bool IsMaterial(const Composition_MatrialData& material, TABLE_TYPE type, bool isGroup, int id) {
    return material.isGroup == isGroup && material.GetTableType() == type && material.id == id;
}

}  // namespace

// Replaces the current database. The old one is closed first, so after a failure there is none and
// the searches fall back to the table.
bool ItemTable::LoadItemDataBase(const std::string& path) {
    UnloadItemDataBase();
    sqlite3* database = nullptr;
    // Without the probe a missing or damaged file would pass as an empty database.
    bool isOpen = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READONLY, nullptr) == SQLITE_OK;
    // SQLite usually hands out a connection even when opening fails, to carry the error message.
    // It is therefore taken over before the result is looked at, so that it gets closed in either
    // case.
    g_itemDBConnection.reset(database);
    std::string probe = fmt::format("SELECT composition_seq FROM {} LIMIT 1", BinaryDataDefine::CompositionTable);
    // The probe succeeds as soon as the table and its column can be read; a table without rows
    // passes as well.
    if (isOpen && sqlite3_exec(database, probe.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK) return true;
    // The message belongs to the connection and has to be read before that is closed.
    Log::Error("Cannot loaded SQLite! {}", sqlite3_errmsg(database));
    UnloadItemDataBase();
    return false;
}

// Recipes already handed out stay valid, since they are copies. Without an open database this does
// nothing.
void ItemTable::UnloadItemDataBase() {
    g_itemDBConnection.reset();
}

std::vector<std::shared_ptr<CompositionTable>> ItemTable::GetCompositionMatrialTableData(TABLE_TYPE type, bool isGroup,
                                                                                         int id, bool isDyeing) const {
    CompositionType composition = isDyeing ? CompositionType::Dyeing : CompositionType::Alchemy;
    if (g_itemDBConnection) {
        // Joins one condition per material place with OR. Place 1 gives "(is_group_sn_1 = ?2 AND
        // item_type_1 = ?3 AND item_seq_1 = ?4)" and place 2 adds " OR (is_group_sn_2 = ?2 ...".
        // The numbered parameters are shared by all ten places, so four values are enough.
        std::string places;
        for (int place = 1; place <= 10; ++place)
            places += fmt::format("{0}(is_group_sn_{1} = ?2 AND item_type_{1} = ?3 AND item_seq_{1} = ?4)",
                                  place > 1 ? " OR " : "", place);
        // The brackets around the places are needed because AND binds tighter than OR; without
        // them the composition type would restrict the first place alone.
        return Query("composition_type = ?1 AND (" + places + ")", {int(composition), isGroup, int(type), id});
    }
    std::vector<std::shared_ptr<CompositionTable>> recipes;
    for (const auto& recipe : BinaryDataReader::listComposition) {
        if (recipe->composition_Type != int(composition)) continue;
        // Places of a table row may be null, hence the test before the comparison. The result
        // shares the recipes with the table instead of copying them.
        for (const auto& material : recipe->matrials)
            if (material && IsMaterial(*material, type, isGroup, id)) recipes.push_back(recipe);
    }
    return recipes;
}

std::shared_ptr<CompositionTable> ItemTable::GetCompositionTable(TABLE_TYPE type, int rewardId,
                                                                 CompositionType composition) const {
    // Rewards and materials are stored as eItemType, so the type is converted once for all
    // comparisons below.
    eItemType kind = CustomFunction::ConverteItemType(type);
    if (g_itemDBConnection) {
        auto recipes = Query("composition_type = ?1 AND reward_item_type = ?2 AND reward_item_seq = ?3 LIMIT 1",
                             {int(composition), int(kind), rewardId});
        return recipes.empty() ? nullptr : recipes.front();
    }
    // The loop runs on after a match, so among several recipes for the same reward the last one in
    // the table wins.
    std::shared_ptr<CompositionTable> result;
    for (const auto& recipe : BinaryDataReader::listComposition) {
        if (composition != CompositionType::None && recipe->composition_Type != int(composition)) continue;
        if (recipe->rewardItemType == kind && recipe->rewardItem_Seq == rewardId) result = recipe;
    }
    if (result) return result;
    // An item that nothing makes may still be the start of a dyeing.
    for (const auto& recipe : BinaryDataReader::listComposition) {
        if (recipe->composition_Type != int(CompositionType::Dyeing)) continue;
        // An id of 0 is passed over, so that a search for reward 0 doesn't end at a place without
        // a material. Here the first match is returned.
        for (const auto& material : recipe->matrials)
            if (material && material->id != 0 && material->id == rewardId && material->itemType == kind) return recipe;
    }
    return nullptr;
}

// Gives the table's own list by reference, whether or not a database is open.
const std::vector<std::shared_ptr<CompositionTable>>& ItemTable::compositionTable() const {
    return BinaryDataReader::listComposition;
}

// Tells whether the item can be dyed, without giving the group itself. Other types are turned away
// before any lookup.
bool ItemTable::GetDyeingGroupID(TABLE_TYPE type, int id) const {
    if (type != TABLE_TYPE::PARTS && type != TABLE_TYPE::ACCESSORY && type != TABLE_TYPE::SET) return false;
    int group = GetGroupID(type, id);
    // Group 0 stands for no group and is ruled out first, so it can't match a dyeing row. The
    // item's group must also have a row of its own type.
    return group != 0 && GetDyeingTable(type, group);
}

// The type is compared as well as the number, so group 5 of PARTS and group 5 of SET are different
// groups. The first matching row is returned, or null.
std::shared_ptr<DyeingTable> ItemTable::GetDyeingTable(TABLE_TYPE type, int group) const {
    for (const auto& row : BinaryDataReader::listDyeing)
        if (row->GroupId == group && row->GetTableType() == type) return row;
    return nullptr;
}
