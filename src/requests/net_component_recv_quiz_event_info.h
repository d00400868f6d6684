#pragma once
#include "net/request/event_component.h"

struct QuizEventInfo;

// Hears how the quiz event stands, and raises EventHub::QuizEventInfo.
class NetComponent_RecvQuizEventInfo : public EventComponent_OneWay {
public:
    NetComponent_RecvQuizEventInfo();
    static Ref<NetComponent_RecvQuizEventInfo> OfPlayer();  // none without a player
    static std::shared_ptr<QuizEventInfo> Latest();         // one record for good; none until the first news

private:
    void RecvNews(Packet& packet);

    std::shared_ptr<QuizEventInfo> m_info;
};
