#pragma once
#include "net/request/event_component.h"

enum class TABLE_TYPE : int;
struct FigureChar;

// The collection book: which slots a player has filled, and the look that each item was registered in.
class NetComponent_Collection : public EventComponent {
public:
    using States = std::vector<std::pair<uint32_t, uint32_t>>;  // a collection, and a bit for each of its slots

    Reply ReqCollectionState(uint32_t uid);
    Reply ReqCollectionRegister(uint32_t collUID, uint32_t collSlot, TABLE_TYPE itemType, int invenSlot,
                                const FigureChar& coordiInfo, bool isChangeCoordi);
    Reply ReqCollectionCoordiInto(uint32_t uid, uint32_t collUID, uint32_t collSlot);
    bool IsWaiting() const { return m_waiting > 0; }

    // A refusal comes with zeros, and without a look.
    Callback<void(const States& states, uint32_t uid)> OnCallRecvState;
    Callback<void(uint32_t collUID, uint32_t state, bool isChangeCoordi)> OnCallChangeState;
    Callback<void(uint32_t uid, uint32_t collUID, uint32_t slot, const FigureChar* look)> OnCallCoordi;

private:
    Reply Counted(Reply reply);

    int m_waiting = 0;
};
