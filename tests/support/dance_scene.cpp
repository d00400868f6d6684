/*
 * Builds a small stage in code: two dancers on a tiled floor, a spotlight with a visible cone,
 * sparks, a portrait in the UI and a looping tune. Textures, floor, cone and sound are computed
 * here by the helpers. Create puts them together and hands back the parts that a caller may want
 * to reach. The dancers must come before the portrait camera, which hangs on the girl's skeleton
 * and sees her layer alone.
 */
#include "support/dance_scene.h"

#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/sound_data.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/light.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"

namespace {

// The colour function gets the middle of each pixel, from 0 to 1: with a width of 64 the first x
// is 0.5 / 64, about 0.008.
std::shared_ptr<Texture> Painted(int width, int height, const std::function<Color(float x, float y)>& color) {
    Image image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            image.Set(x, y, color((float(x) + 0.5f) / float(width), (float(y) + 0.5f) / float(height)));
    return std::make_shared<Texture>(image, "painted");
}

// Light from above and a little from the left, as one sees it on a ball.
std::shared_ptr<Texture> RoundLight() {
    return Painted(64, 64, [](float x, float y) {
        glm::vec3 normal(x * 2 - 1, y * 2 - 1, 0);
        // Outside the ball's outline the root would be of a negative number, so depth is held at 0
        // there.
        normal.z = std::sqrt(std::max(1 - glm::dot(normal, normal), 0.f));
        float light = glm::dot(normal, glm::normalize(glm::vec3(-0.4f, 0.8f, 0.6f)));
        // Stays near middle grey, 0.5, where the light is 0.55. Full light gives 0.5 + 0.0585 +
        // 0.2, about 0.76; the high power keeps the last part to a small bright spot.
        float grey = 0.5f + 0.13f * (light - 0.55f) + 0.2f * std::pow(std::max(light, 0.f), 24.f);
        return Color{grey, grey, grey, 1};
    });
}

// The size is half the edge: 8 makes a floor of 16 x 16 units. The texture coordinates run to 8 as
// well, so one repeat covers 2 units.
std::shared_ptr<Geometry> Floor(float size) {
    auto shape = std::make_shared<Geometry>("floor");
    shape->SetPositions({{-size, 0, -size}, {-size, 0, size}, {size, 0, size}, {size, 0, -size}});
    shape->SetNormals(std::vector<glm::vec3>(4, {0, 1, 0}));
    shape->SetUvs({{0, 0}, {0, size}, {size, size}, {size, 0}});
    shape->SetTriangles({0, 1, 2, 0, 2, 3});
    return shape;
}

// The light's visible cone, from its source down to the floor, fading towards it.
std::shared_ptr<Geometry> Cone(float length, float radius) {
    std::vector<glm::vec3> points;
    std::vector<Color> colors;
    std::vector<uint32_t> corners;
    constexpr uint32_t SIDES = 32;
    // One step more than there are sides: the last pair of points lies on the first and closes the
    // cone. That makes 66 points and 32 sides.
    for (uint32_t i = 0; i <= SIDES; ++i) {
        float angle = float(i) / SIDES * 6.2831853f;
        glm::vec3 round(std::cos(angle), std::sin(angle), 0);
        // Points come in pairs, even numbers at the narrow end and odd ones at the wide end, which
        // lies along z. The corners below rely on this: side 0 is the triangles 0, 1, 3 and 0, 3,
        // 2.
        points.insert(points.end(), {round * 0.05f, round * radius + glm::vec3(0, 0, length)});
        colors.insert(colors.end(), {Color{1, 1, 1, 0.9f}, Color{1, 1, 1, 0.15f}});
        if (i < SIDES) corners.insert(corners.end(), {i * 2, i * 2 + 1, i * 2 + 3, i * 2, i * 2 + 3, i * 2 + 2});
    }
    auto shape = std::make_shared<Geometry>("cone");
    shape->SetPositions(std::move(points));
    shape->SetColors(std::move(colors));
    shape->SetTriangles(std::move(corners));
    return shape;
}

MeshRenderer& Show(SceneObject& object, std::shared_ptr<Geometry> shape, const std::string& shader) {
    MeshRenderer& renderer = object.Add<MeshRenderer>();
    renderer.SetShape(std::move(shape));
    renderer.SetSharedMaterials({std::make_shared<Material>(Shader::Find(shader))});
    return renderer;
}

// The place also sets the turn: -0.75 gives 171 degrees and 0.75 gives 189, so the two are turned
// 9 degrees to opposite sides. The layer goes to the whole body, so that a camera can pick out one
// dancer.
DressedFigure Dancer(const FigureStyle& style, float x, const std::string& layer, const std::string& dance) {
    DressedFigure figure = DressedFigure::Create(style);
    figure.body->SetPosition({x, 0, 0});
    figure.body->SetEuler({0, 180 + x * 12, 0});
    figure.body->SetLayerDeep(Layers::Index(layer));
    figure.animator->Play(dance);
    std::shared_ptr<Texture> light = RoundLight();
    for (Ref<Renderer> renderer : figure.body->GetAllInChildren<Renderer>())
        for (const std::shared_ptr<Material>& material : renderer->Materials())
            if (material->Has("_MatCap")) material->Set("_MatCap", light);
    return figure;
}

ParticleSystem& Sparks() {
    SceneObject& object = Scene::Create("Sparks");
    object.SetPosition({0, 0.1f, 0.6f});
    object.SetEuler({-90, 0, 0});
    ParticleSystem& sparks = object.Add<ParticleSystem>();
    // A fixed seed, so that the sparks don't fall differently from run to run.
    sparks.main.seed = 5;
    sparks.main.startLifetime = {1.2f, 2.2f};
    sparks.main.startSpeed = {1, 2.2f};
    sparks.main.startSize = {0.05f, 0.14f};
    sparks.main.startColor = {1, 0.85f, 0.3f, 1};
    sparks.main.otherStartColor = {1, 0.4f, 0.8f, 1};
    sparks.main.gravity = 0.05f;
    sparks.emission.rate = 60;
    sparks.shape.radius = 1.6f;
    sparks.shape.angle = 12;
    sparks.size.isOn = true;
    std::shared_ptr<Material> material = std::make_shared<Material>(Shader::Find("Particles/Add"));
    // A soft dot: full in the middle, about 0.35 halfway out, and nothing from the rim on, so the
    // square's corners don't show.
    material->SetMainTexture(Painted(32, 32, [](float x, float y) {
        float far = glm::length(glm::vec2(x * 2 - 1, y * 2 - 1));
        return Color{1, 1, 1, std::pow(std::max(1 - far, 0.f), 1.5f)};
    }));
    object.Get<ParticleRenderer>()->SetSharedMaterials({material});
    return sparks;
}

// A frame with the face in it, and a name below.
void ShowPortrait(const std::shared_ptr<RenderTarget>& portrait) {
    SceneObject& root = Root::Create("UI Root", "UI", 10).Object();
    // Each widget gets its depth here; the portrait has 1 and so lies over the frame with 0.
    auto add = [&root](const char* name, glm::vec3 place, int depth) -> SceneObject& {
        SceneObject& object = Scene::Create(name, &root);
        object.SetLocalPosition(place);
        object.GetOrAdd<TextureWidget>().SetDepth(depth);
        return object;
    };
    TextureWidget& frame = *add("Frame", {500, 220, 0}, 0).Get<TextureWidget>();
    // 216 against the portrait's 200 leaves a border of 8 on each side.
    frame.SetSize(216, 216);
    frame.SetTexture(Texture::White());
    frame.SetColor({1, 0.55f, 0.75f, 1});
    TextureWidget& face = *add("Portrait", {500, 220, 0}, 1).Get<TextureWidget>();
    face.SetSize(200, 200);
    face.SetTexture(portrait->Picture());
    SceneObject& name = Scene::Create("Name", &root);
    name.SetLocalPosition({500, 88, 0});
    Label& label = name.Add<Label>();
    label.SetFontSize(30);
    label.SetText("Mina");
}

// Two seconds at 120 beats a minute: a drum on every beat, a bass, and a tune over it.
std::shared_ptr<AudioClip> Tune() {
    constexpr int RATE = 22050;
    constexpr std::array<float, 8> bass = {110, 110, 87.3f, 87.3f, 130.8f, 130.8f, 98, 98};
    // A pitch of 0 is a rest, since its sine stays 0.
    constexpr std::array<float, 16> tune = {440, 0, 523, 659, 349, 0, 523, 440, 392, 0, 523, 659, 587, 494, 392, 0};
    std::vector<SoundData::Frame> frames(RATE * 2);
    // Time stays just below 2 s, so time * 4 picks one of the 8 bass notes and time * 8 one of the
    // 16 tune notes, without running past the end. A longer clip needs longer tables.
    for (size_t i = 0; i < frames.size(); ++i) {
        float time = float(i) / RATE, beat = std::fmod(time, 0.5f), eighth = std::fmod(time, 0.125f);
        auto tone = [time](float pitch) { return std::sin(time * pitch * 6.2831853f); };
        // The drum's pitch starts near 89 Hz and drops quickly to 60, while its loudness dies away
        // within the beat.
        float sound = 0.5f * std::exp(-beat * 18) * std::sin(60 * 6.2831853f * beat + 6 * (1 - std::exp(-beat * 30)));
        sound += 0.2f * tone(bass[size_t(time * 4)]) * std::exp(-std::fmod(time, 0.25f) * 6);
        sound += 0.15f * tone(tune[size_t(time * 8)]) * std::exp(-eighth * 12);
        // The three voices reach at most 0.5 + 0.2 + 0.15 = 0.85, or 25500, which fits into 16
        // bits.
        frames[i].left = frames[i].right = int16_t(sound * 30000);
    }
    return std::make_shared<AudioClip>("tune", SoundWriter::ToWav(frames, RATE));
}

}  // namespace

DanceScene DanceScene::Create() {
    DanceScene scene;
    Lighting::SetAmbient({0.25f, 0.22f, 0.4f, 1});

    FigureStyle boy, girl;
    girl.height = 0.94f;
    girl.hasSkirt = true;
    girl.hair = {0.95f, 0.75f, 0.35f, 1};
    girl.top = {0.3f, 0.7f, 0.8f, 1};
    girl.legs = {0.9f, 0.4f, 0.6f, 1};
    scene.boy = Dancer(boy, -0.75f, "Player1", "Dance1");
    scene.girl = Dancer(girl, 0.75f, "Player2", "Dance2");

    MeshRenderer& floor = Show(Scene::Create("Floor"), Floor(8), "Lit/Texture");
    std::shared_ptr<Texture> tiles = Painted(64, 64, [](float x, float y) {
        bool isEven = (x < 0.5f) == (y < 0.5f);
        return isEven ? Color{0.55f, 0.5f, 0.75f, 1} : Color{0.42f, 0.38f, 0.62f, 1};
    });
    // The floor's coordinates go up to 8, so without repeating the tiles would not cover it.
    tiles->SetWrap(Texture::Wrap::Repeat);
    floor.OwnMaterial()->SetMainTexture(tiles);

    SceneObject& lamp = Scene::Create("Spotlight");
    lamp.SetPosition({0.3f, 4.2f, -0.6f});
    lamp.LookAt({0.75f, 0, 0});
    Light& light = lamp.Add<Light>();
    light.SetKind(LIGHT_KIND::SPOT);
    light.SetTint({1, 0.95f, 0.8f, 1});
    light.SetIntensity(2);
    light.SetSpotAngle(24);
    // The lamp is about 4.27 units from the point it looks at, so the cone ends just before the
    // floor. A radius of 0.88 over 4.2 opens about 11.8 degrees to each side, close to the light's
    // 24 across; change them together.
    MeshRenderer& cone = Show(lamp, Cone(4.2f, 0.88f), "Particles/Add");
    cone.OwnMaterial()->Set("_TintColor", Color{0.42f, 0.42f, 0.42f, 0.12f});

    scene.sparks = &Sparks();

    scene.camera = &Scene::Create("Camera").Add<Camera>();
    scene.camera->Object().SetTag("MainCamera");
    // Leaves out the UI layer, where ShowPortrait puts its root, so the stage picture doesn't hold
    // the widgets a second time.
    scene.camera->SetLayerMask(~Layers::Mask({"UI"}));
    scene.camera->SetBackground({0.07f, 0.05f, 0.16f, 1});
    scene.camera->SetFieldOfView(30);
    scene.camera->Object().SetPosition({0, 1.5f, -5.4f});
    scene.camera->Object().LookAt({0, 0.95f, 0});

    // The same 200 x 200 as the portrait's widget, so that the picture isn't stretched.
    scene.portrait = std::make_shared<RenderTarget>(200, 200, "portrait");
    // As a child of the pelvis it moves along with the dance. The half turn set below makes it
    // look back at her from 2 units away.
    scene.portraitCamera =
        &Scene::Create("PortraitCamera", scene.girl.body->FindChild("Bip01/Bip01 Pelvis")).Add<Camera>();
    scene.portraitCamera->SetLayerMask(Layers::Mask({"Player2"}));
    scene.portraitCamera->SetBackground({0.95f, 0.8f, 0.9f, 1});
    scene.portraitCamera->SetOrthographic(true);
    scene.portraitCamera->SetOrthographicSize(0.32f);
    scene.portraitCamera->SetDepth(-10);
    scene.portraitCamera->SetTarget(scene.portrait);
    scene.portraitCamera->Object().SetLocalPosition({0, 0.6f, 2});
    scene.portraitCamera->Object().SetLocalEuler({0, 180, 0});
    ShowPortrait(scene.portrait);

    scene.music = &Scene::Create("Music").Add<AudioSource>();
    scene.music->SetClip(Tune());
    // The clip is exactly four beats long, so the loop goes on in time.
    scene.music->SetLoop(true);
    scene.music->Play();
    return scene;
}
