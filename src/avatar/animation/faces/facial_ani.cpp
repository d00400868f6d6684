/*
 * Runs two flip-books, an ordinary one and a premium one, and m_AniType decides which of them
 * reaches the texture. PlayAni looks for a list in the tables and falls back to Normal, which
 * picks an idle list; OnFrame turns the pages and returns to Normal when a list that doesn't loop
 * runs out. Meanwhile the ride's name moves between m_RideName and m_TempRideName, depending on
 * whose list plays.
 */
#include "avatar/animation/faces/facial_ani.h"

#include "avatar/animation/animation_manager.h"
#include "avatar/render/face/face_texture.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "room/emotes/emotion_manager.h"

REFLECT(FacialAni, Component)

void FacialAni::FlipBook::Start(Frames list) {
    frames = std::move(list);
    index = 0;
    if (!frames.empty()) timeLeft = frames[0]->Time;
}

bool FacialAni::FlipBook::IsDue(float seconds) {
    // Asking also takes the time off, so each book may be asked only once a frame. An empty book
    // is never due.
    return !frames.empty() && (timeLeft -= seconds) <= 0;
}

// ---- Kinds of faces

void FacialAni::SetFaceTexture(FIGURE figure, Ref<FaceTexture> face) {
    m_Figure = figure;
    m_AniType = FacialAniType::Normal;
    m_FaceTex = face;
    Normal();
}

void FacialAni::SetFaceTexture_Premium(FIGURE figure, Ref<FaceTexture> face, const std::string& premium) {
    m_Figure = figure;
    // The type changes before the list is looked up, so the face stays Premium even if the tables
    // have none.
    SetCustomAni(face, FacialAniType::Premium);
    Ref<EmotionManager> tables = EmotionManager::Inst();
    m_PlayList_Premium.Start(tables ? tables->GetFacialAni_Premium(figure, premium) : Frames());
    if (m_PlayList_Premium.frames.empty()) return;
    Show(m_PlayList_Premium.frames[0]->FacialType);
    m_Loop = true;
}

void FacialAni::SetFixedAni() {
    SetCustomAni(m_FaceTex, FacialAniType::Fixed);
}

void FacialAni::SetCustomAni(Ref<FaceTexture> face, FacialAniType type) {
    m_FaceTex = face;
    m_AniType = type;
    m_AniSpeed = 1;
}

// ---- Lists

FacialAni::Frames FacialAni::Find(const std::string& name) const {
    Ref<EmotionManager> tables = EmotionManager::Inst();
    return tables ? tables->GetFacialAni(m_Figure, name) : Frames();
}

void FacialAni::Normal() {
    constexpr int IdleLists = 3;
    if (m_AniType != FacialAniType::Normal) return;
    if (!m_RideName.empty() && !m_hasPremiumAcc) return;  // a ride has its own lists
    m_AniSpeed = 1;
    m_PlayList.frames = Find(fmt::format("Stand{}", Chance::Cosmetic().Int(1, IdleLists + 1)));
    // timeLeft isn't set here; when OnFrame calls, TurnPage sets it right afterwards.
    m_PlayList.index = 0;
    if (m_PlayList.frames.empty()) return Show("normal");
    m_Loop = true;
    Show(m_PlayList.frames[0]->FacialType);
    SwapRideName(false);
}

void FacialAni::PlayAni(const std::string& aniType, const std::string& dualRide, float aniSpeed, bool isLoop,
                        bool isRideAni) {
    if (m_Figure == FIGURE::NONE) return;
    m_AniSpeed = aniSpeed;
    Frames list;
    if (isRideAni) {
        // Ride "Boat" with motion "Walk" looks for "BoatWalk"; on a shared ride the seat's prefix
        // takes the place of the ride's name.
        list = Find((AnimationManager::IsMultiRide(m_RideName) ? dualRide : m_RideName) + aniType);
    } else if (!dualRide.empty()) {
        list = Find(dualRide + (aniType == "Normal" ? "Stand1" : aniType));
        isLoop |= !list.empty();
    }
    bool keepsRideName = isRideAni && !list.empty();
    m_PlayList.Start(list.empty() ? Find(aniType) : std::move(list));
    if (m_PlayList.frames.empty()) return Normal();

    m_Loop = isLoop;
    // A fixed or premium face keeps its drawing; the list is stored but not shown.
    if (m_AniType != FacialAniType::Normal) return;
    Show(m_PlayList.frames[0]->FacialType);
    if (!keepsRideName) SwapRideName(true);
}

bool FacialAni::HasRideFacialAni(const std::string& rideName, const std::string& dualRide,
                                 const std::string& aniType) const {
    return !Find((dualRide.empty() ? rideName : dualRide) + aniType).empty();
}

void FacialAni::OnFrame() {
    if (m_AniType == FacialAniType::Fixed) return;
    if (m_PlayList.IsDue(Time::Delta())) {
        // Normal may put in a new list or, on a ride, return without one. In that case the index
        // equals the size, and the modulo in TurnPage starts the old list over: 3 of 3 becomes 0.
        if (++m_PlayList.index == m_PlayList.frames.size() && !m_Loop) Normal();
        TurnPage(m_PlayList, m_AniType == FacialAniType::Normal);
    }
    if (m_PlayList_Premium.IsDue(Time::Delta())) {
        ++m_PlayList_Premium.index;
        TurnPage(m_PlayList_Premium, m_AniType == FacialAniType::Premium);
    }
}

void FacialAni::TurnPage(FlipBook& book, bool isShown) {
    // Normal can leave the list empty, and the modulo below would then divide by zero.
    if (book.frames.empty()) return;
    book.index %= book.frames.size();
    // At speed 2 a frame of 0.5 s lasts 0.25 s.
    book.timeLeft = book.frames[book.index]->Time / m_AniSpeed;
    if (isShown) Show(book.frames[book.index]->FacialType);
}

void FacialAni::Show(const std::string& drawing) {
    m_NowFacial = drawing;
    if (m_FaceTex) m_FaceTex->PlayAni(drawing);
}

// ---- The ride's name

void FacialAni::SetRideName(const std::string& rideName) {
    m_RideName = rideName;
    // Otherwise a later swap could bring back the name of the previous ride.
    m_TempRideName.clear();
}

void FacialAni::UnsetRideName() {
    SetRideName("");
    Normal();
}

void FacialAni::SwapRideName(bool disable) {
    std::string& from = disable ? m_RideName : m_TempRideName;
    // Nothing moves when the source is empty, so disabling twice doesn't wipe the name already put
    // aside.
    if (!from.empty()) (disable ? m_TempRideName : m_RideName) = std::exchange(from, {});
}
