/*
 * Moves cats and balloons between two towers and turns the server's records into what is seen. The
 * SetData for the initial record builds the towers and has to come first; the other two queue
 * balloons and cats. Each frame OnFrame sends out what is due, then moves what is on its way, and
 * arrivals lower the hit points shown. All of this shares m_sides and the balloon lists, from
 * which a judgement also works out the damage still to come.
 */
#include "modes/jelly_cat/field/jell_cat_play_panel.h"

#include "avatar/model/user_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "modes/jelly_cat/field/jelly_cat_tower.h"
#include "modes/jelly_cat/field/jelly_cat_units.h"
#include "modes/jelly_cat/hud/jelly_cat_notice.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(JellCat_PlayPanel, Component, FIELDS(m_towers, m_cat, m_balloon))

static constexpr std::array TEAMS{TEAM::TEAM_A, TEAM::TEAM_B};

static void MoveGauge(TEAM team, float to, float seconds) {
    JellyCatNotice{JELLY_PARAM::BULLET, team, to, seconds}.Raise();
}

// ---- The server's records

void JellCat_PlayPanel::SetData(const JellyCatNetDataInit& init) {
    for (TEAM team : TEAMS) {
        size_t index = TeamIndex(team);
        m_towers[index]->Build(team, init.towers[index].hp);
        m_fullGauge[index] = init.towers[index].gauge;
        MoveGauge(team, 0, 0.01f);
    }
}

void JellCat_PlayPanel::SetData(const JellyCatNetDataFire& fire) {
    // A new record restarts the wait, also for balloons that are already queued.
    delayFire = JellyCatINI::CREATE_FIRE_DELAY;
    m_waitingBalloons.insert(m_waitingBalloons.end(), size_t(fire.count), fire.team);
    // Half the delay, so the gauge is full before the first balloon leaves. SendBalloon then sets
    // it back to the last judged value.
    if (fire.count > 0) MoveGauge(fire.team, 1, JellyCatINI::CREATE_FIRE_DELAY / 2);
}

void JellCat_PlayPanel::SetData(const JellyCatStanding& before, const JellyCatNetDatajudge& judge, float seconds) {
    m_missionTime = seconds;
    // The next frame sends cats without waiting. Those still queued from before stay in line; only
    // the count that sets the pace starts anew.
    delayCat = 0;
    for (Side& side : m_sides) side.nowCatCount = 0;
    for (const JellyCatStanding::User& user : judge.users)
        if (const JellyCatStanding::User* had = before.Find(user.slot); had && user.sussecs)
            QueueCats(int(user.slot), had->jellyCat);

    // Cats cancel each other, so only a team's surplus will arrive.
    int surplus = (m_sides[0].Cats() - m_sides[1].Cats()) * JellyCatINI::CAT_DAMAGE;
    // With 5 cats against 3, side 0 has two to spare: tower 1 gets 2 * CAT_DAMAGE added and tower
    // 0 nothing for cats. Balloons hit the other team's tower, hence the crossed teams. The cats
    // must be queued by now to be counted.
    ShowHp(0, judge.towers[0].hp, BalloonDamage(TEAM::TEAM_B) + std::max(-surplus, 0));
    ShowHp(1, judge.towers[1].hp, BalloonDamage(TEAM::TEAM_A) + std::max(surplus, 0));
    for (TEAM team : TEAMS) {
        size_t index = TeamIndex(team);
        float& gauge = m_sides[index].gauge;
        gauge = m_fullGauge[index] > 0 ? float(judge.towers[index].gauge) / float(m_fullGauge[index]) : 0;
        if (gauge != 0) MoveGauge(team, gauge, 0.2f);
    }
}

// More than it has may be on its way to a tower that will fall.
void JellCat_PlayPanel::ShowHp(size_t team, int hp, int damageOnItsWay) {
    // With 40 left and 15 on its way it shows 55 and counts down to 40. With 0 left, 30 on its way
    // and 20 showing, it stays at 20 instead of rising.
    int shown = hp > 0 ? hp + damageOnItsWay : std::min(damageOnItsWay, m_towers[team]->Hp());
    m_towers[team]->UpdateHp(shown, false);
}

// Who has left sends none.
void JellCat_PlayPanel::QueueCats(int slot, uint32_t count) {
    constexpr size_t MOST_CATS = 999;
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    if (!dancers) return;
    std::array<int, 2> places{};
    for (const auto& user : dancers->Info()) {
        if (!dancers->GetAvatar(user->m_SlotNum)) continue;
        size_t team = TeamIndex(user->m_Team);
        // Places start at 1 and count only dancers with an avatar. If the second of three in a
        // team has none, the third gets place 2.
        int place = ++places[team];
        if (user->m_SlotNum != slot) continue;
        Side& side = m_sides[team];
        // With 990 waiting and 20 more wanted, 9 are added. The queue grows nowhere else, so the
        // subtraction can't go below zero.
        count = std::min(count, uint32_t(MOST_CATS - side.waiting.size()));
        side.waiting.insert(side.waiting.end(), count, place);
        side.nowCatCount += int(count);
    }
}

int JellCat_PlayPanel::BalloonDamage(TEAM team) const {
    auto waiting = std::ranges::count(m_waitingBalloons, team);
    auto flying = std::ranges::count_if(m_balloons, [team](const auto& balloon) { return balloon->Team() == team; });
    return int(waiting + flying) * JellyCatINI::FIRE_DAMAGE;
}

// ---- Setting out

float JellCat_PlayPanel::Pace(float longest, float shortest) const {
    constexpr float HASTE = 0.1f;  // for each cat
    int cats = std::max(m_sides[0].nowCatCount, m_sides[1].nowCatCount);
    // The larger side sets the pace for both. If longest is 1 and the mission time 4, 10 cats
    // would give 2, cut to 1, and 70 cats give 0.5.
    return std::clamp(longest * m_missionTime / (1 + HASTE * float(cats)), shortest, longest);
}

float JellCat_PlayPanel::GetDelay() const {
    return Pace(JellyCatINI::CREATE_CAT_DELAY_MAX, JellyCatINI::CREATE_CAT_DELAY_MIN);
}

// This is the number of seconds for the whole run, not a velocity: JellyCat_Cat::Start takes it as
// its duration, so a smaller value means a faster cat.
float JellCat_PlayPanel::GetSpeed() const {
    return Pace(JellyCatINI::CAT_SPEED_MAX, JellyCatINI::CAT_SPEED_MIN);
}

void JellCat_PlayPanel::SendCats() {
    if (m_sides[0].waiting.empty() && m_sides[1].waiting.empty()) return;
    if (delayCat > 0) {
        delayCat -= Time::Delta();
        return;
    }
    // One delay serves both teams, so a cat of each can leave in the same frame and take equally
    // long.
    delayCat = GetDelay();
    for (TEAM team : TEAMS) {
        Side& side = m_sides[TeamIndex(team)];
        if (side.waiting.empty()) continue;
        Ref<JellyCat_Cat> cat = Scene::Copy(*m_cat, &Object()).Get<JellyCat_Cat>();
        float from = m_towers[TeamIndex(team)]->Object().LocalPosition().x;
        float to = m_towers[1 - TeamIndex(team)]->Object().LocalPosition().x;
        // The first runs in front of all that follow.
        cat->Start(team, side.waiting.front(), int(side.waiting.size()), from, to, GetSpeed());
        side.cats.push_back(cat);
        // Only after Start, which needs the front as the cat's number and the size as its depth.
        side.waiting.pop_front();
    }
}

void JellCat_PlayPanel::SendBalloon() {
    if (m_waitingBalloons.empty()) return;
    if (delayFire > 0) {
        delayFire -= Time::Delta();
        return;
    }
    delayFire = JellyCatINI::CREATE_FIRE_DELAY;
    TEAM team = m_waitingBalloons.front();
    m_waitingBalloons.pop_front();
    Ref<JellyCat_Balloon> balloon = Scene::Copy(*m_balloon, &Object()).Get<JellyCat_Balloon>();
    size_t index = TeamIndex(team);
    balloon->Start(team, m_towers[index]->Muzzle(), m_towers[1 - index]->Muzzle());
    m_balloons.push_back(balloon);
    SoundManager::Inst()->PlaySE(eSoundEffect::jelly_BombStart);
    MoveGauge(team, m_sides[index].gauge, 0.0001f);
}

// ---- On their way

void JellCat_PlayPanel::OnFrame() {
    SendCats();
    SendBalloon();
    // Both calls are made before the test: inside the || the second side would stand still
    // whenever the first had met something. The sound plays once a frame, however many meet.
    bool hasRedMet = MoveCats(0), hasBlueMet = MoveCats(1);
    if (hasRedMet || hasBlueMet) SoundManager::Inst()->PlaySE(eSoundEffect::jelly_catclash);
    MoveBalloons();
}

bool JellCat_PlayPanel::MoveCats(size_t team) {
    auto& others = m_sides[1 - team].cats;
    JellyCat_Tower& target = *m_towers[1 - team];
    // The test itself moves the cat, so it has to run once for each. A meeting counts before an
    // arrival: a cat that does both in one frame leaves the tower unharmed.
    auto isGone = [&](const Ref<JellyCat_Cat>& cat) {
        bool hasArrived = cat->Run();
        auto met = std::ranges::find_if(others, [&](const Ref<JellyCat_Cat>& other) { return cat->IsCrash(*other); });
        if (met != others.end()) {
            (*met)->Burst();
            // Taken out at once, so that one cat can't cancel two. This is the other side's list,
            // not the one being filtered.
            others.erase(met);
        } else if (hasArrived) {
            target.UpdateHp(target.Hp() - JellyCatINI::CAT_DAMAGE, true);
        } else {
            return false;
        }
        cat->Burst();
        return true;
    };
    return std::erase_if(m_sides[team].cats, isGone) > 0;
}

void JellCat_PlayPanel::MoveBalloons() {
    std::erase_if(m_balloons, [&](const Ref<JellyCat_Balloon>& balloon) {
        if (!balloon->Fly()) return false;
        JellyCat_Tower& target = *m_towers[1 - TeamIndex(balloon->Team())];
        target.UpdateHp(target.Hp() - JellyCatINI::FIRE_DAMAGE, true);
        SoundManager::Inst()->PlaySE(eSoundEffect::jelly_BombEnd);
        balloon->Burst();
        return true;
    });
}
