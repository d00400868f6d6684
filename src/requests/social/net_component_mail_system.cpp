/*
 * Sends the mailbox requests and turns each incoming mail into a MailItemInfo for MailManager. All
 * kinds share one pair of packet types, and the first byte of an answer tells them apart. Requests
 * report their outcome through the Reply they return, while RecvMail takes only the mails
 * themselves. ReqMailList has no Reply, as its mails simply arrive there one by one.
 */
#include "requests/social/net_component_mail_system.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/social/social_wire.h"
#include "social/friends/msn_manager.h"
#include "social/mail/mail_manager.h"

static constexpr Exchange MailExchange(int kind) {
    return {PacketType::CS_REQ_MAIL, PacketType::SC_ANS_MAIL, kind};
}
// These numbers are part of the protocol. A_MAIL is not requested here; it only marks the messages
// that RecvMail accepts.
static constexpr Exchange LIST_MAILS = MailExchange(1), A_MAIL = MailExchange(2), SEND_MAIL = MailExchange(3),
                          DELETE_MAIL = MailExchange(4), READ_MAIL = MailExchange(5), TAKE_GIFT = MailExchange(6),
                          END_PESTER = MailExchange(7);
// Widths of fixed text fields. Both sides must use the same ones, or the fields behind a text are
// read from the wrong place.
static constexpr int MAIL_TITLE_BYTES = 100, MAIL_DATE_BYTES = 60;

NetComponent_MailSystem::NetComponent_MailSystem() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_MAIL, this, &NetComponent_MailSystem::RecvMail);
}

void NetComponent_MailSystem::ReqMailList() {
    LIST_MAILS.Request().Send();
}

Reply NetComponent_MailSystem::ReqSendMail(const std::string& userID, const OutgoingMail& mail) {
    using enum TextEnum;
    // The order of the fields and the widths set by the casts are the layout of the message, so
    // neither can change on this side alone.
    return Ask(SEND_MAIL, uint8_t(mail.type), SocialWire::Name(userID), FixedText{mail.title, MAIL_TITLE_BYTES},
               CountedText{mail.message}, uint8_t(mail.itemType), uint32_t(mail.itemID), uint8_t(mail.day),
               uint8_t(mail.priceType))
        .Limit(SocialWire::PATIENCE)
        .Costs()
        .Says({{2, UnKnown_Error},
               {3, Shop_Buy_Error_Money},
               {4, Shop_Buy_Error_ItemType},
               {5, Shop_Buy_Error_ItemID},
               {6, Shop_Buy_Error_BuyType},
               {7, Mail_Error_Amount},
               {8, Mail_Error_Day},
               {9, Shop_Buy_Error_Cost},
               {10, Shop_Buy_Error_Gender},
               {11, User_Error_NotFind},
               {12, Mail_Error_Type},
               {13, Shop_Msg_PresentLevelLimit}});
}

Reply NetComponent_MailSystem::ReqDeleteMail(int64_t mailIndex, bool waitResult) {
    // Deleting from the mailbox can show a spinner, while RecvMail passes false for mails of
    // blocked senders, which the player never got to see.
    Reply reply = Ask(DELETE_MAIL, mailIndex).Limit(SocialWire::PATIENCE).Says({{2, TextEnum::Msg_Fail}});
    return waitResult ? reply.Spinner() : reply.Quiet();
}

Reply NetComponent_MailSystem::ReqReadMail(int64_t mailIndex) {
    return Ask(READ_MAIL, mailIndex).Limit(SocialWire::PATIENCE).Spinner().Says({{2, TextEnum::Msg_Fail}});
}

Reply NetComponent_MailSystem::ReqReciveItem(int64_t mailIndex) {
    using enum TextEnum;
    return Ask(TAKE_GIFT, mailIndex)
        .Limit(SocialWire::PATIENCE)
        .Costs()
        .Says({{3, Shop_Buy_Error_Money},
               {4, Shop_Buy_Error_ItemType},
               {5, Shop_Buy_Error_ItemID},
               {6, Shop_Buy_Error_BuyType},
               {7, Shop_Buy_Error_Amount_over},
               {8, Shop_Buy_Error_Level},
               {9, Shop_Buy_Error_Day},
               {10, Shop_Buy_Error_Cost},
               {11, Shop_Buy_Error_Gender},
               {12, Shop_Buy_Error_Inventory}})
        .Then(this, [](Outcome& outcome) {
            // Code 2 is not in the table above because its text depends on one more byte: the item
            // type. Item_Love tells the player that a partner is needed, and other types give the
            // unknown error. After a success the rest holds the granted item instead, so it is
            // left unread here.
            constexpr int REFUSED_WITH_REASON = 2;
            if (outcome.Result != REFUSED_WITH_REASON) return;
            bool needsPartner = outcome.Rest.ReadAsByte() == int(eItemType::Item_Love);
            Feedback::Message(needsPartner ? Couple_IsNotCouple : UnKnown_Error);
        });
}

Reply NetComponent_MailSystem::ReqEndPester(int64_t mailIndex) {
    return Ask(END_PESTER, mailIndex).Limit(SocialWire::PATIENCE).Costs().Otherwise(TextEnum::UnKnown_Error);
}

// The reads follow the layout of the record, and each starts where the one before ended, so a
// field that is not needed must still be read. Derive runs last, when the fields are filled.
static std::shared_ptr<MailItemInfo> ReadMailRecord(Packet& packet) {
    auto mail = std::make_shared<MailItemInfo>();
    mail->MailUniqueID = packet.ReadAsInt64();
    mail->MailType = eMailType(packet.ReadAsByte());
    mail->Sender = SocialWire::ReadName(packet);
    mail->Reciver = SocialWire::ReadName(packet);
    mail->Title = packet.ReadAsString(MAIL_TITLE_BYTES);
    mail->Context = SocialWire::ReadCountedText(packet);
    mail->IsOpened = packet.ReadAsByte() == 1;
    mail->ItemType = eItemType(packet.ReadAsByte());
    mail->ItemID = packet.ReadAsInt32();
    mail->DayType = DAY(packet.ReadAsByte());
    mail->CoupleUID = packet.ReadAsInt64();
    mail->IsGot = packet.ReadAsByte() == 1;
    mail->RegistDay = packet.ReadAsString(MAIL_DATE_BYTES);
    mail->DeleteDay = packet.ReadAsString(MAIL_DATE_BYTES);
    mail->Derive();
    return mail;
}

// The market writes "table/id/count".
static std::string MarketMessage(const std::string& content) {
    // For example "3/1205/10" gives table 3, id 1205 and count 10, and becomes a text with the
    // item's name and ten pieces. With fewer than three parts, no item table, a part that is no
    // number or an unknown item, the content is returned as it came.
    std::vector<std::string> parts = Text::Split(content, '/');
    if (parts.size() < 3 || !ItemManager::Item()) return content;
    auto table = Culture::ParseInt(parts[0]), id = Culture::ParseInt(parts[1]), count = Culture::ParseInt(parts[2]);
    // The parsed values are dereferenced only after all three are known to be there.
    const ItemInfo* item = table && id && count ? ItemManager::Item()->GetItemInfo(TABLE_TYPE(*table), *id) : nullptr;
    if (!item) return content;
    return TextManager::GetText(TextEnum::MAIL_AUCTION_MASSAGE, std::string(item->ItemName),
                                TextManager::GetText(TextEnum::Item_Pieces, *count));
}

void NetComponent_MailSystem::RecvMail(Packet& packet) {
    if (packet.ReadAsByte() != A_MAIL.kind) return;
    std::shared_ptr<MailItemInfo> mail = ReadMailRecord(packet);
    // A blocked player may still be the partner, whose farewell nobody may miss.
    bool isAboutCouple =
        mail->MailType == eMailType::Mail_SuggestBreakup || mail->MailType == eMailType::Mail_NoticeBreakup;
    // Mails of blocked senders are deleted on the server and do not reach MailManager, except for
    // gifts and the two breakup mails. The cast drops the Reply, since nobody waits for this one.
    if (!isAboutCouple && ShelfOf(mail->MailType) != MailShelf::Gifts && MSNManager::IsBlocked(mail->Sender))
        return void(ReqDeleteMail(mail->MailUniqueID, false));
    // The text is put into words before the handover, so MailManager gets the mail in its final
    // form.
    if (mail->MailType == eMailType::Mail_Auction) mail->Context = MarketMessage(mail->Context);
    MailManager::Inst()->ReceiveMail(mail);
}
