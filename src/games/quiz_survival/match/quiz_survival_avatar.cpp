/*
 * Puts the player's avatar on the quiz stage, lets it react to the game and keeps a camera on it.
 * Until AddChar has filled m_CharInfo and m_CharCtrl, the reactions do nothing and the heights
 * count as 0. SetCamera has to come before a zoom or a vertical drag, which use the camera without
 * asking for it. Whenever these two move the camera, they finish with CheckLimit.
 */
#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"

// Fields of view, in degrees.
static constexpr float m_MaxZoom = 13, m_MinZoom = 26, PLAIN_VIEW = 25;

SceneObject& IngameManager_QuizSurvival::AddChar() {
    SceneObject& avatar = Scene::Create(PlayerInfo::Inst()->m_Nickname);
    SceneManager::Inst()->AddObject(avatar);
    m_CharInfo = avatar.Add<CharInfo>();
    m_CharCtrl = avatar.Add<CharCtrl>();
    CustomFunction::InputCharInfo(*m_CharInfo, *PlayerInfo::Inst()->GetUserInfo(), false, false);
    return avatar;
}

// Also true before AddChar, so waiting for false covers both the avatar's creation and its
// loading.
bool IngameManager_QuizSurvival::CharRndering() const {
    return !m_CharInfo || m_CharInfo->NowLoading();
}

void IngameManager_QuizSurvival::ShoesHeight() {
    if (m_CharInfo) m_CharInfo->Object().Translate({0, m_CharInfo->ShoesHeight(), 0}, false);
}

// ---- What it does. Who is out doesn't react any more.

void IngameManager_QuizSurvival::PlayEmotion(const std::string& name) {
    if (m_CharCtrl) m_CharCtrl->m_AniCtrl->PlayEmotion(name, -1, 0.95f, false, false, false, false);
}

void IngameManager_QuizSurvival::PlayWorryStand() {
    if (m_isSurvival && m_CharCtrl) m_CharCtrl->m_AniCtrl->SetImmediatelyStandAnimation(EStandType::Wonder);
}

void IngameManager_QuizSurvival::Select() {
    if (!m_isSurvival || !m_CharCtrl) return;
    PlayEmotion("Select");
    m_CharCtrl->m_AniCtrl->SetStandAnimation(EStandType::Default);
}

void IngameManager_QuizSurvival::ResultEmotion(bool isSuccess) {
    if (m_isSurvival) PlayEmotion((isSuccess ? "Success" : "Fail") + std::to_string(Chance::Cosmetic().Int(2, 4)));
}

// Unlike Select and ResultEmotion, it doesn't ask m_isSurvival. An earlier zoom is undone as well:
// at 25 degrees CamZoom's sideways shift is 0, which is the x set here.
void IngameManager_QuizSurvival::TrapEmotion() {
    PlayEmotion("QS_Trap");
    if (!m_Cam || !m_CharInfo) return;
    m_CamScript->SetFieldOfView(PLAIN_VIEW);
    m_Cam->SetPosition({0, m_CharInfo->IsKid() ? 0.7f : 1.25f, -7.57f});
}

// ---- The camera

void IngameManager_QuizSurvival::SetCamera(SceneObject& camera) {
    m_Cam = camera;
    m_CamScript = camera.GetInChildren<Camera>(true);
}

float IngameManager_QuizSurvival::FaceY() const {
    return m_CharInfo ? m_CharInfo->FaceHeight() + 0.15f : 0;
}

float IngameManager_QuizSurvival::MaxY() const {
    return m_CharInfo ? m_CharInfo->MaxHeight_Now() - 0.2f : 0;
}

void IngameManager_QuizSurvival::MoveChar(float x, float y) {
    constexpr float UNITS_PER_PIXEL = 0.002f;
    if (std::abs(x) >= std::abs(y)) {
        if (m_CharInfo) m_CharInfo->Object().Rotate({0, x, 0});
        return;
    }
    m_Cam->Translate({0, y * UNITS_PER_PIXEL, 0}, false);
    CheckLimit();
}

// The closer it comes, the more it looks at the face, beside which there is room for the panels.
void IngameManager_QuizSurvival::CamZoom(float delta) {
    float view = m_CamScript->FieldOfView();
    // The clamp below hands back the limit itself, so the exact comparison works. At either end
    // the height stays untouched too.
    if ((delta < 0 && view == m_MaxZoom) || (delta > 0 && view == m_MinZoom) || delta == 0) return;
    // A delta of -100 gives a step of -0.5, which narrows the view by 5 degrees and moves the
    // height by at most 0.5.
    float step = delta * 0.005f;
    view = std::clamp(view + step * 10, m_MaxZoom, m_MinZoom);
    m_CamScript->SetFieldOfView(view);
    glm::vec3 place = m_Cam->Position();
    place.x = (view - PLAIN_VIEW) * -0.07f;
    if (delta < 0) {
        float target = FaceY() - 0.005f * view;
        // The step is negative here, so subtracting it raises the camera; min and max keep it from
        // passing the target.
        place.y = place.y < target ? std::min(place.y - step, target) : std::max(place.y + step, target);
    }
    m_Cam->SetPosition(place);
    CheckLimit();
}

// It shows the avatar, and neither the sky nor the floor.
void IngameManager_QuizSurvival::CheckLimit() {
    float view = m_CamScript->FieldOfView();
    float upper = std::min(MaxY() + 0.1f - 0.0125f * view, 2 - 0.0285f * view);
    glm::vec3 place = m_Cam->Position();
    // The lower bound is applied last and wins if the two cross, as they do without an avatar,
    // where upper is below 0. At 25 degrees y ends between 0.7 and, at most, 1.2875.
    place.y = std::max(std::min(place.y, upper), 0.02f * view + 0.2f);
    m_Cam->SetPosition(place);
}
