/*
 * Collects the votes and draws them as arrows. The init event opens a record without a choice for
 * each dancer with a role, votes overwrite it, and a dancer who leaves loses it. PlayLine walks
 * through the records and awaits one arrow or mark after another, and the two queries read the
 * same records to tell who belongs together. SetPos and the arrows share the stands of m_Dummy, so
 * OnStart has to come before them.
 */
#include "modes/meeting/hud/meeting_mode_result.h"

#include "avatar/model/char_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/meeting/dancers/char_ctrl_meeting.h"
#include "modes/meeting/hud/arrow_line.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/cast/game_cast.h"

REFLECT(MeetingMode_Result, Component, FIELDS(m_Line_Blue, m_Line_Red, m_Line_Fail))

using Type = MeetingGenderType;

void MeetingMode_Result::OnCreate() {
    EventHub::OnRecvMeetingInitComplete.Add(this, &MeetingMode_Result::RecvMeetingInitComplete);
    EventHub::OnRecvSelectPartner.Add(this, &MeetingMode_Result::OnRecvSelectPartner);
    EventHub::OnDisconnectUser.Add(this, &MeetingMode_Result::RemoveUser);
}

void MeetingMode_Result::OnStart() {
    m_Dummy = Templates::Create("Dummy/M_S_Dummy_Meeting_Result");
}

void MeetingMode_Result::OnDestroy() {
    // The arrows are copies made for the stage, so they are removed here explicitly.
    HideArrow();
    Scene::Destroy(m_Dummy);
}

// ---- The votes

void MeetingMode_Result::RecvMeetingInitComplete() {
    Ref<GameCast> cast = GameCast::Find();
    if (!cast) return;
    // emplace leaves a record that already exists as it is, so a vote that came earlier is not
    // lost.
    for (const auto& [slot, looks] : cast->GetCharInfo())
        if (Type type = MeetingMode_UI::Inst()->GetType(slot); type != Type::None) m_Data.emplace(type, Type::None);
}

// The last one counts.
void MeetingMode_Result::OnRecvSelectPartner(int slot, uint32_t uid) {
    auto record = m_Data.find(MeetingMode_UI::Inst()->GetType(slot));
    // Only an existing record is changed: a vote from someone without a role or already gone is
    // dropped. A uid without a role counts as no choice.
    if (record != m_Data.end()) record->second = MeetingMode_UI::Inst()->GetTypeOf(uid);
}

void MeetingMode_Result::RemoveUser(int slot) {
    // The role can still be looked up, for MeetingMode_UI keeps its slots when somebody leaves. An
    // onlooker has no record to erase.
    m_Data.erase(MeetingMode_UI::Inst()->GetType(slot));
}

bool MeetingMode_Result::IsSelectMe(Type type) const {
    auto record = m_Data.find(type);
    Type own = MeetingMode_UI::Inst()->OwnType();
    // An onlooker's own role is None, which is also what a record without a choice holds. Without
    // the check, everybody undecided would seem to have chosen the onlooker.
    return record != m_Data.end() && own != Type::None && record->second == own;
}

bool MeetingMode_Result::IsSelectSuccess(Type type) const {
    auto record = m_Data.find(type);
    if (record == m_Data.end()) return false;
    // Nobody has a record under None, so a missing choice fails here, and so does the choice of
    // someone who has left.
    auto chosen = m_Data.find(record->second);
    return chosen != m_Data.end() && chosen->second == type;
}

// ---- The arrows

void MeetingMode_Result::SetPos(const std::vector<Ref<CharCtrl_Meeting>>& dancers) {
    for (size_t i = 0; i < dancers.size(); ++i) {
        // The stands' children follow the order of the roles, so a missing dancer must keep an
        // empty place in the list.
        Ref<SceneObject> stand = m_Dummy->Child(i);
        if (dancers[i]) dancers[i]->SetPosImmediately(stand->Position() * glm::vec3(1, 0, 1), stand->Rotation());
    }
}

// Each arrow is followed by that of the one at whom it points, as long as there is one.
Routine MeetingMode_Result::PlayLine() {
    // One role is taken out in each round, so the loop ends even when the choices form a circle.
    // If Male1 and Female2 choose each other, they are drawn first; Male1 is then no longer
    // waiting, and Male2 follows as the first in the list.
    std::vector<Type> waiting{Type::Male1, Type::Male2, Type::Male3, Type::Female1, Type::Female2, Type::Female3};
    for (Type next = Type::Male1; !waiting.empty();) {
        auto place = std::ranges::find(waiting, next);
        if (place == waiting.end()) place = waiting.begin();
        Type type = *place;
        waiting.erase(place);
        auto record = m_Data.find(type);
        next = record == m_Data.end() ? Type::None : record->second;
        // Who has left is passed over without a pause.
        if (record != m_Data.end()) co_await DrawChoice(type, next);
    }
}

Routine MeetingMode_Result::DrawChoice(Type type, Type chosen) {
    if (chosen == Type::None) {
        MarkNoChoice(type);
        co_await Seconds(1);
        co_return;
    }
    bool isMan = MeetingTurns::IsMan(type);
    // Keeps both ends clear of the dancers. From a man at x -2 to a woman at x 2, the arrow runs
    // from -1.7 to 1.7.
    float inward = isMan ? 0.3f : -0.3f;
    SoundManager::Inst()->PlaySE(eSoundEffect::Meeting_MoveArrow);
    SceneObject& line = Scene::Copy(isMan ? *m_Line_Blue : *m_Line_Red);
    // Noted at once, so that HideArrow can remove the arrow even while it is growing.
    m_DestroyObj.push_back(line);
    // It leaves the screen for the stage.
    line.SetLocalScale(glm::vec3(1));
    line.SetLayerDeep(Layers::Index("Default"));
    line.SetActive(true);
    Ref<ArrowLineRenderer> arrow = line.Get<ArrowLineRenderer>();
    // The two heights keep the arrows of a couple from covering each other.
    arrow->m_MovePos = {0, isMan ? 0.65f : 0.85f, 0};
    arrow->Input(m_Dummy->Child(size_t(type)).Position() + glm::vec3(inward, 0, 0),
                 m_Dummy->Child(size_t(chosen)).Position() - glm::vec3(inward, 0, 0));
    // The arrow may be destroyed during the wait, which has to end then too.
    co_await Until([arrow] { return !arrow || !arrow->IsDrawing(); });
    // Bound to the woman's arrow, so that a couple is heard once and not twice.
    if (!isMan && IsSelectSuccess(type)) SoundManager::Inst()->PlaySE(eSoundEffect::Meeting_Arrow);
}

void MeetingMode_Result::MarkNoChoice(Type type) {
    // On the screen, over the stands.
    constexpr glm::vec2 PLACES[] = {{-210, -162}, {-168, -36}, {-138, 50}, {210, -162}, {170, -36}, {130, 50}};
    SoundManager::Inst()->PlaySE(eSoundEffect::Meeting_NoArrow);
    SceneObject& mark = Scene::Copy(*m_Line_Fail, &Object());
    m_DestroyObj.push_back(mark);
    mark.SetActive(true);
    // The marks are placed by role, in the same order as the stands.
    mark.SetLocalPosition(glm::vec3(PLACES[size_t(type)], 0));
}

void MeetingMode_Result::HideArrow() {
    for (const Ref<SceneObject>& drawn : std::exchange(m_DestroyObj, {})) Scene::Destroy(drawn);
}
