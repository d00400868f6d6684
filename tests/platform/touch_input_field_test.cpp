/*
 * Drives input fields the way a player does, with touches, typed text, keys, the clipboard and a
 * phone's keyboard, and checks both the value a field keeps and the text its label shows. These
 * two often differ: the label may show a placeholder, asterisks, a part of a long text or a
 * syllable still being composed. Most input is pushed to the current window and takes effect when
 * the bench runs a frame, while SetValue and UiInput::Select act on the field directly.
 */
#include "touch_fixture.h"

#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/ui/input_field.h"
#include "support/this_test.h"

namespace {

// A phone's keyboard, as far as a field sees it.
class TouchKeyboard : public SoftKeyboard {
public:
    // Each opening makes a new session that already holds the field's text. A test then plays the
    // typing player by writing to session->text, and the field takes that over in a later frame.
    std::shared_ptr<KeyboardSession> Open(const KeyboardRequest& request) override {
        this->request = request;
        session = std::make_shared<KeyboardSession>();
        session->text = request.text;
        isOpen = true;
        ++openings;
        return session;
    }
    bool IsOpen() const override { return isOpen; }
    void Close() override { isOpen = false; }
    void HideInput(bool isHidden) override { hidesInput = isHidden; }
    std::vector<KeyboardTouch> Touches() const override { return touches; }

    KeyboardRequest request;
    std::shared_ptr<KeyboardSession> session;
    std::vector<KeyboardTouch> touches;
    bool isOpen = false, hidesInput = false;
    int openings = 0;
};

}  // namespace

class TouchFieldTest : public TouchTest {
protected:
    struct Made {
        InputField& field;
        Label& label;
    };
    Made AddField(const std::string& name, glm::vec2 position) {
        Label& label = AddWidget<Label>(name, position, {300, 40});
        label.SetFontSize(24);
        label.SetMaxLines(1);
        label.SetRawPivot(Pivot::Left);
        label.SetOverflow(Label::Overflow::Clamp);
        label.SetText("Your name");
        label.SetColor({0.5f, 0.5f, 0.5f, 1});
        InputField& field = label.Object().Add<InputField>();
        // By now the label has its text and grey colour, and these serve as the placeholder: "Your
        // name" in grey comes back whenever the value is empty.
        field.SetLabel(&label);
        return {field, label};
    }
    // The modifier goes down ahead of the key and comes up after it, so the field sees both held
    // together. The last step delivers the release, so that what a test types next is plain text
    // again.
    void Hold(Key modifier, Key key) {
        Window::Current()->Push({.kind = InputEvent::Kind::Key, .key = modifier, .isOn = true});
        bench.PressKey(key);
        Window::Current()->Push({.kind = InputEvent::Kind::Key, .key = modifier});
        bench.Step();
    }
};

TEST_F(TouchFieldTest, TakesWhatIsTypedWhileItIsSelected) {
    auto [field, label] = AddField("Name", {0, 0});
    std::string heard;
    field.ChangeHandlers().Add(ThisTest(), [&] { heard += InputField::Current()->Value() + ";"; });
    field.SubmitHandlers().Add(ThisTest(), [&] { heard += "submit"; });
    bench.Step();
    // Nothing is selected yet, so this text reaches no field and the placeholder stays.
    bench.Type("lost");
    EXPECT_EQ(field.Value(), "");
    EXPECT_EQ(label.Text(), "Your name");
    bench.Touch(Place(20, 0));
    EXPECT_TRUE(field.IsSelected() && label.Text().empty());
    bench.Type("Mi");
    bench.Type("na");
    // From "Mina", Left puts the caret between n and a, Backspace takes the n away and leaves
    // "Mia", and the l goes in at the caret to make "Mila". Moving the caret alone reports no
    // change.
    bench.PressKey(Key::Left);
    bench.PressKey(Key::Backspace);
    Window::Current()->Push({.kind = InputEvent::Kind::Text, .text = "l"});  // in the same frame
    // The l and Return wait in the same queue, and the field has to take the l before it submits:
    // "Mila;" is heard ahead of "submit".
    bench.PressKey(Key::Return);
    EXPECT_EQ(heard, "Mi;Mina;Mia;Mila;submit");
    EXPECT_EQ(label.Text(), "Mila");
    EXPECT_EQ(label.GetColor(), Color());
    bench.Touch(Place(20, 0));
    bench.PressKey(Key::End);
    // This letter is still waiting when the touch elsewhere ends the selection. It must not get
    // lost, so the value becomes "Milan".
    Window::Current()->Push({.kind = InputEvent::Kind::Text, .text = "n"});
    bench.Touch(Place(0, 300));
    EXPECT_FALSE(field.IsSelected());
    EXPECT_EQ(field.Value(), "Milan");
    field.SetValue("");
    EXPECT_EQ(label.Text(), "Your name");
    EXPECT_EQ(label.GetColor(), (Color{0.5f, 0.5f, 0.5f, 1}));
}

TEST_F(TouchFieldTest, RefusesWhatDoesNotBelong) {
    struct Case {
        InputField::Validation validation;
        const char *typed, *taken;
    };
    auto [field, label] = AddField("Name", {0, 0});
    // Each rule is tried twice, once with the whole text set and once typed, and both ways must
    // agree. A minus counts only in front, so "12a-3" gives "123" but "-1-2" gives "-12". Float
    // keeps the first point alone, Username makes capitals small, and Name changes case as well as
    // dropping spaces and apostrophes that follow another one.
    for (Case c :
         {Case{InputField::Validation::None, "[b] a-1", "[b] a-1"},
          Case{InputField::Validation::Integer, "12a-3", "123"}, Case{InputField::Validation::Integer, "-1-2", "-12"},
          Case{InputField::Validation::Float, "1.2.3", "1.23"},
          Case{InputField::Validation::Alphanumeric, "a B-9", "aB9"},
          Case{InputField::Validation::Username, "Mina_1", "mina1"},
          Case{InputField::Validation::Name, "john o'neil", "John O'neil"},
          Case{InputField::Validation::Name, "JOHN  b''c'", "John B'c"}}) {
        field.SetValidation(c.validation);
        field.SetValue(c.typed);
        EXPECT_EQ(field.Value(), c.taken);
        field.SetValue("");
        // Selecting anew gives each case a fresh start, with an empty value and no caret left over
        // from the case before.
        UiInput::Select(nullptr);
        UiInput::Select(&field.Object());
        bench.Type(c.typed);
        EXPECT_EQ(field.Value(), c.taken);
    }
    // Zero drops a character. The last case left Name in force, which would have made a capital of
    // the a, so "ab" also shows that the validator decides in its place.
    field.SetValidator([](std::u16string_view, size_t, char16_t c) { return c == 'x' ? char16_t(0) : c; });
    field.SetValue("axb");
    EXPECT_EQ(field.Value(), "ab");
}

TEST_F(TouchFieldTest, CountsCharactersAsTheServersDo) {
    auto [field, label] = AddField("Name", {0, 0});
    // The limit counts UTF-16 units, not bytes or visible signs. A Hangul syllable is one unit, so
    // four of the five fit. The emoji takes two, so "abc" and the emoji would make five, and it is
    // left out whole instead of being cut in half.
    field.SetCharacterLimit(4);
    field.SetValue("한국어로씀");
    EXPECT_EQ(field.Value(), "한국어로");
    field.SetValue("abc😀");  // that one counts twice
    EXPECT_EQ(field.Value(), "abc");
    UiInput::Select(&field.Object());
    bench.Type("😀");
    EXPECT_EQ(field.Value(), "abc");
    bench.PressKey(Key::Backspace);
    bench.Type("😀");
    EXPECT_EQ(field.Value(), "ab😀");
    // One Backspace removes both units of the emoji, for half a pair would be no character.
    bench.PressKey(Key::Backspace);
    EXPECT_EQ(field.Value(), "ab");
    bench.PressKey(Key::Home);
    // "ab" leaves room for two, so 1 and 2 go in at the front and the rest is refused. What was
    // there already is not pushed out at the end.
    bench.Type("12345");
    EXPECT_EQ(field.Value(), "12ab");
}

TEST_F(TouchFieldTest, KeepsLineEndsOnlyWhereItHasLines) {
    auto [field, label] = AddField("Name", {0, 0});
    const std::string pasted = "Theo\r\nJun\n\xE2\x80\xA8";
    for (bool hasLines : {false, true}) {
        // Zero sets no limit to the lines, and then the field keeps the pasted line ends just as
        // they are. With one line it drops them all and joins the names to "TheoJun".
        label.SetMaxLines(hasLines ? 0 : 1);
        std::string kept = hasLines ? pasted : "TheoJun";
        field.SetValue(pasted);
        EXPECT_EQ(field.Value(), kept);
        field.SetValue("");
        UiInput::Select(&field.Object());
        Window::Current()->SetClipboard(pasted);
        Hold(Key::LeftControl, Key::V);
        EXPECT_EQ(field.Value(), kept);
        UiInput::Select(nullptr);
    }
}

TEST_F(TouchFieldTest, SelectsCopiesAndInserts) {
    auto [field, label] = AddField("Name", {0, 0});
    field.SetValue("one two");
    UiInput::Select(&field.Object());
    bench.Step();
    Hold(Key::LeftControl, Key::A);
    EXPECT_TRUE(field.SelectionStart() == 0 && field.SelectionEnd() == 7);
    EXPECT_TRUE(label.Object().FindChild("Input Highlight")->Get<Widget>()->IsEnabled());
    // Cutting leaves the caret in an empty field. The second paste goes in behind the first one,
    // since pasting moves the caret to the end of what it put in.
    Hold(Key::LeftControl, Key::X);
    EXPECT_EQ(field.Value(), "");
    Hold(Key::LeftControl, Key::V);
    Hold(Key::LeftControl, Key::V);
    EXPECT_EQ(field.Value(), "one twoone two");
    // A finger over the text.
    field.SetValue("wwwwwwwwww");
    // The label's left edge is at x = 0, so a share of the printed width is a share of the text.
    // With ten equal letters, 0.5 falls at index 5 and 0.8 at index 8. The dash then replaces the
    // three letters between them, leaving five in front and two behind.
    float width = label.PrintedSize().x;
    bench.Press(Place(width * 0.5f, 0));
    bench.Move(Place(width * 0.8f, 0));
    bench.Release(Place(width * 0.8f, 0));
    EXPECT_TRUE(field.SelectionStart() == 5 && field.SelectionEnd() == 8);
    bench.Type("-");
    EXPECT_EQ(field.Value(), "wwwww-ww");
}

TEST_F(TouchFieldTest, KeepsPasswordsToItself) {
    auto [field, label] = AddField("Name", {0, 0});
    field.SetInputType(InputField::InputType::Password);
    field.SetSavedAs("Touch.Password");
    Window::Current()->SetClipboard("before");
    UiInput::Select(&field.Object());
    bench.Type("geheim");
    EXPECT_EQ(label.Text(), "******");
    Hold(Key::LeftControl, Key::A);
    Hold(Key::LeftControl, Key::C);
    // Cut has to be refused as a whole. If just the copying were left out, the password would be
    // gone from the field and not be on the clipboard either.
    Hold(Key::LeftControl, Key::X);
    EXPECT_EQ(Window::Current()->Clipboard(), "before");
    EXPECT_EQ(field.Value(), "geheim");
    field.Submit();
    UiInput::Select(nullptr);
    // Neither submitting nor leaving the field writes a password to the settings, even though it
    // has been given a key to be saved under.
    EXPECT_FALSE(Settings::Has("Touch.Password"));
}

TEST_F(TouchFieldTest, RemembersItsValueUnderItsKey) {
    Settings::SetString("Touch.Name", "Mina");
    auto [field, label] = AddField("Name", {0, 0});
    // The stored value is there before the field gets its key, and the field has it after the
    // first frame. From then on SetValue writes through at once, and an empty value removes the
    // key instead of storing an empty string.
    field.SetSavedAs("Touch.Name");
    bench.Step();
    EXPECT_EQ(field.Value(), "Mina");
    field.SetValue("Juna");
    EXPECT_EQ(Settings::GetString("Touch.Name"), "Juna");
    field.SetValue("");
    EXPECT_FALSE(Settings::Has("Touch.Name"));
}

TEST_F(TouchFieldTest, KeepsTheCaretInSight) {
    auto [field, label] = AddField("Name", {0, 0});
    UiInput::Select(&field.Object());
    std::string text = "abcdefghijklmnopqrstuvwxyzabcdefghijklmnopqrstuvwxyz";
    // Typed letter by letter, so the shown part has to follow the caret each time. At the end the
    // label holds just the tail of the text, and Home brings the beginning back.
    for (char c : text) bench.Type(std::string(1, c));
    EXPECT_EQ(field.Value(), text);
    EXPECT_TRUE(label.Text().size() < text.size() && text.ends_with(label.Text()));
    EXPECT_TRUE(label.FitsAll());
    bench.PressKey(Key::Home);
    EXPECT_TRUE(label.Text().starts_with("abc"));
    // Whatever the field does to the label while it scrolls, the label must have its own pivot
    // again once the selection ends.
    UiInput::Select(nullptr);
    EXPECT_EQ(label.GetPivot(), Pivot::Left);
}

TEST_F(TouchFieldTest, ShowsSyllablesThatAreStillComposed) {
    auto [field, label] = AddField("Name", {0, 0});
    field.SetValue("나");
    UiInput::Select(&field.Object());
    bench.Step();
    auto compose = [&](const char* text) {
        // Each composition replaces the one before, so the label goes on to show the finished
        // syllable and not both stages. The value stays as it was until the text itself arrives.
        Window::Current()->Push({.kind = InputEvent::Kind::Composition, .text = text});
        bench.Step();
    };
    compose("ㅁ");
    compose("미");
    EXPECT_EQ(label.Text(), "나미");
    EXPECT_EQ(field.Value(), "나");
    // An empty composition takes the unfinished syllable away before the finished one is typed, or
    // it would show twice.
    compose("");
    bench.Type("미");
    EXPECT_EQ(field.Value(), "나미");
    compose("나");
    UiInput::Select(nullptr);  // what was begun stays
    EXPECT_EQ(field.Value(), "나미나");
}

TEST_F(TouchFieldTest, OpensThePhonesKeyboard) {
    auto owned = std::make_unique<TouchKeyboard>();
    // The device takes over the keyboard, so the test keeps a reference to steer it. That must not
    // be used after Device::Reset.
    TouchKeyboard& keyboard = *owned;
    Device::Use(std::move(owned));
    auto [first, label] = AddField("First", {0, 0});
    auto [second, secondLabel] = AddField("Second", {0, 100});
    second.SetInputType(InputField::InputType::Password);
    std::string heard;
    first.SubmitHandlers().Add(ThisTest(), [&] { heard += "submit "; });
    first.SetValue("Mi");
    bench.Touch(Place(10, 0));
    ASSERT_EQ(keyboard.openings, 1);
    EXPECT_EQ(keyboard.request.text, "Mi");
    EXPECT_EQ(keyboard.request.placeholder, "Your name");
    EXPECT_FALSE(keyboard.request.isSecure);
    keyboard.session->text = "Mina";
    bench.Step(2);
    EXPECT_EQ(first.Value(), "Mina");

    // It covers the screen, so touches come through it.
    TouchWitness& other = AddWitness("Other", {0, -200}, {100, 100});
    bench.Touch(Place(0, -200));
    EXPECT_EQ(other.Take(), "");
    // The position is given as on the screen and lands on the second field. The finger comes down
    // in one frame and goes up in the next, and the list is cleared so that the same end is not
    // read again.
    keyboard.touches = {{.finger = 1, .phase = KeyboardTouch::Phase::Began, .position = Place(10, 100)}};
    bench.Step();
    keyboard.touches = {{.finger = 1, .phase = KeyboardTouch::Phase::Ended, .position = Place(10, 100)}};
    bench.Step();
    keyboard.touches.clear();
    EXPECT_TRUE(second.IsSelected() && !first.IsSelected());
    bench.Step(2);
    EXPECT_EQ(keyboard.openings, 2);
    EXPECT_TRUE(keyboard.request.isSecure);

    keyboard.session->text = "pw";
    bench.Step();
    // The last text was written before the session is marked as done, and it must survive the
    // closing, which also ends the selection.
    keyboard.session->isDone = true;
    keyboard.isOpen = false;
    bench.Step();
    EXPECT_EQ(second.Value(), "pw");
    EXPECT_FALSE(second.IsSelected());
    bench.Touch(Place(0, -200));
    EXPECT_EQ(other.Take(), "press, select, release, click");  // the screen is itself again
    // Going from one field to another is no submit.
    EXPECT_EQ(heard, "");
    Device::Reset();
}

TEST_F(TouchFieldTest, TabGoesToTheNextField) {
    auto [first, label] = AddField("First", {0, 0});
    auto [second, secondLabel] = AddField("Second", {0, 100});
    first.Object().Add<KeyNavigation>().SetOnTab(&second.Object());
    UiInput::Select(&first.Object());
    bench.Type("a");
    bench.PressKey(Key::Tab);
    bench.Type("b");
    // The Tab is used up by the change of field: neither value contains it, and what is typed next
    // goes to the second field.
    EXPECT_TRUE(first.Value() == "a" && second.Value() == "b");
    // Switching off the selected object also clears the selection, so no text can go to a field
    // that is not there.
    second.Object().SetActive(false);
    EXPECT_EQ(InputField::Selection(), nullptr);
}
