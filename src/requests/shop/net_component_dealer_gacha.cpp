#include "requests/shop/net_component_dealer_gacha.h"

using Kind = NetComponent_DealerGacha::ePAPER_DRAW;

static constexpr int DONE = 1;

NetComponent_DealerGacha::NetComponent_DealerGacha() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_PAPERDRAW, this, &NetComponent_DealerGacha::Recv);
}

void NetComponent_DealerGacha::OnDispose() {
    OnDataUpdate.Clear();
    OnCellDataUpdate.Clear();
    EventComponent::OnDispose();
}

static std::vector<DealerGacha_CellData> ReadCells(Packet& packet, int count) {
    constexpr int CELL_BYTES = 13;
    std::vector<DealerGacha_CellData> cells;
    for (; count > 0 && packet.Left() >= CELL_BYTES; --count) {
        DealerGacha_CellData cell{.index = int(cells.size()), .iscap = packet.ReadAsByte() == 1};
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
    for (int DealerGachaData::*field :
         {&DealerGachaData::typeNo, &DealerGachaData::cellNo, &DealerGachaData::maxTryCount,
          &DealerGachaData::nowTryCount, &DealerGachaData::nextPriceType, &DealerGachaData::nextPriceCount,
          &DealerGachaData::cellCount})
        (*board).*field = packet.ReadAsInt32();
    board->listCellData = ReadCells(packet, board->cellCount);
    return board;
}

// A server needn't name the board in every message.
bool NetComponent_DealerGacha::IsAnother(const DealerGachaData& board) const {
    return board.typeNo != m_typeNo && board.typeNo != 0 && m_typeNo != 0;
}

// At a public board others draw meanwhile, and perhaps at one that the player has left. What leaves the awaited card
// closed is theirs, unless the board has been dealt anew. What opens it is taken for the player's: should somebody else
// have been faster with the same card, the refusal comes next.
bool NetComponent_DealerGacha::IsOthersDraw(int result, Packet& rest, size_t card) const {
    if (result != DONE) return false;
    std::shared_ptr<DealerGachaData> board = ReadBoard(rest);
    const auto& cells = board->listCellData;
    bool isClosed = card < cells.size() && !cells[card].iscap;
    return IsAnother(*board) || (isClosed && std::ranges::any_of(cells, &DealerGacha_CellData::iscap));
}

// Who asks shows a failure in its own way. The lost link tells of itself.
void NetComponent_DealerGacha::ReqPapreDraw(Kind kind, int typeNo, int drawNo) {
    if (kind != Kind::INIT && kind != Kind::DRAW && kind != Kind::DEFAULT) return;
    Exchange exchange{PacketType::CS_REQ_PAPERDRAW, PacketType::SC_ANS_PAPERDRAW, int(kind)};
    m_reply = kind == Kind::DRAW ? Ask(exchange, uint32_t(typeNo), uint32_t(drawNo)) : Ask(exchange, uint32_t(typeNo));
    kind == Kind::INIT ? m_reply.Quiet() : m_reply.Costs();
    if (kind == Kind::DRAW && IsPublic)
        m_reply.Ignoring(
            {this, [this, drawNo](int result, Packet& rest) { return IsOthersDraw(result, rest, size_t(drawNo)); }});
    m_mayBeRefused = false;
    m_reply.Then(this, [this, kind](Outcome& outcome) {
        if (outcome.Result == Outcome::LINK_LOST) return;
        std::shared_ptr<DealerGachaData> board = outcome ? ReadBoard(outcome.Rest) : nullptr;
        if (board && kind == Kind::INIT) m_typeNo = board->typeNo;
        m_mayBeRefused = board && kind == Kind::DRAW && IsPublic;
        OnDataUpdate(kind, outcome.IsSuccess, board);
    });
}

void NetComponent_DealerGacha::Recv(Packet& packet) {
    auto kind = Kind(packet.ReadAsByte());
    if (kind == Kind::CLEAR) return OnCellDataUpdate(ReadCells(packet, packet.ReadAsInt32()));
    bool isBoard = kind == Kind::INIT || kind == Kind::DRAW || kind == Kind::DEFAULT;
    if (!isBoard || IsAnswer()) return;
    if (packet.ReadAsByte() != DONE) {
        if (kind == Kind::DRAW && std::exchange(m_mayBeRefused, false)) OnDataUpdate(kind, false, nullptr);
        return;
    }
    std::shared_ptr<DealerGachaData> board = ReadBoard(packet);
    if (!IsAnother(*board)) OnDataUpdate(kind, true, board);
}
