/*
 * Pictures a throw that is already decided, first as four sticks in flight, then as a symbol that
 * pops up and joins the strip of unused throws. Chance touches nothing but the angle at which the
 * sticks come to rest. The strip keeps its throws in m_listResult, and each change to that list
 * ends in Refresh, which sets all the items anew.
 */
#include "games/board/yut/yut_cast_panel.h"

#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(YUT_CastPanel, Component, FIELDS(m_sticks, m_ground))
REFLECT(YUT_ScrollPanel, Component, FIELDS(m_resultEvent, m_items))

// ---- The sticks

void YUT_CastPanel::Close() {
    StopRoutines();
    // Play hides the mat only at its very end, so stopping it halfway needs this.
    m_ground->SetActive(false);
}

// How many lie flat side up. One of the sticks has a mark: alone it means a step back. OUT: one has left the mat.
static int FlatSides(eYUT_TYPE value) {
    switch (value) {
        case eYUT_TYPE::GE:
            return 2;
        case eYUT_TYPE::GEOL:
            return 3;
        case eYUT_TYPE::YUT:
            return 4;
        case eYUT_TYPE::MO:
            return 0;
        // DO, BACK_DO and OUT come here, and NONE as well.
        default:
            return 1;
    }
}

Routine YUT_CastPanel::Play(eYUT_TYPE value) {
    constexpr float FLIGHT = 1, TO_READ = 0.65f, HEIGHT = 260, SPACE = 92, SPIN = 540, OFF_THE_MAT = 420;
    m_ground->SetActive(true);
    int flat = FlatSides(value);
    std::array<float, 4> tilt{};
    for (float& each : tilt) each = Chance::Cosmetic().Float(-14, 14);
    for (float time = 0; time < FLIGHT; time += Time::Delta()) {
        // A parabola: 0 at the start, 260 at half time and 0 again on landing.
        float part = time / FLIGHT, height = HEIGHT * 4 * part * (1 - part);
        for (size_t i = 0; i < m_sticks.size(); ++i) {
            // The mark shows when the first stick is the one flat stick of BACK_DO, or when all
            // four are flat. In DO, GE and GEOL that stick is flat too, but drawn without its
            // mark.
            bool isMarked = i == 0 && flat > 0 && (value == eYUT_TYPE::BACK_DO || flat == 4);
            bool isFlat = int(i) < flat;
            // The faces swap twelve times a second, neighbours in opposite phase. From 0.85 of the
            // flight on each stick keeps its final face, so the result can be read before it
            // lands.
            bool isTurning = part < 0.85f && int(time * 12 + float(i)) % 2;
            float x = (float(i) - 1.5f) * SPACE;
            if (value == eYUT_TYPE::OUT && i + 1 == m_sticks.size()) x += OFF_THE_MAT * part;
            m_sticks[i]->SetSpriteName(isFlat != isTurning ? (isMarked ? "yut_stick_marked" : "yut_stick_flat")
                                                           : "yut_stick_round");
            m_sticks[i]->Object().SetLocalPosition({x, height, 0});
            // The spin shrinks to nothing towards the landing, which leaves just the tilt.
            m_sticks[i]->Object().SetLocalEuler({0, 0, tilt[i] + (1 - part) * SPIN * (float(i) - 1.3f)});
        }
        co_await NextFrame();
    }
    co_await Seconds(TO_READ);
    m_ground->SetActive(false);
}

// ---- The strip

void YUT_ScrollPanel::OnCreate() {
    m_resultEvent->Object().SetActive(false);
    Refresh();
}

Routine YUT_ScrollPanel::Play(eYUT_TYPE value) {
    constexpr float POP = 0.5f, TO_READ = 0.3f;
    m_resultEvent->Object().SetActive(true);
    m_resultEvent->SetSpriteName(fmt::format("yut_roll_popup_num_{}", int(value)));
    m_resultEvent->Object().SetLocalScale(glm::vec3(0.4f));
    TweenScale::Begin(m_resultEvent->Object(), POP / 2, glm::vec3(1)).SetMethod(Tween::Method::BounceIn);
    co_await Seconds(POP);
    AddItem(value);
    co_await Seconds(TO_READ);
    m_resultEvent->Object().SetActive(false);
}

void YUT_ScrollPanel::AddItem(eYUT_TYPE value) {
    // NONE pops up in Play but never enters the list.
    if (value != eYUT_TYPE::NONE) m_listResult.push_back(value);
    Refresh();
}

void YUT_ScrollPanel::RemoveItem(eYUT_TYPE value) {
    // Just the first match goes: YUT, YUT, DO without one YUT leaves YUT, DO.
    if (auto used = std::ranges::find(m_listResult, value); used != m_listResult.end()) m_listResult.erase(used);
    Refresh();
}

void YUT_ScrollPanel::Clear() {
    m_listResult.clear();
    Refresh();
}

void YUT_ScrollPanel::Refresh() {
    // Throws beyond the last item stay in the list unseen and move up when earlier ones are used.
    for (size_t i = 0; i < m_items.size(); ++i) {
        m_items[i]->Object().SetActive(i < m_listResult.size());
        if (i < m_listResult.size()) m_items[i]->SetSpriteName(fmt::format("yut_throw_{}", int(m_listResult[i])));
    }
}
