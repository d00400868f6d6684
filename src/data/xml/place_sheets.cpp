/*
 * Loads the stages, modes and waiting rooms, the characters that the game plays itself, and the
 * sheets of the side shops. Plain sheets go through ReadKeyed or ReadList with a function that
 * fills one record. A DJ or an NPC is spread over several rows instead: ReadCharacters keeps one
 * record for neighbouring rows with the same ID, each row adds its lines, and the main row, known
 * by its filled BalloonID, also brings name, costume and parts. Some sheets can be read for one
 * entry or as a whole, with shared helpers underneath.
 */
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "platform/device/culture.h"
#include "play/stage_records.h"
#include "room/room_records.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

// Stages, modes, rooms, and the characters that the game plays itself.

namespace {

constexpr const char* RoomNameSheet = "WaitRoomName";

// The body type isn't among the parts; callers read byClass themselves.
template <class Look>
void PartColumns(SheetRow& row, Look&& look) {
    row("Hair", look.m_Hair)("Pants", look.m_Pants)("Shoes", look.m_Shoes);
    row("Tunic", look.m_Tunic)("Face", look.m_Face)("Set", look.m_Set);
}

// A character speaks the lines of all its rows. The one that names its balloon is about the character itself.
struct LineColumn {
    const char* cell;
    std::vector<std::string>* lines;
};

// The main row adds a line to every list, even an empty one, while other rows add just what they
// have. If the main row has "Hi" and "" in two columns and a second row "Yo" and "", the lists
// become {"Hi", "Yo"} and {""}. So after a main row no list is empty, though its line may be.
bool ReadLines(SheetRow& row, std::initializer_list<LineColumn> columns) {
    bool isMainRow = !row.Text("BalloonID").empty();
    for (const LineColumn& column : columns) {
        std::string line = ChangeSpecial(row.Text(column.cell));
        if (isMainRow || !line.empty()) column.lines->push_back(line);
    }
    return isMainRow;
}

template <class Info>
void CharacterColumns(SheetRow& row, Info& info) {
    row("ID", info.ID)("Name", info.DJ_Name)("BalloonID", info.BalloonID);
    // Costume is created here, so it is set once the main row has been read. Rows with lines alone
    // don't touch it.
    info.Costume = std::make_shared<FigureChar>();
    row("byClass", info.Costume->m_Figure, XmlIO::StringToFigure);
    PartColumns(row, *info.Costume);
}

// Tells the caller whether this was the main row, since anything else about the character, such as
// its accessories, belongs to that row.
bool DJColumns(SheetRow& row, DJInfo& dj) {
    bool isMainRow = ReadLines(row, {{"Ment_Intro", &dj.IntroArray},
                                     {"Ment_MissionWin", &dj.ScoreHighArray},
                                     {"Ment_MissionLose", &dj.ScoreLowArray},
                                     {"Ment_Fighting", &dj.FightingArray}});
    if (isMainRow) CharacterColumns(row, dj);
    return isMainRow;
}

// Rows of one character follow each other.
template <class Info, class Columns>
XmlIO::Table<int, Info> ReadCharacters(std::string_view xml, Columns columns) {
    XmlIO::Table<int, Info> characters;
    std::shared_ptr<Info> current;
    int currentID = 0;
    for (SheetRow row : Sheet(xml)) {
        int id = row.Get<int>("ID");
        // The test for null gives the first row a record even if its ID is 0, the value currentID
        // starts with. An ID that returns after another one begins a new record, which then
        // replaces the first in the table; with the rows 1, 2, 1 the lines of the first row would
        // be lost.
        if (!current || id != currentID) current = std::make_shared<Info>();
        currentID = id;
        columns(row, *current);
        characters[id] = current;
    }
    return characters;
}

}  // namespace

XmlIO::Table<int, STAGEINFO> XmlIO::ReadStageTable(Xml xml) {
    return ReadKeyed<STAGEINFO>(
        xml, &STAGEINFO::ID,
        [](SheetRow& row, STAGEINFO& stage) {
            stage.ABInfo = ReadABInfo(row);
            row("ID", stage.ID).Optional("StageType", stage.StageType, GetStageType);
            stage.Icon_Large = ReadIconInfo(row, "LIcon");
            stage.Icon_Small = ReadIconInfo(row, "SIcon");
        },
        "Stage");
}

XmlIO::Table<GAMEMODE, MODEINFO> XmlIO::ReadModeTable(Xml xml) {
    // The table is keyed by the mode from the Type column, not by the ID.
    return ReadKeyed<MODEINFO>(xml, &MODEINFO::MODE, [](SheetRow& row, MODEINFO& mode) {
        row("ID", mode.ID)("Type", mode.MODE)("Sorting", mode.Sorting)("Quick", mode.QuickJoin);
        // Only "yes", in capitals or not, marks a test mode; an empty cell doesn't.
        mode.isTest = Culture::ToLower(row.Text("isTest")) == "yes";
        mode.ChannelType = FromWord<ChannelType>(Culture::ToLower(row.Text("Channel")),
                                                 {{"serenta", ChannelType::Serenta}, {"orivel", ChannelType::Orivel}});
        mode.Icon_Large = ReadIconInfo(row, "LIcon");
        mode.Icon_Small = ReadIconInfo(row, "SIcon");
        mode.Icon_RoomList = ReadIconInfo(row, "RIcon");
    });
}

XmlIO::Table<int, WR_INFO> XmlIO::ReadWaitingroomTable(Xml xml) {
    return ReadKeyed<WR_INFO>(
        xml, &WR_INFO::ID,
        [](SheetRow& row, WR_INFO& room) {
            room.ABInfo = ReadABInfo(row);
            row("ID", room.ID)("Default", room.IsDefault, StringToBoolean)("SpriteName", room.WatingRoomSpriteName);
            // The icon has no version column here, so just its name and path are filled.
            room.Icon_ABInfo = std::make_shared<ABInfo>();
            row("LargeSpriteName", room.Icon_ABInfo->AssetName)("LargeSpritePath", room.Icon_ABInfo->Path);
            row.IfFilled("ItemID", room.ItemID)("Active", room.IsActive, StringToBoolean);
            row("Animation_Idle", room.Animation_Idle)("Animation_Walk", room.Animation_Walk);
        },
        "Waitingroom");
}

XmlIO::Table<int, VIPWaitingroom> XmlIO::ReadVIPWaitingroomTable(Xml xml) {
    // Keyed by the waiting room that the bonuses belong to, so they can be found with a room's id;
    // the row's own ID is kept as an ordinary field.
    return ReadKeyed<VIPWaitingroom>(xml, &VIPWaitingroom::waitingroomID, [](SheetRow& row, VIPWaitingroom& room) {
        row("ID", room.ID)("WaitingroomID", room.waitingroomID)("BonusEXP", room.bonusEXP)("BonusBeat", room.bonusBeat);
        row("BonusFam", room.bonusFam)("BonusCouple", room.bonusCouple);
    });
}

std::string XmlIO::ReadWaitingroomName(Xml xml, int index) {
    for (SheetRow row : Sheet(xml, RoomNameSheet))
        if (row.Get<int>("Index") == index) return row.Text("Message");
    // An index without a row still gets a name, so callers always have something to show.
    return "게임룸";
}

OrderedMap<int, std::string> BinaryDataXmlLoadCustom::ReadWaitingroomName(Xml xml,
                                                                          OrderedMap<int, std::string>& quizNames) {
    OrderedMap<int, std::string> names;
    quizNames.clear();
    for (SheetRow row : Sheet(xml, RoomNameSheet)) {
        int index = row.Get<int>("Index");
        // Both maps get an entry for each Index, even where a message is empty, so they have the
        // same keys. If an Index comes twice, the later row wins.
        row("Message", names[index])("Message_Quiz", quizNames[index]);
    }
    return names;
}

std::vector<RotationGameMode> XmlIO::ReadRotationMode(Xml xml) {
    std::vector<RotationGameMode> modes;
    // The order of the rows is kept and a mode may appear more than once, as a rotation needs.
    for (SheetRow row : Sheet(xml)) modes.push_back(GetRotationMode(row.Text("Mode")));
    return modes;
}

std::shared_ptr<DJInfo> XmlIO::ReadDJInfo(Xml xml, int id) {
    auto dj = std::make_shared<DJInfo>();
    for (SheetRow row : Sheet(xml))
        if (row.Get<int>("ID") == id) DJColumns(row, *dj);
    return dj;
}

XmlIO::Table<int, DJInfo> BinaryDataXmlLoadCustom::DjInfoLoader(Xml xml) {
    return ReadCharacters<DJInfo>(xml, [](SheetRow& row, DJInfo& dj) {
        // Without this return, a row that only adds lines would go on to the accessories, which
        // belong to the main row and need the Costume created there.
        if (!DJColumns(row, dj)) return;
        for (const std::string& accessory : Text::Split(row.Text("Acc"), ',')) {
            // An empty entry and "0" both stand for no accessory: "12,0,15" adds 12 and 15. Other
            // text that isn't a number is an error.
            if (accessory.empty() || accessory == "0") continue;
            std::optional<int> id = Culture::ParseInt(accessory);
            if (!id) row.Fail(fmt::format("names the accessory '{}'", accessory));
            dj.Costume->m_AccList.push_back(*id);
        }
    });
}

XmlIO::Table<int, NPCInfo> BinaryDataXmlLoadCustom::NPCInfoLoader(Xml xml) {
    return ReadCharacters<NPCInfo>(xml, [](SheetRow& row, NPCInfo& npc) {
        bool isMainRow = ReadLines(row, {{"Ment_In", &npc.In},
                                         {"Ment_Sell_1", &npc.SellIn1},
                                         {"Ment_Sell_2", &npc.SellIn2},
                                         {"Ment_Sell_3", &npc.SellIn3},
                                         {"Ment_buy", &npc.BuyIn},
                                         {"Ment_gacha", &npc.GaCha},
                                         {"Ment_Notbuy", &npc.Ment_Notbuy},
                                         {"Ment_NoInt", &npc.Ment_NoInt},
                                         {"Ment_Touch", &npc.Ment_Touch}});
        if (isMainRow) CharacterColumns(row, npc);
    });
}

XmlIO::Table<int, UserInfo> XmlIO::ReadSpecialChar(Xml xml) {
    Table<int, UserInfo> characters;
    for (SheetRow row : Sheet(xml)) {
        auto user = std::make_shared<UserInfo>();
        row("Lv", user->Level)("BalloonID", user->SpeechBalloonID)("Name", user->m_nickName);
        row("byClass", user->Figure(), StringToFigure);
        PartColumns(row, user->GetFigureChar());
        // Accessories are separated by '|' in this sheet, while the DJ sheet uses commas.
        for (int accessory : row.Integers("Acc", std::string::npos, '|')) user->AccesoryID(accessory);
        row.Add(characters, row.Get<int>("ID"), user);
    }
    return characters;
}

OrderedMap<std::string, std::vector<std::string>> XmlIO::ReadLiarGameModeTable(Xml xml) {
    OrderedMap<std::string, std::vector<std::string>> words;
    // Words gather under their theme in the order of the sheet, and a repeated word stays in the
    // list twice.
    for (SheetRow row : Sheet(xml)) words[row.Text("theme")].push_back(row.Text("word"));
    return words;
}

// ---- The side shops

namespace {

// Tries the text as the name of a member first and then as a number. A number is converted as it
// stands, without a check that the enum has a member for it; text that is neither is an error.
template <class T>
T MemberOrNumber(SheetRow& row, std::string_view text) {
    if (std::optional<T> member = EnumFromName<T>(text)) return *member;
    std::optional<int> number = Culture::ParseInt(text);
    if (!number) row.Fail(fmt::format("has the unknown word '{}'", text));
    return T(*number);
}

}  // namespace

XmlIO::Table<int, NpcDjData> BinaryDataXmlLoadCustom::ReadNpcDjTable(Xml xml) {
    return ReadKeyed<NpcDjData>(xml, &NpcDjData::DJ_uid, [](SheetRow& row, NpcDjData& dj) {
        CELLS(row, dj, DJ_uid, concentration, npc_coin);
        row("DJ_name", dj.name)("class_type", dj.rank);
    });
}

XmlIO::List<ShopInfoData> BinaryDataXmlLoadCustom::ReadShopInfoTable(Xml xml) {
    return ReadList<ShopInfoData>(xml, [](SheetRow& row, ShopInfoData& shop) {
        // IfFilled is used for the cells that a slot may leave empty, such as its NPC or the
        // second and third draw.
        row("SlotID", shop.slotID)("Title", shop.title).IfFilled("NpcID", shop.npcID);
        row.IfFilled("DrawID_1", shop.drwaID_1).IfFilled("DrawID_2", shop.drwaID_2);
        row.IfFilled("DrawID_3", shop.drwaID_3).IfFilled("PriceType", shop.priceType);
        // A shop is open unless the cell says "no", so an empty cell means open. This is the
        // reverse of isTest in the mode table, where an empty cell means no.
        shop.IsShopOpen = Culture::ToLower(row.Text("ShopOpen")) != "no";
        // The word is put in capitals before the lookup, so the sheet may write it either way. The
        // item type of the monthly shop is looked up just as it is written.
        shop.ShopType = MemberOrNumber<eShopSlotType>(row, Culture::ToUpper(row.Text("ShopType")));
    });
}

XmlIO::List<MonthlyShopData> BinaryDataXmlLoadCustom::ReadMonthlyShopTable(Xml xml) {
    return ReadList<MonthlyShopData>(xml, [](SheetRow& row, MonthlyShopData& item) {
        row("iItemSN", item.Index)("item_seq", item.ItemNo)("Category", item.Category);
        row("eGender", item.Gender, XmlIO::StringToGender);
        item.type = MemberOrNumber<eItemType>(row, row.Text("item_type"));
    });
}

XmlIO::List<Paperdraw> BinaryDataXmlLoadCustom::ReadPaperDrawTable(Xml xml) {
    return ReadList<Paperdraw>(xml, [](SheetRow& row, Paperdraw& board) {
        CELLS(row, board, paperdraw_type, reward_max_count, is_reset_button, reset_point_type, reset_point_val,
              draw_pay_type, draw_point_type, draw_point_val, draw_point_info, help_text);
        // The board's own number comes from paperdraw_seq. A reward has a field of that name
        // beside its own seq, and through it the rewards can be matched to their board.
        row("paperdraw_seq", board.seq)("paperdraw_title", board.paperdraw_Title);
        row("draw_eventitem", board.draw_point_eventItem);
    });
}

XmlIO::List<PaperdrawReward> BinaryDataXmlLoadCustom::ReadPaperDrawRewardTable(Xml xml) {
    return ReadList<PaperdrawReward>(xml, [](SheetRow& row, PaperdrawReward& reward) {
        CELLS(row, reward, seq, paperdraw_seq, reward_count, is_reset, sender, subject, message, man_itemtype,
              man_itemseq, man_itemowner, woman_itemtype, woman_itemseq, woman_itemowner);
    });
}
