/*
 * Three parts of the lock game that don't call one another: the row of locks, the stamp that shows
 * a lock or the outcome of a try, and the bar on which a key slides past a keyhole. The row keeps
 * the grades in m_judge and the indexes of the closed locks, from left to right, in m_locked, from
 * which opening a lock takes its index out. The bar judges a tap by the distance between key and
 * keyhole and hands the result to its callback.
 */
#include "modes/explorer/prison/hud/lock_parts.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(ExplorerZodaRazo_LockerUI, Component,
        FIELDS(LockSlotSprite, LockJudgeSpriteSmall, LockJudgeSpriteSmallWidth, ScreenWidth, LockSpriteName,
               UnlockSpriteName))
REFLECT(ExplorerZodaRazo_UnlockUI, Explorer_ParentUI,
        FIELDS(UnlockSprite, JudgeSprite, LockSpriteName, UnlockSpriteName, FailSpriteName, JudgeSpriteSize))
REFLECT(ExplorerZodaRazo_UnlockBarUI, Explorer_ParentUI,
        FIELDS(m_all, UnlockBarSprite, UnlockKeyholeSprite, UnlockKeySprite), METHODS(OnClick))

void ShowGrade(Sprite& sprite, uint8_t grade, float width) {
    sprite.SetSpriteName(ExplorerZodaRazo_Define::JudgeSpriteNames.at(grade));
    // Back to the picture's own size first, so that the ratio isn't taken from the last one: 80 by
    // 40 at a width of 60 becomes 60 by 30.
    sprite.MakePixelPerfect();
    if (sprite.Width() > 0) sprite.SetSize(int(width), int(float(sprite.Height()) * width / float(sprite.Width())));
    sprite.SetAlpha(1);
}

// ---- The row

static constexpr double LOCK_RESTS = 1, LOCK_MOVES = 0.3;

void ExplorerZodaRazo_LockerUI::OnCreate() {
    DisableUI();
}

void ExplorerZodaRazo_LockerUI::DisableUI() {
    for (const Ref<Sprite>& slot : LockSlotSprite) slot->SetAlpha(0);
}

float ExplorerZodaRazo_LockerUI::PlaceOf(size_t index, size_t count) const {
    // Even gaps around the middle: with a width of 600, two locks stand at -100 and 100, and a
    // single one at 0.
    float space = ScreenWidth / float(count + 1);
    return space - ScreenWidth / 2 + space * float(index);
}

void ExplorerZodaRazo_LockerUI::SetLocker(const LockTypes& types) {
    m_judge = types;
    m_judge.resize(std::min(types.size(), LockSlotSprite.size()));
    m_locked.clear();
    DisableUI();
    for (size_t i = 0; i < m_judge.size(); ++i) {
        LockSlotSprite[i]->SetSpriteName(LockSpriteName);
        LockSlotSprite[i]->SetAlpha(1);
        ShowGrade(*LockJudgeSpriteSmall[i], m_judge[i], LockJudgeSpriteSmallWidth);
        SceneObject& slot = LockSlotSprite[i]->Object();
        slot.SetLocalPosition({PlaceOf(i, m_judge.size()), slot.LocalPosition().y, slot.LocalPosition().z});
        m_locked.push_back(i);
    }
}

bool ExplorerZodaRazo_LockerUI::Judge(uint8_t grade) {
    // Finds the leftmost closed lock of that grade, so of two equal locks one call opens just one.
    auto lock = std::ranges::find(m_locked, grade, [this](size_t i) { return m_judge[i]; });
    if (lock == m_locked.end()) return false;
    Open(*lock);
    return true;
}

bool ExplorerZodaRazo_LockerUI::Unlock() {
    if (!HasClosed()) return false;
    Open(m_locked.front());
    return true;
}

void ExplorerZodaRazo_LockerUI::Open(size_t lock) {
    // Out of the list before the slide starts, as the new places depend on how many are left.
    std::erase(m_locked, lock);
    LockJudgeSpriteSmall[lock]->SetAlpha(0);
    LockSlotSprite[lock]->SetSpriteName(UnlockSpriteName);
    AnimateLock(lock);
    // Another lock may open during a slide. The new slide then goes on from where the locks stand.
    m_closingUp.Stop();
    if (HasClosed()) m_closingUp = AnimateLockSpace();
}

Routine ExplorerZodaRazo_LockerUI::AnimateLock(size_t lock) {
    constexpr glm::vec3 DROP{0, -200, 0};
    SceneObject& slot = LockSlotSprite[lock]->Object();
    glm::vec3 from = slot.LocalPosition();
    co_await RealSeconds(LOCK_RESTS);
    double begin = Time::RealSinceStart();
    for (double time = 0; time < LOCK_MOVES; time = Time::RealSinceStart() - begin) {
        LockSlotSprite[lock]->Object().SetLocalPosition(from + DROP * float(time / LOCK_MOVES));
        co_await NextFrame();
    }
    LockSlotSprite[lock]->SetAlpha(0);
    // Hidden, it goes back up: SetLocker sets only x and would otherwise show it almost 200 too
    // low the next time.
    LockSlotSprite[lock]->Object().SetLocalPosition(from);
}

Routine ExplorerZodaRazo_LockerUI::AnimateLockSpace() {
    co_await RealSeconds(LOCK_RESTS);
    std::map<size_t, float> from;
    for (size_t lock : m_locked) from[lock] = LockSlotSprite[lock]->Object().LocalPosition().x;
    double begin = Time::RealSinceStart();
    for (double time = 0;; time = Time::RealSinceStart() - begin) {
        // Held at 1, so that the last pass puts each lock exactly on its place before the routine
        // ends.
        float part = float(std::min(time / LOCK_MOVES, 1.0));
        size_t place = 0;
        for (size_t lock : m_locked) {
            SceneObject& slot = LockSlotSprite[lock]->Object();
            float x = glm::mix(from[lock], PlaceOf(place++, m_locked.size()), part);
            slot.SetLocalPosition({x, slot.LocalPosition().y, slot.LocalPosition().z});
        }
        if (part >= 1) co_return;
        co_await NextFrame();
    }
}

uint8_t ExplorerZodaRazo_LockerUI::FirstJudge() const {
    // The 0 only fills in for an empty row, so ask HasClosed first, as NextLock of the screen
    // does.
    return HasClosed() ? m_judge[m_locked.front()] : uint8_t(0);
}

uint8_t ExplorerZodaRazo_LockerUI::OpenedBits() const {
    // Bit 0 is the leftmost lock. Of three locks with the middle one closed, 111 without 010 gives
    // 101, which is 5.
    uint8_t bits = uint8_t((1 << m_judge.size()) - 1);
    for (size_t lock : m_locked) bits &= uint8_t(~(1 << lock));
    return bits;
}

// ---- The stamp

void ExplorerZodaRazo_UnlockUI::OnCreate() {
    UnlockSprite->SetAlpha(0);
}

void ExplorerZodaRazo_UnlockUI::Lock(uint8_t grade) {
    // A HideSoon that still waits for the last stamp would hide this one.
    OffPlay();
    UnlockSprite->SetSpriteName(LockSpriteName);
    UnlockSprite->SetAlpha(1);
    ShowGrade(*JudgeSprite, grade, JudgeSpriteSize);
}

void ExplorerZodaRazo_UnlockUI::Unlock(bool isUnlocked) {
    OffPlay();
    SoundManager::Inst()->PlaySE(isUnlocked ? eSoundEffect::Exp_Reset : eSoundEffect::Explorer_Shield);
    UnlockSprite->SetSpriteName(isUnlocked ? UnlockSpriteName : FailSpriteName);
    UnlockSprite->SetAlpha(1);
    JudgeSprite->SetAlpha(0);
    m_play = HideSoon();
}

Routine ExplorerZodaRazo_UnlockUI::HideSoon() {
    co_await RealSeconds(1);
    UnlockSprite->SetAlpha(0);
}

void ExplorerZodaRazo_UnlockUI::DisableUI() {
    // The outcome of a try is left for HideSoon to take away; only a lock that is still waiting
    // goes at once.
    if (!IsPlaying()) UnlockSprite->SetAlpha(0);
}

// ---- The key

void ExplorerZodaRazo_UnlockBarUI::OnCreate() {
    m_all->SetActive(false);
}

void ExplorerZodaRazo_UnlockBarUI::OnUnlockBar(float seconds, Callback<void(bool)> tapped) {
    OffPlay();
    m_unlockCallback = std::move(tapped);
    m_nextCallback = nullptr;
    m_pauseKey = false;
    m_all->SetActive(true);
    SetUnlockKeyHole();
    m_play = Play(seconds);
}

void ExplorerZodaRazo_UnlockBarUI::DisableUI() {
    OffPlay();
    m_all->SetActive(false);
}

float ExplorerZodaRazo_UnlockBarUI::Edge() const {
    // The farthest from the middle that the keyhole can stand without leaving the bar: a bar of
    // 400 and a hole of 60 give 170.
    return float((UnlockBarSprite->Width() - UnlockKeyholeSprite->Width()) / 2);
}

void ExplorerZodaRazo_UnlockBarUI::SetUnlockKeyHole() {
    auto place = [](Sprite& sprite, float x) {
        glm::vec3 now = sprite.Object().LocalPosition();
        sprite.Object().SetLocalPosition({x, now.y, now.z});
    };
    place(*UnlockKeyholeSprite, float(Chance::Cosmetic().Int(int(-Edge()), int(Edge()))));
    place(*UnlockKeySprite, 0);
}

// From the middle to the right first.
float ExplorerZodaRazo_UnlockBarUI::KeyPlace(float time) const {
    // A triangle wave, shifted by edge so that time 0 is the middle. With an edge of 170 and a
    // sweep of 1.5 seconds the key is at 170 after 0.75 seconds, at 0 after 1.5 and at -170 after
    // 2.25.
    float edge = Edge(), way = std::fmod(time * 2 * edge / m_sweep + edge, 4 * edge);
    return way < 2 * edge ? way - edge : 3 * edge - way;
}

Routine ExplorerZodaRazo_UnlockBarUI::Play(float seconds) {
    constexpr double KEY_RESTS = 1;
    // The end is fixed here, so the rests after taps use up playing time. The variable left is the
    // moment when the key last set out from the middle.
    double end = Time::RealSinceStart() + double(seconds), left = Time::RealSinceStart();
    std::optional<double> tapped;
    for (double now = left; now <= end; now = Time::RealSinceStart()) {
        if (m_pauseKey && !tapped) tapped = now;
        if (tapped && now > *tapped + KEY_RESTS) {
            SetUnlockKeyHole();
            m_pauseKey = false;
            tapped.reset();
            left = now;
            if (Callback<void()> next = std::exchange(m_nextCallback, nullptr)) next();
        }
        if (!m_pauseKey) {
            glm::vec3 hole = UnlockKeyholeSprite->Object().LocalPosition();
            UnlockKeySprite->Object().SetLocalPosition({KeyPlace(float(now - left)), hole.y, hole.z});
        }
        co_await NextFrame();
    }
    m_all->SetActive(false);
}

void ExplorerZodaRazo_UnlockBarUI::OnClick() {
    // A tap during the rest finds m_pauseKey already set and counts for nothing.
    if (!IsPlaying() || std::exchange(m_pauseKey, true)) return;
    float distance = UnlockKeyholeSprite->Object().LocalPosition().x - UnlockKeySprite->Object().LocalPosition().x;
    // The middle of the key must lie within the hole: one that is 60 wide is hit from up to 30
    // away on either side.
    m_unlockCallback(std::abs(distance) <= float(UnlockKeyholeSprite->Width()) / 2);
}
