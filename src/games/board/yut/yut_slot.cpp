/*
 * Shows one player beside the board, with portrait, name, IQ, numbers in the order of play, chat
 * and the time left. SetPlayer fills the slot and sets m_uid; ResetSlot hides the content and sets
 * m_uid back to 0. Names and figure stay behind after a reset, so Chat and OnEmotionWindow test
 * m_uid before they use them.
 */
#include "games/board/yut/yut_slot.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "games/board/yut/char_manager_yut.h"
#include "games/common/avatar_portrait.h"
#include "games/common/chat_balloon.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "social/chat_types.h"

REFLECT(YUT_SlotData, Component,
        FIELDS(m_content, m_portrait, m_labelIQ, m_labelNickName, m_listOrder, m_selection, m_teamImage, m_myImage,
               m_prograss, m_message),
        METHODS(OnEmotionWindow))

void YUT_SlotData::OnCreate() {
    ResetSlot();
    EventHub::OnChat.Add(this, &YUT_SlotData::Chat);
}

void YUT_SlotData::ResetSlot() {
    m_uid = 0;
    m_content->SetActive(false);
}

void YUT_SlotData::SetPlayer(const YutPlayer& player, Ref<SceneObject> unit) {
    static constexpr const char* COLOURS[] = {"blank", "red", "blue", "green"};
    constexpr float EDGE = 63, STEP = 30, TOP = 81;
    const UserInfo& user = *player.userInfo;
    // The remainder keeps the index inside the array: team 1 is red, and a team 5 would be red
    // again.
    const std::string colour = COLOURS[size_t(player.team) % 4];
    m_content->SetActive(true);
    m_uid = user.m_UID;
    m_figure = user.m_FigureChar.m_Figure;
    m_shownName = user.NickName();
    // Chat compares the sender with this name, not with the one on the label, so both are kept.
    m_chatName = user.OriginalNickName();
    m_labelIQ->SetText(fmt::format("IQ. {}", user.IQ));
    m_labelNickName->SetText(m_shownName);
    m_teamImage->SetSpriteName("yut_slot_" + colour);
    m_myImage->Object().SetActive(m_uid == PlayerInfo::Inst()->m_UID);
    for (size_t i = 0; i < m_listOrder.size(); ++i) {
        m_listOrder[i]->Object().SetActive(i < player.places.size());
        // Also keeps size() - 1 below from being taken of an empty list.
        if (i >= player.places.size()) continue;
        // Places count from 0, the sprites from 1.
        m_listOrder[i]->SetSpriteName(fmt::format("yut_slot_{}_num{}", colour, player.places[i] + 1));
        // At the edge that is nearer to the board.
        float last = float(player.places.size() - 1), place = float(i);
        // With three places an odd seat has them at -63, -33 and -3, an even one at 3, 33 and 63.
        // Both rows read from left to right.
        float x = player.seat % 2 ? place * STEP - EDGE : EDGE - (last - place) * STEP;
        m_listOrder[i]->Object().SetLocalPosition({x, TOP, 0});
    }
    // Clears what the previous player may have left; the screen sets it anew in each frame.
    ShowTurn(false, 0);
    // Without a unit the portrait isn't touched. The layer for filming depends on the seat,
    // counted from 1 there.
    if (unit)
        m_portrait->Film(unit, AvatarPortrait::HeightOf(m_figure), 1,
                         1u << GameLayers::PlayerRenderTarget(player.seat + 1) |
                             Layers::Mask({"TargetCamera", "HIDEMASK_RndTarget"}));
}

void YUT_SlotData::ShowTurn(bool isOn, float timeLeft) {
    m_selection->Object().SetActive(isOn);
    // The bar goes when the time is up, even if the player is still on turn.
    m_prograss->Object().SetActive(isOn && timeLeft > 0);
    m_prograss->Set(timeLeft);
}

void YUT_SlotData::Chat(const std::string& name, const std::string& line, ChatType type) {
    if (m_uid != 0 && type == ChatType::General && name == m_chatName) m_message->Say(line);
}

void YUT_SlotData::OnEmotionWindow() {
    if (m_uid != 0 && !PlayerInfo::Inst()->IsObserver())
        UIManager::Inst()->OpenEmotionWindow(m_shownName, m_uid, m_figure);
}
