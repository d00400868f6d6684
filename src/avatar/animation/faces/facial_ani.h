#pragma once
#include "platform/scene/component.h"

class FaceTexture;
enum class FIGURE : int;
struct FacialAnimation;

// Switches an avatar's face between its drawings: it blinks while the avatar stands, and follows motions and emotes.
class FacialAni : public Component {
    COMPONENT(FacialAni)
public:
    enum class FacialAniType {
        None,
        Normal,
        Fixed,   // one drawing
        Premium  // loops a set of its own, whatever the avatar does
    };

    void OnFrame() override;

    void SetFaceTexture(FIGURE figure, Ref<FaceTexture> face);
    void SetFaceTexture_Premium(FIGURE figure, Ref<FaceTexture> face, const std::string& premium);
    void SetFixedAni();
    void SetCustomAni(Ref<FaceTexture> face, FacialAniType type);

    void Normal();  // one of the idle lists, by chance
    // The list of a motion or an emote. `dualRide` is what a seat of a shared ride puts before the names of its lists;
    // isRideAni says that the ride has a face of its own.
    void PlayAni(const std::string& aniType, const std::string& dualRide = {}, float aniSpeed = 1, bool isLoop = false,
                 bool isRideAni = false);
    bool HasRideFacialAni(const std::string& rideName, const std::string& dualRide, const std::string& aniType) const;

    void SetRideName(const std::string& rideName);
    void UnsetRideName();
    void SwapRideName(bool disable);
    void SetHasPremiumAcc(bool flag) { m_hasPremiumAcc = flag; }

    FacialAniType AniType() const { return m_AniType; }
    const std::string& NowFacial() const { return m_NowFacial; }

private:
    using Frames = std::vector<std::shared_ptr<FacialAnimation>>;
    struct FlipBook {
        Frames frames;
        size_t index = 0;
        float timeLeft = 0;

        void Start(Frames list);
        bool IsDue(float seconds);
    };

    Frames Find(const std::string& name) const;
    void TurnPage(FlipBook& book, bool isShown);
    void Show(const std::string& drawing);

    FlipBook m_PlayList, m_PlayList_Premium;
    Ref<FaceTexture> m_FaceTex;
    FIGURE m_Figure{};
    FacialAniType m_AniType = FacialAniType::None;
    std::string m_NowFacial = "normal";
    std::string m_RideName;
    std::string m_TempRideName;  // put aside while a list plays that is not the ride's
    float m_AniSpeed = 1;
    bool m_Loop = false;
    bool m_hasPremiumAcc = false;  // idle faces then play on a ride too
};
