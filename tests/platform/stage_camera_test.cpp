/*
 * Draws small scenes into an off-screen window of 64 by 32 pixels and compares single pixels with
 * colours worked out beforehand. The flat camera looks along +z and sees four units by two, so 16
 * pixels make one unit and x = 0 lies at column 32. Most tests change one setting, draw again and
 * look at the same pixel. Those on coordinates, shaking and virtual cameras need no picture and
 * compare positions instead.
 */
#include <gtest/gtest.h>

#include "platform/render/gl.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/camera_effect.h"
#include "platform/stage/light.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/virtual_camera.h"

namespace {

// Gives red, green and blue as six hex digits, so a failed test shows both colours in readable
// form. Alpha is left out. Rows count from the bottom.
std::string PixelAt(const Image& image, int x, int y) {
    const uint8_t* p = image.At(x, y);
    return fmt::format("{:02x}{:02x}{:02x}", p[0], p[1], p[2]);
}

// The window is a member, so it exists before SetUp runs and outlasts TearDown, in which the scene
// is cleared.
class StageCamera : public testing::Test {
protected:
    void SetUp() override {
        Engine::Clear();
        Time::UseManualClock(0);
        m_camera = Scene::Create("Camera").Add<Camera>();
        m_camera->SetOrthographic(true);
    }
    void TearDown() override {
        // Any test here also fails if its drawing left a GL error behind.
        EXPECT_EQ(Gl::TakeErrors(), "");
        // Light maps belong to no scene object and would otherwise still be set in the next test.
        Lighting::SetLightMaps({});
        Engine::Clear();
    }

    // A square that fills the picture's right half, at a distance of 5.
    MeshRenderer& Square(const std::string& shader) {
        auto shape = std::make_shared<Geometry>("square");
        shape->SetPositions({{0, -1, 5}, {0, 1, 5}, {2, 1, 5}, {2, -1, 5}});
        // The normals point to -z, back at the camera, so a light that shines along +z meets the
        // square head-on.
        shape->SetNormals(std::vector<glm::vec3>(4, {0, 0, -1}));
        shape->SetColors(std::vector<Color>(4));
        // The second set of coordinates is the one that light maps are read with.
        shape->SetUvs2({{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        shape->SetTriangles({0, 1, 2, 0, 2, 3});
        MeshRenderer& renderer = Scene::Create("Square").Add<MeshRenderer>();
        renderer.SetShape(shape);
        renderer.SetMaterial(std::make_shared<Material>(Shader::Find(shader)));
        return renderer;
    }
    Image Draw() {
        Camera::RenderAll();
        return m_window.Read();
    }

    Window m_window{{.width = 64, .height = 32, .isOffScreen = true}};
    Ref<Camera> m_camera;
};

}  // namespace

TEST_F(StageCamera, PointsGoToTheScreenAndBack) {
    SceneObject& eye = m_camera->Object();
    eye.SetPosition({1, 2, 3});
    eye.SetEuler({10, 120, 0});
    // The right half of the window is 32 pixels wide and starts at column 32, so its middle is at
    // (48, 16). The third number of a screen point is the distance in front of the camera, here 7.
    m_camera->SetViewport({0.5f, 0, 0.5f, 1});
    for (bool isFlat : {false, true}) {
        m_camera->SetOrthographic(isFlat);
        m_camera->SetOrthographicSize(4);
        EXPECT_LT(glm::distance(m_camera->WorldToScreen(eye.Position() + eye.Forward() * 7.f), {48, 16, 7}), 0.001f);
        glm::vec3 point = eye.Position() + eye.Forward() * 5.f + eye.Right() * 1.5f + eye.Up() * 0.5f;
        glm::vec3 screen = m_camera->WorldToScreen(point);
        EXPECT_GT(screen.x, 48);
        EXPECT_GT(screen.y, 16);
        EXPECT_LT(glm::distance(m_camera->ScreenToWorld(screen), point), 0.001f);
        EXPECT_LT(glm::distance(m_camera->ViewportToWorld(m_camera->WorldToViewport(point)), point), 0.001f);
        // Going along the ray by the distance to the point only arrives there if the direction has
        // length 1 and the ray really passes through the pixel.
        Ray ray = m_camera->ScreenRay(screen);
        glm::vec3 way = point - ray.origin;
        EXPECT_LT(glm::distance(ray.origin + ray.direction * glm::length(way), point), 0.001f);
    }
}

TEST_F(StageCamera, EffectsChangeTheFinishedPicture) {
    m_camera->SetBackground({1, 0, 0, 1});
    Square("Unlit/Texture").OwnMaterial()->Set("_Color", Color{0, 0, 1, 1});
    GrayscaleEffect& grey = m_camera->Object().Add<GrayscaleEffect>();
    grey.SetAmount(0);
    EXPECT_EQ(PixelAt(Draw(), 5, 5), "ff0000");
    // Red weighs 0.299 in the grey and blue 0.114: 255 * 0.299 = 76, or 4c, and 255 * 0.114 = 29,
    // or 1d. At half the amount red is mixed evenly with its grey, (255 + 76) / 2 = 166, or a6,
    // and the other channels get 38, or 26.
    grey.SetAmount(1);
    EXPECT_EQ(PixelAt(Draw(), 5, 5), "4c4c4c");
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "1d1d1d");
    grey.SetAmount(0.5f);
    EXPECT_EQ(PixelAt(Draw(), 5, 5), "a62626");
    grey.SetEnabled(false);

    // Three blocks across: the middle one takes the colour at its centre.
    PixelateEffect& blocks = m_camera->Object().Add<PixelateEffect>();
    // A block is 64 / 3 = 21.3 pixels wide, so columns 23 and 40 share the middle one. Its centre
    // lies just on the edge between red and blue, which is why the two are compared with each
    // other and not with a colour.
    blocks.SetBlockCount(3);
    Image picture = Draw();
    EXPECT_EQ(PixelAt(picture, 20, 5), "ff0000");
    EXPECT_EQ(PixelAt(picture, 23, 5), PixelAt(picture, 40, 5));
    EXPECT_EQ(PixelAt(picture, 45, 5), "0000ff");

    // Another camera's picture is not its business.
    blocks.SetEnabled(false);
    grey.SetEnabled(true);
    grey.SetAmount(1);
    Camera& corner = Scene::Create("Corner").Add<Camera>();
    // The greater depth draws this camera later, over the first one's picture. It shows no
    // objects, only its green background in the lower left 16 by 16 pixels.
    corner.SetDepth(1);
    corner.SetLayerMask(0);
    corner.SetBackground({0, 1, 0, 1});
    corner.SetViewport({0, 0, 0.25f, 0.5f});
    picture = Draw();
    EXPECT_EQ(PixelAt(picture, 5, 5), "00ff00");
    EXPECT_EQ(PixelAt(picture, 5, 20), "4c4c4c");
}

TEST_F(StageCamera, SeveralSamplesSmoothEdgesInTargetsAndBehindEffectsToo) {
    // Counts the pixels that are neither background nor square. Black is let through because the
    // viewport leaves the left quarter of the window unpainted.
    auto mixedPixels = [](const Image& image) {
        int count = 0;
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x)
                count += !std::set<std::string>{"ff0000", "0000ff", "000000"}.contains(PixelAt(image, x, y));
        return count;
    };
    m_camera->SetBackground({1, 0, 0, 1});
    m_camera->Object().SetEuler({0, 0, 20});  // the square's edge slants
    m_camera->SetViewport({0.25f, 0, 0.75f, 1});
    Square("Unlit/Texture").OwnMaterial()->Set("_Color", Color{0, 0, 1, 1});
    EXPECT_EQ(mixedPixels(Draw()), 0);
    // With one sample a pixel belongs wholly to one side of the slanting edge. With four, pixels
    // on the edge mix both colours.
    m_window.SetSamples(4);
    EXPECT_GT(mixedPixels(Draw()), 10);

    GrayscaleEffect& grey = m_camera->Object().Add<GrayscaleEffect>();
    grey.SetAmount(1);
    // The viewport starts at column 16, so column 18 is turned grey while column 5 has to stay
    // black.
    EXPECT_EQ(PixelAt(Draw(), 18, 5), "4c4c4c");
    EXPECT_EQ(PixelAt(Draw(), 5, 5), "000000");
    grey.SetEnabled(false);

    // The picture now goes to the target, so what Draw returns from the window is of no use here
    // and the target is read instead.
    m_camera->SetTarget(std::make_shared<RenderTarget>(64, 32));
    Draw();
    EXPECT_GT(mixedPixels(m_camera->Target()->Picture()->Read()), 10);
}

TEST_F(StageCamera, PointsThatCodeRewritesShowAtOnce) {
    MeshRenderer& square = Square("Unlit/VertexColor");
    Geometry& shape = *square.Shape();
    shape.SetChangedOften(true);
    // With an alpha of 0 the yellow can't be seen. The second set differs only in alpha, so the
    // pixel turns yellow only if the new colours reach the drawing.
    shape.SetColors(std::vector<Color>(4, {1, 1, 0, 0}));
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "000000");
    shape.SetColors(std::vector<Color>(4, {1, 1, 0, 1}));
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "ffff00");
    // Fewer points than the triangles need: nothing is drawn, and nothing is read beyond them.
    shape.SetPositions({{0, 0, 5}});
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "000000");
    shape.SetTriangles({});
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "000000");
}

TEST_F(StageCamera, LightsAndLightMapsReachTheShadersThatAskForThem) {
    // An ambient of 0.2 gives 51, or 33 in hex. The sun adds 0.6 to red alone, which makes 0.8, or
    // cc.
    Lighting::SetAmbient({0.2f, 0.2f, 0.2f, 1});
    MeshRenderer& square = Square("Lit/Texture");
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "333333");
    Light& sun = Scene::Create("Sun").Add<Light>();
    sun.SetTint({0.6f, 0, 0, 1});
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "cc3333") << "it shines along +z, straight onto the square";
    sun.Object().SetEuler({0, 180, 0});
    EXPECT_EQ(PixelAt(Draw(), 60, 5), "333333");
    sun.SetKind(LIGHT_KIND::SPOT);
    // The angle spans the whole cone: 10 degrees to each side, a circle of radius 0.88 at distance
    // 5. Pixel (48, 16) is at its centre, and (62, 1) is about 1.3 units away from it.
    sun.SetSpotAngle(20);
    sun.Object().SetEuler({0, 0, 0});
    sun.Object().SetPosition({1, 0, 0});
    Image picture = Draw();
    EXPECT_NE(PixelAt(picture, 48, 16), "333333") << "inside the cone";
    EXPECT_EQ(PixelAt(picture, 62, 1), "333333") << "outside";

    Image baked(2, 1, {1, 1, 1, 1});
    baked.Set(1, 0, {0, 0.2f, 0, 1});
    square.SetMaterial(std::make_shared<Material>(Shader::Find("Unlit/Light Map")));
    Lighting::SetLightMaps({{std::make_shared<Texture>(baked, "baked"), nullptr}});
    EXPECT_EQ(PixelAt(Draw(), 34, 5), "ffffff");
    // The first two numbers scale the square's coordinates and the last two shift them. A scale of
    // 0 brings all points to (1, 0.5), the green end of the map.
    square.SetLightMap(0, {0, 0, 1, 0.5f});
    EXPECT_EQ(PixelAt(Draw(), 34, 5), "003300") << "its place on the map is the right end";
}

TEST_F(StageCamera, ParticlesShowTheFrameOfTheirAge) {
    // The material's text below names this texture, so it has to be registered before the material
    // is read. Nearest filtering keeps neighbouring frames from mixing.
    NamedAssets<Texture>::Add("test/frames", [] {
        // Two rows of two: the third frame is the lower left one.
        Image sheet(4, 4, {0, 0, 0, 1});
        sheet.Fill(0, 2, 2, 2, {1, 0, 0, 1});
        sheet.Fill(0, 0, 2, 2, {0, 0, 1, 1});
        auto texture = std::make_shared<Texture>(sheet, "frames");
        texture->SetFilter(Texture::Filter::Nearest);
        return texture;
    }());
    ParticleSystem& system = Scene::Create("Sparks").Add<ParticleSystem>();
    system.Object().SetPosition({0, 0, 5});
    // Without emission and shape, the one particle from Emit is the only one, and it stays in the
    // middle.
    system.emission.isOn = system.shape.isOn = false;
    system.main.startSpeed = 0;
    system.main.startSize = 2;
    system.main.startLifetime = 1;
    system.sheet.isOn = true;
    system.sheet.columns = system.sheet.rows = 2;
    system.Object().Get<ParticleRenderer>()->SetMaterial(
        Material::FromJson(R"({"shader": "Particles/Blend", "queue": 3050, "_MainTex": "test/frames"})", "sparks"));
    system.Emit(1);
    // At a tenth of its life the particle shows the first of four frames, red. At 0.6 it has come
    // to 0.6 * 4 = 2.4, the third frame, blue. At 1.1 it has outlived its second and is gone.
    system.Advance(0.1f);
    EXPECT_EQ(PixelAt(Draw(), 32, 16), "ff0000");
    system.Advance(0.5f);
    Image picture = Draw();
    EXPECT_EQ(PixelAt(picture, 32, 16), "0000ff");
    EXPECT_EQ(PixelAt(picture, 10, 16), "000000") << "it is two units wide and the picture four";
    system.Advance(0.5f);
    EXPECT_EQ(PixelAt(Draw(), 32, 16), "000000");
    NamedAssets<Texture>::Remove("test/frames");
    EXPECT_THROW(Material::FromJson(R"({"shader": "No/Such"})", "sparks"), std::exception);
}

TEST_F(StageCamera, ShakesAroundItsPlaceAndComesBackExactly) {
    SceneObject& object = m_camera->Object();
    // These numbers have no exact float form, so adding an offset and taking it off again could
    // leave a small error. The last check asks for exactly the same position.
    glm::vec3 home(0.1f, 1.7f, -3.3f);
    object.SetLocalPosition(home);
    ScreenShake& shake = object.Add<ScreenShake>();
    shake.Shake(0.3f, 0.6f);
    float farthest = 0;
    for (int i = 0; i < 11; ++i) {
        Engine::Step(0.05);
        farthest = std::max(farthest, glm::distance(object.LocalPosition(), home));
        // Starts again while the camera is off its place: that place must not become the new home,
        // and the two shakes must not add up beyond 0.3. Both end at 0.6 seconds, before the last
        // step gets to 0.65.
        if (i == 5) shake.Shake(0.3f, 0.3f);
    }
    EXPECT_GT(farthest, 0.05f);
    EXPECT_LE(farthest, 0.3001f);
    Engine::Step(0.1);
    EXPECT_FALSE(shake.IsShaking());
    EXPECT_EQ(object.LocalPosition(), home);
}

TEST_F(StageCamera, VirtualCameraFollowsLooksAndLetsGo) {
    CameraBrain& brain = m_camera->Object().Add<CameraBrain>();
    SceneObject& runner = Scene::Create("Runner");
    SceneObject& head = Scene::Create("Head", &runner);
    VirtualCamera& filming = Scene::Create("Filming").Add<VirtualCamera>();
    filming.Object().SetPosition({0, 0, -4});
    // The distance kept to the runner is the one from before it moves, (0, 0, -4), so the place
    // has to be set before. With the runner at (3, 0, 0) the camera gets to (3, 0, -4), and the
    // head at (3, 4, 0) is seen along (0, 1, 1).
    filming.SetFollow(runner);
    filming.SetLookAt(head);
    filming.SetFieldOfView(25);
    runner.SetPosition({3, 0, 0});
    head.SetLocalPosition({0, 4, 0});
    Engine::Step(0.1);
    SceneObject& eye = m_camera->Object();
    EXPECT_LT(glm::distance(eye.Position(), {3, 0, -4}), 1e-4f);
    EXPECT_LT(glm::distance(eye.Forward(), glm::normalize(glm::vec3(0, 1, 1))), 1e-4f);
    EXPECT_EQ(m_camera->FieldOfView(), 25);

    filming.SetFollow(nullptr);
    filming.SetLookAt(nullptr);
    runner.SetPosition({9, 9, 9});
    Engine::Step(0.1);
    EXPECT_LT(glm::distance(eye.Position(), {3, 0, -4}), 1e-4f) << "it stops where it is";
    filming.SetShake({.distance = 0.1f, .degrees = 1, .frequency = 1});
    Engine::Step(0.1);
    float off = glm::distance(eye.Position(), {3, 0, -4});
    EXPECT_GT(off, 0);
    EXPECT_LT(off, 0.2f);
    // The shake is laid over the camera's place without changing it, so ending it leads back to
    // the same spot.
    filming.SetShake({});
    Engine::Step(0.1);
    EXPECT_LT(glm::distance(eye.Position(), {3, 0, -4}), 1e-4f);

    // A better placed one takes over; without the brain the camera stays.
    VirtualCamera& other = Scene::Create("Other").Add<VirtualCamera>();
    other.SetPriority(1);
    Engine::Step(0.1);
    EXPECT_LT(glm::length(eye.Position()), 1e-4f);
    // With the brain off, moving the virtual camera no longer reaches the real one, which stays at
    // the origin.
    brain.SetEnabled(false);
    other.Object().SetPosition({1, 1, 1});
    Engine::Step(0.1);
    EXPECT_LT(glm::length(eye.Position()), 1e-4f);
}
