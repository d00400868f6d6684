#pragma once
#include "play/stage/dancers/char_manager_ingame.h"

class CameraCtrl_Base;
class PatternManager_Classic;
enum class MISSION_JUDGE : int;

// The dancers of a Classic song: each mission has its dance, and the player's fever a close-up.
class CharManager_Classic : public CharManager_Ingame {
    COMPONENT(CharManager_Classic)
public:
    void OnCreate() override;

    // Draws from the shared generator.
    virtual void Init(const PatternManager_Classic& pattern, std::vector<int> fail);

protected:
    virtual void Score(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount, uint32_t combo);
    virtual void ChangeTop(int slot1, int slot2);

    void InitController(CharCtrl_Ingame& controller) override;
    static void LeadByTheSlot(CharCtrl_Ingame& controller);  // the loop's calls to dance come early
    void LoadGenericAnimation() override;
    void OnOneLeft() override;

    Ref<CameraCtrl_Base> CamCtr;
    size_t m_FailIndex = 0;

private:
    void FeverTime(bool isFever);
};
