#pragma once
#include "net/request/event_component.h"

struct OutgoingMail;

// The mailbox on the wire. Mails, the stored ones and new ones alike, go to MailManager, which owns it.
class NetComponent_MailSystem : public EventComponent_SuccessOrFailure {
public:
    NetComponent_MailSystem();

    void ReqMailList();
    Reply ReqSendMail(const std::string& userID, const OutgoingMail& mail);
    Reply ReqDeleteMail(int64_t mailIndex, bool waitResult);
    Reply ReqReadMail(int64_t mailIndex);
    Reply ReqReciveItem(int64_t mailIndex);  // the answer's rest: type, id and period of what was granted
    Reply ReqEndPester(int64_t mailIndex);

private:
    void RecvMail(Packet& packet);
};
