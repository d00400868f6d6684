/*
 * Keeps the lists of the full chat window above the soft keyboard. Each frame the placement in use
 * asks for the keyboard's height, stores a new one in the settings and lays everything out again
 * when that height plus the player's correction differs from what was last placed. The base class
 * decides when to place; the sideways and upright classes decide how. The correction buttons
 * change only the correction, and the next frame's comparison moves the layout.
 */
#include "social/chat/chat_keyboard.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/device/soft_keyboard.h"
#include "platform/render/window.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "social/chat/full_chat_window.h"

REFLECT(ChatKeyboardPlacement, Component)
REFLECT(ChatwithKeyboard_Pos, ChatKeyboardPlacement, METHODS(ResetKeyboard))
REFLECT(VerticalChatwithKeyboard_Pos, ChatKeyboardPlacement)
REFLECT(ChatInputBar_Pos, Component, FIELDS(m_Taget, m_Dist))
REFLECT(VerticalChatInputBar_Pos, ChatInputBar_Pos)
REFLECT(ChatKeyboard_Up, Component, METHODS(OnPress, Step))
REFLECT(ChatKeyboard_Down, ChatKeyboard_Up)
REFLECT(KeyboardMoveButton, Component, METHODS(OnPress))

static constexpr const char* CUSTOM_HEIGHT_KEY = "CustomKeyboard_Height";
static constexpr int LOWEST_CUSTOM_HEIGHT = -100;  // the handle can still be reached above the keyboard

// The server says whether heights are kept in pixels or in units.
static bool KeepsKeyboardPixels() {
    return PlayerInfo::Inst()->keyboardLogicType == 1;
}

bool ChatKeyboardPlacement::KeyboardOpen() {
    return Device::Keyboard().IsOpen();
}

float ChatKeyboardPlacement::AsKept(float pixels) const {
    return KeepsKeyboardPixels() ? pixels : InUnits(pixels);
}

void ChatKeyboardPlacement::OnFrame() {
    if (!IsInUse()) return;
    // From here on m_wasOpen holds the present state and wasOpen the one of the last frame, so
    // OnHide runs once, in the frame that finds the keyboard closed.
    bool wasOpen = std::exchange(m_wasOpen, KeyboardOpen());
    if (!m_wasOpen) return wasOpen ? OnHide() : void();
    float measured = AsKept(float(Device::Keyboard().Height()));
    // A height of 0 is no measurement; the last known one stays in force.
    if (measured > 0 && measured != m_InitHeight) {
        m_InitHeight = measured;
        Settings::SetFloat(HeightKey(), measured);
    }
    // This has to be the same sum, cut to whole numbers in the same way, as ChangePos stores with
    // the keyboard open, or the lists would be laid out anew every frame. A measured 480.6 with a
    // correction of 5 gives 485 in both.
    if (float(int(m_InitHeight) + m_CustomHeight) == m_NowHeight) return;
    ShowHandle(true);
    ChangePos(int(m_InitHeight));
}

void ChatKeyboardPlacement::InitKeyboard() {
    if (!IsInUse()) return;
    // The last stored height serves as a guess, so that the window can move before the keyboard
    // has been measured. OnFrame puts it right once the keyboard is open.
    if (m_InitHeight == 0) m_InitHeight = StoredHeight();
    bool comesUp = Device::Keyboard().Exists();
    ShowHandle(comesUp);
    ChangePos(comesUp ? int(m_InitHeight) : 0);
}

void ChatKeyboardPlacement::OnHide() {
    ShowHandle(false);
    if (Ref<FullChatWindow> window = FullChatWindow::Inst()) window->OnHideKeyboard(true);
    ChangePos(0);
}

void ChatKeyboardPlacement::ChangePos(int height) {
    if (!IsInUse()) return;
    // The correction counts only while the keyboard is open; otherwise OnHide's 0 would leave the
    // window raised by it.
    m_NowHeight = float(KeyboardOpen() ? height + m_CustomHeight : height);
    Place(KeepsKeyboardPixels() ? InUnits(m_NowHeight) : m_NowHeight);
}

// ---- Held sideways

void ChatwithKeyboard_Pos::OnCreate() {
    m_DragButton = Object().FindDeep("DragButton");
    ShowHandle(false);
    m_CustomHeight = std::max(Settings::GetInt(CUSTOM_HEIGHT_KEY), LOWEST_CUSTOM_HEIGHT);
    m_InitHeight = StoredHeight();
}

float ChatwithKeyboard_Pos::StoredHeight() const {
    // Until a height has been measured, two thirds of the screen's are assumed: 720 of 1080.
    if (!Settings::Has(HeightKey())) Settings::SetFloat(HeightKey(), float(ScreenSize().y) * 480 / 720);
    return Settings::GetFloat(HeightKey());
}

// On a squarer screen a bar lies below the window.
float ChatwithKeyboard_Pos::InUnits(float pixels) const {
    float height = UiTools::FromScreen({0, pixels}, *Object().Parent()).y + FullChatWindow::HEIGHT / 2;
    // A keyboard that reaches no higher than that bar covers nothing of the window and counts as
    // 0.
    return std::max(std::round(height), 0.f);
}

void ChatwithKeyboard_Pos::ShowHandle(bool isShown) {
    if (m_DragButton) m_DragButton->SetActive(isShown);
}

void ChatwithKeyboard_Pos::Place(float height) {
    constexpr int BARS = 155, LOWEST_LIST = 85;
    constexpr float HIGHEST_PLACE = 120;
    // The higher the keyboard, the shorter the lists, down to 85 units. The window's rise stops at
    // 120 in the same way. Each touch box is centred at half the new height, so it stretches
    // upwards from its list's origin.
    int listHeight = std::max(int(FullChatWindow::HEIGHT - height - BARS), LOWEST_LIST);
    for (const char* name : LIST_NAMES) {
        Ref<SceneObject> list = Object().FindChild(name);
        list->GetInChildren<Label>(true)->SetHeight(listHeight);
        Ref<TouchBox> box = list->Get<TouchBox>();
        box->Set({box->Center().x, listHeight / 2.f, 0}, {box->Size().x, listHeight, 0});
    }
    Object().SetLocalPosition({0, std::min(height - FullChatWindow::HEIGHT / 2, HIGHEST_PLACE), 0});
}

void ChatwithKeyboard_Pos::SetCustomPos(int posY) {
    // The drag button calls this every frame while it is held, so a way of 0 returns before the
    // settings are written. With the window placed at 0 there is nothing to correct.
    if (posY == 0 || m_NowHeight == 0) return;
    m_CustomHeight = std::max(m_CustomHeight + posY, LOWEST_CUSTOM_HEIGHT);
    Settings::SetInt(CUSTOM_HEIGHT_KEY, m_CustomHeight);
}

void ChatwithKeyboard_Pos::ResetKeyboard() {
    m_CustomHeight = 0;
    Settings::SetInt(CUSTOM_HEIGHT_KEY, 0);
}

// ---- Upright

void VerticalChatwithKeyboard_Pos::OnRotateScreen(bool isPortrait) {
    m_isPortrait = isPortrait;
    // The flag has to be set before this, since ChangePos does nothing while the placement isn't
    // in use.
    if (isPortrait) OnHide();
}

float VerticalChatwithKeyboard_Pos::StoredHeight() const {
    return Settings::GetFloat(HeightKey());
}

float VerticalChatwithKeyboard_Pos::InUnits(float pixels) const {
    // Upright, the window's width spans the screen's, so that ratio turns pixels into units for
    // heights too.
    return pixels * FullChatWindow::WIDTH / float(ScreenSize().x);
}

void VerticalChatwithKeyboard_Pos::Place(float height) {
    using Window = FullChatWindow;
    constexpr float LIST_WIDTH = 1250, LIST_TOP = Window::HEIGHT / 2 - Window::BASECOVER;
    float screenHeight = InUnits(float(ScreenSize().y));
    float whole = std::trunc(screenHeight - Window::HEIGHT - Window::BASECOVER - Window::INPUTCOVER);
    // At least 1, so that a keyboard higher than the room for the lists gives no empty or negative
    // size.
    float rest = std::max(whole - height, 1.f);
    for (const char* name : LIST_NAMES) {
        Ref<SceneObject> list = Object().FindChild(name);
        list->SetLocalPosition({0, LIST_TOP - whole / 2, 0});
        // The whole object rises by the keyboard's height, and the box sinks by half of it to keep
        // its top in place. With whole at 1000 and a height of 400, the box is 600 high and its
        // centre lies at LIST_TOP - 500 - 200 + 400, which is LIST_TOP - 300, so its top is still
        // at LIST_TOP.
        list->Get<TouchBox>()->Set({0, -height / 2, 0}, {LIST_WIDTH, rest, 1});
        Ref<Label> label = list->GetInChildren<Label>(true);
        label->SetHeight(int(rest));
        label->Object().SetLocalPosition({-LIST_WIDTH / 2, -whole / 2, 0});
    }
    Object().SetLocalPosition({0, height, 0});
}

// ---- The bars

void ChatInputBar_Pos::OnLateFrame() {
    // Both positions are local ones, so the bar keeps its distance only if it and its target lie
    // in the same space.
    Object().SetLocalPosition(m_Taget->LocalPosition() + m_Dist);
}

void VerticalChatInputBar_Pos::SetPos(float x, float y, float z) {
    m_Dist = {x, y, z};
    Object().SetLocalPosition(m_Dist);
}

// ---- Corrections

static ChatwithKeyboard_Pos& PlacementAbove(Component& button) {
    return *button.Object().GetInParents<ChatwithKeyboard_Pos>(true);
}

void ChatKeyboard_Up::OnPress(bool isPressed) {
    Object().Get<Sprite>()->SetSpriteName(Picture(isPressed));
    // Ends the repetition on release, and keeps a second press from starting another beside it. A
    // held button steps at once, after half a second, and then every quarter. Step is virtual, so
    // the Down button inherits all this.
    CancelCalls();
    if (!isPressed) return;
    Step();
    CallRepeating("Step", 0.5f, 0.25f);
}

void ChatKeyboard_Up::Step() {
    PlacementAbove(*this).Up();
}

const char* ChatKeyboard_Up::Picture(bool isPressed) const {
    using Names = ResourcesFileDefine::Chatting;
    return isPressed ? Names::Keyboard_Up_Press : Names::Keyboard_Up_Normal;
}

void ChatKeyboard_Down::Step() {
    PlacementAbove(*this).Down();
}

const char* ChatKeyboard_Down::Picture(bool isPressed) const {
    using Names = ResourcesFileDefine::Chatting;
    return isPressed ? Names::Keyboard_Down_Press : Names::Keyboard_Down_Normal;
}

void KeyboardMoveButton::OnPress(bool isPressed) {
    using Names = ResourcesFileDefine::Chatting;
    Object().Get<Sprite>()->SetSpriteName(isPressed ? Names::Keyboard_Move_Press : Names::Keyboard_Move_Normal);
    m_Touch = isPressed;
    m_PosY = PlacementAbove(*this).AsKept(UiInput::LastPosition().y);
}

void KeyboardMoveButton::OnFrame() {
    if (!m_Touch) return;
    ChatwithKeyboard_Pos& placement = PlacementAbove(*this);
    // Heights are whole numbers; what is left of the way counts in a later frame.
    int way = int(placement.AsKept(UiInput::LastPosition().y) - m_PosY);
    placement.SetCustomPos(way);
    // Of a way of 3.7, 3 is used up here and 0.7 stays. The start moves on even where SetCustomPos
    // stops at its lowest value, so dragging back up takes effect without first making up the lost
    // way.
    m_PosY += float(way);
}
