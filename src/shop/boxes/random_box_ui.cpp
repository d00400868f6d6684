#include "shop/boxes/random_box_ui.h"

#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/boards/draw_prize.h"
#include "shop/boxes/random_box_shutter.h"

REFLECT(RandomBoxUI, BoxUI_Base,
        FIELDS(m_prize, m_prizeIcon, m_prizeName, m_NormalSet, m_RetrySet, m_Aura, m_close, m_CoinLabel,
               m_NowDrawCountLabel, m_RetryButton, m_Shutter),
        METHODS(Retry, Accept))

void RandomBoxUI::OnCreate() {
    BoxUI_Base::OnCreate();
    m_inst = this;
    EventHub::OnRandomBoxSuccess.Add(this, &RandomBoxUI::RandomBoxSuccess);
}

void RandomBoxUI::SetBox(int boxID) {
    m_List = ItemManager::Item()->GetRandomBox(boxID);
    m_NormalSet->SetActive(true);
    for (const Ref<SceneObject>& later : {m_RetrySet, m_Aura, Ref(m_prize->Object())}) later->SetActive(false);
    m_RetryButton->SetInteractive(true, true);
    m_Shutter->Init();
    LetLeave(true);
}

void RandomBoxUI::SetRandomBox_AddInfo(int luckycoin, int maxdraw) {
    m_draw = RandomDraw(m_ID, luckycoin, maxdraw);
    m_CoinLabel->SetText(std::to_string(luckycoin));
    ShowDraws();
}

void RandomBoxUI::ShowDraws() {
    m_NowDrawCountLabel->SetText(std::to_string(m_draw.Left()));
    if (m_draw.Left() < 1) m_RetryButton->SetInteractive(false, true);
}

void RandomBoxUI::ShowPrize() {
    auto [type, id, day] = m_draw.Last();
    m_prize->Object().SetActive(true);
    m_prize->Show({int(type), id, int(day)});
    // An amount and a coupon's badge have its place.
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(type, id);
    m_prizeName->SetText(item ? item->ItemName.str() : "");
}

void RandomBoxUI::LetLeave(bool isAllowed) {
    m_isSelectAccept = isAllowed;
    m_close->SetActive(isAllowed);
}

// ---- Buttons

void RandomBoxUI::Open() {
    if (m_isOpen) return;
    LetLeave(false);
    BoxUI_Base::Open();
    m_draw.Draw();
}

void RandomBoxUI::Retry() {
    if (m_draw.Left() < 1 || m_Shutter->IsClose()) return;
    if (!m_draw.IsPayable()) return UIManager::Inst()->Popup_Message(TextEnum::RandomBox_Draw_ErrorOverCount);
    Open();
}

void RandomBoxUI::Accept() {
    if (m_isOpen || m_Shutter->IsClose()) return;
    LetLeave(false);
    BoxUI_Base::Open();
    m_draw.Accept();
}

void RandomBoxUI::GoBack() {
    if (m_isSelectAccept) BoxUI_Base::GoBack();
}

// ---- What comes of it

void RandomBoxUI::RandomBoxSuccess(bool isSuccess, uint32_t number, bool isReceived, eItemType type, int id, DAY day) {
    if (!IsShown() || !m_isOpen) return;
    switch (m_draw.Take(isSuccess, number, isReceived, {type, id, day})) {
        case RandomDraw::Answer::Refused:
            m_isOpen = false;
            FadeMusicIn();
            return LetLeave(true);  // the server keeps the last prize for the player
        case RandomDraw::Answer::Accepted:
            LetLeave(true);
            m_animation = BoxAnimation();
            return;
        case RandomDraw::Answer::Drawn:
            m_animation = PopItem();
            return;
    }
}

Routine RandomBoxUI::PopItem() {
    constexpr double LONGEST_ICON = 5;
    m_RetrySet->SetActive(false);
    m_NormalSet->SetActive(false);
    m_Shutter->ShutterClose();
    co_await Until([this] { return m_Shutter->IsClose(); });
    ShowPrize();
    ShowDraws();
    BoxAni->Object().SetActive(false);
    m_Aura->SetActive(true);
    co_await Within(LONGEST_ICON, [this] { return !m_prizeIcon->IsLoading(); });
    m_Shutter->SetIcon();
    co_await Until([this] { return !m_Shutter->IsClose(); });
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    m_RetrySet->SetActive(true);
    m_isOpen = false;
}

Routine RandomBoxUI::BoxAnimation() {
    m_prize->Object().SetActive(false);
    m_Aura->SetActive(false);
    BoxAni->Object().SetActive(true);
    co_await NextFrame();
    SetInit();
}

void RandomBoxUI::SetInit() {
    m_Shutter->Init();
    BoxUI_Base::SetInit();
}
