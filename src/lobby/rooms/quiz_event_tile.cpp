/*
 * Turns the state of the quiz event into a tile. Show picks the case, Lay sets the lock, the prize
 * sprite and the label's place, and SetText writes the words. A running game goes through
 * ShowGame, which also needs the kind of reward.
 */
#include "lobby/rooms/quiz_event_tile.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/quiz_event_info.h"

REFLECT(QuizEventTile, Component)

static constexpr glm::vec2 BESIDE_THE_LOCK{17, -39};

void QuizEventTile::SetText(const std::string& text) {
    Object().GetInChildren<Label>(true)->SetText(text);
}

void QuizEventTile::Lay(bool isLocked, glm::vec2 textPlace, const char* prizePicture) {
    Object().FindChild("QuizEvent_Lock")->SetActive(isLocked);
    Object().FindChild("QuizEvent_PrizeType")->Get<Sprite>()->SetSpriteName(prizePicture);
    // The label's place is relative to its parent, and its depth is always set to 0.
    Object().GetInChildren<Label>(true)->Object().SetLocalPosition({textPlace, 0});
}

static std::string QuizStartText(DateTime start) {
    int hour = start.Hour();
    std::string half = TextManager::GetText(hour >= 12 ? TextEnum::Time_PM : TextEnum::Time_AM);
    // Hours after noon are lowered by 12: 15 becomes 3 with the PM text. Noon stays 12 with PM,
    // and midnight stays 0 with AM.
    return TextManager::GetText(TextEnum::QuizEvent_State01, half, hour > 12 ? hour - 12 : hour, start.Minute());
}

void QuizEventTile::Show(const QuizEventInfo* info, bool isOnQuizServer) {
    // Only an event in the Ready state can be far off. Day() of -1, 0 or 1 still shows the
    // starting time, while 2 or -2 gives the general text.
    bool isFarOff = info && info->State == EventRoomState::Ready && std::abs(info->Day()) > 1;
    // This returns before Lay, so lock, sprite and label place stay as they were last set. The
    // null test must come before the switch, which reads info.
    if (!info || isFarOff) return SetText(TextManager::GetText(TextEnum::QuizEvent_State00));
    switch (info->State) {
        case EventRoomState::Ready:
            Lay(true, BESIDE_THE_LOCK);
            return SetText(QuizStartText(info->EventTime));
        // The only state that takes the lock away. The label's place then depends on whether the
        // player is on the quiz server.
        case EventRoomState::Enter:
            Lay(false, isOnQuizServer ? glm::vec2(-2, -39) : glm::vec2(77, -34));
            return SetText(TextManager::GetText(TextEnum::QuizEvent_State02, info->Minutes(), info->NowUser));
        case EventRoomState::Playing:
            return ShowGame(*info);
        case EventRoomState::Maintenance:
        case EventRoomState::End:
            Lay(true, BESIDE_THE_LOCK);
            return SetText(TextManager::GetText(TextEnum::QuizEvent_State00));
    }
}

void QuizEventTile::ShowGame(const QuizEventInfo& info) {
    struct Reward {
        eItemType type;
        TextEnum name;
        const char* picture;
    };
    static constexpr Reward rewards[] = {{eItemType::Item_Cash, TextEnum::QuizEventReward1, "lobby_slot_sale_cash"},
                                         {eItemType::Item_Beat, TextEnum::QuizEventReward2, "lobby_slot_sale_beat"},
                                         {eItemType::Item_Gold, TextEnum::QuizEventReward3, "lobby_slot_sale_gold"}};
    // Searches by the type field alone, and gives the end of the table for a reward that isn't
    // listed. In that case the tile is locked and its text stays as it was.
    const Reward* reward = std::ranges::find(rewards, info.RewardType, &Reward::type);
    if (reward == std::end(rewards)) return Lay(true, BESIDE_THE_LOCK);
    Lay(true, BESIDE_THE_LOCK, reward->picture);
    // The reward's name is a text of its own, so it is looked up first and then put into the
    // sentence.
    SetText(TextManager::GetText(TextEnum::QuizEvent_State03, info.TotalReward, TextManager::GetText(reward->name),
                                 info.NowUser));
}
