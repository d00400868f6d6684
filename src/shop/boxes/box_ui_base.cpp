/*
 * Holds what box windows have in common: being shown, listing their contents, opening and being
 * put away. Popup shows the window and notes it in m_shown, through which the back key finds it,
 * and SetInit undoes all of that.
 */
#include "shop/boxes/box_ui_base.h"

#include "core/screens/back_key.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(BoxUI_Base, Component, FIELDS(BoxAni, m_content, m_title), METHODS(GoBack, OpenItemView, Open, Skip))

void BoxUI_Base::OnCreate() {
    m_content->SetActive(false);
}

void BoxUI_Base::OnDestroy() {
    m_music.End();
}

void BoxUI_Base::Popup(int id, const std::string& itemName) {
    m_shown = this;
    m_content->SetActive(true);
    m_ID = id;
    m_BoxName = itemName;
    m_title->SetText(itemName);
    SetBox(id);
}

void BoxUI_Base::GoBack() {
    m_animation.Stop();
    // Going back leaves the list of contents first. The box itself is put away only when no list
    // is open.
    m_isViewOpen ? CloseItemView() : SetInit();
}

void BoxUI_Base::OpenItemView() {
    if (m_isOpen || m_itemBox.IsRunning()) return;
    m_isViewOpen = true;
    BoxAni->Object().SetActive(false);
    // The animation stays hidden under the list until CloseItemView, which the list also gets as
    // its callback.
    m_itemBox = PopupItemSelect::Open(*this, PopupItemSelect::RowsOf(m_List), "", {this, &BoxUI_Base::CloseItemView});
}

void BoxUI_Base::CloseItemView() {
    m_isViewOpen = false;
    BoxAni->Object().SetActive(true);
}

void BoxUI_Base::Open() {
    m_isOpen = true;
    m_music.Begin();
}

void BoxUI_Base::SetInit() {
    m_isOpen = false;
    BoxAni->SetAlpha(1);
    BoxAni->Object().SetActive(true);
    m_music.End();
    m_content->SetActive(false);
    // If another box has taken its place, m_shown is left alone.
    if (IsShown()) m_shown = nullptr;
}

bool BackKey::GoBackInBox() {
    Ref<BoxUI_Base> box = BoxUI_Base::Shown();
    if (box) box->GoBack();
    return bool(box);
}
