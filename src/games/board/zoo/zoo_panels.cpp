/*
 * Shows the Zoo banners and the final table of scores. Play and Show are routines: one ends when
 * its picture is hidden again, the other when the countdown has run from 5 to 0.
 */
#include "games/board/zoo/zoo_panels.h"

#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ZOO_Banner, Component, FIELDS(m_picture))
REFLECT(ZOO_ResultPanel, Component, FIELDS(m_obj_scoreResult, m_lb_players, m_lb_playersScore, m_spr_quitCountNum))

void ZOO_Banner::Hide() {
    m_picture->Object().SetActive(false);
}

Routine ZOO_Banner::Play() {
    m_picture->Object().SetActive(true);
    Ref<TweenAlpha> tween = m_picture->Object().Get<TweenAlpha>();
    tween->SetEnabled(true);
    // Rewound, so a banner that has played before starts from the beginning.
    tween->ResetToBeginning();
    tween->PlayForward();
    co_await RealSeconds(double(tween->Delay() + tween->Duration()));
    Hide();
}

void ZOO_ResultPanel::OnCreate() {
    m_obj_scoreResult->SetActive(false);
}

Routine ZOO_ResultPanel::Show(std::vector<Line> lines) {
    constexpr int FROM = 5;
    // Goes by the labels, not the lines: with four labels and two lines the last two are blanked,
    // and lines beyond the labels aren't shown.
    for (size_t place = 0; place < m_lb_players.size(); ++place) {
        bool isTaken = place < lines.size();
        m_lb_players[place]->SetText(isTaken ? lines[place].name : "");
        m_lb_playersScore[place]->SetText(isTaken ? std::to_string(lines[place].score) : "");
    }
    m_obj_scoreResult->SetActive(true);
    for (int left = FROM; left >= 0; --left) {
        m_spr_quitCountNum->SetSpriteName(fmt::format("zoozoo_score_base_count{}", left));
        co_await RealSeconds(1);
    }
}
