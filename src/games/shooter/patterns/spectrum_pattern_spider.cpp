/*
 * Lets a web of circling strands scroll down over the cat, with one safe way through it, while a
 * spider hangs above. Strands hurt through their triggers; the gaps are strands too, unseen and
 * harmless, and lead orbs along the safe way. Notes make the strands pulse, which changes their
 * picture and their collider together. On hard and above the spider also shoots webs that hold the
 * cat. After DeletePattern the strands leave one by one, and the last one ends the drawing.
 */
#include "games/shooter/patterns/spectrum_pattern_spider.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_trigger.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/patterns/safe_path.h"
#include "games/shooter/patterns/spectrum_object.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Pattern_Spider, Spectrum_Pattern,
        FIELDS(objectInterval, m_columnWidth, objectMinHeight, fallingDuration, rotateDuration, objectAmplitude,
               objectPower, objectGroup, m_webGroup, objectSpriteNames, objectColliderRadius, spiderObject, spiderLegs,
               spriteWebStrings))

using Define = Spectrum_Define;

static constexpr glm::vec3 SPIDER_REST{0, 900, 0}, SPIDER_TOP{0, 640, 0};

void Spectrum_Pattern_Spider::OnCreate() {
    Spectrum_Pattern::OnCreate();
    objects = {&spiderObject->Object()};
    spiderObject->SetAction({this, [this](glm::vec3 place) { xpPool->DropXP(place, 2); }});
    spiderObject->Object().SetLocalPosition(SPIDER_REST);
    m_webs.Fill(m_webGroup->GetAllInChildren<Sprite>(true));
    for (Ref<Sprite> web : m_webs.All()) RestoreWeb(web);

    auto triggers = objectGroup->GetAllInChildren<Spectrum_Trigger>(true);
    // Chosen once, when the pattern is created, so the gaps are the same each time it is drawn.
    std::vector<int> gaps = ChooseSafePath(int(triggers.size()) / COLUMNS);
    for (Ref<Spectrum_Trigger> trigger : triggers) {
        trigger->SetAction({this, [this](Spectrum_Trigger&) { cat->ReduceHP(objectPower); }});
        SceneObject& object = trigger->Object();
        // The strands are numbered row by row. With three columns, number 7 would be row 2, column
        // 1.
        int index = int(m_strands.size()), row = index / COLUMNS;
        int column = index % COLUMNS;
        bool isSafe = size_t(row) < gaps.size() && gaps[size_t(row)] == column;
        // They come in from above.
        glm::vec3 center(m_columnWidth * float(column - 1), objectMinHeight + objectInterval * float(row), 0);
        m_strands.push_back({object.Get<Sprite>(), object.Get<CircleCollider2D>(), center, row, isSafe});
        m_strands.back().picture->DisableLayerCheck();
        SetShown(m_strands.back(), false);
    }
}

void Spectrum_Pattern_Spider::SetShown(Strand& strand, bool isShown) {
    strand.isGone = !isShown;
    strand.hasOrb = false;
    // A safe strand stays hidden and without a collider even when shown, but it is not gone: it
    // goes on moving so that an orb can follow it.
    strand.picture->SetAlpha(isShown && !strand.isSafe ? 1 : 0);
    strand.collider->SetEnabled(isShown && !strand.isSafe);
    strand.picture->Object().SetLayer(isShown ? Define::enumyObjectLayer : Define::lowerUILayer);
}

void Spectrum_Pattern_Spider::DrawPattern() {
    isDrawing = true;
    disappearedPattern = false;
    // A pulse may have been cut off by TakeBack, so picture and radius go back to rest first.
    ShowPulse(0);
    for (Strand& strand : m_strands) {
        SetShown(strand, true);
        Place(strand, 0);
    }
    m_scroll.Stop();
    m_scroll = Scroll();
    m_visit.Stop();
    // AnimateSpider runs only while the visit does, so the visit is started first.
    m_visit = spiderObject->Visit(SPIDER_REST, SPIDER_TOP);
    m_animation.Stop();
    m_animation = AnimateSpider();
}

void Spectrum_Pattern_Spider::DeletePattern() {
    // The strands stay until Scroll finds them outside, and isDrawing stays true until then. Webs
    // already shot fly on.
    disappearedPattern = true;
    spiderObject->Dismiss();
}

void Spectrum_Pattern_Spider::TakeBack() {
    StopRoutines();
    m_visit.Stop();
    isDrawing = false;
    spiderObject->TakeBack(SPIDER_REST);
    for (Strand& strand : m_strands) SetShown(strand, false);
    // A ShootWeb that was stopped does not reach its own RestoreWeb, so the webs are hidden here.
    for (Ref<Sprite> web : m_webs.All()) RestoreWeb(web);
}

// ---- The web

// Each strand circles around its own place, the rows in turn to the left and to the right.
void Spectrum_Pattern_Spider::Place(Strand& strand, float time) {
    const EndlessScroll scroll{-objectMinHeight, objectInterval * float(m_strands.size() / COLUMNS)};
    SceneObject& object = strand.picture->Object();
    // One turn takes rotateDuration seconds: at 4, the angle after 1 s is 90 degrees. Even rows
    // start to the left of their place and odd rows to the right, and both pass the top after a
    // quarter turn.
    float angle = time / rotateDuration * 360, way = strand.row % 2 ? 1.f : -1.f;
    glm::vec2 circle(way * std::cos(glm::radians(angle)), std::sin(glm::radians(angle)));
    float y = scroll.HeightOf(strand.center.y, EndlessScroll::DISTANCE * time / fallingDuration);
    object.SetLocalPosition(glm::vec3(glm::vec2(strand.center.x, y) + circle * objectAmplitude, 0));
    // The picture turns the same way as its circle, so it keeps the same side towards the centre.
    object.SetLocalEuler({0, 0, way * angle});
}

Routine Spectrum_Pattern_Spider::Scroll() {
    constexpr float SIZE = 1.5f, RATE = 2;
    for (FlightTime time; isDrawing; co_await NextFrame()) {
        for (Strand& strand : m_strands) {
            float height = strand.picture->Object().LocalPosition().y;
            // Counts above as well as below: rows that have not come in yet go at once, while
            // those on the field first scroll out.
            if (disappearedPattern && !strand.isGone && std::abs(height) >= objectMinHeight) SetShown(strand, false);
            if (strand.isGone) continue;
            // Pace stretches the time itself, so falling and circling speed up together.
            Place(strand, time.Seconds() * Pace());
            bool isInView = strand.picture->Object().LocalPosition().y < Define::HALF_HEIGHT;
            // An orb is sent only at the moment a gap comes into view. Once the gap is back above
            // the field the flag is cleared, and the next pass brings a new orb.
            if (strand.isSafe && isInView && !strand.hasOrb)
                xpPool->FollowTarget(&strand.picture->Object(), 2, SIZE, RATE);
            strand.hasOrb = isInView;
        }
        // False once all strands are gone, which ends this loop.
        isDrawing = std::ranges::any_of(m_strands, [](const Strand& strand) { return !strand.isGone; });
    }
}

void Spectrum_Pattern_Spider::PlayPattern(KeyNoteRecord) {
    m_pulse.Stop();
    m_pulse = Pulse();
}

Routine Spectrum_Pattern_Spider::Pulse() {
    // Two frames of 0.1 s each, then back to rest. A new note starts the pulse over.
    for (size_t frame : {1, 2}) {
        ShowPulse(frame);
        co_await RealSeconds(0.1);
    }
    ShowPulse(0);
}

void Spectrum_Pattern_Spider::ShowPulse(size_t frame) {
    for (const Strand& strand : m_strands) {
        if (strand.isSafe) continue;
        ShowFrame(*strand.picture, objectSpriteNames.at(frame));
        // The radius follows the picture, so both lists need an entry for frames 0, 1 and 2.
        strand.collider->SetRadius(objectColliderRadius.at(frame));
    }
}

// ---- The spider

Routine Spectrum_Pattern_Spider::AnimateSpider() {
    constexpr float ANGLES[] = {0, 5, -5};
    constexpr int STEPS_TO_WEB = 15;
    for (int step = 1; m_visit.IsRunning(); ++step) {
        // The legs go through three poses in 0.6 s: straight, 5 degrees one way, 5 degrees the
        // other.
        for (Ref<SceneObject> leg : spiderLegs) leg->SetLocalEuler({0, 0, ANGLES[(step - 1) % 3]});
        co_await RealSeconds(0.2);
        // Every fifteenth step is 3 s after the last web. The visit may have ended during the
        // wait, so it is asked again.
        if (step % STEPS_TO_WEB != 0 || Difficulty() < Spectrum_MusicPlayer::HARD || !m_visit.IsRunning()) continue;
        if (Ref<Sprite> web = m_webs.Take()) ShootWeb(web);
    }
}

Routine Spectrum_Pattern_Spider::ShootWeb(Ref<Sprite> web) {
    constexpr float SPEED = 432, BOTTOM = -730, REACH = 40, HOLD = 1;
    // The web starts below the spider and flies straight down; it does not steer towards the cat.
    glm::vec3 from = spiderObject->GetPosition() - glm::vec3(0, 260, 0);
    ShowFrame(*web, spriteWebStrings.at(0));
    web->SetAlpha(1);
    for (FlightTime time;; co_await NextFrame()) {
        glm::vec3 place = from - glm::vec3(0, SPEED * Pace() * time.Seconds(), 0);
        if (place.y < BOTTOM) break;
        web->Object().SetLocalPosition(place);
        // The web hits by distance, not by a collider. An unbeatable cat is passed through, but it
        // can still be caught if that ends while the web is within reach.
        if (cat->IsUnbeatable() || glm::distance(place, cat->GetPosition()) >= REACH) continue;
        ShowFrame(*web, spriteWebStrings.at(1));
        web->Object().SetLocalPosition(cat->GetPosition() + glm::vec3(0, 30, 0));
        cat->HoldOn(HOLD);
        // The web stays on the cat as long as the hold lasts, then leaves the loop to be put away
        // like one that missed.
        co_await RealSeconds(HOLD);
        break;
    }
    RestoreWeb(web);
}

void Spectrum_Pattern_Spider::RestoreWeb(Ref<Sprite> web) {
    web->SetAlpha(0);
    web->Object().SetLocalPosition(SPIDER_REST);
    m_webs.GiveBack(web);
}
