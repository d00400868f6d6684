/*
 * Plays three patterns of the boss as routines: a falling tomato, a stomp, and a baby that chases
 * the cat. Each loads its bullets on lowerUILayer, moves them for shootingTime, then changes the
 * layer of the one that takes effect, and puts back what it loaded at the end. If a load gives
 * nothing, the strike is called off and returns what it has. The tomato and the stomp share one
 * count that picks their targets.
 */
#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_launcher.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/kit/spectrum_shake_camera.h"
#include "games/shooter/play/spectrum_music_player.h"

using Define = Spectrum_Define;

namespace {

enum Sound { TOMATO_SOUND = 6, BABY_SOUND, KONG_SOUND };
constexpr int STRIKE_SHAKE = 1;

}  // namespace

// The routine takes the record by value, as it runs on after this call returns. Its handle isn't
// kept, so strikes can overlap.
void Spectrum_Launcher::Phase2Shoot(KeyNoteRecord info, float shootingTime) {
    StrikeTomato(std::move(info), shootingTime);
}

void Spectrum_Launcher::Phase2Kong(KeyNoteRecord info, float shootingTime) {
    StrikeKong(std::move(info), shootingTime);
}

void Spectrum_Launcher::Phase3Shoot(KeyNoteRecord info, float shootingTime) {
    SendBaby(std::move(info), shootingTime);
}

// Every third strike is for the cat.
glm::vec3 Spectrum_Launcher::NextStrikeTarget(const KeyNoteBaseInfo& info) {
    // To be called once for a strike, as it moves the count on. The cat's place is taken now and
    // not followed, so the cat can walk out from under the strike.
    targetingCount = (targetingCount + 1) % 3;
    return targetingCount == 0 ? catScript->GetPosition() : info.GetPos();
}

Ref<Spectrum_Bullet> Spectrum_Launcher::LoadZone(const std::string& spriteName, glm::vec3 place, int power) {
    Ref<Spectrum_Bullet> zone = Load({hp_tomato, power, 0, true, spriteName, Define::lowerUILayer});
    if (!zone) return nullptr;
    // The circle reaches from the picture's top to its bottom.
    zone->SetCircleCollider({0, 0}, float(zone->GetSpriteHeight()) / 2);
    zone->SetPosition(place);
    return zone;
}

// ---- Something falls on a place, and hurts there for a moment

Routine Spectrum_Launcher::StrikeTomato(KeyNoteRecord info, float shootingTime) {
    bossScript->ShootingEffect(false);
    glm::vec3 to = NextStrikeTarget(*info), height(0, Define::FULL_HEIGHT, 0);
    // Gives 0 or 1, so about half the tomatoes are big. A small one has half the power and a zone
    // of 0.584 the size.
    bool isBig = Chance::Cosmetic().Int(0, 2) == 1;
    float size = isBig ? 1 : 0.584f;
    int power = isBig ? power_tomato : power_tomato / 2;

    Ref<Spectrum_Bullet> zone = LoadZone(spriteNamePhase2BulletArea, to, power);
    Ref<Spectrum_Bullet> tomato =
        Load({hp_tomato, power, score_tomato, false, spriteNamesPhase2Bullet.at(0), Define::lowerUILayer});
    if (!zone || !tomato) {
        PutBack(zone);
        PutBack(tomato);
        co_return;
    }
    tomato->AnimateSprite(spriteNamesPhase2Bullet, 0.1f);
    for (FlightTime time; time.Seconds() < shootingTime; co_await NextFrame()) {
        float part = time.Part(shootingTime);
        // The zone reaches its full size just as the tomato lands.
        zone->SetScale(part * size);
        tomato->SetPosition(to + height * (1 - part));
    }

    tomato->SetPosition(to);
    tomato->SetSprite(spriteNamePhase2BulletCrush);
    zone->SetScale(size);
    // The zone changes layer, not the tomato, and is put back 0.3 seconds later.
    zone->SetLayer(Define::itemLayer);
    shakeCamera->Play(STRIKE_SHAKE);
    musicPlayer->PlaySE(TOMATO_SOUND);
    co_await RealSeconds(0.1);
    tomato->SetSprite(isBig ? spriteNamePhase2BulletBig : spriteNamePhase2BulletSmall);
    co_await RealSeconds(0.2);
    PutBack(tomato);
    PutBack(zone);
}

// ---- The boss stomps on a place. However late it begins, it lands on the note.

Routine Spectrum_Launcher::StrikeKong(KeyNoteRecord info, float shootingTime) {
    constexpr float COLUMNS[] = {-200, -100, 0, 100, 200};
    const float step = shootingTime / 10;
    // Counts from the moment at which the strike should have begun, so a late start finds some
    // time already gone. The stretches are tenths of shootingTime: with 1 second the column shows
    // at 0.2, the leap begins at 0.4 and ends at 1.0. A start 0.05 late shortens the first wait to
    // 0.15.
    FlightTime time(double(musicPlayer->GetStartTime()) + double(info->GetTime()) - double(shootingTime));
    glm::vec3 to = NextStrikeTarget(*info);

    Ref<Spectrum_Bullet> zone = LoadZone(spriteNamePhase2BulletArea, to, 0);
    Ref<Spectrum_Bullet> timer = LoadZone(spriteNamePhase2BulletTimer, to, 0);
    Ref<Spectrum_Bullet> kong =
        Load({hp_tomato, power_tomato, score_tomato, true, spriteNamesPhase2BulletKong.at(0), Define::lowerUILayer});
    if (!zone || !timer || !kong) {
        for (Ref<Spectrum_Bullet> bullet : {zone, timer, kong}) PutBack(bullet);
        co_return;
    }
    kong->SetCircleCollider({0, 0}, 50);
    kong->SetAlpha(0);
    timer->SetAlpha(0.5f);
    // GrowTimer has its own copy of the clock, so the Pass below doesn't set the timer back.
    Routine growth = GrowTimer(timer, time, shootingTime);
    // Each stretch shows for a frame at least.
    co_await RealSeconds(double(2 * step - time.Seconds()));
    // The five columns each come up once before any does again.
    float x = COLUMNS[m_kongColumns.Draw(int(std::size(COLUMNS)))];
    kong->SetPosition({x, 400, 0});
    kong->SetAlpha(0.1f);
    co_await RealSeconds(double(4 * step - time.Seconds()));
    kong->SetSprite(spriteNamesPhase2BulletKong.at(1));
    // From here the clock counts the leap alone, 6 of the 10 steps.
    time.Pass(4 * step);
    do {
        kong->SetPosition(glm::mix(glm::vec3(x, 430, 0), to, time.Part(6 * step)));
        co_await NextFrame();
    } while (time.Seconds() < 6 * step);
    // The growth has no end of its own and would go on scaling a timer that has been put back.
    growth.Stop();
    PutBack(zone);
    PutBack(timer);
    co_await LandKong(kong, to, double(step));
}

Routine Spectrum_Launcher::GrowTimer(Ref<Spectrum_Bullet> timer, FlightTime time, float duration) {
    for (;; co_await NextFrame()) timer->SetScale(time.Part(duration));
}

Routine Spectrum_Launcher::LandKong(Ref<Spectrum_Bullet> kong, glm::vec3 to, double step) {
    kong->SetPosition(to);
    kong->SetSprite(spriteNamesPhase2BulletKong.at(2));
    // Here kong itself carries the power, as both zones were loaded with 0. It stays for three
    // more steps.
    kong->SetLayer(Define::itemLayer);
    kong->SetAlpha(0.5f);
    shakeCamera->Play(STRIKE_SHAKE);
    musicPlayer->PlaySE(KONG_SOUND);
    co_await RealSeconds(step);
    kong->SetSprite(spriteNamesPhase2BulletKong.at(0));
    co_await RealSeconds(step);
    kong->SetSprite(spriteNamesPhase2BulletKong.at(1));
    kong->SetPosition(to + glm::vec3(0, 10, 0));
    co_await RealSeconds(step);
    PutBack(kong);
}

// ---- A baby climbs out of a hole, hops, and chases the cat until it is shot down

void Spectrum_Launcher::AnimateBaby(Spectrum_Bullet& baby, Facing facing, bool isMasked) {
    const BabyLooks& looks = m_babyLooks.at(facing);
    baby.AnimateSprite(isMasked ? looks.masked : looks.plain, 0.2f, looks.offsets);
}

Routine Spectrum_Launcher::SendBaby(KeyNoteRecord info, float shootingTime) {
    // 0 to 19 out of 100, so about one baby in five wears a mask.
    bool isMasked = Chance::Cosmetic().Int(0, 100) < 20;
    const BabyLooks& front = m_babyLooks.at(FRONT);
    Ref<Spectrum_Bullet> baby =
        Load({isMasked ? hp_maskBaby : hp_baby, power_baby, score_baby, false,
              (isMasked ? front.masked : front.plain).at(0), Define::lowerUILayer, 4, true, true});
    if (!baby) co_return;
    baby->SetCircleCollider(front.offsets.at(0), size_baby);
    glm::vec3 exit = Spectrum_WarpHoles::ExitOf(m_holes->GetWarpIndex(Spectrum_WarpHoles::HoleAt(info->GetPos())));
    auto height = float(baby->GetSpriteHeight());
    AnimateBaby(*baby, FRONT, isMasked);
    FlightTime time;
    for (; time.Seconds() < shootingTime; co_await NextFrame()) {
        // It starts its own height below the exit and is filled as far as it has risen. If it is
        // 80 high, after a quarter of the time it is 60 below with a quarter showing.
        baby->SetPosition(exit - glm::vec3(0, height * (1 - time.Part(shootingTime)), 0));
        baby->SetFillAmount(time.Part(shootingTime));
    }

    musicPlayer->PlaySE(BABY_SOUND);
    baby->SetPosition(exit);
    baby->SetFillAmount(1);
    baby->SetLayer(Define::enumyLayer);
    for (time.Pass(shootingTime); time.Seconds() < shootingTime && !baby->IsExit(); co_await NextFrame()) {
        float part = time.Part(shootingTime);
        // Up and down evenly: 25 at a quarter of the time, 50 at half, 25 at three quarters.
        baby->SetPosition(exit + glm::vec3(0, 100 * std::min(part, 1 - part), 0));
    }

    if (!baby->IsExit()) baby->SetPosition(exit);
    co_await Chase(baby, isMasked);
    // Chase returns once the baby is out of play, so it isn't put back before.
    PutBack(baby);
}

Routine Spectrum_Launcher::Chase(Ref<Spectrum_Bullet> baby, bool isMasked) {
    std::optional<Facing> facing = FRONT;
    for (FlightTime step; !baby->IsExit(); co_await NextFrame()) {
        // The mask lasts until hits bring it down to a plain baby's points.
        if (isMasked && baby->HitPoints() <= hp_baby) {
            isMasked = false;
            // An empty facing matches no direction, so the plain pictures are set even if the baby
            // goes on the same way.
            facing = {};
        }
        glm::vec3 place = baby->GetPosition(), way = MathConst::GetDirection(place, catScript->GetPosition());
        // The longer part of the way decides: (-0.8, 0.6) gives LEFT and (0.6, 0.8) gives BACK. A
        // tie goes to BACK or FRONT.
        Facing next = std::abs(way.x) > std::abs(way.y) ? (way.x > 0 ? RIGHT : LEFT) : (way.y > 0 ? BACK : FRONT);
        if (facing != next) AnimateBaby(*baby, next, isMasked);
        facing = next;
        // Never past the cat, however long a frame took.
        float distance = glm::distance(place, catScript->GetPosition());
        // With a speed_baby of 2 it makes 144 a second. A frame of 0.5 seconds would carry it 72,
        // but with the cat 30 away it moves 30.
        baby->SetPosition(place + way * std::min(72 * speed_baby * step.Seconds(), distance));
        // Starts the clock anew, so that it measures one frame.
        step = {};
    }
}
