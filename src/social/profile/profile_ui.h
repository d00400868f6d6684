#pragma once
#include "platform/scene/scene_object.h"

class Introduction;
class Label;
class Sprite;
class TextureAsset;
struct CharacterInfomation;

// The first tab of a card: who the player is.
class Profile_UI : public Component {
    COMPONENT(Profile_UI)
public:
    void SetInfo(const CharacterInfomation& info, bool isOwn);
    void Reset();                                   // as the card closes
    void ChangeIntroduce(const std::string& text);  // the player's own

private:
    void ShowExperience(int level, int experience);

    Ref<Label> Name, Level, NowExp, Exp, NextExp, FamName, IQ, CreationDate;
    Ref<TextureAsset> RankIcon;
    Ref<Sprite> GenderIcon, ExpGauge;
    Ref<Introduction> m_Introduction;
};
