/*
 * Joins the Zoo screen's parts to emotes and sounds. An emote event carries a uid; SlotOf turns it
 * into a seat, the cast plays the motion, and the record it returns is shown in that seat's bubble
 * too. Pops and animal voices share one audio source on the screen's own object.
 */
#include "games/board/zoo/in_game_ui_zoo.h"

#include "avatar/animation/animation_records.h"
#include "avatar/model/user_info.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "games/board/zoo/zoo_card_manager.h"
#include "games/board/zoo/zoo_panels.h"
#include "games/board/zoo/zoo_slot.h"
#include "games/board/zoo/zoo_top_ui.h"
#include "games/common/party_cast.h"
#include "platform/audio/audio_source.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"

REFLECT(InGameUI_Zoo, QuizUIBase,
        FIELDS(m_top, m_cards, m_effects, m_intro, m_myTurn, m_result, m_slots, m_emotionButtons, m_play),
        METHODS(OnSweat, OnSmile, OnHandCuff, OnQuestion))

void InGameUI_Zoo::OnCreate() {
    QuizUIBase::OnCreate();
    EventHub::OnEmotion.Add(this, &InGameUI_Zoo::OnEmotion);
}

// Gives null when no seat holds the uid. A seat whose player has left reports 0, so a real uid is
// needed here.
Ref<ZOO_SlotData> InGameUI_Zoo::SlotOf(uint32_t uid) const {
    auto slot = std::ranges::find_if(m_slots, [uid](Ref<ZOO_SlotData> other) { return other->UID() == uid; });
    return slot == m_slots.end() ? nullptr : *slot;
}

void InGameUI_Zoo::ClearForResult() {
    m_play->SetActive(false);
}

// ---- Emotes

void InGameUI_Zoo::SetActiveEmotionButton(bool isActive) {
    constexpr float DIMMED = 0.7f;
    for (Ref<Sprite> button : m_emotionButtons) {
        button->Object().Get<Button>()->SetEnabled(isActive);
        button->SetAlpha(isActive ? 1 : DIMMED);
    }
}

void InGameUI_Zoo::OnEmotion(int emotionID, uint32_t uid, uint32_t) {
    Ref<PartyCast> cast = GameCast::Find().As<PartyCast>();
    Ref<ZOO_SlotData> slot = SlotOf(uid);
    // `cast && slot` is the condition of the whole choice: with either missing, emote is null and
    // nothing is played.
    if (auto emote = cast && slot ? cast->PlayEmotionOf(uid, emotionID) : nullptr) slot->PlayEmotion(*emote);
}

// ---- Sounds, softer than others. The volume is the player's own.

void InGameUI_Zoo::PlayAt(const std::string& audioName, float volume) {
    if (!SoundManager::Inst()) return;
    AudioSource& source = Object().GetOrAdd<AudioSource>();
    // Read at each sound, so a changed setting counts from the next one on.
    source.SetVolume(SoundManager::Inst()->SoundEffectVolume());
    source.PlayOnce(ClipOf(audioName), volume);
}

void InGameUI_Zoo::PlayPop() {
    PlayAt("Zoo_pop", 0.6f);
}

void InGameUI_Zoo::PlayAnimal(const std::string& picture) {
    PlayAt(picture, 0.8f);
}
