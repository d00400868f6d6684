/*
 * Builds the names of a seat's two motions and looks up the emotion rows behind them for a figure.
 */
#include "room/vip/vip_records.h"

#include "avatar/animation/animation_records.h"
#include "room/emotes/emotion_manager.h"

std::vector<std::string> VipSlotData::GetAniType() const {
    // With Aniname "Sit" and ResSlot 3 these are "Sit3_1" and "Sit3_2".
    return {fmt::format("{}{}_1", Aniname, ResSlot), fmt::format("{}{}_2", Aniname, ResSlot)};
}

std::vector<int> VipSlotData::GetAniID(FIGURE figure) const {
    std::vector<int> ids;
    for (int index : {0, 1})
        if (std::shared_ptr<EmotionAniInfo> row = GetAniInfo(index, figure)) ids.push_back(row->ID);
    return ids;
}

std::shared_ptr<EmotionAniInfo> VipSlotData::GetAniInfo(int index, FIGURE figure) const {
    std::vector<std::string> names = GetAniType();
    // A negative index turns into a huge size_t and is refused here too.
    if (size_t(index) >= names.size()) return nullptr;
    return EmotionManager::Inst()->GetEmotionAniInfo(names[size_t(index)], figure);
}
