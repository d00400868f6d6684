/*
 * Requests draw boards and passes them on by two events, whether they come as an answer or
 * unasked. ReqPapreDraw handles the answer to its own request; Recv sees packets of the same type
 * and takes those that aren't that answer. Both read a board with ReadBoard and raise
 * OnDataUpdate. The number kept from opening a board tells Recv which news concerns the player.
 */
#include "requests/shop/net_component_dealer_gacha.h"

using Kind = NetComponent_DealerGacha::ePAPER_DRAW;

NetComponent_DealerGacha::NetComponent_DealerGacha() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_PAPERDRAW, this, &NetComponent_DealerGacha::Recv);
}

void NetComponent_DealerGacha::OnDispose() {
    OnDataUpdate.Clear();
    OnCellDataUpdate.Clear();
    EventComponent::OnDispose();
}

static std::vector<DealerGacha_CellData> ReadCells(Packet& packet, int count) {
    // One byte for the open flag, then 6 for each gender: type 1, number 4, date type 1.
    constexpr int CELL_BYTES = 13;
    std::vector<DealerGacha_CellData> cells;
    for (; count > 0 && packet.Left() >= CELL_BYTES; --count) {
        // The index isn't sent; it is the cell's place in the list, from 0.
        DealerGacha_CellData cell{.index = int(cells.size()), .iscap = packet.ReadAsByte() == 1};
        // The male prize comes first in the packet, though the struct declares the female one
        // first.
        cell.maleItemType = packet.ReadAsByte();
        cell.maleItemNo = packet.ReadAsInt32();
        cell.maleItemDateType = packet.ReadAsByte();
        cell.femaleItemType = packet.ReadAsByte();
        cell.femaleItemNo = packet.ReadAsInt32();
        cell.femaleItemDateType = packet.ReadAsByte();
        cells.push_back(cell);
    }
    return cells;
}

static std::shared_ptr<DealerGachaData> ReadBoard(Packet& packet) {
    auto board = std::make_shared<DealerGachaData>();
    // The order of this list is the order in the packet, not a matter of taste: each field takes
    // the next 4 bytes.
    for (int DealerGachaData::*field :
         {&DealerGachaData::typeNo, &DealerGachaData::cellNo, &DealerGachaData::maxTryCount,
          &DealerGachaData::nowTryCount, &DealerGachaData::nextPriceType, &DealerGachaData::nextPriceCount,
          &DealerGachaData::cellCount})
        (*board).*field = packet.ReadAsInt32();
    // A packet that ends early gives fewer cells than cellCount, so loops should go by the size of
    // the list.
    board->listCellData = ReadCells(packet, board->cellCount);
    return board;
}

// At a public board somebody else's draw may end the wait for the player's own, whose answer then comes as news: either
// brings the whole board. Who asks shows a failure in its own way. The lost link tells of itself.
void NetComponent_DealerGacha::ReqPapreDraw(Kind kind, int typeNo, int drawNo) {
    if (kind != Kind::INIT && kind != Kind::DRAW && kind != Kind::DEFAULT) return;
    Exchange exchange{PacketType::CS_REQ_PAPERDRAW, PacketType::SC_ANS_PAPERDRAW, int(kind)};
    // The number of the draw is sent for DRAW alone; the other kinds ignore drawNo.
    m_reply = kind == Kind::DRAW ? Ask(exchange, uint32_t(typeNo), uint32_t(drawNo)) : Ask(exchange, uint32_t(typeNo));
    kind == Kind::INIT ? m_reply.Quiet() : m_reply.Costs();
    m_reply.Then(this, [this, kind](Outcome& outcome) {
        if (outcome.Result == Outcome::LINK_LOST) return;
        std::shared_ptr<DealerGachaData> board = outcome ? ReadBoard(outcome.Rest) : nullptr;
        // Kept before the event is raised, and just for a board that was opened successfully.
        // Draws and resets leave it as it is.
        if (board && kind == Kind::INIT) m_typeNo = board->typeNo;
        OnDataUpdate(kind, outcome.IsSuccess, board);
    });
}

void NetComponent_DealerGacha::Recv(Packet& packet) {
    auto kind = Kind(packet.ReadAsByte());
    // This kind has no result byte: the count comes right after the kind, then the cells. It is
    // passed on without a look at the board's number.
    if (kind == Kind::CLEAR) return OnCellDataUpdate(ReadCells(packet, packet.ReadAsInt32()));
    bool isBoard = kind == Kind::INIT || kind == Kind::DRAW || kind == Kind::DEFAULT;
    // The awaited answer is left to the handler in ReqPapreDraw, or listeners would hear of it
    // twice.
    if (!isBoard || IsAnswer()) return;
    std::shared_ptr<DealerGachaData> board = packet.ReadAsByte() == 1 ? ReadBoard(packet) : nullptr;
    // News of a board other than the opened one is dropped. A failure brings no board to compare,
    // so it is passed on.
    if (!board || board->typeNo == m_typeNo) OnDataUpdate(kind, board != nullptr, board);
}
