#pragma once
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"
#include "platform/scene/callback.h"

struct ABInfo;

// clang-format off
#define EMAILTYPE_LIST(X) \
    X(Mail_Letter, 1) X(Mail_Gift, 2) X(Mail_Pester, 3) X(Mail_Gift2, 4) X(Mail_Invite, 5) X(Mail_NoticeBreakup, 6) \
    X(Mail_SuggestBreakup, 7) X(Mail_Auction, 8) X(InviteSystem, 10000)
ENUM(eMailType, EMAILTYPE_LIST)

// The mailbox's buttons and tabs, the looks of its rows, and the kinds of alerts.
#define EMAILMENUBUTTONS_LIST(X) \
    X(Button_Exit, 0) X(Button_Send, 1) X(Button_Delete, 2) X(Tab_Gift, 3) X(Tab_Letter, 4) X(Tab_Pester, 5) \
    X(Slot_Beat, 6) X(Slot_Cash, 7) X(Slot_Exp, 8) X(Slot_Gift, 9) X(Slot_Letter, 10) X(Slot_Pester, 11) \
    X(Popup_Close, 12) X(Popup_Friends, 13) X(Popup_Receive, 14) X(Popup_Delete, 15) X(Popup_Accept, 16) \
    X(Popup_Reply, 17) X(Popup_Send, 18) X(Popup_Gift, 19) X(Button_Recieve, 20) X(Tab_Breakup, 21) \
    X(Slot_Breakup, 22) X(Slot_Love, 23) X(Doggebi, 24) X(Slot_Fam_Cash, 25) X(Slot_Fam_Beat, 26) \
    X(Slot_LuckyCoin, 27) X(Slot_Gold, 28) X(Tab_Market, 29) X(Slot_BonusCash, 30) X(Invite, 31) \
    X(InviteFromUser, 32) X(InviteFromSystem, 33) X(Invited, 34) X(Slot_Recycle, 35) X(Slot_NpcCoin, 36) \
    X(Slot_ThankCoin, 37) X(Slot_WhaleCoin, 38) X(Slot_ArcadeCoin, 39) X(Slot_PetCoin, 40)
ENUM(eMailMenuButtons, EMAILMENUBUTTONS_LIST)
// clang-format on

// Where a mail is filed, in the order of the mailbox's tabs.
enum class MailShelf { Gifts, Letters, Pesters, None };
constexpr size_t MAIL_SHELVES = 3;
MailShelf ShelfOf(eMailType type);

// One mail. Manager, list and popup share it, and change its two flags in place.
struct MailItemInfo {
    int64_t MailUniqueID = 0;
    eMailType MailType{};
    std::string Sender, Reciver, Title, Context;
    bool IsOpened = false;
    eItemType ItemType = eItemType::None;
    int ItemID = 0;  // or the amount
    DAY DayType{};
    int64_t CoupleUID = 0;
    bool IsGot = false;
    std::string RegistDay, DeleteDay;
    Callback<void()> callback;  // follows an invitation

    void Derive();  // what follows, from what is above; an unknown item leaves its fields empty
    eMailMenuButtons ButtonType{};
    std::string ItemName;
    std::shared_ptr<ABInfo> IconABInfo;
    PRICE_TYPE PriceType{};
    int Price = 0;
    FIGURE Figure{};
    std::vector<int> RegistNumbers;  // from the year down: they order mails by age

    // A gift until it is taken, anything else until it is read.
    bool IsNew() const { return ShelfOf(MailType) == MailShelf::Gifts ? !IsGot : !IsOpened; }
};
using MailRef = std::shared_ptr<MailItemInfo>;

struct OutgoingMail {
    eMailType type = eMailType::Mail_Letter;
    std::string title = "no title";
    std::string message;
    eItemType itemType = eItemType::Item_Beat;
    int itemID = 0;
    DAY day = DAY::NONE;
    PRICE_TYPE priceType = PRICE_TYPE::NONE;
};
