/*
 * Shows a row of pictures one at a time on two widgets, even pages on one and odd pages on the
 * other. OnStart sets the page count and the first picture. A swipe reaches Turn, which loads the
 * next page's texture into the widget that is out of sight and starts Slide; EndSlide then settles
 * both. m_isMoving spans the slide and turns away swipes until it ends.
 */
#include "lobby/notices/notice_tap.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "lobby/notices/scroll_bar_count.h"
#include "platform/render/texture.h"
#include "platform/ui/sprite.h"
#include "social/attendance/attendance_reward_ui.h"

REFLECT(NoticeTap, Component, FIELDS(m_Scroll, m_Texture, m_Notice), METHODS(OnPress, AttendanceButton))

static float PageX(const TextureWidget& picture) {
    return picture.Object().LocalPosition().x;
}

static void PlacePage(TextureWidget& picture, float x) {
    picture.Object().SetLocalPosition({x, picture.Object().LocalPosition().y, 0});
}

TextureWidget& NoticeTap::PictureOf(int page) const {
    return *m_Notice.at(size_t(page % 2));
}

void NoticeTap::OnStart() {
    SetNotice(int(m_Texture.size()));
    if (!m_Texture.empty()) PictureOf(0).SetTexture(m_Texture[0]);
}

void NoticeTap::OnDisable() {
    // A slide cut off halfway would leave m_isMoving set and block later turns, so it is finished
    // at once.
    m_slide.Stop();
    if (m_isMoving) EndSlide();
}

void NoticeTap::SetNotice(int count) {
    m_NoticeNum = 0;
    // With a count of 0 this is -1, and Turn refuses every page.
    m_MaxNotice = count - 1;
    m_Scroll->SetNoticeCount(count);
}

void NoticeTap::OnPress(bool isPressed) {
    m_swipe.Press(
        Object(), isPressed, [] {}, [this](bool isNext) { isNext ? Next() : Previous(); });
}

void NoticeTap::Turn(int direction) {
    int page = m_NoticeNum + direction;
    if (m_isMoving || page < 0 || page > m_MaxNotice) return;
    m_isMoving = true;
    m_NoticeNum = page;
    m_Scroll->SetAcitive(page);
    PictureOf(page).SetTexture(m_Texture.at(size_t(page)));
    m_slide = Slide(direction);
}

Routine NoticeTap::Slide(int direction) {
    constexpr float WIDTH = 640, STEP = 38.4f;
    auto side = float(direction);
    // From 640, 17 steps of 38.4 lead to -12.8, past the middle, so EndSlide sets exactly 0.
    PlacePage(PictureOf(m_NoticeNum), WIDTH * side);
    while (PageX(PictureOf(m_NoticeNum)) * side > 0) {
        co_await Seconds(0.01);
        for (Ref<TextureWidget> picture : m_Notice) PlacePage(*picture, PageX(*picture) - STEP * side);
    }
    EndSlide();
}

void NoticeTap::EndSlide() {
    constexpr float OUT_OF_SIGHT = 6000;
    PlacePage(PictureOf(m_NoticeNum), 0);
    // Both neighbours of a page share one widget, so +1 finds the old page after a step back too.
    PlacePage(PictureOf(m_NoticeNum + 1), OUT_OF_SIGHT);
    m_isMoving = false;
}

void NoticeTap::AttendanceButton() {
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::ATTENDANCE_REWORD);
    AttendanceRewardUI::RememberToday();
}
