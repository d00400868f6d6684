/*
 * Passes changes on to the slot they concern and moves two shared markers, the focus on the local
 * player's slot and the one community panel, to that slot's x. SetPlayer and PopCommunityPanel
 * remember their slot, so that EmptySlot can take the marker away with the user. An index of -1
 * stands for no slot.
 */
#include "room/strip/slot_ui.h"

#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "room/strip/player_slot.h"

REFLECT(SlotUI, Component, FIELDS(m_Community, m_Focus, m_Cam), METHODS(CloseCommunutyPanel, OnEmotion))

void SlotUI::OnCreate() {
    // The place in this list is the slot number, and PlayerSlot hands in an index read from its
    // name, so the children must be found in the order of their names.
    m_PlyerSlots = Object().GetAllInChildren<PlayerSlot>(true);
    m_Community->SetActive(false);
    EventHub::OnReduceSlot.Add(this, &SlotUI::OnReduceSlot);
    SetPlayer(-1);
}

Ref<PlayerSlot> SlotUI::SlotAt(int slot) const {
    // The cast turns -1 into a huge number, so one comparison refuses both negative and too high
    // indexes.
    return size_t(slot) < m_PlyerSlots.size() ? m_PlyerSlots[size_t(slot)] : nullptr;
}

void SlotUI::SetSlot(int slot, const std::shared_ptr<UserInfo>& user) {
    if (!SlotAt(slot)) return;
    SlotAt(slot)->SetData(user);
    if (user->IsPlayer()) SetPlayer(slot);
}

void SlotUI::EmptySlot(int slot) {
    if (!SlotAt(slot)) return;
    SlotAt(slot)->SlotEmpty();
    if (slot == m_playersSlot) SetPlayer(-1);
    if (slot == m_ActiveCommunitySlot) CloseCommunutyPanel();
}

void SlotUI::SetReady(int slot, bool isReady) {
    if (SlotAt(slot)) SlotAt(slot)->SetReady(isReady);
}

void SlotUI::SetPlayer(int slot) {
    m_playersSlot = slot;
    m_Focus->SetActive(SlotAt(slot) != nullptr);
    if (SlotAt(slot)) m_Focus->SetLocalPosition({SlotAt(slot)->Object().LocalPosition().x, 0, 0});
}

void SlotUI::PopCommunityPanel(int slot) {
    CloseCommunutyPanel();
    m_ActiveCommunitySlot = slot;
    m_Community->SetActive(true);
    m_Community->SetLocalPosition({SlotAt(slot)->Object().LocalPosition().x, m_Community->LocalPosition().y, 0});
    SlotAt(slot)->CommunityActive(true);
}

void SlotUI::CloseCommunutyPanel() {
    m_Community->SetActive(false);
    if (Ref<PlayerSlot> slot = SlotAt(std::exchange(m_ActiveCommunitySlot, -1))) slot->CommunityActive(false);
}

void SlotUI::OnEmotion() {
    // Taken first, because closing resets the active slot to -1 and SlotAt would then give null.
    std::shared_ptr<UserInfo> user = SlotAt(m_ActiveCommunitySlot)->User();
    CloseCommunutyPanel();
    UIManager::Inst()->OpenEmotionWindow(user->NickName(), user->m_UID, user->Figure());
}

void SlotUI::OnReduceSlot(bool isReduced) {
    m_Community->SetLocalPosition({m_Community->LocalPosition().x, isReduced ? PlayerSlot::REDUCED_BY : 0, 0});
    m_Focus->FindChild("Focus")->SetActive(!isReduced);
    m_Focus->FindChild("Focus_Mini")->SetActive(isReduced);
    m_Cam->SetLayerMask(isReduced ? 0 : 1);
}
