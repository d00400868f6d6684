/*
 * Shows one player's place on the screen: portrait, name, the icon of their largest piece, chat
 * and emotes. Init binds it to a user and ResetSlot frees it again. In between, OnEvent picks the
 * texts that carry its number out of the game's event channel and turns them into a new icon, the
 * sunk mark or a reset. For the winner, OnPauseBreathing lifts it above the other slots.
 */
#include "games/party/suika/suika_slot.h"

#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "events/event_hub.h"
#include "games/common/avatar_portrait.h"
#include "games/common/chat_balloon.h"
#include "games/common/emote_bubble.h"
#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/suika_object.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"
#include "social/chat_types.h"

REFLECT(Suika_Slot, Component,
        FIELDS(m_taken, m_base, m_portrait, m_labelNickName, m_slotSinkSprite, m_objHighScoreParent, m_popIn, m_chat,
               m_emotes))

void Suika_Slot::OnCreate() {
    m_taken->SetActive(false);
    EventHub::OnChat.Add(this, &Suika_Slot::Chat);
    if (Ref<InGameManager_Suika> game = InGameManager_Suika::inst())
        game->OnEventDelegate.Add(this, &Suika_Slot::OnEvent);
}

void Suika_Slot::ResetSlot() {
    m_slotNum = -1;
    m_isPlayer = false;
    // Forgets the row too, so that the next user's first SetProgress builds an icon even for the
    // same piece.
    m_tableData = nullptr;
    m_portrait->Clear();
    m_chat->Hide();
    if (m_objHighScore) Scene::Destroy(m_objHighScore->Object());
    m_taken->SetActive(false);
}

void Suika_Slot::Init(const UserInfo& user, SceneObject& avatar) {
    constexpr glm::vec3 BEFORE_THE_FACE{0, 0, 5};
    m_taken->SetActive(true);
    m_slotNum = user.m_SlotNum;
    m_name = user.NickName();
    m_isPlayer = user.IsPlayer();
    m_slotSinkSprite->SetAlpha(0);
    m_labelNickName->SetText(fmt::format("IQ.{} {}", user.IQ, m_name));
    if (m_isPlayer) m_base->SetSpriteName("whale_slot_me");

    // All avatars stand in one place, each on a layer that only its own camera sees.
    int layer = GameLayers::PlayerRenderTarget(m_slotNum + 1);
    avatar.SetLayerDeep(layer);
    // One bit for the avatar's own layer, joined with the two shared ones. Layer 12, for example,
    // adds 4096.
    uint32_t seen = 1u << layer | Layers::Mask({"TargetCamera", "HIDEMASK_RndTarget"});
    if (Ref<SceneObject> head = avatar.FindDeep("Bip01 Head")) m_portrait->FilmHead(head, BEFORE_THE_FACE, seen);
    // Builds the first icon, for which the table must be loaded and the game manager present.
    SetProgress(SuikaINI::DEFAULT_SCORE);
}

// ---- How far the player has got

bool Suika_Slot::SetProgress(int id) {
    SuikaTable::Row row = SuikaTable::Find(id);
    if (!row) return false;
    Score = id;
    // Stores the new row and compares the old one in one go. The same news twice gives true and
    // then false, but a missing icon is tried again.
    if (std::exchange(m_tableData, row) == row && m_objHighScore) return false;
    HighScoreIconUpdate(id);
    return true;
}

void Suika_Slot::HighScoreIconUpdate(int id) {
    if (m_objHighScore) Scene::Destroy(m_objHighScore->Object());
    m_objHighScore = InGameManager_Suika::inst()->CreateSuikaObject(id, *m_objHighScoreParent, glm::vec3(1));
    if (!m_objHighScore) return;
    // The copy comes with a body and a collider, and would otherwise fall out of the slot.
    m_objHighScore->StopRigidBody();
    float size = m_tableData->size, most = SuikaINI::PROFILE_ICON_SIZE;
    // Larger pieces are shrunk to fit and smaller ones keep their size: 200 with a limit of 100
    // gives a scale of 0.5.
    if (size > most) m_objHighScore->Object().SetLocalScale(glm::vec3(InGameManager_Suika::ResizeIcon(size, most)));
    for (const Ref<Tween>& tween : m_popIn) {
        tween->ResetToBeginning();
        tween->PlayForward();
    }
}

void Suika_Slot::OnEvent(eSuika_Param param, const std::string& text) {
    constexpr int FIRST_RECORD = 7, LAST_RECORD = 10;
    if (!IsBound() || !Object().IsActive()) return;
    std::vector<std::string> words = Text::Split(text, '_');
    // A missing or unreadable number becomes -1, which is also what ResetSlot stores. The IsBound
    // test above has to come first, so that a free slot doesn't match it.
    auto number = [&](size_t word) { return word < words.size() ? Culture::ParseInt(words[word]).value_or(-1) : -1; };
    // This text is the bare slot number. In the server's news the name comes first and the slot
    // second.
    if (param == eSuika_Param::QUITUSER && number(0) == m_slotNum) return ResetSlot();
    if (param != eSuika_Param::NETWORK || number(1) != m_slotNum) return;
    if (words[0] == "SINK") m_slotSinkSprite->SetAlpha(1);
    if (words[0] != "UPDATE") return;
    bool isNew = SetProgress(number(2));
    // Other players' slots, a repeated step and steps outside 7 to 10 bring no emote.
    if (isNew && m_isPlayer && Score >= FIRST_RECORD && Score <= LAST_RECORD)
        InGameManager_Suika::inst()->HighScoreEmotion(Score);
}

// ---- What they say and show

void Suika_Slot::Chat(const std::string& name, const std::string& text, ChatType type) {
    if (IsBound() && Object().IsActive() && type == ChatType::General && name == m_name) m_chat->Say(text);
}

// The first one after the slot was lifted does without the breath.
void Suika_Slot::OnEmotion(const EmotionAniInfo& emotion) {
    if (!IsBound()) return;
    bool isLifted = std::exchange(m_pauseBreathing, false);
    // Fits the slot's doubled size after WinnerDirection.
    if (isLifted) m_emotes->SetRestScale(2);
    m_emotes->Play(emotion, !isLifted);
}

void Suika_Slot::OnPauseBreathing() {
    constexpr int ABOVE_ALL_SLOTS = 10;
    if (std::exchange(m_pauseBreathing, true)) return;
    m_emotes->Stop();
    // Taken before the slot changes its parent, because the new panel is placed beside the other
    // slots and its depth is counted from theirs.
    Ref<SceneObject> slots = Object().Parent();
    SceneObject& ground = Scene::Create("WinnerSlotBasePanel", slots);
    ground.SetLayer(Object().Layer());
    ground.Add<Panel>().SetDepth(slots->GetInParents<Panel>()->Depth() + ABOVE_ALL_SLOTS);
    Object().SetParent(ground);
}
