/*
 * Lets the player browse and try on a fam's skin, background and attendance periods, and passes
 * buying on only where BuyableShop allows it. Initialize compares what the shown fam wears with
 * what was last seen and tries on only what differs, so a plain refresh leaves the browsing alone.
 * Backgrounds wait for SlideInBackground, because their model replaces the stage of the character
 * window. The cards read the same shown fam from FamManager to mark what is in use.
 */
#include "social/fam/fam_item_shop.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"

REFLECT(FamItemShopPopup, DecorationBrowser, FIELDS(m_CharWin, SkinTexture, MaskTexture, ShopButton, TweenWindow),
        METHODS(ToggleFamItemShop, AttendanceTap, SkinTap, BackgroundTap))
REFLECT(FamItemSlot, DecorationSlot, FIELDS(ItemExpirationButton), METHODS(ReviewFunction))

static const FamInfo& ShownFam() {
    return FamManager::Inst()->m_FamInfo;
}

// Of the shown fam; 0 stands for what every fam has.
static int WornItem(COUPLE_TYPE kind) {
    // Turning 0 into the default's real ID lets callers compare it with item IDs: SkinID 0 gives
    // 2, BackgroundID 0 gives 1, and any other ID passes unchanged.
    const FamInfo& fam = ShownFam();
    if (kind == COUPLE_TYPE::Skin) return fam.SkinID ? fam.SkinID : FamInfo::DEFAULT_SKIN;
    if (kind == COUPLE_TYPE::Background) return fam.BackgroundID ? fam.BackgroundID : FamInfo::DEFAULT_BACKGROUND;
    return 0;
}

// ---- With the window

void FamItemShopPopup::OnCreate() {
    DecorationBrowser::OnCreate();
    AddShelf(COUPLE_TYPE::Attendance, "fam_item_menu05");
    AddShelf(COUPLE_TYPE::Skin, "fam_item_menu03");
    AddShelf(COUPLE_TYPE::Background, "fam_item_menu04");
    // The window must stay active while it slides out, so it is switched off only when the tween
    // ends. The handler reads m_isOpened at that moment, so a slide that was turned round midway
    // ends in the right state.
    TweenWindow->FinishedHandlers().Add(this, [this] { TweenWindow->Object().SetActive(m_isOpened); });
}

void FamItemShopPopup::OnDisable() {
    DecorationBrowser::OnDisable();
    // Until SlideInBackground sets this again, TryOn ignores backgrounds.
    m_hasStage = false;
    // Since the pictures are dropped below, the next Initialize must find nothing remembered and
    // so try everything on again.
    m_worn.clear();
    for (const auto& picture : {SkinTexture, MaskTexture})
        if (picture) picture->SetTexture(nullptr);
    for (WornAsset* asset : {&m_skin, &m_mask, &m_background}) asset->Clear();
}

// What is being browsed stays when only the fam's money or members have changed.
void FamItemShopPopup::Initialize() {
    bool isOwn = FamManager::Inst()->IsOwnFamShown();
    ShopButton->Object().SetActive(isOwn);
    if (!isOwn) CloseFamItemShop();
    // Another fam may wear the same IDs as the last one, so its arrival clears the memory and both
    // kinds are tried on afresh.
    if (std::exchange(m_famUid, ShownFam().FamUID) != ShownFam().FamUID) m_worn.clear();
    for (COUPLE_TYPE kind : {COUPLE_TYPE::Skin, COUPLE_TYPE::Background}) {
        // The exchange stores the new ID and hands back the old one. If skin 2 was seen last and
        // the fam now wears 7, 7 is stored and tried on; the next call finds 7 and skips. A
        // cleared entry reads as 0, which Worn doesn't return for these two kinds, so it counts as
        // changed.
        if (std::exchange(m_worn[kind], Worn(kind)) == Worn(kind)) continue;
        Select(kind, Worn(kind));
        TryOnWorn(kind);
    }
    Select(COUPLE_TYPE::Attendance, Worn(COUPLE_TYPE::Attendance));
    ShowKind(CurrentItemType());
}

// No period of attendance is ever worn: the first one is on show.
uint32_t FamItemShopPopup::Worn(COUPLE_TYPE kind) const {
    if (kind != COUPLE_TYPE::Attendance) return uint32_t(WornItem(kind));
    Items periods = ListOf(kind);
    return periods.empty() ? 0 : uint32_t(periods.front()->ID);
}

void FamItemShopPopup::TryOnWorn(COUPLE_TYPE kind) {
    // An ID that the item table doesn't know leaves what is on show as it is.
    if (const FamProfileItemInfo* item = ItemManager::Item()->GetFamProfileItemInfo(int(Worn(kind))))
        TryOn(kind, *item);
}

// The last one has gone with the avatar.
void FamItemShopPopup::SlideInBackground() {
    m_background.Clear();
    // This has to come before TryOnWorn, since TryOn turns backgrounds away while there is no
    // stage.
    m_hasStage = true;
    TryOnWorn(COUPLE_TYPE::Background);
    m_CharWin->LoadingStage = m_background.IsComing();  // the avatar comes with it
}

bool FamItemShopPopup::BuyableShop() const {
    // The player's grade says nothing about a visited fam, so the own fam must be on show as well.
    // The comparison is strict: a submaster can't buy.
    return FamManager::Inst()->IsOwnFamShown() && PlayerInfo::Inst()->m_FamGrade < FamGrade::SUBMASTER;
}

void FamItemShopPopup::ToggleFamItemShop() {
    Slide(!m_isOpened);
    // Slide has already flipped m_isOpened, so this tests the new state: a shop just opened
    // registers for the back key, one just closed takes off what was only tried on.
    m_isOpened ? SoftKey::instance()->AddBackEvent(*this) : TakeOffTried();
}

bool FamItemShopPopup::BackClose() {
    if (!m_isOpened) return false;
    ToggleFamItemShop();
    return true;
}

void FamItemShopPopup::CloseFamItemShop() {
    if (m_isOpened) Slide(false);
}

void FamItemShopPopup::Slide(bool isIn) {
    m_isOpened = isIn;
    ShopButton->SetNormalSprite(isIn ? "fam_top_btn_skin_on" : "fam_top_btn_skin");
    // It is activated for both directions, because a hidden window couldn't be seen sliding; the
    // finish handler from OnCreate hides it after a slide out.
    TweenWindow->Object().SetActive(true);
    isIn ? TweenWindow->PlayForward() : TweenWindow->PlayReverse();
}

// ---- Browsing

void FamItemShopPopup::ShowOther(COUPLE_TYPE kind) {
    if (kind != CurrentItemType()) ShowKind(kind);
}

DecorationBrowser::Items FamItemShopPopup::ListOf(COUPLE_TYPE kind) const {
    std::vector<FamProfileItemInfo*> items = ItemManager::Item()->GetFamProfileItemList(kind);
    return {items.begin(), items.end()};
}

void FamItemShopPopup::TryOn(COUPLE_TYPE kind, const EquipInfo& item) {
    if (kind == COUPLE_TYPE::Skin) {
        m_skin.ShowPicture(item.ABInfo, SkinTexture);
        m_mask.ShowPicture(item.MaskABInfo, MaskTexture);
    }
    // A background that comes before the stage is dropped here, and SlideInBackground later tries
    // on the worn one.
    if (kind != COUPLE_TYPE::Background || !m_hasStage) return;
    // The old stage stands until the answer arrives. LoadingStage is released even if no model
    // came, or the avatar would go on waiting for it.
    m_background.ShowModel(item.ABInfo, {this, [this](Ref<SceneObject> stage) {
                                             Scene::Destroy(m_CharWin->Stage);
                                             m_CharWin->LoadingStage = false;
                                             if (stage) m_CharWin->SetStageWithActive(*stage);
                                         }});
}

// ---- Its cards

DecorationSlot::Facts FamItemSlot::GetFacts() const {
    const FamProfileItemInfo* item = ItemManager::Item()->GetFamProfileItemInfo(int(m_id));
    // Attendance has no default, and the 0 keeps its cards from ever counting as used here;
    // RefreshData sets their state instead.
    int usual = m_type == COUPLE_TYPE::Skin         ? FamInfo::DEFAULT_SKIN
                : m_type == COUPLE_TYPE::Background ? FamInfo::DEFAULT_BACKGROUND
                                                    : 0;
    return {.item = item,
            .isUsed = usual != 0 && WornItem(m_type) == int(m_id),
            .isDefault = usual == int(m_id),
            .level = ShownFam().Level,
            .limitLevel = item ? item->LimitLevel : 0};
}

std::string FamItemSlot::DefaultExpiration() const {
    return TextManager::GetText(TextEnum::Expiration_Indefinite);
}

void FamItemSlot::RefreshData() {
    // The base class goes first, because for attendance cards the lines below replace the state it
    // has shown.
    DecorationSlot::RefreshData();
    bool isPeriod = m_type == COUPLE_TYPE::Attendance;
    bool isRunning = PlayerInfo::Inst()->m_IsFam && ShownFam().m_isAttendance;
    ItemExpirationButton->SetActive(isPeriod && !isRunning);
    if (!isPeriod) return;
    if (!isRunning) return Show(ItemState::None);
    std::shared_ptr<AttendanceFamInfo> board = FamManager::Inst()->m_infoData;
    // The period runs but its board hasn't arrived, so the card is marked as used without a number
    // of days.
    if (!board) return Show(ItemState::Used);
    auto day = [](const std::string& text) { return TimeManager::ConvertDateTime(text).Date(); };
    // Both the first and the last day count, hence the 1: from the 1st to the 28th is 27 days
    // apart and gives 28. Date() drops the time of day, so the hours can't change the count.
    int days = (day(board->endDay) - day(board->startDay)).Days() + 1;
    Show(ItemState::Used, TextManager::GetText(TextEnum::Attendance_Expiration_Days, days));
}

void FamItemSlot::ItemFunction() {
    if (Object().GetInParents<FamItemShopPopup>(true)->BuyableShop()) return DecorationSlot::ItemFunction();
    UIManager::Inst()->Popup_Message(TextEnum::CannotBuyable_FamProfileItem);
}

void FamItemSlot::UpdateItem() {
    FamManager::Inst()->RefreshInventory();
}

void FamItemSlot::Equip() {
    FamManager::Inst()->WearFamItem(m_type, int(m_id));
}

void FamItemSlot::ReviewFunction() {
    // The fam's window may slide out under the finger.
    if (Ref<Fam_UI> window = Fam_UI::Opened()) window->ShowPresents(int(m_id));
}
