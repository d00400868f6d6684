#pragma once
#include "platform/scene/component.h"

class AnimalPicture;
class Label;
class Sprite;

// The lucky coins of one game. Each is won by a nail that strikes an animal of one kind; which one, the first coin
// shows.
class LuckyCoins : public Component {
    COMPONENT(LuckyCoins)
public:
    void OnCreate() override;

    bool Take(int animalType);        // false when this animal brings none, or none is left
    void Toss(glm::vec3 worldPlace);  // the coin flies up from there

    static constexpr int FIRST_TARGET = 4;
    int Target() const { return m_targetAnimalType; }

private:
    void ShowState();
    Routine Fly(glm::vec3 place);

    Ref<Sprite> m_coin;  // the one that flies
    Ref<SceneObject> m_panel, m_secret;
    Ref<AnimalPicture> m_picture;
    Ref<Label> m_state;
    int m_lastTarget = 10;
    float m_pictureSize = 70;

    int m_targetAnimalType = 0;
    int m_currentCount = 0, m_maxCount = 0;
    Routine m_flight;
};
