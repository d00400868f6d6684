/*
 * Edits a text held as UTF-16 units, with an anchor and a caret as places in it, and shows it
 * through a label whose text is UTF-8. Input comes from the window's typed characters or from an
 * on-screen keyboard session; either way it passes Validate on its way into m_value. A change then
 * goes through UpdateLabel, which rebuilds the shown text, its scroll and its marks, and through
 * RunChangeHandlers. The selected field, the session and the last composition are shared by all
 * fields, so one field works at a time. Init has to read the label's default text before anything
 * typed is written over it.
 */
#include "platform/ui/input_field.h"

#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"
#include "platform/scene/time.h"
#include "platform/ui/ui_input.h"

// Quads over the field's label: its caret or its selection.
class InputMark : public Widget {
    COMPONENT(InputMark)
public:
    // The label writes the corners here in ShowMarks; OnFill copies them, so they stay for a later
    // fill.
    QuadList quads;
    std::shared_ptr<Texture> MainTexture() const override { return Texture::White(); }
    void OnFill(QuadList& to) override { to.corners = quads.corners; }
};

REFLECT(InputMark, Widget)
REFLECT(InputField, Component,
        FIELDS(m_label, m_initialValue, m_inputType, m_onReturnKey, m_keyboardType, m_hidesInput, m_keepsKeyboardOn,
               m_selectsAllOnFocus, m_validation, m_characterLimit, m_savedAs, m_selectOnTab, m_activeTextColor,
               m_caretColor, m_selectionColor, m_onSubmit, m_onChange),
        METHODS(Submit, Send, ClearText, SaveValue, CloseKeyboard, CloseCode, OnPopKeyboard, RemoveFocus, Cleanup,
                OnSelect, OnPress, OnDrag, OnKey))
REFLECT(KeyNavigation, Component, FIELDS(m_onUp, m_onDown, m_onLeft, m_onRight, m_onClick, m_onTab), METHODS(OnKey))

constexpr double BLINK_SECONDS = 0.5;

// The field that takes input, and the field whose handlers are running. The second one also keeps
// handlers from being entered again.
static Ref<InputField> s_selectedField, s_currentField;
static Ref<InputField> s_lastField;  // the one selected last: only it works each frame
// Empty when no on-screen keyboard serves the field, as on a computer, where Open returns nothing.
// Much of the code below chooses its branch by this.
static std::shared_ptr<KeyboardSession> s_keyboardSession;
// What FollowKeyboard or ReadTyped saw last, so that an unchanged composition isn't drawn and told
// again each frame.
static std::u16string s_lastComposition;

// A character above U+FFFF takes two units, a high one and then a low one: U+1F600 is D83D DE00.
// The caret must not stop between them.
static bool IsHighSurrogate(char16_t unit) {
    return unit >= 0xD800 && unit < 0xDC00;
}
static bool IsLowSurrogate(char16_t unit) {
    return unit >= 0xDC00 && unit < 0xE000;
}

// The next place in the text where a character begins.
static size_t NextCharacter(std::u16string_view text, size_t place) {
    // A high surrogate that ends the text counts as one unit, so the result never goes beyond the
    // size.
    if (place >= text.size()) return text.size();
    return place + (IsHighSurrogate(text[place]) && place + 1 < text.size() ? 2 : 1);
}
// The place must not be greater than the text's size, as the unit before it is read. Behind
// U+1F600 it steps back by two.
static size_t PreviousCharacter(std::u16string_view text, size_t place) {
    if (place == 0) return 0;
    return place - (IsLowSurrogate(text[place - 1]) && place > 1 ? 2 : 1);
}

Ref<InputField> InputField::Selection() {
    return s_selectedField;
}

Ref<InputField> InputField::Current() {
    return s_currentField;
}

void InputField::Init() {
    // Without a label nothing is marked as done, so a later call can still do it. The flag is set
    // first because UpdateLabel calls Init again.
    if (m_isInited || !m_label) return;
    m_isInited = true;
    m_defaultText = m_label->Text();
    m_defaultColor = m_label->GetColor();
    m_pivot = m_label->GetPivot();
    m_label->SetMarkup(false);
    if (m_label->GetAlignment() == Label::Alignment::Justified) m_label->SetAlignment(Label::Alignment::Left);
    UpdateLabel();
}

void InputField::OnStart() {
    // An object that already has a KeyNavigation keeps its own Tab target; m_selectOnTab is
    // dropped either way.
    if (m_selectOnTab && !Object().Get<KeyNavigation>()) Object().Add<KeyNavigation>().SetOnTab(m_selectOnTab.Get());
    m_selectOnTab = nullptr;
    Init();
    // Once the text has been changed, by code or by typing, the flag is off and a late start
    // doesn't overwrite it.
    if (!m_loadsSavedValue) return;
    // The initial value may spell a line end as a backslash and an n. It is also what is used when
    // nothing was saved; a password isn't looked up at all.
    std::string value = Text::Replace(m_initialValue, "\\n", "\n");
    if (!m_savedAs.empty() && m_inputType != InputType::Password) value = Settings::GetString(m_savedAs, value);
    if (!value.empty()) SetValue(value);
}

std::string InputField::Value() {
    Init();
    return Text::FromUtf16(m_value);
}

std::string InputField::DefaultText() {
    Init();
    return m_defaultText;
}

void InputField::SetDefaultText(const std::string& text) {
    Init();
    m_defaultText = text;
    UpdateLabel();
}

// ---- What may be typed ----

static char16_t CheckTypedNumber(std::u16string_view text, size_t place, char16_t character, bool hasFraction) {
    // The minus passes only in first place and the point only once. "1.5.2" comes out as "1.52",
    // since 0 leaves a character out.
    if (character >= '0' && character <= '9') return character;
    if (character == '-' && place == 0 && text.find(u'-') == text.npos) return character;
    return hasFraction && character == '.' && text.find(u'.') == text.npos ? character : 0;
}

// Each word begins with a capital, and there is room for one O'Neil.
static char16_t CheckTypedName(std::u16string_view text, size_t place, char16_t character) {
    // Insert and Checked pass the text's length as the place, so both lookups are clamped to its
    // last character.
    auto at = [&](size_t index) { return text[std::min(index, text.size() - 1)]; };
    // An empty text counts as standing after a space, which makes the first letter a capital: "ann
    // o'Neil" becomes "Ann O'Neil". A small letter after the apostrophe stays small.
    char16_t previous = text.empty() ? u' ' : at(place), next = text.empty() ? u'\n' : at(place + 1);
    auto separates = [](char16_t c) { return c == ' ' || c == '\''; };
    if (character >= 'a' && character <= 'z') return previous == ' ' ? char16_t(character - 32) : character;
    if (character >= 'A' && character <= 'Z') return separates(previous) ? character : char16_t(character + 32);
    if (character == '\'')
        return !separates(previous) && next != '\'' && text.find(u'\'') == text.npos ? character : char16_t(0);
    if (character == ' ') return !separates(previous) && !separates(next) ? character : char16_t(0);
    return 0;
}

// Returns the character to take, possibly a different one, or 0 to leave it out. A validator set
// by code replaces m_validation altogether, and a disabled component takes everything.
char16_t InputField::Validate(std::u16string_view text, size_t place, char16_t character) const {
    if (m_validator) return m_validator(text, place, character);
    if (!IsEnabled()) return character;
    bool isDigit = character >= '0' && character <= '9', isLower = character >= 'a' && character <= 'z',
         isUpper = character >= 'A' && character <= 'Z';
    switch (m_validation) {
        case Validation::None:
            return character;
        case Validation::Integer:
        case Validation::Float:
            return CheckTypedNumber(text, place, character, m_validation == Validation::Float);
        case Validation::Alphanumeric:
            return isDigit || isLower || isUpper ? character : 0;
        case Validation::Username:
            // Capitals are made small and the rest is left out: "Bob_1" becomes "bob1".
            return isDigit || isLower ? character : isUpper ? char16_t(character + 32) : 0;
        case Validation::Name:
            return CheckTypedName(text, place, character);
    }
    return character;
}

// A field of one line drops the line ends of what is pasted into it: nobody would see them.
static std::u16string InItsLines(std::u16string_view text, const Label* label) {
    constexpr std::u16string_view LINE_ENDS = u"\n\v\f\r\u0085\u2028\u2029";
    std::u16string result(text);
    if (label && !label->IsMultiLine())
        std::erase_if(result, [&](char16_t character) { return LINE_ENDS.find(character) != LINE_ENDS.npos; });
    return result;
}

std::u16string InputField::Checked(std::u16string_view text) const {
    std::u16string result;
    // Each unit is checked against what has been accepted so far, so that rules such as a single
    // point hold for the whole text.
    for (char16_t character : InItsLines(text, m_label.Get()))
        if (char16_t taken = Validate(result, result.size(), character)) result += taken;
    // The limit counts UTF-16 units and is applied after validation, so characters left out use up
    // no room. With a limit of 3, "ab" and a character of two units give 4, are cut to 3, and end
    // as "ab".
    if (m_characterLimit > 0 && result.size() > size_t(m_characterLimit)) {
        result.resize(size_t(m_characterLimit));
        if (IsHighSurrogate(result.back())) result.pop_back();  // half a character
    }
    return result;
}

// ---- The text ----

void InputField::SetValue(const std::string& text) {
    Init();
    m_drawStart = 0;
    SetText(Checked(Text::ToUtf16(text)));
}

void InputField::SetText(std::u16string text) {
    std::string plain = Text::FromUtf16(text);
    // m_cached is what the keyboard is known to hold. FollowKeyboard sets it before calling
    // SetValue, so an accepted text isn't echoed, while one that Checked has altered differs and
    // is sent back.
    if (IsSelected() && s_keyboardSession && plain != m_cached) {
        s_keyboardSession->text = plain;
        Device::Keyboard().SetText(plain);
        m_cached = plain;
    }
    // This return comes after the keyboard was brought in line: a rejected character leaves
    // m_value as it was but still stands in the keyboard.
    if (text == m_value) return;
    m_value = std::move(text);
    m_loadsSavedValue = false;
    // While the field is selected, saving waits for Submit or for deselection. An unselected field
    // has no such moment and saves at once.
    if (IsSelected())
        m_anchor = m_caret = m_value.size();
    else
        SaveValue();
    m_anchor = std::min(m_anchor, m_value.size());
    m_caret = std::min(m_caret, m_value.size());
    UpdateLabel();
    RunChangeHandlers();
}

std::u16string InputField::SelectedText() const {
    // The anchor may lie on either side of the caret, depending on which way the selection was
    // made.
    size_t low = std::min(m_anchor, m_caret), high = std::max(m_anchor, m_caret);
    return m_value.substr(std::min(low, m_value.size()), high - low);
}

// Puts the text in place of the selection and leaves the caret behind it. An empty text just
// removes the selection, which is how Backspace, Delete and cutting work.
void InputField::Insert(std::u16string_view inserted) {
    const std::u16string text = InItsLines(inserted, m_label.Get());
    size_t low = std::min({m_anchor, m_caret, m_value.size()}),
           high = std::min(std::max(m_anchor, m_caret), m_value.size());
    std::u16string result = m_value.substr(0, low), right = m_value.substr(high);
    size_t room = m_characterLimit > 0 ? size_t(m_characterLimit) : std::numeric_limits<size_t>::max();
    for (size_t i = 0; i < text.size();) {
        size_t next = NextCharacter(text, i);
        // Room is measured for whole characters and with the right part included. With a limit of
        // 5 and 4 units kept, a character of two units doesn't fit, and what follows it is dropped
        // as well.
        if (result.size() + right.size() + (next - i) > room) break;
        for (; i < next; ++i)
            if (char16_t taken = Validate(result, result.size(), text[i])) result += taken;
    }
    // Set before the right part is added, so the caret stands right behind what was taken.
    m_anchor = m_caret = result.size();
    // The right part is checked again because the text before it has changed. In a number, a minus
    // typed before "-5" is taken at place 0, the old one is refused at place 1, and "-5" remains.
    for (char16_t character : right)
        if (char16_t taken = Validate(result, result.size(), character)) result += taken;
    m_value = std::move(result);
    m_loadsSavedValue = false;
    UpdateLabel();
    RunChangeHandlers();
}

void InputField::Backspace() {
    if (m_value.empty()) return;
    // Without a selection the character before the caret is selected first, so that Insert removes
    // it like any other selection.
    if (m_anchor == m_caret) {
        if (m_caret == 0) return;
        m_caret = PreviousCharacter(m_value, m_caret);
    }
    Insert({});
}

void InputField::Delete() {
    if (m_value.empty()) return;
    if (m_anchor == m_caret) {
        if (m_caret >= m_value.size()) return;
        m_caret = NextCharacter(m_value, m_caret);
    }
    Insert({});
}

void InputField::RunChangeHandlers() {
    // A change made by a handler isn't told again.
    if (s_currentField || m_onChange.IsEmpty()) return;
    // The scope is shared by all fields: while one runs its change or submit handlers, changes
    // that these make to other fields aren't told either.
    CurrentScope scope(s_currentField, this);
    m_onChange.Run();
}

void InputField::Submit() {
    if (!Object().IsActive()) return;
    Init();
    // A Submit from within a handler runs no handlers again, but it still saves.
    if (!s_currentField) {
        CurrentScope scope(s_currentField, this);
        m_onSubmit.Run();
    }
    SaveValue();
}

void InputField::Send() {
    Submit();
    ClearText();
}

void InputField::ClearText() {
    SoftKeyboard& keyboard = Device::Keyboard();
    SetValue({});
    m_anchor = m_caret = 0;
    // What the device still holds would otherwise come back with the next ReadTyped or label
    // update.
    keyboard.Typed.clear();
    keyboard.ClearComposition();
    keyboard.ClearText();
    UpdateLabel();
}

void InputField::SaveValue() {
    if (m_savedAs.empty() || m_inputType == InputType::Password) return;
    // With the entry deleted, the next OnStart falls back to the initial value.
    if (m_value.empty())
        Settings::Delete(m_savedAs);
    else
        Settings::SetString(m_savedAs, Text::FromUtf16(m_value));
}

// ---- Caret and selection ----

bool InputField::HasCaret() const {
    // In a session without HidesInput the field draws no caret of its own, and SelectionEnd gives
    // the end of the text.
    return IsSelected() && (!s_keyboardSession || HidesInput());
}

size_t InputField::SelectionStart() const {
    // In such a session the whole text counts as selected, from 0 to its length. Otherwise an
    // unselected field gives an empty range at its end.
    if (s_keyboardSession && !HidesInput()) return 0;
    return IsSelected() ? m_anchor : m_value.size();
}

size_t InputField::SelectionEnd() const {
    return HasCaret() ? m_caret : m_value.size();
}

void InputField::SetSelection(size_t start, size_t end) {
    if (!HasCaret()) return;
    m_anchor = std::min(start, m_value.size());
    m_caret = std::min(end, m_value.size());
    Device::Keyboard().SetCursor(int(m_anchor), int(m_caret));
    UpdateLabel();
}

size_t InputField::PositionUnderTouch() const {
    const Camera* camera = UiInput::CurrentCamera();
    if (!m_label || !camera || m_value.empty()) return 0;
    // The touch becomes a ray in the label's own space, where the label lies in the plane z = 0.
    Ray ray = camera->ScreenRay(UiInput::LastPosition());
    const SceneObject& object = m_label->Object();
    glm::vec3 from = object.ToLocal(ray.origin), along = object.ToLocal(ray.origin + ray.direction) - from;
    // A ray that runs along the plane doesn't meet it, and the division below would have no usable
    // result.
    if (std::abs(along.z) < 1e-9f) return 0;
    // With from.z at 10 and along.z at -2 the factor is -5, so the point lies five steps along the
    // ray, where z is 0.
    size_t offset = m_label->OffsetAt(object.ToWorld(from - along * (from.z / along.z)));
    // The offset counts bytes of the shown text. The length of that piece plus m_drawStart, the
    // units scrolled out at the beginning, gives the place in m_value.
    return std::min(m_drawStart + Text::Length(m_label->Text().substr(0, offset)), m_value.size());
}

void InputField::MoveCaret(size_t to) {
    m_caret = std::min(to, m_value.size());
    // With Shift held the anchor stays behind, and the selection spans from it to the caret.
    if (!Device::Keyboard().IsShiftHeld) m_anchor = m_caret;
    UpdateLabel();
}

void InputField::MoveCaretByKey(Key key) {
    if (m_value.empty()) return;
    if (key == Key::Left) return MoveCaret(PreviousCharacter(m_value, m_caret));
    if (key == Key::Right) return MoveCaret(NextCharacter(m_value, m_caret));
    if (key == Key::PageUp) return MoveCaret(0);
    if (key == Key::PageDown) return MoveCaret(m_value.size());
    bool isForward = key == Key::Down || key == Key::End;
    // In a single line Up and Home lead to the beginning, Down and End to the end.
    if (!m_label || !m_label->IsMultiLine()) return MoveCaret(isForward ? m_value.size() : 0);
    // The label knows where its lines begin.
    if (key == Key::Home || key == Key::End) {
        // Goes by the line ends in the value, so a long line that the label wraps still counts as
        // one.
        size_t from = m_caret;
        if (key == Key::Home)
            while (from > 0 && m_value[from - 1] != '\n') --from;
        else
            while (from < m_value.size() && m_value[from] != '\n') ++from;
        return MoveCaret(from);
    }
    // The label counts in bytes of what it shows, so the place is turned into such an offset and
    // the answer turned back.
    size_t offset = Text::FromUtf16(std::u16string_view(m_value).substr(m_drawStart, m_caret - m_drawStart)).size();
    size_t beside = m_label->OffsetBeside(offset, key == Key::Down);
    MoveCaret(m_drawStart + Text::Length(m_label->Text().substr(0, beside)));
}

void InputField::OnKey(Key key) {
    if (!IsSelected() || !IsEnabled()) return;
    if (!s_keyboardSession) ReadTyped();  // what was typed before this key, in the same frame
    // Control together with Alt isn't taken as a shortcut: Windows reports AltGr that way, and
    // AltGr types characters.
    bool isControl = (UiInput::IsDown(Key::LeftControl) || UiInput::IsDown(Key::RightControl)) &&
                     !UiInput::IsDown(Key::LeftAlt) && !UiInput::IsDown(Key::RightAlt);
    Window* window = Window::Current();
    switch (key) {
        case Key::Backspace:
            return Backspace();
        case Key::Delete:
            return Delete();
        case Key::Return:
        case Key::KeypadEnter: {
            // By default Return breaks the line only in an unvalidated label of several lines that
            // doesn't clamp, and Control+Return submits even there. With NewLine set, Control
            // makes no difference.
            bool isNewLine =
                m_onReturnKey == OnReturnKey::NewLine ||
                (m_onReturnKey == OnReturnKey::Default && m_label && m_label->IsMultiLine() && !isControl &&
                 m_label->GetOverflow() != Label::Overflow::Clamp && m_validation == Validation::None);
            if (isNewLine) return Insert(u"\n");
            UiInput::SetScheme(UiInput::Scheme::Keys);
            return Submit();
        }
        case Key::Left:
        case Key::Right:
        case Key::Up:
        case Key::Down:
        case Key::Home:
        case Key::End:
        case Key::PageUp:
        case Key::PageDown:
            return MoveCaretByKey(key);
        default:
            break;
    }
    if (!isControl || !window) return;
    if (key == Key::A) {
        m_anchor = 0;
        m_caret = m_value.size();
        UpdateLabel();
    } else if (key == Key::V) {
        Insert(Text::ToUtf16(window->Clipboard()));
    } else if ((key == Key::C || key == Key::X) && m_anchor != m_caret) {
        // A password isn't put on the clipboard, and Control+X leaves it in the field.
        if (m_inputType == InputType::Password) return;
        window->SetClipboard(Text::FromUtf16(SelectedText()));
        if (key == Key::X) Insert({});
    }
}

// ---- What is shown ----

// A syllable that begins while text is selected takes its place.
void InputField::TakeComposition() {
    std::u16string composition = Text::ToUtf16(Device::Keyboard().Composition);
    // An unchanged composition returns here, so the selection is erased as the composition changes
    // and not at each label update.
    if (!IsSelected() || composition == m_composition) return;
    m_composition = std::move(composition);
    if (m_anchor == m_caret) return;
    size_t low = std::min(m_anchor, m_caret), high = std::max(m_anchor, m_caret);
    // Edits m_value directly, because Insert would call UpdateLabel, which is what called this.
    m_value.erase(std::min(low, m_value.size()), high - low);
    m_anchor = m_caret = low;
}

// How many units at the beginning a clamping label leaves out, so that the caret stays in sight.
size_t InputField::ScrollTo(const std::u16string& shown, size_t caret) {
    auto unitsToDrop = [this](std::u16string_view text) {
        std::string plain = Text::FromUtf16(text);
        return Text::Length(plain.substr(0, m_label->OffsetToFit(plain)));
    };
    // Pivots are numbered in rows of three; the row is kept and the side replaced, so 4 becomes 3
    // with side 0 and 5 with side 2.
    auto align = [this](int side) { m_label->SetPivot(Pivot(int(m_pivot) / 3 * 3 + side)); };
    // The start that just lets the end of the text fit. At 0 the whole text fits and nothing is
    // scrolled.
    size_t least = unitsToDrop(shown);
    if (least == 0) {
        m_label->SetPivot(m_pivot);
        return 0;
    }
    if (caret < m_drawStart) {
        align(0);
        return caret;
    }
    // The text has become shorter, and the old start would leave space unused behind its end.
    if (least < m_drawStart) {
        align(0);
        return least;
    }
    // The start that puts the caret at the far edge. Say 10 equal letters fit, 25 are there and
    // the start is 5: a caret at 12 needs only 2, so the start stays at 5; a caret at 20 needs 10,
    // so it moves to 10.
    size_t forCaret = unitsToDrop(std::u16string_view(shown).substr(0, caret));
    if (forCaret <= m_drawStart) return m_drawStart;
    align(2);
    return forCaret;
}

void InputField::SetActiveTextColor(const Color& color) {
    m_activeTextColor = color;
    UpdateLabel();
}

void InputField::UpdateLabel() {
    if (!m_label) return;
    // Has to come before the label is written to below, or the typed text would be taken for the
    // default one.
    Init();
    TakeComposition();
    bool isSelected = IsShownSelected(), isEmpty = m_value.empty() && m_composition.empty();
    m_label->SetColor(isEmpty && !isSelected ? m_defaultColor : m_activeTextColor);
    std::u16string shown;
    if (isEmpty) {
        m_drawStart = 0;
        m_label->SetPivot(m_pivot);
        m_label->SetText(isSelected ? "" : m_defaultText);
    } else {
        shown = m_value;
        size_t caret = std::min(SelectionEnd(), shown.size());
        if (isSelected) shown.insert(caret, m_composition);
        // One star for each unit, not for each character, so that places in the value and in the
        // label still agree.
        if (m_inputType == InputType::Password) shown.assign(shown.size(), u'*');
        if (isSelected && m_label->GetOverflow() == Label::Overflow::Clamp) {
            // The composition stands before the caret, so its length is added to keep its end in
            // sight too.
            m_drawStart = ScrollTo(shown, caret + m_composition.size());
        } else {
            m_drawStart = 0;
            m_label->SetPivot(m_pivot);
        }
        m_label->SetText(Text::FromUtf16(std::u16string_view(shown).substr(m_drawStart)));
    }
    if (!isSelected || (s_keyboardSession && !HidesInput()))
        Cleanup();
    else
        ShowMarks();
}

// A mark is created under the label when first needed; afterwards it is only switched on and off.
// It comes back with no corners, for the caller to fill.
InputMark& InputField::ShowMark(Ref<InputMark>& mark, const char* name, int depth) {
    if (!mark) {
        SceneObject& object = Scene::Create(name, &m_label->Object());
        object.SetLayer(m_label->Object().Layer());
        object.SetLocalPlace({0, 0, 0}, {1, 0, 0, 0}, {1, 1, 1});
        mark = object.Add<InputMark>();
        mark->SetSize(0, 0);
        mark->SetDepth(m_label->Depth() + depth);
    }
    mark->SetEnabled(true);
    mark->quads.corners.clear();
    mark->MarkChanged();
    return *mark;
}

void InputField::ShowMarks() {
    // In the label's own text, which counts bytes.
    const std::string& text = m_label->Text();
    std::u16string units = Text::ToUtf16(text);
    // Turns a place in m_value into a byte offset in the label. With no composition and
    // m_drawStart at 5, place 7 is 2 units into the shown text; if these are "éa", the offset is
    // 3.
    auto offset = [&](size_t place) {
        place += m_composition.size();
        place = place > m_drawStart ? std::min(place - m_drawStart, units.size()) : 0;
        return Text::FromUtf16(std::u16string_view(units).substr(0, place)).size();
    };
    size_t from = offset(std::min(m_anchor, m_caret)), to = offset(std::max(m_anchor, m_caret));
    // The caret's depth is above the selection's, so it isn't covered by it.
    m_label->FillCaret(offset(m_caret), m_caretColor, ShowMark(m_caretMark, "Input Caret", 2).quads);
    if (from != to)
        m_label->FillSelection(from, to, m_selectionColor, ShowMark(m_selectionMark, "Input Highlight", 1).quads);
    else if (m_selectionMark)
        m_selectionMark->SetEnabled(false);
    // ShowMark has just switched the caret on, so after each change it stays visible for a full
    // interval.
    m_nextBlink = Time::RealSinceStart() + BLINK_SECONDS;
}

void InputField::Cleanup() {
    if (m_caretMark) m_caretMark->SetEnabled(false);
    if (m_selectionMark) m_selectionMark->SetEnabled(false);
}

// ---- Selecting ----

void InputField::SetSelected(bool isSelected) {
    if (isSelected)
        UiInput::Select(&Object());
    else if (IsSelected() && !Device::Keyboard().IsReturnPressed)
        UiInput::Select(nullptr);
}

void InputField::OnSelect(bool isSelected) {
    if (isSelected) {
        if (!IsEnabled()) return;
        s_selectedField = s_lastField = this;
        if (!m_keepsKeyboardOn || !Device::Keyboard().IsOpen()) PrepareKeyboard();
        Init();
        UpdateLabel();
        return;
    }
    // If another field has already taken over, its session and selection must not be ended from
    // here.
    if (!IsSelected()) return;
    Init();
    if (m_label) {
        if (!s_keyboardSession) ReadTyped();  // what was typed before the touch elsewhere, in the same frame
        CommitComposition();
        if (s_keyboardSession && !Device::Keyboard().StaysOn) {
            s_keyboardSession->isActive = false;
            s_keyboardSession = nullptr;
            Device::Keyboard().Close();
        }
        m_label->SetPivot(m_pivot);
    }
    if (Window* window = Window::Current()) window->StopTextInput();
    // The field counts as selected until typed text and composition are in. Only then can
    // UpdateLabel show the default text again, and SaveValue, coming last, stores the final value.
    s_selectedField = nullptr;
    m_composition.clear();
    UpdateLabel();
    SaveValue();
}

// The system composes syllables beside the field.
void InputField::StartTyping() {
    Window* window = Window::Current();
    const Camera* camera = m_label ? Camera::ForLayer(m_label->Object().Layer()) : nullptr;
    if (!window || !camera) return;
    // Two opposite corners give the field's rectangle on the screen.
    auto corners = m_label->WorldCorners();
    glm::vec2 low(camera->WorldToScreen(corners[0])), high(camera->WorldToScreen(corners[2]));
    window->StartTextInput({low.x, low.y, high.x - low.x, high.y - low.y});
}

void InputField::CommitComposition() {
    SoftKeyboard& keyboard = Device::Keyboard();
    std::u16string composition = Text::ToUtf16(keyboard.Composition);
    // Both copies are cleared before Insert, whose label update would otherwise show the syllable
    // a second time beside the inserted one.
    keyboard.ClearComposition();
    m_composition.clear();
    if (!composition.empty()) Insert(composition);
}

void InputField::OnPress(bool isPressed) {
    if (!isPressed || !IsSelected() || !m_label || UiInput::CurrentScheme() == UiInput::Scheme::Keys) return;
    OnPopKeyboard();
}

void InputField::OnPopKeyboard() {
    SoftKeyboard& keyboard = Device::Keyboard();
    // Comes first because it changes the text in which the touch is then located.
    CommitComposition();
    if (s_keyboardSession && !HidesInput()) {
        s_keyboardSession->text.clear();
        keyboard.ClearText();
    } else if (!s_keyboardSession) {
        // On a computer, where there is no session, each press comes through here. PrepareKeyboard
        // puts the caret at the end, and the touch then moves it.
        PrepareKeyboard();
    }
    size_t place = PositionUnderTouch();
    m_anchor = place;
    if (HasCaret()) m_caret = place;
    keyboard.SetCursor(int(m_anchor), int(m_caret));
    UpdateLabel();
}

void InputField::OnDrag(glm::vec2) {
    if (!m_label || !HasCaret() || UiInput::CurrentScheme() == UiInput::Scheme::Keys) return;
    // The anchor stays where the press put it, so dragging selects what lies between.
    m_caret = PositionUnderTouch();
    UpdateLabel();
}

void InputField::OnDisable() {
    Cleanup();
    if (IsSelected()) UiInput::Select(nullptr);
    if (IsSelected()) OnSelect(false);  // an inactive object isn't told
}

// ---- The phone's keyboard ----

bool InputField::IsKeyboardKept() const {
    // With a kept keyboard, OnFrame goes on serving the last field even after it was deselected.
    return s_lastField == this && s_keyboardSession && s_keyboardSession->isActive && Device::Keyboard().StaysOn;
}

void InputField::PrepareKeyboard() {
    SoftKeyboard& keyboard = Device::Keyboard();
    keyboard.SelectsAllOnFocus = m_selectsAllOnFocus;
    m_caret = m_value.size();
    m_drawStart = 0;
    m_anchor = m_selectsAllOnFocus ? 0 : m_caret;
    keyboard.SetCursor(int(m_anchor), int(m_caret));
    keyboard.HideInput(HidesInput());
    KeyboardType layout = m_keyboardType;
    if (!HidesInput()) {
        if (m_inputType == InputType::Password) layout = KeyboardType::Default;
        // Without HidesInput no selection is held here; the wish to select all has been passed to
        // the keyboard above.
        m_anchor = m_caret;
    }
    // What was typed before the field was selected doesn't belong to it.
    keyboard.Typed.clear();
    OpenKeyboard(Text::FromUtf16(m_value), layout);
}

static std::vector<InputEvent> RelayedTouches() {
    std::vector<InputEvent> events;
    for (const KeyboardTouch& touch : Device::Keyboard().Touches()) {
        // Indexed by the keyboard's own phase, so the order here must match the order of its
        // values.
        constexpr TouchPhase PHASES[] = {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Stationary,
                                         TouchPhase::Ended, TouchPhase::Canceled};
        events.push_back(InputEvent::Touch(touch.finger, PHASES[int(touch.phase)], touch.position));
    }
    return events;
}

// The text is taken by value: the routine may go on after its caller has returned, when a
// reference to the caller's temporary would be dangling.
Routine InputField::OpenKeyboard(std::string text, KeyboardType layout) {
    // Another field's keyboard may still be going away.
    co_await Until([] { return !Device::Keyboard().IsOpen(); });
    // The selection may have moved on during the wait.
    if (!IsSelected()) co_return;
    if (!s_keyboardSession || !s_keyboardSession->isActive) {
        KeyboardRequest request;
        request.text = text;
        // Cast by number, so both enums must keep the same values.
        request.layout = KeyboardLayout(int(layout));
        request.hasAutoCorrection = !HidesInput() && m_inputType == InputType::AutoCorrect;
        request.isMultiLine = m_label && m_label->IsMultiLine() && !m_hidesInput;
        request.isSecure = m_inputType == InputType::Password;
        request.placeholder = m_defaultText;
        s_keyboardSession = Device::Keyboard().Open(request);
        if (!s_keyboardSession) {
            StartTyping();  // a computer: its keys are heard as they are
            co_return;
        }
        // Marks the text as known to the keyboard, so that it isn't taken for a change.
        m_cached = text;
        auto moveCaret = [this](int start, int end) {
            // Negative places from the keyboard become 0 before the conversion to an unsigned
            // type, where they would turn into huge numbers.
            m_anchor = std::min(size_t(std::max(start, 0)), m_value.size());
            m_caret = std::min(size_t(std::max(end, 0)), m_value.size());
            UpdateLabel();
        };
        Device::Keyboard().OnTextUpdated = {this, &InputField::FollowKeyboard};
        Device::Keyboard().OnCursorChanged = {this, moveCaret};
        Device::Keyboard().StaysOn = m_keepsKeyboardOn;
    }
    co_await Until([] { return Device::Keyboard().IsOpen(); });
    // It covers the screen and passes the touches on.
    if (!HidesInput() && Device::Keyboard().Mode == SoftKeyboard::InputMode::Pan)
        UiInput::SetTouchSource({this, RelayedTouches});
    else
        UiInput::SetTouchSource(nullptr);
    Device::Keyboard().OnClosed = {this, &InputField::KeyboardClosed};
}

void InputField::KeyboardClosed() {
    UiInput::SetTouchSource(nullptr);
    // Unhooks itself, so that it doesn't run again for a later closing unless OpenKeyboard sets it
    // anew.
    Device::Keyboard().OnClosed = nullptr;
    RunChangeHandlers();
}

void InputField::CloseKeyboard() {
    SoftKeyboard& keyboard = Device::Keyboard();
    keyboard.Close();
    KeyboardClosed();
    keyboard.Typed.clear();
    keyboard.ClearComposition();
    m_anchor = m_caret = 0;
    s_keyboardSession = nullptr;
    // An OpenKeyboard that is still waiting would otherwise carry on after the close.
    StopRoutines();
}

void InputField::CloseCode() {
    CloseKeyboard();
    SetValue({});
    m_loadsSavedValue = false;
    Cleanup();
    UpdateLabel();
    // Comes after UpdateLabel, which shows the default text in an empty unselected field; here the
    // label is to end up blank.
    if (m_label) m_label->SetText({});
}

void InputField::OnPause(bool isPaused) {
    if (!isPaused || !s_keyboardSession || s_lastField != this) return;
    // CloseKeyboard sets both to 0, so they are kept and put back.
    size_t anchor = m_anchor, caret = m_caret;
    CloseKeyboard();
    m_anchor = anchor;
    m_caret = caret;
}

void InputField::FollowKeyboard(bool hasChanged) {
    // Holds its own share: a handler run below may close the keyboard and empty the shared
    // pointer, while the session is still read afterwards.
    std::shared_ptr<KeyboardSession> session = s_keyboardSession;
    if (!session) return;
    SoftKeyboard& keyboard = Device::Keyboard();
    // With HidesInput this runs each frame, as the cursor can move without the text changing.
    // SetValue moves the caret to the end when the text changes, so the keyboard's cursor is
    // applied after it.
    if (HidesInput() || session->text != m_cached) {
        m_cached = session->text;
        SetValue(m_cached);
        if (HidesInput()) {
            m_anchor = std::min(size_t(std::max(keyboard.CursorStart, 0)), m_value.size());
            m_caret = std::min(size_t(std::max(keyboard.CursorEnd, 0)), m_value.size());
        }
    }
    if (session->isDone || !session->isActive) {
        if (!session->wasCancelled) Submit();
        // Dropped before the deselection, so that OnSelect finds no session to close a second
        // time.
        s_keyboardSession = nullptr;
        m_cached.clear();
        UiInput::SetTouchSource(nullptr);
        if (IsSelected()) UiInput::Select(nullptr);
        return;
    }
    std::u16string composition = Text::ToUtf16(keyboard.Composition);
    if (composition != s_lastComposition) {
        s_lastComposition = composition;
        UpdateLabel();
        RunChangeHandlers();
    } else if (hasChanged) {
        RunChangeHandlers();
    }
    if (keyboard.StaysOn && keyboard.IsReturnPressed) {
        Submit();
        // With a keyboard that stays on, the field is ready for the next text after Return, unless
        // the session ended meanwhile.
        if (!session->isDone) SetSelected(true);
        // Cleared last: until then SetSelected(false), called for instance by a submit handler,
        // has no effect.
        keyboard.IsReturnPressed = false;
    }
}

void InputField::ReadTyped() {
    SoftKeyboard& keyboard = Device::Keyboard();
    if (!keyboard.Typed.empty()) {
        // Takes the buffer and empties it in one step, so nothing is inserted twice.
        std::u16string typed = Text::ToUtf16(std::exchange(keyboard.Typed, {}));
        // Some systems report editing keys as characters.
        std::erase_if(typed, [](char16_t unit) { return unit < 0x20 || (unit >= 0xF700 && unit <= 0xF703); });
        if (!typed.empty()) Insert(typed);
    }
    std::u16string composition = Text::ToUtf16(keyboard.Composition);
    if (composition == s_lastComposition) return;
    s_lastComposition = composition;
    UpdateLabel();
    RunChangeHandlers();
}

void InputField::OnFrame() {
    if (s_lastField != this || (!IsSelected() && !IsKeyboardKept())) return;
    if (s_keyboardSession)
        FollowKeyboard(false);
    else
        ReadTyped();
    if (!m_caretMark || !IsShownSelected() || (s_keyboardSession && !HidesInput())) return;
    double now = Time::RealSinceStart();
    if (now < m_nextBlink) return;
    // Counts from now and not from the time that was due, so a long frame causes one switch and no
    // catching up.
    m_nextBlink = now + BLINK_SECONDS;
    m_caretMark->SetEnabled(!m_caretMark->IsEnabled());
}

void KeyNavigation::OnKey(Key key) {
    // Arrows belong to the text that is being typed.
    bool isTyping = InputField::Selection() && &InputField::Selection()->Object() == &Object();
    Ref<SceneObject> next;
    // Tab moves on even while this object's field is being typed in; the other keys do so only
    // when it isn't.
    if (key == Key::Tab) next = m_onTab;
    if (!isTyping && key == Key::Up) next = m_onUp;
    if (!isTyping && key == Key::Down) next = m_onDown;
    if (!isTyping && key == Key::Left) next = m_onLeft;
    if (!isTyping && key == Key::Right) next = m_onRight;
    if (!isTyping && (key == Key::Return || key == Key::KeypadEnter)) {
        UiInput::Tell(&Object(), "OnClick");
        next = m_onClick;
    }
    // A target that is gone or inactive leaves the selection where it is.
    if (next && next->IsActive()) UiInput::Select(next.Get());
}
