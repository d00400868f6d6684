#pragma once

#include "platform/render/keys.h"
#include "platform/scene/callbacks.h"
#include "platform/ui/label.h"

class InputMark;
struct KeyboardSession;

#define INPUT_TYPE_LIST(X) X(Standard, 0) X(AutoCorrect, 1) X(Password, 2)
#define INPUT_VALIDATION_LIST(X) X(None, 0) X(Integer, 1) X(Float, 2) X(Alphanumeric, 3) X(Username, 4) X(Name, 5)
#define INPUT_KEYBOARD_LIST(X)  \
    X(Default, 0)               \
    X(ASCIICapable, 1)          \
    X(NumbersAndPunctuation, 2) \
    X(URL, 3) X(NumberPad, 4) X(PhonePad, 5) X(NamePhonePad, 6) X(EmailAddress, 7) X(MultiLine, 8)
#define INPUT_RETURN_LIST(X) X(Default, 0) X(Submit, 1) X(NewLine, 2)

// A text that the player types, shown by a label. The selected field opens the phone's keyboard, or hears the
// computer's; at most one is selected. Positions and limits count UTF-16 units, as the servers do. What the label says
// at first is the placeholder.
class InputField : public Component {
    COMPONENT(InputField)
public:
    ENUM_IN_CLASS(InputType, INPUT_TYPE_LIST)  // a password is never stored or copied
    ENUM_IN_CLASS(Validation, INPUT_VALIDATION_LIST)
    ENUM_IN_CLASS(KeyboardType, INPUT_KEYBOARD_LIST)
    ENUM_IN_CLASS(OnReturnKey, INPUT_RETURN_LIST)
    // Gets the text so far, where the character would go, and the character; answers the one to take, or 0 for none.
    using Validator = Callback<char16_t(std::u16string_view text, size_t place, char16_t character)>;

    std::string Value();
    void SetValue(const std::string& text);
    std::string DefaultText();
    void SetDefaultText(const std::string& text);
    Ref<Label> GetLabel() const { return m_label; }
    void SetLabel(Ref<Label> label) { m_label = label; }

    bool IsSelected() const { return Selection() == this; }
    void SetSelected(bool isSelected);
    void RemoveFocus() { SetSelected(false); }
    static Ref<InputField> Selection();
    static Ref<InputField> Current();  // the one whose handlers run

    size_t CursorPosition() const { return SelectionEnd(); }
    size_t SelectionStart() const;
    size_t SelectionEnd() const;
    void SetSelection(size_t start, size_t end);

    void SetInputType(InputType type) { m_inputType = type; }
    void SetValidation(Validation validation) { m_validation = validation; }
    void SetValidator(Validator validator) { m_validator = std::move(validator); }  // in place of the validation
    void SetCharacterLimit(int limit) { m_characterLimit = limit; }  // 0: none
    void SetActiveTextColor(const Color& color);
    void SetSavedAs(const std::string& key) { m_savedAs = key; }
    CallbackList& SubmitHandlers() { return m_onSubmit; }
    CallbackList& ChangeHandlers() { return m_onChange; }

    void Submit();
    void Send();  // submits, then empties the field
    void ClearText();
    void SaveValue();      // under its key, if it has one
    void CloseKeyboard();  // the text stays
    void CloseCode();      // and is emptied
    void OnPopKeyboard();  // opens the keyboard as a touch on the selected field does
    void Cleanup();        // hides caret and selection
    void UpdateLabel();

    virtual void OnSelect(bool isSelected);
    virtual void OnPress(bool isPressed);
    virtual void OnDrag(glm::vec2 delta);
    void OnKey(Key key);

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnPause(bool isPaused) override;

protected:
    virtual char16_t Validate(std::u16string_view text, size_t place, char16_t character) const;
    void Init();

private:
    bool HidesInput() const { return m_hidesInput && m_label && m_inputType != InputType::Password; }
    bool IsKeyboardKept() const;  // it stays on the screen for this field, selected or not
    bool HasCaret() const;
    bool IsShownSelected() const { return IsSelected() || IsKeyboardKept(); }
    std::u16string Checked(std::u16string_view text) const;
    void SetText(std::u16string text);
    void Insert(std::u16string_view text);
    void Backspace();
    void Delete();
    std::u16string SelectedText() const;
    void TakeComposition();
    void CommitComposition();
    void RunChangeHandlers();
    size_t ScrollTo(const std::u16string& shown, size_t caret);
    void ShowMarks();
    InputMark& ShowMark(Ref<InputMark>& mark, const char* name, int depth);
    size_t PositionUnderTouch() const;
    void MoveCaret(size_t to);
    void MoveCaretByKey(Key key);
    void StartTyping();
    void PrepareKeyboard();
    Routine OpenKeyboard(std::string text, KeyboardType layout);
    void FollowKeyboard(bool hasChanged);
    void KeyboardClosed();
    void ReadTyped();

    Ref<Label> m_label;
    std::string m_initialValue;
    InputType m_inputType = InputType::Standard;
    OnReturnKey m_onReturnKey = OnReturnKey::Default;
    KeyboardType m_keyboardType = KeyboardType::Default;
    bool m_hidesInput = false;  // the keyboard shows no line of its own: this field shows caret and selection
    bool m_keepsKeyboardOn = false;
    bool m_selectsAllOnFocus = true;
    Validation m_validation = Validation::None;
    int m_characterLimit = 0;
    std::string m_savedAs;
    Ref<SceneObject> m_selectOnTab;
    Color m_activeTextColor, m_caretColor{1, 1, 1, 0.8f}, m_selectionColor{1, 0.8745098f, 0.5529412f, 0.5f};
    CallbackList m_onSubmit, m_onChange;
    Validator m_validator;

    std::u16string m_value;
    std::string m_defaultText;
    Color m_defaultColor;
    Pivot m_pivot = Pivot::Left;
    bool m_isInited = false;
    bool m_loadsSavedValue = true;
    size_t m_anchor = 0, m_caret = 0;
    size_t m_drawStart = 0;  // units at the beginning that a clamping label has scrolled away
    std::string m_cached;    // the text that was last exchanged with the keyboard
    std::u16string m_composition;
    Ref<InputMark> m_caretMark, m_selectionMark;
    double m_nextBlink = 0;
};

// Says which object is selected next by the keys.
class KeyNavigation : public Component {
    COMPONENT(KeyNavigation)
public:
    void SetOnTab(Ref<SceneObject> object) { m_onTab = object; }
    void OnKey(Key key);

private:
    Ref<SceneObject> m_onUp, m_onDown, m_onLeft, m_onRight, m_onClick, m_onTab;
};
