#pragma once
#include "net/request/event_component.h"
#include "platform/scene/enums.h"

// A cell of a draw board. Each gender has a prize of its own in it: the kind of item, its number, and for how long the
// player gets it.
struct DealerGacha_CellData {
    int index = 0;
    bool iscap = false;  // it lies open; what a closed one holds, only the server knows
    int femaleItemType = 0, femaleItemNo = 0, femaleItemDateType = 0;
    int maleItemType = 0, maleItemNo = 0, maleItemDateType = 0;
};

struct DealerGachaData {
    int typeNo = 0;
    int cellNo = 0;
    int maxTryCount = 0, nowTryCount = 0;
    int nextPriceType = 0, nextPriceCount = 0;  // of the next draw
    int cellCount = 0;
    std::vector<DealerGacha_CellData> listCellData;
};

// Opens draw boards, draws and resets them. The server may also speak up by itself: on a public board others draw too,
// and a board that is over is shown whole.
class NetComponent_DealerGacha : public EventComponent {
public:
#define EPAPER_DRAW_LIST(X) X(NONE, 0) X(INIT, 1) X(DRAW, 2) X(DEFAULT, 3) X(CLEAR, 4)
    ENUM_IN_CLASS(ePAPER_DRAW, EPAPER_DRAW_LIST)

    NetComponent_DealerGacha();
    void ReqPapreDraw(ePAPER_DRAW kind, int typeNo, int drawNo);
    bool IsSend() const {
        return m_reply.IsWaiting();
    }

    // Without a board when it has failed.
    Event<void(ePAPER_DRAW kind, bool isSuccess, std::shared_ptr<DealerGachaData> board)> OnDataUpdate;
    Event<void(const std::vector<DealerGacha_CellData>& cells)> OnCellDataUpdate;

private:
    void OnDispose() override;
    void Recv(Packet& packet);

    Reply m_reply;
    int m_typeNo = 0;  // what the server calls the board
};
