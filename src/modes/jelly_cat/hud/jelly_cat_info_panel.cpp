/*
 * Drives the two teams' gauges and the line that tells the player the next target and how many
 * cats it releases. Gauge moves arrive from the event hub as text and become one pending LerpData
 * per team, which OnFrame advances until it is done. A standing given to SetData is only stored
 * and starts a countdown; when that runs out, OnFrame calls PlayEffet, which reads the stored
 * standing and restarts the entrance tweens. The mode is read once in OnCreate and selects both
 * the gauge pictures and the table of target texts.
 */
#include "modes/jelly_cat/hud/jelly_cat_info_panel.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/hud/jelly_cat_notice.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/judge_types.h"

REFLECT(JellyCat_InfoPanel, Component,
        FIELDS(m_ProgBG, m_Prog, m_glow, rootPosition, rootScale, sprite_grade, label_dic, label_result))

using Texts = ResourcesFileDefine::InGame_JellyCatMode;

void JellyCat_InfoPanel::OnCreate() {
    m_mode = GAMEMODE(SceneManager::GameMode());
    const char* what = m_mode == GAMEMODE::TEAM_JELLY_CAT_BUBBLE ? "crazy" : "wow";
    // The loop counts by m_Prog, so m_ProgBG needs at least as many entries.
    for (size_t team = 0; team < m_Prog.size(); ++team) {
        const char* color = team == 0 ? "red" : "blue";
        m_ProgBG[team]->SetSpriteName(fmt::format("Jelly_{}_{}_base", what, color));
        m_Prog[team]->SetSpriteName(fmt::format("Jelly_{}_{}_gauge", what, color));
    }
    EventHub::OnRecvJellyCatParam.Add(this, &JellyCat_InfoPanel::RecvJellyCatParam);
}

void JellyCat_InfoPanel::OnFrame() {
    for (size_t team = 0; team < listLerps.size(); ++team)
        if (listLerps[team]) MoveGauge(team);
    // The step that brings the countdown to 0 or below fires once, as it is only lowered while
    // above 0. Another SetData before that restarts the wait, and the newest standing is shown.
    if (delayTime_grage > 0 && (delayTime_grage -= Time::Delta()) <= 0) PlayEffet();
}

// ---- The gauges

// One that falls begins anew: it has been emptied in between.
void JellyCat_InfoPanel::RecvJellyCatParam(const std::string& param, const std::string& param1) {
    auto [kind, team, value, seconds] = JellyCatNotice::Read(param, param1);
    if (kind != JELLY_PARAM::BULLET) return;
    size_t index = TeamIndex(team);
    std::optional<LerpData>& move = listLerps[index];
    // The same target again during a move would start that move over, so it is dropped.
    if (move && move->TargetValue == value) return;
    float now = m_Prog[index]->FillAmount();
    // With the gauge at 0.8, a new target of 0.3 gives a run from 0 to 0.3. A target of 0 runs
    // from 0 to 0 and so empties the gauge on its first step.
    move = {now > value ? 0 : now, value, seconds};
    // Emptying starts no glow; one still lit goes out when MoveGauge ends the move.
    if (value == 0) return;
    m_glow[index]->ResetToBeginning();
    m_glow[index]->SetEnabled(true);
}

void JellyCat_InfoPanel::MoveGauge(size_t team) {
    LerpData& move = *listLerps[team];
    // LerpTime is the share of the way done, not seconds: with a TimeToMove of 0.5, a frame of 0.1
    // seconds adds 0.2. A duration of 0 or less goes straight to the end, which also avoids a
    // division by zero.
    move.LerpTime = move.TimeToMove > 0 ? std::min(move.LerpTime + Time::Delta() / move.TimeToMove, 1.f) : 1;
    m_Prog[team]->SetFillAmount(glm::mix(move.PrevValue, move.TargetValue, move.LerpTime));
    if (move.LerpTime < 1) return;
    // `move` refers into this optional and must not be used from here on.
    listLerps[team].reset();
    m_glow[team]->SetEnabled(false);
    m_glow[team]->SetValue(0);
}

// ---- The player's next target

void JellyCat_InfoPanel::SetData(std::shared_ptr<const JellyCatStanding> standing) {
    m_standing = std::move(standing);
    delayTime_grage = JellyCatINI::WOW_TIME;
}

void JellyCat_InfoPanel::PlayEffet() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // An observer has no row, and Find gives null for a slot the server did not list. The texts
    // then stay as they were.
    const JellyCatStanding::User* own = player.IsObserver() ? nullptr : m_standing->Find(uint32_t(player.SlotNumber));
    rootPosition->Object().SetActive(!player.IsObserver());
    if (own) {
        label_result->SetText(fmt::format(fmt::runtime(Texts::str_Jellycat_Count), own->jellyCat));
        SetReward(own->reword);
        SetMission(own->mission);
    }
    for (Ref<Tween> tween : {Ref<Tween>(rootPosition), Ref<Tween>(rootScale)}) {
        tween->ResetToBeginning();
        tween->SetEnabled(true);
    }
}

void JellyCat_InfoPanel::SetReward(uint32_t grade) {
    struct Look {
        const char* picture;
        float y;
        Color outline;
        float textY;
    };
    const Look looks[] = {
        {"Jelly_mission_04", 4, Color::Hex(0x8A4D4AFF), 4.4f},
        {"Jelly_mission_03", 2.3f, Color::Hex(0x5861BCFF), -5.2f},
        {"Jelly_mission_02", 4.2f, Color::Hex(0xCE7125FF), 4.4f},
        {"Jelly_mission_01", -2.1f, Color::Hex(0x9548BBFF), -8},
    };
    // Grades count from 1, so grade 1 takes looks[0]. A 0 or anything above 4 leaves the former
    // look in place.
    if (grade < 1 || grade > std::size(looks)) return;
    const Look& look = looks[grade - 1];
    sprite_grade->SetSpriteName(look.picture);
    sprite_grade->MakePixelPerfect();
    sprite_grade->Object().SetLocalPosition({0, look.y, 0});
    label_result->SetEffectColor(look.outline);
    label_result->Object().SetLocalPosition({-142, look.textY, 0});
    label_dic->Object().SetLocalPosition({129.5f, look.textY, 0});
}

void JellyCat_InfoPanel::SetMission(uint32_t target) {
    using enum MISSION_JUDGE;
    static const std::map<MISSION_JUDGE, const char*> CLASSIC{
        {BAD, Texts::str_Bad}, {NORMAL, Texts::str_Normal}, {COOL, Texts::str_Cool}, {WOW, Texts::str_Wow}};
    static const std::map<MISSION_JUDGE, const char*> BUBBLE{{COOL, Texts::str_Cool},
                                                             {ALL_COMBO, Texts::str_AllCombo},
                                                             {ALL_WOW, Texts::str_AllWow},
                                                             {ALL_CRAZY, Texts::str_AllCrazy}};
    const auto& texts = m_mode == GAMEMODE::TEAM_JELLY_CAT_BUBBLE ? BUBBLE : CLASSIC;
    // A target that this style's table lacks, such as BAD in the bubble mode, leaves the former
    // text standing.
    if (auto text = texts.find(MISSION_JUDGE(target)); text != texts.end()) label_dic->SetText(text->second);
}
