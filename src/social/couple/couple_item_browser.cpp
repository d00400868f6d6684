/*
 * Fills four shelves with decorations for a couple's page and tries them on over it. What is worn
 * is read from the record of the CoupleUI above it in the scene, so no copy of the choice is kept
 * here. The window calls ShowWorn, waits for IsReady, and calls ShowPose once it has slid in. A
 * card's Equip goes back to the window, which asks the server.
 */
#include "social/couple/couple_item_browser.h"

#include "avatar/model/player_info.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_manager.h"
#include "social/couple/couple_ui.h"
#include "social/couple/couple_window_ui.h"

REFLECT(CoupleItemBrowser, DecorationBrowser, FIELDS(m_Skin, m_Mask, m_Background, CoupleWindow),
        METHODS(FlowerTap, PoseTap, SkinTap, BackgroundTap))
REFLECT(CoupleItemSlot, DecorationSlot, FIELDS(PerExp, PerBeat, AddCouple, AddFam))

void CoupleItemBrowser::OnCreate() {
    DecorationBrowser::OnCreate();
    AddShelf(COUPLE_TYPE::Flower, "couple_item_menu01");
    AddShelf(COUPLE_TYPE::Pose, "couple_item_menu02");
    AddShelf(COUPLE_TYPE::Skin, "couple_item_menu03");
    AddShelf(COUPLE_TYPE::Background, "couple_item_menu04");
}

CoupleUI& CoupleItemBrowser::Window() const {
    return *Object().GetInParents<CoupleUI>(true);
}

// ---- With the window

void CoupleItemBrowser::ShowWorn() {
    using enum COUPLE_TYPE;
    // The pose isn't tried on yet; that waits for ShowPose. A flower is only selected, as TryOn
    // does nothing for that kind.
    for (COUPLE_TYPE kind : {Flower, Pose, Skin, Background}) Select(kind, Worn(kind));
    ShowKind(Flower);
    TryOnWorn(Skin);
    TryOnWorn(Background);
}

uint32_t CoupleItemBrowser::Worn(COUPLE_TYPE kind) const {
    return Window().Data().GetCoupleItemID(kind);
}

void CoupleItemBrowser::TryOnWorn(COUPLE_TYPE kind) {
    // Without a record for the worn ID, whatever was shown before stays.
    if (const CoupleInfo* item = ItemManager::Item()->GetCoupleInfo(int(Worn(kind)))) TryOn(kind, *item);
}

void CoupleItemBrowser::ShowPose() {
    // Forgets the last pose, or TryOn would take the same one for already struck and not render it
    // again after HidePose.
    m_pose = 0;
    TryOnWorn(COUPLE_TYPE::Pose);
}

void CoupleItemBrowser::HidePose() {
    CoupleWindow->Close();
}

void CoupleItemBrowser::Refresh() {
    ShowKind(CurrentItemType());
}

// ---- Browsing

void CoupleItemBrowser::ShowOther(COUPLE_TYPE kind) {
    if (kind != CurrentItemType()) ShowKind(kind);
}

DecorationBrowser::Items CoupleItemBrowser::ListOf(COUPLE_TYPE kind) const {
    std::vector<CoupleInfo*> items = ItemManager::Item()->GetCoupleItemList(kind);
    return {items.begin(), items.end()};
}

bool CoupleItemBrowser::MayBrowse() const {
    return !Window().IsAnotherCouple();
}

void CoupleItemBrowser::TryOn(COUPLE_TYPE kind, const EquipInfo& item) {
    if (kind == COUPLE_TYPE::Skin) {
        m_skin.ShowPicture(item.ABInfo, m_Skin);
        m_mask.ShowPicture(item.MaskABInfo, m_Mask);
    }
    if (kind == COUPLE_TYPE::Background) m_background.ShowPicture(item.ABInfo, m_Background);
    // The exchange runs only for a pose and notes it while comparing: with 7 struck, another 7
    // returns here, while 8 is stored and rendered. The cast below relies on the item being a
    // CoupleInfo, which is what GetCoupleInfo and GetCoupleItemList give.
    if (kind != COUPLE_TYPE::Pose || std::exchange(m_pose, item.ID) == item.ID) return;
    const CoupleData& couple = Window().Data();
    CoupleWindow->Rendering(couple.SenderFigure, couple.ReceiverFigure, static_cast<const CoupleInfo&>(item));
}

// ---- Its cards

CoupleUI& CoupleItemSlot::Window() const {
    return *Object().GetInParents<CoupleUI>(true);
}

DecorationSlot::Facts CoupleItemSlot::GetFacts() const {
    const CoupleInfo* item = ItemManager::Item()->GetCoupleInfo(int(m_id));
    const CoupleData& couple = Window().Data();
    // A couple of level 0 counts as level 1, and an item without a record has a limit of 0.
    return {.item = item,
            .isUsed = couple.GetCoupleItemID(m_type) == m_id,
            .level = int(std::max(couple.CoupleLevel, 1u)),
            .limitLevel = item ? item->LimitLevel : 0};
}

void CoupleItemSlot::RefreshData() {
    DecorationSlot::RefreshData();
    if (const CoupleInfo* item = ItemManager::Item()->GetCoupleInfo(int(m_id))) {
        PerExp->SetText(fmt::format("{} %", item->PerExp));
        PerBeat->SetText(fmt::format("{} %", item->PerBeat));
        AddCouple->SetText(fmt::format("+ {}", item->AddCouplePoint));
        AddFam->SetText(fmt::format("+ {}", item->AddFamPoint));
    }
    // Comes after the base class's refresh so that it overrides the state: for visitors every card
    // is set to used.
    if (Window().IsAnotherCouple()) Show(ItemState::Used);
}

void CoupleItemSlot::UpdateItem() {
    RefreshData();
    // Without a callback this counts as news, so it doesn't replace another couple's record that
    // is being looked at.
    CoupleManager::Inst()->ReqCoupleData(PlayerInfo::Inst()->m_UID);
}

void CoupleItemSlot::Equip() {
    Window().EquipCoupleItem(m_type, m_id);
}
