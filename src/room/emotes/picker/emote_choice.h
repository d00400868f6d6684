#pragma once
#include "room/emotes/emotion_manager.h"

struct ItemTableClass;

// Which emotes the picker's tabs hold, and in which order.
namespace EmoteChoice {

EmotionManager::Emotions OfTab(EMOTION_TYPE tab);

// Couples' and profile poses are not spent: they come with an item that is owned for good or until a date.
bool IsPose(const EmotionInfo& emote);
std::shared_ptr<ItemTableClass> OwnedPoseItem(const EmotionInfo& emote);

}  // namespace EmoteChoice
