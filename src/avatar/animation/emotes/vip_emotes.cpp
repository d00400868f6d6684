/*
 * Seats a spectator and keeps the seat's motions going round. Prepare starts Load, which puts the
 * clips into the controller's slots; Start and Restart look the seat up and go to SetUp, which
 * ends what was playing and begins Play. Play sets a timer that leads through NextEmotionPlay back
 * to SetUp, until Pause or End cancels it. Through ReportSetUp the caller learns that the avatar
 * is in place, also when there is no motion to show.
 */
#include "avatar/animation/emotes/vip_emotes.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/controllers/clip_slots.h"
#include "avatar/animation/controllers/controller_builder.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/driver/body_animator.h"
#include "avatar/animation/emotes/emote_player.h"
#include "avatar/animation/emotes/vip_seats.h"
#include "avatar/animation/faces/face_cues.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/face/face_texture.h"
#include "avatar/render/layers.h"
#include "core/rules/custom_function_ui.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"

// The timer goes by this name, so a rename has to reach the strings in Play and Pause as well.
REFLECT(VipEmotes, AnimationPart, METHODS(NextEmotionPlay))

static constexpr std::array<const char*, 2> VipMotionSlots{"Emotion", "Emotion1"};

// Players who have switched avatars off see spectators as slimes, which have no motions.
static bool SpectatorsAreSlimes() {
    return !PlayerInfo::Inst()->m_OnCharacterWaitingOnOff;
}

void VipEmotes::OnCreate() {
    EventHub::OnCharLoadComplate.Add(this, &VipEmotes::AvatarIsShown);
}

// ---- Loading

void VipEmotes::Prepare(std::vector<std::string> names, Callback<void(int, int)> onPlay, bool isRandom) {
    m_names = std::move(names);
    m_onPlay = std::move(onPlay);
    m_isRandom = isRandom;
    Ani().IsLoadVipAnimation = Ani().m_isVipEmotionFirstLoad = false;
    // An earlier load is stopped first, or two of them would fill the same slots.
    m_loading.Stop();
    m_loading = Load();
}

bool VipEmotes::IsSet() const {
    return !m_names.empty() && (SpectatorsAreSlimes() || Ani().m_Figure != FIGURE::NONE);
}

Routine VipEmotes::Load() {
    FindSeat();
    if (!SpectatorsAreSlimes()) {
        // A new controller comes without these clips.
        std::shared_ptr<AnimatorOverride> loadedInto;
        // The controller noted before the load is compared with the one in use after it. If they
        // differ, the clips went into one that has been replaced, and both are loaded again.
        do {
            co_await Until([this] { return !Part<ControllerBuilder>().IsBuilding(); });
            loadedInto = Part<ClipSlots>().Controller();
            co_await LoadMotions();
        } while (loadedInto != Part<ClipSlots>().Controller());
        if (IsRiding()) Part<BodyAnimator>().SetRideActive(false);
        Rnd().PetActive(false);
        Rnd().BipObjCheck_Ride(false);
        Ani().Rebind();
        co_await Part<BodyAnimator>().FirstPose();
    }
    Sit();
    // Set on each way through, even if LoadMotions gave up for want of a row: it tells that
    // loading is over, not that the clips are there.
    Ani().IsLoadVipAnimation = true;
}

Routine VipEmotes::LoadMotions() {
    Part<EmotePlayer>().Abort();
    Part<BasicMotions>().Halt();  // the next idle would take the props away
    Rnd().RemoveEmotonObj();
    for (size_t index = 0; index < VipMotionSlots.size(); ++index) {
        // Asked again for the second clip, since a build may have begun during the awaits of the
        // first.
        if (Part<ControllerBuilder>().IsBuilding()) co_return;
        std::shared_ptr<EmotionAniInfo> row = RowOf(int(index));
        if (!row) co_return Log::Error("NotLoadError");
        Ani().ResetBodyRotation();
        // The second motion's props stay during the first one too.
        if (index == 1) Rnd().LoadEmotionObj(row->Obj_InfoList, row->Add_BipList, -1, true);
        co_await Part<ClipSlots>().Load(VipMotionSlots[index], row->ABInfo);
        co_await Until([this] { return Rnd().GetEmotionObjectCount() == 0; });
    }
}

std::shared_ptr<EmotionAniInfo> VipEmotes::RowOf(int index) const {
    return m_seat ? m_seat->GetAniInfo(index, Ani().m_Figure) : nullptr;
}

// ---- Playing

void VipEmotes::Start(std::vector<int> emotionIDs, Callback<void(uint32_t)> onSetUp) {
    m_onSetUp = std::move(onSetUp);
    int first = emotionIDs.empty() ? 0 : emotionIDs.front();
    // A repeat of the ID that is playing only exchanges the callback and leaves motion and timer
    // alone. An empty list counts as 0, which is not taken for a repeat and goes on to SetUp.
    if (first != 0 && first == m_playingID) return;
    m_emotionIDs = std::move(emotionIDs);
    m_playingID = first;
    if (HidesRide()) Part<BodyAnimator>().SetRideActive(false);
    FindSeat();
    Sit();
    SetUp(m_index, true);
}

void VipEmotes::Restart() {
    if (m_emotionIDs.empty()) return;
    Rnd().RemoveEmotonObj();
    // While m_playing runs, the avatar may still be on the hidden layer. SetUp stops that routine
    // before it can show the avatar, so it is done here.
    if (m_playing.IsRunning()) CustomFunction::ChangeLayer(Object(), "Default");
    m_playingID = m_emotionIDs.front();
    FindSeat();
    Sit();
    SetUp(m_index, false);
}

void VipEmotes::NextEmotionPlay() {
    // In order, the index may run past the end, and SetUp brings it back: with two names, 1 is
    // followed by 2, which becomes 0.
    SetUp(m_isRandom ? Chance::Cosmetic().Int(0, int(m_names.size())) : m_index + 1, false);
}

void VipEmotes::SetUp(int index, bool isHidden) {
    m_playing.Stop();
    // The old timer has to go along with the old motion, or two chains of NextEmotionPlay would
    // run side by side.
    CancelCalls();
    std::shared_ptr<EmotionAniInfo> row;
    if (!SpectatorsAreSlimes()) {
        // The cast turns a negative index into a huge one, so a single comparison covers both
        // ends. An index out of range or without a row becomes 0.
        m_index = size_t(index) < m_names.size() && RowOf(index) ? index : 0;
        row = RowOf(m_index);
        if (!row) Log::Error("ID:{}/Figure:{}", index, EnumName(Ani().m_Figure));
    }
    // Slimes and seats without a row have nothing to play. The avatar is still seated, shown and
    // reported, so the caller isn't left waiting.
    if (!row) {
        Sit();
        CustomFunction::ChangeLayer(Object(), "Default");
        return ReportSetUp();
    }
    // Nobody is to see it jump from standing to sitting.
    if (isHidden) CustomFunction::ChangeLayer(Object(), GameLayers::HIDDEN);
    m_playing = Play(row);
}

Routine VipEmotes::Play(std::shared_ptr<EmotionAniInfo> row) {
    Part<EmotePlayer>().Abort();
    Part<BasicMotions>().Halt();
    Part<BodyAnimator>().Play(VipMotionSlots[size_t(m_index)]);
    Part<FaceCues>().Play(row->EmotionType, true);
    Ani().IsPlayEmotion = true;
    m_onPlay(m_slot, m_index);
    Sit();
    // The wait until the end of the frame is for the first motion or a hidden avatar; later
    // motions follow on without it. The face gets its layer after the avatar's own change, which
    // could otherwise undo it.
    if (!Ani().m_isVipEmotionFirstLoad || Object().Layer() == Layers::Index(GameLayers::HIDDEN)) {
        co_await EndOfFrame();
        CustomFunction::ChangeLayer(Object(), "Default");
        ShowFaceOnScreen();
    }
    CallLater("NextEmotionPlay", row->PlayTime);
    ReportSetUp();
}

void VipEmotes::ReportSetUp() {
    // Set before the callback runs, so that the receiver already finds it true.
    Ani().m_isVipEmotionFirstLoad = true;
    m_onSetUp(Info().m_UID());
}

// An avatar that has been dressed comes back on one layer with all its parts.
void VipEmotes::AvatarIsShown(CharInfo* avatar) {
    // The event also reports other avatars, hence the comparison by address.
    if (avatar == &Info()) ShowFaceOnScreen();
}

// The stage has a camera for each of six layers.
void VipEmotes::ShowFaceOnScreen() {
    constexpr int PlayerLayers = 6;
    Ref<FaceTexture> face = Object().GetInChildren<FaceTexture>();
    if (!face || !m_seat || m_seat->filter != VipRoomFilter::FACE_TEXTURE) return;
    // Slots 7 to 12 share the layers of 1 to 6: slot 8 gets layer 2, while slot 6 keeps 6.
    int number = m_seat->ResSlot > PlayerLayers ? m_seat->ResSlot - PlayerLayers : m_seat->ResSlot;
    face->Object().SetLayerDeep(GameLayers::Player(number));
}

void VipEmotes::Pause() {
    // m_playing runs only while a motion is being set up; after that the pending timer is the sign
    // that one plays.
    if (!m_playing.IsRunning() && !IsCallPending("NextEmotionPlay")) return;
    if (m_playing.IsRunning()) {  // the room waits to hear of the first motion
        m_playing.Stop();
        CustomFunction::ChangeLayer(Object(), "Default");
        ReportSetUp();
    }
    CancelCalls();
    // Lets Start accept the same ID again. m_emotionIDs is kept, so Restart can also resume after
    // a pause.
    m_playingID = 0;
    Ani().IsPlayEmotion = false;
}

void VipEmotes::End() {
    // Dropped before Pause, whose report would otherwise still reach the caller.
    m_onSetUp = nullptr;
    m_loading.Stop();
    Pause();
    m_emotionIDs.clear();
    // Pause returns early when nothing runs, as with slimes, and then leaves the number standing;
    // a later Start with that ID would pass for a repeat.
    m_playingID = 0;
    if (Ani().m_isVipEmotionFirstLoad) CustomFunction::ChangeLayer(Object(), "Default");
    GetUp();
    Rnd().RemoveEmotonObj();
    if (HidesRide()) Part<BodyAnimator>().SetRideActive(true);
    Part<BasicMotions>().StartIdle(false);
    Ani().ResetBodyRotation();
}

bool VipEmotes::HidesRide() const {
    return IsRiding() && Part<EmotePlayer>().Type() != EMOTION_TYPE::SPECIAL;
}

// ---- The seat

void VipEmotes::FindSeat() {
    VipSeats* seats = VipSeats::Present();
    // Slot and seat are a snapshot that Load, Start and Restart renew. The timer's SetUp goes on
    // with the last one.
    m_slot = seats ? seats->GetSlot(Info().m_UID()) : -1;
    m_seat = seats ? seats->GetAniData(m_slot) : nullptr;
}

void VipEmotes::Sit() {
    VipSeats* seats = VipSeats::Present();
    if (!seats) return;
    SceneObject& avatar = Object();
    // emplace leaves an existing entry alone. Sit runs again with each motion, and overwriting
    // would replace the place from before sitting down with the seat itself.
    seats->m_defaultPos.emplace(Info().m_UID(),
                                Waitroom_defaultPos{avatar.LocalPosition(), avatar.LocalRotation(), avatar.Forward()});
    if (!m_seat) return;
    // On a linked seat the avatar becomes a child without offset or turn and so follows it.
    // Otherwise it gets a place in the world, with a half turn about the vertical axis added to
    // the seat's rotation.
    if (m_seat->filter == VipRoomFilter::ADD_LINK && m_seat->trans) {
        avatar.SetParent(m_seat->trans);
        avatar.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, avatar.LocalScale());
    } else {
        avatar.SetPosition(m_seat->Pos);
        avatar.SetRotation(FromEuler({0, 180, 0}) * m_seat->LocalRot);
    }
}

void VipEmotes::GetUp() {
    VipSeats* seats = VipSeats::Present();
    if (!seats) return;
    auto saved = seats->m_defaultPos.find(Info().m_UID());
    if (saved != seats->m_defaultPos.end()) Object().SetLocalPosition(saved->second.Pos);
}
