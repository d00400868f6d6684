/*
 * Checks the drawing code against a live GL context in an off-screen window, mostly by drawing
 * plain colours and comparing pixels read back as hex. PlainMaterial, Sheet and Draw form the
 * shortest way to a picture: a shader that multiplies a texture by a colour, a sheet over the
 * whole view, and one draw call. DriverCalls counts the GL calls made while a function runs, which
 * shows whether state that has not changed is sent again. The remaining tests concern the life of
 * textures across threads and windows, and need no drawing.
 */
#include <gtest/gtest.h>

#include "platform/render/gl.h"
#include "platform/render/gl_state.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/render/render_target.h"
#include "platform/render/window.h"
#include "platform/scene/log.h"
#include "support/driver_calls.h"

namespace {

const Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

// The digits are red, green, blue, alpha, and y = 0 is the bottom row.
std::string Hex(const Image& image, int x, int y) {
    const uint8_t* p = image.At(x, y);
    return fmt::format("{:02x}{:02x}{:02x}{:02x}", p[0], p[1], p[2], p[3]);
}

// A red picture with a green lower left corner.
Image CornerPicture(int width, int height) {
    Image image(width, height, RED);
    image.Fill(0, 0, width / 2, height / 2, GREEN);
    return image;
}

class RenderTest : public testing::Test {
protected:
    // The window is a member and outlives TearDown, so its context is still there to be asked for
    // errors.
    void TearDown() override { EXPECT_EQ(Gl::TakeErrors(), ""); }
    Window m_window{{.width = 64, .height = 32, .isOffScreen = true}};
};

void ClearScreen(const Color& color) {
    // A test may have left a render target bound, and the clear would then go there instead of to
    // the window.
    RenderTarget::BindScreen();
    Gl::g_state.Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT, {color.r, color.g, color.b, color.a});
}

std::shared_ptr<Material> PlainMaterial(std::shared_ptr<Texture> texture) {
    Shader::Register({.name = "Test/Plain",
                      .vertex = R"(in vec2 a_position; in vec2 a_uv; out vec2 v_uv;
                          void main() { v_uv = a_uv; gl_Position = vec4(a_position, 0.0, 1.0); })",
                      .fragment = R"(in vec2 v_uv; out vec4 color; uniform sampler2D _MainTex; uniform vec4 _Color;
                          void main() { color = texture(_MainTex, v_uv) * _Color; })",
                      .defaults = {{"_Color", {1, 1, 1, 1}}}});
    auto material = std::make_shared<Material>(Shader::Find("Test/Plain"));
    material->SetMainTexture(std::move(texture));
    return material;
}

// Two triangles over the whole picture.
std::unique_ptr<Mesh> Sheet() {
    // Each vertex is x, y, u, v: four floats, hence a stride of 16 bytes with the uv at byte 8.
    // The lower left corner has uv (0, 0), so a picture appears upright.
    const float vertices[] = {-1, -1, 0, 0, -1, 1, 0, 1, 1, 1, 1, 1, 1, -1, 1, 0};
    const uint32_t indices[] = {0, 1, 2, 0, 2, 3};
    const VertexField fields[] = {{VertexPart::Position, 2, VertexField::Type::Float, 0},
                                  {VertexPart::Uv, 2, VertexField::Type::Float, 8}};
    auto mesh = std::make_unique<Mesh>(fields, 16);
    mesh->SetVertices(vertices, 4);
    mesh->SetIndices(indices);
    return mesh;
}

void Draw(const Mesh& mesh, const Material& material) {
    ASSERT_TRUE(material.Use());
    mesh.Draw();
}

}  // namespace

TEST_F(RenderTest, WindowTakesAnySizeInBothOrientations) {
    ClearScreen(BLUE);
    // The far corner is read because it would keep another colour if the clear or the view did not
    // cover the whole window.
    EXPECT_EQ(Hex(m_window.Read(), 63, 31), "0000ffff");
    m_window.Resize(32, 200);
    ClearScreen(GREEN);
    Image picture = m_window.Read();
    EXPECT_EQ(picture.width, 32);
    EXPECT_EQ(Hex(picture, 31, 199), "00ff00ff");
    std::vector<InputEvent> events = m_window.TakeEvents();
    ASSERT_FALSE(events.empty());
    EXPECT_EQ(events.back().kind, InputEvent::Kind::Resize);
}

TEST(Image, KeepsItsPixelsThroughFilesAndNamesDamagedOnes) {
    Image image = CornerPicture(6, 4);
    image.Set(5, 3, {0, 0, 1, 0.5f});
    std::vector<uint8_t> png = image.ToPng();
    EXPECT_EQ(Image::Decode(png, "corner").pixels, image.pixels);
    // JPEG is lossy and has no alpha, so only the alpha digits are compared, and they must say
    // opaque.
    EXPECT_EQ(Hex(Image::Decode(CornerPicture(32, 32).ToJpeg(100), "corner"), 4, 4).substr(6), "ff");

    png.resize(png.size() / 2);
    try {
        Image::Decode(png, "icons/coin.png");
        FAIL() << "half a file was taken for a picture";
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("icons/coin.png"), std::string::npos);
    }
}

TEST(Image, ReadsEachRawFormat) {
    struct Case {
        PixelFormat format;
        std::vector<uint8_t> bytes;
        const char* pixel;
    };
    // Two-byte formats have the low byte first: E0 07 is 0x07E0, where only the green bits are
    // set, and 34 12 is 0x1234, whose digits are each doubled to fill a byte. A format with alpha
    // alone gives white. The same bytes are too few for two pixels, which must throw.
    for (const Case& c :
         {Case{PixelFormat::RGBA32, {1, 2, 3, 4}, "01020304"}, Case{PixelFormat::RGB24, {1, 2, 3}, "010203ff"},
          Case{PixelFormat::ARGB32, {4, 1, 2, 3}, "01020304"}, Case{PixelFormat::RGB565, {0xE0, 0x07}, "00ff00ff"},
          Case{PixelFormat::RGBA4444, {0x34, 0x12}, "11223344"}, Case{PixelFormat::Alpha8, {9}, "ffffff09"}}) {
        EXPECT_EQ(Hex(Image::FromRaw(c.format, 1, 1, c.bytes, "raw"), 0, 0), c.pixel);
        EXPECT_THROW(Image::FromRaw(c.format, 2, 1, c.bytes, "raw"), std::exception);
    }
}

TEST_F(RenderTest, AMeshShowsItsMaterialsTextureUpright) {
    auto texture = Texture::FromPicture(CornerPicture(8, 8).ToPng(), "corner");
    // Without blending between texels the pixels near the colour border stay pure and can be
    // compared exactly.
    texture->SetFilter(Texture::Filter::Nearest);
    std::shared_ptr<Material> material = PlainMaterial(texture);
    ASSERT_TRUE(material->GetShader());
    EXPECT_TRUE(material->Has("_Color"));
    EXPECT_FALSE(material->Has("_MatCap"));
    std::unique_ptr<Mesh> mesh = Sheet();

    // Into a target, and that target's picture into the window: nothing may be turned over on the way.
    RenderTarget target(16, 16);
    target.Bind();
    Draw(*mesh, *material);
    EXPECT_EQ(Hex(target.Picture()->Read(), 2, 2), "00ff00ff");

    ClearScreen(BLUE);
    // The copy gets its own texture and colour. The last check of this test makes sure that the
    // original's colour is still the default white.
    auto copy = material->Copy();
    copy->SetMainTexture(target.Picture());
    copy->Set("_Color", Color{1, 0.5f, 1, 1});
    Draw(*mesh, *copy);
    Image picture = m_window.Read();
    // The green quarter covers x below 32 and y below 16 of the window. Half of full green is 80
    // in hex, while red passes unchanged, so the other points show that neither axis was turned
    // over.
    EXPECT_EQ(Hex(picture, 5, 5), "008000ff");
    EXPECT_EQ(Hex(picture, 60, 5), "ff0000ff");
    EXPECT_EQ(Hex(picture, 5, 30), "ff0000ff");
    EXPECT_EQ(material->GetColor("_Color"), Color());
}

TEST_F(RenderTest, TheDriverHearsOnlyWhatChanges) {
    using Calls = std::map<std::string, int>;
    std::shared_ptr<Material> material = PlainMaterial(std::make_shared<Texture>(Image(4, 4, RED)));
    std::unique_ptr<Mesh> mesh = Sheet();
    auto callsToDraw = [&] {
        ClearScreen(BLUE);
        return DriverCalls([&] { Draw(*mesh, *material); });
    };
    // The first draw also has to send the program, the texture and the uniforms, so its calls are
    // not checked. From then on only the draw itself may reach the driver.
    callsToDraw();
    EXPECT_EQ(callsToDraw(), (Calls{{"glDrawElements", 1}}));
    EXPECT_EQ(Hex(m_window.Read(), 9, 9), "ff0000ff");

    material->Set("_Color", Color{0, 1, 1, 1});
    EXPECT_EQ(callsToDraw(), (Calls{{"glDrawElements", 1}, {"glUniform4fv", 1}}));
    // Red times a colour without red is black, which proves that the new value arrived with that
    // single call.
    EXPECT_EQ(Hex(m_window.Read(), 9, 9), "000000ff");

    // Filling a texture leaves alone what is drawn with.
    auto green = std::make_shared<Texture>(Image(4, 4, GREEN));
    // Filling the new texture needs a binding of its own, but the next draw must neither bind
    // again nor show green.
    EXPECT_EQ(callsToDraw(), (Calls{{"glDrawElements", 1}}));
    EXPECT_EQ(Hex(m_window.Read(), 9, 9), "000000ff");

    material->SetMainTexture(green);
    callsToDraw();
    EXPECT_EQ(Hex(m_window.Read(), 9, 9), "00ff00ff");
}

// Many drivers give it to the next texture, which must not pass for one that is bound already.
TEST_F(RenderTest, ADeletedTexturesNumberIsBoundAnew) {
    auto texture = std::make_unique<Texture>(Image(4, 4, RED));
    uint32_t number = texture->Id();
    auto callsToBind = [&] { return DriverCalls([&] { Gl::g_state.BindTexture(0, number); })["glBindTexture"]; };
    EXPECT_EQ(callsToBind(), 1);
    EXPECT_EQ(callsToBind(), 0);
    // Deleting the texture must also make the state forget its number. Otherwise the last count
    // would be 0 and a new texture with that number would never be bound.
    texture = nullptr;
    EXPECT_EQ(callsToBind(), 1);
}

TEST_F(RenderTest, AShaderMayBeAbsentOrBroken) {
    EXPECT_EQ(Shader::Find("No/Such"), nullptr);
    Shader::Register({.name = "Test/Broken", .vertex = "void main() { nonsense }", .fragment = "void main() {}"});
    std::string heard;
    int listener = Log::AddListener([&](const std::string& text, const std::string&, Log::Kind) { heard = text; });
    // Registering accepts the faulty source; the failure shows when the shader is looked up, as a
    // null result and a log line with its name.
    EXPECT_EQ(Shader::Find("Test/Broken"), nullptr);
    Log::RemoveListener(listener);
    EXPECT_NE(heard.find("Test/Broken"), std::string::npos);
    EXPECT_FALSE(Material().Use());
}

TEST_F(RenderTest, TexturesMayBeLetGoFromAnotherThreadOrAfterTheWindow) {
    auto first = std::make_shared<Texture>(Image(4, 4, RED));
    uint32_t id = first->Id();
    // The last reference goes on a thread that has no GL context, so the deletion must wait. The
    // texture still exists afterwards and disappears with the next Swap.
    std::thread([&] { first.reset(); }).join();
    EXPECT_TRUE(glIsTexture(id));
    m_window.Swap();
    EXPECT_FALSE(glIsTexture(id));
}

TEST(Render, AnOldWindowsTexturesDontTouchTheNextWindows) {
    auto window = std::make_unique<Window>(Window::Options{.width = 8, .height = 8, .isOffScreen = true});
    auto old = std::make_shared<Texture>(Image(4, 4, RED));
    window.reset();
    window = std::make_unique<Window>(Window::Options{.width = 8, .height = 8, .isOffScreen = true});
    std::vector<std::shared_ptr<Texture>> fresh;
    // Texture numbers are unique only within one context, so a fresh texture may well have the old
    // one's number. Making eight of them raises the chance, and releasing the old one must then
    // delete none of them.
    for (int i = 0; i < 8; ++i) fresh.push_back(std::make_shared<Texture>(Image(4, 4, GREEN)));
    old.reset();
    for (auto& texture : fresh) EXPECT_EQ(Hex(texture->Read(), 3, 3), "00ff00ff");
}
