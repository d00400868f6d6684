/*
 * Ties every box in three tables to its way of opening: a random draw, a package with all its
 * contents, or a choice of one. OnStart hands these to ItemUse by item number. Package and choice
 * mail their prizes at once, while a draw waits in the player's OpenedBox, where it can be drawn
 * again for lucky coins until it is taken. Finish ends that wait, also when the player opens
 * another box or enters again.
 */
#include "server/items/boxes.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/social/post_office.h"

namespace Local {

// Opens boxes as the tables fill them. What comes out is sent by mail.
class Boxes : public Family {
public:
    explicit Boxes(GameWorld& world) : Family(world) {}

    void OnStart() override {
        using Way = void (Boxes::*)(Request&, uint32_t, OwnedThing*);
        for (auto [sheet, way] : {std::pair<const char*, Way>("randomboxtable", &Boxes::Draw),
                                  {"packageboxtable", &Boxes::Unpack},
                                  {"selectboxtable", &Boxes::Choose}})
            for (const Row& row : world.Tables.Rows(sheet)) {
                // A box with several rows gets the same handler again each time. If it is in more
                // than one table, the last one listed here wins.
                auto box = uint32_t(row.Number("iItemSN"));
                world.Get<ItemUse>().Uses[box] = [this, box, way = way](Request& request, OwnedThing* thing) {
                    (this->*way)(request, box, thing);
                };
            }
    }

    // Who left without taking a prize gets it now.
    void OnEnter(GameAccount& account) override {
        constexpr double UNTIL_THE_CLIENT_LISTENS = 2;
        if (world.Of<OpenedBox>(account).box == 0) return;
        // The account is held by reference and must still be there when the time comes. A prize
        // taken in the meantime isn't sent twice, since Finish looks at the box again.
        After(UNTIL_THE_CLIENT_LISTENS, [this, &account] { Finish(account); });
    }

private:
    static BoxPrize PrizeOf(const Row& row, const GameAccount& player) {
        // The columns are named after the gender, as in woman_itemtype and woman_item_count.
        // Anyone who isn't FEMALE gets the man's.
        std::string item = player.gender == GameAccount::FEMALE ? "woman_item" : "man_item";
        return {uint8_t(row.Number(item + "type")), uint32_t(row.Number(item + "seq")),
                uint8_t(row.Number(item + "owner")), uint32_t(row.Number(item + "_count"))};
    }

    std::vector<const Row*> ContentsOf(const char* sheet, uint32_t box) const {
        std::vector<const Row*> contents;
        for (const Row& row : world.Tables.Rows(sheet))
            if (row.Number("iItemSN") == box) contents.push_back(&row);
        return contents;
    }

    const Row& RowOf(uint32_t box) const { return *world.Tables.Find("qva_generalitemtable", "iItemSN", box); }

    void Send(GameAccount& player, uint32_t box, const BoxPrize& prize) {
        std::string text =
            prize.count > 1 ? fmt::format("{} of them, out of your box.", prize.count) : "This was in your box.";
        Letter letter{
            Letter::PRESENT_OF_THE_GAME, RowOf(box).Text("strItemName"), text, prize.thing, prize.id, prize.period};
        letter.count = prize.count;
        world.Get<PostOffice>().Deliver(player, letter);
    }

    void Finish(GameAccount& player) {
        OpenedBox& opened = world.Of<OpenedBox>(player);
        // The box is set to 0 before the prize goes out, so a second call sends nothing. The prize
        // stays in the record, and Draw still reads it for its answer.
        if (uint32_t box = std::exchange(opened.box, 0)) Send(player, box, opened.prize);
    }

    BoxPrize Chance(uint32_t box, const GameAccount& player) {
        std::vector<const Row*> contents = ContentsOf("randomboxtable", box);
        int64_t sum = 0;
        for (const Row* row : contents) sum += row->Number("percent_val");
        // The weights needn't add up to 100. With 70, 20 and 10, a roll of 75 leaves 5 after the
        // first row and falls below 0 at the second, which wins. The 1 avoids a division by zero
        // when all weights are 0; then the last row is the prize.
        auto hit = int64_t(world.Dice() % uint32_t(std::max<int64_t>(sum, 1)));
        for (const Row* row : contents)
            if ((hit -= row->Number("percent_val")) < 0) return PrizeOf(*row, player);
        return PrizeOf(*contents.back(), player);
    }

    // A treasure takes its key.
    uint32_t KeyOf(uint32_t box) const {
        static const std::map<std::string, uint32_t> KEYS = {
            {"TreasureGold", 434}, {"TreasureSilver", 435}, {"TreasureBronze", 436}};
        auto key = KEYS.find(RowOf(box).Text("eRelativeType"));
        return key == KEYS.end() ? 0 : key->second;
    }

    // The first draw uses the box up. It has no serial number yet; every other request names the draw before.
    void Draw(Request& request, uint32_t box, OwnedThing* thing) {
        // Both fields are read before the cases part, because they stand in every request.
        uint32_t serial = request.U32();
        bool isTaken = request.Bool();
        Belongings& own = request.Own<Belongings>();
        OpenedBox& opened = request.Own<OpenedBox>();
        if (serial == 0) {
            uint32_t key = KeyOf(box);
            bool isLocked = key != 0 && !own.Find(ThingKind::MATERIAL, key);
            if (!thing || isTaken || isLocked) return ItemUse::RefuseUse(request, box);
            // The last box may still hold a prize that wasn't taken. It must be sent before the
            // record is overwritten below.
            Finish(request.account);
            own.UseUp(*thing);
            // The key is looked up only now, since using up the box may have moved the things in
            // memory.
            if (key != 0) own.UseUp(*own.Find(ThingKind::MATERIAL, key));
            auto draws = uint32_t(std::max<int64_t>(RowOf(box).Number("randombox_max_draw"), 1));
            // The serial carries on from the last box, so a late request for an earlier draw
            // doesn't match the new one.
            opened = {.box = box, .serial = opened.serial, .drawsLeft = draws};
        } else if (opened.box != box || opened.serial != serial) {
            return ItemUse::RefuseUse(request, box);
        } else if (isTaken) {
            Finish(request.account);
            // Finish has cleared the box, so asking for the prize a second time is refused above.
            return Answer(request, box, opened, true);
        } else {
            auto price = uint32_t(RowOf(box).Number("randombox_luckycoin"));
            // A refusal changes nothing, and the prize drawn before still waits to be taken.
            if (opened.drawsLeft == 0 || own.luckyCoins < price) return ItemUse::RefuseUse(request, box);
            own.luckyCoins -= price;
        }
        // Every draw, paid or not, comes through here and replaces the last prize. With a limit of
        // 3, the first draw leaves two more for lucky coins.
        --opened.drawsLeft;
        ++opened.serial;
        opened.prize = Chance(box, request.account);
        Answer(request, box, opened, false);
    }

    static void Answer(Request& request, uint32_t box, const OpenedBox& opened, bool isTaken) {
        const BoxPrize& prize = opened.prize;
        BodyWriter body;
        // The serial written here is the one that the next request has to name.
        body.U32(box).U32(opened.serial).Bool(isTaken).U8(prize.thing).U32(prize.id).U8(prize.period);
        request.Done(body);
    }

    void Unpack(Request& request, uint32_t box, OwnedThing* thing) {
        if (!thing) return ItemUse::RefuseUse(request, box);
        request.Own<Belongings>().UseUp(*thing);
        request.Done(BodyWriter().U32(box));
        // Each row becomes a letter of its own.
        for (const Row* row : ContentsOf("packageboxtable", box))
            Send(request.account, box, PrizeOf(*row, request.account));
    }

    void Choose(Request& request, uint32_t box, OwnedThing* thing) {
        uint8_t choice = request.U8();
        std::vector<const Row*> contents = ContentsOf("selectboxtable", box);
        // The choice counts from 0 through the rows of this box in the table's order. It is
        // checked before the box is used up, so a wrong one costs nothing.
        if (!thing || choice >= contents.size()) return ItemUse::RefuseUse(request, box);
        request.Own<Belongings>().UseUp(*thing);
        request.Done(BodyWriter().U32(box));
        Send(request.account, box, PrizeOf(*contents[choice], request.account));
    }
};
FAMILY(Boxes)

}  // namespace Local
