/*
 * Plays a shopkeeper: what the shop asks for becomes an animation clip and a line in a balloon,
 * and then the character falls back to idling. Requests usually go through React, where Play picks
 * a random clip of the state and sets m_delay to its length, and Say shows the line that
 * ConvertMent has filled in. OnFrame counts m_delay down and calls Idle, which may turn into a
 * bored remark. The Role functions hold the data that tell the characters apart. Init_ShopNPC must
 * run before SetData, which reads the m_npcInfo it stores.
 */
#include "shop/characters/char_ctrl_shop_npc.h"

#include "assets/texture_animations.h"
#include "avatar/animation/animation_records.h"
#include "avatar/animation/dance_table.h"
#include "avatar/model/player_info.h"
#include "avatar/tags/char_name_tag.h"
#include "avatar/tags/speech_balloon.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "platform/device/chance.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/template/templates.h"
#include "platform/ui/panel.h"
#include "play/stage/dancers/clip_shelf.h"
#include "shop/shop_records.h"
#include "social/chat_types.h"

REFLECT(CharCtrl_ShopNpc, CharCtrl_Ingame)
REFLECT(CharCtrl_ShopNpcDealer, CharCtrl_ShopNpc)
REFLECT(CharCtrl_ShopNpcMonthly, CharCtrl_ShopNpc)

// ---- Who they are

const ShopNpcRole& CharCtrl_ShopNpc::Role() const {
    // It has no clips, and Play's at() throws on an empty choice, so a character needs a derived
    // class with a role of its own.
    static const ShopNpcRole nobody{};
    return nobody;
}

const ShopNpcRole& CharCtrl_ShopNpcDealer::Role() const {
    using enum eSHOPNPC_STATE;
    using enum DANCETYPE;
    // Patience stays 0, so Idle never asks for NoInt, a state that has no clips here.
    static const ShopNpcRole role{
        .controller = "AniCtrl/shopnpc",
        .clips = {{IDLE, Junkshop_Idle1, "Junkshop_Idle1"},
                  {IDLE, Junkshop_Idle2, "Junkshop_Idle2"},
                  {IN, Junkshop_In1, "Junkshop_In1"},
                  {IN, Junkshop_In2, "Junkshop_In2"},
                  {BUY_SELL, Junkshop_Sell_Buy1, "Junkshop_Sell_Buy1"},
                  {BUY_SELL, Junkshop_Sell_Buy2, "Junkshop_Sell_Buy2"},
                  {GACHA, Junkshop_Gacha1, "Junkshop_Gacha1"},
                  {GACHA, Junkshop_Gacha2, "Junkshop_Gacha2"}},
        .restarted = {IDLE, IN, BUY_SELL},
        .itemMarks = {"(item)", "(item_buy)", "(item_sell)"},
    };
    return role;
}

const ShopNpcRole& CharCtrl_ShopNpcMonthly::Role() const {
    using enum eSHOPNPC_STATE;
    using enum DANCETYPE;
    static const ShopNpcRole role{
        .controller = "AniCtrl/shopnpc_monthly",
        .clips = {{IDLE, Monthshop_Idle1, "Monthshop_Idle1"},
                  {NoInt, Monthshop_NoInt_Idle1, "Monthshop_NoInt1"},
                  {NoInt, Monthshop_NoInt_Idle2, "Monthshop_NoInt2"},
                  {IN, Monthshop_In1, "Monthshop_In1"},
                  {IN, Monthshop_In2, "Monthshop_In2"},
                  {BUY_SELL, Monthshop_Sell_Buy1, "Monthshop_Buy1"},
                  {BUY_SELL, Monthshop_Sell_Buy2, "Monthshop_Buy2"},
                  {NotBuy, Monthshop_Sell_NotBuy1, "Monthshop_BuyNot1"},
                  {NotBuy, Monthshop_Sell_NotBuy2, "Monthshop_BuyNot2"},
                  {TOUCH, Monthshop_Touch1, "Monthshop_Touch1"},
                  {TOUCH, Monthshop_Touch2, "Monthshop_Touch2"},
                  {TOUCH, Monthshop_Touch3, "Monthshop_Touch3"},
                  {GACHA, Monthshop_Gacha1, "Monthshop_Gacha1"},
                  {GACHA, Monthshop_Gacha2, "Monthshop_Gacha2"}},
        .restarted = {IDLE},
        .pairedLines = {GACHA, TOUCH},
        .itemMarks = {"(item)", "(item_buy)", "(item_sell)", "(item_new)"},
        .patience = 6,
    };
    return role;
}

// ---- Setting up

void CharCtrl_ShopNpc::Init_ShopNPC(std::shared_ptr<NPCInfo> record, Ref<DanceTable> dances) {
    m_isZombie = true;  // nobody judges it
    m_npcInfo = std::move(record);
    m_Table = dances;
    m_generic->SetBase(Role().controller);
    for (const ShopNpcClip& clip : Role().clips) {
        // The dance is looked up for m_Figure, so the figure must be set before Init_ShopNPC is
        // called. A clip without a dance for it is not requested.
        DanceTable::Dance dance = dances->GetAddDance(clip.dance, m_Figure);
        if (dance) RequestGenericClip(dance->m_ABInfo, clip.aniName);
    }
    ChangeAnimationController(true, true);
}

Routine CharCtrl_ShopNpc::SetData(Ref<SceneObject> anchor, int depth) {
    constexpr int FONT_SIZE = 20;
    m_isSet = false;
    if (Ref<CharNameTag> tag = Object().GetInChildren<CharNameTag>(true)) tag->Hide(true);
    if (Ref<SpeechBalloon> ownBalloon = Object().GetInChildren<SpeechBalloon>(true)) ownBalloon->Hide();

    // The balloon hangs under the anchor, not under the character, and takes the anchor's layer
    // and the given depth, so it belongs to the window.
    Ref<SceneObject> tag = Templates::Create("BIP/Tag", anchor);
    tag->SetName("Tag");
    for (Ref<Panel> panel : tag->GetAllInChildren<Panel>(true)) panel->SetDepth(depth);
    CustomFunction::ChangeLayerAll(*tag, Layers::Name(anchor->Layer()));
    tag->SetLocalPlace(glm::vec3(0), FromEuler(glm::vec3(0)), glm::vec3(1));
    tag->GetInChildren<CharNameTag>(true)->Object().SetActive(false);
    Ref<SpeechBalloon> avatars = tag->GetInChildren<SpeechBalloon>(true);
    m_balloom = avatars->Object().Add<SpeechBalloon_ShopNpc>();
    Scene::Destroy(avatars);
    m_balloom->Object().SetLocalPlace(glm::vec3(0), FromEuler(glm::vec3(0)), glm::vec3(1));
    // The balloon may be destroyed during a wait. An empty reference therefore ends the wait too,
    // and it is tested again before use.
    co_await Within(LONGEST_WAIT, [this] { return !m_balloom || m_balloom->IsStart(); });
    if (!m_balloom) co_return;
    m_balloom->ChangeCamera(UIManager::Inst()->UIRoot().FindChild("UICamera").Get());
    m_balloom->SetName("-", false);
    m_balloom->SpeechBalloonType(m_npcInfo->BalloonID);
    m_balloom->SetFontSize(FONT_SIZE);
    co_await Within(LONGEST_WAIT, [this] { return !m_balloom || !m_balloom->IsBaloonLoading(); });
    if (m_balloom) m_balloom->Hide();
    m_texAni = Object().GetInChildren<TextureAnimation4>(true);
    m_isSet = true;
}

// ---- What it does

void CharCtrl_ShopNpc::OnFrame() {
    if (m_state == eSHOPNPC_STATE::NONE || m_delay <= 0) return;
    m_delay -= Time::Delta();
    if (m_delay <= 0) Idle();
}

size_t CharCtrl_ShopNpc::Play(eSHOPNPC_STATE state) {
    constexpr float SHORTEST_STAY = 0.5f;  // a clip may be a single pose
    std::vector<const char*> clips;
    for (const ShopNpcClip& clip : Role().clips)
        if (clip.state == state) clips.push_back(clip.aniName);
    size_t chosen = size_t(Chance::Cosmetic().Int(0, int(clips.size())));
    const std::string name = clips.at(chosen);
    // The dealer's BUY_SELL is in restarted, so drawing Junkshop_Sell_Buy1 twice running starts it
    // over. The monthly character's is not: a second Monthshop_Buy1 plays on, though m_delay
    // counts its full length again.
    if (name != m_currentAni || std::ranges::count(Role().restarted, state)) {
        constexpr float BLEND_SECONDS = 0.2f;
        Mover().CrossFade(name, BLEND_SECONDS);
        m_currentAni = name;
    }
    if (m_texAni) m_texAni->PlayAni(name);
    m_state = state;
    // Without the minimum, a clip of length 0 would set m_delay to 0, and OnFrame, which returns
    // at once on that, would never get back to Idle.
    m_delay = std::max(m_generic->Controller()->GetClip(name)->Length(), SHORTEST_STAY);
    if (state != eSHOPNPC_STATE::IDLE) m_idleTime = 0;
    return chosen;
}

void CharCtrl_ShopNpc::Say(const std::string& line) {
    if (m_balloom) m_balloom->SetChat(line, "-", ChatType::General);
}

void CharCtrl_ShopNpc::React(eSHOPNPC_STATE state, const std::vector<std::string>& lines, const std::string& item,
                             const std::string& user) {
    // Play comes first because paired states choose the line by the clip. Where there are fewer
    // lines than clips, the clips beyond them say "...".
    size_t clip = Play(state);
    bool isPaired = std::ranges::count(Role().pairedLines, state) > 0;
    std::string line = !isPaired ? NPCInfo::AnyOf(lines) : clip < lines.size() ? lines[clip] : "...";
    Say(ConvertMent(line, item, user));
}

// Called again after each idle clip. Play has just set m_delay to the new clip's length, which is
// added in advance. With a patience of 6 and an idle clip of 2.5 seconds the sum goes 2.5, 5, 7.5,
// so the fourth call makes the bored remark, and Play then resets the sum to 0.
void CharCtrl_ShopNpc::Idle() {
    if (Role().patience > 0 && m_idleTime >= Role().patience)
        return React(eSHOPNPC_STATE::NoInt, m_npcInfo->Ment_NoInt, "", PlayerInfo::Inst()->m_Nickname);
    Play(eSHOPNPC_STATE::IDLE);
    m_idleTime += m_delay;
    if (m_balloom) m_balloom->Hide();
}

// Calls Play and not Idle, which would hide the balloon. Play leaves m_idleTime alone for IDLE, so
// it is cleared here. The line stays up until m_delay runs out.
void CharCtrl_ShopNpc::Fail(const std::string& line) {
    m_idleTime = 0;
    Play(eSHOPNPC_STATE::IDLE);
    Say(line);
}

void CharCtrl_ShopNpc::In(const std::string& item, const std::string& user) {
    React(eSHOPNPC_STATE::IN, m_npcInfo->In, item, user);
}

void CharCtrl_ShopNpc::Buy(const std::string& item, const std::string& user) {
    React(eSHOPNPC_STATE::BUY_SELL, m_npcInfo->BuyIn, item, user);
}

void CharCtrl_ShopNpc::Cacha(const std::string& item, const std::string& user) {
    React(eSHOPNPC_STATE::GACHA, m_npcInfo->GaCha, item, user);
}

void CharCtrl_ShopNpcMonthly::Notbuy(const std::string& item, const std::string& user) {
    React(eSHOPNPC_STATE::NotBuy, m_npcInfo->Ment_Notbuy, item, user);
}

void CharCtrl_ShopNpcMonthly::Touch(const std::string& item, const std::string& user) {
    React(eSHOPNPC_STATE::TOUCH, m_npcInfo->Ment_Touch, item, user);
}

void CharCtrl_ShopNpcMonthly::NoInt(const std::string& item, const std::string& user) {
    React(eSHOPNPC_STATE::NoInt, m_npcInfo->Ment_NoInt, item, user);
}

// Level 3 takes SellIn1 and 2 takes SellIn2; 1 and 0 fall to SellIn3.
void CharCtrl_ShopNpcDealer::Sell(const std::string& item, const std::string& user, int level) {
    const std::vector<std::string>& lines = level == 3   ? m_npcInfo->SellIn1
                                            : level == 2 ? m_npcInfo->SellIn2
                                                         : m_npcInfo->SellIn3;
    React(eSHOPNPC_STATE::BUY_SELL, lines, item, user);
}

// While he wants nothing of the player, no line may ask for it.
void CharCtrl_ShopNpcDealer::In(const std::string& sellItem, const std::string& buyItem, const std::string& user) {
    // React is not used, because the item depends on the marks in the line drawn: with (item_buy)
    // it is buyItem, otherwise sellItem. If the line has (item_sell) but sellItem is empty,
    // InMent(0) replaces it.
    Play(eSHOPNPC_STATE::IN);
    std::string line = m_npcInfo->InMent();
    bool offers = line.find("(item_buy)") != line.npos;
    if (!offers && sellItem.empty() && line.find("(item_sell)") != line.npos) line = m_npcInfo->InMent(0);
    Say(ConvertMent(line, offers ? buyItem : sellItem, user));
}

// Stops at the first kind of mark found, the player's name before the item marks, so a line should
// hold one kind only. The closing bracket is part of the mark, so "(item)" does not match inside
// "(item_buy)".
std::string CharCtrl_ShopNpc::ConvertMent(const std::string& line, const std::string& item,
                                          const std::string& user) const {
    constexpr const char* PLAYER = "(name)";
    if (line.find(PLAYER) != line.npos) return Text::Replace(line, PLAYER, user);
    for (const char* mark : Role().itemMarks)
        if (line.find(mark) != line.npos) return Text::Replace(line, mark, item);
    return line;
}
