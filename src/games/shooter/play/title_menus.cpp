/*
 * Switches the title between its own menu, the list of modes and the manual. Opening either one
 * tells the music player to put the title's menu away and closing brings it back, so each opening
 * needs its closing. The manual keeps its state in what it shows: the panel's alpha tells whether
 * it is open, and ShowPage changes tabs, focus and page together.
 */
#include "games/shooter/play/title_menus.h"

#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_MenuSelection, Component, FIELDS(menu, normalMode, endureMode, debugMode, exitMode, onDebugMode),
        METHODS(OnOpen, OnClose))
REFLECT(Spectrum_Manual, Component, FIELDS(panel, tabRow, tabFocus, pages, categoryButtons, tabButtons),
        METHODS(OnOpenManual, OnCloseManual, OnItemCategory, OnExpCategory, OnAttackItems, OnDefenseItems, OnUtilItems,
                OnConsumeItems))

// ---- Modes

void Spectrum_MenuSelection::PlaceEntries() {
    constexpr int ENDURES_FROM = 20;
    constexpr float GAP = 200;
    bool canEndure = PartOfScreen<Spectrum_CatExp>(*this)->GetLevel() >= ENDURES_FROM;
    std::vector<Ref<SceneObject>> entries{normalMode};
    if (canEndure) entries.push_back(endureMode);
    if (onDebugMode) entries.push_back(debugMode);
    entries.push_back(exitMode);
    // Both optional entries are hidden first, so that one whose condition has ceased to hold
    // doesn't stay from the last opening.
    for (Ref<SceneObject> entry : {endureMode, debugMode}) entry->SetActive(false);
    // Centres the column on 0: three entries stand at 200, 0 and -200, four at 300, 100, -100 and
    // -300.
    float y = GAP / 2 * float(entries.size() - 1);
    for (Ref<SceneObject> entry : entries) {
        entry->SetLocalPosition({0, y, 0});
        entry->SetActive(true);
        y -= GAP;
    }
}

void Spectrum_MenuSelection::OnOpen() {
    PartOfScreen<Spectrum_MusicPlayer>(*this)->SetTitleMenu(false);
    PlaceEntries();
    menu->SetActive(true);
}

void Spectrum_MenuSelection::OnClose() {
    PartOfScreen<Spectrum_MusicPlayer>(*this)->SetTitleMenu(true);
    menu->SetActive(false);
}

// ---- The manual

static void Choose(std::vector<Ref<Sprite>>& buttons, size_t chosen) {
    constexpr std::string_view CHOSEN = "_click";
    for (size_t i = 0; i < buttons.size(); ++i) {
        std::string name = buttons[i]->SpriteName();
        // Without the cut, choosing the same button twice would append the ending twice.
        if (name.ends_with(CHOSEN)) name.resize(name.size() - CHOSEN.size());
        buttons[i]->SetSpriteName(i == chosen ? name.append(CHOSEN) : name);
    }
}

void Spectrum_Manual::OnCreate() {
    panel->SetAlpha(0);
    OnItemCategory();
}

bool Spectrum_Manual::IsOpen() const {
    return panel->Alpha() > 0;
}

void Spectrum_Manual::SetTitleHidden(bool isHidden) {
    Ref<Spectrum_MusicPlayer> player = PartOfScreen<Spectrum_MusicPlayer>(*this);
    player->SetTitleMenu(!isHidden);
    player->SetBars(!isHidden);
}

void Spectrum_Manual::OnOpenManual() {
    SetTitleHidden(true);
    panel->SetAlpha(1);
}

void Spectrum_Manual::OnCloseManual() {
    SetTitleHidden(false);
    panel->SetAlpha(0);
}

void Spectrum_Manual::OnItemCategory() {
    Choose(categoryButtons, 0);
    ShowPage(ATTACK);
}

void Spectrum_Manual::OnExpCategory() {
    Choose(categoryButtons, 1);
    ShowPage(EXPERIENCE);
}

void Spectrum_Manual::ShowPage(Page page) {
    tabRow->SetActive(page != EXPERIENCE);
    // Choose only compares indexes, so a page without a tab button leaves them all unchosen.
    Choose(tabButtons, size_t(page));
    // Each tab lies 102 units below the one before: ATTACK puts the focus at 189, UTIL at -15.
    tabFocus->SetLocalPosition({tabFocus->LocalPosition().x, 189 - 102 * float(page), 0});
    for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == size_t(page));
    if (Ref<ScrollView> list = pages.at(size_t(page))->GetInChildren<ScrollView>()) list->ResetPosition();
}
