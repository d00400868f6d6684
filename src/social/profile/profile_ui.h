#pragma once
#include "platform/scene/scene_object.h"

class InputField;
class Label;
class Sprite;
class TextureAsset;
struct CharacterInfomation;

// The first tab of a card: who the player is.
class Profile_UI : public Component {
    COMPONENT(Profile_UI)
public:
    void SetInfo(const CharacterInfomation& info, bool isOwn);
    void Reset();
    void ChangeIntroduce(const std::string& text);
    void Edit();  // begins to write the introduction, or is done with it
    void OnTyped();

private:
    void ShowExperience(int level, int experience);

    Ref<Label> Name, Level, NowExp, Exp, NextExp, FamName, IQ, CreationDate;
    Ref<TextureAsset> RankIcon;
    Ref<Sprite> GenderIcon, ExpGauge;
    Ref<InputField> Input;  // shows the introduction, and edits the player's own
    Ref<Sprite> m_EditIcon;
    std::string m_introduction, m_hint;
};
