#pragma once
#include "room/vip/vip_records.h"

// What avatars ask of a VIP room. The room's seat manager offers it for as long as it lives.
class VipSeats {
public:
    static VipSeats* Present() { return s_present; }

    virtual int GetSlot(uint32_t uid) const = 0;  // -1 for somebody without a seat
    virtual std::shared_ptr<VipSlotData> GetAniData(int serverSlot) const = 0;
    // The stage that is shown has idles or a walk of its own.
    virtual bool IsVipNorMotionChange() const = 0;

    std::map<uint32_t, Waitroom_defaultPos> m_defaultPos;

protected:
    VipSeats() { s_present = this; }
    VipSeats(const VipSeats&) = delete;
    ~VipSeats() {
        if (s_present == this) s_present = nullptr;
    }

private:
    static inline VipSeats* s_present = nullptr;
};
