/*
 * Plays an emote on a player's avatar, turned towards another player if there is a target, and
 * turns the avatar back when the motion is over. PlayEmotion does nothing until SetData and
 * SetEmotionActive(true) have been called.
 */
#include "games/quiz/king/stage/quiz_character.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/user_info.h"
#include "games/common/player_emotes.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "platform/scene/scene_object.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

REFLECT(QuizCharacter, Component)

void QuizCharacter::PlayEmotion(int emotionID, std::shared_ptr<CharData> targetUser) {
    std::shared_ptr<CharData> player = charData.lock();
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    if (!isEmotionActive || !player || !emote) return;
    std::optional<EmoteTarget> target;
    if (targetUser) target = EmoteTarget{targetUser->userInfo->NickName(), targetUser->charObj->Position()};
    SceneObject& avatar = player->charCtrl->Object();
    // An earlier emote may have left the avatar turned, so each one starts from the straight pose.
    avatar.SetLocalRotation({1, 0, 0, 0});
    ShowEmotion(*emote, *player->charCtrl, player->userInfo->NickName(), target);
    if (target) avatar.SetEuler({0, avatar.Euler().y, 0});  // kids stand higher, and nobody bends down to them
    // The old routine would take the new motion for a replacement of its own and turn the avatar
    // back in the middle of it.
    iCheckEmotion.Stop();
    iCheckEmotion = TurnBackAfterwards();
}

// Has to start after ShowEmotion, because the motion that is current then is the one it waits for.
Routine QuizCharacter::TurnBackAfterwards() {
    Ref<CharCtrl> avatar = charData.lock()->charCtrl;
    Ref<CharAni> motions = avatar->m_AniCtrl;
    std::string playing = motions->currentEmotionName;
    co_await Until([motions, playing] {
        // An empty name is no replacement; only another motion's name is.
        bool isReplaced = motions && !motions->currentEmotionName.empty() && motions->currentEmotionName != playing;
        return !motions || motions->isEndEmotion || isReplaced;
    });
    if (avatar) avatar->Object().SetLocalRotation({1, 0, 0, 0});
}
