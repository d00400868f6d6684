/*
 * Works out what a pet needs, what it has earned and what it may be called, from its PetData and
 * the item tables. PrograssStemp is read throughout: bit 1 stands for the first reward, bits 2 to
 * 4 for the evolutions, and from bit 5 on there is one bit for each grade of a boost. The two
 * UpdateState functions rank needs and earnings into a single sign. None of this changes the pet,
 * but the name checks do put up messages.
 */
#include "social/pets/pet_rules.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/device/text.h"
#include "social/pets/pet_data.h"

// ---- Needs

bool PetRules::IsFeed(const PetData& pet) {
    // Hunger counts how full the pet is, so low is hungry: 30 asks for food, 31 doesn't.
    return pet.Hunger < 31;
}

bool PetRules::IsBathe30(const PetData& pet) {
    return pet.Clean < 31;
}

bool PetRules::IsBathe50(const PetData& pet) {
    // Also true for all that IsBathe30 accepts, so a caller that tells them apart has to ask for
    // 30 first.
    return pet.Clean < 51;
}

bool PetRules::IsReward(const PetData& pet) {
    std::shared_ptr<PetLevel> last = ItemManager::Item()->PetMaxLevel();
    // Love is a running total. If the last level began at 50000, the reward would be due from
    // 68000.
    return last && pet.Level >= last->Level && pet.Love >= last->pet_exp + AddRewardExp;
}

bool PetRules::IsFirstReward(const PetData& pet) {
    return ReadBit(pet.PrograssStemp, 1);
}

// One from each of these levels. Those that were missed stay due.
bool PetRules::IsEvolution(const PetData& pet) {
    // Levels 10, 20 and 30 go with bits 2, 3 and 4. A pet of level 25 with only bit 2 set is due
    // for its second evolution.
    for (int evolution : {1, 2, 3})
        if (pet.Level >= 10 * evolution && !ReadBit(pet.PrograssStemp, 1 + evolution)) return true;
    return false;
}

int PetRules::EvolutionStage(const PetData& pet) {
    // From the top down, so the highest bit that is set decides, even if a lower one is missing.
    for (int stage : {3, 2, 1})
        if (ReadBit(pet.PrograssStemp, 1 + stage)) return stage;
    return 0;
}

ePET_ALRAM_STATE PetRules::UpdateState(const PetData* pet) {
    using enum ePET_ALRAM_STATE;
    if (!pet) return NONE;
    return IsEvolution(*pet) ? EVOLUTON : IsReward(*pet) ? REWARD : NONE;
}

ePET_ALRAM_STATE PetRules::UpdateState(const PetData* pet, bool isSend) {
    using enum ePET_ALRAM_STATE;
    if (!pet) return NONE;
    // Evolution goes before care, and a reward comes after it. With isSend both are left out, and
    // only food and baths remain.
    if (!isSend && IsEvolution(*pet)) return EVOLUTON;
    if (IsFeed(*pet)) return FEED;
    if (IsBathe30(*pet)) return BATHE_30;
    if (IsBathe50(*pet)) return BATHE_50;
    return !isSend && IsReward(*pet) ? REWARD : NONE;
}

// ---- Growing

std::shared_ptr<ItemTableClass> PetRules::NextReward(const PetData& pet) {
    std::shared_ptr<PetInfo> row = ItemManager::Item()->GetPetInfo(pet.AccItemID);
    GENDER gender = PlayerInfo::Inst()->m_Gender;
    if (!row) return nullptr;
    return IsFirstReward(pet) ? row->GetRewardSecond(gender) : row->GetRewardFirst(gender);
}

int PetRules::GetRewardPer(const PetData& pet) {
    // 100 gives 100, 51 to 99 give 50, 1 to 50 give 25, and 0 gives none.
    return pet.Clean > 99 ? 100 : pet.Clean > 50 ? 50 : pet.Clean < 1 ? 0 : 25;
}

float PetRules::NextLevelPrograss(const PetData& pet) {
    const ItemTable& table = *ItemManager::Item();
    std::shared_ptr<PetLevel> now = table.PetLvel(pet.Level), last = table.PetMaxLevel();
    if (!now || pet.Love == 0 || pet.Love == now->pet_exp) return 0;
    // If this level begins at 1000 and the next at 1500, a love of 1200 gives 200 / 500 = 0.4. The
    // last level has no next one, so the way to the reward is the measure.
    int step = pet.Level >= last->Level ? AddRewardExp : table.PetLvel(pet.Level + 1)->pet_exp - now->pet_exp;
    return float(pet.Love - now->pet_exp) / float(step);
}

// ---- What players write

std::string PetRules::WithoutBlanks(std::string_view text) {
    std::u32string letters = Text::ToUtf32(text);
    // All that counts as white space, such as the wide one that keyboards for Japanese and Korean write.
    static constexpr std::u32string_view BLANKS =
        U"\t\n\v\f\r \u0085\u00A0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200A\u2028\u2029"
        U"\u202F\u205F\u3000";
    // Done on whole letters, since a wide blank takes several bytes in UTF-8.
    std::erase_if(letters, [](char32_t letter) { return BLANKS.find(letter) != BLANKS.npos; });
    std::string left;
    for (char32_t letter : letters) Text::Append(left, letter);
    return left;
}

bool PetRules::CheckMent(std::string text, int min, int maxLength) {
    // Only plain spaces go, and only from this copy: "Hi you" counts as 5, while the caller's text
    // keeps its space.
    std::erase(text, ' ');
    UIManager& ui = *UIManager::Inst();
    int length = int(Text::Length(text));
    // Asked before the length, so that an empty text gets its own message.
    if (text.empty()) {
        ui.Popup_Message(TextEnum::Pet_NameSetting_Empty);
    } else if (length < min || length > maxLength) {
        ui.Popup_Message(TextEnum::Pet_String_Length, {std::to_string(min), std::to_string(maxLength)});
    } else if (TextManager::CheckFiltering(text)) {
        ui.Popup_Message(TextEnum::String_Error_Unserviceability);
    } else {
        return true;
    }
    return false;
}

bool PetRules::CheckName(const std::string& name) {
    if (!PlayerInfo::Inst()->GetPetData(name)) return true;
    UIManager::Inst()->Popup_Message(TextEnum::Pet_NameSetting_Equle);
    return false;
}

bool PetRules::IsIngameResult() {
    return SceneManager::IsInGameMode(SceneManager::PreScene()) && SceneManager::NowScene() == SCENE::WAITINGROOM &&
           UIManager::Inst()->IsShowing(UITYPE::GAMERESULT);
}

// ---- Boosts

const std::vector<PetBoost>& PetBoost::All() {
    using enum PetPacketType;
    // The bits of two rows must not overlap: six grades from bit 5 end at bit 10, and the next row
    // begins at 11. The list is built once and kept, so pointers from Of stay good.
    static const std::vector<PetBoost> boosts{
        {BONUS_EXP_BOOST, 5, 5, {50, 40, 30, 20, 10, 5}, &PetData::BonusExp, "%", "Exp_icon"},
        {BONUS_BEAT_BOOST, 11, 5, {50, 40, 30, 20, 10, 5}, &PetData::BonusBeat, "%", "Beat_icon"},
        {BONUS_LOVE_BOOST, 17, 10, {30, 20, 10}, &PetData::BonusLove, "", "Couple_icon"},
        {BONUS_FANPOINT_BOOST, 20, 15, {10, 5}, &PetData::BonusFan, "", "Fam_icon"},
    };
    return boosts;
}

const PetBoost* PetBoost::Of(PetPacketType kind) {
    auto found = std::ranges::find(All(), kind, &PetBoost::kind);
    return found == All().end() ? nullptr : &*found;
}

int PetBoost::NowGrade(const PetData& pet) const {
    // Starts at the highest grade that the level allows. For experience at level 12 that is 2, so
    // bit 6 is read and then bit 5.
    for (int grade = std::min(MaxGrade(), pet.Level / levelStep); grade > 0; --grade)
        if (PetRules::ReadBit(pet.PrograssStemp, firstBit + grade - 1)) return grade;
    return 0;
}

bool PetBoost::IsGrade(const PetData& pet) const {
    return NowGrade(pet) < std::min(MaxGrade(), pet.Level / levelStep);
}

int PetBoost::GradePer(const PetData& pet) const {
    size_t grade = size_t(NowGrade(pet));
    // The grade reached is also the index of the chance for the next one: 50 from grade 0 for
    // experience, and 0 once the last grade is reached.
    return grade < chances.size() ? chances[grade] : 0;
}
