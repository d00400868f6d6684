/*
 * Runs the exchange of draws with the server and the show around each prize. Open and Retry ask
 * for a draw, Accept asks to keep the last one, and each answer arrives in RandomBoxSuccess, where
 * m_draw decides what it means. A drawn prize goes through PopItem behind the shutter; an accepted
 * one ends in SetInit. LetLeave bars the way out from the first request until a prize is accepted
 * or a request is refused.
 */
#include "shop/boxes/random_box_ui.h"

#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"
#include "shop/boxes/drawn_prize.h"
#include "shop/boxes/random_box_shutter.h"

REFLECT(RandomBoxUI, BoxUI_Base, FIELDS(m_prize, m_NormalSet, m_RetrySet, m_close, m_Shutter), METHODS(Retry, Accept))

void RandomBoxUI::OnCreate() {
    BoxUI_Base::OnCreate();
    m_inst = this;
    EventHub::OnRandomBoxSuccess.Add(this, &RandomBoxUI::RandomBoxSuccess);
}

void RandomBoxUI::SetBox(int boxID) {
    m_List = ItemManager::Item()->GetRandomBox(boxID);
    m_NormalSet->SetActive(true);
    m_RetrySet->SetActive(false);
    m_prize->Hide();
    m_Shutter->Init();
    LetLeave(true);
}

void RandomBoxUI::SetRandomBox_AddInfo(int luckycoin, int maxdraw) {
    // A new RandomDraw forgets the serial and count of the previous box. It is built from m_ID,
    // which must already name the present box.
    m_draw = RandomDraw(m_ID, luckycoin, maxdraw);
    m_prize->ShowTerms(m_draw);
}

void RandomBoxUI::LetLeave(bool isAllowed) {
    m_isSelectAccept = isAllowed;
    m_close->SetActive(isAllowed);
}

// ---- Buttons

void RandomBoxUI::Open() {
    if (m_isOpen) return;
    // Stays barred after a successful draw too, since the prize still waits to be accepted.
    LetLeave(false);
    BoxUI_Base::Open();
    m_draw.Draw();
}

void RandomBoxUI::Retry() {
    // With a maximum of 3, the first draw leaves 2, so two retries pass this test. A shutter that
    // is still down means that the last prize hasn't been uncovered.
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
    // Take has to see the answer before anything is shown: it stores the prize and serial and
    // counts the draw, and PopItem reads them from m_draw.
    switch (m_draw.Take(isSuccess, number, isReceived, {type, id, day})) {
        case RandomDraw::Answer::Refused:
            m_isOpen = false;
            m_music.End();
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
    // Box and prize change places only behind the closed shutter, so the player doesn't see the
    // swap.
    co_await Until([this] { return m_Shutter->IsClose(); });
    m_prize->Show(m_draw);
    BoxAni->Object().SetActive(false);
    // A slow icon delays the pull by five seconds at most; after that the shutter is released
    // whether or not the picture has come.
    co_await Within(LONGEST_ICON, [this] { return !m_prize->IsLoading(); });
    m_Shutter->SetIcon();
    // Waits for the player, without limit. m_isOpen stays set meanwhile, which keeps Accept and a
    // further draw from starting.
    co_await Until([this] { return !m_Shutter->IsClose(); });
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    m_RetrySet->SetActive(true);
    m_isOpen = false;
}

Routine RandomBoxUI::BoxAnimation() {
    m_prize->Hide();
    BoxAni->Object().SetActive(true);
    co_await NextFrame();
    SetInit();
}

void RandomBoxUI::SetInit() {
    // The shutter goes up first, which also stops a movement under way and makes it unpullable.
    m_Shutter->Init();
    BoxUI_Base::SetInit();
}
