/*
 * Turns XML sheets about progression, rewards and events into in-memory records and tables. A
 * reader opens a Sheet over the text, goes through its rows and copies cells into records, either
 * in its own loop or through ReadKeyed and ReadList, which take a function that fills one record
 * from one row. The helpers at the top hold longer or shared column layouts. A cell that can't be
 * read throws, so a caller gets the finished result or none.
 */
#include "app/app_records.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/small_item_records.h"
#include "data/tables/binary_data_define.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "diag/debug.h"
#include "platform/device/culture.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

// Levels, rewards, quests, collections and events.

namespace {

// Most rewards name one item for men and one for women.
constexpr const char* Genders[] = {"man_", "woman_"};

// whose is a column prefix: "man_" reads man_itemtype, man_itemseq and so on, so one row can be
// read once per gender.
std::shared_ptr<ChallengeReward> ReadChallenge(SheetRow& row, const std::string& whose) {
    auto reward = std::make_shared<ChallengeReward>();
    row(whose + "itemtype", reward->ItemType)(whose + "itemseq", reward->ItemID)(whose + "item_count", reward->Count);
    row(whose + "itemowner", reward->Day, XmlIO::StringToPeriod);
    return reward;
}

std::shared_ptr<BoxItemInfo> ReadBoxLine(SheetRow& row, const std::string& whose) {
    auto line = std::make_shared<BoxItemInfo>();
    row(whose + "itemtype", line->ItemType)(whose + "itemseq", line->ItemSeq)(whose + "item_count", line->ItemCount);
    row(whose + "itemowner", line->Day, XmlIO::StringToPeriod);
    // percent_val has no gender prefix, so both lines made from a row share it. It is optional:
    // without the Has test a sheet lacking the column would throw, and Percent keeps its initial
    // value instead.
    if (row.Has("percent_val")) row("percent_val", line->Percent);
    return line;
}

void QuestBookColumns(SheetRow& row, QuestBookInfo& book) {
    std::string file = row.Text("strFileName");
    book.FileName = file;
    book.SetVersion(1);
    // For a file "book7" the path becomes "Char/QuestBook/book7" and the icon asset below is
    // "book7_icon".
    book.SetPath("Char/QuestBook/" + file);
    book.TotalLimit = 1;
    book.IconABInfo = std::make_shared<ABInfo>(file + "_icon", 1, "/QuaveraM/(os)/itemicon/" + file + "_icon");
    row("questbook_uid", book.ID)("questbook_title", book.ItemName, ChangeSpecial)("questbook_desc", book.Description);
    row("questbook_type", book.Type)("timeattack_opt", book.TimeAttackOption);
    // TimeAttackValue serves two columns: option 1 reads timeattack_second, option 2
    // timeattack_date. With other options neither is read.
    if (book.TimeAttackOption == 1) row("timeattack_second", book.TimeAttackValue);
    if (book.TimeAttackOption == 2) row("timeattack_date", book.TimeAttackValue);
    row("skip_opt", book.SkipOption, XmlIO::StringToBoolean);
    row("skip_point_type", book.SkipPriceType, XmlIO::StringToPriceType)("skip_point_price", book.SkipPrice);
    row("byRatingType", book.RatingType, XmlIO::StringToRatingType);
    row("bSellEnable", book.IsSellEnable, XmlIO::StringToBoolean);
    row("byCondition", book.Condition, XmlIO::StringToCondition);
    row("byPriceType", book.PriceType, XmlIO::StringToPriceType)("iPrice", book.PriceDay);
    row("limit_level", book.LimitLevel)("byDay", book.Day)("byMonth", book.Month)("wYear", book.Year);
    row("bTradeEnable", book.IsTradeEnable, XmlIO::StringToBoolean);
    // Columns count from 1 and lists from 0, so man_itemseq_1 becomes the first entry of
    // ManItemSeq. Each pass appends once to all six lists; that keeps them equally long, so one
    // index means one reward. A count of 0 adds nothing.
    for (int i = 1, count = row.Get<uint8_t>("reward_count"); i <= count; ++i) {
        row(fmt::format("man_itemtype_{}", i), book.ManItemType.emplace_back(), XmlIO::StringToTableType);
        row(fmt::format("man_itemseq_{}", i), book.ManItemSeq.emplace_back());
        row(fmt::format("man_itemowner_{}", i), book.ManItemOwner.emplace_back(), XmlIO::StringToBuyDate);
        row(fmt::format("woman_itemtype_{}", i), book.WomanItemType.emplace_back(), XmlIO::StringToTableType);
        row(fmt::format("woman_itemseq_{}", i), book.WomanItemSeq.emplace_back());
        row(fmt::format("woman_itemowner_{}", i), book.WomanItemOwner.emplace_back(), XmlIO::StringToBuyDate);
    }
    // Created before the early return, so a book with an empty AssetName still gets an info object
    // and not a null pointer.
    book.UI_Info = std::make_shared<CustomABInfo>();
    if (row.Text("AssetName").empty()) return;
    CELLS(row, *book.UI_Info, AssetName, Path);
    book.UI_Info->Version = 1;
}

// "0" is no bonus; any other number is one.
void BonusColumn(SheetRow& row, CollectionData& data, std::string_view cell, float& value, CollectionBonus type) {
    if (row.Text(cell) == "0") return;
    row(cell, value);
    // The first bonus found becomes the collection's own; later ones only fill their value. With
    // cells "0", "5" and "3" for exp, beat and Love, m_BonusType is Beat, m_BonusValue is 5 and
    // m_bonusLove still becomes 3.
    if (data.m_BonusType != CollectionBonus::None) return;
    data.m_BonusType = type;
    data.m_BonusValue = value;
}

void CollectionColumns(SheetRow& row, CollectionData& data) {
    row("collection_uid", data.m_UID)("collection_name", data.m_CollectionName, ChangeSpecial);
    row("Season", data.m_Season, ChangeSpecial)("max_item", data.m_Count);
    // Without this check a negative count would skip the loop and pass as an empty collection. A
    // count of 0 is accepted.
    if (data.m_Count < 0) row.Fail("has fewer than no items");
    // Unlike the quest book's columns these count from 0: max_item 2 reads man_itemseq_0 and
    // man_itemseq_1.
    for (int i = 0; i < data.m_Count; ++i) {
        row(fmt::format("man_itemseq_{}", i), data.m_MaleItemID.emplace_back());
        row(fmt::format("man_itemtype_{}", i), data.m_MaleItemType.emplace_back());
        row(fmt::format("woman_itemseq_{}", i), data.m_FemaleItemID.emplace_back());
        row(fmt::format("woman_itemtype_{}", i), data.m_FemaleItemType.emplace_back());
    }
    // The order of these calls is the priority that decides m_BonusType when a row has several
    // bonuses.
    BonusColumn(row, data, "bonus_exp", data.m_bonusexp, CollectionBonus::Exp);
    BonusColumn(row, data, "bonus_beat", data.m_bonusbeat, CollectionBonus::Beat);
    BonusColumn(row, data, "bonus_Love", data.m_bonusLove, CollectionBonus::Love);
    BonusColumn(row, data, "bonus_Fam", data.m_bonusFam, CollectionBonus::Fam);
}

void QuestColumns(SheetRow& row, QuestInfo& quest) {
    row("ID", quest.ID)("Title", quest.Title, ChangeSpecial)("Desc", quest.Desc, ChangeSpecial);
    row("TimeLimit", quest.IsLimit)("Max_Count", quest.MaxCount);
    quest.Type =
        FromWord<QUEST_TYPE>(row.Text("QUEST_TYPE"), {{"Input", QUEST_TYPE::INPUT}, {"Tutorial", QUEST_TYPE::TUTORIAL}},
                             QUEST_TYPE::DEFAULT);
    // Only input quests need the PopupUI column, so Type has to be set first.
    if (quest.Type == QUEST_TYPE::INPUT) row("PopupUI", quest.PopupUI);
    row("man_item_type", quest.Male_ItemType)("man_item_seq", quest.Male_ItemSeq)("man_item_owner", quest.Male_Owner);
    row("woman_item_type", quest.Female_ItemType)("woman_item_seq", quest.Female_ItemSeq);
    row("woman_item_owner", quest.Female_Owner);
}

DateTime ReadDate(SheetRow& row, std::string_view cell) {
    std::optional<DateTime> date = DateTime::Parse(row.Text(cell));
    // Fail throws, so the line after it is reached only with a parsed date.
    if (!date) row.Fail(fmt::format("has '{}' instead of a date", row.Text(cell)));
    return *date;
}

}  // namespace

// ---- Levels

int XmlIO::ReadExpTable(Xml xml, int level) {
    // The first row with the level wins. A level that isn't in the sheet gives -1.
    for (SheetRow row : Sheet(xml, "LevelTable"))
        if (row.Get<int>("LEVEL") == level) return row.Get<int>("EXP");
    return -1;
}

int XmlIO::ReadMaxExp(Xml xml) {
    // This is the last row's EXP, not the largest, so the sheet has to be in rising order. The row
    // points into the sheet's document, so the calls are chained: the temporary Sheet lives until
    // the expression ends, while a row kept from it would dangle.
    return Sheet(xml, "LevelTable").Last().Get<int>("EXP");
}

OrderedMap<int, int> BinaryDataXmlLoadCustom::LevelLoader(Xml xml) {
    OrderedMap<int, int> levels;
    for (SheetRow row : Sheet(xml, "LevelTable")) row("EXP", levels[row.Get<int>("LEVEL")]);
    return levels;
}

std::vector<int> XmlIO::ReadCoupleExpTable(Xml xml) {
    std::vector<int> levels;
    for (SheetRow row : Sheet(xml)) row("Couple_Point", levels.emplace_back());
    return levels;
}

int XmlIO::ReadCoupleMaxExpTable(Xml xml) {
    return Sheet(xml).Last().Get<int>("Couple_Point");
}

OrderedMap<int, InveotorySlotTable> XmlIO::ReadInventorySlotData(Xml xml) {
    OrderedMap<int, InveotorySlotTable> levels;
    for (SheetRow row : Sheet(xml)) {
        InveotorySlotTable slots;
        row("iPrice", slots.Price)("iParts", slots.Parts)("iAccessory", slots.Accessory)("iSet", slots.Set);
        row("iGeneral", slots.General)("iMaterial", slots.Material)("iBlueprint", slots.Blueprint);
        // slots lives for one pass, so its columns have to be filled before Add hands it to the
        // table.
        row("iCoupon", slots.Coupon).Add(levels, row.Get<int>("iLevel"), slots);
    }
    return levels;
}

// An exact match of model and version ends the search; otherwise the last row of the model counts.
// With rows v1 = 40 and v2 = 60 for a model, v1 gives 40 and an unlisted v3 gives 60, both with
// exists set. An unknown model gives 0 with exists false, so callers must check exists before
// using the number.
int XmlIO::ReadLatency(Xml xml, std::string_view deviceModel, std::string_view osVersion, bool& exists) {
    exists = false;
    int latency = 0;
    for (SheetRow row : Sheet(xml)) {
        if (row.Text("strDeviceName") != deviceModel) continue;
        exists = true;
        row("iLatency", latency);
        if (row.Text("strAndroidVersion") == osVersion) break;
    }
    return latency;
}

OrderedMap<std::string, OrderedMap<std::string, int>> BinaryDataXmlLoadCustom::ReadLatency(Xml xml) {
    OrderedMap<std::string, OrderedMap<std::string, int>> devices;
    for (SheetRow row : Sheet(xml)) row("iLatency", devices[row.Text("strDeviceName")][row.Text("strAndroidVersion")]);
    return devices;
}

// ---- Rewards

XmlIO::Table<int, Notice_Attendance> XmlIO::ReadNoticeAttendceTable(Xml xml) {
    return ReadKeyed<Notice_Attendance>(xml, &Notice_Attendance::index, [](SheetRow& row, Notice_Attendance& notice) {
        row("Index", notice.index)("NoticeNum", notice.NoticeNum)("AssetName", notice.assetName);
        row("Path", notice.path)("Figure", notice.Figure, StringToFigure)("Title", notice.Title);
        // Index 0 in both lists belongs to item_type_1 and item_sn_1; appending to both in each
        // pass keeps them aligned.
        for (int i = 1; i <= 10; ++i) {
            row(fmt::format("item_type_{}", i), notice.item_type.emplace_back());
            row(fmt::format("item_sn_{}", i), notice.item_sn.emplace_back());
        }
    });
}

XmlIO::Table<int, Reward_Attendance> XmlIO::ReadRewardAttendceTable(Xml xml) {
    return ReadKeyed<Reward_Attendance>(xml, &Reward_Attendance::uid, [](SheetRow& row, Reward_Attendance& reward) {
        row("uid", reward.uid)("attendence_item", reward.itemId)("attendence_day", reward.day);
        row("man_itemtype", reward.man_itemType)("man_itemseq", reward.man_itemSeq);
        row("man_itemowner", reward.man_ItemOwner)("woman_itemtype", reward.woman_itemType);
        row("woman_itemseq", reward.woman_itemSeq)("woman_itemowner", reward.woman_ItemOwner);
    });
}

XmlIO::Table<DayOfWeek, AttendanceInfo> XmlIO::ReadAttendanceTable(Xml xml) {
    return ReadKeyed<AttendanceInfo>(xml, &AttendanceInfo::DayOfWeek, [](SheetRow& row, AttendanceInfo& day) {
        row("ID", day.ID)("WeekType", day.DayOfWeek)("Price", day.Price);
        day.PriceType =
            FromWord<PRICE_TYPE>(row.Text("PriceType"), {{"2", PRICE_TYPE::GAMEMONEY}, {"3", PRICE_TYPE::CASH}});
        row("man_item_type", day.Male_ItemType)("man_item_seq", day.Male_ItemSeq)("man_item_count", day.Male_ItemCount);
        row("man_item_name", day.Male_ItemStr)("man_item_owner", day.Male_Day, StringToPeriod);
        row("woman_item_type", day.Female_ItemType)("woman_item_seq", day.Female_ItemSeq);
        row("woman_item_count", day.Female_ItemCount)("woman_item_name", day.Female_ItemStr);
        row("woman_item_owner", day.Female_Day, StringToPeriod);
    });
}

// Reads just the columns for the player's gender, where anything but MALE takes the woman_ ones.
// No player throws before the sheet is opened; an unknown challengeID gives nullptr, so callers
// have to test the result.
std::shared_ptr<ChallengeReward> XmlIO::ReadChallengeReward(Xml xml, int challengeID) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player) throw SheetError("there is no player to read it for");
    for (SheetRow row : Sheet(xml))
        if (row.Get<int>("uid") == challengeID)
            return ReadChallenge(row, Genders[player->m_Gender == GENDER::MALE ? 0 : 1]);
    return nullptr;
}

XmlIO::Table<int, ChallengeReward_Couple> BinaryDataXmlLoadCustom::ReadChallengeReward(Xml xml) {
    Table<int, ChallengeReward_Couple> rewards;
    // Both genders come from the same row, so no player is needed. A repeated uid replaces the
    // earlier reward.
    for (SheetRow row : Sheet(xml))
        rewards[row.Get<int>("uid")] = std::make_shared<ChallengeReward_Couple>(
            ChallengeReward_Couple{ReadChallenge(row, Genders[0]), ReadChallenge(row, Genders[1])});
    return rewards;
}

OrderedMap<int, XmlIO::List<BoxItemInfo_Couple>> BinaryDataXmlLoadCustom::ReadRandomBoxTable(Xml xml) {
    OrderedMap<int, List<BoxItemInfo_Couple>> boxes;
    // Rows with the same iItemSN belong to one box and are appended to its list in sheet order.
    for (SheetRow row : Sheet(xml))
        boxes[row.Get<int>("iItemSN")].push_back(std::make_shared<BoxItemInfo_Couple>(
            BoxItemInfo_Couple{ReadBoxLine(row, Genders[0]), ReadBoxLine(row, Genders[1])}));
    return boxes;
}

// ---- Quests and collections

XmlIO::Table<int, QuestInfo> XmlIO::ReadQuestTable(Xml xml) {
    Table<int, QuestInfo> quests;
    for (SheetRow row : Sheet(xml)) {
        // Only 2 leaves a quest out; 0, 1 or another number keeps it. Skipping comes first, so the
        // other cells of such a row are never read.
        if (row.Get<int>("is_enable") == 2) continue;
        auto quest = std::make_shared<QuestInfo>();
        QuestColumns(row, *quest);
        row.Add(quests, quest->ID, quest);
    }
    return quests;
}

XmlIO::Table<int, QuestBookInfo> XmlIO::ReadQuestBookTable(Xml xml) {
    return ReadKeyed<QuestBookInfo>(xml, &QuestBookInfo::ID, QuestBookColumns);
}

OrderedMap<uint32_t, XmlIO::Table<uint32_t, QuestBookQuest>> XmlIO::ReadQuestBookQuestTable(Xml xml) {
    OrderedMap<uint32_t, Table<uint32_t, QuestBookQuest>> books;
    for (SheetRow row : Sheet(xml)) {
        auto quest = std::make_shared<QuestBookQuest>();
        row("quest_uid", quest->questUID)("questbook_uid", quest->QuestBookUID)("quest_count", quest->QuestCount);
        row("quest_desc", quest->Description, ChangeSpecial)("quest_order", quest->QuestOrder);
        row("man_itemtype", quest->Man_itemtype)("man_itemseq", quest->Man_itemseq);
        row("man_itemowner", quest->Man_itemowner)("woman_itemtype", quest->Woman_itemtype);
        row("woman_itemseq", quest->Woman_itemseq)("woman_itemowner", quest->Woman_itemowner);
        // Both keys come from the quest itself, so it has to be filled before this line.
        // quest_order is stored but plays no part in the grouping.
        row.Add(books[quest->QuestBookUID], quest->questUID, quest);
    }
    return books;
}

XmlIO::Table<uint32_t, CollectionData> XmlIO::ReadCollectionItem(Xml xml) {
    Table<uint32_t, CollectionData> collections =
        ReadKeyed<CollectionData>(xml, &CollectionData::m_UID, CollectionColumns);
    // A collection without a bonus is still returned; this only logs it.
    for (const auto& [id, data] : collections)
        if (data->m_BonusType == CollectionBonus::None)
            DEBUG::Log(fmt::format("컬렉션 {} 에 보너스값이 없습니다.", id));
    return collections;
}

// ---- Events

OrderedMap<FIGURE, XmlIO::Table<uint32_t, PolymorphData>> XmlIO::ReadEventEquip(Xml xml) {
    OrderedMap<FIGURE, Table<uint32_t, PolymorphData>> looks;
    for (SheetRow row : Sheet(xml)) {
        auto look = std::make_shared<PolymorphData>();
        CELLS(row, *look, uid, hair, face, tunic, pants, shoes, set, acc);
        look->trigger = Text::Split(row.Text("event_trigger"), ',');
        look->startTime = ReadDate(row, "start_date");
        look->endTime = ReadDate(row, "end_date");
        look->figure = FIGURE(row.Get<uint32_t>("byClass"));
        look->particleID = PARTICLE_TYPE(row.Get<uint32_t>("particleID"));
        // Grouped by figure and then by uid, so the same uid can appear under two figures. byClass
        // must be read before this.
        row.Add(looks[look->figure], look->uid, look);
    }
    return looks;
}

XmlIO::List<EventUIData> XmlIO::ReadEventUI(Xml xml) {
    return ReadList<EventUIData>(xml, [](SheetRow& row, EventUIData& day) {
        row("StartDate", day.starttime)("EndDate", day.endtime);
        CELLS(row, day, tex_default, ui_menubar, ui_chatting, ui_lobbytag, ui_roomlist);
        for (int i = 1; i <= BinaryDataDefine::NUM_DAFAULT_TEXTURE; ++i) {
            std::string cell = fmt::format("tex_loading{}", i), texture = row.Text(cell);
            // Empty slots leave no gap: with tex_loading1 and tex_loading3 filled, index 1 holds
            // tex_loading3. The weight is read only after this test, which keeps the two lists
            // aligned and lets an empty slot lack its _percent cell.
            if (texture.empty()) continue;
            day.tex_loading.push_back(texture);
            day.tex_loading_wieght.push_back(row.Text(cell + "_percent"));
        }
    });
}
