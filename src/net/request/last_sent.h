#pragma once
#include "net/request/reply.h"

// For a request that carries a whole record, of which the player changes one thing at a time. The rest comes from the
// record that was sent last, which the server may not have confirmed yet: else one change would undo the other.
//   Look look = m_sentLook.Or(m_look);
//   look.skin = skin;
//   m_sentLook.Keep(look, m_net->ChangeLook(look)).OnSuccess(this, [this, look] { m_look = look; });
template <class Record>
class LastSent {
public:
    Record Or(const Record& confirmed) const { return m_reply.IsWaiting() ? m_record : confirmed; }
    Reply Keep(const Record& record, const Reply& reply) {
        m_record = record;
        return m_reply = reply;
    }

private:
    Record m_record{};
    Reply m_reply;
};
