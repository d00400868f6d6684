/*
 * Lets the players pick dice to settle who begins, then turns the dice over. OnCreate caches the
 * parts of the slots, Initialize fits them to the list of players, and Show starts the countdown.
 * A click or a finished countdown goes through Send to the channel, but the die itself changes
 * when UserSelectSlot reports the pick. OrderResult gives leftover dice to whoever is still in
 * m_unselectedUser before it shows the numbers.
 */
#include "games/board/dice/rps_order_panel.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "games/board/dice/char_manager_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/dice/in_game_ui_rps.h"
#include "games/common/ui_count_down.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/sprite_animation.h"

REFLECT(RPS_OrderPanel, Component, FIELDS(m_items, m_goSelectGuidance, m_goFirstIcon, m_countDown),
        METHODS(OnClickSlot))

static constexpr float TIME_TO_PICK = 5;

void RPS_OrderPanel::OnCreate() {
    for (Ref<SceneObject> item : m_items) {
        Ref<SceneObject> die = item->FindChild("Dice");
        m_slotInfos.push_back({die->Get<Button>(), die->Get<Sprite>(), die->Get<SpriteAnimation>(),
                               item->FindChild("Nickname")->Get<Label>()});
    }
    Hide();
}

void RPS_OrderPanel::Hide() {
    Object().SetActive(false);
}

void RPS_OrderPanel::Initialize(const std::vector<std::shared_ptr<RPSPlayer>>& players) {
    constexpr float SPACE = 170;
    // An observer counts as somebody who has already picked: that disables the dice, hides the
    // guidance and makes Send return early.
    m_isSelect = PlayerInfo::Inst()->IsObserver();
    m_slotInfos.resize(std::min(m_slotInfos.size(), players.size()));
    for (size_t i = 0; i < m_items.size(); ++i) {
        m_items[i]->SetActive(i < m_slotInfos.size());
        // Centres the row on x = 0. Three slots get the places -1, 0 and 1, so x is -170, 0 and
        // 170; two slots get -85 and 85.
        float place = float(i) - float(m_slotInfos.size() - 1) / 2;
        m_items[i]->SetLocalPosition({place * SPACE, m_items[i]->LocalPosition().y, 0});
    }
    for (const SlotInfo& slot : m_slotInfos) {
        slot.lbNicName->SetText("");
        slot.die->SetEnabled(!m_isSelect);
    }
    for (const auto& player : players) m_unselectedUser[player->UID()] = player->userInfo->NickName();
    m_goFirstIcon->SetActive(false);
}

void RPS_OrderPanel::Show() {
    Object().SetActive(true);
    m_isDone = false;
    m_goSelectGuidance->SetActive(!m_isSelect);
    m_countDown->CountStart(TIME_TO_PICK);
}

void RPS_OrderPanel::OnFrame() {
    // Send sets m_isSelect, so this does not repeat in the next frame. After ResetSelect it draws
    // again, as long as the countdown is still done.
    if (!m_isDone && m_countDown->IsDone() && !m_isSelect) SendRandom();
}

// ---- Picks

std::vector<int> RPS_OrderPanel::FreeSlots() const {
    std::vector<int> free;
    // A selectUID of 0 marks a free slot. Slots are numbered from 1 here, as UserSelectSlot
    // expects them.
    for (size_t i = 0; i < m_slotInfos.size(); ++i)
        if (m_slotInfos[i].selectUID == 0) free.push_back(int(i) + 1);
    return free;
}

void RPS_OrderPanel::OnClickSlot(int slot) {
    Send(slot);
}

void RPS_OrderPanel::SendRandom() {
    std::vector<int> free = FreeSlots();
    if (!free.empty()) Send(free[size_t(InGameManager_RPS::Inst()->UI()->Random.Next(0, int(free.size())))]);
}

void RPS_OrderPanel::Send(int slot) {
    if (m_isSelect || m_isDone) return;
    // Locked before the answer comes, so a second click sends nothing; ResetSelect unlocks it.
    m_isSelect = true;
    InGameManager_RPS::Inst()->Channel().SelectSlot(slot);
}

void RPS_OrderPanel::ShowFace(const SlotInfo& slot, int face) const {
    slot.spAnim->SetEnabled(false);
    slot.spDice->SetSpriteName(fmt::format("dice_turn_dice_{}", face));
}

void RPS_OrderPanel::UserSelectSlot(int number, uint32_t uid) {
    if (number < 1 || number > int(m_slotInfos.size()))
        return Log::Warning("Error RPS_OrderPanel Over - selectInfosLength : {0}, select : {1}", m_slotInfos.size(),
                          number);
    // The UID is erased further down, so a second report for the same player ends here.
    if (!m_unselectedUser.contains(uid)) return Log::Warning("Error RPS_OrderPanel Missing UID : {0}", uid);
    SlotInfo& slot = m_slotInfos[size_t(number - 1)];
    slot.selectUID = uid;
    slot.die->SetEnabled(false);
    slot.lbNicName->SetText(m_unselectedUser.get(uid));
    ShowFace(slot, 0);
    m_unselectedUser.erase(uid);
    InGameManager_RPS::Inst()->UI()->PlaySound("RPS_selectdice", false, false, true);
    if (uid != PlayerInfo::Inst()->m_UID) return;
    m_goSelectGuidance->SetActive(false);
    m_isSelect = true;
}

// Who hasn't picked gets one of those that are left, the same for everybody.
void RPS_OrderPanel::OrderResult(const std::vector<RPSOrderInfo>& order) {
    m_isDone = true;
    m_countDown->Hide();
    // Walks over a copy, because UserSelectSlot erases from m_unselectedUser. The free slots are
    // collected anew for each player, since the one before has just taken one.
    for (const auto& [uid, name] : OrderedMap(m_unselectedUser)) {
        std::vector<int> free = FreeSlots();
        if (!free.empty())
            UserSelectSlot(free[size_t(InGameManager_RPS::Inst()->UI()->Random.Next(0, int(free.size())))], uid);
    }
    for (const RPSOrderInfo& player : order) {
        auto slot = std::ranges::find(m_slotInfos, player.UID, &SlotInfo::selectUID);
        if (slot == m_slotInfos.end()) {
            Log::Warning("Error RPS_OrderPanel Missing UID : {0}", player.UID);
            continue;
        }
        // The earlier in the order, the higher the face: with four entries, order 1 shows 4 and
        // order 4 shows 1.
        ShowFace(*slot, int(order.size()) - player.order + 1);
        if (player.order != order.front().order) continue;
        // The icon moves sideways only, and keeps its own height and depth.
        glm::vec3 place = m_goFirstIcon->Position();
        m_goFirstIcon->SetActive(true);
        m_goFirstIcon->SetPosition({slot->spDice->Object().Position().x, place.y, place.z});
    }
}
