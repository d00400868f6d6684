/*
 * Sends the typed name as an invitation and, once that succeeds, tells the quest manager and
 * closes. Guests are held back twice, by the button's state and by Confirm itself.
 */
#include "lobby/rooms/invite_popup.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"
#include "requests/net_component_invite.h"
#include "social/quests/quest_manager.h"

REFLECT(InvitePopup, Popup_Base, FIELDS(Input, m_Confirm), METHODS(Confirm, Cancel))

static bool MayInviteToEvent() {
    return PlayerInfo::Inst()->m_LoginType != LOGIN_TYPE::GUEST;
}

void InvitePopup::OnCreate() {
    m_Net = MakeRequest<NetComponent_EventInvite>();
    m_Net->SuccessCallback.Add(this, &InvitePopup::Success);
    ListenToClosing();
}

void InvitePopup::OnEnable() {
    Popup_Base::OnEnable();
    // The login type is looked at again whenever the popup is enabled, not just when it is
    // created.
    m_Confirm->SetInteractive(MayInviteToEvent(), true);
}

void InvitePopup::Confirm() {
    if (!MayInviteToEvent()) return;
    // An empty field gets a message and leaves the popup open for another try.
    if (Input->Value().empty()) return Feedback::Message(TextEnum::Invite_InputName);
    m_Net->InviteUser(Input->Value());
    m_Net->OnEvent();
}

void InvitePopup::Success() {
    QuestManager::Inst()->InviteSuccess();
    Close();
}

// Success, Cancel and the closing event all end here, so both calls belong to each way out.
void InvitePopup::Close() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::POPUP_INVITE);
    CloseAs(UITYPE::POPUP_INVITE);
}
