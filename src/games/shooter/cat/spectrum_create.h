#pragma once
#include "platform/scene/scene_object.h"

class InputField;
class Label;
class Panel;
class Spectrum_CatInfo;
class Spectrum_CatList;
class Spectrum_MusicPlayer;
class Sprite;

// Adopting a cat: the player passes places until one is worth a look, a cat shows up there, and it gets a name. The
// list of all cats opens from here too.
class Spectrum_Create : public Component {
    COMPONENT(Spectrum_Create)
public:
    static constexpr int MOST_CATS = 20;

    void OnCreate() override;

    void AdoptCat();
    void OnCatList();
    void OnBack();
    bool GoBack();  // one step, if any of this is open
    void OnPass();
    void OnApproach();
    void OnNamingCheck();  // the name has changed
    void OnCreateCat();
    bool CatLimited() const;
    void MessagePopup(const std::string& message);
    void ShowCats(int shown);  // the list, and this one's card

private:
    void SetTitleHidden(bool isHidden);
    void ShowPlace();
    void SetPlace(float brightness, float comments);
    std::string ProblemWith(const std::string& name) const;  // as the player reads it; empty for none
    Routine Pass();
    Routine GrowCat();
    Routine TurnGlow();
    Routine Greet(std::string name);

    Ref<Panel> mainPanel, adoptPanel, appearPanel;
    Ref<SceneObject> placeBase, adoptBaseTransform, adoptGlowTransform;
    Ref<Sprite> placeTexture, adoptCatSprite;
    Ref<Label> placeComment, positiveComment, negativeComment, appearLabel;
    Ref<InputField> nameInput;
    std::vector<std::string> placeTextures, placeComments, positiveComments, negativeComments;
    Ref<Spectrum_CatInfo> catInfo;
    Ref<Spectrum_CatList> catList;
    Ref<Spectrum_MusicPlayer> musicPlayer;

    size_t placeTextureIndex = 0;
    int catType = 0;
    Routine m_place, m_glow;
};
