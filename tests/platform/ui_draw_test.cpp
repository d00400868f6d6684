/*
 * Draws the interface's widgets into an off-screen window and checks the colours that come out.
 * The fixture builds a root and an atlas of small pictures made in code, and its helpers hang
 * sprites, labels and panels below that root. A test arranges these, lets Draw() step the engine
 * and copy the window into m_picture, and then reads single places with At() or sums of light with
 * InkIn(). Both look at the last copy, so a change to the scene shows only after another Draw().
 * Places count from the middle of the window, with y upwards.
 */
#include <gtest/gtest.h>

#include "platform/render/camera.h"
#include "platform/render/gl.h"
#include "platform/render/material.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/viewport.h"

namespace {

// Throws as soon as it is asked for its quads, for the test that wants the message in the log and
// the neighbouring sprite still drawn.
class FaultyWidget : public Widget {
    COMPONENT(FaultyWidget)
public:
    void OnFill(QuadList&) override { throw std::runtime_error("no picture today"); }
};
REFLECT(FaultyWidget, Widget)

const Color UI_RED{1, 0, 0, 1}, UI_GREEN{0, 1, 0, 1}, UI_BLUE{0, 0, 1, 1}, UI_YELLOW{1, 1, 0, 1};

// Four colours, one a quarter: red lower left, green lower right, blue upper left, yellow upper right.
Image QuarterPicture(int size) {
    // Yellow covers the whole image first, and the three fills leave it only in the upper right.
    // The size should be even: 33 would give quarters of 16 and leave a yellow strip at the right
    // and the top.
    Image image(size, size, UI_YELLOW);
    image.Fill(0, 0, size / 2, size / 2, UI_RED);
    image.Fill(size / 2, 0, size / 2, size / 2, UI_GREEN);
    image.Fill(0, size / 2, size / 2, size / 2, UI_BLUE);
    return image;
}

class UiDrawTest : public testing::Test {
protected:
    UiDrawTest() {
        Time::UseManualClock(0);
        m_root = &Root::Create("UI Root", "LowerUI", 0).Object();
        Image frame(24, 24, UI_RED);
        frame.Fill(8, 8, 8, 8, UI_BLUE);
        std::vector<std::pair<SpriteData, Image>> pictures = {
            {{.name = "white"}, Image(8, 8, Color())},
            {{.name = "quarters"}, QuarterPicture(32)},
            {{.name = "frame", .borderLeft = 8, .borderRight = 8, .borderTop = 8, .borderBottom = 8}, frame}};
        m_atlas = Atlas::Pack("test", pictures);
        // Without blending between texels the quarters keep their pure colours up to the seams,
        // and At() can be compared exactly.
        m_atlas->GetTexture()->SetFilter(Texture::Filter::Nearest);
    }
    ~UiDrawTest() override {
        // The scene goes first, while the window still stands. GL errors are asked for last, so
        // those raised while the widgets are torn down count too.
        Engine::Clear();
        Time::UseRealClock();
        EXPECT_EQ(Gl::TakeErrors(), "");
    }

    // x and y are the middle of the sprite, in units of its parent. The name serves both the
    // object and the picture in m_atlas.
    Sprite& AddSprite(const char* sprite, int x, int y, int width, int height, SceneObject* parent = nullptr) {
        Sprite& made = Scene::Create(sprite, parent ? parent : m_root).Add<Sprite>();
        made.SetAtlas(m_atlas);
        made.SetSpriteName(sprite);
        made.SetSize(width, height);
        made.Object().SetLocalPosition({x, y, 0});
        return made;
    }
    // x and y are the point that the pivot stands for, the upper left corner unless another is
    // passed. ResizeFreely gives the label the size of its text, so a test that needs a fixed box
    // sets another overflow first.
    Label& AddLabel(const std::string& text, int x, int y, int size = 24, Pivot pivot = Pivot::TopLeft) {
        Label& label = Scene::Create("Label", m_root).Add<Label>();
        label.Object().SetLocalPosition({x, y, 0});
        label.SetRawPivot(pivot);
        label.SetOverflow(Label::Overflow::ResizeFreely);
        label.SetFontSize(size);
        label.SetText(text);
        return label;
    }
    Panel& AddPanel(int depth, SceneObject* parent = nullptr) {
        Panel& panel = Scene::Create("Panel", parent ? parent : m_root).Add<Panel>();
        panel.Object().SetLayer(m_root->Layer());
        panel.SetDepth(depth);
        return panel;
    }
    void Draw() {
        Engine::Step(0.01);
        m_picture = m_window.Read();
        // If PICTURES names a folder, the picture is saved there under the test's name. A test
        // that draws several times overwrites its file, and the last picture remains.
        if (const char* folder = std::getenv("PICTURES"))
            m_picture.SavePng(
                fmt::format("{}/{}.png", folder, testing::UnitTest::GetInstance()->current_test_info()->name()));
    }
    // The colour at a place in interface units, as letters of its bright channels.
    std::string At(int x, int y) {
        // The half added to x and y aims at the middle of a unit. In a window 720 wide the 1280
        // units give a scale of 0.5625, so x = 638 reads column 360 + 638.5 * 0.5625 = 719.16, cut
        // to 719, the last one.
        glm::vec2 units = m_root->Get<Root>()->Size();
        float scale = float(m_picture.width) / units.x;
        const uint8_t* p = m_picture.At(int(float(m_picture.width) / 2 + (float(x) + 0.5f) * scale),
                                        int(float(m_picture.height) / 2 + (float(y) + 0.5f) * scale));
        return fmt::format("{:02x}{:02x}{:02x}", p[0], p[1], p[2]);
    }

    // What is drawn in an area that is black otherwise: the sum of each channel, and the columns that it takes.
    struct Ink {
        float red = 0, green = 0, blue = 0;
        int left = 10000, right = -10000;
    };
    // Counts from the middle like At(), but in pixels instead of units. The two agree only while
    // the window is as wide as the root, 1280, as it is in the test that uses this.
    Ink InkIn(int x, int y, int width, int height) {
        Ink ink;
        for (int v = y; v < y + height; ++v) {
            for (int u = x; u < x + width; ++u) {
                Color color = m_picture.Get(u + m_picture.width / 2, v + m_picture.height / 2);
                if (color.r + color.g + color.b < 0.3f) continue;
                ink.red += color.r, ink.green += color.g, ink.blue += color.b;
                ink.left = std::min(ink.left, u), ink.right = std::max(ink.right, u);
            }
        }
        return ink;
    }

    // Declared first, so the window stands before the constructor body packs the atlas, and it is
    // closed last, after m_atlas has given up its share.
    Window m_window{{.width = 1280, .height = 720, .isOffScreen = true}};
    SceneObject* m_root;
    std::shared_ptr<Atlas> m_atlas;
    Image m_picture;
};

}  // namespace

TEST_F(UiDrawTest, SpritesOfEveryType) {
    AddSprite("quarters", -400, 200, 100, 100);
    Sprite& flipped = AddSprite("quarters", -200, 200, 100, 100);
    flipped.SetFlip(Sprite::Flip::Horizontally);
    Sprite& sliced = AddSprite("frame", 0, 200, 200, 100);
    sliced.SetType(Sprite::Type::Sliced);
    // Tiles keep the picture's own 32 pixels. The sprite runs from 160 to 240, so 197 is 5 units
    // into the second tile, hence red, and 213 is 21 units into it on both axes, hence yellow.
    Sprite& tiled = AddSprite("quarters", 200, 200, 80, 80);
    tiled.SetType(Sprite::Type::Tiled);
    // The upper row lights 0.3 of a square in each direction. The lower row is inverted with 0.7,
    // which leaves the first 0.3 dark: at -400 the upper square is white from -450 to -420, the
    // lower one green from -420 to -350.
    std::array<Sprite*, 5> filled;
    for (int i = 0; i < 5; ++i) {
        filled[size_t(i)] = &AddSprite("white", -400 + i * 200, 0, 100, 100);
        filled[size_t(i)]->SetType(Sprite::Type::Filled);
        // Directions are taken by number, 0 to 4. The last turns clockwise from the top: 0.3 of a
        // circle is 108 degrees, so (410, 40) at about 14 degrees is lit and (440, -40) at 135 is
        // not.
        filled[size_t(i)]->SetFillDirection(Sprite::FillDirection(i));
        filled[size_t(i)]->SetFillAmount(0.3f);
        Sprite& other = AddSprite("white", -400 + i * 200, -200, 100, 100);
        other.SetType(Sprite::Type::Filled);
        other.SetFillDirection(Sprite::FillDirection(i));
        other.SetFillAmount(0.7f);
        other.SetInverted(true);
        other.SetColor(UI_GREEN);
    }
    Draw();
    // One line for each row of the picture, as a place and its colour.
    const std::tuple<int, int, const char*> expected[] = {
        {-425, 225, "0000ff"},  {-375, 175, "00ff00"},  {-225, 225, "ffff00"},  // upright, mirrored
        {-95, 200, "ff0000"},   {-85, 200, "0000ff"},   {95, 245, "ff0000"},
        {101, 200, "000000"},  // borders keep 8 units
        {165, 165, "ff0000"},   {197, 165, "ff0000"},   {235, 235, "ff0000"},
        {213, 213, "ffff00"},  // tiles of 32
        {-425, 0, "ffffff"},    {-415, 0, "000000"},    {-200, -25, "ffffff"},
        {-200, -15, "000000"},  {-45, 40, "ffffff"},    {40, 0, "000000"},
        {160, -45, "ffffff"},   {200, 40, "000000"},    {410, 40, "ffffff"},
        {440, -40, "000000"},   {390, 40, "000000"},    {-425, -200, "000000"},
        {-415, -200, "00ff00"}, {-200, -225, "000000"}, {-200, -215, "00ff00"},
        {-45, -160, "000000"},  {40, -240, "00ff00"},   {240, -240, "00ff00"},
        {160, -240, "000000"},  {390, -160, "00ff00"},  {440, -160, "000000"},
        {440, -240, "00ff00"},
    };
    for (auto& [x, y, color] : expected) EXPECT_EQ(At(x, y), color) << x << ", " << y;
}

TEST_F(UiDrawTest, LabelsOfEveryKind) {
    // Each in a row of its own, from the upper left corner.
    struct Row {
        int y;
        Label* label;
    };
    int y = 350;
    auto row = [&](const char* text, const char* font = "NanumGothic") {
        // Rows lie 40 units apart, and ink() reads a band of 36 from y upwards. The label's top at
        // y + 32 keeps it inside its own band.
        y -= 40;
        Label& label = AddLabel(text, -620, y + 32, 28);
        label.SetFont(LoadAsset<Font>(font));
        return Row{y, &label};
    };
    Row plain = row("굵게 하는 글 words"), bold = row("[b]굵게 하는 글 words[/b]"),
        italic = row("[i]굵게 하는 글 words[/i]");
    Row marks = row("[ff0000]red[-] [00ff00]green[-] [c][0000ff]blue[-][/c]");
    // Spaces have no ink of their own, so what is found in this row is the underline and the line
    // through.
    Row lines = row("[u]          [/u][s]          [/s]");
    Row small = row("x[sup]2[/sup] H[sub]2[/sub]O");
    Row shadow = row("Shadow 그림자"), outline = row("Outline 외곽선"), gradient = row("Gradient 그라데이션");
    row("Tiếng Việt: Xin chào, tôi là người Việt Nam", "NotoSans");
    row("สวัสดีครับ ยินดีต้อนรับสู่เกมเต้นรำ", "NotoSansThai");
    marks.label->SetColor({1, 1, 0, 1});
    shadow.label->SetEffect(Label::Effect::Shadow, UI_RED, {2, 2});
    outline.label->SetEffect(Label::Effect::Outline8, UI_BLUE, {2, 2});
    gradient.label->SetGradient(true, UI_YELLOW, UI_RED);

    const char* text =
        "여러 줄로 나뉘는 긴 문장입니다. A long text that is broken into several lines of the same width.";
    std::vector<Label*> aligned;
    for (int i = 1; i <= 4; ++i) {
        Label& label = AddLabel(text, i % 2 ? 0 : 300, i <= 2 ? 340 : 180, 22);
        label.SetOverflow(Label::Overflow::ResizeHeight);
        label.SetWidth(260);
        label.SetAlignment(Label::Alignment(i));
        aligned.push_back(&label);
    }
    int x = 0;
    for (auto overflow : {Label::Overflow::ShrinkToFit, Label::Overflow::Clamp}) {
        AddSprite("white", x + 120, -60, 240, 80).SetColor({0.05f, 0.09f, 0.05f, 1});
        Label& label = AddLabel(text, x + 120, -60, 28, Pivot::Center);
        label.SetDepth(1);
        label.SetOverflow(overflow);
        label.SetSize(240, 80);
        EXPECT_EQ(label.FitsAll(), overflow == Label::Overflow::ShrinkToFit);
        x += 300;
    }
    Draw();

    auto ink = [&](const Row& row) { return InkIn(-620, row.y, 600, 36); };
    EXPECT_GT(ink(bold).red, ink(plain).red * 1.2f);
    EXPECT_NEAR(ink(italic).red, ink(plain).red, ink(plain).red * 0.15f);
    EXPECT_GT(ink(italic).right, ink(plain).right);
    // Yellow lets red and green through, and [c] keeps it out.
    EXPECT_GT(ink(marks).red, 50);
    EXPECT_GT(ink(marks).green, 50);
    EXPECT_GT(ink(marks).blue, 50);
    EXPECT_GT(ink(lines).right - ink(lines).left, 100);
    EXPECT_GT(InkIn(-620, small.y + 22, 600, 14).red, 5);
    // White letters give as much red as green, so the surplus of red comes from the shadow. The
    // outline is told by its blue in the same way.
    EXPECT_GT(ink(shadow).red, ink(shadow).green * 1.3f);
    EXPECT_GT(ink(outline).blue, ink(outline).green * 1.5f);
    // Yellow has a share of 1 and red of 0. A strip without ink gives 0 / 0, which compares as
    // false and so fails the check.
    auto greenShare = [](const Ink& ink) { return ink.green / ink.red; };
    EXPECT_GT(greenShare(InkIn(-620, gradient.y + 22, 600, 10)),
              greenShare(InkIn(-620, gradient.y + 4, 600, 10)) + 0.2f);
    // The last line is short: it shows the alignment, and the first ones whether they are filled.
    auto lastLine = [&](int i) {
        glm::vec3 corner = aligned[size_t(i)]->Object().LocalPosition();
        // The pivot is the upper left corner, so y minus the height is the foot of the label, and
        // the 22 units above it hold one line of this size.
        return std::pair(InkIn(int(corner.x), int(corner.y) - aligned[size_t(i)]->Height(), 262, 22), int(corner.x));
    };
    for (int i = 0; i < 4; ++i) {
        auto [last, left] = lastLine(i);
        EXPECT_EQ(last.left < left + 10, i == 0 || i == 3) << i;
        EXPECT_EQ(last.right > left + 250, i == 2) << i;
    }
}

TEST_F(UiDrawTest, ALongNameIsHalvedBeforeItIsTooSmallToRead) {
    // On one line sixteen letters get 124 / 16 = 7.75 units each. Two lines of eight give 15.5
    // each, and the height of 28 leaves 14 for a line, so halving gains a good deal.
    Label& name = AddLabel("WWWWWWWWWWWWWWWW", 0, 0, 21);
    name.SetOverflow(Label::Overflow::ShrinkToFit);
    name.SetFontStyle(Label::FontStyle::Bold);
    name.SetSize(124, 28);
    name.SetMaxLines(1);
    EXPECT_EQ(name.LineCount(), 1);
    name.SetMaxLines(2);
    EXPECT_EQ(name.LineCount(), 2);
    EXPECT_TRUE(name.FitsAll());
    for (const char* shorter : {"Luna", "Wilhelminadances"}) {  // halves would hardly be larger
        name.SetText(shorter);
        EXPECT_EQ(name.LineCount(), 1) << shorter;
    }
}

TEST_F(UiDrawTest, EnlargedSpritesHaveNoDarkRim) {
    Image dot(8, 8);  // white on invisible black
    dot.Fill(2, 2, 4, 4, Color());
    std::vector<std::pair<SpriteData, Image>> pictures = {{{.name = "dot"}, dot}};
    // Each texel covers 160 / 8 = 20 units, so a blend at the dot's edge is wide enough to see. If
    // the invisible black came into it, halfway out the result over white would be 0.5 * 0.5 + 0.5
    // = 0.75, a grey rim.
    Sprite& sprite = AddSprite("dot", 0, 0, 160, 160);
    sprite.SetAtlas(Atlas::Pack("dots", pictures));
    sprite.SetDepth(1);
    AddSprite("white", 0, 0, 400, 400);
    Draw();
    for (int x = -80; x < 80; ++x) ASSERT_EQ(At(x, 0), "ffffff") << x;
}

TEST_F(UiDrawTest, DepthOrdersWidgetsThenPanelsThenSortingOrder) {
    // On the x axis red covers -20 to 20, green -10 to 30 and blue 0 to 40. All three overlap at
    // 5, and only green and blue at 25.
    Panel &back = AddPanel(1), &front = AddPanel(2);
    AddSprite("white", 0, 0, 40, 40, &back.Object()).SetColor(UI_RED);
    Sprite& high = AddSprite("white", 10, 0, 40, 40, &back.Object());
    high.SetColor(UI_GREEN);
    high.SetDepth(100);
    AddSprite("white", 20, 0, 40, 40, &front.Object()).SetColor(UI_BLUE);
    Draw();
    EXPECT_EQ(At(-15, 0), "ff0000");
    EXPECT_EQ(At(-5, 0), "00ff00");
    EXPECT_EQ(At(5, 0), "0000ff");
    EXPECT_TRUE(front.Widgets()[0]->IsAbove(high));
    back.SetDepth(3);
    high.SetDepth(-1);
    Draw();
    EXPECT_EQ(At(5, 0), "ff0000");
    EXPECT_EQ(At(25, 0), "00ff00");
    // A sorting order outweighs the depth: front wins again with a depth of 2 against 3.
    front.SetSortingOrder(1);
    Draw();
    EXPECT_EQ(At(5, 0), "0000ff");
}

TEST_F(UiDrawTest, AlphaMultipliesDownwards) {
    Panel& panel = AddPanel(1);
    // A plain widget draws nothing itself and only passes its alpha on. The white sprite shows the
    // product: 0.5 is 80 in hex, 0.25 is 40 and 0.125 is 20.
    Widget& window = Scene::Create("Window", &panel.Object()).Add<Widget>();
    Sprite& sprite = AddSprite("white", 0, 0, 40, 40, &window.Object());
    sprite.SetAlpha(0.5f);
    Draw();
    EXPECT_EQ(At(0, 0), "808080");
    window.SetAlpha(0.5f);
    Draw();
    EXPECT_EQ(At(0, 0), "404040");
    panel.SetAlpha(0.5f);
    Draw();
    EXPECT_EQ(At(0, 0), "202020");
    EXPECT_FLOAT_EQ(sprite.FinalAlpha(), 0.125f);
    panel.SetAlpha(0);
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
    EXPECT_FALSE(sprite.IsVisible());
}

TEST_F(UiDrawTest, PanelsClipWithSoftEdgesAndScroll) {
    Panel& panel = AddPanel(1);
    panel.SetClipping(Panel::Clipping::Clip);
    // The rectangle gives middle and size: x from -100 to 100, y from -50 to 50. The softness
    // fades over 20 units inwards at top and bottom, so at 39.5 there are 10.5 left and white
    // becomes 10.5 / 20 * 255 = 134.
    panel.SetBaseClip({0, 0, 200, 100});
    panel.SetClipSoftness({0, 20});
    Sprite& content = AddSprite("white", 0, 0, 400, 400, &panel.Object());
    // With a material of its own the edges are hard, but they are there.
    Shader::Register({.name = "Test/Interface",
                      .vertex = R"(in vec2 a_position; in vec4 a_color; out vec4 v_color;
                          uniform mat4 u_viewProjection; uniform mat4 u_model;
                          void main() { v_color = a_color; gl_Position = u_viewProjection * u_model * vec4(a_position, 0.0, 1.0); })",
                      .fragment = "in vec4 v_color; out vec4 color; void main() { color = v_color; }",
                      .cull = Cull::None,
                      .testsDepth = false});
    Sprite& own = AddSprite("white", 60, 0, 20, 400, &panel.Object());
    own.SetColor(UI_RED);
    own.SetDepth(1);
    own.SetMaterial(std::make_shared<Material>(Shader::Find("Test/Interface")));
    Draw();
    EXPECT_EQ(At(0, 0), "ffffff");
    EXPECT_EQ(At(-99, 0), "ffffff");
    EXPECT_EQ(At(-101, 0), "000000");
    EXPECT_NEAR(std::stoi(At(0, 39).substr(0, 2), nullptr, 16), 134, 3);  // halfway through the soft edge
    EXPECT_EQ(At(0, 51), "000000");
    EXPECT_EQ(At(60, 49), "ff0000");
    EXPECT_EQ(At(60, 51), "000000");
    EXPECT_TRUE(content.IsVisible());

    // Scrolled up by 300: the region stays, the content has gone by.
    panel.Object().SetLocalPosition({0, 300, 0});
    // The offset counts from the panel, so 300 up and 300 down leave the region where it was. The
    // content moved along and now begins at 300 - 200 = 100, above the region's edge at 50.
    panel.SetClipOffset({0, -300});
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
    EXPECT_FALSE(content.IsVisible());
    EXPECT_TRUE(panel.Shows(m_root->ToWorld({0, 0, 0})));
    // In the panel's units the region reaches from -350 to -250, or -330 to -270 without its soft
    // edges. Content that begins at -200 must move by -130 to reach down to -330. Across, it
    // covers the region already.
    EXPECT_EQ(panel.ConstrainOffset({-200, -200}, {200, 200}), glm::vec2(0, -130));

    // A panel inside shows only what both let through.
    Panel& inner = AddPanel(2, &panel.Object());
    // Cancels the outer panel's 300 and puts the inner region at x from -50 to 150. The outer one
    // ends at 100, so green remains from -50 to 100.
    inner.Object().SetLocalPosition({50, -300, 0});
    inner.SetClipping(Panel::Clipping::Clip);
    inner.SetBaseClip({0, 0, 200, 20});
    inner.SetClipSoftness({0, 0});
    AddSprite("white", 0, 0, 400, 400, &inner.Object()).SetColor(UI_GREEN);
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
    EXPECT_EQ(At(-51, 0), "000000");
    EXPECT_EQ(At(99, 9), "00ff00");
    EXPECT_EQ(At(101, 0), "000000");
    EXPECT_EQ(At(0, 11), "000000");
}

TEST_F(UiDrawTest, LayersChooseTheCameraAndWidgetsFollowTheirPanel) {
    SceneObject& upper = Root::Create("UpperUI Root", "UpperUI", 1).Object();
    Panel& panel = AddPanel(1);
    Sprite& sprite = AddSprite("white", 0, 0, 40, 40, &panel.Object());
    AddSprite("white", 0, 0, 20, 20, &upper).SetColor(UI_RED);
    Draw();
    EXPECT_EQ(At(0, 0), "ff0000");
    EXPECT_EQ(At(15, 0), "ffffff");
    EXPECT_EQ(sprite.Object().Layer(), Layers::Index("LowerUI"));

    // Moved to the upper interface, it covers what is there.
    panel.Object().SetParent(&upper, false);
    // The layer chooses the camera, so the panel and all below it change theirs along with the
    // parent.
    panel.Object().SetLayerDeep(Layers::Index("UpperUI"));
    Draw();
    EXPECT_EQ(At(0, 0), "ffffff");
    panel.Object().SetLayerDeep(Layers::Index("Hidden"));
    Draw();
    EXPECT_EQ(At(15, 0), "000000");
}

TEST_F(UiDrawTest, WidgetsOutliveTheirPanel) {
    Panel& panel = AddPanel(1);
    Sprite& sprite = AddSprite("white", 0, 0, 40, 40, &panel.Object());
    Sprite& gone = AddSprite("white", 100, 0, 40, 40, &panel.Object());
    Draw();
    Scene::Destroy(&gone.Object());
    Draw();
    Draw();
    EXPECT_EQ(At(100, 0), "000000");
    EXPECT_EQ(panel.Widgets().size(), 1u);
    // Destroys the component alone: its object stays, and with it the sprite below. The sprite has
    // to join the next panel upwards, the one on the root, and be drawn there.
    Scene::Destroy(&panel);
    Draw();
    Draw();
    EXPECT_EQ(At(0, 0), "ffffff");
    EXPECT_EQ(sprite.GetPanel(), m_root->Get<Panel>());
}

TEST_F(UiDrawTest, AFailureWhileFillingStaysWithItsWidget) {
    Scene::Create("Faulty", m_root).Add<FaultyWidget>();
    AddSprite("white", 0, 0, 40, 40);
    std::string heard;
    // The listener writes to a local string, so it is removed before that string goes out of
    // scope.
    int listener = Log::AddListener([&](const std::string& text, const std::string&, Log::Kind) { heard = text; });
    Draw();
    Log::RemoveListener(listener);
    EXPECT_NE(heard.find("no picture today"), std::string::npos);
    EXPECT_EQ(At(0, 0), "ffffff");
}

TEST_F(UiDrawTest, FillsTheWidthInBothOrientations) {
    Sprite& corner = AddSprite("white", 0, 0, 10, 10);
    // Each side is an object, a share of its extent and a distance in units, in the order left,
    // bottom, right, top. The bar below leaves 100 units at both sides, 1280 - 200 = 1080, and is
    // 30 high.
    corner.SetAnchors({m_root, 1, -10}, {m_root, 1, -10}, {m_root, 1, 0}, {m_root, 1, 0});
    Sprite& bar = AddSprite("white", 0, 0, 10, 10);
    bar.SetAnchors({m_root, 0, 100}, {m_root, 0, 0}, {m_root, 1, -100}, {m_root, 0, 30});
    for (glm::ivec2 size : {glm::ivec2(1280, 720), glm::ivec2(720, 1280), glm::ivec2(1920, 1080)}) {
        m_window.Resize(size.x, size.y);
        Draw();
        EXPECT_EQ(m_root->Get<Root>()->Size().x, 1280);
        // The width stays 1280 units, so the upper edge moves with the shape of the window: 360
        // for 1280 by 720, and 1280 * 1280 / 720 / 2 = 1138 for the upright one.
        int top = int(std::round(1280.f * float(size.y) / float(size.x) / 2));
        EXPECT_EQ(At(638, top - 3), "ffffff") << size.x;
        EXPECT_EQ(At(625, top - 3), "000000") << size.x;
        EXPECT_EQ(bar.Width(), 1080);
        EXPECT_EQ(At(-535, -top + 3), "ffffff") << size.x;
    }
    // The last window, 1920 by 1080, is wider in shape than this frame. To hold all of it the root
    // takes the height of 1280 and has width to spare.
    m_root->Get<Root>()->SetFrame(720, 1280, Root::Fit::Inside);
    EXPECT_EQ(m_root->Get<Root>()->Size().y, 1280);
}

TEST_F(UiDrawTest, WidgetsKeepTheirPlaceAndTouchBoxWithTheirPivot) {
    Sprite& sprite = AddSprite("quarters", 100, 50, 40, 20);
    sprite.Object().Add<TouchBox>();
    sprite.SetResizesTouchBox(true);
    // The sprite reaches from 80 to 120 and from 40 to 60. It stays put on the screen, so the
    // object moves to the new pivot at (80, 60) and the touch box's middle becomes (20, -10) from
    // there.
    sprite.SetPivot(Pivot::TopLeft);
    EXPECT_EQ(sprite.Object().LocalPosition(), glm::vec3(80, 60, 0));
    EXPECT_EQ(sprite.Object().Get<TouchBox>()->Center(), glm::vec3(20, -10, 0));
    sprite.Object().SetLocalPosition({80.4f, 59.7f, 0});
    sprite.MakePixelPerfect();
    EXPECT_EQ(sprite.Object().LocalPosition(), glm::vec3(80, 60, 0));
    EXPECT_EQ(sprite.LocalRect(), (Rect{0, -32, 32, 32}));
    EXPECT_EQ(sprite.Object().Get<TouchBox>()->Size(), glm::vec3(32, 32, 0));
    EXPECT_TRUE(sprite.Object().Get<TouchBox>()->Meets(m_root->ToWorld({90, 50, -100}), {0, 0, 1}));
    EXPECT_FALSE(sprite.Object().Get<TouchBox>()->Meets(m_root->ToWorld({79, 50, -100}), {0, 0, 1}));
    sprite.SetSpriteName("no such sprite");
    Draw();
    EXPECT_EQ(At(90, 50), "000000");
}

TEST_F(UiDrawTest, LabelsTakeTheirTextsSizeAtOnce) {
    Label& label = AddLabel("12", 0, 0, 40);
    int width = label.Width();
    label.SetText("1234");
    EXPECT_NEAR(label.Width(), width * 2, 1);
    EXPECT_EQ(label.Height(), 40);
    label.SetOverflow(Label::Overflow::Clamp);
    // Now there is room for two digits. OffsetToFit() tells how many characters to skip at the
    // front for the end to be seen: 2 of "1234", none of "12".
    label.SetSize(width, 40);
    label.SetMaxLines(1);
    EXPECT_EQ(label.OffsetToFit("1234"), 2u);
    EXPECT_EQ(label.OffsetToFit("12"), 0u);
    EXPECT_EQ(label.VisibleEnd(), 2u);

    // A text that grows beyond the room kept for it is drawn whole.
    label.SetOverflow(Label::Overflow::ResizeFreely);
    for (const char* text : {"■", "■■■■■■■■■■■■", ""}) {
        label.SetText(text);
        Draw();
        // The square takes three bytes in UTF-8, so a size over 3 means that there is more than
        // one.
        bool isLong = std::string_view(text).size() > 3;
        EXPECT_EQ(At(20, -20), *text ? "ffffff" : "000000");
        EXPECT_EQ(At(label.Width() - 20, -20), *text ? "ffffff" : "000000") << isLong;
    }
}

TEST_F(UiDrawTest, TheCaretOfAnEmptyTextStandsWhereItsLettersWill) {
    Label& label = AddLabel("", 0, 0, 40);
    label.SetOverflow(Label::Overflow::Clamp);
    label.SetSize(200, 60);
    for (Pivot pivot : {Pivot::Left, Pivot::TopLeft, Pivot::BottomLeft}) {
        label.SetRawPivot(pivot);
        QuadList carets;
        for (const char* text : {"", "a"}) {
            label.SetText(text);
            label.FillCaret(0, {}, carets);
        }
        // Both carets went into one list. A quad has four corners, so 0 and 4 are the same corner
        // of the first and the second caret.
        EXPECT_EQ(carets.corners[0].position, carets.corners[4].position);
    }
}

TEST_F(UiDrawTest, TexturesShowTheirPartAndCamerasPictures) {
    auto texture = std::make_shared<Texture>(QuarterPicture(32));
    TextureWidget& widget = Scene::Create("Photo", m_root).Add<TextureWidget>();
    Draw();
    EXPECT_EQ(At(0, 0), "000000");  // nothing yet
    widget.SetTexture(texture);
    widget.SetUvRect({0.5f, 0, 0.5f, 0.5f});
    Draw();
    EXPECT_EQ(At(-45, -45), "00ff00");
    EXPECT_EQ(At(40, 40), "00ff00");
    widget.MakePixelPerfect();
    EXPECT_EQ(widget.Width(), 16);

    auto target = std::make_shared<RenderTarget>(64, 64);
    Camera& camera = Scene::Create("Portrait").Add<Camera>();
    camera.SetTarget(target);
    camera.SetBackground(UI_BLUE);
    camera.SetLayerMask(0);
    camera.SetDepth(-1);
    widget.SetTexture(target->Picture());
    widget.SetUvRect({0, 0, 1, 1});
    // MakePixelPerfect() has left the widget 16 wide, and the check at 45 needs the larger size
    // back.
    widget.SetSize(100, 100);
    Draw();
    EXPECT_EQ(At(45, 45), "0000ff");
}

TEST_F(UiDrawTest, AViewportKeepsACamerasPictureBetweenTwoObjects) {
    Camera& camera = Scene::Create("Figure Camera").Add<Camera>();
    camera.SetBackground(UI_GREEN);
    camera.SetLayerMask(0);
    camera.SetDepth(1);
    Viewport& viewport = camera.Object().Add<Viewport>();
    SceneObject &topLeft = Scene::Create("TopLeft", m_root), &bottomRight = Scene::Create("BottomRight", m_root);
    topLeft.SetLocalPosition({-100, 200, 0});
    bottomRight.SetLocalPosition({50, -40, 0});
    viewport.SetSourceCamera(m_root->GetInChildren<Camera>());
    viewport.SetCorners(topLeft, bottomRight);
    for (glm::ivec2 size : {glm::ivec2(1280, 720), glm::ivec2(720, 1280)}) {
        m_window.Resize(size.x, size.y);
        Draw();
        // The region runs from -100 to 50 and from -40 to 200, and is probed 3 units to either
        // side of its edges. In the window 720 wide that is about 1.7 pixels.
        EXPECT_EQ(At(-97, 197), "00ff00");
        EXPECT_EQ(At(47, -37), "00ff00");
        EXPECT_EQ(At(-103, 0), "000000");
        EXPECT_EQ(At(0, 203), "000000");
        EXPECT_EQ(At(53, 0), "000000");
    }
}

TEST_F(UiDrawTest, ADamagedAtlasNamesItsFile) {
    auto texture = std::make_shared<Texture>(Image(16, 16));
    // The sprite is 8 high at the top of a texture 16 high, so counted from the bottom it starts
    // at 16 - 0 - 8 = 8.
    auto good = Atlas::Parse(R"({"sprites": {"a": {"x": 0, "y": 0, "width": 4, "height": 8, "border": [1, 2, 3, 4]}}})",
                             texture, "good");
    ASSERT_TRUE(good->Find("a"));
    EXPECT_EQ(good->Find("a")->y, 8);  // descriptions count from the top
    EXPECT_EQ(good->Find("a")->borderBottom, 4);
    EXPECT_EQ(good->Find("b"), nullptr);
    // Cut-off JSON, no sprites at all, a sprite that ends at 10 + 8 = 18 in a texture 16 wide, and
    // a text in place of a number.
    for (const char* text : {"{", "{}", R"({"sprites": {"a": {"x": 10, "y": 0, "width": 8, "height": 8}}})",
                             R"({"sprites": {"a": {"x": "one"}}})"}) {
        try {
            Atlas::Parse(text, texture, "common.json");
            ADD_FAILURE() << text;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find("common.json"), std::string::npos);
        }
    }
}
