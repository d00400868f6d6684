/*
 * Passes the name of a motion on to the avatar's face and to the ride's. The avatar's face is
 * looked up anew for each call, and without one that part is skipped; the ride's name is kept here
 * so that RenewRideName can hand it over again.
 */
#include "avatar/animation/faces/face_cues.h"

#include "avatar/animation/faces/facial_ani.h"
#include "avatar/animation/faces/ride_facial_ani.h"

REFLECT(FaceCues, AnimationPart)

Ref<FacialAni> FaceCues::Face() const {
    return Object().GetInChildren<FacialAni>(true);
}

void FaceCues::Play(const std::string& name, bool isLoop) {
    // A ride face counts here even while its object is inactive; only its own playing depends on
    // that.
    if (Ref<FacialAni> face = Face()) face->PlayAni(name, m_seatPrefix, 1, isLoop, bool(m_rideFace));
    if (m_rideFace && m_rideFace->Object().IsActive()) m_rideFace->PlayAni(name, isLoop);
}

void FaceCues::PlayIdle(const std::string& state, const std::string& itemsName) {
    Ref<FacialAni> face = Face();
    bool isRides = face && !m_rideName.empty() && face->HasRideFacialAni(m_rideName, m_seatPrefix, state);
    // The item's list is used only if items have brought motions and the ride has no list for this
    // state.
    Play(m_hasPremiumAcc && !isRides ? itemsName : state, false);
}

void FaceCues::SetRideName(const std::string& rideName) {
    m_rideName = rideName;
    RenewRideName();
}

void FaceCues::UnsetRideName() {
    m_rideName.clear();
    m_seatPrefix.clear();
    if (Ref<FacialAni> face = Face()) face->UnsetRideName();
}

void FaceCues::RenewRideName() {
    if (Ref<FacialAni> face = Face()) face->SetRideName(m_rideName);
}

void FaceCues::SetHasPremiumAcc(bool has) {
    m_hasPremiumAcc = has;
    if (Ref<FacialAni> face = Face()) face->SetHasPremiumAcc(has);
}
