/*
 * Plays the crafting show as a chain of routines around one shared m_smelting. ShowBlacksmith sets
 * the stage and starts Progress, which moves the smelting on by time, while Hammer picks its
 * pictures by it; Reveal then brings up the item. The music goes down at the start and comes back
 * through FadeMusicIn, whichever caller gets there first.
 */
#include "shop/crafting/blacksmith.h"

#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/items/item_picture.h"

REFLECT(Blacksmith, Component,
        FIELDS(m_work, m_bar, StateLabel, PercentLabel, m_stateTween, AnimationSprite, CongratTweenScale, ItemImage,
               m_picture),
        METHODS(Smelt))

static constexpr int HIT_PICTURES = 10, DONE_PICTURES = 10;

void Blacksmith::PlayRandomHitSE() {
    constexpr int FIRST = int(eSoundEffect::SE_Blueprint_01), LAST = int(eSoundEffect::SE_Blueprint_03);
    SoundManager::Inst()->PlaySE(eSoundEffect(Chance::Cosmetic().Int(FIRST, LAST + 1)));
}

void Blacksmith::FadeMusicIn() {
    // The flag is cleared as it is read, so Reveal, CloseBlacksmith and OnDestroy may all call
    // this and the music is faded in once. The manager is tested because a teardown may come when
    // it is already gone.
    if (std::exchange(m_isMusicLow, false) && SoundManager::Inst()) SoundManager::Inst()->FadeInBGM();
}

Routine Blacksmith::ShowBlacksmith(std::shared_ptr<ABInfo> icon, bool isSmallIcon) {
    bool isWholeShow = PlayerInfo::Inst()->m_CreateView;
    // A fresh state, so that taps and progress of the last show don't count for this one.
    m_smelting = Smelting();
    m_work->SetActive(isWholeShow);
    AnimationSprite->SetAlpha(isWholeShow);
    CongratTweenScale->Object().SetActive(false);
    ItemImage->SetAlpha(0);
    m_picture->Show(icon, "", isSmallIcon);
    m_isMusicLow = true;
    SoundManager::Inst()->FadeOutBGM();
    if (isWholeShow) {
        // Kept in a member so that it runs beside Hammer. Hammer's first loop waits for the
        // smelting to be complete, and Progress is what advances it with time.
        m_progress = Progress();
        co_await Hammer();
    }
    co_await Reveal(isWholeShow);
}

void Blacksmith::CloseBlacksmith() {
    FadeMusicIn();
    Object().SetActive(false);
}

// ---- The hammering

void Blacksmith::ShowStage() {
    static constexpr const char* TEXTS[] = {"재료 확인 중", "제작 중", "배송 중", "배송 완료!"};
    StateLabel->SetText(TEXTS[m_smelting.Stage()]);
}

Routine Blacksmith::Progress() {
    // A former show may have left the label in the middle of its tween, hence the stop and the
    // scale of 1.
    m_stateTween->SetEnabled(false);
    m_stateTween->Object().SetLocalScale(glm::vec3(1));
    while (true) {
        ShowStage();
        // Cut, not rounded: a part of 0.456 reads 45%. Drawing comes before the test for the end,
        // so the completed state is shown too.
        PercentLabel->SetText(fmt::format("{}%", int(m_smelting.Part() * 100)));
        m_bar->Set(m_smelting.Part());
        if (m_smelting.IsComplete()) break;
        co_await EndOfFrame();
        m_smelting.Advance(Time::Delta());
    }
    m_stateTween->ResetToBeginning();
    m_stateTween->PlayForward();
}

Routine Blacksmith::Hammer() {
    constexpr int HIT = 8;  // the picture with the blow
    constexpr double PACE = 0.1;
    auto show = [this](const char* series, int picture) {
        AnimationSprite->SetSpriteName(fmt::format("{}{}", series, picture));
    };
    for (int picture = 0; !m_smelting.IsComplete(); picture = (picture + 1) % HIT_PICTURES) {
        show("hit", picture);
        if (picture == HIT) PlayRandomHitSE();
        // The interval is asked for anew at each picture, so a change of pace is felt from the
        // next one on.
        co_await Seconds(m_smelting.HitInterval());
    }
    // Two more rounds at a fixed pace, 20 pictures in about 2 seconds. The sound comes one picture
    // before the blow here, at i = 7 and 17.
    for (int i = 0; i < 2 * HIT_PICTURES; ++i) {
        show("hit", i % HIT_PICTURES);
        if ((i + 1) % HIT_PICTURES == HIT) PlayRandomHitSE();
        co_await Seconds(PACE);
    }
    for (int picture = 0; picture < DONE_PICTURES; ++picture) {
        show("done", picture);
        if (picture == 5 || picture == HIT) PlayRandomHitSE();
        co_await Seconds(PACE);
    }
    m_work->SetActive(false);
    for (int tenths = 9; tenths >= 0; --tenths) {
        AnimationSprite->SetAlpha(float(tenths) / 10);
        co_await Seconds(0.05);
    }
}

// ---- The item

Routine Blacksmith::Reveal(bool isWholeShow) {
    struct Step {
        float alpha, y;
    };
    constexpr Step RISE[] = {{0.1f, -18}, {0.3f, -16}, {0.5f, -14}, {0.8f, -12}, {1, -10}};
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    CongratTweenScale->Object().SetActive(true);
    CongratTweenScale->ResetToBeginning();
    CongratTweenScale->PlayForward();
    co_await Seconds(CongratTweenScale->Duration());
    // The whole show rises through five steps in about half a second. The short one takes the last
    // step alone, so the item stands at once at y = -10, fully visible.
    for (auto [alpha, y] : isWholeShow ? std::span(RISE) : std::span(RISE).last(1)) {
        if (isWholeShow) co_await Seconds(0.1);
        ItemImage->SetAlpha(alpha);
        ItemImage->Object().SetLocalPosition({0, y, 0});
    }
    // The music returns before the last pause, while the player looks at the item.
    FadeMusicIn();
    co_await Seconds(isWholeShow ? 3 : 2);
}
