#pragma once
#include "play/classic/char_manager_classic.h"
#include "play/result/result_slot.h"
#include "play/stage/light/stage_tint.h"

class CharCtrl_Figure;

// The skaters. All wear the costume of their body, and never dance the song's own dances.
class Figure_CharManager_Classic : public CharManager_Classic {
    COMPONENT(Figure_CharManager_Classic)
public:
    void OnDestroy() override;
    void SetInfo(const OrderedMap<uint32_t, User>& userDic) override;

    void SpecialDance(int index);  // a break begins with the first, and the second is its finale
    void EndSpecialDance();
    void LastDance();
    // The best three step onto the podium, and the others go out of sight.
    void Result(const ResultRows& rows, Ref<SceneObject> podium);

protected:
    int SpotOf(const UserInfo&, int index) const override { return index; }
    CharCtrl_Ingame& AddController(SceneObject& avatar) override;
    void LoadDance() override {}
    void OnLoaded() override;
    void Score(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
               uint32_t combo) override;

private:
    std::vector<Ref<CharCtrl_Figure>> Skaters() const;
    void Illuminate(float brightness);
    Routine SmothDarkMode(float from, float to);

    std::optional<StageTint> m_dimmed;  // once a break has begun
    Routine m_smoothCoroutine;
};
