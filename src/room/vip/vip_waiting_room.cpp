/*
 * Runs the props of the seats on a premium stage. VipWaitingRoom holds one record per seat, turns
 * the records into seat data for the seating code, and passes the start and stop of a sitter's
 * motion on to that seat's props. Simple kinds are played directly on their animators, the others
 * through the VipWaitingroom_Filter that OnCreate puts on the seat's object. For a face screen the
 * filter is a small state machine: DOWN, then UP, then NONE, timed in OnFrame.
 */
#include "room/vip/vip_waiting_room.h"

#include "platform/device/text.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"

REFLECT(VipWaitingroom_Filter, Component)
REFLECT(VipWaitingRoom, Component, FIELDS(m_MotionIndexName, SlotAnimationData))

// Of "1_2.5_3"; 0 for one that is missing.
static float NumberAt(const std::string& numbers, size_t index) {
    auto parts = Text::Split(numbers, '_');
    // Text that is no number gives 0 as well, as strtof does.
    return index < parts.size() ? std::strtof(parts[index].c_str(), nullptr) : 0;
}

static bool IsDrivenByTriggers(VipRoomFilter kind) {
    return kind == VipRoomFilter::SLOT_ANI_PLAY_INDEX || kind == VipRoomFilter::SLOT_ANI_PLAY_INDEX_HIDE;
}

glm::quat VipAanimaterSetData::GetLocalRotation() const {
    return FromEuler({NumberAt(LocalRotation, 0), NumberAt(LocalRotation, 1), NumberAt(LocalRotation, 2)});
}

// ---- The stage

void VipWaitingRoom::OnCreate() {
    for (const VipAanimaterSetData& set : SlotAnimationData)
        if (set.trans && set.fileter != VipRoomFilter::NONE) set.trans->Add<VipWaitingroom_Filter>().Init(set);
}

std::vector<std::shared_ptr<VipSlotData>> VipWaitingRoom::MakeSlotData() const {
    std::vector<std::shared_ptr<VipSlotData>> seats;
    for (const VipAanimaterSetData& set : SlotAnimationData) {
        int slot = int(seats.size());
        // A record without trans still yields a seat, at the origin, so that seat numbers keep
        // matching the indices of SlotAnimationData.
        glm::vec3 place = set.trans ? set.trans->Position() : glm::vec3(0);
        seats.push_back(std::make_shared<VipSlotData>(VipSlotData{slot, slot + 1, m_MotionIndexName, place, set.trans,
                                                                  set.GetLocalRotation(), set.fileter, set.renderMat}));
    }
    return seats;
}

Ref<VipWaitingroom_Filter> VipWaitingRoom::FilterOf(int slot) const {
    // The cast makes a slot of -1 huge, so it finds no seat.
    Ref<SceneObject> seat = size_t(slot) < SlotAnimationData.size() ? SlotAnimationData[size_t(slot)].trans : nullptr;
    return seat ? seat->Get<VipWaitingroom_Filter>() : nullptr;
}

bool VipWaitingRoom::IsPlayEffect(int slot) const {
    return FilterOf(slot) && FilterOf(slot)->IsPlay();
}

void VipWaitingRoom::SlotAnimation(int slot, int slotAniID) {
    if (size_t(slot) >= SlotAnimationData.size()) return;
    const VipAanimaterSetData& set = SlotAnimationData[size_t(slot)];
    Ref<VipWaitingroom_Filter> filter = FilterOf(slot);
    if (IsDrivenByTriggers(set.fileter)) {
        // The motion's number goes on unchecked here, because it becomes part of a trigger's name
        // and not an index.
        if (filter && !set.TriggerAnimations.empty()) filter->Play(slotAniID);
        return;
    }
    if (set.Animation.empty()) return;
    // With two animators, 1 stays 1, while 2 or -1 falls back to 0.
    int index = size_t(slotAniID) < set.Animation.size() ? slotAniID : 0;
    if (set.fileter == VipRoomFilter::NONE || set.fileter == VipRoomFilter::ADD_LINK) {
        if (Ref<Animator> prop = set.Animation[size_t(index)]) prop->SetTrigger("Play");
    } else if (filter) {
        filter->Play(index);
    }
}

void VipWaitingRoom::StopAnimation(int slot) {
    if (size_t(slot) >= SlotAnimationData.size()) return;
    const VipAanimaterSetData& set = SlotAnimationData[size_t(slot)];
    // The animators of a face screen are left out, since the filter's Stop moves them down and up
    // itself.
    for (Ref<Animator> prop : set.Animation)
        if (prop && set.fileter != VipRoomFilter::FACE_TEXTURE) prop->Play("Stop");
    if (Ref<VipWaitingroom_Filter> filter = FilterOf(slot)) filter->Stop();
}

// ---- A seat's props

void VipWaitingroom_Filter::Init(const VipAanimaterSetData& set) {
    m_data = set;
    // For SLOT_ANI_PLAY_INDEX the screen stays as the stage has it; the other kinds start with it
    // hidden.
    if (set.fileter != VipRoomFilter::SLOT_ANI_PLAY_INDEX) ShowScreen(false);
}

void VipWaitingroom_Filter::ShowScreen(bool isShown) const {
    if (m_data.renderMat) m_data.renderMat->SetActive(isShown);
}

void VipWaitingroom_Filter::Play(int aniIndex) {
    VipRoomFilter kind = m_data.fileter;
    // A face screen moves only for the first motion of whoever sits down. While it moves, or once
    // it is up with a face, further motions leave it alone.
    if (kind == VipRoomFilter::FACE_TEXTURE && !IsPlay() && !m_isPrevPlay) {
        ShowScreen(false);
        LowerScreen(aniIndex, true);
    }
    if (kind == VipRoomFilter::SLOT_ANI_PLAY && !m_data.Animation.empty() && m_data.Animation[0])
        m_data.Animation[0]->Play("Play");
    if (kind == VipRoomFilter::SLOT_ANI_PLAY_INDEX_HIDE) ShowScreen(true);
    if (IsDrivenByTriggers(kind)) Trigger(fmt::format("Play{}", aniIndex));
}

void VipWaitingroom_Filter::Stop() {
    // The same way down and up as for a new face, but with false the screen is hidden at the
    // bottom and comes up without a picture.
    if (m_isPrevPlay) LowerScreen(0, false);
    if (IsDrivenByTriggers(m_data.fileter)) Trigger("Stop");
    if (m_data.fileter == VipRoomFilter::SLOT_ANI_PLAY_INDEX_HIDE) ShowScreen(false);
}

void VipWaitingroom_Filter::Trigger(const std::string& name) {
    for (Ref<Animator> prop : m_data.TriggerAnimations) {
        if (!prop) continue;
        // An earlier trigger that no animator has used yet would otherwise stay set beside the new
        // one.
        prop->ResetTrigger(PrevTrigger);
        prop->SetTrigger(name);
    }
    // Stored after the loop, so that each animator resets the same earlier trigger.
    PrevTrigger = name;
}

void VipWaitingroom_Filter::LowerScreen(int aniIndex, bool showsFace) {
    m_isPrevPlay = showsFace;
    m_CurrentAniIndex = aniIndex;
    Enter(State::DOWN, "Down");
}

void VipWaitingroom_Filter::Enter(State state, const char* motion) {
    size_t index = size_t(m_CurrentAniIndex);
    m_state = state;
    // One index picks both duration and animator: with option "0.5_0.7", motion 1 takes 0.7
    // seconds down and 0.7 up.
    m_time = NumberAt(m_data.option, index);
    if (index < m_data.Animation.size() && m_data.Animation[index]) m_data.Animation[index]->Play(motion);
}

void VipWaitingroom_Filter::OnFrame() {
    if (!IsPlay()) return;
    if (!m_charocj) ShowScreen(false);
    m_time -= Time::Delta();
    if (m_time >= 0) return;
    if (m_state == State::UP) return Enter(State::NONE, "Idle");
    // The screen is switched at the lowest point, between DOWN and UP, so that the picture changes
    // out of sight.
    ShowScreen(m_isPrevPlay);
    Enter(State::UP, "Up");
}
