/*
 * Turns notes into thrown monsters and runs their flights until they are shot or drop out of the
 * field. ActiveMonster picks a speaker from the note's place and throws once or as a series; Throw
 * takes a monster from the pool and starts Fly, which moves it frame by frame and may start
 * ShootAtCat. Monsters and their bullets come from the same pool, so either can use up what the
 * other needs, and a throw or shot that finds it empty is dropped. Being worn down only puts a
 * monster away; its flight notices that it is no longer armed and gives it back to the pool.
 */
#include "games/shooter/foes/spectrum_monster.h"

#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_drop_item.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_effect_pool.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/device/chance.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Monster, ShotTarget, FIELDS(ui, col))
REFLECT(Spectrum_MonsterFactory, Component,
        FIELDS(leftSpawnPoints, rightSpawnPoints, gravity, vector, damp, maximumSpeedAtFallingTime, maximumFallingSpeed,
               minimumFallingSpeed, decreseSpeed, m_single, m_long, m_bullet, singleBulletMultiShot))

using Define = Spectrum_Define;

// ---- A monster

void Spectrum_Monster::OnCreate() {
    ShotTarget::OnCreate();
    xpPool = PartOfScreen<Spectrum_XP_Pool>(*this);
    effectPool = PartOfScreen<Spectrum_EffectPool>(*this);
    PutAway();
}

// Sets anew what a pooled object may have kept from its last use: picture, depth, circle, hit
// points and whether it leaves XP. A kind without hit points leaves none, whatever the caller
// asks.
void Spectrum_Monster::SetMonster(const MonsterKind& kind, bool dropsXP, int depth) {
    dropXP = dropsXP && kind.hp > 0;
    ShowFrame(*ui, kind.spriteName);
    SetDepth(depth);
    col->SetRadius(kind.radius);
    col->SetOffset(kind.offset);
    Arm(kind.hp, kind.power, kind.score, kind.hp == 0);
    FieldObject::BringIn(*ui, *col, Define::enumyLayer);
}

void Spectrum_Monster::PutAway() {
    Disarm();
    FieldObject::PutAway(*ui, *col);
}

void Spectrum_Monster::SetDepth(int depth) {
    ui->SetDepth(depth);
}

// Puts the monster away without giving it back to the pool. Its flight still holds it and does so
// on its next frame, so the object cannot be taken for a second flight while the first one runs.
void Spectrum_Monster::OnWornDown() {
    glm::vec3 place = GetPosition();
    if (dropXP) {
        xpPool->DropXP(place, 1);
        effectPool->SetEffect(place.x, place.y, place.z, false);
    }
    PutAway();
}

// ---- The speakers

void Spectrum_MonsterFactory::OnCreate() {
    // The children found here are the whole stock of monsters and bullets, and so limit how many
    // fly at once.
    target = PartOfScreen<Spectrum_Cat>(*this);
    dropItem = PartOfScreen<Spectrum_DropItem>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    m_monsters.Fill(Object().GetAllInChildren<Spectrum_Monster>(true));
}

// Rows are counted on the left only, so the right side needs at least as many spawn points; Throw
// looks them up with at(). A note at x = 0 belongs to the right side.
SpeakerWalk Spectrum_MonsterFactory::SpeakerOf(const KeyNoteBaseInfo& note) const {
    int rows = int(leftSpawnPoints.size());
    return {.rows = rows, .row = SpeakerWalk::RowAt(note.GetPos().y, rows), .isLeft = note.GetPos().x < 0};
}

void Spectrum_MonsterFactory::ActiveMonster(KeyNoteRecord keynote) {
    SpeakerWalk speaker = SpeakerOf(*keynote);
    switch (keynote->GetKeyNoteKind()) {
        case eKeyNoteKind::Single:
            return Throw(speaker);
        case eKeyNoteKind::Chain:
            ThrowSeries(speaker, keynote->GetHitBeat(), keynote->GetInterval(), false);
            return;
        case eKeyNoteKind::Long:
            // The path's main direction chooses the walk: an end 300 aside and 100 above gives a
            // zigzag going up, an end 100 aside and 300 below a plain walk going down.
            glm::vec3 way = keynote->GetPathObject()->GetEndPos() - keynote->GetPos();
            speaker.isZigzag = std::abs(way.x) > std::abs(way.y);
            speaker.isUp = way.y > 0;
            ThrowSeries(speaker, keynote->GetTakeBeat(), keynote->GetBeatTime(), true);
    }
}

// Throws first and counts afterwards, so even a count of 0 gives one monster, and a count of 3
// gives three throws with two waits. The speaker comes by value because the routine outlives the
// call that started it, and Step changes its own copy.
Routine Spectrum_MonsterFactory::ThrowSeries(SpeakerWalk speaker, int count, float interval, bool walks) {
    for (;;) {
        Throw(speaker);
        if (--count < 1) co_return;
        if (walks) speaker.Step();
        co_await RealSeconds(double(interval));
    }
}

float Spectrum_MonsterFactory::Pace() const {
    return musicPlayer->GetDifficulty() == Spectrum_MusicPlayer::HELL ? 1.5f : 1;
}

void Spectrum_MonsterFactory::Throw(const SpeakerWalk& speaker) {
    constexpr float TURNS[] = {0, 60, 120, 180, 280, 300, 360};
    constexpr float RIGHT = 90, STEEPEST = 5, STEP = 2;  // degrees, away from the side
    Ref<Spectrum_Monster> monster = m_monsters.Take();
    if (!monster) return;
    ChanceSequence& chance = Chance::Cosmetic();
    // About one throw in five is of the long kind, which never shoots.
    bool isLong = chance.Int(0, 100) < 20;
    monster->SetMonster(isLong ? m_long : m_single, true, 4);
    monster->Object().SetLocalEuler({0, 0, TURNS[chance.Int(0, int(std::size(TURNS)))]});
    // Int leaves out its upper bound, so this is 5 to 15 degrees in steps of 2. A draw of 3 gives
    // 11, hence an angle of 79 from the left and 101 from the right: both lean towards the middle.
    float aside = STEEPEST + STEP * float(chance.Int(0, 6));
    float angle = glm::radians(RIGHT + (speaker.isLeft ? -aside : aside));
    glm::vec3 from = (speaker.isLeft ? leftSpawnPoints : rightSpawnPoints).at(size_t(speaker.row));
    monster->SetPosition(from);
    bool shoots = !isLong && musicPlayer->GetDifficulty() >= Spectrum_MusicPlayer::HARD;
    Fly(monster, from, vector * glm::vec2(std::cos(angle), std::sin(angle)), shoots);
}

// It is thrown up, and then drifts down: faster and faster, then slower again.
Routine Spectrum_MonsterFactory::Fly(Ref<Spectrum_Monster> monster, glm::vec3 from, glm::vec2 speed, bool shoots) {
    constexpr float STEP = 0.02f, LAST_SHOT_HEIGHT = -600, AIM_TIME = 2;
    const float pace = Pace();
    glm::vec2 offset(0);
    float last = 0, lastShot = 0, drift = 0;
    bool isSlowing = false;
    // Runs until the monster is disarmed or falls below the cut line. The wait stands in the
    // loop's header, so the `continue` below still waits for the next frame.
    for (FlightTime time; monster->IsArmed() && monster->GetPosition().y >= Define::CUTLINE; co_await NextFrame()) {
        // Flight time is scaled by the pace, so the rise, the drift and the pause before a shot
        // all shorten together: at 1.5, two seconds of aiming take 1.33 real ones.
        float now = time.Seconds() * pace, passed = now - last;
        last = now;
        if (now < maximumSpeedAtFallingTime) {
            // Computed from the start, not added up, so the rise doesn't depend on the frame rate.
            // With the default fields and an angle of 80 degrees the curve is highest at about
            // 0.57 and already sinks a little by 0.7.
            offset = speed * now - glm::vec2(0, now * now * now * damp * gravity);
        } else {
            monster->SetDepth(1);
            // From here the offset is added to, going on from where the rise left it, with half
            // the sideways speed. The drift starts at 0, so the fall sets in gently.
            offset += glm::vec2(speed.x * passed * 0.5f, -passed * drift);
            // The drift changes by decreseSpeed for each 0.02 scaled seconds passed, however long
            // the frame was.
            float change = passed / STEP * decreseSpeed;
            drift = isSlowing ? std::max(drift - change, minimumFallingSpeed)
                              : std::min(drift + change, maximumFallingSpeed);
            // Once the fastest fall is reached this stays set; otherwise the drift would speed up
            // again as soon as it dropped below the maximum.
            isSlowing |= drift >= maximumFallingSpeed;
        }
        monster->SetPosition(from + glm::vec3(offset, 0));
        // Below this height the right to shoot is lost for good.
        shoots &= monster->GetPosition().y >= LAST_SHOT_HEIGHT;
        if (!shoots || now - lastShot <= AIM_TIME) continue;
        lastShot = now;
        // One shot is all a monster has, unless multiple shots are set; then another follows after
        // each further AIM_TIME.
        shoots = singleBulletMultiShot;
        ShootAtCat(monster->GetPosition());
    }
    PutBack(monster);
}

// Aims at where the cat is now and flies straight on; it doesn't follow the cat. The bullet ends
// when it is disarmed or leaves the field on any side.
Routine Spectrum_MonsterFactory::ShootAtCat(glm::vec3 from) {
    constexpr float SPEED = 504;
    Ref<Spectrum_Monster> bullet = m_monsters.Take();
    if (!bullet) co_return;
    bullet->SetMonster(m_bullet, false, 1);
    // The pooled object may still be turned from having been thrown as a monster.
    bullet->Object().SetLocalEuler({0, 0, 0});
    glm::vec3 velocity = MathConst::GetDirection(from, target->GetPosition()) * SPEED * Pace();
    for (FlightTime time; bullet->IsArmed(); co_await NextFrame()) {
        glm::vec3 place = from + velocity * time.Seconds();
        if (std::abs(place.x) > Define::HALF_WIDTH || std::abs(place.y) > Define::HALF_HEIGHT) break;
        bullet->SetPosition(place);
    }
    PutBack(bullet);
}

void Spectrum_MonsterFactory::PutBack(Ref<Spectrum_Monster> monster) {
    monster->PutAway();
    m_monsters.GiveBack(monster);
}

void Spectrum_MonsterFactory::TakeBackAll() {
    // Flights must stop before the pool is refilled: one that went on would move a monster that is
    // free again, and give it back a second time.
    StopRoutines();
    for (Ref<Spectrum_Monster> monster : m_monsters.All()) monster->PutAway();
    m_monsters.Refill();
}

// ---- What homing shots aim at

int Spectrum_MonsterFactory::GetCloseDistanceIndex(glm::vec3 bulletPosition) {
    // The index offered is the place in the pool's full list, which GetCloseDistance looks up
    // again. Item boxes join the same search, and IsBox tells their indices apart.
    TargetSearch search(bulletPosition);
    for (size_t i = 0; i < m_monsters.All().size(); ++i)
        if (!m_monsters.All()[i]->IsUnbeatable()) search.Offer(int(i), m_monsters.All()[i]->GetPosition());
    dropItem->OfferBoxes(search);
    return search.Nearest();
}

bool Spectrum_MonsterFactory::GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) {
    // Cleared first, so that a refused index leaves no old direction with the caller.
    direction = glm::vec3(0);
    if (Spectrum_DropItem::IsBox(index)) return dropItem->GetCloseDistance(index, bulletPosition, direction);
    // A shot may still hold a target of the boss or of a pattern.
    if (index < 0 || size_t(index) >= m_monsters.All().size()) return false;
    return TargetSearch::Aim(bulletPosition, m_monsters.All().at(size_t(index))->GetPosition(), direction);
}
