/*
 * Turns a request for an emote, by id, name or place in a group, into a filled Emote and hands it
 * to EmotePlayer. The usual path looks up the record, picks the row that fits the avatar's figure
 * and its side of the exchange, sets the options of that kind of emote and ends in Start. Requests
 * that come at a bad moment are either dropped or put off by WhenControllerIsReady, which runs
 * them again from the beginning. An emote left without a row is still passed on by most paths, and
 * the player then treats it as ended.
 */
#include "avatar/animation/emotes/emote_requests.h"

#include "app/scene_manager.h"
#include "assets/particle_effects.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/couples/couple_on_link.h"
#include "avatar/animation/couples/couple_pose.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/emotes/emote_player.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"
#include "room/sticks/joystick.h"

REFLECT(EmoteRequests, AnimationPart)

static std::shared_ptr<EmotionInfo> EmoteRecord(int id) {
    return EmotionManager::Inst() ? EmotionManager::Inst()->GetEmotionInfo(id) : nullptr;
}

// Needs the manager to exist; callers have made sure of it, by a record found or by a check of
// their own.
static std::shared_ptr<EmotionAniInfo> EmoteRow(const std::string& name, FIGURE figure) {
    return EmotionManager::Inst()->GetEmotionAniInfo(name, figure);
}

// The tables keep the receiving side's motions under a figure of their own.
static FIGURE ReceivingFigure(FIGURE figure) {
    // The distance from M1 is carried over to M1T: M1 becomes M1T, and the figure after M1 the one
    // after M1T. Both runs of the enum must therefore keep the same order.
    return FIGURE(int(figure) + int(FIGURE::M1T) - int(FIGURE::M1));
}

// The request is taken by value, since it is called long after the caller has returned.
Routine EmoteRequests::WhenControllerIsReady(std::function<void()> request) {
    co_await Until([this] { return !Ani().m_nowChangingAnimation && !Ani().DualRideAniLoading; });
    request();
}

void EmoteRequests::StopWalking() {
    if (Part<BasicMotions>().IsWalking()) Ani().PlayAni(AniState::Walk, false, false);
}

void EmoteRequests::Start(Emote emote, EMOTION_TYPE type, AniState state) {
    Ani().m_AniState = state;
    // The type goes in before the start, because the player chooses the way of playing by it.
    Part<EmotePlayer>().SetType(type);
    Part<EmotePlayer>().Start(std::move(emote));
}

Emote EmoteRequests::Choose(const EmotionInfo& info, EMOTION_TYPE type, bool isSender) const {
    Emote emote;
    emote.name = info.EmotionName;
    emote.objType = info.ObjType;
    if (type == EMOTION_TYPE::SPECIAL) emote.emotionID = info.ID;
    // A sender's profile pose replaces the name before the row is looked up, so motion, props and
    // faces all come from the pose.
    if (isSender && info.UseProfileEmotion())
        if (const ProfileItemInfo* pose = ItemManager::Item()->GetProfileItemInfo(info.ProfilePoseId))
            emote.name = pose->FileName;
    emote.SetRow(EmoteRow(emote.name, isSender ? Ani().m_Figure : ReceivingFigure(Ani().m_Figure)));
    return emote;
}

// ---- Alone

void EmoteRequests::Single(int emotionID, EMOTION_TYPE type, bool showsWaiting) {
    // A walking avatar refuses the emote, but while the controller is changing, the request is put
    // off and this test is made again later.
    if (!Ani().m_nowChangingAnimation && Part<BasicMotions>().IsWalking()) return;
    if (Ani().m_nowChangingAnimation || Ani().DualRideAniLoading) {
        // Dropping the routine that still waits means that the latest request is the one that gets
        // played.
        StopRoutines();
        WhenControllerIsReady([=, this] { Single(emotionID, type, false); });
        return;
    }
    std::shared_ptr<EmotionInfo> info = EmoteRecord(emotionID);
    if (!info) return;
    if (info->Type == EMOTION_TYPE::PET) return WithPet(*info, type, showsWaiting);
    Emote emote = Choose(*info, type, true);
    emote.showsWaiting = showsWaiting;
    Start(std::move(emote), type, AniState::Emotion);
}

void EmoteRequests::WithPet(const EmotionInfo& info, EMOTION_TYPE type, bool showsWaiting) {
    constexpr float PetFramesPerSecond = 30;
    const AccessoryInfo* worn = Info().GetAcc().get(ACCESSORY_TYPE::PET);
    std::shared_ptr<PetInfo> pet = worn ? ItemManager::Item()->GetPetInfo(worn->ID) : nullptr;
    // The emote needs a worn pet with a record, and the waiting room; otherwise the request is
    // dropped without a sound.
    if (!pet || SceneManager::NowScene() != SCENE::WAITINGROOM) return;
    // The pet performs alone, so no row is chosen for the owner.
    if (info.ID == pet->pet_soloemo1) {
        Part<EmotePlayer>().SetType(type);
        Part<EmotePlayer>().WatchPet(info.ID);
        Ani().m_AniState = AniState::Emotion;
        return;
    }
    bool isFirst = info.ID == pet->pet_duetemo1;
    if (!isFirst && info.ID != pet->pet_duetemo2) return;
    // The request names the pet's half; the owner's half has an id of its own in the pet's record.
    std::shared_ptr<EmotionInfo> ownersPart = EmoteRecord(isFirst ? pet->char_duetemo1 : pet->char_duetemo2);
    if (!ownersPart) return;
    Emote emote = Choose(*ownersPart, type, true);
    emote.showsWaiting = showsWaiting;
    // The frames become seconds: 90 frames at 30 a second make 3.
    emote.pet = {info.ID, float(pet->GetFrame(isFirst ? "Pair_Emotion1" : "Pair_Emotion2")) / PetFramesPerSecond};
    Start(std::move(emote), type, AniState::Emotion);
}

void EmoteRequests::ByName(Emote emote) {
    if (Ani().DualRideAniLoading) {
        StopRoutines();
        WhenControllerIsReady([this, emote] { Ani().PlayEmotion(emote.name, emote.objType); });
        return;
    }
    if (EmotionManager::Inst())
        emote.SetRow(EmoteRow(emote.name, Ani().m_Figure));
    else
        Log::Error("Not PlayEmotion EmotionManager");
    // Returning here leaves a running emote untouched, while passing on an empty row would end it.
    if (!emote.row) return Log::Error("Not Emotion Name - {}", emote.name);
    Part<EmotePlayer>().Start(std::move(emote));
}

// ---- With others

void EmoteRequests::Twin(int emotionID, EMOTION_TYPE type, bool isSender) {
    std::shared_ptr<EmotionInfo> info = EmoteRecord(emotionID);
    // A twin emote is dropped while the controller is changing, but waits for a ride that is still
    // loading.
    if (!info || Ani().m_nowChangingAnimation) return;
    Ref<CharCtrl> walker = Object().Get<CharCtrl>();
    // The local player's touch is cancelled before the walk is stopped, so that a finger still on
    // the stick does not go on steering.
    if (Info().m_Player && walker && walker->IsMoving() && Joystick::Inst()) Joystick::Inst()->CancelTouch(true);
    StopWalking();
    if (Ani().DualRideAniLoading) {
        StopRoutines();
        WhenControllerIsReady([=, this] { Twin(emotionID, type, isSender); });
        return;
    }
    Emote emote = Choose(*info, type, isSender);
    emote.holdsTouch = emote.setsEndPos = true;
    Start(std::move(emote), type, AniState::Emotion_Twin);
}

void EmoteRequests::Group(int groupID, int posIndex) {
    Ref<EmotionManager> emotes = EmotionManager::Inst();
    std::shared_ptr<GroupAniInfo> group = emotes ? emotes->GetGroupEmotion(groupID) : nullptr;
    // A negative index turns into a huge size_t, so one comparison covers both ends. A refused
    // request also lifts the wait, or a member prepared by GroupEmotionWait would go on idling for
    // its group.
    if (!group || size_t(posIndex) >= group->targetPosName.size()) return Part<EmotePlayer>().GroupEmotionPlay();
    StopWalking();
    if (emotes->GroupAniBoard) StartBoard(*emotes->GroupAniBoard);
    Emote emote;
    emote.name = group->targetPosName[size_t(posIndex)];
    emote.SetRow(EmoteRow(emote.name, Ani().m_Figure));
    emote.isGroup = true;
    Start(std::move(emote), EMOTION_TYPE::GROUP, AniState::Emotion_Group);
}

// Effects and animator are each optional on the board.
void EmoteRequests::StartBoard(SceneObject& board) {
    if (Ref<EffectController> effects = board.GetInChildren<EffectController>()) effects->Play();
    Rnd().RefreshShader(board, false);
    if (Ref<Animator> animator = board.GetInChildren<Animator>()) animator->Play("Stand1");
}

void EmoteRequests::Couple(int emotionID, FIGURE partner, bool isSender, std::vector<uint32_t> ids) {
    std::shared_ptr<EmotionInfo> info = EmoteRecord(emotionID);
    FIGURE figure = Ani().m_Figure;
    if (!info || figure == FIGURE::NONE) return;
    StopWalking();
    Emote emote;
    emote.emotionID = info->ID;
    emote.ids = std::move(ids);
    emote.isObjectEncryption = false;
    emote.isCouple = emote.setsEndPos = true;
    EMOTION_TYPE type = info->Type;
    // A pose made for the two figures comes first; the plain rows are the fallback.
    if (!ChoosePose(emote, *info, partner, isSender)) {
        // The receiver's motion has its own name and figure: for "Hug" the sender looks up "Hug",
        // the receiver "Hug_t".
        auto row = isSender ? EmoteRow(info->EmotionName, figure)
                            : EmoteRow(info->EmotionName + "_t", ReceivingFigure(figure));
        if (!row) Part<CouplePose>().ReportMissingRows();
        if (row) emote.name = row->EmotionType;
        emote.SetRow(row);
        // In the fallback the receiving side is marked TOGETHER, so it does not take the path for
        // special emotes.
        if (!isSender) type = EMOTION_TYPE::TOGETHER;
    }
    Start(std::move(emote), type, AniState::Emotion_Couple);
}

bool EmoteRequests::ChoosePose(Emote& emote, const EmotionInfo& info, FIGURE partner, bool isSender) {
    std::string key = CoupleAniManager::ChooseKey(info.couplePoseId, Ani().m_Figure, partner, isSender);
    // Nothing in the emote has been changed yet, so the caller can fill it from the plain rows.
    if (key.empty()) return false;
    std::shared_ptr<CouplePoseAniInfo> pose = CoupleAniManager::GetCouplePoseAniList(key, partner).front();
    emote.SetRow(pose);
    emote.name = pose->AniType;
    // The node named here makes the player look for the couple's object and hang the body on it;
    // an empty name skips that.
    emote.onLink = pose->onLink;
    // No object comes to take the place of the link with which the room has announced the couple.
    if (emote.onLink.empty() && isSender)
        for (Ref<CoupleOnLink> link : Scene::FindAll<CoupleOnLink>())
            if (link->IsUID(Info().m_UID())) Scene::Destroy(link->Object());
    return true;
}
