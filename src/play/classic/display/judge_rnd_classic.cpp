/*
 * Shows a mark for each judged slot and a grade effect for each judged mission, driven by events.
 * IsSilent, true while missions are skipped or the component is inactive, holds back new marks and
 * grades. Marks stay until EndMission clears them, or for one beat if their place is needed again;
 * a new grade ends the one before it.
 */
#include "play/classic/display/judge_rnd_classic.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"
#include "play/grades/judge_effect.h"
#include "play/loop/loop_rules.h"

REFLECT(JudgeRnd_Classic, Component, FIELDS(m_JudgeEffect))

namespace {

constexpr size_t TEAM_SUCCESS_EFFECT = 6, TEAM_FAILURE_EFFECT = 7;

}  // namespace

void JudgeRnd_Classic::OnCreate() {
    for (int place = 0; place < CLASSIC_PLACES; ++place)
        m_BeatJudgeSprite[place] = Object().FindChild(fmt::format("BeatJudge{}", place + 1))->Get<Sprite>();
    EndMission();
    EventHub::OnBeatJudge.Add(this, &JudgeRnd_Classic::BeatJudge);
    EventHub::OnMissionJudge.Add(this, &JudgeRnd_Classic::MissionJudge);
    EventHub::OnMissionTeamJudge.Add(this, &JudgeRnd_Classic::MissionTeamJudge);
    EventHub::OnEndMission.Add(this, &JudgeRnd_Classic::EndMission);
    EventHub::OnBeatJudgeHide.Add(this, &JudgeRnd_Classic::EndMission);
    EventHub::OnSkipMission.Add(this, &JudgeRnd_Classic::SkipMission);
    EventHub::OnIngameEnd.Add(this, &JudgeRnd_Classic::JudgeEnd);
    EventHub::OnHideKeynote.Add(this, &JudgeRnd_Classic::HideKeynote);
    EventHub::OnSetBPM.Add(this, &JudgeRnd_Classic::SetBPM);
}

void JudgeRnd_Classic::BeatJudge(int _slot, SPACE_JUDGE _judge, bool _isHide) {
    if (IsSilent()) return;
    // Slots of the second half of a doubled mission reuse the marks of the first.
    Ref<Sprite> mark = m_BeatJudgeSprite[_slot % CLASSIC_PLACES];
    mark->SetSpriteName(ResourcesFileDefine::Judge_Classic::Beat(int(_judge)));
    mark->SetAlpha(1);
    if (_isHide) Hide(mark);
}

Routine JudgeRnd_Classic::Hide(Ref<Sprite> mark) {
    // Needs the beat that SetBPM has stored; at 120 BPM the mark stays for 0.5 seconds.
    co_await Seconds(m_BeatTerm);
    mark->SetAlpha(0);
}

void JudgeRnd_Classic::MissionJudge(MISSION_JUDGE _judge) {
    if (IsSilent() || m_isSkipMissionJudge || _judge > MISSION_JUDGE::WOW) return;
    if (!LoopRules::Of(GAMEMODE(SceneManager::GameMode())).showsOwnGrade) return;
    // The list runs from best to worst, so WOW is index 0. A judge above WOW was turned away
    // before, as the unsigned difference would wrap.
    ShowGrade(size_t(MISSION_JUDGE::WOW) - size_t(_judge));
}

void JudgeRnd_Classic::MissionTeamJudge(TEAM team, MISSION_TEAM_JUDGE, bool _playerJudge) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (IsSilent() || m_isSkipMissionJudge || player->IsObserver() || team != player->NowTeam) return;
    ShowGrade(_playerJudge ? TEAM_SUCCESS_EFFECT : TEAM_FAILURE_EFFECT);
}

// After a hitch, missions are judged in quick succession.
void JudgeRnd_Classic::ShowGrade(size_t effect) {
    EndGrades();
    m_JudgeEffect.at(effect)->StartEffect();
}

void JudgeRnd_Classic::EndGrades() {
    // An entry may be empty, such as the one that stands for nothing between the grades and the
    // team effects.
    for (const Ref<JudgeEffect_Classic>& effect : m_JudgeEffect)
        if (effect) effect->EndEffect();
}

void JudgeRnd_Classic::EndMission() {
    for (Ref<Sprite> mark : m_BeatJudgeSprite) mark->SetAlpha(0);
}

void JudgeRnd_Classic::SkipMission(bool _skipStart) {
    m_SkipMission = _skipStart;
    if (!_skipStart) return;
    EndGrades();
    EndMission();
}

void JudgeRnd_Classic::JudgeEnd() {
    // Ends the waits of Hide first; the silence then holds until a SkipMission(false).
    StopRoutines();
    SkipMission(true);
}
