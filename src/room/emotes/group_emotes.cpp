/*
 * Runs emotes for several players, from the proposal to the motion. Propose invites the others,
 * and their answers fill groupMembers until it reaches WaitingStateCount; Begin then gets the
 * proposer off his ride and either spends the item or sends the play message. The play event leads
 * to Play, which waits for the avatars and, for emotes on a board, loads it and assigns the
 * places. Begin and SendPlay still read m_proposed, groupAnimInfo and groupMembers after Cancel,
 * so these must outlive it.
 */
#include "room/emotes/group_emotes.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/busy.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_component_emotion.h"
#include "requests/user_info_types.h"
#include "room/camera/taget_camera.h"
#include "room/emotes/emotion_manager.h"
#include "room/proposals/waiting_room_mini_popup.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/stick.h"
#include "room/users/user_info_room.h"
#include "room/vip/waiting_room_observer_char.h"

REFLECT(GroupEmotes, Component)

namespace {

NetComponent_Emotion& EmoteChannel() {
    return EmotionManager::Inst()->Net();
}

uint32_t OwnUID() {
    return PlayerInfo::Inst()->m_UID;
}

std::shared_ptr<UserInfo> PlayerInRoom(uint32_t uid) {
    return Waitingroom_State::Inst() ? Waitingroom_State::Inst()->GetUserInfo(uid) : nullptr;
}

void TellOf(uint32_t uid, TextEnum news) {
    // Nothing is said of a player who is no longer in the room.
    if (auto user = PlayerInRoom(uid); user && WaitingRoomMiniPopup::Inst())
        EventHub::SystemMessage(TextManager::GetText(news, user->NickName()));
}

void CloseProposalPopup() {
    if (WaitingRoomMiniPopup::Inst()) WaitingRoomMiniPopup::Inst()->Close();
}

std::shared_ptr<GroupAniInfo> BoardFor(const EmotionInfo& emote, const Waitingroom_State& room) {
    if (emote.GroupName.empty()) {
        Log::Error("이모션 테이블 GroupName컬럼의 값이 없습니다.");
        return nullptr;
    }
    // Only a ratio of 1 or more picks "Kid"; anything below that picks "AD".
    const char* type = room.FigureKidRatio() < 1 ? "AD" : "Kid";
    std::shared_ptr<GroupAniInfo> board = EmotionManager::Inst()->GetGroupEmotion(emote.GroupName, type);
    if (!board)
        Log::Error("해당 조건의 그룹에니메이션 데이터가 없습니다. 그룹이름 : {}, 타입 : {}", emote.GroupName, type);
    return board;
}

void SendMembersOff(int emotionID, int groupID, const std::vector<uint32_t>& uids, std::vector<SceneObject*> places) {
    // Onlookers get the event too, but only a member has his stick cancelled.
    if (std::ranges::count(uids, OwnUID())) Stick::CancelAll(true);
    EventHub::GroupEmotionPlayAnim(emotionID, groupID, uids, places);
}

}  // namespace

bool GroupEmotes::IsForTwo(const EmotionInfo& emote) {
    // A SPECIAL emote needs isTogether as well, while a couple pose counts whatever its type.
    return (emote.Type == EMOTION_TYPE::SPECIAL && emote.isTogether) || emote.isCouplePose();
}

bool GroupEmotes::IsForSeveral(const EmotionInfo& emote) {
    return IsForTwo(emote) || emote.Type == EMOTION_TYPE::GROUP || emote.Type == EMOTION_TYPE::TOGETHER;
}

void GroupEmotes::OnCreate() {
    EventHub::OnGroupEmotionProposal.Add(this, &GroupEmotes::RecvGroupEmotionProposal);
    EventHub::OnGroupEmotionResponse.Add(this, &GroupEmotes::RecvGroupEmotionResponse);
    EventHub::OnGroupEmotionPlay.Add(this, &GroupEmotes::Play);
    EventHub::OnEmotionWaitingRemoveUser.Add(this, &GroupEmotes::RemoveUser);
}

// ---- Proposing

bool GroupEmotes::Propose(uint32_t targetUID, const EmotionInfo& emote) {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    Ref<WaitingRoomMiniPopup> popup = WaitingRoomMiniPopup::Inst();
    // An open popup blocks a new proposal, and the one before it is left untouched.
    if (!room || (popup && popup->isShow())) return false;
    Cancel();
    groupMembers = {OwnUID()};
    // Looked up again to share ownership: the proposal is still needed after the caller's
    // reference may be gone.
    m_proposed = EmotionManager::Inst()->GetEmotionInfo(emote.ID);
    // From here on, no groupAnimInfo means an emote for two; Begin and SendPlay rely on that.
    groupAnimInfo = IsForTwo(emote) ? nullptr : BoardFor(emote, *room);
    if (groupAnimInfo) {
        // The proposer fills one of the places: with 4 position names, three others have to
        // accept.
        ShowOwnProposal(int(groupAnimInfo->targetPosName.size()));
        // Marks the proposer as standing in his own proposal, so that a later yes to somebody else
        // makes Answer withdraw him from it.
        groupAniAccetpTargetUserId = OwnUID();
        for (const auto& [uid, user] : room->m_UserDic)
            if (uid != OwnUID()) EmoteChannel().SendGroupEmotionProposal(emote.ID, uid);
    } else if (IsForTwo(emote) && targetUID == OwnUID()) {
        UIManager::Inst()->Popup_Message(TextEnum::Emotion_CoupleNoChoice);
    } else if (IsForTwo(emote)) {
        ShowOwnProposal(2);
        EmoteChannel().SendGroupEmotionProposal(emote.ID, targetUID);
    }
    return isGroupProposal;
}

void GroupEmotes::ShowOwnProposal(int places) {
    // Has to be set before ShowMembers, which passes it to the popup.
    WaitingStateCount = places;
    ShowMembers();
    EventHub::GroupEmotionProposal(m_proposed->ID, OwnUID());
    isGroupProposal = true;  // only now, or that event would take the proposer out of it
}

void GroupEmotes::ShowMembers() const {
    if (WaitingRoomMiniPopup::Inst())
        WaitingRoomMiniPopup::Inst()->CurrentWaitingState(WaitingStateCount, groupMembers);
}

// ---- Answers

// A player stands in one proposal at most.
void GroupEmotes::Answer(int emotionID, uint32_t proposerUID, bool isAccept) {
    // After a yes to A, a yes to B sends A a refusal with emote 0 and then B the acceptance. A
    // refusal changes nothing here, and a second yes to A withdraws nothing.
    uint32_t before = isAccept ? std::exchange(groupAniAccetpTargetUserId, proposerUID) : 0;
    if (before != 0 && before != proposerUID) EmoteChannel().SendGroupEmotionResponse(0, before, false);
    EmoteChannel().SendGroupEmotionResponse(emotionID, proposerUID, isAccept);
}

void GroupEmotes::RemoveUser(uint32_t uid) {
    // Only somebody who was a member is announced as gone.
    if (!isGroupProposal || std::erase(groupMembers, uid) == 0) return;
    ShowMembers();
    TellOf(uid, TextEnum::GroupEmotion_Repuse);
}

void GroupEmotes::RecvGroupEmotionResponse(int emotionID, uint32_t uid, bool isAccept) {
    if (!isGroupProposal || !PlayerInRoom(uid) || uid == OwnUID()) return;
    if (WaitingRoom_ObserverChar::IsOpenCheck(OwnUID())) return CloseProposalPopup();
    // Comes before the check of the emote, because a player who withdraws for another proposal
    // answers with emote 0.
    if (!isAccept) {
        std::erase(groupMembers, uid);
        ShowMembers();
        return TellOf(uid, TextEnum::GroupEmotion_Repuse);
    }
    // A yes counts only for the emote now proposed and only once, or a repeated answer would fill
    // a second place.
    if (emotionID != m_proposed->ID || std::ranges::count(groupMembers, uid)) return;
    groupMembers.push_back(uid);
    ShowMembers();
    if (groupAnimInfo) TellOf(uid, TextEnum::GroupEmotion_Accept);
    // The proposer is counted, so an emote for two begins with the first yes.
    if (int(groupMembers.size()) == WaitingStateCount) Begin();
}

Routine GroupEmotes::Begin() {
    Cancel();  // it is full: later answers change nothing
    bool isOnFoot = !PlayerInfo::Inst()->m_isDualRide();
    if (!isOnFoot) {
        // Lives only in this block, so it ends with the wait for the ride.
        Busy noTouch = Busy::NoTouch();
        isOnFoot = co_await EmotionManager::Inst()->LeaveRide();
    }
    CloseProposalPopup();
    // The player is free again: his next yes sends no refusal to an earlier proposer.
    groupAniAccetpTargetUserId = 0;
    // Still on the ride: the emote ends here, before any item is spent.
    if (!isOnFoot) co_return;
    // An emote for two also goes without its item when UseCoupleShop is set; one on a board must
    // be Permanent.
    bool isFree = m_proposed->Permanent || (!groupAnimInfo && m_proposed->UseCoupleShop);
    // After a paid use, EmotionManager::EmotionItemUse recognises the item through IsPaidWith and
    // calls SendPlay.
    isFree ? SendPlay() : ItemManager::Func()->UseItem(m_proposed->ServerSendSN, ItemUseType::Emotion);
}

bool GroupEmotes::IsPaidWith(int item) const {
    return m_proposed && m_proposed->ServerSendSN == item;
}

void GroupEmotes::SendPlay() const {
    if (m_proposed)
        EmoteChannel().SendGroupEmotionPlay(m_proposed->ID, groupAnimInfo ? groupAnimInfo->ID : 0, groupMembers);
}

// ---- Playing

Routine GroupEmotes::Play(int emotionID, int groupID, std::vector<uint32_t> uids) {
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    if (uids.size() < 2 || !emote) co_return;
    Ref<UserInfo_Room> users = UserInfo_Room::Inst();
    // If the room's users are gone this counts as settled, so the wait ends and the check below
    // stops the routine.
    auto areSettled = [&] { return !users || !(users->CheckAniChange(uids) || users->IsLoadingDualAni()); };
    if (!areSettled()) co_await Until(areSettled);
    if (!users) co_return;
    if (IsForTwo(*emote)) co_return SendMembersOff(emotionID, groupID, uids, {});
    co_await PlayOnBoard(emotionID, groupID, uids);
}

Routine GroupEmotes::PlayOnBoard(int emotionID, int groupID, std::vector<uint32_t> uids) {
    EmotionManager& emotes = *EmotionManager::Inst();
    std::shared_ptr<GroupAniInfo> group = emotes.GetGroupEmotion(groupID);
    if (!group) co_return Log::Error("존재하지 않는 그룹에니메이션 아이디 : {}", groupID);
    Scene::Destroy(emotes.GroupAniBoard);
    // Taken before the load and tested after it, as the room may close while the board is loading.
    Ref<UserInfo_Room> users = UserInfo_Room::Inst();
    Ref<SceneObject> board = co_await LoadCopyOf(group->ABInfo);
    if (!board) co_return;
    // Each member needs a child of his own to stand on: 4 players need at least 4. The copy isn't
    // in GroupAniBoard yet, so it has to be destroyed here.
    if (!users || size_t(board->ChildCount()) < uids.size()) co_return Scene::Destroy(board);

    Scene::Destroy(std::exchange(emotes.GroupAniBoard, board));  // one that came meanwhile
    SceneManager::Inst()->AddObject(board);
    board->SetLocalEuler({0, -180, 0});
    std::vector<SceneObject*> places;
    // The order of uids decides who stands where: the first gets child 0. These are plain
    // pointers, good only while the board exists.
    for (size_t i = 0; i < uids.size(); ++i) places.push_back(board->Children()[i].Get());
    // Only the end of the player's own emote gives the camera back.
    Ref<SceneObject> middle = board->FindChild("M_Dummy_Camera");
    Ref<TagetCamera> camera = Scene::FindFirst<TagetCamera>();
    // The camera turns to the board only for members; onlookers keep their view.
    if (middle && camera && std::ranges::count(uids, OwnUID())) camera->SetTarget(middle);
    SendMembersOff(emotionID, groupID, uids, places);
}
