/*
 * Pages through the items of one shelf at a time and has each item tried on as it comes up. A
 * subclass adds the shelves and supplies lists, worn items and the trying on through the virtual
 * methods. ShowKind makes a shelf current and fills its list, which Turn then walks, so it has to
 * run before there is anything to turn.
 */
#include "social/decorating/decoration_browser.h"

#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "platform/ui/button.h"
#include "social/decorating/decoration_slot.h"
#include "social/decorating/item_slider.h"

REFLECT(DecorationBrowser, Component, FIELDS(Slider, m_Tabs))

void DecorationBrowser::OnCreate() {
    Slider->OnTurn = {this, &DecorationBrowser::Turn};
}

void DecorationBrowser::OnDisable() {
    // WaitForPictures may not reach its own End once the panel is off.
    m_busy.End();
}

void DecorationBrowser::AddShelf(COUPLE_TYPE kind, const std::string& tab) {
    m_shelves.push_back({kind, tab});
}

void DecorationBrowser::Select(COUPLE_TYPE kind, uint32_t id) {
    for (Shelf& shelf : m_shelves)
        if (shelf.kind == kind) shelf.selected = id;
}

DecorationSlot& DecorationBrowser::Slot() const {
    return *Slider->Card().Get<DecorationSlot>();
}

void DecorationBrowser::RefreshSlot() {
    Slot().RefreshData();
}

void DecorationBrowser::ShowKind(COUPLE_TYPE kind) {
    // Shelves and tabs are paired by index, so each shelf needs its button in m_Tabs.
    for (size_t i = 0; i < m_shelves.size(); ++i) {
        bool isShown = m_shelves[i].kind == kind;
        if (isShown) m_now = i;
        m_Tabs[i]->SetNormalSprite(m_shelves[i].tab + (isShown ? "" : "_off"));
    }
    Now().items = ListOf(kind);
    Slot().SetData(kind, Now().selected);
}

void DecorationBrowser::TakeOffTried() {
    for (Shelf& shelf : m_shelves) {
        shelf.selected = Worn(shelf.kind);
        TryOnWorn(shelf.kind);
    }
    ShowKind(CurrentItemType());
}

// Beyond either end the list begins again at the other.
bool DecorationBrowser::Turn(bool isNext) {
    Shelf& shelf = Now();
    if (!MayBrowse() || shelf.items.empty()) return false;
    size_t count = shelf.items.size();
    auto shown = std::ranges::find(shelf.items, int(shelf.selected), &EquipInfo::ID);
    size_t index = shown == shelf.items.end() ? 0 : size_t(shown - shelf.items.begin());
    // Adding count - 1 steps back without going below zero: with 4 items, back from index 0 gives
    // 3 % 4 = 3. An item missing from the list counts as index 0.
    const EquipInfo& item = *shelf.items[(index + (isNext ? 1 : count - 1)) % count];
    shelf.selected = uint32_t(item.ID);
    Slot().SetData(shelf.kind, shelf.selected);
    TryOn(shelf.kind, item);
    WaitForPictures();
    return true;
}

Routine DecorationBrowser::WaitForPictures() {
    if (!m_busy) m_busy = Busy::Spinner();
    co_await Within(LONGEST_WAIT, [this] { return !IsTryingOn() && !Slot().IsLoading(); });
    m_busy.End();
}
