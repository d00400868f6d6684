/*
 * Turns a row of the item sheets into one record that can be asked for a price. Find picks the
 * sheet by kind, looks up the row, lets the patches sheet override the currency and fills in the
 * rest, so that PriceFor answers from the record alone. The record points to the table's row
 * without owning it, so it relies on the tables staying in place while it is used.
 */
#include "server/shop/goods.h"

#include "server/items/belongings.h"

namespace Local {

const std::string& Goods::SheetOf(uint8_t kind) {
    static const std::string NONE;
    static const std::map<uint8_t, std::string> SHEETS = {
        {ThingKind::PART, "parts"},
        {ThingKind::ACCESSORY, "accessories"},
        {ThingKind::GENERAL, "qva_generalitemtable"},
        {ThingKind::SET, "qva_itemtable_set"},
        {ThingKind::MATERIAL, "tbl_item_material"},
        {ThingKind::BLUEPRINT, "blueprinttable"},
        {ThingKind::COUPLE, "qva_itemtable_couple"},
        {ThingKind::FAM_PROFILE, "qva_itemtable_famprofile"},
        {ThingKind::PROFILE, "qva_itemtable_profile"},
        {ThingKind::QUEST_BOOK, "tbl_questbook"},
    };
    auto sheet = SHEETS.find(kind);
    return sheet == SHEETS.end() ? NONE : sheet->second;
}

// Some currencies have no word in the sheets, so a patch sets them.
static uint32_t PriceTypeOf(const GameWorld& world, const std::string& sheet, const Row& row, uint32_t id) {
    // The first patch for this sheet, row and PriceType wins: Whale gives 13, Pet 14, any other
    // word 15. Without one the row's own currency counts.
    for (const Row& patch : world.Tables.Rows("patches")) {
        bool isIt = patch.Text("Table") == sheet && patch.Text("Row") == std::to_string(id);
        if (!isIt || patch.Text("Field") != "PriceType") continue;
        const std::string& coin = patch.Text("Value");
        return coin == "Whale" ? 13 : coin == "Pet" ? 14 : 15;
    }
    return PriceType::Of(row);
}

std::optional<Goods> Goods::Find(const GameWorld& world, uint8_t kind, uint32_t id) {
    const std::string& sheet = SheetOf(kind);
    const char* key = kind == ThingKind::QUEST_BOOK ? "questbook_uid" : "iItemSN";
    const Row* row = sheet.empty() ? nullptr : world.Tables.Find(sheet, key, id);
    if (!row) return std::nullopt;
    Goods goods{.kind = kind, .id = id, .row = row, .periods = row->Text("strBuyDate")};
    const std::string &sold = row->Text("bSellEnable"), &condition = row->Text("byCondition");
    goods.priceType = PriceTypeOf(world, sheet, *row, id);
    bool isForCoins = goods.priceType > 10;  // in a side shop; the catalogue's is sold out
    // Needs priceType to be set already: a SOLDOUT row of type 13 still counts as sold, one of
    // type 10 or less doesn't.
    goods.isSold = (sold == "yes" || sold == "1") && condition != "BASIC" && (condition != "SOLDOUT" || isForCoins);
    std::vector<int64_t> prices = row->Numbers("iPrices");
    // A row without iPrices has a single price, which then fills all four periods.
    for (size_t i = 0; i < goods.prices.size(); ++i)
        goods.prices[i] = uint32_t(prices.empty() ? row->Number("iPrice") : prices.at(i));
    const std::string& gender = row->Text("eGender");
    goods.gender = gender == "Male" ? GameAccount::MALE : gender == "Female" ? GameAccount::FEMALE : 0;
    goods.limit = uint32_t(row->Number("limit_total_quantity"));
    if (goods.limit == 0) goods.limit = 1;
    return goods;
}

std::optional<uint32_t> Goods::PriceFor(uint8_t period) const {
    if (period < Period::DAY || period > Period::FOR_GOOD) return std::nullopt;
    if (periods.empty())
        return period == Period::DAY || period == Period::FOR_GOOD ? prices[0] : std::optional<uint32_t>();
    // With "B|D" a week takes prices[1] and for good prices[3], while a day has no price. The
    // range check above keeps the index within the four letters.
    char letter = "ABCD"[period - Period::DAY];
    bool isOffered = periods == "ALL" || std::ranges::count(periods, letter);
    return isOffered ? prices[period - Period::DAY] : std::optional<uint32_t>();
}

}  // namespace Local
