#pragma once
#include "platform/scene/scene_object.h"

class Sprite;
class Texture;
class TextureWidget;

// Two pictures of the stage, one above the other. They move down, so that the cat seems to fly up.
class Spectrum_Background : public Component {
    COMPONENT(Spectrum_Background)
public:
    enum Picture { START, REPEATING, BOSS_AREA };

    void SetBackground1Position(float x, float y, float z);
    void SetBackground2Position(float x, float y, float z);
    void SetBackground1Texture(int index) { SetPicture(background1, index); }
    void SetBackground2Texture(int index) { SetPicture(background2, index); }
    Ref<SceneObject> GetBackground1() const;
    Ref<SceneObject> GetBackground2() const;
    // The next picture is the last one.
    void SetBossArea(bool flag) { arriveBossArea = flag; }

    // Goes on from a height of 0 to 1280 units. The second picture may be the lower one.
    void ScrollStageBackground(float height, bool isSecondBackground);
    void StopStageBackground() { m_scroll.Stop(); }
    void ResetStageBackground();

private:
    void SetPicture(Ref<Sprite> background, int index);
    Routine Scroll(float height, bool isSecondBackground);

    Ref<Sprite> background1, background2;
    std::vector<std::string> stageBackgrounds;
    bool arriveBossArea = false;
    Routine m_scroll;
};

// The panels at both sides of the first phase. They blink in time, and slide out.
class Spectrum_Side : public Component {
    COMPONENT(Spectrum_Side)
public:
    void PlaySideAnimation(float interval);
    void StopSideAnimation() { m_blink.Stop(); }
    void AppearSide();
    void DisappearSide();

private:
    void Place(float outward);
    Routine Blink(float interval);
    Routine SlideOut();

    Ref<Sprite> sideLeftTexture, sideRightTexture;
    std::vector<std::string> leftTextureImages, rightTextureImages;
    bool isDisappeard = false;
    Routine m_blink, m_slide;
};

// The speakers flash with each note.
class Spectrum_SpeakerAnimation : public Component {
    COMPONENT(Spectrum_SpeakerAnimation)
public:
    void PlaySpeaker();

private:
    Routine Play();

    std::vector<Ref<Sprite>> sprites;
    std::vector<std::string> spriteNames;
    Routine m_play;
};
