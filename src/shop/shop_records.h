/*
 * Holds the data of the shops as plain structs: characters, doors, draw boards, prizes and the
 * contents of boxes. Numbers and flags start at zero or false, so a record that nobody has filled
 * can be told only by its values. NPCInfo alone has behaviour, and all of its random lines go
 * through AnyOf.
 */
#pragma once
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"

struct FigureChar;

// A shop's character, and what it says.
struct NPCInfo {
    int ID = 0;
    std::string DJ_Name;
    std::vector<std::string> In;
    std::vector<std::string> SellIn1;
    std::vector<std::string> SellIn2;
    std::vector<std::string> SellIn3;
    std::vector<std::string> BuyIn;
    std::vector<std::string> GaCha;
    std::vector<std::string> Ment_Notbuy;
    std::vector<std::string> Ment_NoInt;
    std::vector<std::string> Ment_Touch;
    // A copy of the record shares this costume and doesn't get one of its own. Null until it is
    // filled.
    std::shared_ptr<FigureChar> Costume;
    int BalloonID = 0;

    GENDER Gender() const;

    // What it says on an occasion: one line by chance, "..." where it has none.
    static std::string AnyOf(const std::vector<std::string>& lines);
    // Draws anew at each call. Keep the result where the same line is needed twice.
    std::string InMent() const { return AnyOf(In); }
    // The chosen line instead of a random one. There is no "..." here: an index outside the list
    // throws std::out_of_range. The reference holds as long as In isn't changed.
    const std::string& InMent(int index) const { return In.at(size_t(index)); }
    std::string SellMent1() const { return AnyOf(SellIn1); }
    std::string SellMent2() const { return AnyOf(SellIn2); }
    std::string SellMent3() const { return AnyOf(SellIn3); }
    std::string BuyMent() const { return AnyOf(BuyIn); }
    std::string GaChaMent() const { return AnyOf(GaCha); }
    std::string Ment_NotbuyMent() const { return AnyOf(Ment_Notbuy); }
    std::string Ment_NoIntMent() const { return AnyOf(Ment_NoInt); }
    std::string Ment_TouchMent() const { return AnyOf(Ment_Touch); }
};

struct NpcDjData {
    int DJ_uid = 0;
    std::string name;
    int rank = 0;
    int concentration = 0;
    int npc_coin = 0;
};

// NONE is -1 because 0 is already a real type, CARROT. That is why ShopType below names its
// default: empty braces would make it CARROT.
#define ESHOPSLOTTYPE_LIST(X) X(NONE, -1) X(CARROT, 0) X(VARUVA, 1) X(DEALER, 2) X(MONTHLY, 3)
ENUM(eShopSlotType, ESHOPSLOTTYPE_LIST)

// A door to one of the side shops.
struct ShopInfoData {
    int slotID = 0;
    std::string title;
    int npcID = 0;
    int drwaID_1 = 0;
    int drwaID_2 = 0;
    int drwaID_3 = 0;
    bool IsShopOpen = false;
    int priceType = 0;
    eShopSlotType ShopType = eShopSlotType::NONE;
    std::string UIRes;
};

struct MonthlyShopData {
    int Index = 0;
    eItemType type{};
    int ItemNo = 0;
    GENDER Gender{};
    std::string Category;
};

// A draw board.
struct Paperdraw {
    int seq = 0;
    std::string paperdraw_Title;
    int paperdraw_type = 0;
    int reward_max_count = 0;
    int is_reset_button = 0;
    int reset_point_type = 0;
    int reset_point_val = 0;
    int draw_max_count = 0;
    int draw_pay_type = 0;
    int draw_point_type = 0;
    int draw_point_val = 0;
    std::string draw_point_info;
    int draw_point_eventItem = 0;  // the general item that pays for a draw
    std::string help_text;
};

// A prize of a draw board.
struct PaperdrawReward {
    int seq = 0;
    int paperdraw_seq = 0;
    int reward_count = 0;
    int is_reset = 0;
    std::string sender;
    std::string subject;
    std::string message;
    int man_itemtype = 0;
    int man_itemseq = 0;
    int man_itemowner = 0;
    int woman_itemtype = 0;
    int woman_itemseq = 0;
    int woman_itemowner = 0;
};

// A line of a box's contents.
struct BoxItemInfo {
    // Not to be mixed up with Itemtype below, which differs by one letter's case and is a plain
    // int.
    eItemType ItemType{};
    int ItemSeq = 0;
    int ItemCount = 0;
    int Itemtype = 0;
    DAY Day{};
    float Percent = 0;
};

struct BoxItemInfo_Couple {
    // Either one may be null, and copies of the pair share the same two records.
    std::shared_ptr<BoxItemInfo> maleinfo;
    std::shared_ptr<BoxItemInfo> femaleinfo;
};
