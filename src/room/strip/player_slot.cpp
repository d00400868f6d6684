/*
 * Shows one user in a slot of the strip, or clears it when there is none. SetData and SlotEmpty
 * set m_user before they call SetReady, which reads it to decide on the ready mark. The community
 * button leads up to the parent SlotUI, and the reduce event switches between the large and the
 * small panel.
 */
#include "room/strip/player_slot.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "room/strip/slot_ui.h"

REFLECT(PlayerSlot, Component,
        FIELDS(m_NameLabel, m_LevelLabel, m_ReadySprite, m_MasterSprite, m_LargePanel, m_SmallPanel, m_CommunityButton),
        METHODS(OnCommunity))

void PlayerSlot::OnCreate() {
    constexpr std::string_view PREFIX = "Player";
    // "Player3" gives index 2; a rest that isn't a number gives -1. The name needs at least six
    // characters, as substr throws beyond the end.
    m_SlotID = Culture::ParseInt(Name().substr(PREFIX.size())).value_or(0) - 1;
    m_SmallPanel->SetActive(false);
    SlotEmpty();
    EventHub::OnReduceSlot.Add(this, &PlayerSlot::OnReduceSlot);
}

void PlayerSlot::SetData(std::shared_ptr<UserInfo> user) {
    m_user = user;
    m_NameLabel->SetText(user->NickName());
    m_LevelLabel->SetText(fmt::format("Lv. {}", user->Level));
    m_MasterSprite->SetActive(user->m_isMaster);
    m_CommunityButton->Object().SetActive(true);
    SetReady(user->m_isReady);
}

void PlayerSlot::SlotEmpty() {
    m_user = nullptr;
    m_NameLabel->SetText("");
    m_LevelLabel->SetText("");
    m_MasterSprite->SetActive(false);
    m_CommunityButton->Object().SetActive(false);
    SetReady(false);
}

void PlayerSlot::SetReady(bool isReady) {
    // A master never shows as ready, nor does an empty slot.
    m_ReadySprite->SetActive(isReady && m_user && !m_user->m_isMaster);
}

void PlayerSlot::CommunityActive(bool isActive) {
    m_CommunityButton->SetNormalSprite(isActive ? "wait_slot_btn_communication_on" : "wait_slot_btn_communication_off");
}

void PlayerSlot::OnCommunity() {
    if (m_user) Object().GetInParents<SlotUI>()->PopCommunityPanel(m_SlotID);
}

void PlayerSlot::OnReduceSlot(bool isReduced) {
    // The shift is relative, so reducing and enlarging have to alternate: a label at 10 goes to 60
    // and back to 10.
    for (Ref<Label> label : {m_NameLabel, m_LevelLabel})
        label->Object().SetLocalPosition(label->Object().LocalPosition() +
                                         glm::vec3(0, isReduced ? REDUCED_BY : -REDUCED_BY, 0));
    m_LargePanel->SetActive(!isReduced);
    m_SmallPanel->SetActive(isReduced);
}
