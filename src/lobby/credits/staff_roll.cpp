/*
 * Runs two forms of credits and lets the back key close either. StaffRoll steps through its images
 * by a repeating call and closes when they run out. StaffRoll2 runs a routine that raises a text
 * by elapsed time while two widgets take turns with the pictures. Its text is set in OnCreate so
 * that OnStart can measure the height before the roll begins.
 */
#include "lobby/credits/staff_roll.h"

#include "app/scene_manager.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(StaffRoll, Component, FIELDS(MainTexture, ImageList), METHODS(ChangeNextImage, OnClick))
REFLECT(StaffRoll2, Component, FIELDS(Textures, MainTexture1, MainTexture2, Alpha1, Alpha2, StaffRoll, RollPanel),
        METHODS(OnClick))

static void ShowAtOwnSize(TextureWidget& widget, std::shared_ptr<Texture> image) {
    widget.SetTexture(std::move(image));
    widget.MakePixelPerfect();
}

void StaffRoll::OnStart() {
    constexpr float SECONDS_EACH = 3;
    // Scheduled before the first image is shown: with an empty list ChangeNextImage closes at
    // once, and its CancelCalls must find this call to cancel it.
    CallRepeating("ChangeNextImage", SECONDS_EACH, SECONDS_EACH);
    ChangeNextImage();
}

void StaffRoll::ChangeNextImage() {
    if (m_index >= ImageList.size()) return Close();
    ShowAtOwnSize(*MainTexture, ImageList[m_index++]);
}

void StaffRoll::Close() {
    CancelCalls();
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::STAFF_ROLL);
}

void StaffRoll2::OnCreate() {
    StaffRoll->SetText(TextManager::GetText(TextEnum::OrivelCredit));
}

void StaffRoll2::OnStart() {
    m_labelY = StaffRoll->Object().LocalPosition().y;
    m_labelHeight = float(StaffRoll->Height());
    m_viewHeight = RollPanel->ViewSize().y;
    PlayCredits();
}

void StaffRoll2::PlayCredits() {
    m_roll.Stop();
    m_roll = Roll();
}

Routine StaffRoll2::Roll() {
    co_await NextFrame();
    size_t last = Textures.size() - 1, image = 0;
    // With 4 pictures at 3 seconds each, end is 9: pictures 0 to 2 fade in at about 0, 3 and 6
    // seconds, and the last one follows after the loop. With one picture end is 0, so the loop and
    // its division are skipped.
    float time = 0, end = m_time * float(last);
    RaiseText(0);
    while (time < end) {
        if (time >= m_time * float(image)) FadeTo(image++);
        co_await NextFrame();
        time += Time::Delta();
        RaiseText(time / end);
    }

    // The last picture covers the one before, which stays.
    TextureWidget& widget = m_mainTexture1 ? *MainTexture1 : *MainTexture2;
    widget.SetDepth(2);
    ShowAtOwnSize(widget, Textures[image]);
    (m_mainTexture1 ? Alpha1 : Alpha2)->PlayForward();
    // Takes off the overshoot of the last frame: a time of 9.02 leaves 9 + 3 - 9.02 = 2.98
    // seconds.
    co_await Seconds(end + m_time - time);
    Close();
}

void StaffRoll2::FadeTo(size_t image) {
    ShowAtOwnSize(m_mainTexture1 ? *MainTexture1 : *MainTexture2, Textures[image]);
    Alpha1->Play(m_mainTexture1);
    Alpha2->Play(!m_mainTexture1);
    m_mainTexture1 = !m_mainTexture1;
}

void StaffRoll2::RaiseText(float part) {
    glm::vec3 place = StaffRoll->Object().LocalPosition();
    place.y = m_labelY + part * (m_labelHeight + m_viewHeight);
    StaffRoll->Object().SetLocalPosition(place);
}

void StaffRoll2::Close() {
    MainTexture1->SetTexture(nullptr);
    MainTexture2->SetTexture(nullptr);
    if (SceneManager::Inst()) SceneManager::Inst()->RemoveUI_AddScene(UITYPE::STAFF_ROLL2);
}

bool BackKey::CloseCredits() {
    UIManager& ui = *UIManager::Inst();
    // At most one is removed per call; true tells that one was loaded.
    for (UITYPE credits : {UITYPE::STAFF_ROLL, UITYPE::STAFF_ROLL2}) {
        if (!ui.Loaded(credits)) continue;
        ui.Remove(credits);
        return true;
    }
    return false;
}
