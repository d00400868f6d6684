/*
 * Puts a pet's state onto its card. Show writes the plain facts and then calls five helpers, which
 * set their own labels, marks and locks from the same PetData and don't depend on each other.
 * Nothing of the pet is kept, so a change shows only after the next Show.
 */
#include "social/pets/pet_card.h"

#include "app/scene_manager.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "platform/device/date_time.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_rules.h"

REFLECT(PetCard, Component,
        FIELDS(m_labelCheracterName, m_labelInfoExp, m_labelInfoFeed, m_labelInfoBathe, m_labelInfoDate,
               m_PrograssInfoExp, m_labelBuffs, m_buffMarks, m_spriteEvent, m_LoveRewardIcon, m_styleinglock,
               m_paperDrawLock, m_playLock, m_playLock2, m_hungryLock, m_outsideLock))

static std::string ColorOf(int need) {
    // Red up to 30, yellow from 31 to 50, white above. ShowBonuses lowers its share at the same
    // limits, so they have to change together.
    return need <= 30 ? "[FF0000]" : need > 50 ? "[ffffff]" : "[FFFF00]";
}

// As the server writes it: "2023/05/01-10:20:30:400".
static std::string DayText(const std::string& date) {
    int year = 0, month = 0, day = 0, end = 0;
    std::string text = date.substr(0, date.find('-'));
    // %n stores how many characters were read and doesn't count in the result. "2023/05/01" gives
    // 10 of 10; "2023/05/01x" also gives 10, but of 11, and the label stays empty.
    bool isRead = std::sscanf(text.c_str(), "%4d/%2d/%2d%n", &year, &month, &day, &end) == 3 && end == int(text.size());
    std::optional<DateTime> read = isRead ? DateTime::FromParts(year, month, day) : std::nullopt;
    return read ? read->ToString("yyyy-MM-dd") : "";
}

void PetCard::Show(const PetData& pet) {
    m_labelCheracterName->SetText(pet.PetName);
    m_labelInfoExp->SetText(fmt::format("Lv.{}", pet.Level));
    m_PrograssInfoExp->SetFillAmount(PetRules::NextLevelPrograss(pet));
    bool isGrown = pet.Level >= ItemManager::Item()->PetMaxLevel()->Level;
    m_PrograssInfoExp->SetSpriteName(isGrown ? "Pet_card_love_gaug" : "Pet_card_level_gaug");
    m_labelInfoDate->SetText(DayText(pet.CreateDate));
    ShowNeeds(pet);
    ShowBonuses(pet);
    ShowReward(pet);
    ShowAlarm(pet);
    ShowLocks(pet);
}

void PetCard::ShowNeeds(const PetData& pet) {
    auto text = [](int need) { return fmt::format("{}{}[FFFFFF]/{}", ColorOf(need), need, PetRules::FULL); };
    m_labelInfoFeed->SetText(text(pet.Hunger));
    m_labelInfoBathe->SetText(text(pet.Clean));
}

// A dirty pet brings less, and a starving one nothing.
void PetCard::ShowBonuses(const PetData& pet) {
    bool isStarving = pet.Hunger <= 0;
    // The limits belong to the lower step: Clean 50 already halves the bonus, and 30 quarters it.
    // Hunger matters only once it is used up.
    float share = isStarving || pet.Clean <= 0 ? 0 : pet.Clean > 50 ? 1 : pet.Clean > 30 ? 0.5f : 0.25f;
    // The labels and marks are reached by the same index, so the template needs one of each for
    // every entry of PetBoost::All.
    for (size_t i = 0; i < PetBoost::All().size(); ++i) {
        const PetBoost& boost = PetBoost::All()[i];
        // Rounded up, so a small bonus doesn't vanish while there is a share: 5 at Clean 40 is 2.5
        // and shows 3, at Clean 20 it is 1.25 and shows 2.
        int bonus = int(std::ceil(share * float(pet.*boost.bonus)));
        m_labelBuffs[i]->SetText(
            fmt::format("{}+{}{}", isStarving ? "[FF0000]" : ColorOf(pet.Clean), bonus, boost.unit));
        m_buffMarks[i]->SetActive(boost.IsGrade(pet));
    }
}

void PetCard::ShowReward(const PetData& pet) {
    std::shared_ptr<ItemTableClass> reward = PetRules::NextReward(pet);
    const ItemInfo* item = reward ? ItemManager::Item()->GetItemInfo(reward->TableType, reward->ID) : nullptr;
    m_LoveRewardIcon->Show(item);
}

void PetCard::ShowAlarm(const PetData& pet) {
    ePET_ALRAM_STATE state = PetRules::UpdateState(&pet);
    m_spriteEvent->Object().SetActive(state != ePET_ALRAM_STATE::NONE);
    if (state == ePET_ALRAM_STATE::NONE) return;
    // Only REWARD has its own icon; any other state that gets here shows the one for evolution.
    std::string icon = state == ePET_ALRAM_STATE::REWARD ? "Pet_alarm_present_icon" : "Pet_alarm_evolution_icon";
    m_spriteEvent->SetNormalSprite(icon);
    m_spriteEvent->SetPressedSprite(icon + "_click");
}

void PetCard::ShowLocks(const PetData& pet) {
    bool isOldEnough = pet.Level >= PetRules::PLAY_LEVEL;
    bool isInRoom = SceneManager::NowScene() == SCENE::WAITINGROOM, isHungry = pet.Hunger < PetRules::PLAY_HUNGER;
    m_styleinglock->SetActive(pet.Level < PetRules::STYLING_LEVEL);
    // This lock closes for any of the three reasons, while the next three objects name one reason
    // each, in the order level, room, hunger. Their conditions exclude each other, so a hungry pet
    // that is old enough but outside the waiting room shows only m_outsideLock.
    m_playLock->SetActive(!isOldEnough || !isInRoom || isHungry);
    m_playLock2->SetActive(!isOldEnough);
    m_outsideLock->SetActive(isOldEnough && !isInRoom);
    m_hungryLock->SetActive(isOldEnough && isInRoom && isHungry);
    m_paperDrawLock->SetActive(pet.Level < PetRules::DRAW_LEVEL);
}
