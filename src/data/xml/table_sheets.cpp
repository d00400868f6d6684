/*
 * Turns a folder of XML sheets into binary assets, one byte string for each asset name. A sheet's
 * text gets its shorthands filled in, a reader makes a table of records from it, the patches for
 * that asset change the table in place, and the result is appended to the asset as an Nrbf graph.
 * The patches are read before any table, because a table that is already written can't be changed
 * any more. Tables that share an asset lie in it in the order in which they were put there.
 * Problems end as a SheetError that leaves the caller without assets, and so does a patch that
 * found no row.
 */
#include "data/xml/table_sheets.h"

#include <sqlite3.h>

#include "app/app_records.h"
#include "avatar/animation/animation_records.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/figure_char.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/sound/music_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_table_class.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "games/game_records.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "lobby/tutorial/tutorial_records.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "play/chart_records.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

namespace {

// What the columns of a sheet can't say: a field of a row, set afterwards.
struct Patch {
    // The name of an asset, not of a sheet file. When an asset holds several tables, the patch is
    // tried on all of them.
    std::string Table;
    std::string Row;  // its key or its place in the list; in tables of tables one after the other: "M1/Walk"
    std::string Field;
    std::string Value;
    // Stays true once one table has taken the patch; Pack refuses to finish while one is still
    // false.
    bool isUsed = false;
};

// False means only that the field has another type, so the caller can go on to the next one. A
// fitting type with an unreadable text throws instead.
template <class T>
bool SetAs(const Nrbf::Field& field, void* record, const std::string& text) {
    // The field holds the address of its type's TypeOf function, so this compares functions and
    // calls none. The cast below relies on an exact match.
    if (field.type != &Nrbf::TypeOf<T>) return false;
    // The offset counts bytes from the start of the record, hence the cast to char. The record
    // must be of the very type whose description the field came from.
    T& value = *reinterpret_cast<T*>(static_cast<char*>(record) + field.offset);
    // Any text fits here, an empty one too, so a patch can clear a field.
    if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, SharedText>) {
        value = text;
        return true;
    } else {
        // An enumeration is given by its name here, while a cell of a SheetRow holds its number.
        std::optional<T> parsed;
        if constexpr (std::is_enum_v<T>)
            parsed = EnumFromName<T>(text);
        else if constexpr (std::is_same_v<T, bool>)
            parsed = Culture::ParseBool(text);
        else if constexpr (std::is_same_v<T, float>)
            parsed = Culture::ParseFloat(text);
        else
            parsed = Culture::ParseInt(text);
        // Checked before the assignment, so a bad text leaves the field as it was.
        if (!parsed) throw SheetError(fmt::format("'{}' is no value for {}", text, field.name));
        value = *parsed;
        return true;
    }
}

// Tells three cases apart: an unknown field, a field of a type that the list below lacks, and a
// text that doesn't fit the type. All of them throw, since a patch that reached its record must
// not be dropped silently.
void SetField(const Nrbf::Record& record, void* object, const Patch& patch) {
    const Nrbf::Field* field = record.Find(patch.Field);
    if (!field) throw SheetError(fmt::format("{} has no field {}", record.name, patch.Field));
    // The fold stops at the first type that takes the value. To make fields of a further type
    // patchable, add the type to the list below and see that SetAs can parse it.
    auto setAs = [&]<class... T>() { return (SetAs<T>(*field, object, patch.Value) || ...); };
    if (!setAs.operator()<bool, int, float, std::string, SharedText, TABLE_TYPE, eItemType, PRICE_TYPE, COUPLE_TYPE>())
        throw SheetError(fmt::format("{} of {} can't be patched", patch.Field, record.name));
}

// Gives a key as it is written in a patch's row. A number has its plain decimal form, so key 7 is
// found by "7" and not by "07".
template <class Key>
std::string KeyText(const Key& key) {
    if constexpr (std::is_enum_v<Key>)
        return EnumName(key);
    else
        return fmt::format("{}", key);
}

// Follows the names of the patch's row down to the record. False when there is no such row.
template <class T>
bool Apply(T& value, const Patch&, std::span<const std::string>) {
    // Catches values that are neither records, lists nor maps, such as the texts in a table of
    // names. They can't be patched, but Put needs an Apply for them to compile.
    return false;
}
// The end of the way down. The path must be used up here: names left over would point below the
// record, and then the patch doesn't count as used.
template <class T>
bool Apply(std::shared_ptr<T>& record, const Patch& patch, std::span<const std::string> path) {
    if (!path.empty() || !record) return false;
    SetField(Nrbf::Stored<T>::Get(), record.get(), patch);
    return true;
}
// Places count from 0, so in a list of three rows "2" is the last and "3" finds nothing. The
// element gets the rest of the path. Overloads further down are found too, because Patch is of
// this namespace and argument-dependent lookup searches it.
template <class T>
bool Apply(std::vector<T>& list, const Patch& patch, std::span<const std::string> path) {
    std::optional<uint32_t> place = path.empty() ? std::nullopt : Culture::ParseUInt(path[0]);
    return place && *place < list.size() && Apply(list[*place], patch, path.subspan(1));
}
// Compares the keys as texts, one after the other, since the path has no typed key to look up.
// With "M1/Walk" the outer map takes "M1" and hands "Walk" to the map inside.
template <class Key, class T>
bool Apply(OrderedMap<Key, T>& map, const Patch& patch, std::span<const std::string> path) {
    for (auto& [key, value] : map)
        if (!path.empty() && KeyText(key) == path[0]) return Apply(value, patch, path.subspan(1));
    return false;
}

// Good for one run: the constructor loads the patches, and Pack fills the assets and then moves
// them out.
class Packer {
public:
    Packer(std::string folder, TableSheets::Texts completed);
    TableSheets::Assets Pack();

private:
    // Hands a file's text to its reader. An error names the file.
    template <class Reader>
    auto Read(const std::string& file, Reader reader) const {
        // The text lives only until Read returns. A reader's result must therefore own its strings
        // and keep no view of the sheet.
        std::string text = TextOf(file);
        try {
            return reader(std::string_view(text));
        } catch (const SheetError& error) {
            // Nested reads each put their file in front, so an error in an inner sheet lists the
            // outer ones first, like "a.xml: b.xml: what is wrong".
            Fail(file, error);
        }
    }
    std::string TextOf(const std::string& file) const;
    [[noreturn]] static void Fail(const std::string& file, const SheetError& error);

    // Adds a table to an asset, which may hold several one after the other.
    template <class Table>
    void Put(const std::string& asset, Table&& table) {
        using T = std::remove_reference_t<Table>;
        // The type ends here: the other Put sees a bare pointer and this function, which casts it
        // back. The lambda must capture nothing, or it wouldn't convert to a function pointer.
        Put(asset, Nrbf::TypeOf<T>(), &table, [](void* table, const Patch& patch, std::span<const std::string> path) {
            return Apply(*static_cast<T*>(table), patch, path);
        });
    }
    void Put(const std::string& asset, const Nrbf::Type& type, void* table,
             bool (*apply)(void* table, const Patch& patch, std::span<const std::string> path));
    // A table whose sheet is named like its asset.
    template <class Reader>
    void Add(const std::string& asset, Reader reader) {
        // The asset's name serves as the file name too, so renaming an asset means renaming its
        // sheet.
        Put(asset, Read(asset, reader));
    }
    // A table of tables, with a sheet for each in a folder of the asset's name.
    template <class Reader>
    void AddFolder(const std::string& asset, Reader reader) {
        // The decltype only asks for the reader's result type; nothing is read by it. The sheet's
        // name becomes the outer key, so a patch for such a table starts its row with it, like
        // "sheet/M1/Walk".
        OrderedMap<std::string, decltype(reader(std::string_view()))> tables;
        for (const std::string& name : SheetsIn(asset)) tables.emplace(name, Read(asset + "/" + name, reader));
        Put(asset, tables);
    }
    // Gives the names without ".xml", as TextOf wants them. Only files on disk are listed, so a
    // completed text for a folder is used only if a file of that name lies there.
    std::vector<std::string> SheetsIn(const std::string& folder) const {
        std::vector<std::string> names;
        for (const std::string& file : Files::List(m_folder + "/" + folder))
            if (file.ends_with(".xml")) names.push_back(file.substr(0, file.size() - 4));
        return names;
    }

    void AddItems();
    void AddMotions();
    void AddRecipes();

    std::string m_folder;
    // Texts that take the place of files, under the file's path in the folder without ".xml".
    TableSheets::Texts m_completed;
    std::vector<Patch> m_patches;
    TableSheets::Assets m_assets;
};

std::string Packer::TextOf(const std::string& file) const {
    // A completed text goes to the reader as it is: the file isn't opened, and FillIn doesn't run
    // on it.
    if (auto completed = m_completed.find(file); completed != m_completed.end()) return completed->second;
    std::optional<std::string> text = Files::Read(m_folder + "/" + file + ".xml");
    if (!text) throw SheetError(file + ".xml: missing");
    return TableSheets::FillIn(*text);
}

void Packer::Fail(const std::string& file, const SheetError& error) {
    throw SheetError(fmt::format("{}.xml: {}", file, error.what()));
}

void Packer::Put(const std::string& asset, const Nrbf::Type& type, void* table,
                 bool (*apply)(void* table, const Patch& patch, std::span<const std::string> path)) {
    // Works on the table itself, before the writer below sees it. The operator |= always calls
    // apply, even for a patch that is already used, so a second table of the same asset gets it as
    // well. The split row lives until the call is over, which is long enough for the span.
    for (Patch& patch : m_patches)
        if (patch.Table == asset) patch.isUsed |= apply(table, patch, Text::Split(patch.Row, '/'));
    // The first table creates the entry and later ones are appended. Whoever reads the asset must
    // take the graphs in the order of the Put calls.
    std::vector<uint8_t>& bytes = m_assets[asset];
    std::vector<uint8_t> graph = Nrbf::Writer().Root(type, table);
    bytes.insert(bytes.end(), graph.begin(), graph.end());
}

Packer::Packer(std::string folder, TableSheets::Texts completed)
    : m_folder(std::move(folder)), m_completed(std::move(completed)) {
    // Read needs the folder and the completed texts, and both are set by now. The patches go
    // through the same way as other sheets, so shorthands work in them too.
    Read("patches", [this](std::string_view xml) {
        // CELLS binds its record to a reference once, so emplace_back adds a single patch for a
        // row and the four cells all go into it.
        for (SheetRow row : Sheet(xml)) CELLS(row, m_patches.emplace_back(), Table, Row, Field, Value);
    });
}

// The body types for which there are motions.
constexpr FIGURE Bodies[] = {FIGURE::F2, FIGURE::F3, FIGURE::F4, FIGURE::M1, FIGURE::M3, FIGURE::M4};

// The readers for one body type know the objects of a motion too, so a whole table is put together from them.
OrderedMap<FIGURE, XmlIO::Motions> ReadMotions(std::string_view xml) {
    // The general reading supplies the figures outside Bodies. Those in Bodies are then replaced
    // by their own fuller reading, and added if the first one had none.
    OrderedMap<FIGURE, XmlIO::Motions> table = XmlIO::ReadCharacterAniTable(xml);
    for (FIGURE figure : Bodies) table[figure] = XmlIO::ReadCharacterAniTable(xml, figure);
    return table;
}

OrderedMap<FIGURE, OrderedMap<DualRideAniType, XmlIO::Motions>> ReadRideMotions(std::string_view xml) {
    auto table = XmlIO::ReadDualRideAnimation(xml);
    // The first reading is needed for its keys: it says which pairs of figure and role exist. The
    // sheet is then read again for each pair, so two figures with two roles make five readings.
    for (auto& [figure, roles] : table)
        for (auto& [role, motions] : roles) motions = XmlIO::ReadDualRideAnimation(xml, figure, role);
    return table;
}

// The table gets a key for each of the six bodies, whatever the sheet holds.
OrderedMap<FIGURE, XmlIO::List<RareAniInfo>> ReadRareEffects(std::string_view xml) {
    OrderedMap<FIGURE, XmlIO::List<RareAniInfo>> table;
    for (FIGURE figure : Bodies) table[figure] = XmlIO::ReadRareAniTable(xml, figure);
    return table;
}

// The columns are those of the special characters that are read as users.
XmlIO::Table<int, SpecialChar> ReadSpecialCharacters(std::string_view xml) {
    XmlIO::Table<int, SpecialChar> characters;
    for (SheetRow row : Sheet(xml)) {
        auto character = std::make_shared<SpecialChar>();
        // These columns are named like their fields; those below differ, so they are paired by
        // hand.
        CELLS(row, *character, Hair, Pants, Shoes, Tunic, Face, Set);
        row("Lv", character->Level)("BalloonID", character->SpeechBalloonID)("Name", character->NickName);
        row("byClass", character->Figure, XmlIO::StringToFigure);
        // "12|40" becomes the two texts "12" and "40".
        row("Acc", character->AccesoryID, [](const std::string& text) { return Text::Split(text, '|'); });
        // The ID serves as the key and isn't written to the record here. A second row with the
        // same ID fails.
        row.Add(characters, row.Get<int>("ID"), character);
    }
    return characters;
}

void Packer::AddItems() {
    using Define = BinaryDataDefine;
    // These catalogues are split into as many tables as one likes. Name tables list them.
    std::vector<std::string> parts, faces, accessories;
    for (const std::string& name : SheetsIn("parts")) {
        // Filled by the reader as a second result, so it can be put only after the parts table. It
        // is made anew for each sheet, or the faces of one would turn up in the next.
        OrderedMap<std::string, XmlIO::List<ABInfo_Face>> textures;
        Put(parts.emplace_back("qva_itemtable_" + name),
            Read("parts/" + name, [&](std::string_view xml) { return XmlIO::ReadPartsItemTable(xml, textures); }));
        // Sheets without faces get no face asset and no entry in the name table. A sheet "hair"
        // gives "qva_itemtable_hair" and, with faces, "qva_itemtable_face_hair".
        if (!textures.empty()) Put(faces.emplace_back("qva_itemtable_face_" + name), textures);
    }
    for (const std::string& name : SheetsIn("accessories"))
        Put(accessories.emplace_back("qva_itemtable_acc_" + name),
            Read("accessories/" + name, XmlIO::ReadAccItemTable));
    // The name tables come after the loops, when the lists are complete.
    Put(Define::PartsItemTableNameTable, parts);
    Put(Define::PartsFaceItemTableNameTable, faces);
    Put(Define::PartsAccItemTableNameTable, accessories);

    Add(Define::PartsSetItemTable, XmlIO::ReadSetItemTable);
    Add(Define::PartsGeneralItemTable, XmlIO::ReadGeneralItemTable);
    Add(Define::CoupleItemTable, XmlIO::ReadCoupleItemTable);
    Add(Define::ProfileItemTable, XmlIO::ReadProfileItemTable);
    Add(Define::FamProfileItemTable, XmlIO::ReadFamProfileItemTable);
    Add(Define::FamItemTable, XmlIO::ReadFamTable);
    Add(Define::ItemMaterial, XmlIO::ReadMaterialTable);
    std::string blueprints = Define::BluePrintTable;
    // The reader needs three sheets at once, and a text lives only as long as its Read. The calls
    // are therefore nested, with the reader in the innermost.
    Put(blueprints, Read(blueprints, [&](std::string_view items) {
            return Read(blueprints + "_materials", [&](std::string_view materials) {
                return Read(blueprints + "_rewards", [&](std::string_view rewards) {
                    return XmlIO::ReadBlueprintTable(items, materials, rewards);
                });
            });
        }));
    Add(Define::JewelTable, XmlIO::ReadJewelTable);
    Add(Define::BroochTable, XmlIO::ReadBroochTable);
    Add(Define::LimitedTable, XmlIO::ReadLimitItemTable);
    Add(Define::CouponTable, [](std::string_view xml) {
        auto coupons = XmlIO::ReadCouponTable(xml);
        // Thrown inside the reader, so that Read puts the file's name in front.
        if (!coupons) throw SheetError("has a coupon for a period that there is not");
        return *coupons;
    });
    for (const char* boxes : {Define::RandomBoxTable, Define::PackageBoxTable, Define::SelectboxTable})
        Add(boxes, BinaryDataXmlLoadCustom::ReadRandomBoxTable);
    Add(Define::temp_testitemlist, XmlIO::ReadTestItemList);
    Add(Define::MagicCloset_Rare, XmlIO::ReadRareID);
    Add(Define::MagicCloset_Grade, XmlIO::ReadRareGrade);
    Add(Define::MagicCloset_Per, XmlIO::ReadRarePer);
    Add(Define::PetInfoTable, XmlIO::ReadPetItemTable);
    Add(Define::PetLevelTable, XmlIO::ReadPetLevelTable);
    Add(Define::DyeingTable, XmlIO::ReadDyeingTable);
    Add(Define::scaleItemtable, XmlIO::ReadScaleItemData);
    Add(Define::QuestBookTable, XmlIO::ReadQuestBookTable);
    Add(Define::QuestBookQuestTable, XmlIO::ReadQuestBookQuestTable);
    Add(Define::CollectionTable, XmlIO::ReadCollectionItem);
}

void Packer::AddMotions() {
    using Define = BinaryDataDefine;
    Add(Define::Anitable_normal, ReadMotions);
    AddFolder(Define::ItemAniamtionTable, ReadMotions);
    AddFolder(Define::ItemDualRideAniamtionTable, ReadRideMotions);
    AddFolder(Define::Rareanitalbe, ReadRareEffects);
    for (const char* table : Define::DanceTables) Add(table, XmlIO::ReadDanceTable);
    XmlIO::Dances male, female;
    // One sheet gives two tables. Both go into the same asset, the male one first, and a patch is
    // tried on both.
    Read(Define::Dance_ready, [&](std::string_view xml) { XmlIO::ReadDance_GenderTable(xml, male, female); });
    Put(Define::Dance_ready, male);
    Put(Define::Dance_ready, female);
    Add(Define::Dance_fail, XmlIO::ReadFailDanceTable);
    for (const char* table :
         {Define::Dance_smtb, Define::Dance_rank, Define::Dance_bomb, Define::Dancetable_meeting,
          Define::Dancetable_zombie, Define::Dancetable_Prison, Define::Dancetable_Frozen, Define::Dancetable_ShopNpc,
          Define::Dancetable_NPCTS, Define::Dancetable_Figure, Define::Dancetable_DanceFighter,
          Define::Dancetable_PoolParty, Define::Dancetable_LiarGame})
        Add(table, XmlIO::ReadDance_General);
    Add(Define::Dance_abtable, XmlIO::ReadDanceLength);
    Add(Define::EmotionTable, XmlIO::ReadEmotionTable);
    Add(Define::EmotionAnimation_Table, XmlIO::ReadEmotionAniTable);
    Add(Define::VIPEmotionAnimation_Table, XmlIO::ReadEmotionAniTable);
    Add(Define::GroupAniInfoTable, XmlIO::ReadGroupAniTable);
    Add(Define::CouplePoseTable, XmlIO::ReadCouplePoseTable);
    Add(Define::FacialAniTable, XmlIO::ReadFacialTable);
    Add(Define::FacialAniTable_Premium, XmlIO::ReadFacialTable);
    Add(Define::RideFacialAni, BinaryDataXmlLoadCustom::ReadRideFacialTable);
    Add(Define::BalloonTable, XmlIO::ReadBalloonTable);
    Add(Define::BalloonAniTable, XmlIO::ReadBalloonAniTable);
}

// The recipes are a table and, for quick queries, a database of the same columns.
void Packer::AddRecipes() {
    std::string name = BinaryDataDefine::CompositionTable;
    XmlIO::List<CompositionTable> recipes = Read(name, XmlIO::ReadCompositionTable);
    // Must stay ahead of the script: Put patches the recipes in place, and the database below is
    // made from the same records and so gets the patched values.
    Put(name, recipes);

    std::string columns =
        "composition_seq, delivery_type, is_drawing, sender, composition_type, subject, message, reward_item_type, "
        "reward_item_seq, reward_item_owner, element_total";
    // Eleven columns and ten groups of four make 51. The INSERT names no columns, so the values
    // must come in just this order, and a recipe without exactly ten materials makes SQLite refuse
    // the script.
    for (int i = 1; i <= 10; ++i)
        columns += fmt::format(", is_group_sn_{0}, item_seq_{0}, item_type_{0}, item_count_{0}", i);
    std::string script = fmt::format("CREATE TABLE {} ({});", name, columns);
    // SQL writes a quote inside a text as two: it's becomes 'it''s'.
    auto quoted = [](const std::string& text) { return "'" + Text::Replace(text, "'", "''") + "'"; };
    for (const auto& recipe : recipes) {
        script += fmt::format("INSERT INTO {} VALUES ({}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}", name,
                              recipe->Composutuon_Seq, recipe->Delivery_Type, recipe->isDrawing, quoted(recipe->Sender),
                              recipe->composition_Type, quoted(recipe->Subject), quoted(recipe->message),
                              int(recipe->rewardItemType), recipe->rewardItem_Seq, int(recipe->rewardItem_owner),
                              recipe->ElementTotal);
        for (const auto& material : recipe->matrials)
            script += fmt::format(", {}, {}, {}, {}", int(material->isGroup), material->id, int(material->itemType),
                                  material->itemCount);
        script += ");";
    }
    // The database is built in memory, as only its bytes are wanted.
    sqlite3* database = nullptr;
    sqlite3_open(":memory:", &database);
    bool isDone = sqlite3_exec(database, script.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
    sqlite3_int64 size = 0;
    // SQLite allocates the bytes and leaves them to the caller, hence the sqlite3_free below,
    // which also accepts null.
    unsigned char* bytes = isDone ? sqlite3_serialize(database, "main", &size, 0) : nullptr;
    // Assigned, not appended: this asset is a bare database file without an Nrbf graph, and
    // patches don't name it but the recipe table.
    if (bytes) m_assets[BinaryDataDefine::ItemDB].assign(bytes, bytes + size);
    // Copied before closing, because the message belongs to the connection. The throw waits until
    // both the bytes and the connection are released.
    std::string error = sqlite3_errmsg(database);
    sqlite3_free(bytes);
    sqlite3_close(database);
    // No Read surrounds this step, so the message has to name the table itself.
    if (!bytes) throw SheetError(name + ": no database of it: " + error);
}

TableSheets::Assets Packer::Pack() {
    using Define = BinaryDataDefine;
    using Custom = BinaryDataXmlLoadCustom;
    AddItems();
    AddMotions();
    AddRecipes();

    Add(Define::LevelTable, Custom::LevelLoader);
    Add(Define::FamLevelTable, Custom::LevelLoader);
    Add(Define::CoupleLevelTable, XmlIO::ReadCoupleExpTable);
    Add(Define::InventorySlotData, XmlIO::ReadInventorySlotData);
    Add(Define::Attendancetable, XmlIO::ReadAttendanceTable);
    Add(Define::NoticeAttendanceTable, XmlIO::ReadNoticeAttendceTable);
    Add(Define::RewardAttendanceTable, XmlIO::ReadRewardAttendceTable);
    Add(Define::QuestTable, XmlIO::ReadQuestTable);
    Add(Define::TitleTable, XmlIO::ReadTitleTable);

    Add(Define::Challenge_DJ_Table, Custom::DjInfoLoader);
    Add(Define::Challenge_Table, Custom::ReadChallengeReward);
    Add(Define::ShopNpc_Table, Custom::NPCInfoLoader);
    Add(Define::Npc_dj, Custom::ReadNpcDjTable);
    Add(Define::ShopInfoTable, Custom::ReadShopInfoTable);
    Add(Define::MonthlyShopTable, Custom::ReadMonthlyShopTable);
    Add(Define::Paperdraw, Custom::ReadPaperDrawTable);
    Add(Define::Paperdraw_reward_Table, Custom::ReadPaperDrawRewardTable);
    Add(Define::Specialchar, ReadSpecialCharacters);

    Add(Define::MusicListTable_Base, XmlIO::ReadMusicListTable_Base);
    Add(Define::MusicInfo_Classic, XmlIO::ReadMusicInfoTable_Classic);
    Add(Define::MusicListTable_Bubble, XmlIO::ReadMusicInfoTable_Bubble);
    Add(Define::Keynotetable_classic, Custom::ReadMusicTable);
    Add(Define::Classic_Tutorial, Custom::ReadMusicTable);
    Add(Define::MissionTable, XmlIO::ReadMissionTable);
    Add(Define::KeyPattern, Custom::ReadKeyPattern);
    Add(Define::SoundEffectTable, XmlIO::ReadSoundEffectManager);
    Add(Define::DeviceLatency, Custom::ReadLatency);

    Add(Define::StageTable, XmlIO::ReadStageTable);
    Add(Define::ModeTable, XmlIO::ReadModeTable);
    Add(Define::Rotation_mode, XmlIO::ReadRotationMode);
    Add(Define::WaitingRoomTable, XmlIO::ReadWaitingroomTable);
    Add(Define::VIPWaitingroomTable, XmlIO::ReadVIPWaitingroomTable);
    // The reader fills this on the side while it returns the ordinary names, so its own Put has to
    // follow.
    OrderedMap<int, std::string> quizRooms;
    Put(Define::WaitingRoomName, Read(Define::WaitingRoomName, [&](std::string_view xml) {
            return Custom::ReadWaitingroomName(xml, quizRooms);
        }));
    Put(Define::WaitingRoomName_Quiz, quizRooms);
    Add(Define::IQTowerTable, XmlIO::ReadIQTowerTable);
    Add(Define::IQTowerRewardTable, XmlIO::ReadIQTowerRewardTable);
    Add(Define::QuizTable, XmlIO::ReadQuizTable);
    Add(Define::QuizChanceTable, XmlIO::ReadQuizChanceTable);
    Add(Define::QuizRewardTable, XmlIO::ReadQuizRewardTable);
    Add(Define::QuizMoneyTable, XmlIO::ReadQuizMoneyTable);
    Add(Define::DiceOfFateMoneyTable, XmlIO::ReadDiceOfFateMoneyTable);
    Add(Define::YutGameMoneyTable, XmlIO::ReadYutgameMoneyTable);
    Add(Define::ZooZooMoneyTable, XmlIO::ReadZooMoneyTable);
    Add(Define::liarGameModeTable, XmlIO::ReadLiarGameModeTable);

    // The language is fixed here; the other readers in this list take none.
    Add(Define::TextTable, [](std::string_view xml) { return XmlIO::ReadTextTable(xml, XmlIO::Language::ENGLISH); });
    // The same sheet is read twice, first for its titles and then for its texts, and both tables
    // go into one asset in that order. The titles are plain texts, so a patch can reach only the
    // second table.
    std::vector<std::string> titles = Read(Define::TextTable_Option, XmlIO::ReadTextOptionTitleTable);
    Put(Define::TextTable_Option, titles);
    Add(Define::TextTable_Option, XmlIO::ReadTextOptionTextTable);
    Add(Define::LoadingToolTip, Custom::ReadLoadingToolTip);
    Add(Define::CoupleLoveTextTable, XmlIO::ReadCoupleLoveTextTable);
    Add(Define::AbusiveLang, XmlIO::ReadAbusiveLang);
    Add(Define::AbusiveName, XmlIO::ReadAbusiveLang);
    Add(Define::SeasonTextColor, XmlIO::ReadSeasonTextable);
    // Raised before use, so the lessons are numbered 1, 2 and 3 in the order of the list. The
    // lambda may hold it by reference because Add calls it at once.
    int tutorial = 0;
    for (const char* lesson : {Define::TutorialSync, Define::TutorialBubble, Define::TutorialClassic}) {
        ++tutorial;
        Add(lesson, [&](std::string_view xml) { return Custom::ReadTutorialCommentInfoList(xml, tutorial); });
    }

    Add(Define::UITable, XmlIO::ReadUITable);
    Add(Define::ParticleTable, XmlIO::ReadParticleTable);
    Add(Define::TextureTable, XmlIO::ReadTextureTable);
    Add(Define::SharedTextureTable, XmlIO::ReadSharedTextureTable);
    Add(Define::FaceModel, XmlIO::ReadFaceModelTable);
    Add(Define::NoticeTextureTable_Large, XmlIO::ReadNoticeLargeTextureTable);
    Add(Define::NoticeTextureTable_Small, XmlIO::ReadNoticeTextureTable);
    Add(Define::BGTexture, XmlIO::ReadBGTexture);
    Add(Define::EventUITable, XmlIO::ReadEventUI);
    Add(Define::EventEquipTable, XmlIO::ReadEventEquip);

    // Only now have all tables had their chance. This also catches a patch whose table name
    // matches no asset, so a mistyped name can't go unnoticed.
    for (const Patch& patch : m_patches)
        if (!patch.isUsed) throw SheetError(fmt::format("patches.xml: {} has no row '{}'", patch.Table, patch.Row));
    // A member isn't moved on return by itself; without std::move all the bytes would be copied.
    return std::move(m_assets);
}

}  // namespace

// The packer is a temporary that lives until Pack has returned. Its constructor already reads the
// patch sheet, so a missing one fails before any table is read.
TableSheets::Assets TableSheets::Pack(const std::string& folder, Texts completed) {
    return Packer(folder, std::move(completed)).Pack();
}
