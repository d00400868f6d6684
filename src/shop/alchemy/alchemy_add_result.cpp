/*
 * Shows the item that a mixture gave and then reports back through a callback. Play fills in the
 * picture and name and starts Show, which runs the two animations one after the other; Skip stops
 * Show and jumps to their end. Both ways finish in Hold, which waits 2.5 seconds before it calls
 * the callback.
 */
#include "shop/alchemy/alchemy_add_result.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"
#include "shop/items/item_picture.h"

REFLECT(Alchemy_AddResult, Component, FIELDS(m_Congrat, m_item, m_picture, m_icon, m_name), METHODS(Skip))

static void Rewind(Tween& tween) {
    tween.Sample(0);
    tween.SetFactor(0);
    tween.SetEnabled(false);
}

void Alchemy_AddResult::Play(const ItemInfo* item, Callback<void()> onEnd) {
    Object().SetActive(true);
    SuccessCallback = std::move(onEnd);
    m_picture->Show(item);
    m_name->SetText(item ? item->ItemName.str() : "");
    m_cotween = Show();
}

Routine Alchemy_AddResult::Show() {
    constexpr double LONGEST_ICON = 5;
    Rewind(*m_Congrat);
    Rewind(*m_item);
    // A slow icon holds the animation up for 5 seconds at most.
    co_await Within(LONGEST_ICON, [this] { return !m_icon->IsLoading(); });
    m_Congrat->PlayForward();
    co_await Seconds(m_Congrat->Delay());
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    co_await Seconds(m_Congrat->Duration());
    m_item->PlayForward();
    co_await Seconds(m_item->Duration());
    Hold();
}

void Alchemy_AddResult::Skip() {
    // Once Show has ended or was stopped, another tap does nothing, so Hold isn't started twice.
    if (!m_cotween.IsRunning()) return;
    m_cotween.Stop();
    m_Congrat->Finish();
    m_item->Finish();
    Hold();
}

Routine Alchemy_AddResult::Hold() {
    constexpr double DELAY_TIME = 2.5;
    co_await Seconds(DELAY_TIME);
    SuccessCallback();
}
