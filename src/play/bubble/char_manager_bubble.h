#pragma once
#include "play/stage/dancers/char_manager_ingame.h"

enum class MISSION_JUDGE : int;

// The dancers of a Bubble song. All dance one routine from the first mission on; who fails falls out of it, and joins
// again with the next mission. An unseen dancer who never fails keeps the place.
class CharManager_Bubble : public CharManager_Ingame {
    COMPONENT(CharManager_Bubble)
public:
    void OnCreate() override;
    void OnDestroy() override;

    // After the chart is loaded. Draws from the shared generator.
    virtual void Init(GAMEMODE gameMode);

    virtual void SetCurrentMission(uint32_t missionNumber, bool isDanceMission);
    using CharManager_Ingame::Dance;
    void Dance() override;
    void ResumeDance();
    void FailDance(int slot, int failDanceNumber);
    void OnFixedPosition(bool isFixed) { fixedPosition = isFixed; }
    virtual void SetGamePos() {}

    bool fixedPosition = false;  // nobody changes places

protected:
    virtual void Init();  // the draws and the dance table
    virtual void ShowHeadJudge(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                               uint32_t combo);
    virtual void ChangeTopUser(int slot1, int slot2);
    void MoveTop(int slot, bool isReturn);
    // Where a leader dances the show who comes to the front for it; none in a layout without such a place.
    virtual std::optional<glm::vec3> FrontSpot() const;

    virtual bool HasFalls() const { return true; }  // a miss is danced too
    int SpotOf(const UserInfo& user, int index) const override;
    void InitController(CharCtrl_Ingame& controller) override;
    void LoadDance() override;
    void MakeFootHold() override;
    void LoadGenericAnimation() override;
    void OnLoaded() override;
    void OnOneLeft() override;

    int NextDance() override;  // from the two shuffled lists by turns
    bool IsInStep(const CharCtrl_Ingame& dancer) const override;
    void HoldDancesToTheBeat() override;

    Ref<CharCtrl_Ingame> m_noneStopAniCtrl;
    bool m_isFirstDance = true;
    uint32_t m_currentMission = 0;
    bool m_nowDanceMission = false;
    std::vector<int> m_failUserSlotList;
    // For the modes: the dances 1 to 10 and 11 to 20, shuffled.
    std::vector<int> m_SuccessDance1Array, m_SuccessDance2Array;
    int m_SuccessDance1Count = -1, m_SuccessDance2Count = -1;

private:
    Ref<CharCtrl_Ingame> DancerInStep() const;
    bool m_IsSuccessDance1 = false;  // the last was from the first list
    bool m_isReturn = false;  // somebody stands at the front
    int m_TempSlot = 0;
    glm::vec3 m_TempPos{0};
};
