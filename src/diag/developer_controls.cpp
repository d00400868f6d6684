/*
 * Connects small on-screen test aids to settings and scene objects. The components work apart from
 * each other: DevelopMode puts its inputs into static values, FPS measures frames and meshes, and
 * the rest act on a call or keep a number in Settings. Typed numbers pass through NumberIn, which
 * throws before anything is stored, so a bad entry leaves the old value standing.
 */
#include "diag/developer_controls.h"

#include "avatar/model/char_info.h"
#include "core/widgets/toggle_buttons.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/scene/time.h"
#include "platform/stage/geometry.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/judge_types.h"

REFLECT(DevelopMode, Component, FIELDS(JumpBeat, EscapeButton, AutoMode),
        METHODS(OnClick, Open, Close, SetJumpBeat, SetEscapeButton, SetAutoMode, SetMissionJudge))
REFLECT(FPS, Component, FIELDS(FPSInterval, m_TrisInterval, m_Label))
REFLECT(TempQuit, Component, METHODS(OnClick))
REFLECT(ChangeTemp, Component, FIELDS(m_input), METHODS(ChangeTime))
REFLECT(CharScale, Component, FIELDS(m_Type1), METHODS(OnClick))

static int NumberIn(InputField& field) {
    std::string text = field.Value();
    std::optional<int32_t> number = Culture::ParseInt(text);
    if (!number) throw Error(fmt::format("\"{}\" is no number", text));
    return *number;
}

void DevelopMode::OnCreate() {
    m_MainPanel = Object().GetInParents<Panel>(true);
    m_MainPanel->SetAlpha(0.01f);
    Object().SetLocalPosition({640, -360, 0});
    Object().SetLocalScale(glm::vec3(0.1f));
}

void DevelopMode::OnClick() {
    constexpr int TAPS = 7;
    // The count starts at 1, so six taps raise it to 7 and the seventh gets past this test. It
    // isn't reset: from then on each tap opens the panel at full size.
    if (m_TouchCount < TAPS) {
        ++m_TouchCount;
        return;
    }
    Object().SetLocalPosition({0, 0, 0});
    Object().SetLocalScale(glm::vec3(1));
    Open();
}

void DevelopMode::Open() {
    m_MainPanel->SetAlpha(1);
}
void DevelopMode::Close() {
    m_MainPanel->SetAlpha(0);
}
void DevelopMode::SetJumpBeat() {
    g_JumpBeat = NumberIn(*JumpBeat);
}
void DevelopMode::SetEscapeButton() {
    g_ActiveEscapeButton = EscapeButton->IsOpen();
}
void DevelopMode::SetAutoMode() {
    g_ActiveAutoMode = AutoMode->IsOpen();
}

void FPS::OnStart() {
    timeLeft = FPSInterval;
}

void FPS::OnFrame() {
    float delta = Time::Delta();
    // A frame of no length would divide by zero below.
    if (delta <= 0) return;
    timeLeft -= delta;
    // Sums the rate of each frame, so the result is a mean of rates: at scale 1, frames of 0.01 s
    // and 0.03 s give (100 + 33.3) / 2, about 66.7.
    accum += Time::Scale() / delta;
    ++frames;
    if (timeLeft > 0) return;
    float rate = accum / float(frames);
    m_Label->SetText(fmt::format("FPS : {:.2f}", rate));
    m_Label->SetColor(rate < 10 ? Color{1, 0, 0, 1} : rate < 30 ? Color::Hex(0xFFEB04FF) : Color{0, 1, 0, 1});
    accum = 0;
    frames = 0;
    timeLeft = FPSInterval;
}

Routine FPS::CheckTris() {
    auto add = [this](const std::shared_ptr<Geometry>& shape) {
        if (!shape) return;
        m_Vertices += int(shape->Positions().size());
        m_Tris += int(shape->Triangles().size() / 3);
    };
    // Has no end of its own. The counts are zeroed and filled without a pause in between, and a
    // shape that two renderers share counts twice.
    while (true) {
        m_Vertices = m_Tris = 0;
        for (Ref<MeshRenderer> mesh : Scene::FindAll<MeshRenderer>()) add(mesh->Shape());
        for (Ref<SkinnedRenderer> mesh : Scene::FindAll<SkinnedRenderer>()) add(mesh->Shape());
        co_await Seconds(m_TrisInterval);
    }
}

void TempQuit::OnClick() {
    if (auto loop = Scene::FindFirst<InGameManager_Classic>()) loop->IngameQuit();
}

void ChangeTemp::OnCreate() {
    // The default is stored only while there is no entry; afterwards the stored number replaces
    // it.
    if (!Settings::Has("TempTime")) Settings::SetInt("TempTime", Time);
    Time = Settings::GetInt("TempTime", Time);
    m_input->SetValue(std::to_string(Time));
}

void ChangeTemp::ChangeTime() {
    Time = NumberIn(*m_input);
    Settings::SetInt("TempTime", Time);
}

void CharScale::OnClick() {
    for (auto avatar : Scene::FindAll<CharInfo>()) avatar->Object().SetLocalScale(glm::vec3(m_Type1 ? 1.2f : 1));
}
