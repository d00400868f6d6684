/*
 * Plays the emotes that the player chooses. The choice is kept in m_EmotionTagetUID and
 * m_PlayEmotionID, then goes to the server at once or waits until its item has been spent, when
 * the reply sends what was kept. Emotes with others are handed to GroupEmotes, which shares the
 * same item reply. Listen has to run first, as it makes the helpers that the rest relies on.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "data/inventory/item_manager.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "requests/rooms/net_component_emotion.h"
#include "requests/user_info_types.h"
#include "room/emotes/doggebi.h"
#include "room/emotes/emote_ids.h"
#include "room/emotes/emotion_manager.h"
#include "room/emotes/group_emotes.h"
#include "room/room_records.h"
#include "room/users/user_info_room.h"

void EmotionManager::Listen() {
    m_NetEmotion = MakeRequest<NetComponent_Emotion>();
    m_group = Object().Add<GroupEmotes>();
    m_doggebi = Object().Add<Doggebi>();
    // The events come last, because their handlers use the helpers made above.
    EventHub::OnEmotion.Add(this, &EmotionManager::TellCount);
    EventHub::OnEmotionItemUse.Add(this, &EmotionManager::EmotionItemUse);
    EventHub::OnEmotionDoggebi.Add(this, &EmotionManager::RecvDoggebi);
}

// ---- Alone

void EmotionManager::PlayEmotion(uint32_t targetUID, int emotionID) {
    // A rider gets off first; CheckUnloadDualRide then calls this again with the same arguments,
    // so the choice is kept only once he is on foot.
    if (PlayerInfo::Inst()->m_isDualRide()) {
        CheckUnloadDualRide(targetUID, emotionID);
        return;
    }
    m_EmotionTagetUID = targetUID;
    m_PlayEmotionID = emotionID;
    Emotion emote = GetEmotionInfo(emotionID);
    if (!emote) return DEBUG::Log(fmt::format("이모션매니저에 존재하지 않는 아이디{}", emotionID));
    if (!emote->Permanent) return UseSpentEmotion(*emote);
    if (EmoteIds::IsBoast(emotionID)) return Boast(*emote);
    SendChosenEmotion();
}

Routine EmotionManager::CheckUnloadDualRide(uint32_t targetUID, int emotionID) {
    // Held until the routine ends, so it covers both waits and the call after them.
    Busy noTouch = Busy::NoTouch();
    // If the player is still riding after the wait, the emote is dropped.
    if (!co_await LeaveRide()) co_return;
    Ref<UserInfo_Room> users = UserInfo_Room::Inst();
    Ref<CharAni> avatar = users ? users->GetCharAni(PlayerInfo::Inst()->SlotNumber) : nullptr;
    // A missing avatar ends the wait at once instead of holding it up for good.
    co_await Until([avatar] { return !avatar || !avatar->DualRideAniLoading; });
    PlayEmotion(targetUID, emotionID);
}

void EmotionManager::UseSpentEmotion(const EmotionInfo& emote) {
    if (EmoteIds::IsDoggebi(emote.ID)) {
        if (Doggebi::IsBarredHere()) return UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseThisGameMode);
        return ItemManager::Func()->UseItemDoggebi(emote.ServerSendSN);
    }
    // These go out without an item being spent here.
    if (emote.UseProfileEmotion()) return SendChosenEmotion();
    // Nothing plays yet: EmotionItemUse sends the emote when the use has succeeded.
    ItemManager::Func()->UseItem(emote.ServerSendSN, ItemUseType::Emotion);
}

// The server answers everybody in the room, and that answer plays the emote.
void EmotionManager::Boast(const EmotionInfo& emote) {
    UIManager& ui = *UIManager::Inst();
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (player.IsAnonymousMode()) return ui.Popup_Message(TextEnum::Error_CannotUseThisGameMode);
    if (emote.ID == EmoteIds::BOAST_COLLECTION) {
        if (!CollectionManager::Inst()->HasCompleteCollection)
            return ui.Popup_Message(TextEnum::Emotion_NoneCollection);
        return ItemManager::Func()->UseItem(emote.ServerSendSN);
    }
    // Every other boast needs a brooch, whose slot goes along with the item; -1 means there is
    // none.
    int slot = player.GetBroochSlotNumber();
    if (slot == -1) return ui.Popup_Message(TextEnum::Emotion_NoneBrooch);
    ItemManager::Func()->UseItem(emote.ServerSendSN, slot);
}

void EmotionManager::SendChosenEmotion() {
    PlayEmotion_Function(m_EmotionTagetUID, m_PlayEmotionID);
}

void EmotionManager::PlayEmotion_Function(uint32_t targetUID, int emotionID) {
    m_NetEmotion->SetEmotion(targetUID, emotionID);
}

void EmotionManager::EmotionItemUse(int item, bool isSuccess) {
    // The reply names only the item, so the emote has to come from what PlayEmotion or the
    // proposal kept.
    Emotion emote = GetEmotionInfo(m_PlayEmotionID);
    if (!isSuccess || !emote) return;
    // The player may have chosen another emote while the others made up their minds.
    bool isProposed = m_group->IsPaidWith(item) || GroupEmotes::IsForSeveral(*emote);
    // The proposal's item decides first: if a solo emote was chosen after proposing, the reply for
    // the proposed item still starts the group.
    isProposed ? m_group->SendPlay() : SendChosenEmotion();
}

void EmotionManager::TellCount(int emotionID, uint32_t senderUID, uint32_t) {
    Emotion emote = GetEmotionInfo(emotionID);
    // Only the player's own use of an emote that is spent changes the count he sees.
    if (emote && !emote->Permanent && senderUID == PlayerInfo::Inst()->m_UID)
        EventHub::ChangeEmotionCount(emotionID, emote->Count());
}

// Without a name it is the answer to the player's own.
void EmotionManager::RecvDoggebi(int item, const std::string& nickName, uint32_t serverUID, uint32_t room,
                                 const std::string& password) {
    if (Doggebi::IsBarredHere()) return;
    nickName.empty() ? SendChosenEmotion() : m_doggebi->Alert({item, nickName, serverUID, int(room), password});
}

// ---- With others

void EmotionManager::SendGroupEmotionProposal(uint32_t targetUID, const EmotionInfo& emote) {
    // Kept only when the proposal stands, so that EmotionItemUse finds the emote once it is paid
    // for; otherwise the earlier choice remains.
    if (m_group->Propose(targetUID, emote)) m_PlayEmotionID = emote.ID;
}

void EmotionManager::SendGroupEmotionResponse(int emotionID, uint32_t proposerUID, bool isAccept) {
    m_group->Answer(emotionID, proposerUID, isAccept);
}

void EmotionManager::GroupEmotionCancel() {
    m_group->Cancel();
}
