/*
 * Leads somebody who is called through an invitation: Alert shows it, Ask puts the question and
 * starts the journey, and Greet posts a chat line after the arrival. The sender's name appears in
 * the alert and the question only for a couple's doggebi.
 */
#include "room/emotes/doggebi.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_scenario_together.h"
#include "social/mail/mail_alert.h"

REFLECT(Doggebi, Component)

// Only a partner calls by name.
static bool IsSigned(const Doggebi::Invitation& invitation) {
    return invitation.item == GameDefine::CoupleDoggebiItemID;
}

bool Doggebi::IsBarredHere() {
    return PlayerInfo::Inst()->IsAnonymousMode() || PlayerInfo::Inst()->InRankingMatchRoom;
}

void Doggebi::Alert(const Invitation& invitation) {
    // The invitation is copied into the callback, as it is needed after Alert has returned.
    MailAlert::Inst()->AlertDoggebi(IsSigned(invitation) ? invitation.nickName : "???",
                                    {this, [this, invitation] { Ask(invitation); }});
}

Routine Doggebi::Ask(Invitation invitation) {
    std::string question = IsSigned(invitation)
                               ? TextManager::GetText(TextEnum::Emotion_DoGGebiSuggest1, invitation.nickName)
                               : TextManager::GetText(TextEnum::Emotion_DoGGebiSuggest2);
    if (!co_await AskYesOrNo(question)) co_return;
    // Tested after the answer, because the player may have entered such a room while the question
    // was open.
    if (IsBarredHere()) co_return UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseThisGameMode);
    UIManager::Inst()->CloseSlideMenu_Immediately();
    SceneObject& journey = Scene::Create("Doggebi");
    SceneManager::Inst()->AddObject(journey);
    // Only the sender's name is needed after the journey, so the callback keeps a copy of that
    // alone.
    journey.Add<NetScenario_Together>().GotoMine(invitation.serverUID, invitation.room, invitation.password,
                                                 {this, [this, sender = invitation.nickName](bool) { Greet(sender); }});
}

Routine Doggebi::Greet(std::string sender) {
    // The line has to wait for the end of loading, so that it is posted in the room that was
    // travelled to.
    co_await Until([] { return !SceneManager::Inst()->Loading(); });
    EventHub::SendWaitingRoomMessage(
        TextManager::GetText(TextEnum::Emotion_DoGGebiSuccess, sender, PlayerInfo::Inst()->m_Nickname), "");
}
