/*
 * Works out the fields of a mail that follow from what the server sent. Derive lets the item type
 * choose a button look and a catalogue lookup, and then lets the mail type replace that look.
 * ShelfOf sorts mail types into the mailbox's tabs, and the list and the manager also use it to
 * tell gifts, which are taken, from mails that are read.
 */
#include "social/mail/mail_item_info.h"

#include "core/rules/helper.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "social/mail/mail_attachments.h"

MailShelf ShelfOf(eMailType type) {
    using enum eMailType;
    if (type == Mail_Gift || type == Mail_Gift2 || type == Mail_Auction) return MailShelf::Gifts;
    if (type == Mail_Letter || type == Mail_NoticeBreakup || type == Mail_SuggestBreakup) return MailShelf::Letters;
    return type == Mail_Pester ? MailShelf::Pesters : MailShelf::None;
}

// "7/4:30" gives 7, 4, 30. Empty pieces are skipped, while unreadable ones count as 0, so that the
// numbers after them keep their places when mails are compared.
static std::vector<int> NumbersOfDate(std::string_view date) {
    std::vector<int> numbers;
    while (!date.empty()) {
        size_t end = std::min(date.find_first_of("/-:."), date.size());
        if (end > 0) numbers.push_back(Culture::ParseInt(date.substr(0, end)).value_or(0));
        // At the last piece end is already the whole size, so end + 1 must be capped to stay
        // within the text.
        date.remove_prefix(std::min(end + 1, date.size()));
    }
    return numbers;
}

static void LookUpAttachment(MailItemInfo& mail, const ItemTable& catalogue) {
    using enum eItemType;
    // For an amount ItemID holds the sum, not an id, so there is just an icon to look up.
    if (mail.ButtonType != eMailMenuButtons::Slot_Gift) {
        mail.IconABInfo = catalogue.GetIconABInfo(mail.ItemType, 0);
    } else if (mail.ItemType == Item_Coupon || mail.ItemType == Item_Coupon_ALL) {
        auto coupon = catalogue.GetCouponInfo(mail.ItemID);
        if (!coupon) return;
        mail.ItemName = coupon->ItemName;
        mail.IconABInfo = catalogue.GetIconABInfo(Item_Coupon, coupon->ID);
    } else if (const ItemInfo* item = catalogue.GetItemInfo(mail.ItemType, mail.ItemID)) {
        bool isBook = mail.ItemType == Item_QuestBook;
        bool isForCrafts = mail.ItemType == Item_Material || mail.ItemType == Item_Blueprint;
        bool hasNoPeriods = isForCrafts || (mail.ItemType == Item_Gene && item->BuyDate == BUY_DATE::NONE);
        mail.ItemName = item->ItemName;
        mail.IconABInfo = item->IconABInfo;
        mail.PriceType = item->PriceType;
        // A quest book has one fixed price. Materials, blueprints and genes without a buying date
        // are priced as for Day1, whatever period the mail names.
        mail.Price = isBook ? item->PriceDay : Helper::GetRealPrice(*item, hasNoPeriods ? DAY::Day1 : mail.DayType);
        mail.Figure = isBook || isForCrafts ? FIGURE::NONE : item->Figure;
    }
}

void MailItemInfo::Derive() {
    RegistNumbers = NumbersOfDate(RegistDay);
    ButtonType = MailAttachment::Of(ItemType).button;
    // Must run before the switch below: the lookup tells items from amounts by Slot_Gift, which a
    // pester's own look would hide.
    if (ButtonType != eMailMenuButtons::Button_Exit && ItemManager::Item())
        LookUpAttachment(*this, *ItemManager::Item());
    switch (MailType) {
        case eMailType::Mail_Letter:
            ButtonType = eMailMenuButtons::Slot_Letter;
            break;
        case eMailType::Mail_Pester:
            ButtonType = eMailMenuButtons::Slot_Pester;
            break;
        case eMailType::Mail_NoticeBreakup:
        case eMailType::Mail_SuggestBreakup:
            ButtonType = eMailMenuButtons::Slot_Breakup;
            break;
        case eMailType::Mail_Auction:
            ButtonType = eMailMenuButtons::Tab_Market;
            break;
        default:
            break;
    }
}
