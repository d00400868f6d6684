/*
 * Writes the rounds and scores of both teams and moves the trophy over the leader. The trophy's
 * glitter runs apart from that, stepping through seven pictures by frame time.
 */
#include "modes/team/board/ts_score_count.h"

#include "app/resources_file_define.h"
#include "core/texts/text_format.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/screen_frame.h"
#include "platform/ui/sprite.h"
#include "room/room_types.h"

REFLECT(TS_Score_Count, Component, FIELDS(RedCount, BlueCount, RedScore, BlueScore, Trophy))
REFLECT(TS_Trophy, Component, FIELDS(m_delay))

void TS_Score_Count::OnCreate() {
    Trophy->SetActive(false);
}

void TS_Score_Count::SetCount(int teamACount, int teamBCount, int teamAScore, int teamBScore, TEAM type) {
    constexpr glm::vec3 OVER_RED{-260, 296, 0}, OVER_BLUE{260, 296, 0};
    RedCount->SetText(std::to_string(teamACount));
    BlueCount->SetText(std::to_string(teamBCount));
    RedScore->SetText(FillText("{0:#,##0}", teamAScore));
    BlueScore->SetText(FillText("{0:#,##0}", teamBScore));
    // While neither team leads there is no trophy.
    Trophy->SetActive(type == TEAM::TEAM_A || type == TEAM::TEAM_B);
    // Beside the totals, which keep to the edges of a wide device.
    Ref<ScreenFrame> screen = Object().GetInParents<ScreenFrame>();
    // Half of what the screen has beyond 1280. With a Room().x of 1600 that is 160, so the trophy
    // stands at -420 or 420 instead of -260 or 260.
    glm::vec3 aside{screen ? (screen->Room().x - 1280) / 2 : 0, 0, 0};
    Trophy->SetLocalPosition(type == TEAM::TEAM_A ? OVER_RED - aside : OVER_BLUE + aside);
}

void TS_Trophy::OnCreate() {
    m_Sprite = Object().Get<Sprite>();
}

void TS_Trophy::OnFrame() {
    constexpr int FRAMES = 7;
    if ((m_Time += Time::Delta()) <= m_delay) return;
    // The time beyond m_delay is dropped, so a long frame still moves on by one picture.
    m_Time = 0;
    m_Index = (m_Index + 1) % FRAMES;
    m_Sprite->SetSpriteName(ResourcesFileDefine::InGame_TS_Classic::GetTrophy(m_Index));
}
