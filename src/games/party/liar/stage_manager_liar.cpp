/*
 * Stages the liars' game: it puts avatars at their places, moves the cameras, and counts the pot
 * up and down with its piles of gold. Avatars stay listed by slot, even after SwapPlayerPosition
 * has given them other seats. The pot's amount changes at once in IncreaseGold and DecreaseGold,
 * while one routine, m_gold, catches up on the screen. OnStart has to run before the portrait
 * calls, because it stores the camera's place that ResetTarget goes back to.
 */
#include "games/party/liar/stage_manager_liar.h"

#include "avatar/render/layers.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "games/game_records.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"

REFLECT(StageManager_Liar, Component,
        FIELDS(m_introCam, m_outroCam, m_players, m_showers, m_goldMeshs, m_golconda, m_golcondaParticle,
               m_prizeMoneyText, m_winner, m_spotlightObject, m_spotlightGoldObject))

static constexpr int SEATS = 6;
static constexpr float WIDE = 35, CLOSE_UP = 10;

uint32_t LiarStake() {
    auto row = TableManager::GetQuizMoneyData(GAMEMODE::QUIZ_LIAR_GOLD, DiceGoodsType::Gold);
    // Without a row in the table the stake is 0, and so is the pot that SetData works out from it.
    return row ? uint32_t(row->minimumMoney) : 0;
}

void StageManager_Liar::OnStart() {
    m_introCam->Object().SetActive(true);
    m_outroCam->Object().SetActive(false);
    // Starts at 1, so the smallest pile is left as the template has it.
    for (size_t i = 1; i < m_goldMeshs.size(); ++i) m_goldMeshs[i]->SetActive(false);
    m_cameraDefaultPos = m_introCam->Object().Position();
    m_cameraDefaultRotation = m_introCam->Object().Rotation();
    for (Ref<SceneObject> piece : m_golconda) piece->SetActive(false);
    // The particles' parent moves to the winner's place, so the gold comes down where OnOutro puts
    // the avatar.
    SceneObject& shower = *m_golcondaParticle->Object().Parent();
    shower.SetParent(m_winner, false);
    shower.SetLocalRotation(m_winner->LocalRotation());
}

// ---- The players

void StageManager_Liar::Place(Ref<SceneObject> avatar, Ref<SceneObject> place) {
    avatar->SetParent(place, false);
    // The layer must follow the place, since SetTarget picks the player to show by the layer of
    // the seat.
    avatar->SetLayerDeep(place->Layer());
}

void StageManager_Liar::SetData(const OrderedMap<int, Ref<SceneObject>>& avatars) {
    m_userList = avatars;
    for (const auto& [slot, avatar] : m_userList)
        if (size_t(slot) < m_players.size()) avatar->SetParent(m_players[size_t(slot)], false);
    // With 5 avatars and a stake of 200 the pot opens at 1000.
    m_defaultMoney = uint32_t(m_userList.size()) * LiarStake();
}

void StageManager_Liar::SetLayer() {
    // A negative slot turns into a huge number in the cast, so one comparison keeps out both ends.
    for (const auto& [slot, avatar] : m_userList)
        if (avatar && size_t(slot) < m_players.size()) avatar->SetLayerDeep(m_players[size_t(slot)]->Layer());
    EventHub::ChangeCamera(&m_introCam->Object());
}

void StageManager_Liar::SwapPlayerPosition(const OrderedMap<int, int>& seats) {
    for (const auto& [slot, seat] : seats) {
        // The key is looked up as a slot and the value used as a seat. Keys without an avatar are
        // passed over.
        Ref<SceneObject> avatar = m_userList.get(slot);
        if (avatar && size_t(seat) < m_players.size()) Place(avatar, m_players[size_t(seat)]);
    }
}

// ---- Cameras

void StageManager_Liar::SetTarget(Ref<SceneObject> head, int seat) {
    if (!head) return;
    EventHub::HideNameTag(true);
    SceneObject& camera = m_introCam->Object();
    glm::vec3 place = head->Position();
    // Only x and y follow the head; the distance stays that of the default view, and the narrow
    // field of view brings the face close.
    camera.SetPosition({place.x, place.y + 0.1f, m_cameraDefaultPos.z});
    camera.SetRotation(FromEuler({0, 0, 0}));
    // Seats count from 0 and the players' layers from 1. The other players' layers are left out,
    // so they don't get into the portrait.
    m_introCam->SetLayerMask(1u << Layers::Index("Default") | 1u << GameLayers::Player(seat + 1));
    m_introCam->SetFieldOfView(CLOSE_UP);
}

void StageManager_Liar::ResetTarget() {
    EventHub::HideNameTag(false);
    m_introCam->Object().SetPosition(m_cameraDefaultPos);
    m_introCam->Object().SetRotation(m_cameraDefaultRotation);
    uint32_t layers = 1u << Layers::Index("Default");
    for (int number = 1; number <= SEATS; ++number) layers |= 1u << GameLayers::Player(number);
    m_introCam->SetLayerMask(layers);
    m_introCam->SetFieldOfView(WIDE);
}

// ---- The pot

// The more digits, the smaller: all amounts are about as wide.
void StageManager_Liar::ShowMoney(uint32_t amount) {
    constexpr double FULL_SIZE = 160, SMALLER = 0.88;
    constexpr int FULL_DIGITS = 5;
    std::string digits = std::to_string(amount);
    m_prizeMoneyText->SetText(digits);
    // Up to 5 digits keep the full 160. Each further digit takes off 12 percent: 6 digits give 140
    // and 7 give 123 after the cut to a whole number.
    m_prizeMoneyText->SetFontSize(int(FULL_SIZE * std::pow(SMALLER, std::max(int(digits.size()) - FULL_DIGITS, 0))));
}

void StageManager_Liar::OnIntro() {
    constexpr int NORMAL = 2;
    IncreaseGold(m_defaultMoney, NORMAL);
}

void StageManager_Liar::IncreaseGold(uint32_t money, int shower) {
    // The old count must end before a new one starts, or two routines would write to the same
    // label. The new one starts from the real amount, not from where the old one stood on the
    // screen.
    m_gold.Stop();
    uint32_t from = std::exchange(m_currentMoney, money);
    // A shower outside the list, such as 0, plays nothing, and the amount still changes.
    if (shower >= 1 && size_t(shower) <= m_showers.size()) m_showers[size_t(shower - 1)]->Play();
    m_gold = Increase(from, money);
}

void StageManager_Liar::DecreaseGold(uint32_t decrease) {
    m_gold.Stop();
    uint32_t from = m_currentMoney;
    // Taking more than there is leaves 0: 1000 less 1500 would otherwise wrap to a huge amount.
    m_currentMoney -= std::min(decrease, from);
    m_gold = Decrease(from, m_currentMoney);
}

Routine StageManager_Liar::Increase(uint32_t from, uint32_t to) {
    constexpr double FALL = 0.9, COUNT = 1;
    constexpr std::array<uint32_t, 3> THRESHOLDS{1, firstPoint, secondPoint};
    ShowMoney(from);
    co_await RealSeconds(FALL);
    SoundManager::Inst()->PlaySE(eSoundEffect::RPS_coin);
    double start = Time::RealSinceStart();
    for (double t = 0; t < COUNT; t = Time::RealSinceStart() - start) {
        // The difference is taken in doubles because the new total may be smaller, which unsigned
        // numbers could not express: from 3000 to 1200, half a second shows 2100.
        auto shown = uint32_t(int64_t(from) + int64_t(t * (double(to) - double(from))));
        ShowMoney(shown);
        // The largest missing pile that the amount has reached comes first. The thresholds have
        // three entries, so there may be no more piles than that.
        for (size_t pile = m_goldMeshs.size(); pile-- > 0;) {
            if (m_goldMeshs[pile]->IsSelfActive() || shown < THRESHOLDS[pile]) continue;
            m_goldMeshs[pile]->SetActive(true);
            break;  // one in a frame
        }
        co_await NextFrame();
    }
    ShowMoney(to);
    // The loop ends on time, not on the amount, so piles can still be missing. The smallest is
    // shown whatever the total is.
    for (size_t pile = 0; pile < m_goldMeshs.size(); ++pile)
        if (pile == 0 || to >= THRESHOLDS[pile]) m_goldMeshs[pile]->SetActive(true);
}

Routine StageManager_Liar::Decrease(uint32_t from, uint32_t to) {
    constexpr double COUNT = 2;
    double start = Time::RealSinceStart();
    auto hide = [this](size_t pile) { m_goldMeshs[pile]->SetActive(false); };
    for (double t = 0; t < COUNT; t = Time::RealSinceStart() - start) {
        // Relies on the target not being above the start, which DecreaseGold ensures. From 5000 to
        // 2000, one of the two seconds shows 3500.
        uint32_t shown = from - uint32_t(t / COUNT * (from - to));
        ShowMoney(shown);
        // The third pile goes before the second, in separate frames. Exactly 4800 or 2400 keeps
        // its pile, as in Increase.
        if (shown < secondPoint && m_goldMeshs[2]->IsSelfActive())
            hide(2);
        else if (shown < firstPoint)
            hide(1);
        co_await NextFrame();
    }
    ShowMoney(to);
    // The last frame of the loop may still have been above a threshold, so the piles are set once
    // more by the final amount. The smallest goes only when nothing is left.
    if (to < secondPoint) hide(2);
    if (to < firstPoint) hide(1);
    if (to == 0) hide(0);
}

// ---- The liar and the winner

void StageManager_Liar::OnSpotlightLiar(int seat, bool isLiarWin) {
    if (size_t(seat) >= m_players.size()) return;
    // The gold light joins in when the liar wins; otherwise its entry is null and skipped.
    for (Ref<SceneObject> light : {m_spotlightObject, isLiarWin ? m_spotlightGoldObject : nullptr}) {
        if (!light) continue;
        light->SetParent(m_players[size_t(seat)], false);
        for (Ref<ParticleSystem> particles : light->GetAllInChildren<ParticleSystem>(true)) particles->Play(false);
    }
}

void StageManager_Liar::OnOutro(int slot, int winnerMoney) {
    DEBUG::Log(std::to_string(winnerMoney));
    m_introCam->Object().SetActive(false);
    m_outroCam->Object().SetActive(true);
    EventHub::ChangeCamera(&m_outroCam->Object());
    Ref<SceneObject> avatar = m_userList.get(slot);
    // With no avatar in that slot the outro camera still takes over, but nobody stands at the
    // winner's place.
    if (!avatar) return;
    Place(avatar, m_winner);
    // A best player with 0 or less gets no gold.
    if (winnerMoney >= 1) Cheer();
}

Routine StageManager_Liar::Cheer() {
    for (Ref<SceneObject> piece : m_golconda) piece->SetActive(true);
    m_golcondaParticle->Play();
    co_await RealSeconds(0.8);
    SoundManager::Inst()->PlaySE(eSoundEffect::Liar_Coin);
}
