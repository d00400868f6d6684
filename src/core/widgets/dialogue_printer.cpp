/*
 * Types a dialogue into a label, one character after another, and moves the label up once MAX_LINE
 * lines are full. OnCreate builds the panel and label if IsDynamic is set, OnStart lays them out,
 * SetDialog stores a text and iPrintDialogue types it. The routine and ClickEvent share
 * m_nowPrinting: a tap clears it, which ends the typing, and a tap after that sets m_IsNext.
 * iPrintDialogue uses MyLabel unchecked, so the label has to exist by then.
 */
#include "core/widgets/dialogue_printer.h"

#include "platform/device/text.h"
#include "platform/render/font.h"
#include "platform/render/named_assets.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"

REFLECT(DialogCustomButton, Component, METHODS(OnClick))
REFLECT(DialoguePrinter, Component,
        FIELDS(SPEED_TYPE, DIALOGUE_SPEED, MAX_CHAR, MAX_LINE, MyPanel, MyLabel, MyBackground, MyCollider, OnClickEvent,
               IsOnce, IsTest, IsDynamic, MyFont, FontType, FONT_SIZE, SPACING_Y, TEXT_COLOR),
        METHODS(ClickEvent, SetMsgSpeed, DiableLabel))

void DialogCustomButton::SetEvent(Callback<void()> call, bool once) {
    m_ed.Set(std::move(call));
    m_isOnce = once;
}

void DialogCustomButton::OnClick() {
    // Runs a copy, so an action may set or delete this button's event without changing the list
    // being run. A one-time list is cleared before the run, not after, so that an event set by the
    // action survives.
    CallbackList run = m_ed;
    if (m_isOnce) m_ed.Clear();
    run.Run();
}

std::string DialoguePrinter::GetPath(FONTTYPE type) {
    if (type == FONTTYPE::NanumGothic) return "Font/Nanum";
    return type == FONTTYPE::NanumGothic_ExtraBold ? "Font/NanumGothicEXTRABOLD" : "Font/ARLRDBD";
}

void DialoguePrinter::OnCreate() {
    if (!IsDynamic) return;
    if (!MyPanel) {
        int depth = -1;
        // The new panel goes one above the highest depth found below the parent. Without a parent
        // or other panels depth stays -1 and the panel gets 0.
        if (Ref<SceneObject> parent = Object().Parent())
            for (Ref<Panel> panel : parent->GetAllInChildren<Panel>()) depth = std::max(depth, panel->Depth());
        MyPanel = Object().Add<Panel>();
        MyPanel->SetDepth(depth + 1);
    }
    if (!MyLabel) MakeLabel();
}

void DialoguePrinter::MakeLabel() {
    SceneObject& object = Scene::Create("DialogueLabel", &Object());
    object.SetLayer(Object().Layer());
    object.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, {1, 1, 1});
    MyLabel = object.Add<Label>();
    // Without a font of that name the label takes the language's own.
    if (!MyFont) MyFont = NamedAssets<Font>::Find(GetPath(FontType));
    MyLabel->SetFont(MyFont);
    MyLabel->SetFontSize(FONT_SIZE);
    MyLabel->SetSpacingY(SPACING_Y);
    MyLabel->SetColor(TEXT_COLOR);
    MyLabel->SetDepth(MyBackground ? MyBackground->Depth() + 1 : 2);
    MyCollider = object.Add<TouchBox>();
}

float DialoguePrinter::LineHeight() const {
    return float(MyLabel->FontSize() + MyLabel->SpacingY());
}

void DialoguePrinter::OnStart() {
    if (!MyPanel || !MyLabel) return;
    // Each character is reckoned as wide as the font size: 30 characters at size 22 make 660
    // units, and the background gets 50 more.
    int width = MAX_CHAR * MyLabel->FontSize();
    MyLabel->SetOverflow(Label::Overflow::ResizeHeight);
    MyLabel->SetAlignment(Label::Alignment::Left);
    MyLabel->SetRawPivot(Pivot::TopLeft);
    MyLabel->SetWidth(width);
    ScrollTo(0);
    if (MyBackground) MyBackground->SetSize(width + 50, int(BoxHeight()) + 50);
    SetMsgSpeed(SPEED_TYPE);
    if (OnClickEvent)
        MyLabel->Object().GetOrAdd<DialogCustomButton>().SetEvent({this, &DialoguePrinter::ClickEvent}, IsOnce);
    if (IsTest) {
        SetDialog("This is test message! If you see this message, it is success.");
        iPrintDialogue();
    }
    MyPanel->SetClipping(Panel::Clipping::None);
}

// Puts the last of so many lines into the box. The whole screen can be tapped wherever the text stands.
void DialoguePrinter::ScrollTo(int lines) {
    // With font size 22 and spacing 5 a line is 27 high. Five lines in a box of three hide two, so
    // the label stands 54 higher than at the start.
    float hidden = float(std::max(lines - MAX_LINE, 0)) * LineHeight();
    glm::vec3 place(-float(MAX_CHAR * MyLabel->FontSize()) / 2, BoxHeight() / 2 + hidden, 0);
    MyLabel->Object().SetLocalPosition(place);
    // The collider hangs on the label, so its centre is moved back by the label's place and this
    // object's own. Otherwise the touch area would travel with the scrolling text.
    glm::vec3 own = Object().LocalPosition();
    SetBoxColliderPos({1280, 720, 0}, {-own.x - place.x, -own.y - place.y, 0});
}

void DialoguePrinter::SetMsgSpeed(DialogueCharSpeed type) {
    constexpr float SECONDS[] = {0.5f, 0.25f, 0.1f, 0.05f, 0.02f};
    SPEED_TYPE = type;
    // VERY_SLOW is 1 and takes entry 0. NONE lies outside the table and leaves DIALOGUE_SPEED at
    // the value it already has.
    if (type >= DialogueCharSpeed::VERY_SLOW && type <= DialogueCharSpeed::VERY_FAST)
        DIALOGUE_SPEED = SECONDS[int(type) - 1];
}

void DialoguePrinter::SetBoxColliderPos(glm::vec3 size, glm::vec3 center) {
    if (MyCollider) MyCollider->Set(center, size);
}

void DialoguePrinter::ShowBox(bool isShown) {
    if (MyLabel) MyLabel->Object().SetActive(isShown);
    if (MyBackground) MyBackground->Object().SetActive(isShown);
}

void DialoguePrinter::SetDialog(const std::string& text) {
    m_dialogue = text;
    if (MyLabel) MyLabel->SetText("");
    ShowBox(true);
}

Routine DialoguePrinter::iPrintDialogue() {
    m_nowPrinting = true;
    // Forgets a tap that belonged to the text before, or the caller would take it for an answer to
    // this one.
    m_IsNext = false;
    ScrollTo(0);
    // A prefix cut from UTF-8 bytes could end inside a character. In UTF-16 only surrogate pairs
    // can be split, and the loop waits for their second half.
    std::u16string text = Text::ToUtf16(m_dialogue);
    for (size_t end = 1; end <= text.size(); ++end) {
        char16_t last = text[end - 1];
        if (last >= 0xD800 && last < 0xDC00) continue;  // half a character
        MyLabel->SetText(Text::FromUtf16(std::u16string_view(text).substr(0, end)));
        ScrollTo(MyLabel->LineCount());
        // Spaces and line breaks appear without a pause of their own.
        if (last == '\n' || last == ' ') continue;
        co_await Seconds(DIALOGUE_SPEED);
        // A tap during the wait has already put up the full text, and going on would replace it
        // with a shorter prefix.
        if (!m_nowPrinting) co_return;
    }
    m_nowPrinting = false;
}

void DialoguePrinter::ClickEvent() {
    if (!m_nowPrinting) {
        m_IsNext = true;
        return;
    }
    m_nowPrinting = false;
    MyLabel->SetText(m_dialogue);
    // Has to follow SetText, as the line count must be that of the full text.
    ScrollTo(MyLabel->LineCount());
}
