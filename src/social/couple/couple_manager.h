#pragma once
#include "net/request/reply.h"
#include "platform/scene/component.h"

class NetComponent_ReqCouple;
struct CoupleData;

// Keeps the player's own couple and the one that was looked at last, and answers proposals. The lobby makes it.
class CoupleManager : public Component {
    COMPONENT(CoupleManager)
public:
    using Couple = std::shared_ptr<CoupleData>;  // none: that player is single

    static Ref<CoupleManager> Inst() { return m_instance; }
    void OnCreate() override;
    void OnDestroy() override;

    // `next` runs when the answer is stored, also for a single player; not after a failure, which the player is told.
    // The player's own couple is looked at only with a `next`.
    Reply ReqCoupleData(uint32_t uid, Callback<void()> next = {});
    void SetCoupleData(Couple couple) { m_coupleData = std::move(couple); }
    const Couple& GetCoupleData() const { return m_coupleData; }
    const Couple& GetOwnCoupleData() const { return m_ownCoupleData; }
    uint32_t GetOwnCoupleUID() const;  // 0 for a single player
    void InitOwnCoupleData() { m_ownCoupleData = nullptr; }

    Routine OpenCouplePopup(std::string text);
    void AcceptCouple(bool accept);

    Routine RefreshInventory();  // the general items, then the couple's
    bool GetWaitForInventory() const;

    std::shared_ptr<NetComponent_ReqCouple> Net;

private:
    void ForgetSuitor();

    static inline Ref<CoupleManager> m_instance;
    Couple m_coupleData, m_ownCoupleData;
};
