#pragma once
#include "net/request/exchange.h"
#include "net/request/reply.h"

// The requests that wait on the link, in the order in which they went out. Answers don't say which request they belong
// to, but a server answers those of one kind in order: so each goes to the first in line, whoever sent that.
class AnswerDesk {
public:
    AnswerDesk() = default;
    AnswerDesk(const AnswerDesk&) = delete;
    ~AnswerDesk();

    // One that wasn't sent fails in the next frame, as if its link were gone.
    Reply Enter(Ref<Entity> sender, std::optional<Exchange> exchange, bool isSent);
    // The sender's requests keep their places, so that their answers go to nobody else.
    void Withdraw(Ref<Entity> sender);
    bool IsWaiting(Ref<Entity> sender) const;

    bool Deliver(const Packet& message);  // whether somebody was waiting for it
    void CutOff();                        // the link is gone; Update tells them
    bool Update();                        // once a frame; false when the link is to end, for want of an answer

private:
    using Entry = std::shared_ptr<OpenRequest>;
    void Hand(const Entry& request, Outcome answer);
    bool Expire(const Entry& request);

    std::vector<Entry> m_line;
};
