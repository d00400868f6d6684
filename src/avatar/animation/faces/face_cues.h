#pragma once
#include "avatar/animation/driver/animation_part.h"

class FacialAni;
class Ride_FacialAni;

// Tells the avatar's face, and its ride's, which motion has begun.
class FaceCues : public AnimationPart {
    COMPONENT(FaceCues)
public:
    void Play(const std::string& name, bool isLoop);
    // An item's idle has a face list of its own, unless the ride has one for the state.
    void PlayIdle(const std::string& state, const std::string& itemsName);

    void SetRideName(const std::string& rideName);
    void UnsetRideName();
    void RenewRideName();  // the face puts it aside during an emote
    void SetSeatPrefix(std::string prefix) { m_seatPrefix = std::move(prefix); }
    void SetRideFace(Ref<Ride_FacialAni> face) { m_rideFace = face; }

    bool HasPremiumAcc() const { return m_hasPremiumAcc; }  // items have brought motions
    void SetHasPremiumAcc(bool has);

private:
    Ref<FacialAni> Face() const;

    Ref<Ride_FacialAni> m_rideFace;
    std::string m_rideName;
    std::string m_seatPrefix;
    bool m_hasPremiumAcc = false;
};
