/*
 * Drives what one seat shows: portrait, name, gold, speech balloon and vote marks. SetSlot fills
 * the seat and SetEmpty clears it, and a null m_info is what tells the other methods that nobody
 * sits here. Chat and the statement being voted on use the same balloon, so m_nowVote keeps chat
 * out until EndVote. The viewer's choice leaves through EventHub::ReqVote, while votes against
 * this player are added one by one by OnVote until ResetVote clears them.
 */
#include "games/party/liar/char_slot_liar.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "games/common/avatar_portrait.h"
#include "games/common/emote_bubble.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/cast/game_cast.h"
#include "social/chat_types.h"

REFLECT(CharSlot_Liar, Component,
        FIELDS(number, m_slotWindowSprite, m_turnSprite, m_bankruptSprite, m_slotNumberSprite, m_doneVoteSprite,
               m_portrait, m_emotes, m_nicknameLabel, m_goldLabel, m_chatLabel, m_chatBaseSprite, m_chatCoverSprite,
               m_choice, m_voteSprites),
        METHODS(HideBalloon))

static void Show(Ref<Component> part, bool isShown) {
    part->Object().SetActive(isShown);
}

void CharSlot_Liar::OnCreate() {
    EventHub::OnChat.Add(this, &CharSlot_Liar::OnChat);
    EventHub::OnRemoveUser.Add(this, &CharSlot_Liar::RemoveUser);
    m_slotWindowSprite->SetSpriteName("liar_slot");
    m_goldLabel->SetText("");
    for (Ref<Sprite> mark : {m_turnSprite, m_bankruptSprite}) Show(mark, false);
    EndVote();
    ResetVote();
}

// ---- Who sits here

bool CharSlot_Liar::IsTaken() const {
    return m_info && !m_info->isQuit;
}

void CharSlot_Liar::SetSlot(std::shared_ptr<UserInfo> info, Ref<SceneObject> head, uint32_t gold) {
    // The uid may have been noted by RemoveUser while this seat was empty; filling it now would
    // show somebody who has already left.
    if (info->isQuit || std::ranges::count(m_quitUserList, info->m_UID)) return SetEmpty();
    bool isOwn = IsOwnSlot(info->m_SlotNum);
    m_nicknameLabel->SetText(info->NickName());
    m_slotWindowSprite->SetSpriteName(isOwn ? "liar_slot_me" : "liar_slot");
    m_slotWindowSprite->SetAlpha(1);
    m_goldLabel->SetText(isOwn ? std::to_string(gold) : "");
    Show(m_bankruptSprite, info->isGameOver);
    Show(m_slotNumberSprite, true);
    DEBUG::Log(fmt::format("{} Slot : {}", info->m_SlotNum, info->NickName()));
    m_info = std::move(info);
    // The layer follows the seat's number, while IsOwnSlot goes by the player's slot: the two part
    // ways once seats are dealt in speaking order.
    if (head) m_portrait->FilmHead(head, {0, 0, -1}, 1u << GameLayers::Player(number));
}

void CharSlot_Liar::SetEmpty() {
    m_info = nullptr;
    m_portrait->Clear();
    m_nicknameLabel->SetText("");
    m_goldLabel->SetText("");
    m_slotWindowSprite->SetSpriteName("liar_slot");
    m_slotWindowSprite->SetAlpha(m_unactive ? 0 : 0.5f);
    Show(m_slotNumberSprite, false);
    Show(m_bankruptSprite, false);
    HideBalloon();
    OffChoice();
    DEBUG::Log(fmt::format("Empty Slot : {}", number));
}

void CharSlot_Liar::RemoveUser(uint32_t uid) {
    // An empty seat can't know whether this user was meant for it, so it keeps the uid for SetSlot
    // to check.
    if (!m_info) return m_quitUserList.push_back(uid);
    if (m_info->m_UID != uid) return;
    m_info->isQuit = true;
    SetEmpty();
}

void CharSlot_Liar::OnActive() {
    m_unactive = false;
    m_slotWindowSprite->SetAlpha(IsTaken() ? 1 : 0.5f);
}

void CharSlot_Liar::OnUnactive() {
    m_unactive = true;
    m_slotWindowSprite->SetAlpha(0);
}

void CharSlot_Liar::CloseSlot() {
    m_portrait->Clear();
    OnUnactive();
}

void CharSlot_Liar::OnBankrupt() {
    if (!m_info) return;
    m_info->isGameOver = true;
    Show(m_bankruptSprite, true);
}

void CharSlot_Liar::SetGold(bool isLiarWin, uint32_t changeMoney, uint32_t& currentMoney) {
    // A loss is capped by what is left, so the unsigned sum can't wrap. With 300 left and a change
    // of 500, the label reads 300 with -300 beside it, and currentMoney becomes 0. The label shows
    // the sum from before the change.
    uint32_t change = isLiarWin ? changeMoney : std::min(changeMoney, currentMoney);
    m_goldLabel->SetText(
        fmt::format(fmt::runtime(isLiarWin ? "{} ([fde64b]+{}[-])" : "{} ([f87217]-{}[-])"), currentMoney, change));
    currentMoney = isLiarWin ? currentMoney + change : currentMoney - change;
}

// ---- Explanations

void CharSlot_Liar::SetTurnSprite(bool onTurn) {
    Show(m_turnSprite, onTurn);
}

void CharSlot_Liar::OnExplain(bool nowExplain) {
    m_nowExplain = nowExplain;
    m_chatBaseSprite->SetAlpha(nowExplain ? 0.5f : 1);
}

void CharSlot_Liar::OnEmotion(const EmotionAniInfo& emotion) {
    m_emotes->Play(emotion);
}

void CharSlot_Liar::StopEmotion() {
    m_emotes->Stop();
}

void CharSlot_Liar::Say(const std::string& text, float alpha) {
    // A hide still pending from an earlier chat line would otherwise close this text too soon.
    CancelCalls("HideBalloon");
    m_chatLabel->SetText(text);
    m_chatBaseSprite->SetAlpha(alpha);
    Show(m_chatBaseSprite, true);
}

void CharSlot_Liar::OnChat(const std::string& name, const std::string& chat, ChatType type) {
    // Chat names its sender by nickname only, so that is what the seat compares.
    if (type != ChatType::General || !m_info || m_info->NickName() != name || m_nowVote) return;
    Say(chat, m_nowExplain ? 0.5f : 1);
    CallLater("HideBalloon", 3);
}

void CharSlot_Liar::HideBalloon() {
    CancelCalls("HideBalloon");
    m_chatLabel->SetText("");
    Show(m_chatBaseSprite, false);
}

// ---- The vote

void CharSlot_Liar::OnComment(const std::string& comment, bool gameOver) {
    if (!m_info || m_info->isGameOver) return;
    m_nowVote = true;
    Say(comment, 1);
    // The balloon opens for everybody, but the choice is offered only to a viewer who is still in
    // the game and is no spectator.
    m_choice->SetActive(!gameOver && !PlayerInfo::Inst()->IsObserver());
}

void CharSlot_Liar::OnChoice() {
    if (!IsTaken()) return;
    OffChoice();
    Show(m_chatCoverSprite, true);
    EventHub::ReqVote(m_info->m_UID);
}

void CharSlot_Liar::OffChoice() {
    m_choice->SetActive(false);
}

void CharSlot_Liar::OnVote(int voter) {
    // Votes beyond the number of marks are dropped, which keeps the index in range.
    if (!m_info || m_voteCount >= m_voteSprites.size()) return;
    // Marks fill in order of arrival, and the voter decides only the picture: a third vote, cast
    // by seat 5, puts liar_vote_5 on m_voteSprites[2].
    Sprite& mark = *m_voteSprites[m_voteCount++];
    mark.SetSpriteName(fmt::format("liar_vote_{}", voter));
    Show(&mark, true);
}

void CharSlot_Liar::OnVoted() {
    Show(m_doneVoteSprite, true);
}

void CharSlot_Liar::EndVote() {
    m_nowVote = false;
    HideBalloon();
    Show(m_chatCoverSprite, false);
    OffChoice();
}

void CharSlot_Liar::ResetVote() {
    for (Ref<Sprite> mark : m_voteSprites) Show(mark, false);
    Show(m_doneVoteSprite, false);
    m_voteCount = 0;
}
