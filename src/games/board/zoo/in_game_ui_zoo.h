/*
 * Gives the game one place to reach the Zoo screen's parts: bar, board, flying scores, banners,
 * result table and seats. The parts are reflected fields that the getters only hand out, while the
 * screen itself handles emotes, sounds and the hiding of the play area. The emote handlers send a
 * name; emotes to be shown arrive by uid in OnEmotion.
 */
#pragma once
#include "games/common/player_emotes.h"
#include "games/common/quiz_ui_base.h"
#include "platform/scene/scene_object.h"

class Button;
class Sprite;
class ZOO_Banner;
class ZOO_CardManager;
class ZOO_ResultPanel;
class ZOO_ScoreAndComboEffectPool;
class ZOO_SlotData;
class ZOO_TopUI;

// The screen of the animals' game: the board, the players around it, and the four emotes.
class InGameUI_Zoo : public QuizUIBase {
    COMPONENT(InGameUI_Zoo)
public:
    void OnCreate() override;

    Ref<ZOO_TopUI> Top() const { return m_top; }
    Ref<ZOO_CardManager> Cards() const { return m_cards; }
    Ref<ZOO_ScoreAndComboEffectPool> Effects() const { return m_effects; }
    Ref<ZOO_Banner> Intro() const { return m_intro; }
    Ref<ZOO_Banner> MyTurn() const { return m_myTurn; }
    Ref<ZOO_ResultPanel> Result() const { return m_result; }
    const std::vector<Ref<ZOO_SlotData>>& Slots() const { return m_slots; }  // in the order of turns
    Ref<ZOO_SlotData> SlotOf(uint32_t uid) const;

    void SetActiveEmotionButton(bool isActive);
    void PlayPop();
    // The picture's name doubles as the name of the clip, so the two must stay equal.
    void PlayAnimal(const std::string& picture);  // the voice of the animal on it
    void ClearForResult();

private:
    void OnSweat() { SendEmotion("LG_Sweat"); }
    void OnSmile() { SendEmotion("LG_Smile"); }
    void OnHandCuff() { SendEmotion("LG_handcuff"); }
    void OnQuestion() { SendEmotion("LG_Question"); }
    void OnEmotion(int emotionID, uint32_t uid, uint32_t targetUid);
    void PlayAt(const std::string& audioName, float volume);

    Ref<ZOO_TopUI> m_top;
    Ref<ZOO_CardManager> m_cards;
    Ref<ZOO_ScoreAndComboEffectPool> m_effects;
    Ref<ZOO_Banner> m_intro, m_myTurn;
    Ref<ZOO_ResultPanel> m_result;
    std::vector<Ref<ZOO_SlotData>> m_slots;
    std::vector<Ref<Sprite>> m_emotionButtons;
    Ref<SceneObject> m_play;  // all but the result
};
