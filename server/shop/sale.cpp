/*
 * Works out by how many percent a thing to wear is cheaper during a season, and tells players
 * about the season. In a generous world Tell begins a new one when the old has ended. It also sets
 * the year from which RateOf counts the age of a thing, so ages move on only when somebody asks.
 */
#include "server/shop/sale.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/world/family.h"

namespace Local {

void Sale::Begin(GameWorld& world) {
    // Other worlds keep the start and end they have; while both are 0, IsOn is false.
    if (!world.Rules.isGenerous) return;
    start = DateTime::FromTicks(world.Now()).AddDays(-1).Ticks();
    end = DateTime::FromTicks(world.Now()).AddDays(365).Ticks();
}

bool Sale::IsOn(const GameWorld& world) const {
    return start < world.Now() && world.Now() <= end;
}

static Sale::Kind KindOf(const Goods& goods) {
    if (goods.kind == ThingKind::SET) return Sale::SETS;
    if (goods.kind == ThingKind::ACCESSORY) return Sale::ACCESSORIES;
    const std::string& place = goods.row->Text("ePart");
    return place == "Face"    ? Sale::FACE
           : place == "Head"  ? Sale::HAIR
           : place == "Tunic" ? Sale::TUNIC
           : place == "Pants" ? Sale::PANTS
                              : Sale::SHOES;
}

uint8_t Sale::RateOf(const GameWorld& world, const Goods& goods) const {
    bool isWorn = goods.kind == ThingKind::PART || goods.kind == ThingKind::ACCESSORY || goods.kind == ThingKind::SET;
    // Only what is sold for every period or just for good qualifies; "A|D" gets no rate.
    bool isForGood = goods.periods == "ALL" || goods.periods == "D";
    if (!IsOn(world) || !isWorn || !isForGood || goods.priceType != PriceType::CASH || !goods.isSold) return 0;
    // Months and kinds share one set of bits: a tunic of month 3 needs both bit 3 and bit 15.
    auto has = [this](int64_t bit) { return (flags >> bit & 1) != 0; };
    if (goods.row->Text("bSaleEnable") != "yes" || !has(KindOf(goods)) || !has(goods.row->Number("byMonth"))) return 0;
    int64_t age = year - goods.row->Number("wYear");
    // At the first rates, an age of two years takes rates[2], 40 percent, and three years or more
    // take the last, 50. What is dated after the announced year gets nothing.
    return age < 0 ? 0 : rates.at(size_t(std::min<int64_t>(age, 3)));
}

class SaleNews : public Family {
public:
    explicit SaleNews(GameWorld& world) : Family(world) { On(444, 8, Tell); }

private:
    static void Tell(Request& request) {
        Sale& sale = request.world.Shared<Sale>();
        if (sale.end < request.world.Now()) sale.Begin(request.world);  // each log-in asks, and finds the next season
        sale.year = DateTime::FromTicks(request.world.Now()).Year();
        BodyWriter answer;
        answer.Bool(sale.IsOn(request.world)).Text("", 200);
        for (int64_t time : {sale.start, sale.end}) answer.Text(DateText(time), 60);
        for (uint8_t rate : sale.rates) answer.U8(rate);
        request.Answer(answer.U32(sale.flags));
    }
};
FAMILY(SaleNews)

}  // namespace Local
