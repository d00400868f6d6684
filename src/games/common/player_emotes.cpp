/*
 * Passes emotes on by name. The local player's goes to the emotion manager as a motion ID for
 * their figure, while the other function plays an emote on a given avatar and writes its chat
 * line.
 */
#include "games/common/player_emotes.h"

#include "avatar/animation/animation_records.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "room/emotes/emote_reactions.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

void SendEmotion(const std::string& name) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    Ref<EmotionManager> emotes = EmotionManager::Inst();
    // A name without a motion for this figure sends nothing.
    if (auto motion = emotes->GetEmotionAniInfo(name, player.m_Figure))
        emotes->PlayEmotion_Function(player.m_UID, motion->ID);
}

void ShowEmotion(const EmotionInfo& emote, CharCtrl& avatar, const std::string& name,
                 const std::optional<EmoteTarget>& target) {
    if (target) {
        avatar.SetEmotion_Single(emote.ID, name, target->place);
        PostEmoteLine(emote.Chat_Single_Taget, name, target->name);
    } else {
        avatar.SetEmotion_Single(emote.ID, name);
        PostEmoteLine(emote.Chat_Single, name);
    }
}
