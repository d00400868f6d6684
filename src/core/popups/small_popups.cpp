/*
 * Holds five small popups that share no state: a notice of won items, the level badge, a plain
 * text, an explaining picture and the permission message. The first two end by themselves, one
 * through a delayed call and the other at the end of its coroutine. The picture listens to the
 * closing event, and the permission message hands its click to Logo.
 */
#include "core/popups/small_popups.h"

#include "app/logo.h"
#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/time/yielders.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ItemNoticePopup, Component, FIELDS(m_Label), METHODS(Close))
REFLECT(LevelUp_Popup, Component, FIELDS(m_Units, m_Tenth, m_Hundredth, m_Panel, m_TweenRot), METHODS(LevelUP))
REFLECT(Popup_Text, Component)
REFLECT(Texture_Popup, Popup_Base, METHODS(OnClick))
REFLECT(Popup_OkResize, Component, FIELDS(m_Base, m_Substance, m_okButton), METHODS(OnClick, ButtonClick))

void ItemNoticePopup::SetText(const std::string& text) {
    Object().SetLocalPosition({0, SceneManager::IsIngameQuiz() ? 78 : 0, 0});
    // A call left over from the previous notice would cut this one's three seconds short.
    CancelCalls("Close");
    m_Label->SetText(text);
    CustomFunction::ChangeTopLayer(Object());
    CallLater("Close", 3);
}

void ItemNoticePopup::Close() {
    if (UIManager::Inst()) UIManager::Inst()->Remove(UITYPE::ITEM_NOTICE_POPUP);
}

void LevelUp_Popup::OnCreate() {
    m_Panel->SetAlpha(0);
}

void LevelUp_Popup::LevelUP(int level) {
    constexpr float DIGIT = 74, HEIGHT = -40;
    Ref<Sprite> digits[] = {m_Units, m_Tenth, m_Hundredth};
    // Level 47 has two digits: the 7 stands at 37, the 4 at -37, and the hundreds are hidden. From
    // 1000 on only the last three digits would show.
    int count = level < 10 ? 1 : level < 100 ? 2 : 3;
    for (int i = 0; i < 3; ++i, level /= 10) {
        digits[i]->Object().SetActive(i < count);
        digits[i]->Object().SetLocalPosition({DIGIT * (float(count - 1) / 2 - float(i)), HEIGHT, 0});
        digits[i]->SetSpriteName(ResourcesFileDefine::Ingame_Result::GetLevelNumString(level % 10));
    }
    m_Panel->SetAlpha(1);
    // Two routines at once would both change the same scale, alpha and position.
    m_animation.Stop();
    m_animation = Play();
}

Routine LevelUp_Popup::Play() {
    m_TweenRot->PlayForward();
    float scale = Object().LocalScale().x;
    for (float time = 0; time < 0.125f; time += 0.01f) {
        if (m_Panel->Alpha() < 1) m_Panel->SetAlpha(std::min(m_Panel->Alpha() + 0.1f, 1.f));
        scale += time < 0.1f ? 0.07f : -0.08f;
        Object().SetLocalScale(glm::vec3(scale));
        co_await Yielders::GetSecond(0.01f);
    }
    if (SoundManager::Inst()) SoundManager::Inst()->PlaySE(eSoundEffect::SE_LevelUp);
    // The steps up and down don't cancel out, so the scale is set to exactly 1.
    Object().SetLocalScale(glm::vec3(1));
    co_await Yielders::GetSecond(2.5f);
    for (float time = 0; time < 0.5f; time += 0.01f) {
        // Losing 0.03 a step, the badge is invisible after 34 of about 50 steps; the clamp holds
        // it at 0 while it rises on.
        m_Panel->SetAlpha(std::max(m_Panel->Alpha() - 0.03f, 0.f));
        Object().SetLocalPosition(Object().LocalPosition() + glm::vec3(0, 1, 0));
        co_await Yielders::GetSecond(0.01f);
    }
    m_TweenRot->SetEnabled(false);
    m_Panel->SetAlpha(0);
    if (UIManager::Inst()) UIManager::Inst()->PopupClose(UITYPE::POPUP_LEVELUP);
}

void Popup_Text::OnCreate() {
    m_Label = Object().GetInChildren<Label>(true);
}

void Popup_Text::SetText(const std::string& str) {
    m_Label->SetText(str);
}

void Texture_Popup::OnCreate() {
    texture = Object().GetInChildren<TextureWidget>(true);
}

void Texture_Popup::SetTexture(std::shared_ptr<Texture> tex, SceneObject& parent) {
    texture->SetTexture(std::move(tex));
    constexpr glm::vec3 BESIDE(335, 0, 0);
    Ref<SceneObject> root = Object().Parent();
    // It is a child of `parent` only while it is placed, so that the offset counts from there;
    // then it returns to its own root.
    Object().SetParent(&parent, false);
    Object().SetLocalPosition(BESIDE);
    Object().SetParent(root);
    ListenToClosing();
}

void Texture_Popup::OnClick() {
    CloseAs(UITYPE::POPUP_TEXTURE);
}

void Popup_OkResize::OnCreate() {
    // The permission message is the default; a later SetText replaces it.
    SetText(
        "현재 권한이 거부 되어있습니다.\n이 경우 게임이 진행되지 않으니\n설정 > 애플리케이션 > 퀘이베라 : 세렌타 > 앱 "
        "권한에서\n거부하신 권한을 허용으로 변경해주십시오.");
}

void Popup_OkResize::SetText(const std::string& str) {
    constexpr int LOWEST = 264, MARGIN = 140, LOW_TEXT = 125, BUTTON = -80;
    m_Substance->SetText(str);
    // A text 100 high keeps the base at 264 and the button at -80. One of 200 makes the base 340
    // and moves the button by half the growth, to -118.
    int text = m_Substance->Height(), height = text < LOW_TEXT ? LOWEST : text + MARGIN;
    m_Base->SetHeight(height);
    m_okButton->SetLocalPosition({0, float(BUTTON - (height - LOWEST) / 2), 0});
}

void Popup_OkResize::OnClick() {
    // Looked up at the first click unless it was assigned, and then kept.
    if (!m_Logo) m_Logo = Scene::FindFirst<Logo>();
    m_Logo->DialogClick();
}
