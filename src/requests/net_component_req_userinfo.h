#pragma once
#include "net/request/event_component.h"
#include "requests/user_info_types.h"

enum class GAMEMODE : int;
struct ItemTableClass;
enum class TABLE_TYPE : int;

// Fetches a part of the player's own data: profile, wallet, one kind of inventory, records and so on. The item service
// has the only one and sends one request at a time; everybody else asks ItemManager::UpdateUserInfo.
class NetComponent_ReqUserinfo : public EventComponent_SuccessOrFailure {
public:
    NetComponent_ReqUserinfo();

    void SetType(USERINFO_TYPE type, bool loadingIcon, GAMEMODE mode);
    bool IsLoading() const { return m_reply.IsWaiting(); }

private:
    // Reads one message; true when no more will come for its request.
    using Reader = bool (NetComponent_ReqUserinfo::*)(Packet&);
    struct Part {
        USERINFO_TYPE type;
        Reader read;
        bool hasSpinner;
        TABLE_TYPE inventory;  // emptied when it is fetched again
    };
    static const Part Parts[];
    static const Part* FindPart(USERINFO_TYPE type);

    void OnComponent() override;
    void WriteDetails(Packet& packet) const;
    void RecvUserInfo(Packet& packet);
    void End(Outcome& outcome);

    template <class ReadEntry>
    static bool ReadList(Packet& packet, ReadEntry readEntry);
    bool BaseInfo(Packet& packet);
    bool CashInfo(Packet& packet);
    bool Parts_Inven(Packet& packet);
    bool Acc_Inven(Packet& packet);
    bool Set_Inven(Packet& packet);
    bool General_Inven(Packet& packet);
    bool Quest_Inven(Packet& packet);
    bool Material_Inven(Packet& packet);
    bool Blueprint_Inven(Packet& packet);
    bool Single_Inven(Packet& packet);
    bool Bubble_Inven(Packet& packet);
    bool Ladder_Inven(Packet& packet);
    bool DailyInfo(Packet& packet);
    bool DicountCoupon(Packet& packet);
    bool TitleInven(Packet& packet);
    bool LimitedSale(Packet& packet);
    bool ProfileItem_Inven(Packet& packet);
    bool MagicCloset(Packet& packet);
    bool ModeCount(Packet& packet);
    bool CoinInfo(Packet& packet);
    bool Auction(Packet& packet);
    bool QuestBookInven(Packet& packet);
    bool QuestBookTotalQuestList(Packet& packet);
    bool QuestBookEquipQuestList(Packet& packet);
    bool GetUseBonusItemSetting(Packet& packet);
    bool SetUseBonusItemSetting(Packet& packet);

    USERINFO_TYPE m_Type = USERINFO_TYPE::NONE;
    bool m_isLoadingIcon = true;
    GAMEMODE m_mode{};
    Reply m_reply;
    int m_FailureCount = 0;  // in the whole life of the component
    int profileItemIndex = 0;
};
