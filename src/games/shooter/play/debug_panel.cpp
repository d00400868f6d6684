/*
 * Keeps a by-hand view of the cat's item levels in step with the cat. Each item's buttons pass the
 * item to the panel, which lets the cat change the level and writes the returned number back on
 * that item. A separate label shows or hides one line of text.
 */
#include "games/shooter/play/debug_panel.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"

REFLECT(Spectrum_DebugLabel, Component, FIELDS(label), METHODS(CloseDebugLabel))
REFLECT(Spectrum_DebugItem, Component, FIELDS(label, itemType), METHODS(LevelUp, LevelDown))
REFLECT(Spectrum_DebugMode, Component, METHODS(OpenDebugMode, CloseDebugMode, ResetDebugMode))

void Spectrum_DebugLabel::OpenDebugLabel(const std::string& text) {
    label->SetText(text);
    label->Object().SetActive(true);
}

void Spectrum_DebugLabel::CloseDebugLabel() {
    label->Object().SetActive(false);
}

void Spectrum_DebugItem::LevelUp() {
    debugMode->LevelUp(*this);
}

void Spectrum_DebugItem::LevelDown() {
    debugMode->LevelDown(*this);
}

void Spectrum_DebugItem::SetItemLevel(int level) {
    label->SetText(std::to_string(level));
}

void Spectrum_DebugMode::OnCreate() {
    panel = Object().Get<Panel>();
    cat = PartOfScreen<Spectrum_Cat>(*this);
    debugItems = Object().GetAllInChildren<Spectrum_DebugItem>(true);
    // An item's LevelUp and LevelDown go through this pointer, so it must be set before a button
    // can be pressed.
    for (Ref<Spectrum_DebugItem> item : debugItems) item->debugMode = this;
    CloseDebugMode();
}

void Spectrum_DebugMode::ShowLevels() {
    for (Ref<Spectrum_DebugItem> item : debugItems) item->SetItemLevel(cat->GetDebugLevel(item->GetItemType()));
}

void Spectrum_DebugMode::OpenDebugMode() {
    ShowLevels();
    panel->SetAlpha(1);
}

void Spectrum_DebugMode::CloseDebugMode() {
    // Hides by transparency alone; the object is not deactivated here.
    panel->SetAlpha(0);
}

void Spectrum_DebugMode::ResetDebugMode() {
    cat->ResetItems();
    ShowLevels();
}

void Spectrum_DebugMode::LevelUp(Spectrum_DebugItem& item) {
    // The number shown is what the cat returns, so any limit it applies shows too.
    item.SetItemLevel(cat->DebugLevelUp(item.GetItemType()));
}

void Spectrum_DebugMode::LevelDown(Spectrum_DebugItem& item) {
    item.SetItemLevel(cat->DebugLevelDown(item.GetItemType()));
}
