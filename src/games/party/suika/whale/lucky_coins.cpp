/*
 * Runs the coin counter of one game and the coin that flies up. OnCreate settles how many coins
 * can be won and draws the one animal type that brings them. Take then checks and counts a win,
 * reveals the animal with the first one and reports it, while Toss only animates.
 */
#include "games/party/suika/whale/lucky_coins.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "games/party/suika/whale/animal_picture.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(LuckyCoins, Component, FIELDS(m_coin, m_panel, m_secret, m_picture, m_state, m_lastTarget, m_pictureSize))

void LuckyCoins::OnCreate() {
    m_coin->SetAlpha(0);
    m_maxCount = PlayerInfo::Inst()->IsObserver() ? 0 : PlayerPrefsManager::GetLuckyCoinCount();
    m_panel->SetActive(m_maxCount > 0);
    // With no coins to win the target stays 0 and Take refuses everything, as 0 has already
    // reached the maximum of 0.
    if (m_maxCount == 0) return;
    m_targetAnimalType = Chance::Int(FIRST_TARGET, m_lastTarget + 1);
    m_picture->Hide();
    ShowState();
}

void LuckyCoins::ShowState() {
    m_state->SetText(fmt::format("{} / {}", m_currentCount, m_maxCount));
}

bool LuckyCoins::Take(int animalType) {
    if (animalType != m_targetAnimalType || m_currentCount >= m_maxCount) return false;
    if (++m_currentCount == 1) {
        m_secret->SetActive(false);
        m_picture->Show(animalType);
        // Scaled by width, so that every animal fits the panel: a body 140 wide gets 0.5 at a
        // picture size of 70.
        m_picture->Object().SetLocalScale(glm::vec3(m_pictureSize / float(m_picture->Body()->Width())));
    }
    ShowState();
    PlayerInfo::Inst()->SendGetLuckyCoin();
    SoundManager::Inst()->PlaySE(eSoundEffect::Gain_Coin);
    return true;
}

void LuckyCoins::Toss(glm::vec3 worldPlace) {
    // There is one coin sprite, so a flight still under way gives it up to the new one.
    m_flight.Stop();
    m_flight = Fly(m_coin->Object().Parent()->ToLocal(worldPlace));
}

// It rises in a whole turn, and fades in another one.
Routine LuckyCoins::Fly(glm::vec3 place) {
    constexpr float TURN_SECONDS = 0.2f, RISE = 50, WHOLE_TURN = 360;
    SceneObject& coin = m_coin->Object();
    for (float time = 0; time < 2 * TURN_SECONDS; time += Time::UnscaledDelta()) {
        // At 0.1 seconds turns is 0.5: 25 up, half turned, fully visible. At 0.3 it is 1.5: the
        // height stays at 50 and the alpha is 0.5.
        float turns = time / TURN_SECONDS;
        coin.SetLocalPosition(place + glm::vec3(0, RISE * std::min(turns, 1.0f), 0));
        coin.SetLocalEuler({0, WHOLE_TURN * turns, 0});
        m_coin->SetAlpha(std::min(1.0f, 2 - turns));
        co_await NextFrame();
    }
    m_coin->SetAlpha(0);
}
