/*
 * Searches the player market, lists the player's own offers, and registers, buys or cancels
 * offers. The requests share one pair of packets and differ by the kind that MarketExchange puts
 * in. Both lists fill m_listSlot page by page, so each clears it first and the later one replaces
 * the earlier. Begin keeps the reply of the latest request, which is what IsLoading looks at.
 * Refusals are turned into messages by handlers that differ by request.
 */
#include "requests/shop/net_component_market.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "requests/feedback.h"
#include "shop/market/market_records.h"

static Exchange MarketExchange(AUCTOINHOUSE_TYPE kind, bool (*isLast)(Packet& rest) = nullptr) {
    return {.request = PacketType::CS_REQ_AUCTIONHOUSE,
            .answer = PacketType::SC_ANS_AUCTIONHOUSE,
            .kind = int(kind),
            .isLast = isLast};
}

static bool IsTraded(TABLE_TYPE kind, PRICE_TYPE currency) {
    constexpr TABLE_TYPE KINDS[] = {TABLE_TYPE::PARTS,    TABLE_TYPE::ACCESSORY, TABLE_TYPE::SET,
                                    TABLE_TYPE::MATERIAL, TABLE_TYPE::BLUEPRINT, TABLE_TYPE::QUEST_BOOK};
    // The currency test is a range, so it depends on the order of PRICE_TYPE: a value added
    // between GAMEMONEY and GOLD would be let through.
    return std::ranges::count(KINDS, kind) && currency >= PRICE_TYPE::GAMEMONEY && currency <= PRICE_TYPE::GOLD;
}

// ---- What the player is told

static constexpr int NOT_ENOUGH = 3, EXPIRED = 12;  // of the server's own texts

// A dot for each number of the result tells support which one it was.
static void Tell(TextEnum text, int result) {
    // A result of 4 adds four dots, and 0 adds none. Negative results are passed over, and must
    // be, since the count is converted to size_t.
    if (result >= 0) Feedback::Message(TextManager::GetText(text) + std::string(size_t(result), '.'));
}

static void TellListRefusal(int result) {
    if (result < 0) return;
    bool isKnown = result == int(ACTIONHOUSE_RESULT::ERROR_MONEY) || result == int(ACTIONHOUSE_RESULT::ERROR_FULL);
    // ERROR_MONEY gives text 3, ERROR_FULL gives 12, and any other result that isn't negative
    // gives 2.
    Feedback::Result(!isKnown ? 2 : result == int(ACTIONHOUSE_RESULT::ERROR_MONEY) ? NOT_ENOUGH : EXPIRED);
}

// ---- Lists. They come in pages, and an empty one is the last.

Reply NetComponent_Market::Begin(Reply reply) {
    // Each new request replaces the one before, so IsLoading says nothing about an earlier request
    // that is still waiting.
    return m_reply = reply.Spinner();
}

Reply NetComponent_Market::ReqSearch(const MarketReqSearch& search) {
    m_listSlot.clear();
    // The old list is cleared even when the search isn't sent, so Found is empty then and shows no
    // offers of another item.
    if (!IsTraded(search.tableType, search.pricetype)) return {};
    auto isLast = [](Packet& rest) {
        // Skips the kind and the ID to reach the count, where a zero marks the last page. This
        // must match the start of ReadFound.
        rest.ReadAsByte(), rest.ReadAsInt32();
        return rest.ReadAsByte() == 0;
    };
    return Begin(Ask(MarketExchange(AUCTOINHOUSE_TYPE::SEARCH, isLast), uint8_t(search.tableType),
                     uint32_t(search.itemID), uint8_t(search.pricetype), uint8_t(search.sortOption)))
        .OnEach(this, &NetComponent_Market::ReadFound)
        .OnFailure(TellListRefusal);
}

Reply NetComponent_Market::ReqSellList() {
    m_listSlot.clear();
    // These pages begin with the count itself, as each of the player's offers names its own item.
    auto isLast = [](Packet& rest) { return rest.ReadAsByte() == 0; };
    return Begin(Ask(MarketExchange(AUCTOINHOUSE_TYPE::SELL_LIST, isLast)))
        .OnEach(this, &NetComponent_Market::ReadOwn)
        .OnFailure(TellListRefusal);
}

void NetComponent_Market::ReadFound(Packet& rest) {
    TABLE_TYPE kind = TABLE_TYPE(rest.ReadAsByte());
    int id = rest.ReadAsInt32();
    // Kind and ID stand once at the head of the page and hold for all its offers. The loop also
    // ends when the bytes run out, so a count of 3 with a single offer behind it adds one.
    for (int count = rest.ReadAsByte(); count > 0 && rest.Left() > 0; --count) {
        Market_Item offer{.m_isSearCh = true, .RegistNum = rest.ReadAsUInt64(), .ItemType = kind, .ItemID = id};
        offer.ItemCount = rest.ReadAsInt32();
        offer.PriceType = PRICE_TYPE(rest.ReadAsByte());
        offer.Price = rest.ReadAsInt32();
        // The length is doubled to get bytes: a length of 5 reads 10.
        offer.expansion = rest.ReadAsString(rest.ReadAsUInt16() * 2);
        m_listSlot.push_back(std::make_shared<Market_Item>(std::move(offer)));
    }
}

void NetComponent_Market::ReadOwn(Packet& rest) {
    constexpr int DATE_BYTES = 60;
    for (int count = rest.ReadAsByte(); count > 0 && rest.Left() > 0; --count) {
        // Initializers in braces are evaluated from left to right, so RegistNum is read before
        // ItemType. The reads that follow must keep the order of the packet too.
        Market_Item offer{.RegistNum = rest.ReadAsUInt64(), .ItemType = TABLE_TYPE(rest.ReadAsByte())};
        offer.ItemID = rest.ReadAsInt32();
        offer.ItemCount = rest.ReadAsInt32();
        offer.PriceType = PRICE_TYPE(rest.ReadAsByte());
        offer.Price = rest.ReadAsInt32();
        offer.CompleteTime = rest.ReadAsString(DATE_BYTES);
        offer.expansion = rest.ReadAsString(rest.ReadAsUInt16() * 2);
        m_listSlot.push_back(std::make_shared<Market_Item>(std::move(offer)));
    }
}

// ---- Offers

Reply NetComponent_Market::ReqRegist(const MarketReqRegist& offer) {
    if (!IsTraded(offer.tableType, offer.pricetype)) return {};
    return Begin(Ask(MarketExchange(AUCTOINHOUSE_TYPE::REGIST), uint8_t(offer.tableType), uint32_t(offer.slot),
                     uint32_t(offer.itemCount), uint8_t(offer.pricetype), uint32_t(offer.price), offer.itemUID))
        .Costs()
        .OnFailure([](int result) { Tell(TextEnum::MARKET_REGIST_FAILED, result); })
        .OnSuccess(this, [offer] {
            // A listed quest book is taken out of the local data by its UID. The lambda holds a
            // copy of the offer, since the caller's may be gone by then.
            if (offer.tableType == TABLE_TYPE::QUEST_BOOK) ItemManager::Func()->DeleteQuestBook(offer.itemUID);
        });
}

Reply NetComponent_Market::ReqBuy(uint64_t registNo) {
    return Begin(Ask(MarketExchange(AUCTOINHOUSE_TYPE::BUY), registNo)).Costs().OnFailure([](int result) {
        // ERROR_MONEY and ERROR_FULL get the same texts as in the lists; other results get the
        // market's own text with its dots.
        if (result == int(ACTIONHOUSE_RESULT::ERROR_MONEY)) return Feedback::Result(NOT_ENOUGH);
        if (result == int(ACTIONHOUSE_RESULT::ERROR_FULL)) return Feedback::Result(EXPIRED);
        Tell(TextEnum::MARKET_REGIST_NONITEM, result);
    });
}

Reply NetComponent_Market::ReqSellCancel(uint64_t registNo) {
    return Begin(Ask(MarketExchange(AUCTOINHOUSE_TYPE::SELL_CANCEL), registNo)).Costs().OnFailure([](int result) {
        if (result == int(ACTIONHOUSE_RESULT::ERROR_FULL)) return Feedback::Result(EXPIRED);
        Tell(TextEnum::MARKET_REGIST_SALEITEM, result);
    });
}
