/*
 * Keeps the tag over a pet up to date and plays there what happens to the pet. Needs and shows
 * aren't played as they arrive: OnAlret stores a need in m_newNeed, OnPetTag queues a show in
 * m_shows, and OnFrame starts them one at a time in m_corotineAction, a need before any show. The
 * shows work on copies of the tag's flash and rising text, so several can be seen together. Init
 * has to run before OnStart, which uses m_Controll unchecked.
 */
#include "social/pets/room/char_name_tag_pet.h"

#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "avatar/tags/char_name_tag.h"
#include "avatar/tags/over_head.h"
#include "core/rules/custom_function_texts.h"
#include "core/time/time_manager.h"
#include "data/catalogue/small_item_records.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/state/waitingroom_state.h"
#include "social/couple/couple_manager.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_effect.h"
#include "social/pets/pet_ini.h"
#include "social/pets/pet_rules.h"
#include "social/pets/room/pet_animation_controller.h"
#include "social/pets/room/speech_balloon_pet.h"

REFLECT(CharNameTagPet, Component,
        FIELDS(NameLabel, m_EventPopup, m_EventPrograss, m_ExpPrograss, m_petEffect, m_tweenSource))

using Need = ePET_ALRAM_STATE;

static constexpr const char *YELLOW = "[F9FF00]", *BLUE = "[00A4FF]", *PINK = "[FB59D6]";
// From this level on the experience bar has another sprite, and amounts of experience rise in pink
// instead of blue.
static constexpr int GROWN = 30;
// Sent to ReqPetster as they are. Neither may be 0, which in SIGNS marks a need without a wish.
static constexpr int PRAISE_WISH = 3, PLAY_WISH = 4;

namespace {

struct NeedSign {
    Need state;
    const char* sprite;
    PetAnimation clip = PetAnimation::NONE;
    int wish = 0;  // what a touch answers; 0: it opens the pet's window
};
// NONE must stay first, because SignOf falls back to the first entry.
constexpr NeedSign SIGNS[] = {
    {Need::NONE, ""},
    {Need::EVOLUTON, "Pet_alarm_evolution_icon"},
    {Need::FEED, "Pet_alarm_snack30_icon", PetAnimation::Pester_Feeding},
    {Need::BATHE_30, "Pet_alarm_bath30_icon", PetAnimation::Pester_Patting},
    {Need::BATHE_50, "Pet_alarm_bath50_icon", PetAnimation::Pester_Patting},
    {Need::REWARD, "Pet_alarm_present_icon"},
    {Need::PETSTER_FEEDING, "Pet_need_compliment_icon", PetAnimation::NONE, PRAISE_WISH},
    {Need::PETSTER_PLAYING, "Pet_need_play_icon", PetAnimation::NONE, PLAY_WISH},
    {Need::PETSTER_PRAISE, "Pet_need_compliment_icon", PetAnimation::NONE, PRAISE_WISH},
    {Need::PETSTER_PATTING, "Pet_need_compliment_icon", PetAnimation::NONE, PRAISE_WISH},
};

// OnAlret casts the state from a raw number, so it may be one that SIGNS doesn't list; that counts
// as NONE.
const NeedSign& SignOf(Need state) {
    auto sign = std::ranges::find(SIGNS, state, &NeedSign::state);
    return sign == std::end(SIGNS) ? SIGNS[0] : *sign;
}

}  // namespace

void CharNameTagPet::OnCreate() {
    m_Widget = Object().Get<Widget>();
    m_Widget->SetAlpha(0);
    NameLabel->SetText("");
    m_ExpPrograss->Object().Parent()->SetActive(false);
    m_petEffect->Close();
    SetNeed("");
    EventHub::OnChangePlayerInfo.Add(this, &CharNameTagPet::Refresh);
    EventHub::OnChangeCamera.Add(this, &CharNameTagPet::ChangeCamera);
    EventHub::OnFixedNameTag.Add(this, &CharNameTagPet::SetFixedNameTag);
    EventHub::OnHideNameTag.Add(this, &CharNameTagPet::Hide);
    EventHub::OnPetAlret.Add(this, &CharNameTagPet::OnAlret);
    EventHub::OnPetTag.Add(this, &CharNameTagPet::OnPetTag);
}

void CharNameTagPet::OnDestroy() {
    // Flash takes its copies out of the tag's hierarchy, so they don't go with the tag and are
    // destroyed here.
    for (Ref<SceneObject> flash : m_flashes) Scene::Destroy(flash);
}

void CharNameTagPet::Init(Ref<PetAnimationController> pet, Ref<SceneObject> head) {
    m_Controll = pet;
    m_objhead = head;
}

void CharNameTagPet::OnStart() {
    m_CamTR = Scene::FindTagged("MainCamera");
    if (m_Controll->IsInRoom()) Object().Parent()->Add<CharNameTag_Depth>();
    Refresh();
}

void CharNameTagPet::OnLateFrame() {
    constexpr glm::vec3 OVER_HEAD{0, 0.4f, 0};
    if (m_isHideNametag) return;
    FloatOverHead(Object(), m_nameTagIsFixed ? nullptr : m_objhead, OVER_HEAD, m_CamTR);
}

void CharNameTagPet::SetFixedNameTag(uint32_t uid, glm::vec3 pos, glm::quat rot) {
    if (!m_Controll || uid != m_Controll->User_UID()) return;
    m_nameTagIsFixed = true;
    Object().SetLocalPosition(pos);
    Object().SetLocalRotation(rot);
    Ref<SpeechBalloonPet> balloon = Object().Parent()->GetInChildren<SpeechBalloonPet>(true);
    balloon->SetFixedNameTag(pos);
    balloon->Object().SetLocalRotation(rot);
}

void CharNameTagPet::Hide(bool isHide) {
    m_isHiddenByGame = isHide;
    // There are two reasons to hide, the game's and the lack of a known owner, and either is
    // enough. Only the alpha changes, so a hidden tag stays active and still takes needs and
    // shows.
    m_Widget->SetAlpha(isHide || m_isHideNametag ? 0 : 1);
}

void CharNameTagPet::Refresh() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    std::shared_ptr<UserInfo> owner =
        room && m_Controll && m_Controll->IsInRoom() ? room->GetUserInfo(m_Controll->User_UID()) : nullptr;
    m_isHideNametag = !owner;
    Hide(m_isHiddenByGame);
    if (!owner) return;
    bool hasName = !owner->m_petName.empty();
    NameLabel->Object().SetActive(hasName);
    NameLabel->SetText(hasName ? fmt::format("Lv.{} {}", owner->m_petLevel, owner->m_petName) : "");
    bool isOwn = m_Controll->IsOwn() && hasName;
    m_ExpPrograss->Object().Parent()->SetActive(isOwn);
    if (!isOwn) return;
    std::shared_ptr<PetData> pet = m_Controll->Record();
    m_ExpPrograss->SetSpriteName(owner->m_petLevel >= GROWN ? "Pet_exp_gauge2" : "Pet_exp_gauge3");
    m_ExpPrograss->SetFillAmount(pet ? PetRules::NextLevelPrograss(*pet) : 0);
}

int CharNameTagPet::Level() const {
    // The pet's own record comes first, then what the room knows of its owner. With neither, the
    // level is 0, which counts as not yet grown.
    if (std::shared_ptr<PetData> pet = m_Controll->Record()) return pet->Level;
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    std::shared_ptr<UserInfo> owner = room ? room->GetUserInfo(m_Controll->User_UID()) : nullptr;
    return owner ? owner->m_petLevel : 0;
}

// ---- What it needs

void CharNameTagPet::SetNeed(const std::string& sprite) {
    m_EventPrograss->SetSpriteName("");
    m_EventPopup->SetSpriteName(sprite);
    // Touch checks whether this is active, so hiding the sign also turns its touches off.
    m_EventPopup->Object().SetActive(!sprite.empty());
}

void CharNameTagPet::OnAlret(int type, uint32_t sendUID, uint64_t data, uint64_t data2, const std::string& param) {
    bool isMeant = type == int(ePet_ALRAM_PLUG::RECV_EVENT_STATE) && m_Controll && m_Controll->IsInRoom() &&
                   sendUID == m_Controll->User_UID();
    if (!isMeant || !Object().IsActive()) return;
    // The alert carries two states: the first is for the pet's owner, the second for everyone
    // else. It is stored at once, while the sign changes only when OnFrame gets to it.
    Need before = std::exchange(m_state, Need(m_Controll->IsOwn() ? data : data2));
    bool isCounting = SignOf(before).wish != 0 && m_corotineAction.IsRunning();
    // The same wish told again lets the countdown go on; a restart would fill the gauge again.
    if (isCounting && m_state == before) return;
    // Another need ends the countdown early, or OnFrame would hold it back until the time ran out.
    if (isCounting) m_corotineAction.Stop();
    m_newNeed = param;
}

void CharNameTagPet::Touch(uint32_t uid) {
    if (!m_Controll || !m_EventPopup->Object().IsActive()) return;
    const NeedSign& sign = SignOf(m_state);
    if (sign.state == Need::NONE) return;
    if (sign.wish == 0) return m_Controll->TouchNameTag(uid, sign.state);
    Ref<NetComponent_Pet> net = NetComponent_Pet::OfPlayer();
    if (!net->Send()) net->ReqPetster(m_Controll->Pet_UID(), sign.wish);
}

// When time runs out, the pet has been let down. It doesn't wait while the device sleeps.
Routine CharNameTagPet::CountDown(std::string end) {
    auto secondsLeft = [until = CustomFunction::ConvertServerTimeToDateTime(end)] {
        return TimeManager::LeftTime(until).TotalSeconds();
    };
    // The gauge measures against what is left at the start, so it begins full. Begun with 40
    // seconds left, it stands at 0.75 ten seconds later. An end already past skips the loop, and
    // with it the division by total.
    double total = secondsLeft();
    m_EventPrograss->SetSpriteName("Pet_need_gauge");
    for (double left = total; left > 0; left = secondsLeft()) {
        m_EventPrograss->SetFillAmount(float(left / total));
        co_await NextFrame();
    }
    m_EventPrograss->SetFillAmount(0);
    if (!m_Controll->IsOwn()) co_return;  // what is told of a stranger's pet lets nobody else's down
    // Told as a failed PETSTER result under the owner's uid. A countdown stopped by OnAlret or
    // OnPetTag doesn't get here.
    EventHub::PetResult(PetPacketType::PETSTER, false, std::to_string(m_Controll->User_UID()));
}

// ---- Shows, one after the other

void CharNameTagPet::OnPetTag(PetTag tag, const std::string& param1, const std::string& param2) {
    if (!Object().IsActive() || !m_Controll || !m_Controll->IsOwner(param1)) return;
    // Ends what runs now but leaves the queue, so OnFrame goes on with the next show.
    if (tag == PetTag::NONE) return m_corotineAction.Stop();
    m_shows.push_back({tag, param1, param2});
}

void CharNameTagPet::OnFrame() {
    // A wish's countdown holds m_corotineAction too, so queued shows wait until it runs out or is
    // stopped.
    if ((!m_newNeed && m_shows.empty()) || m_corotineAction.IsRunning() || PetRules::IsIngameResult()) return;
    if (m_newNeed) {
        m_corotineAction = ShowNeed(*std::exchange(m_newNeed, std::nullopt));
        return;
    }
    // Taken off the queue before it runs, since a level-up adds new shows to the same queue.
    PetTagData show = std::move(m_shows.front());
    m_shows.pop_front();
    m_corotineAction = Run(std::move(show));
}

Routine CharNameTagPet::ShowNeed(std::string end) {
    const NeedSign& sign = SignOf(m_state);
    SetNeed(sign.sprite);
    if (sign.clip != PetAnimation::NONE) m_Controll->PetPlay(sign.clip);
    if (sign.wish != 0) co_await CountDown(end);
}

Routine CharNameTagPet::Run(PetTagData show) {
    using enum PetTag;
    switch (show.type) {
        case DO_LEVELUP:
            // Awaited, so no other show starts in the meantime. ShowGain and ShowCare only set off
            // delayed texts and return, which lets the next show begin on a later frame while
            // those texts still rise.
            co_return co_await ShowLevelUp(show.param2);
        case DO_EVOLUTION:
            co_return ShowEvolution();
        default:
            break;
    }
    // The two flashes come before this check so that they also appear outside a room; the texts
    // don't.
    if (!m_Controll->IsInRoom()) co_return;
    if (show.type == DO_FEED || show.type == DO_BATHE)
        ShowCare(show.type == DO_FEED ? PetPacketType::FEED : PetPacketType::BATHE, show.param2);
    else
        ShowGain(show.type, show.param2);
}

// A granted wish brings its points to the couple.
bool CharNameTagPet::IsLostOnSingle(PetTag tag) const {
    using enum PetTag;
    bool isWish =
        tag == DO_PETSTER_PRAISE || tag == DO_PETSTER_PLAY || tag == DO_PETSTER_FEED || tag == DO_PETSTER_BATHE;
    Ref<CoupleManager> couples = CoupleManager::Inst();
    // Only the player's own pet is held back, and only when the couple manager is there and gives
    // 0. A stranger's pet shows the points regardless.
    return isWish && m_Controll->IsOwn() && couples && couples->GetOwnCoupleUID() == 0;
}

void CharNameTagPet::ShowGain(PetTag tag, const std::string& clip) {
    struct Gain {
        PetTag tag;
        const char *sprite, *text;
        int pauses = 0;  // after the clip
    };
    // The gains of one level-up share a clip and come almost together, so the pauses spread them:
    // counted in Popup_StateTime, UP_BEAT starts at 0, UP_EXP at 2, UP_FAM at 3 and UP_LOVE at 4.
    static constexpr Gain GAINS[] = {
        {PetTag::UP_BEAT, "Beat_icon", "+2%", 0},
        {PetTag::UP_EXP, "Exp_icon", "+2%", 2},
        {PetTag::UP_FAM, "Fam_icon", "+1P", 3},
        {PetTag::UP_LOVE, "Couple_icon", "+1P", 4},
        {PetTag::DO_PETSTER_PRAISE, "Couple_icon", "+50P", 4},
        {PetTag::DO_PETSTER_PLAY, "Couple_icon", "+30P", 4},
        {PetTag::DO_PETSTER_FEED, "Couple_icon", "+30P", 4},
        {PetTag::DO_PETSTER_BATHE, "Couple_icon", "+30P", 4},
    };
    const char* ofLevel = Level() >= GROWN ? PINK : BLUE;
    if (tag == PetTag::UP_EXP_10) return OnTweenAction("", fmt::format("+{}", Pet_INI::INGAME_EXP), ofLevel, 0);
    if (tag == PetTag::DO_PLAY)
        return OnTweenAction("", fmt::format("+{}", Pet_INI::PLAY_EXP), ofLevel,
                             m_Controll->GetAnimationPlayTime("Play"));
    float delay = clip.empty() ? 0 : m_Controll->GetAnimationPlayTime(clip) + Pet_INI::BalloonPlayTime;
    for (const Gain& gain : GAINS)
        if (gain.tag == tag && !IsLostOnSingle(tag))
            OnTweenAction(gain.sprite, gain.text, YELLOW, delay + float(gain.pauses) * Pet_INI::Popup_StateTime);
}

void CharNameTagPet::ShowCare(PetPacketType kind, const std::string& item) {
    // Text that is no number is looked up as item 0. An item of the other kind shows nothing, so a
    // bath item can't appear for a feed.
    const PetCareItem* care = Pet_INI::CareItem(Culture::ParseInt(item).value_or(0));
    if (!care || care->kind != kind) return;
    bool isFood = kind == PetPacketType::FEED;
    float delay = m_Controll->GetAnimationPlayTime(isFood ? "Feed" : "Bathe");
    OnTweenAction(isFood ? "Pet_alarm_snack_icon" : "Pet_alarm_bath_icon", fmt::format("+{}", care->value), YELLOW,
                  delay);
    if (care->exp != 0)
        OnTweenAction("", fmt::format("+{}", care->exp), Level() >= GROWN ? PINK : BLUE,
                      delay + Pet_INI::Popup_StateTime);
}

Routine CharNameTagPet::ShowLevelUp(std::string clip) {
    std::shared_ptr<PetInfo> row = m_Controll->GetInfoTable();
    if (!row) co_return;
    float delay = clip.empty() ? 0 : m_Controll->GetAnimationPlayTime(clip) + Pet_INI::BalloonPlayTime;
    Flash(true, row->effect_levelup_timescale, delay);
    co_await Seconds(Pet_INI::Effect_PlayTime * row->effect_levelup_timescale);
    std::string owner = std::to_string(m_Controll->User_UID());
    int level = Level();
    // Raised as events, these come back through OnPetTag and queue up behind this routine. Level
    // 20 brings all four, level 15 leaves out UP_FAM, and level 13 brings only the first two.
    EventHub::PetTag(PetTag::UP_BEAT, owner, clip);
    EventHub::PetTag(PetTag::UP_EXP, owner, clip);
    if (level % 10 == 0) EventHub::PetTag(PetTag::UP_FAM, owner, clip);
    if (level % 5 == 0) EventHub::PetTag(PetTag::UP_LOVE, owner, clip);
    Refresh();
}

void CharNameTagPet::ShowEvolution() {
    std::shared_ptr<PetInfo> row = m_Controll->GetInfoTable();
    if (!row) return;
    // Puts the middle of the flash at the end of the clip: a clip of 3 seconds and a forward time
    // of 1 give a delay of 2.5.
    float delay = m_Controll->GetAnimationPlayTime("Evolution") - 0.5f * PetEffect::m_forwardTime;
    Flash(false, Pet_INI::Effect_PlayTime * row->effect_levelup_timescale, std::max(0.f, delay));
    Refresh();
}

// In the world, where it outlasts the shows, but not the pet.
void CharNameTagPet::Flash(bool isLevel, float playTimeScale, float delay) {
    constexpr float SIZE = 520;
    SceneObject& flash = Scene::Copy(m_petEffect->Object(), m_petEffect->Object().Parent());
    flash.SetParent(nullptr);
    flash.SetLayerDeep(m_Controll->Object().Layer());
    // Drops flashes that are already gone, so the list doesn't grow with each show.
    std::erase(m_flashes, nullptr);
    m_flashes.emplace_back(flash);
    // Both callers have made sure that GetInfoTable gives a row; a new caller must do so too.
    flash.Get<PetEffect>()->PlayForward_Warld(m_Controll->Object(), m_CamTR, m_Controll->GetInfoTable()->WarldPos_Fx(),
                                              SIZE, isLevel, playTimeScale, delay);
}

void CharNameTagPet::OnTweenAction(const std::string& sprite, const std::string& text, const char* color, float delay) {
    constexpr float RISE = 200, BESIDE_SPRITE = 60;
    SceneObject& copy = Scene::Copy(m_tweenSource->Object(), m_tweenSource->Object().Parent());
    copy.SetActive(true);
    // The copy goes when its tween ends, while the source stays for the next text.
    auto done = [](PetTween& tween) { Scene::Destroy(tween.Object()); };
    copy.Get<PetTween>()->Play(
        {sprite, text, color, Pet_INI::TAG_TWEEN_PLAYTIME, {sprite.empty() ? 0 : BESIDE_SPRITE, 0, 0}, RISE, delay},
        {this, done});
}
