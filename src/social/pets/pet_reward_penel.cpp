/*
 * Takes the player through the present a pet may bring, one view at a time: the item with its
 * chance, an effect, then success or failure. Init fills the item and result views from the reward
 * it is handed, so nothing has to be looked up once the answer is in. Confirm starts Claim, which
 * asks the server and changes the views through Step. Sparkle animates the success view until that
 * view is hidden.
 */
#include "social/pets/pet_reward_penel.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_effect.h"

REFLECT(PetReward_Penel, PetPanel,
        FIELDS(m_widgetInfo, m_widgetEffect, m_widgetResult_Success, m_widgetResult_Fail, m_Info_labelSuccessPer,
               m_Info_labelPetClean, m_SuccessLabel, m_InfoIcon, m_SuccessIcon, m_SuccessFx, m_petEffect),
        METHODS(Confirm))

void PetReward_Penel::Step(SceneObject& view) {
    for (Ref<SceneObject> other : {m_widgetInfo, m_widgetEffect, m_widgetResult_Success, m_widgetResult_Fail})
        other->SetActive(other == Ref<SceneObject>(view));
}

void PetReward_Penel::Init(std::shared_ptr<ItemTableClass> reward) {
    m_rewardItem = std::move(reward);
    std::shared_ptr<PetData> pet = Window().GetCurrentPet();
    if (!Window().IsOwn() || !pet) return Close();
    Step(*m_widgetInfo);
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(m_rewardItem->TableType, m_rewardItem->ID);
    m_InfoIcon->Show(item);
    m_SuccessIcon->Show(item);
    // An item that the tables don't know leaves the name in this line blank.
    m_SuccessLabel->SetText(TextManager::GetText(TextEnum::Pet_Reward_Success, item ? item->ItemName.str() : ""));
    auto tell = [](TextEnum text, const char* color, int percent) {
        return fmt::format("[{} : {}{}%[ffffff]]", TextManager::GetText(text), color, percent);
    };
    // The chance follows from cleanliness alone: a pet at 60 reads 50% here and 60% on the next
    // line.
    m_Info_labelSuccessPer->SetText(tell(TextEnum::Pet_Reward_Per, "[FF0000]", PetSystem::GetRewardPer(*pet)));
    m_Info_labelPetClean->SetText(tell(TextEnum::Pet_Clean, "[FF7D00]", pet->Clean));
}

void PetReward_Penel::Confirm() {
    if (!IsBusy()) m_running = Claim();
}

Routine PetReward_Penel::Claim() {
    Outcome outcome = co_await NetComponent_Pet::OfPlayer()->ReqLoveReword(Window().PetUID());
    // Without an answer the first view stays up. An answer that says no goes on to the failure
    // view instead.
    if (!outcome.IsAnswered()) co_return Window().TellNetError(PetPacketType::LOVE_REREWARD);
    // The outcome is known by now; the effect only holds it back until it has played.
    Step(*m_widgetEffect);
    m_petEffect->PlayForward({0, 0, 0}, PetEffect::CARD_SIZE, false, 1, 0);
    co_await Until([this] { return !m_petEffect->IsPlay(); });
    Step(outcome ? *m_widgetResult_Success : *m_widgetResult_Fail);
    if (outcome) Sparkle();
    co_await PetSystem::UpdateTableCorutine();
}

Routine PetReward_Penel::Sparkle() {
    constexpr int FRAMES = 6;
    for (int frame = 0;; frame = (frame + 1) % FRAMES) {
        m_SuccessFx->SetSpriteName(fmt::format("Pet_reward_success{}", frame + 1));
        co_await Seconds(0.3);
        // Asked after each wait, so the loop ends within 0.3 seconds of the view being hidden.
        if (!m_widgetResult_Success->IsActive()) co_return;
    }
}
