/*
 * Shows one player beside the board. SetPlayer gives the seat its uid, wakes the hidden object and
 * aims the portrait at the player's avatar; Disable takes the uid away, and from then on chat
 * lines are ignored. Score, crown and turn mark are set from outside, while the turn mark's
 * blinking runs as a routine held in m_blink.
 */
#include "games/board/zoo/zoo_slot.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "events/event_hub.h"
#include "games/common/avatar_portrait.h"
#include "games/common/chat_balloon.h"
#include "games/common/emote_bubble.h"
#include "games/common/party_cast.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/chat_types.h"

REFLECT(ZOO_SlotData, Component,
        FIELDS(m_frame, m_turnSprite, m_turnSequenceSprite, m_slotNumberSprite, m_crown, m_nicknameLabel, m_scoreLabel,
               m_portrait, m_emotes, m_balloon))

// This game looks at its players from a little below.
static float PortraitHeight(FIGURE figure) {
    // An unlisted figure is logged and gets height 0.
    switch (figure) {
        case FIGURE::M1:
        case FIGURE::F2:
            return 1.08f;
        case FIGURE::M3:
        case FIGURE::F3:
            return 0.84f;
        case FIGURE::M4:
        case FIGURE::F4:
            return 1.12f;
        default:
            Log::Error("Quiz Camera Error Not Figure : {}", EnumName(figure));
            return 0;
    }
}

void ZOO_SlotData::OnCreate() {
    Object().SetActive(false);
    // Joined while the seat is still empty; Chat drops lines until SetPlayer has set a uid.
    EventHub::OnChat.Add(this, &ZOO_SlotData::Chat);
}

void ZOO_SlotData::SetPlayer(const UserInfo& user, PartyCast& cast, int number) {
    Object().SetActive(true);
    m_uid = user.m_UID;
    m_nicknameLabel->SetText(user.NickName());
    ShowScore(0);
    Crown(false);
    ShowTurn(false);
    m_frame->SetSpriteName(m_uid == PlayerInfo::Inst()->m_UID ? "zoozoo_slot_me" : "zoozoo_slot");
    // Turn places count from 0, the pictures from 1: place 0 shows num1.
    m_slotNumberSprite->SetSpriteName(fmt::format("zoozoo_slot_num{}", number + 1));
    int layer = GameLayers::PlayerRenderTarget(number + 1);
    // The avatar is found by its slot in the room, the layer by the order of turns. The portrait's
    // mask below is built from the same layer, so both must use one value.
    cast.SetLayer(user.m_SlotNum, layer);
    m_portrait->Film(cast.GetAvatar(user.m_SlotNum), PortraitHeight(user.m_FigureChar.m_Figure), 1,
                     1u << layer | Layers::Mask({"TargetCamera", "HIDEMASK_RndTarget"}));
}

void ZOO_SlotData::ShowScore(int score) {
    m_scoreLabel->SetText(std::to_string(score));
}

void ZOO_SlotData::Crown(bool isFirst) {
    constexpr Color BROWN{69 / 255.f, 25 / 255.f, 25 / 255.f, 1};
    m_crown->Object().SetActive(isFirst);
    m_scoreLabel->SetColor(isFirst ? BROWN : Color{1, 1, 1, 1});
    m_scoreLabel->SetEffect(isFirst ? Label::Effect::Outline8 : Label::Effect::None, {1, 1, 1, 1}, {2, 2});
}

void ZOO_SlotData::ShowTurn(bool isOn) {
    m_turnSprite->Object().SetActive(isOn);
    // Switching on twice lets the blinking run on instead of restarting it; switching off always
    // goes through.
    if (isOn == m_hasTurn && isOn) return;
    m_hasTurn = isOn;
    m_blink.Stop();
    m_turnSequenceSprite->Object().SetActive(isOn);
    if (isOn) m_blink = BlinkTurn();
}

Routine ZOO_SlotData::BlinkTurn() {
    constexpr int TIMES = 10;
    constexpr float EACH = 0.08f;
    // 10 rounds of two pictures at 0.08 s each make 1.6 s. The last one shown is turn02, hence the
    // line after the loop.
    for (int i = 0; i < TIMES; ++i)
        for (const char* picture : {"zoozoo_slot_turn01", "zoozoo_slot_turn02"}) {
            m_turnSequenceSprite->SetSpriteName(picture);
            co_await Seconds(EACH);
        }
    m_turnSequenceSprite->SetSpriteName("zoozoo_slot_turn01");
}

void ZOO_SlotData::Disable() {
    constexpr float GONE = 0.6f;
    // With 0 the seat no longer answers to the player's uid in SlotOf. The object itself stays
    // active, with a dimmed frame.
    m_uid = 0;
    m_frame->SetAlpha(GONE);
    m_nicknameLabel->SetText("");
    m_scoreLabel->SetText("");
    Crown(false);
    ShowTurn(false);
}

void ZOO_SlotData::PlayEmotion(const EmotionAniInfo& emotion) {
    m_emotes->Play(emotion);
}

void ZOO_SlotData::Chat(const std::string& name, const std::string& line, ChatType type) {
    // The event brings a name and no uid, so the speaker is matched by the label, whose text must
    // stay exactly the nickname.
    if (m_uid != 0 && type == ChatType::General && name == m_nicknameLabel->Text()) m_balloon->Say(line);
}
