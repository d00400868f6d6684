#pragma once
#include "net/request/event_component.h"

class RankingManager;

// Fetches the rankings into their manager. Each list is emptied first, but for the explorers', which is replaced.
class NetComponent_ReqRanking : public EventComponent {
public:
    explicit NetComponent_ReqRanking(RankingManager& lists) : m_lists(lists) {}

    Reply ReqLevelRanking();
    Reply ReqFamRanking();
    Reply ReqCoupleRanking();
    Reply ReqIQRanking();
    Reply ReqExplorerRanking();
    Reply ReqRewardRanking();
    Reply ReqGroupRanking();
    Reply ReqTopRanking();
    void ReqAllRanking();

private:
    using Reader = void (*)(Packet&, RankingManager&);
    using Sort = void (RankingManager::*)();
    Reply AskForList(const Exchange& exchange, Reader read, Sort sort);

    RankingManager& m_lists;  // its owner
};
