#pragma once
#include "modes/meeting/meeting_turns.h"
#include "platform/scene/scene_object.h"

class CameraCtrl_Meeting;
class CharCtrl_Meeting;
class Label;
class MeetingMode_HeartEffect;
class MeetingMode_Result;
class MeetingMode_Vote;
class Sprite;

#define MEETINGMODELABELTYPE_LIST(X) \
    X(None, 0)                       \
    X(Propose_Male, 1)               \
    X(Propose_Female, 2) X(CoupleMissin, 3) X(CoupleChange, 4) X(VoteStart, 5) X(VoteResult, 6) X(Ceremony, 7)
ENUM(MeetingModeLabelType, MEETINGMODELABELTYPE_LIST)

// Knows who has which role at a meeting and who is together now, announces the turns, and after the song lets everybody
// choose somebody.
class MeetingMode_UI : public Component {
    COMPONENT(MeetingMode_UI)
public:
    static Ref<MeetingMode_UI> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    // ---- Who is who. Those who have left keep their roles.
    bool IsInit() const { return m_isInit; }
    MeetingGenderType GetType(int slot) const;
    MeetingGenderType GetTypeOf(uint32_t uid) const;
    uint32_t GetUID(MeetingGenderType type) const;  // 0 for nobody
    int GetSlot(MeetingGenderType type) const;      // one that nobody has, for nobody
    MeetingGenderType OwnType() const { return m_isGenderType; }
    MeetingGenderType PartnerType() const { return m_NowPartnerType; }
    uint32_t PartnerUID() const { return GetUID(m_NowPartnerType); }

    // ---- The song
    void MoveOn(int moves);  // the men have made so many
    void SetLabel(MeetingModeLabelType type);
    void SetMissionCount(uint32_t mission);
    void HideHeartEffect();

    // ---- After it
    Routine CheckVoting();  // from the vote to the couple, or to the one who stays alone
    void NoteChoice(uint32_t uid) { m_SelectPartner = GetTypeOf(uid); }

private:
    void RecvMeetingInit(uint32_t male1, uint32_t male2, uint32_t male3, uint32_t female1, uint32_t female2,
                         uint32_t female3);
    void RemoveUser(int slot);
    void EndWithoutCouples();
    Ref<CharCtrl_Meeting> Dancer(MeetingGenderType type) const;
    std::vector<Ref<CharCtrl_Meeting>> Dancers(bool areMen) const;
    void Vote();
    void CoupleSuccess(bool isSuccess);
    void ShowCouple(CharCtrl_Meeting& man, CharCtrl_Meeting& woman);
    void ShowAlone(CharCtrl_Meeting& dancer);
    void HideStage(const char* backdrop);

    static Ref<MeetingMode_UI> m_Inst;
    Ref<Sprite> m_LabelSprite, m_LabelGrowSprite_Obj;
    Ref<Label> m_MaleLabel, m_FemaleLabel;
    Ref<MeetingMode_Vote> m_Vote;
    Ref<MeetingMode_Result> m_Result;
    Ref<MeetingMode_HeartEffect> m_HeartEffect;
    Ref<SceneObject> m_BackgroungUI;
    Ref<CameraCtrl_Meeting> m_Cam;

    std::map<MeetingGenderType, uint32_t> m_TypeToUID;
    std::map<MeetingGenderType, int> m_TypeToSlot;
    std::set<MeetingGenderType> m_left;
    MeetingGenderType m_isGenderType = MeetingGenderType::None;    // the player's own
    MeetingGenderType m_NowPartnerType = MeetingGenderType::None;  // who is with the player now
    MeetingGenderType m_SelectPartner = MeetingGenderType::None;   // whom the player has voted for
    bool m_isInit = false;
};
