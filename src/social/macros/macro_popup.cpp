/*
 * Keeps the macro lines in the device's settings, shows one page of six at a time and sends a
 * tapped line to the chat. Toggle loads the window; OnCreate brings back the last page, and
 * OpenMacroPopup adjusts what surrounds it. An edit starts in EditMacro, which remembers the
 * line's index, and ends in FinishEditing, which stores under that index, so the two must come in
 * that order. Buying a page runs from AddTap's question through ExtendMacro; the level rises only
 * later, when OnRefreshMacroPopup starts AddBoughtPage.
 */
#include "social/macros/macro_popup.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_ui.h"
#include "core/rules/helper.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/menu/waiting_room_short_cut.h"
#include "social/chat/chat_buttons.h"
#include "social/chat/chatting_manager.h"

REFLECT(MacroPopup, Component, FIELDS(MacroLabelArray, MacroTap, AddMacroButton, m_editor),
        METHODS(FinishEditing, OpenTap, AddTap))
REFLECT(MacroMsgButton, Component, FIELDS(Number), METHODS(OnClick))
REFLECT(MacroEditButton, Component, FIELDS(Number), METHODS(OnClick))
REFLECT(MacroExitButton, Component, METHODS(OnClick))

static constexpr int MACRO_PAGE_ITEM = 111;
static constexpr int LONGEST_MACRO = 20;

// The level counts the pages beyond the first: level 0 is one page, level 2 is three. The clamp
// keeps the result from 1 to 3, even for a level of -1 or 5, so that ShowPage can use it as an
// index into the tabs.
static int OwnedMacroPages() {
    return std::clamp(PlayerInfo::Inst()->m_macroLevel, 0, MacroPopup::MOST_PAGES - 1) + 1;
}

// ---- Opening and closing

Ref<MacroPopup> MacroPopup::Loaded() {
    Ref<SceneObject> window = UIManager::Inst()->UIObj(UITYPE::MACRO_WINDOW);
    return window ? window->Get<MacroPopup>() : nullptr;
}

// Whether the window is loaded decides here, not m_isOpen. onOpened runs after OpenMacroPopup, and
// not at all when the call closes the window.
void MacroPopup::Toggle(Component& host, Busy (*hold)(), Callback<void()> onOpened) {
    if (Ref<MacroPopup> window = Loaded()) return window->CloseMacroPopup();
    auto open = [onOpened](MacroPopup& window) {
        window.OpenMacroPopup();
        onOpened();
    };
    OpenWindow<MacroPopup>(host, {.type = UITYPE::MACRO_WINDOW, .hold = hold, .then = {&host, open}});
}

void MacroPopup::OnCreate() {
    int page = Settings::GetInt(MACROTAP_INDEX, 1);
    // A stored page outside 1 to 3 falls back to 1; page 0 would make IndexOf count from -6.
    m_currentTap = page >= 1 && page <= MOST_PAGES ? page : 1;
    m_editor->SetCharacterLimit(LONGEST_MACRO);
    ShowPage();
    EventHub::OnRefreshMacroPopup.Add(this, &MacroPopup::RefreshMacroTap);
}

static void ToggleGamesMacroButton() {
    if (!SceneManager::IsIngame()) return;
    if (auto button = Scene::FindFirst<MacroWindowButton_InGame>()) button->ToggleButtonImage();
}

void MacroPopup::OpenMacroPopup() {
    if (std::exchange(m_isOpen, true)) return;  // a second tap while it was on its way
    ToggleGamesMacroButton();
    // Looked up once for each opening. AddTap does nothing while this is null.
    m_macroExtendItem = ItemManager::Item()->GetGeneralItem(MACRO_PAGE_ITEM);
    // The rest is needed only while the room's interface is hidden. Otherwise m_shortCut stays
    // null, and CloseMacroPopup then has no short cut to tell.
    if (!MenuBar_Waitingroom::IsUIHidden()) return;
    m_shortCut = Scene::FindFirst<WaitingRoomShortCut>();
    if (m_shortCut) m_shortCut->m_isWindowOpened = true;
    CustomFunction::MoveUpperUIRoot(Object(), true);
}

void MacroPopup::CloseMacroPopup() {
    // The game's button is toggled back only if opening had toggled it, so its image stays in step
    // with the window.
    if (std::exchange(m_isOpen, false)) ToggleGamesMacroButton();
    if (m_shortCut) {
        m_shortCut->CloseMacroWindow();
        m_shortCut->WindowClosed();
    }
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::MACRO_WINDOW);
}

bool BackKey::CloseMacros() {
    return DoInWindow(UITYPE::MACRO_WINDOW, &MacroPopup::CloseMacroPopup);
}

// ---- Lines

static std::string MacroKey(int index) {
    return fmt::format("Macro{}", index);
}

std::string MacroPopup::LoadMacro(int index) {
    std::string key = MacroKey(index);
    std::optional<std::string> text = Settings::Has(key) ? Text::FromBase64(Settings::GetString(key)) : std::nullopt;
    if (!text) {  // never stored, or damaged
        bool hasDefault = index >= 0 && index < MOST_PAGES * MAXSIZE;
        text = hasDefault ? TextManager::GetText(int(TextEnum::Macro_Default1) + index % MAXSIZE) : "";
        Settings::SetString(key, Helper::EncodingBase64(*text));
    }
    return TextManager::CheckSpecialCharacter(*text);
}

// A refused line changes neither the settings nor the label, so the old one stays in use.
void MacroPopup::SaveMacro(int index, const std::string& msg) {
    if (Text::Trim(msg).empty()) return UIManager::Inst()->Popup_Message(TextEnum::Shout_Error_NoneMsg);
    if (TextManager::CheckFiltering(msg)) return UIManager::Inst()->Popup_Message(TextEnum::Filtering_Error1);
    std::string text = TextManager::CheckSpecialCharacter(msg);
    Settings::SetString(MacroKey(index), Helper::EncodingBase64(text));
    MacroLabelArray[index % MAXSIZE]->SetText(text);
}

// Sends what the label shows, without reading the settings again.
void MacroPopup::ChatMacro(int line) {
    ChattingManager::Inst()->InputChatting(Helper::GetLimitedChatMessage(MacroLabelArray[line]->Text()));
}

void MacroPopup::EditMacro(int line) {
    m_currentMacroIndex = IndexOf(line);
    SceneObject& editor = m_editor->Object();
    editor.SetActive(false);  // lets go of the line before
    editor.SetActive(true);
    // One input field serves all six lines: it moves to the height of the row that holds the
    // label.
    editor.SetLocalPosition({0, MacroLabelArray[line]->Object().Parent()->LocalPosition().y, 0});
    // Cut to the limit that OnCreate gave the field, as a default or stored line may be longer.
    m_editor->SetValue(Text::Part(LoadMacro(m_currentMacroIndex), 0, LONGEST_MACRO));
    m_editor->SetSelected(true);
}

// The field closes even if SaveMacro refuses the text; what was typed is then dropped.
void MacroPopup::FinishEditing() {
    SaveMacro(m_currentMacroIndex, m_editor->Value());
    m_editor->Object().SetActive(false);
}

// ---- Pages

void MacroPopup::OpenTap(const std::string& buttonName) {
    // The button's name must begin with a number, or std::stoi throws. A tap on the current page
    // does nothing, so an edit there goes on.
    int page = std::stoi(buttonName);
    if (page != m_currentTap) TurnTo(page);
}

void MacroPopup::TurnTo(int page) {
    // Must be set before ShowPage, which counts the lines from it.
    m_currentTap = page;
    Settings::SetInt(MACROTAP_INDEX, page);
    ShowPage();
}

void MacroPopup::ShowPage() {
    // The field lies over a line of the page that is being replaced.
    m_editor->Object().SetActive(false);
    for (int line = 0; line < MAXSIZE; ++line) MacroLabelArray[line]->SetText(LoadMacro(IndexOf(line)));
    int owned = OwnedMacroPages();
    // With two pages owned, tabs 1 and 2 show and the add button takes the place of the third.
    // With all three owned there is no free tab to take a position from, hence the second check
    // below.
    for (int tap = 0; tap < MOST_PAGES; ++tap) {
        MacroTap[tap]->Object().SetActive(tap < owned);
        MacroTap[tap]->SetNormalSprite(fmt::format("macro_tab{}{}", tap + 1, tap + 1 == m_currentTap ? "_on" : ""));
    }
    AddMacroButton->SetActive(owned < MOST_PAGES);
    if (owned < MOST_PAGES) AddMacroButton->SetLocalPosition(MacroTap[owned]->Object().LocalPosition());
}

void MacroPopup::AddTap() {
    UIManager& ui = *UIManager::Inst();
    if (SceneManager::IsIngame()) return ui.Popup_Message(TextEnum::MacroExtendCannotUseIngame);
    if (OwnedMacroPages() == MOST_PAGES || !m_macroExtendItem) return;
    ui.Popup_YesOrNo(TextEnum::MacroExtendItemUse, UIManager::Texts{std::to_string(m_macroExtendItem->PriceDay)},
                     {this, &MacroPopup::ExtendMacro});
}

void MacroPopup::ExtendMacro(bool isYes) {
    if (!isYes) return;
    // Without enough money the item is never used. Even after UseItem the level stays as it is
    // until RefreshMacroTap is called.
    if (!CustomFunction::EnoughMoney(*m_macroExtendItem, DAY::NONE))
        return UIManager::Inst()->Popup_Message(TextEnum::Shop_Buy_Error_Money);
    ItemManager::Func()->UseItem(MACRO_PAGE_ITEM, ItemUseType::Macro);
}

void MacroPopup::RefreshMacroTap() {
    AddBoughtPage();
}

Routine MacroPopup::AddBoughtPage() {
    // Lives as long as the routine, so touches stay blocked until the cash has been fetched.
    Busy busy = Busy::SpinnerAndNoTouch();
    ++PlayerInfo::Inst()->m_macroLevel;  // it is paid for, also if the window doesn't outlive the wait
    co_await ItemManager::Fetch(USERINFO_TYPE::CASH_INFO);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    // The newest page is the last one owned: the first purchase leads to page 2.
    TurnTo(OwnedMacroPages());
}

// ---- Buttons

void MacroMsgButton::OnClick() {
    Ref<MacroPopup> window = Object().GetInParents<MacroPopup>();
    // Sent before closing, because the text comes from a label of this window.
    window->ChatMacro(Number);
    window->CloseMacroPopup();
}

void MacroEditButton::OnClick() {
    Object().GetInParents<MacroPopup>()->EditMacro(Number);
}

void MacroExitButton::OnClick() {
    Object().GetInParents<MacroPopup>()->CloseMacroPopup();
}
