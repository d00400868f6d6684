/*
 * Shows the state of each player beside the board, and short notices over heads and tiles.
 * RPS_ChracterView takes an RPSPlayer, finds the slot by the player's order and hands the values
 * on; an order without a slot is ignored. The same order picks the avatar's render layer, which is
 * how a portrait films one avatar and not its neighbours. SetPlayer has to come first, as it fills
 * the slot and sets that layer. RPS_IconPanel follows its target every late frame until its tweens
 * end, while RPS_TexUpPanel just fades a factor in.
 */
#include "games/board/dice/rps_character_view.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "avatar/tags/char_name_tag.h"
#include "core/screens/ui_manager.h"
#include "games/board/dice/char_manager_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/common/avatar_portrait.h"
#include "games/common/money_text.h"
#include "games/common/ui_count_down.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_tools.h"

REFLECT(RPS_ChracterViewSlot, Component,
        FIELDS(m_content, m_portrait, m_lbIQ, m_lbNicname, m_lbGold, m_spTurn, m_spMyLine, m_spGoodsIcon, m_spOrder,
               m_spBankrupt),
        METHODS(OnClickSlot))
REFLECT(RPS_ChracterView, Component, FIELDS(m_viewSlots, m_playerCount, m_countLangth))
REFLECT(RPS_IconPanel, Component, FIELDS(m_event, m_tex, m_spEventIcon, m_spTexIcon, m_lbTexValue, m_iconHeightOffset))
REFLECT(RPS_TexUpPanel, Component, FIELDS(m_texScale))

static bool IsForGold() {
    return InGameManager_RPS::Inst()->GoodsType() == DiceGoodsType::Gold;
}

// ---- A slot

void RPS_ChracterViewSlot::Hide() {
    // A money show still waiting would otherwise write into the slot after it was emptied.
    m_ieResult.Stop();
    // Zero marks an empty slot, and OnClickSlot does nothing for it.
    m_uid = 0;
    m_content->SetActive(false);
}

// Needs userInfo and charObj to be set. The number is the player's order, used both for the order
// sprite and for the layer.
void RPS_ChracterViewSlot::SetData(const RPSPlayer& player, int number) {
    constexpr float DISTANCE = 2;
    const UserInfo& user = *player.userInfo;
    m_content->SetActive(true);
    m_uid = user.m_UID;
    m_figure = user.m_FigureChar.m_Figure;
    m_spOrder->SetSpriteName(fmt::format("dice_slot_num{}", number));
    m_lbIQ->SetText(fmt::format("IQ.{}", user.IQ));
    m_lbNicname->SetText(user.NickName());
    m_lbGold->SetText(std::to_string(player.acquireMoney));
    m_spMyLine->Object().SetActive(m_uid == PlayerInfo::Inst()->m_UID);
    m_spGoodsIcon->SetSpriteName(IsForGold() ? "dice_cash_gold" : "dice_cash_beat");
    m_spBankrupt->Object().SetActive(false);
    TurnShow(false);
    // The shift binds before the |, so the mask holds the layer of this one player plus
    // TargetCamera. ReturnLayer must put the avatar on that same layer, or the portrait misses it.
    m_portrait->Film(player.charObj, AvatarPortrait::HeightOf(m_figure), DISTANCE,
                     1u << GameLayers::Player(number) | Layers::Mask({"TargetCamera"}));
}

void RPS_ChracterViewSlot::TurnShow(bool isOn) {
    m_spTurn->Object().SetActive(isOn);
}

// The money is the total after the change; the change is only shown along with it for three
// seconds. The older show is stopped first: with results at 0 s and 2 s, the first would otherwise
// put back its old total at 3 s, in the middle of the second.
void RPS_ChracterViewSlot::Result(int money, int change) {
    TurnShow(true);
    m_ieResult.Stop();
    m_ieResult = ShowMoney(money, change);
}

Routine RPS_ChracterViewSlot::ShowMoney(int money, int change) {
    constexpr float SECONDS = 3;
    m_lbGold->SetText(MoneyWithChange(money, change));
    co_await Seconds(SECONDS);
    m_lbGold->SetText(std::to_string(money));
    TurnShow(false);
}

// Ends a running show early, so its later lines can't overwrite this amount, and takes down the
// turn mark that Result put up.
void RPS_ChracterViewSlot::SetMoney(int money) {
    m_ieResult.Stop();
    m_lbGold->SetText(std::to_string(money));
    TurnShow(false);
}

// The mark stays until SetData fills the slot again.
void RPS_ChracterViewSlot::Bankrupt() {
    m_spBankrupt->Object().SetActive(true);
}

void RPS_ChracterViewSlot::OnClickSlot() {
    if (m_uid == 0 || PlayerInfo::Inst()->IsObserver()) return;
    UIManager::Inst()->OpenEmotionWindow(m_lbNicname->Text(), m_uid, m_figure);
}

// ---- All of them

Ref<RPS_ChracterViewSlot> RPS_ChracterView::GetSlot(int order) const {
    // Orders count from 1 and the vector from 0, so order 1 gives m_viewSlots[0]. Order 0, or one
    // past the last slot, gives null, which the callers check.
    return order >= 1 && order <= int(m_viewSlots.size()) ? m_viewSlots[size_t(order - 1)] : nullptr;
}

void RPS_ChracterView::SetPlayer(const RPSPlayer& player) {
    Ref<RPS_ChracterViewSlot> slot = GetSlot(player.order);
    if (!slot) return;
    slot->SetData(player, player.order);
    ReturnLayer(player);
}

// All of the avatar but its name.
void RPS_ChracterView::ReturnLayer(const RPSPlayer& player) const {
    if (!GetSlot(player.order)) return;
    // The order matters: SetLayerDeep also moves the name tag below the avatar, so the tag is put
    // back on Default afterwards. Otherwise the name would show up in the portrait.
    player.charObj->SetLayerDeep(GameLayers::Player(player.order));
    player.charInfo->Layer = GameLayers::Player(player.order);
    if (Ref<CharNameTag> tag = player.charObj->GetInChildren<CharNameTag>(true))
        tag->Object().SetLayerDeep(Layers::Index("Default"));
}

void RPS_ChracterView::HideSlot(int order) {
    if (Ref<RPS_ChracterViewSlot> slot = GetSlot(order)) slot->Hide();
}

void RPS_ChracterView::ChangeTurn(int order) {
    // An order without a slot gives null, which equals none of the slots, so every turn mark goes
    // out.
    for (Ref<RPS_ChracterViewSlot> slot : m_viewSlots) slot->TurnShow(slot == GetSlot(order));
}

// Reads both acquireMoney and increaseMoney, so the player's record must be up to date before the
// call.
void RPS_ChracterView::Result(const RPSPlayer& player) {
    if (Ref<RPS_ChracterViewSlot> slot = GetSlot(player.order)) slot->Result(player.acquireMoney, player.increaseMoney);
}

void RPS_ChracterView::SetMoney(const RPSPlayer& player) {
    if (Ref<RPS_ChracterViewSlot> slot = GetSlot(player.order)) slot->SetMoney(player.acquireMoney);
}

void RPS_ChracterView::Bankrupt(const RPSPlayer& player) {
    if (Ref<RPS_ChracterViewSlot> slot = GetSlot(player.order)) slot->Bankrupt();
}

// Odd ones stand at the left, and have it to their right.
void RPS_ChracterView::StartCount(int order, float seconds) {
    Ref<RPS_ChracterViewSlot> slot = GetSlot(order);
    if (!slot) return;
    glm::vec3 beside = slot->Object().LocalPosition();
    // With the length at 130, order 3 puts the clock 130 to the right of its slot and order 4 puts
    // it 130 to the left. The slot's local position is used as the clock's own, so both must be
    // measured from the same origin.
    beside.x += order % 2 ? m_countLangth : -m_countLangth;
    m_playerCount->Object().SetLocalPosition(beside);
    m_playerCount->CountStart(seconds);
}

void RPS_ChracterView::StopCount() {
    m_playerCount->Hide();
}

// ---- Over a head

void RPS_IconPanel::Hide() {
    m_target = nullptr;
    m_event->SetActive(false);
    m_tex->SetActive(false);
}

// Both icons share one target and one height, so a second call moves an icon that is still showing
// to the new target as well.
void RPS_IconPanel::Begin(SceneObject& target, FIGURE figure, SceneObject& icon) {
    m_target = target;
    m_figureHeight = AvatarPortrait::HeightOf(figure);
    icon.SetActive(true);
    // The tweens are started again before the call of OnLateFrame below, because that hides an
    // icon whose tween isn't enabled.
    for (Ref<Tween> tween : icon.GetAllInChildren<Tween>(true)) {
        tween->SetEnabled(true);
        tween->ResetToBeginning();
        tween->PlayForward();
    }
    // Places the icon at once; it would otherwise stand at its last position until the next late
    // frame.
    OnLateFrame();
}

void RPS_IconPanel::ShowEvent(SceneObject& target, FIGURE figure, Event event) {
    m_spEventIcon->SetSpriteName(event == Event::Ladder  ? "dice_event_ladder"
                                 : event == Event::Snake ? "dice_event_snake"
                                                         : "dice_event_change");
    Begin(target, figure, *m_event);
}

void RPS_IconPanel::ShowTex(SceneObject& target, FIGURE figure, int amount) {
    m_spTexIcon->SetSpriteName(IsForGold() ? "dice_gold_num_icon" : "dice_beat_num_icon");
    // Only a gain needs its sign added: 50 gives "+50", -50 gives "-50" and 0 gives "0".
    m_lbTexValue->SetText(fmt::format("{}{}", amount > 0 ? "+" : "", amount));
    Begin(target, figure, *m_tex);
}

void RPS_IconPanel::OnLateFrame() {
    if (!m_target) return;
    for (Ref<SceneObject> icon : {m_event, m_tex}) {
        // The first tween found decides how long an icon lives. An icon without a tween goes out
        // at the first check.
        Ref<Tween> tween = icon->IsActive() ? icon->GetInChildren<Tween>() : nullptr;
        if (icon->IsActive() && (!tween || !tween->IsEnabled())) icon->SetActive(false);
    }
    Ref<Camera> stage = Camera::Main();
    if (!stage) return;
    // The point over the head goes from world to screen and then into the parent's space. A height
    // of 1.5 with the offset of 0.5 puts it 2 above the target's position.
    glm::vec3 head = m_target->Position() + glm::vec3(0, m_figureHeight + m_iconHeightOffset, 0);
    Object().SetLocalPosition({UiTools::FromScreen(stage->WorldToScreen(head), *Object().Parent()), 0});
}

// ---- The factor

void RPS_TexUpPanel::Show(int level) {
    m_texScale->Object().SetActive(true);
    // Levels outside 2 to 4 take the nearest sprite, so 1 shows x2 and 6 shows x4.
    m_texScale->SetSpriteName(fmt::format("dice_event_tax_x{}", std::clamp(level, 2, 4)));
    m_texScale->SetAlpha(0);
    TweenAlpha::Begin(m_texScale->Object(), 0.3f, 1);
}

void RPS_TexUpPanel::Hide() {
    m_texScale->Object().SetActive(false);
}
