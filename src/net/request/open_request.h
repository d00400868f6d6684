#pragma once
#include "net/request/exchange.h"
#include "net/request/reply.h"
#include "platform/scene/patience.h"

// What a Reply and the AnswerDesk share.
struct OpenRequest {
    Ref<Entity> sender;
    std::optional<Exchange> exchange;  // none when the sender finds the answer by itself
    Patience patience{Reply::LIMIT};
    std::optional<Outcome> outcome;
    bool isCutOff = false;       // its link is gone, or it was never sent
    bool mayBeAnswered = false;  // an earlier request that was given up has taken an answer meanwhile
    bool costs = false;          // it isn't given up before its link is
    bool isLate = false;         // it costs something, and the player has been told of the silence

    std::vector<Busy> held;
    Reply::Texts texts;
    std::optional<TextEnum> otherRefusal;
    bool isQuiet = false;
    bool countsLate = false;  // whoever listens to its answers takes one also after its end
    Callback<bool(int, Packet&)> isNews;
    std::vector<Callback<void(Packet&)>> readers;
    std::vector<std::function<void(Outcome&)>> handlers;

    void Finish(Outcome ending);
    void Withdraw();  // ends it without telling anybody

private:
    void TellPlayer() const;
};
