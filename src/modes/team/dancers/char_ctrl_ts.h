#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

class Bucket_Facial;
enum class TEAM : int;

// A dancer of a team. Who is out of the round stands aside under a bucket, and hears no dance until it comes off.
class CharCtrl_TS : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_TS)
public:
    using CharCtrl_Ingame::Dance;
    using CharCtrl_Ingame::Init;
    using CharCtrl_Ingame::ResumeDance;
    void Init(const std::string& animatorName, GAMEMODE mode) override;
    void OnLateFrame() override;

    void Dance(int rand) override;
    void Result(bool isSuccess, int rand) override;

    void Out();
    void StandAside(Ref<SceneObject> place);  // for as long as it is out
    void ReturnTo(Ref<SceneObject> place, bool isOutAgain);  // from a show; who is out again goes aside
    virtual void Bucket(bool isBucket);
    bool IsBucket() const { return m_isBucket; }
    void Ending(const std::string& motionName);  // a pose of the mode's own, for good

    void SetPos(Ref<SceneObject> place);  // on foot. Who is in a show stays there

    TEAM m_Team{};
    bool IsOut = false;
    bool m_isDanceTime = false;  // stands among the winners

protected:
    int m_lastDance = 1;       // that was called for, also under the bucket
    bool m_hasEnded = false;  // holds the pose of the ending, whoever leaves and whatever is still judged

private:
    void MakeBucket();
    void ShowHair(bool isShown);

    Ref<SceneObject> m_bucket, m_placeAside;
    Ref<Bucket_Facial> m_bucketFace;
    bool m_isBucket = false;
};

// In the Classic style, whose rounds end in a victory dance.
class CharCtrl_Classic_TS : public CharCtrl_TS {
    COMPONENT(CharCtrl_Classic_TS)
public:
    void ReadyAni();
    void Win();

private:
    void WinDance();
};

// In the Bubble style, which dances on through the rounds.
class CharCtrl_Bubble_TS : public CharCtrl_TS {
    COMPONENT(CharCtrl_Bubble_TS)
public:
    // Only who is under the bucket: joins the others where they are.
    void ResumeDance(int nameHash, float normalizedTime) override;
};
