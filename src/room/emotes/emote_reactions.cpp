/*
 * Turns the room's events about emotes into motions of one holder's avatar. Each handler first
 * finds out whether the event names its user, then sets the motion through the holder's control;
 * the emotes for one avatar also wait until a running change of animation is over. Anything may
 * have changed during such a wait, so the routines check again after it. Group emotes are prepared
 * by each holder separately and started when no member is still preparing.
 */
#include "room/emotes/emote_reactions.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/couples/couple_on_link.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/effects/particle_ctrl.h"
#include "core/texts/text_manager.h"
#include "core/widgets/particle_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/emotes/emote_ids.h"
#include "room/emotes/emotion_manager.h"
#include "room/emotes/group_emotes.h"
#include "room/room_records.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"

REFLECT(EmoteReactions, Component)

void EmoteReactions::OnCreate() {
    // The holder must sit on the same object, since every handler works through it.
    m_holder = Object().Get<Char_WaitingRoom>();
    EventHub::OnEmotion.Add(this, &EmoteReactions::Emotion);
    EventHub::OnPublicEmotion.Add(this, &EmoteReactions::PublicEmotion);
    EventHub::OnGroupEmotionPlayAnim.Add(this, &EmoteReactions::GroupEmotionPlay);
    EventHub::OnEmotionAtCenter.Add(this, &EmoteReactions::EmotionAtCenter);
    EventHub::OnActionItem.Add(this, &EmoteReactions::RecvActionItem);
}

bool EmoteReactions::Shows(uint32_t uid) const {
    return m_holder->m_Info && m_holder->m_UID == uid;
}

bool EmoteReactions::IsSettled() const {
    // A missing animator counts as settled, or a routine would wait forever for an avatar that has
    // gone.
    return !m_holder->m_Ani || !m_holder->m_Ani->m_nowChangingAnimation;
}

// A pose or a premium seat may have taken the avatar away from its holder.
void EmoteReactions::BringBack() const {
    // The parent is changed first, because the place set next is relative to it. The scale is kept
    // as it is.
    m_holder->m_Obj->SetParent(Object());
    m_holder->m_Obj->SetLocalPlace(glm::vec3(0), {1, 0, 0, 0}, m_holder->m_Obj->LocalScale());
}

// Only once the emote has begun, for nothing else would give it back.
void EmoteReactions::HoldPlayersTouch() const {
    if (m_holder->m_Player) m_holder->m_Ani->HoldTouchUntilEmotionEnds();
}

// ---- Alone

void PostEmoteLine(const std::string& pattern, const std::string& player, const std::string& target) {
    if (pattern.empty()) return;
    EventHub::SystemMessage(
        FillText(pattern, TextManager::CheckSpecialCharacter(player), TextManager::CheckSpecialCharacter(target)));
}

Routine EmoteReactions::Emotion(int id, uint32_t playerUID, uint32_t targetUID) {
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(id);
    if (!emote || !Shows(playerUID)) co_return;
    // Done before the loading test, so that the avatar returns to its holder even if it can't play
    // the emote yet.
    if (id == EmoteIds::REFUSE) BringBack();
    if (m_holder->m_Info->NowLoading()) co_return;
    while (!IsSettled()) co_await EndOfFrame();
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // During the wait the room may have ended, or the holder may have got another user or begun
    // loading a new avatar.
    if (!room || !Shows(playerUID) || m_holder->m_Info->NowLoading()) co_return;

    const std::string& nickName = m_holder->m_Info->m_NickName;
    // A target of 0 or the player's own id means that the emote is aimed at nobody.
    bool isAimed = targetUID != playerUID && targetUID != 0;
    if (isAimed)
        m_holder->m_Ctrl->SetEmotion_Single(id, nickName, room->GetCharPos(targetUID));
    else
        m_holder->m_Ctrl->SetEmotion_Single(id, nickName);

    auto player = room->GetUserInfo(playerUID), target = room->GetUserInfo(targetUID);
    // A refusal is played but gets no line here.
    if (id == EmoteIds::REFUSE || !player) co_return;
    if (!isAimed) PostEmoteLine(emote->Chat_Single, player->NickName());
    // If the target has left, the emote has been played towards its place but no line is posted.
    if (isAimed && target) PostEmoteLine(emote->Chat_Single_Taget, player->NickName(), target->NickName());
}

Routine EmoteReactions::PublicEmotion(int id, std::string nickName) {
    // The avatar is remembered so that the emote isn't played on another one that the holder has
    // received during the wait.
    Ref<CharInfo> avatar = m_holder->m_Info;
    if (!avatar || avatar->m_NickName != nickName || avatar->NowLoading()) co_return;
    while (!IsSettled()) co_await EndOfFrame();
    if (avatar && avatar == m_holder->m_Info) m_holder->m_Ctrl->SetEmotion_Single(id, nickName);
}

// ---- With others

void EmoteReactions::GroupEmotionPlay(int id, int groupID, const Members& members,
                                      const std::vector<SceneObject*>& places) {
    constexpr size_t GROUP_SIZE = 6;
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(id);
    // Searched from the end, so a user who is listed twice takes the later place.
    auto last = std::find(members.rbegin(), members.rend(), m_holder->m_UID);
    if (!emote || !m_holder->m_Info || last == members.rend()) return;
    if (GroupEmotes::IsForTwo(*emote)) return PlayForTwo(*emote, members);

    // Turns the reverse position into a forward one: for the third of six members the distance to
    // rend is 3, which gives index 2.
    size_t index = size_t(members.rend() - last) - 1;
    if (members.size() < GROUP_SIZE || index >= places.size()) return;
    // What is playing is stopped first, then the animator is told to wait, and only then is the
    // motion set. StartWithGroup lets it go.
    m_holder->m_Ctrl->CompulsionStop();
    m_holder->m_Ani->GroupEmotionWait();
    m_holder->m_Ctrl->SetEmotion_Group(groupID, int(index), *places[index]);
    HoldPlayersTouch();
    StartWithGroup(members);
}

Routine EmoteReactions::StartWithGroup(Members members) {
    // Kept as a Ref and tested after the wait, since the animator may be gone by then.
    Ref<CharAni> own = m_holder->m_Ani;
    auto isPreparing = [](uint32_t uid) {
        // A member who has left, or a room that has ended, counts as not preparing, so the others
        // aren't held up.
        Ref<CharCtrl> member = Waitingroom_State::Inst() ? Waitingroom_State::Inst()->GetUserCtrl(uid) : nullptr;
        return member && member->m_AniCtrl->IsPreparingEmotion();
    };
    // The holders after this one haven't heard of it yet.
    do co_await EndOfFrame();
    while (std::ranges::any_of(members, isPreparing));
    if (own) own->GroupEmotionPlay();
}

// They meet where the first of them stands.
void EmoteReactions::PlayForTwo(const EmotionInfo& emote, const Members& members) {
    if (members.size() < 2) return;
    Waitingroom_State& room = *Waitingroom_State::Inst();
    bool leads = members[0] == m_holder->m_UID;
    m_holder->m_Ctrl->CompulsionStop();
    // The first of the two looks for the second, and the second for the first.
    std::shared_ptr<UserInfo> partner = room.GetUserInfo(members[leads ? 1 : 0]);
    if (!partner) return;
    // All but a special emote marked as together are poses. For a pose the leader alone creates
    // the link, so there is one for the couple; for the others the members are handed to the
    // control instead.
    bool isPose = !(emote.Type == EMOTION_TYPE::SPECIAL && emote.isTogether);
    if (isPose && leads) Scene::Create("CoupleOnLink", Object()).Add<CoupleOnLink>().WaitroomUid = members;
    m_holder->m_Ctrl->SetEmotion_Couple(emote.ID, partner->Figure(), leads, room.GetCharPos(members[0]),
                                        isPose ? Members() : members);
    HoldPlayersTouch();
}

void EmoteReactions::EmotionAtCenter(int id, uint32_t senderUID, const std::string& senderName, uint32_t receiverUID,
                                     const std::string& receiverName, int particleID) {
    bool isSender = Shows(senderUID);
    if (!isSender && !Shows(receiverUID)) return;
    if (id == EmoteIds::PROPOSE) BringBack();
    m_holder->m_Obj->SetLocalPosition({0, 0, -1});
    m_holder->m_Obj->SetLocalEuler({0, 180, 0});
    // The avatar has been placed and turned already, so it stands right once it has loaded.
    if (m_holder->m_Info->NowLoading()) return;
    m_holder->m_Ctrl->SetEmotion_IEM(id, isSender ? senderName : receiverName, isSender);
    // Both holders get here, but only the sender's posts the line, so it appears once.
    if (auto emote = EmotionManager::Inst()->GetEmotionInfo(id); emote && isSender)
        PostEmoteLine(emote->Chat_Single_Taget, senderName, receiverName);
    // Each of the two holders fills in the height of its own avatar, so the effect gets both.
    auto effect = ParticleManager::ParticleList.find(particleID);
    if (effect == ParticleManager::ParticleList.end() || !effect->second) return;
    (isSender ? effect->second->SenderHeight : effect->second->ReceiverHeight) = m_holder->m_Info->MaxHeight();
}

// ---- Action items

void EmoteReactions::RecvActionItem(uint32_t uid, int notice) {
    using enum ActionItemManager::HEAD_TYPE;
    int band = ActionItemManager::GetType(notice), id = ActionItemManager::ConvertEmotionID(notice);
    ActionItemData* user = ActionItemManager::GetChar(uid);
    // Notices of the two ADD bands end here, as they only report a state and play nothing.
    if (band < PLAY_ACTION_ON || !Shows(uid) || !user || !ActionItemManager::Inst()->listLoadComplete.contains(uid))
        return;
    const EquipInfo* item = ActionItemData::FindEmotionIDFromItemTableClass(id, user->fIGURE);
    if (!item) return;
    if (m_holder->m_Info->NowLoading()) {
        user->LoadActionItem(item);
        return user->SetActionItem(*item);
    }
    // An item about to be switched on is still off, so its normal motion is the one to look for.
    bool hasEmote = !ActionItemData::SpecialMotionOf(*item, band == PLAY_ACTION_ON).empty();
    // An emote that is still switching an item is ended before its id is overwritten below.
    if (hasEmote && user->PlayActionItemEnotionID != 0) m_holder->m_Ani->ForceEndemotion();
    // Must be set before either branch, because the end of the emote switches the item that this
    // id names.
    user->PlayActionItemEnotionID = id;
    if (hasEmote)
        m_holder->m_Ctrl->SetEmotion_Single(id, m_holder->m_Info->m_NickName);
    else
        m_holder->m_Ani->ForceEndemotion();  // which switches it, and starts its other idles
}
