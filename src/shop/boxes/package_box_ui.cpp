/*
 * Uses up a package box and plays its contents out as a row of icons. SetBox loads the contents,
 * Open sends the request, and the answer comes back through the event hub to PackageBoxSuccess,
 * which fills the row from that same list and starts BoxAnimation. m_PlayingAnimation tells the
 * moving part from the pause after it, and Skip chooses by it.
 */
#include "shop/boxes/package_box_ui.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "requests/user_info_types.h"
#include "shop/boxes/prize_row.h"

REFLECT(PackageBoxUI, BoxUI_Base, FIELDS(CongratSprite, m_row, m_buttons, m_skip))

void PackageBoxUI::OnCreate() {
    BoxUI_Base::OnCreate();
    m_inst = this;
    EventHub::OnPackageBoxSuccess.Add(this, &PackageBoxUI::PackageBoxSuccess);
}

void PackageBoxUI::SetBox(int boxID) {
    m_List = ItemManager::Item()->GetPackageBox(boxID);
    CongratSprite->Object().SetActive(false);
    m_skip->SetActive(false);
    m_buttons->SetActive(true);
}

void PackageBoxUI::Open() {
    if (m_isOpen) return;
    BoxUI_Base::Open();
    ItemManager::Func()->UseItem(m_ID, ItemUseType::PackageBox);
}

void PackageBoxUI::PackageBoxSuccess(bool isSuccess) {
    // The event reaches this window whether or not it asked, so an answer counts only while it
    // shows and has a request open.
    if (!IsShown() || !m_isOpen) return;
    if (!isSuccess) {
        m_isOpen = false;
        return m_music.End();
    }
    m_row->Fill(m_List);
    m_buttons->SetActive(false);
    m_skip->SetActive(true);
    m_animation = BoxAnimation();
}

// ---- The opening

Routine PackageBoxUI::BoxAnimation() {
    m_PlayingAnimation = true;
    for (int i = 9; i >= 0; --i) {
        // Alpha goes from 0.9 to 0 in ten steps of 0.05 seconds, about half a second in all.
        BoxAni->SetAlpha(float(i) / 10);
        co_await Seconds(0.05);
    }
    BoxAni->Object().SetActive(false);
    // Hidden by now, the box gets its full alpha back for the next time it is shown.
    BoxAni->SetAlpha(1);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    CongratSprite->Object().SetActive(true);
    CongratSprite->ResetToBeginning();
    CongratSprite->PlayForward();
    co_await Seconds(CongratSprite->Duration());
    for (size_t i = 0; i < m_row->Size(); ++i) {
        co_await m_row->Raise(i);
        co_await Seconds(0.5);
    }
    // Cleared before the closing pause, so that a skip during those three seconds closes the
    // window at once.
    m_PlayingAnimation = false;
    m_music.End();
    co_await EndSoon();
}

Routine PackageBoxUI::EndSoon() {
    co_await Seconds(3);
    SetInit();
}

void PackageBoxUI::EndAni() {
    BoxAni->Object().SetActive(false);
    CongratSprite->Object().SetActive(true);
    // The tween is switched off first, since it could go on writing over the full scale set below.
    CongratSprite->SetEnabled(false);
    CongratSprite->Object().SetLocalScale(glm::vec3(1));
    m_row->ShowAll();
}

void PackageBoxUI::Skip() {
    if (!m_isOpen) return;
    m_animation.Stop();
    // The first skip finds the flag set, jumps to the final picture and starts the pause again;
    // the second finds it cleared and resets the window.
    if (!std::exchange(m_PlayingAnimation, false)) return SetInit();
    EndAni();
    m_animation = EndSoon();
}

void PackageBoxUI::SetInit() {
    m_PlayingAnimation = false;
    m_row->Clear();
    BoxUI_Base::SetInit();
}
