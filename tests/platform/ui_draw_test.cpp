#include <gtest/gtest.h>

#include "platform/render/camera.h"
#include "platform/render/gl.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"

namespace {

const Color UI_RED{1, 0, 0, 1}, UI_GREEN{0, 1, 0, 1}, UI_BLUE{0, 0, 1, 1}, UI_YELLOW{1, 1, 0, 1};

// Four colours, one a quarter: red lower left, green lower right, blue upper left, yellow upper right.
Image QuarterPicture(int size) {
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
        m_atlas->GetTexture()->SetFilter(Texture::Filter::Nearest);
    }
    ~UiDrawTest() override {
        Engine::Clear();
        Time::UseRealClock();
        EXPECT_EQ(Gl::TakeErrors(), "");
    }

    Sprite& AddSprite(const char* sprite, int x, int y, int width, int height, SceneObject* parent = nullptr) {
        Sprite& made = Scene::Create(sprite, parent ? parent : m_root).Add<Sprite>();
        made.SetAtlas(m_atlas);
        made.SetSpriteName(sprite);
        made.SetSize(width, height);
        made.Object().SetLocalPosition({x, y, 0});
        made.Object().SetLocalScale(glm::vec3(1));
        return made;
    }
    Label& AddLabel(const std::string& text, int x, int y, int size = 24, Pivot pivot = Pivot::TopLeft) {
        Label& label = Scene::Create("Label", m_root).Add<Label>();
        label.Object().SetLocalPosition({x, y, 0});
        label.Object().SetLocalScale(glm::vec3(1));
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
        if (const char* folder = std::getenv("PICTURES"))
            m_picture.SavePng(
                fmt::format("{}/{}.png", folder, testing::UnitTest::GetInstance()->current_test_info()->name()));
    }
    // The colour at a place in interface units, as letters of its bright channels.
    std::string At(int x, int y) {
        glm::vec2 units = m_root->Get<Root>()->Size();
        float scale = float(m_picture.width) / units.x;
        const uint8_t* p = m_picture.At(int(float(m_picture.width) / 2 + (float(x) + 0.5f) * scale),
                                        int(float(m_picture.height) / 2 + (float(y) + 0.5f) * scale));
        return fmt::format("{:02x}{:02x}{:02x}", p[0], p[1], p[2]);
    }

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
    Sprite& tiled = AddSprite("quarters", 200, 200, 80, 80);
    tiled.SetType(Sprite::Type::Tiled);
    std::array<Sprite*, 5> filled;
    for (int i = 0; i < 5; ++i) {
        filled[size_t(i)] = &AddSprite("white", -400 + i * 200, 0, 100, 100);
        filled[size_t(i)]->SetType(Sprite::Type::Filled);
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
}

TEST_F(UiDrawTest, LabelsOfEveryKind) {
    AddLabel("안녕하세요! 퀘이베라 Hello, World 0123456789", -620, 340, 24);
    AddLabel("Tiếng Việt: Xin chào, tôi là người Việt Nam", -620, 300, 24).SetFont(LoadAsset<Font>("NotoSans"));
    AddLabel("สวัสดีครับ ยินดีต้อนรับสู่เกมเต้นรำ", -620, 260, 24).SetFont(LoadAsset<Font>("NotoSansThai"));
    AddLabel(
        "[ff8080]red[-] [b]bold 굵게[/b] [i]italic[/i] [u]under[/u] [s]struck[/s] x[sup]2[/sup] H[sub]2[/sub]O "
        "[url=name]link[/url] [x]",
        -620, 220, 24);
    AddLabel("Shadow 그림자", -620, 180, 32).SetEffect(Label::Effect::Shadow, UI_RED, {2, 2});
    AddLabel("Outline 외곽선", -320, 180, 32).SetEffect(Label::Effect::Outline8, UI_BLUE, {2, 2});
    AddLabel("Gradient 그라데이션", 0, 180, 32).SetGradient(true, UI_YELLOW, UI_RED);
    AddLabel("작은 글씨 small text 12", 0, 340, 12);
    AddLabel("중간 글씨 medium text 16", 0, 320, 16);
    const char* text =
        "여러 줄로 나뉘는 긴 문장입니다. A long text that is broken into several lines of the same width.";
    int x = -620;
    for (auto alignment :
         {Label::Alignment::Left, Label::Alignment::Center, Label::Alignment::Right, Label::Alignment::Justified}) {
        AddSprite("white", x + 130, -20, 260, 200).SetColor({0.2f, 0.2f, 0.3f, 1});
        Label& label = AddLabel(text, x, 80, 24);
        label.SetDepth(1);
        label.SetOverflow(Label::Overflow::ResizeHeight);
        label.SetWidth(260);
        label.SetAlignment(alignment);
        x += 300;
    }
    x = -500;
    for (auto overflow : {Label::Overflow::ShrinkToFit, Label::Overflow::Clamp}) {
        for (int lines : {0, 1}) {
            AddSprite("white", x, -230, 240, 80).SetColor({0.2f, 0.3f, 0.2f, 1});
            Label& label = AddLabel(text, x, -230, 28, Pivot::Center);
            label.SetDepth(1);
            label.SetOverflow(overflow);
            label.SetMaxLines(lines);
            label.SetSize(240, 80);
            x += 300;
        }
    }
    Draw();
}
