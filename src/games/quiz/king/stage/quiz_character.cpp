#include "games/quiz/king/stage/quiz_character.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/user_info.h"
#include "core/texts/text_format.h"
#include "events/event_hub.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "platform/scene/scene_object.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

REFLECT(QuizCharacter, Component)

void QuizCharacter::PlayEmotion(int emotionID, std::shared_ptr<CharData> targetUser) {
    std::shared_ptr<CharData> player = charData.lock();
    std::shared_ptr<EmotionInfo> emote = EmotionManager::Inst()->GetEmotionInfo(emotionID);
    if (!isEmotionActive || !player || !emote) return;
    std::string name = player->userInfo->NickName();
    SceneObject& avatar = player->charCtrl->Object();
    avatar.SetLocalRotation({1, 0, 0, 0});
    if (targetUser) {
        player->charCtrl->SetEmotion_Single(emotionID, name, targetUser->charObj->Position());
        avatar.SetEuler({0, avatar.Euler().y, 0});  // kids stand higher, and nobody bends down to them
        EventHub::SystemMessage(FillText(emote->Chat_Single_Taget, name, targetUser->userInfo->NickName()));
    } else {
        player->charCtrl->SetEmotion_Single(emotionID, name);
        EventHub::SystemMessage(FillText(emote->Chat_Single, name));
    }
    iCheckEmotion.Stop();
    iCheckEmotion = TurnBackAfterwards();
}

Routine QuizCharacter::TurnBackAfterwards() {
    Ref<CharCtrl> avatar = charData.lock()->charCtrl;
    Ref<CharAni> motions = avatar->m_AniCtrl;
    std::string playing = motions->currentEmotionName;
    co_await Until([motions, playing] {
        bool isReplaced = motions && !motions->currentEmotionName.empty() && motions->currentEmotionName != playing;
        return !motions || motions->isEndEmotion || isReplaced;
    });
    if (avatar) avatar->Object().SetLocalRotation({1, 0, 0, 0});
}
