/*
 * Lets the player write a shout, choose its headline and text colour, and send it to all servers
 * or to the channel. OnEnable restores the saved choices and the item counts, and the list entries
 * wired in OnCreate change and save the choices. Shout checks the player first, then the item,
 * then the text; success refreshes the inventory and closes the window, while a missing item leads
 * to an offer to buy some.
 */
#include "social/shouts/shout_window.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/template/style_sheet.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"
#include "requests/feedback.h"
#include "requests/social/net_component_chat_channels.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/menu/waiting_room_short_cut.h"
#include "shop/buying/buying_option_common.h"

REFLECT(ShoutWindow, Popup_Base,
        FIELDS(HeadlineLabel, m_previewLabel, m_textColorLabel, PreviewSprite, TextColorSprite, HeadlineList,
               TextColorList, ShoutTextInput, m_buttons, m_counts),
        METHODS(Close, ToggleHeadlines, ToggleTextColors, ShoutToServer, ShoutToChannel))

static constexpr const char *HEADLINE_KEY = "eHeadlineType", *TEXT_COLOR_KEY = "eTextColorType";
// Both counts rest on the last enumerator. The lists in the scene need a child for each number
// below them, since OnCreate fetches the children by number.
static constexpr int HEADLINES = int(eHeadlineType::PROPOSE) + 1, TEXT_COLORS = int(eTextColorType::WHITE) + 1;
// Indexed by Kind: a shout to all servers uses item 20 and offers pack 12, one to the channel uses
// 21 and 13.
static constexpr int SHOUT_ITEMS[] = {20, 21}, SHOUT_PACKS[] = {12, 13};

void ShoutWindow::Open(Component& host) {
    // A window that Close only switched off is switched on again here instead of being opened
    // anew.
    if (Ref<SceneObject> window = UIManager::Inst()->UIObj(UITYPE::SHOUT_WINDOW)) return window->SetActive(true);
    OpenWindow<ShoutWindow>(host, {.type = UITYPE::SHOUT_WINDOW});
}

void ShoutWindow::OnCreate() {
    m_netShout = MakeRequest<NetComponent_Shout>();
    m_textColorLabel->SetText(TextManager::GetText(TextEnum::Shout_TextColor));
    for (int type = 0; type < HEADLINES; ++type) {
        SceneObject& entry = HeadlineList->Child(size_t(type));
        entry.GetInChildren<Label>(true)->SetText(
            ResourcesFileDefine::Chatting::GetHeadlineString(eHeadlineType(type)));
        // The number is captured by value, because the loop counter is gone by the time of a
        // click.
        entry.Get<Button>()->ClickHandlers().Add(this, [this, type] { SetHeadline(type); });
    }
    for (int type = 0; type < TEXT_COLORS; ++type)
        TextColorList->Child(size_t(type)).Get<Button>()->ClickHandlers().Add(this, [this, type] {
            SetTextColor(type);
        });
}

void ShoutWindow::OnEnable() {
    Popup_Base::OnEnable();
    // In a room with its interface visible the reference stays null, as OnDisable clears it each
    // time, and the shortcut isn't told of the window.
    if (MenuBar_Waitingroom::IsUIHidden()) m_shortCut = Scene::FindFirst<WaitingRoomShortCut>();
    if (m_shortCut) m_shortCut->m_isWindowOpened = true;
    CloseLists();
    // A choice that was never saved falls back to the present one. The Show methods are used
    // rather than the Set methods, so that opening the window writes nothing to the settings.
    ShowHeadline(Settings::GetInt(HEADLINE_KEY, int(m_headlineType)));
    ShowTextColor(Settings::GetInt(TEXT_COLOR_KEY, int(m_textColorType)));
    ShoutTextInput->SetValue("");
    UpdateShoutCounts();
}

void ShoutWindow::OnDisable() {
    Popup_Base::OnDisable();
    if (m_shortCut) m_shortCut->WindowClosed();
    // Forgotten so that the next opening doesn't speak to the shortcut of an earlier room.
    m_shortCut = nullptr;
}

// The board game of Yut opens it again and again.
void ShoutWindow::Close() {
    if (SceneManager::NowScene() == SCENE::INGAME_YUT) return Object().SetActive(false);
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::SHOUT_WINDOW);
}

// ---- The choices

void ShoutWindow::CloseLists() {
    HeadlineList->SetActive(false);
    TextColorList->SetActive(false);
}

void ShoutWindow::ToggleHeadlines() {
    // The other list is closed first, so the two aren't open together.
    TextColorList->SetActive(false);
    HeadlineList->SetActive(!HeadlineList->IsSelfActive());
}

void ShoutWindow::ToggleTextColors() {
    HeadlineList->SetActive(false);
    TextColorList->SetActive(!TextColorList->IsSelfActive());
}

static void MarkChoice(SceneObject& list, int chosen) {
    // An entry's position is its number, so the children must stand in the order of the enum.
    // Entries without a mark are skipped.
    for (size_t entry = 0; entry < list.ChildCount(); ++entry)
        if (Ref<SceneObject> mark = list.Child(entry).FindChild("Selected")) mark->SetActive(int(entry) == chosen);
}

void ShoutWindow::SetHeadline(int type) {
    ShowHeadline(type);
    Settings::SetInt(HEADLINE_KEY, type);
    CloseLists();
}

void ShoutWindow::SetTextColor(int type) {
    ShowTextColor(type);
    Settings::SetInt(TEXT_COLOR_KEY, type);
    CloseLists();
}

void ShoutWindow::ShowHeadline(int type) {
    constexpr int HEADLINES_OF_PREVIEW = 2;
    // The settings may hold a number that the enum lacks. The present choice then stays; it is
    // valid from the start, being zero until something else is chosen.
    if (type < 0 || type >= HEADLINES) type = int(m_headlineType);
    m_headlineType = eHeadlineType(type);
    for (const auto& label : {HeadlineLabel, m_previewLabel})
        label->SetText(ResourcesFileDefine::Chatting::GetHeadlineString(m_headlineType));
    // Two neighbouring headlines share a preview: 0 and 1 show 01, 2 and 3 show 02.
    PreviewSprite->SetSpriteName(fmt::format("shout_popup_preview{:02}", type / HEADLINES_OF_PREVIEW + 1));
    MarkChoice(*HeadlineList, type);
}

void ShoutWindow::ShowTextColor(int type) {
    // Indexed directly by the checked type, so a new colour also needs a tag here, in the order of
    // the enum.
    static constexpr const char* TAGS[] = {"01red", "02yellow", "03green", "04blue", "05purple", "06white"};
    if (type < 0 || type >= TEXT_COLORS) type = int(m_textColorType);
    m_textColorType = eTextColorType(type);
    TextColorSprite->SetSpriteName(std::string("shout_filter_textcolor_tag") + TAGS[type]);
    ShoutTextInput->SetActiveTextColor(
        StyleSheet::GetColor("#" + ResourcesFileDefine::Chatting::GetTextColor(m_textColorType)));
    MarkChoice(*TextColorList, type);
}

// ---- Shouting

int ShoutWindow::CountOf(Kind kind) {
    return ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, SHOUT_ITEMS[kind]);
}

void ShoutWindow::UpdateShoutCounts() {
    for (Kind kind : {SERVER, CHANNEL}) {
        // The picture follows the same test as Shout: below one item a press offers the pack
        // instead of shouting.
        std::string sprite = CountOf(kind) < 1 ? "shout_btn_buying" : "shout_btn_shoutout";
        m_buttons[kind]->SetNormalSprite(sprite);
        m_buttons[kind]->SetPressedSprite(sprite + "_click");
        m_counts[kind]->SetText(std::to_string(CountOf(kind)));
    }
}

void ShoutWindow::Shout(Kind kind) {
    CloseLists();
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Each refusal shows its own message and ends the attempt. These checks stand before the one
    // for the item, so that a guest, for example, isn't offered a pack for shouts that would be
    // refused anyway.
    if (player.m_isBlockChatting) return Feedback::Message(TextEnum::BlockChatting);
    if (!player.IsIngameChatting()) return Feedback::Message(TextEnum::BlockIngameChatting);
    if (player.m_LoginType == LOGIN_TYPE::GUEST) return Feedback::Message(TextEnum::Shout_Error_Guest);
    if (!player.m_isOnShout) return Feedback::Message(TextEnum::Shout_Error_OptionOff);
    // Comes before the text is looked at, so the button sells even while the input is empty.
    if (CountOf(kind) < 1) return void(OfferItem(kind));
    std::string text = ShoutTextInput->Value();
    if (Text::Trim(text).empty()) return Feedback::Message(TextEnum::Shout_Error_NoneMsg);
    if (TextManager::CheckFiltering(text)) return Feedback::Message(TextEnum::Filtering_Error1);
    // The filter has already read the text as it was typed. The limit is applied last, so it holds
    // for the converted text that is sent.
    text = Helper::GetLimitedChatMessage(TextManager::CheckSpecialCharacter(text));
    m_netShout
        ->Shout(kind == SERVER ? NetComponent_Shout::SERVER : NetComponent_Shout::CHANNEL, m_headlineType,
                m_textColorType, text)
        .OnSuccess(this, [this] {
            // The shout has used up an item, so the inventory is out of date. This runs on success
            // only; after a failure the window stays open with its text.
            ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, true);
            Close();
        });
}

Routine ShoutWindow::OfferItem(Kind kind) {
    // A purchase doesn't send the shout by itself. The new count turns the button back to
    // shouting, and the player presses it again.
    if (co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, SHOUT_PACKS[kind])) UpdateShoutCounts();
}
