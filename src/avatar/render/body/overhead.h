#pragma once
#include "avatar/render/avatar_piece.h"

class CharNameTag;
class SpeechBalloon;

// What is over an avatar's head: name tag, speech balloon and delivery box. The first two come with the skeleton.
class Overhead : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;

    void FindInBody();
    void Destroy();

    void ShowNameTag(CharInfo& info);
    void PlaceNameTag();
    void PlaceNameTagAt(float height);
    void CountRide(bool isCounted);

    void SetUpBalloon();  // in the avatar's style, if it shows tags
    void SetUpBalloon(int style);
    void RemoveBalloon();
    Ref<SpeechBalloon> Balloon() const { return m_balloon; }

    void CarryBox(bool isCarried);

    bool isDelivery = false;
    float balloonDepth = 0;  // how far in front of the accessories the balloon must be

private:
    void DressBalloon();

    Ref<CharNameTag> m_nameTag;
    Ref<SpeechBalloon> m_balloon;
    Ref<SceneObject> m_box;
    std::optional<int> m_wantedStyle;  // until there is a balloon to take it
    bool m_countsRide = true;
};
