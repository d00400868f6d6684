/*
 * Small components for trying out one feature each, driven by the engine's callbacks and sharing
 * no state with one another. Short work is done on the spot in OnStart, OnFrame or OnLateFrame.
 * What lasts longer than a frame, such as a download or a key's effect, runs as a Routine that
 * waits between its steps, while the frame callbacks go on beside it.
 */
#include "diag/test_components.h"

#include "assets/anti_cache.h"
#include "platform/device/device.h"
#include "platform/device/http.h"
#include "platform/device/settings.h"
#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"

REFLECT(Testing, Component, FIELDS(PositionOffset, FieldOfViewOffset, TagOffset))
REFLECT(CasheTest, Component, FIELDS(dataPath))
REFLECT(ClearUserData, Component, METHODS(ClearData))
REFLECT(TestKey, Component, FIELDS(m_Particle, m_Effect))
REFLECT(TestMaterialProperty, Component, FIELDS(color))
REFLECT(EmotionTest, Component, FIELDS(textLabel), METHODS(OnClick))
REFLECT(CameraRatio_Test, Component)
REFLECT(TEST_ActiveUI, Component)
REFLECT(ExceptionObject, Component)

constinit Ref<Testing> Testing::instance;

static constexpr Rect OVERLAY{0, 0, 500, 500};

CasheTest::CasheTest() : dataPath("http://" LIVE_CONTENT_ADDRESS "/updateinfo2.txt") {}

Routine CasheTest::Fetch() {
    while (true) {
        std::unique_ptr<HttpRequest> request = Http::Get(AntiCache::URLAntiCacheRandomizer(dataPath));
        co_await Until([&] { return request->IsDone(); });
        // Replaced only when an answer has come, so OnLateFrame goes on showing the last one while
        // the next request is under way.
        data = request->Body() + "\n" + AntiCache::URLAntiCacheRandomizer(dataPath);
        // Without this wait, requests that are done at once would keep the loop turning within a
        // single frame.
        co_await NextFrame();
    }
}

void CasheTest::OnLateFrame() {
    m_lines.Begin();
    m_lines.Draw(data, OVERLAY, 20, Color());
}

void ClearUserData::OnLateFrame() {
    m_lines.Begin();
    if (m_lines.Button("유저 정보 초기화!", OVERLAY)) ClearData();
}

void ClearUserData::ClearData() {
    // This also takes the AP, APJ and HideMode values that TestScene stores.
    Settings::DeleteAll();
}

void TestKey::OnFrame() {
    // Counts along with the keys: A is 0, S is 1, D is 2. Both lists need an entry at each of
    // these places, as the index isn't checked.
    size_t effect = 0;
    for (Key key : {Key::A, Key::S, Key::D}) {
        if (UiInput::WasPressed(key)) {
            m_Particle[effect]->Play();
            KeyPressEffect(m_Effect[effect]);
        }
        ++effect;
    }
}

Routine TestKey::KeyPressEffect(Ref<Sprite> _keyeffect) {
    SceneObject& object = _keyeffect->Object();
    _keyeffect->SetAlpha(1);
    object.SetLocalScale({1, 1, 0});
    // From 1 to 2.2 in steps of 0.1 takes about twelve waits; the fade below takes about ten.
    // Adding to the whole vector lets z grow from 0 as well.
    while (object.LocalScale().x < 2.2f) {
        co_await Seconds(0.02);
        object.SetLocalScale(object.LocalScale() + 0.1f);
    }
    while (_keyeffect->Alpha() > 0) {
        co_await Seconds(0.01);
        _keyeffect->SetAlpha(_keyeffect->Alpha() - 0.1f);
    }
}

void TestMaterialProperty::OnFrame() {
    if (!meshRen) meshRen = Object().Get<MeshRenderer>();
    meshRen->OwnMaterial()->Set("_Color", color);
}

void EmotionTest::OnClick() {
    keyboard = Device::Keyboard().Open({});
}

void EmotionTest::OnFrame() {
    if (!keyboard || !keyboard->isDone) return;
    textLabel->SetText(fmt::format("{} {}", keyboard->text, count++));
    // Letting go of the session makes each input count once; otherwise the label would be
    // rewritten and count raised in every frame.
    keyboard = nullptr;
}

void CameraRatio_Test::OnStart() {
    m_Cam = Object().Get<Camera>();
    // A square screen gives 0, so y is 0.265 and the height 0.45. At 1920 x 1080 it is about 0.78,
    // so y falls to about 0.086 and the height grows to about 0.84. The casts keep the division
    // from dropping the fraction.
    float wider = float(ScreenSize().x) / float(ScreenSize().y) - 1;
    Rect view = m_Cam->Viewport();
    m_Cam->SetViewport({view.x, 0.265f - 0.23f * wider, view.width, 0.45f + 0.5f * wider});
}

void TEST_ActiveUI::OnEnable() {
    Log::Error("UISprite Enable");
}
void TEST_ActiveUI::OnDisable() {
    Log::Error("UISprite Disable");
}

void ExceptionObject::OnStart() {
    Log::Info("{}", Scene::Find("NONE OBJECT")->Name());
}
