/*
 * Reads the widgets of the running scene and the pixels drawn from them, and turns what looks
 * wrong into lines of text. LookForFaults lets the screen come to rest, takes a plain picture for
 * the contrast check and a smoothed one for the file, runs the checks at the window's own size,
 * and then repeats the layout checks at other shapes. One Faults object goes through all of these
 * checks, so a fault that shows at several shapes is told once. Places are rectangles on the
 * screen, and ShareIn tells how much of the first lies in the second. Bench::Look drops the faults
 * a walk expects and fails the test on the rest.
 */
#include "support/look.h"

#include <gtest/gtest.h>
#include <png.h>

#include "platform/device/files.h"
#include "platform/ui/button.h"
#include "platform/ui/follow_target.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tween.h"
#include "platform/ui/ui_input.h"
#include "support/bench.h"
#include "support/controls.h"
#include "support/screen_places.h"

namespace {
namespace looking {

using ScreenPlaces::ShareIn;

// An upper limit, not a fixed wait: a picture that never arrives must not hang the walk, and is
// reported by CheckTextures afterwards.
constexpr int SETTLING_FRAMES = 60;
constexpr float SMALLEST_TEXT = 12;      // units of a line's height
constexpr float LEAST_CONTRAST = 2;      // the lighter one's luminance over the darker one's
constexpr float GREYED_CONTRAST = 1.3f;  // of what is meant to look faint
// Shares of the widget's area that must be on the screen. A place that is 80% inside passes for a
// button and fails for a text.
constexpr float LEAST_TEXT_SHOWN = 0.9f, LEAST_BUTTON_SHOWN = 0.75f;

struct Shape {
    const char *name, *suffix;
    float ratio;
};
constexpr Shape OTHER_SHAPES[] = {{"4:3", ".4x3", 4.f / 3}, {"20:9", ".20x9", 20.f / 9}};

class Faults {
public:
    // The line is remembered without the shape. What was told at the window's own size is
    // therefore not told again at 4:3, and what first shows at 4:3 gets " at 4:3" added and is not
    // repeated for 20:9.
    void Add(const Component& where, const std::string& what) {
        std::string line = fmt::format("{}: {}", where.Object().Path(), what);
        if (m_known.insert(line).second) lines.push_back(line + shape);
    }
    std::vector<std::string> lines;
    std::string shape;  // told with what shows only there

private:
    std::set<std::string> m_known;
};

template <class T>
std::vector<Ref<T>> Visible() {
    std::vector<Ref<T>> widgets = Scene::FindAll<T>();
    // Widgets without a place on the screen are dropped here, which is why Covers can take the
    // place of a picture from this list without a test.
    std::erase_if(widgets, [](Ref<T> widget) { return !widget->IsVisible() || !ScreenPlaces::Of(*widget); });
    return widgets;
}

// The search begins with the object itself and ends at the top of the tree.
bool AnyAbove(const SceneObject& start, const std::function<bool(const SceneObject&)>& holds) {
    for (const SceneObject* object = &start; object; object = object->Parent().Get())
        if (holds(*object)) return true;
    return false;
}

// What is on its way may be anywhere, and of any size and paleness.
bool IsMoving(const SceneObject& start) {
    return AnyAbove(start, [](const SceneObject& object) {
        return std::ranges::any_of(object.GetAll<Tween>(), [](Ref<Tween> tween) {
            // A tween that runs once counts only while its factor is above 0. One of another style
            // counts for as long as it is enabled.
            return tween->IsEnabled() && (tween->GetStyle() != Tween::Style::Once || tween->Factor() > 0);
        });
    });
}

// Rows of lists and names over heads leave the screen by design.
bool MayLeaveScreen(const SceneObject& start) {
    // An object with no Root above it is not part of the interface, so the edges of the screen
    // mean nothing to it.
    return !Root::Above(start) || IsMoving(start) || AnyAbove(start, [](const SceneObject& object) {
        Ref<Panel> panel = object.Get<Panel>();
        return (panel && panel->IsClipping()) || object.Get<FollowTarget>();
    });
}

// A drawer waits beside the screen as a whole.
bool IsParked(const SceneObject& object) {
    if (!object.Parent()) return false;
    // The whole group below the parent is asked, siblings included. If just one of them touches
    // the screen, the group is not parked, and a missing member is a fault.
    return std::ranges::none_of(object.Parent()->GetAllInChildren<Widget>(), [](Ref<Widget> widget) {
        std::optional<Rect> place = ScreenPlaces::Of(*widget);
        return place && ShareIn(*place, ScreenPlaces::Screen()) > 0;
    });
}

// Pictures.

bool LacksTexture(const TextureWidget& widget) {
    // A material can bring its own picture, so a widget that has one passes without a main
    // texture.
    return !widget.MainTexture() && !widget.GetMaterial();
}

void CheckSprites(Faults& faults) {
    for (Ref<Sprite> sprite : Visible<Sprite>())
        if (sprite->IsMissing())
            faults.Add(*sprite, fmt::format("the picture \"{}\" is missing", sprite->SpriteName()));
}

void CheckTextures(Faults& faults) {
    for (Ref<TextureWidget> widget : Visible<TextureWidget>())
        if (LacksTexture(*widget)) faults.Add(*widget, "its picture is missing");
}

// Texts.

struct ShownText {
    Ref<Label> label;
    std::vector<Rect> letters;
    Rect place;  // around them
};

std::vector<ShownText> ShownTexts() {
    std::vector<ShownText> texts;
    for (Ref<Label> label : Visible<Label>()) {
        QuadList quads;
        label->OnFill(quads);
        ShownText text{label};
        // Each letter is four corners, and the first and third lie opposite each other, so they
        // span its box in the label's own units. Ten corners give two letters, and the incomplete
        // rest is left out.
        for (size_t i = 0; i + 3 < quads.corners.size(); i += 4) {
            glm::vec2 a = quads.corners[i].position, b = quads.corners[i + 2].position;
            Rect letter = *ScreenPlaces::Of(label->Object(), {a.x, a.y, b.x - a.x, b.y - a.y});
            // The first letter has to start the box. Joined with the empty one, it would stretch
            // to the screen's corner at 0, 0.
            text.place = text.letters.empty() ? letter : ScreenPlaces::Around(text.place, letter);
            text.letters.push_back(letter);
        }
        // A label that draws nothing is left out, so a ShownText has at least one letter.
        // CheckContrast relies on that when it picks from the sorted contrasts.
        if (!text.letters.empty()) texts.push_back(std::move(text));
    }
    return texts;
}

std::string Quoted(const Label& label) {
    std::string text = label.Text();
    // A fault has to stay on one line of the report.
    std::ranges::replace(text, '\n', ' ');
    return '"' + text + '"';
}

// "{0}" or "{1:N0}".
bool HasPlaceholder(std::string_view text) {
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        // At least one digit must follow the brace, and then one of the three signs. In "{0}" the
        // digits end at "}", which is a hit. "{}" has no digit, "{name}" neither, and "{12" ends
        // too early.
        size_t end = text.find_first_not_of("0123456789", open + 1);
        if (end != text.npos && end > open + 1 && std::string_view("}:,").find(text[end]) != text.npos) return true;
    }
    return false;
}

std::optional<char32_t> MissingLetter(const Label& label) {
    const Font& font = *label.UsedFont();
    const std::string& text = label.Text();
    for (size_t at = 0; at < text.size();) {
        // In UTF-8 the leading one bits of the first byte give the length of the sequence. ASCII
        // has none and is raised to 1. For the bytes C3 A9 the length is 2, the mask 7F >> 2
        // leaves 3, and 3 << 6 | 29 (hex) gives U+00E9.
        int length = std::max(std::countl_one(uint8_t(text[at])), 1);
        char32_t letter = uint8_t(text[at++]) & (length == 1 ? 0x7F : 0x7F >> length);
        for (; length > 1 && at < text.size(); --length) letter = letter << 6 | (text[at++] & 0x3F);
        // Spaces and control characters such as line breaks are not drawn, so the font isn't asked
        // for them.
        if (letter > ' ' && !font.CanDraw(letter)) return letter;
    }
    return std::nullopt;
}

bool IsTypedInto(const Label& label) {
    Ref<InputField> field = label.Object().GetInParents<InputField>();
    // Just the label that holds the typed text is exempt. Another label below the same field is
    // checked like the rest.
    return field && field->GetLabel() == &label;
}

void CheckPlaceholders(Faults& faults) {
    for (Ref<Label> label : Visible<Label>())
        if (HasPlaceholder(label->Text()) && !IsTypedInto(*label))
            faults.Add(*label, Quoted(*label) + " still holds a placeholder");
}

float LineHeight(const Label& label) {
    Ref<Root> root = Root::Above(label.Object());
    // The scale is taken relative to the Root, so the height is in interface units and doesn't
    // change with the window. A text of 60 units in 3 lines, on an object scaled by 0.5, has lines
    // of 10 units and is too small. The absolute value is for mirrored objects.
    float scale = root ? label.Object().WorldScale().y / root->Object().WorldScale().y : 1;
    return label.PrintedSize().y / float(label.LineCount()) * std::abs(scale);
}

void CheckWording(Faults& faults, const Label& label) {
    // This finds a backslash followed by the letter n, which is an escape that was never turned
    // into a line break.
    if (label.Text().find("\\n") != std::string::npos) faults.Add(label, Quoted(label) + " shows a \\n");
    if (std::optional<char32_t> letter = MissingLetter(label))
        faults.Add(label, fmt::format("{} has U+{:04X}, which no font has", Quoted(label), uint32_t(*letter)));
    // Blanks at the end may be lost without harm. "Hello" with two spaces behind it needs to be
    // visible up to 5. A text of blanks alone gives npos + 1, which is 0, and so is never cut off.
    if (label.VisibleEnd() < label.Text().find_last_not_of(" \r\n") + 1 && !IsTypedInto(label))
        faults.Add(label, Quoted(label) + " is cut off");
    // The small allowance is for rounding: a line of 11.995 units still passes as 12.
    if (LineHeight(label) < SMALLEST_TEXT - 0.01f && Root::Above(label.Object()) && !IsMoving(label.Object()))
        faults.Add(label, fmt::format("{} is too small to read: {:.0f} units", Quoted(label), LineHeight(label)));
}

// The pictures that are drawn over a text's middle: a window, a dimming, a lock.
std::vector<const Widget*> Covers(const ShownText& text, std::span<const Ref<PictureWidget>> pictures) {
    // A picture has to be drawn later than the text and hide more than a fifth of its box.
    // CheckOverlaps skips texts with such a cover, and CheckContrast uses the list to tell a
    // hidden text from a pale one.
    std::vector<const Widget*> covers;
    for (Ref<PictureWidget> picture : pictures)
        if (ScreenPlaces::IsDrawnOver(*picture, *text.label) && ShareIn(text.place, *ScreenPlaces::Of(*picture)) > 0.2f)
            covers.push_back(picture.Get());
    return covers;
}

bool IsClipped(const ShownText& text) {
    // Panels can be nested, so every one from the label's own upward is asked. The last hundredth
    // is left for rounding.
    for (const Panel* panel = text.label->GetPanel(); panel; panel = panel->GetPanel()) {
        std::optional<Rect> region = ScreenPlaces::Of(panel->Object(), panel->LocalRect());
        if (panel->IsClipping() && region && ShareIn(text.place, *region) < 0.99f) return true;
    }
    return false;
}

bool DoLettersMeet(const ShownText& a, const ShownText& b) {
    // The boxes around the texts are compared first, which spares most pairs the comparison of
    // letter with letter.
    if (ShareIn(a.place, b.place) == 0) return false;
    return std::ranges::any_of(a.letters, [&](const Rect& letter) {
        // More than half of a letter has to lie in a single letter of the other text, so tight
        // lines whose boxes just touch are no fault.
        return std::ranges::any_of(b.letters, [&](const Rect& other) { return ShareIn(letter, other) > 0.5f; });
    });
}

// The texts come by value because those that can't be judged are removed from the list: moving
// ones, names that follow a target, and those clipped or covered.
void CheckOverlaps(Faults& faults, std::vector<ShownText> texts) {
    std::vector<Ref<PictureWidget>> pictures = Visible<PictureWidget>();
    std::erase_if(texts, [&](const ShownText& text) {
        return IsMoving(text.label->Object()) || text.label->Object().GetInParents<FollowTarget>() || IsClipped(text) ||
               !Covers(text, pictures).empty();
    });
    // The inner loop starts behind the outer one, so a pair is looked at once and no text is
    // compared with itself.
    for (size_t i = 0; i < texts.size(); ++i)
        for (size_t k = i + 1; k < texts.size(); ++k) {
            const Label &a = *texts[i].label, &b = *texts[k].label;
            // The same text twice is a shadow or a glow.
            if (a.Text() != b.Text() && DoLettersMeet(texts[i], texts[k]))
                faults.Add(a, fmt::format("{} runs into {}", Quoted(a), Quoted(b)));
        }
}

float Luminance(const uint8_t* pixel) {
    // Raising to a power for each pixel would be slow, so the 256 possible values are worked out
    // once, on the first call.
    static const std::array<float, 256> linear = [] {
        std::array<float, 256> table;
        for (size_t i = 0; i < table.size(); ++i) table[i] = std::pow(float(i) / 255, 2.2f);
        return table;
    }();
    // Added to both sides of the ratio, it keeps black from dividing by zero and limits the
    // contrast: white on black is 1.05 / 0.05, or 21.
    constexpr float GLARE = 0.05f;
    return 0.2126f * linear[pixel[0]] + 0.7152f * linear[pixel[1]] + 0.0722f * linear[pixel[2]] + GLARE;
}

// Of the pixel that stands out most: outlines and shadows count like the letter itself.
float Contrast(const Rect& letter, const Image& picture, const Image& ground) {
    // Letters may hang over the edge. Cutting them to the screen keeps the pixel reads inside both
    // pictures, and a letter wholly outside keeps the contrast 1.
    Rect area = ScreenPlaces::Common(letter, ScreenPlaces::Screen());
    float best = 1;
    for (int y = int(area.y); y < int(area.y + area.height); ++y)
        for (int x = int(area.x); x < int(area.x + area.width); ++x) {
            float ratio = Luminance(picture.At(x, y)) / Luminance(ground.At(x, y));
            // The ratio and its inverse are both tried, so dark letters on a light ground count as
            // much as light ones on a dark ground.
            best = std::max({best, ratio, 1 / ratio});
        }
    return best;
}

Image PictureWithout(const Bench& bench, std::span<const ShownText> texts) {
    // Panels are updated by hand because no frame is stepped here. A step would move the scene on,
    // and the two pictures would then differ by more than the texts.
    auto show = [&](bool isShown) {
        for (const ShownText& text : texts) text.label->SetEnabled(isShown);
        Panel::UpdateAll();
    };
    show(false);
    Image ground = bench.Picture();
    show(true);
    return ground;
}

bool IsGreyedOut(const Label& label) {
    Ref<Button> button = label.Object().GetInParents<Button>();
    return button && !button->IsInteractive();
}

// The picture must show the scene as it is now, at the same size and without smoothing, since it
// is compared pixel by pixel with one that is taken here.
void CheckContrast(Faults& faults, const Bench& bench, const Image& picture) {
    std::vector<ShownText> texts = ShownTexts();
    if (texts.empty()) return;
    Image ground = PictureWithout(bench, texts);
    std::vector<Ref<PictureWidget>> pictures = Visible<PictureWidget>();
    for (const ShownText& text : texts) {
        const Label& label = *text.label;
        if (IsMoving(label.Object()) || IsClipped(text) || ShareIn(text.place, ScreenPlaces::Screen()) < 0.99f)
            continue;
        std::vector<float> contrasts;
        for (const Rect& letter : text.letters) contrasts.push_back(Contrast(letter, picture, ground));
        // Dots and thin strokes are always pale; a third of the letters is a lost word.
        std::ranges::sort(contrasts);
        // With 9 letters this is the fourth palest, so three pale ones are forgiven and four are
        // not. With a single letter it is that letter.
        float contrast = contrasts[contrasts.size() / 3];
        if (contrast >= (IsGreyedOut(label) ? GREYED_CONTRAST : LEAST_CONTRAST)) continue;
        std::vector<const Widget*> covers = Covers(text, pictures);
        if (covers.empty())
            faults.Add(label, fmt::format("{} can't be read on its ground: contrast {:.1f}", Quoted(label), contrast));
        // A text under a foreign window is hidden on purpose and gives no fault. It is one when
        // the cover is an object the label itself belongs to, because then a background is drawn
        // over its own text.
        for (const Widget* cover : covers)
            if (label.Object().IsChildOf(cover->Object()))
                faults.Add(label, fmt::format("{} is drawn under its own {}", Quoted(label), cover->Name()));
    }
}

// Buttons.

void CheckHandlers(Faults& faults) {
    for (Ref<TouchBox> box : Controls::All()) {
        const SceneObject& object = box->Object();
        if (Controls::IsSwitchedOff(object)) continue;
        if (!Controls::Works(object)) faults.Add(*box, "the button has no handler");
        // A button that can be touched somewhere is fine, and one in a list or on the move is not
        // judged.
        if (ScreenPlaces::WhereToTouch(*box) || MayLeaveScreen(object)) continue;
        // The object that gets a touch at the button's middle is a fault only if it is a parent of
        // the button. Another window on top is normal.
        const SceneObject* taker = UiInput::ObjectAt(ScreenPlaces::Middle(*ScreenPlaces::Of(*box))).object;
        if (taker && object.IsChildOf(*taker))
            faults.Add(*box, fmt::format("its own {} takes the button's touches", taker->Name()));
    }
    // Controls::All gives touch boxes, so a button without one would never turn up in the loop
    // above.
    for (Ref<Button> button : Scene::FindAll<Button>())
        if (!button->Object().Get<TouchBox>()) faults.Add(*button, "the button has no touch box");
}

// Places.

// A dimming or a pad is larger than the screen on purpose.
bool SpansScreen(const Rect& place) {
    Rect screen = ScreenPlaces::Screen();
    // One direction is enough: on a screen of 1280 by 720, a bar 1152 wide spans it, whatever its
    // height.
    return place.width >= screen.width * 0.9f || place.height >= screen.height * 0.9f;
}

bool IsOffScreen(const SceneObject& object, const Rect& place, float leastShown) {
    float share = ShareIn(place, ScreenPlaces::Screen());
    // Places less than a pixel wide or high show nothing, and are passed over.
    if (share >= leastShown || place.width < 1 || place.height < 1 || MayLeaveScreen(object)) return false;
    // A widget that is partly visible is a fault at once. One that is wholly outside is a fault
    // only if its group isn't parked there.
    return share > 0 || !IsParked(object);
}

void CheckLayout(Faults& faults) {
    std::vector<ShownText> texts = ShownTexts();
    for (const ShownText& text : texts) {
        CheckWording(faults, *text.label);
        if (IsOffScreen(text.label->Object(), text.place, LEAST_TEXT_SHOWN))
            faults.Add(*text.label, Quoted(*text.label) + " is off the screen");
    }
    CheckOverlaps(faults, std::move(texts));
    for (Ref<TouchBox> box : Controls::All()) {
        Rect place = *ScreenPlaces::Of(*box);
        if (!SpansScreen(place) && IsOffScreen(box->Object(), place, LEAST_BUTTON_SHOWN))
            faults.Add(*box, "the button is off the screen");
    }
}

// The controls that can be touched at the window's own size. LookAtOtherShapes takes this list
// before it reshapes, so that a control covered from the start isn't blamed on the new shape.
std::vector<Ref<TouchBox>> ReachedControls() {
    std::vector<Ref<TouchBox>> reached;
    for (Ref<TouchBox> box : Controls::All())
        if (!MayLeaveScreen(box->Object()) && !SpansScreen(*ScreenPlaces::Of(*box)) && ScreenPlaces::WhereToTouch(*box))
            reached.push_back(box);
    return reached;
}

void CheckStillReached(Faults& faults, std::span<const Ref<TouchBox>> reached) {
    for (const Ref<TouchBox>& box : reached) {
        // Frames have run since the list was made, so a box may be gone or inactive by now. That
        // is no fault of the shape.
        std::optional<Rect> place = box && box->IsActive() ? ScreenPlaces::Of(*box) : std::nullopt;
        if (!place || ScreenPlaces::WhereToTouch(*box)) continue;
        faults.Add(*box, ShareIn(*place, ScreenPlaces::Screen()) > 0 ? "the button is covered"
                                                                     : "the button is off the screen");
    }
}

// The look itself.

bool IsSettled() {
    // Only tweens that run once are waited for. Those of other styles would use up all the frames,
    // and IsMoving exempts what they move.
    for (Ref<Tween> tween : Scene::FindAll<Tween>())
        if (tween->IsEnabled() && tween->GetStyle() == Tween::Style::Once && tween->Factor() > 0) return false;
    return std::ranges::none_of(Visible<TextureWidget>(), [](auto widget) { return LacksTexture(*widget); });
}

void Settle(Bench& bench) {
    bench.Step(2);  // what was just made starts, and its tweens with it
    for (int frame = 0; frame < SETTLING_FRAMES && !IsSettled(); ++frame) bench.Step();
}

// A phone has its shape from the start, so anchors that are read only once follow too.
void Reshape(Bench& bench, glm::ivec2 size) {
    Window::Current()->Resize(size.x, size.y);
    // Roots and anchors follow the new size before the frame is stepped, so the checks that come
    // next see a finished layout.
    Root::UpdateAll();
    for (Ref<UiArea> area : Scene::FindAll<UiArea>())
        if (area->IsAnchored()) area->UpdateAnchors();
    bench.Step();
}

// As a phone draws it. The checks compare pixels one by one and do without.
Image SmoothPicture(const Bench& bench) {
    Window::Current()->SetSamples(4);
    Image picture = bench.Picture();
    // Smoothing is switched off again at once, because pictures taken later may be compared pixel
    // by pixel.
    Window::Current()->SetSamples(0);
    return picture;
}

void LookAtOtherShapes(Faults& faults, Bench& bench, const std::string& name) {
    // It lives as long as the test program. The first look under a name saves a picture of each
    // shape, and later ones save it only if that shape added a fault.
    static std::set<std::string> s_drawn;
    bool isFirst = s_drawn.insert(name).second;
    std::vector<Ref<TouchBox>> reached = ReachedControls();
    glm::ivec2 size = ScreenSize();
    for (const Shape& shape : OTHER_SHAPES) {
        // The width stays, and with it the letters that were made for it.
        Reshape(bench, {size.x, std::lround(float(size.x) * (size.x < size.y ? shape.ratio : 1 / shape.ratio))});
        size_t before = faults.lines.size();
        faults.shape = fmt::format(" at {}", shape.name);
        CheckLayout(faults);
        CheckStillReached(faults, reached);
        if (isFirst || faults.lines.size() > before) SaveScreen(SmoothPicture(bench), name + shape.suffix);
    }
    // The walk goes on after the look, and needs its own screen size back.
    Reshape(bench, size);
}

}  // namespace looking
}  // namespace

// Hardly compressed: packing it well would take longer than all the rest.
void SaveScreen(const Image& picture, const std::string& name) {
    std::string path = fmt::format("run/screens/{}.png", name);
    // The name may contain folders, so everything before the last slash is created.
    Files::CreateFolder(path.substr(0, path.rfind('/')));
    png_image png{.version = PNG_IMAGE_VERSION,
                  .width = uint32_t(picture.width),
                  .height = uint32_t(picture.height),
                  .format = PNG_FORMAT_RGBA,
                  .flags = PNG_IMAGE_FLAG_FAST};
    // The negative row length tells libpng that the bottom row comes first in memory. A picture
    // 1280 wide has rows of 4 * 1280 values, given as -5120.
    if (!png_image_write_to_file(&png, path.c_str(), 0, picture.pixels.data(), -picture.width * 4, nullptr))
        ADD_FAILURE() << path << " can't be written: " << png.message;
}

std::vector<std::string> GlanceForFaults() {
    // Nothing is stepped, resized or drawn here, so a glance leaves the scene as it found it.
    looking::Faults faults;
    looking::CheckSprites(faults);
    looking::CheckPlaceholders(faults);
    return faults.lines;
}

std::vector<std::string> LookForFaults(Bench& bench, const std::string& name) {
    using namespace looking;
    Settle(bench);
    // It has to be taken after Settle, and no frame may be stepped between it and CheckContrast.
    // The other shapes come last for that reason, as they resize the window and step.
    Image picture = bench.Picture();
    SaveScreen(SmoothPicture(bench), name);
    Faults faults;
    CheckSprites(faults);
    CheckTextures(faults);
    CheckPlaceholders(faults);
    CheckHandlers(faults);
    CheckLayout(faults);
    CheckContrast(faults, bench, picture);
    LookAtOtherShapes(faults, bench, name);
    return faults.lines;
}

void Bench::Look(const std::string& name, const std::vector<std::string>& meant) {
    std::string report;
    // An entry in meant excuses each line that contains it. An object's path excuses all that is
    // told of it, while the words of a fault excuse that fault on every object.
    for (const std::string& fault : LookForFaults(*this, name))
        if (std::ranges::none_of(meant, [&](const std::string& part) { return fault.find(part) != fault.npos; }))
            report += "\n  " + fault;
    // The failure is noted without ending the test, so the walk goes on to its next screens.
    if (!report.empty()) ADD_FAILURE() << "A player would call run/screens/" << name << ".png broken:" << report;
}
