/*
 * Draws up to four keys or one space in a place of the bar and moves a frame to the key to press
 * next. SetBeat fills the place, StartSlot puts the frame on the first key not yet hit, the
 * success and failure calls repaint keys, and EndSlot takes the frame away. Each key remembers its
 * shape and state, so a change of fever can repaint the waiting ones from the other half of the
 * sprite table.
 */
#include "play/classic/bar/beat_rnd_classic.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_stage.h"
#include "events/event_hub.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/sprite.h"
#include "play/classic/classic_scoring.h"

REFLECT(BeatRnd_Classic, Component)

namespace {

using KeyNames = ResourcesFileDefine::InGame_Classic;

// By fever, shape and state.
constexpr const char* KEY_SPRITES[2][3][3] = {
    {{KeyNames::Left_On, KeyNames::Left_Press, KeyNames::Left_Miss},
     {KeyNames::Right_On, KeyNames::Right_Press, KeyNames::Right_Miss},
     {KeyNames::Space_On, KeyNames::Space_Press, KeyNames::Space_Miss}},
    {{KeyNames::Fever_Left_On, KeyNames::Fever_Left_Press, KeyNames::Fever_Left_Miss},
     {KeyNames::Fever_Right_On, KeyNames::Fever_Right_Press, KeyNames::Fever_Right_Miss},
     {KeyNames::Fever_Space_On, KeyNames::Fever_Space_Press, KeyNames::Fever_Space_Miss}},
};

// A place has room for three keys; four are smaller.
constexpr float KEY_SPACING = 80, KEYS_THAT_FIT = 3;

}  // namespace

void BeatRnd_Classic::OnCreate() {
    m_keys = {FindKey("First"), FindKey("Second"), FindKey("Third"), FindKey("Fourth")};
    m_space = FindKey("Space");
    m_space.shape = Shape::Space;
    m_KeyFocus = Object().FindChild("KeyFocus");
    Focus(nullptr);
    EventHub::OnFeverTime.Add(this, &BeatRnd_Classic::FeverTime);
}

BeatRnd_Classic::KeyView BeatRnd_Classic::FindKey(std::string_view name) const {
    Ref<SceneObject> object = Object().FindChild(name);
    KeyView key{object->Get<Sprite>(), object->FindChild("Effect")->Get<Sprite>(),
                object->GetInChildren<ParticleSystem>(true)};
    key.flash->SetAlpha(0);
    CustomFunction::RefreshShader(key.particles->Object());
    return key;
}

// ---- What there is to press

void BeatRnd_Classic::SetBeat(int _count, std::span<const KEYNOTETYPE_CLASSIC> _beat) {
    m_isActive = true;
    m_isSpace = false;
    m_space.sprite->Object().SetActive(false);
    // Up to three keys keep their full size. Four give 3 / 4 = 0.75, so the spacing shrinks from
    // 80 to 60 and they stand at -90, -30, 30 and 90.
    float scale = KEYS_THAT_FIT / std::max(float(_count), KEYS_THAT_FIT);
    for (size_t i = 0; i < MOST_KEYS; ++i) {
        // A pattern's key list starts out with three entries, so the fourth view may lie past its
        // end and then gets NONE.
        RND(m_keys[i], i < _beat.size() ? _beat[i] : KEYNOTETYPE_CLASSIC::NONE);
        SceneObject& object = m_keys[i].sprite->Object();
        object.SetLocalPosition({(float(i) - float(_count - 1) / 2) * KEY_SPACING * scale, 0, 0});
        object.SetLocalScale(glm::vec3(scale));
    }
}

void BeatRnd_Classic::SetBeat() {
    // Clears the keys first, and has to come before the flag is set, because it resets m_isSpace.
    // A count of 0 still gives a scale of 1, as the divisor is at least 3.
    SetBeat(0, {});
    m_isSpace = true;
    m_space.sprite->Object().SetActive(true);
    Paint(m_space, State::Waiting);
}

void BeatRnd_Classic::RND(KeyView& key, KEYNOTETYPE_CLASSIC _type) {
    std::optional<INGAMECTRL_CLASSIC> button = ClassicScoring::ButtonFor(_type);
    key.sprite->Object().SetActive(button.has_value());
    // A type without a button leaves the key switched off, with its old shape and state.
    if (!button) return;
    bool isLeft = button == INGAMECTRL_CLASSIC::LEFT;
    key.shape = isLeft ? Shape::Left : Shape::Right;
    key.flash->SetSpriteName(isLeft ? KeyNames::Left_Effect : KeyNames::Right_Effect);
    Paint(key, State::Waiting);
}

void BeatRnd_Classic::Paint(KeyView& key, State state) {
    key.state = state;
    // Hidden has no column in the table, so it must be caught before the index is used.
    key.sprite->SetSpriteName(state == State::Hidden ? "none" : KEY_SPRITES[m_isFever][int(key.shape)][int(state)]);
}

void BeatRnd_Classic::HideBeat() {
    for (KeyView& key : m_keys) Paint(key, State::Hidden);
    Paint(m_space, State::Hidden);
}

void BeatRnd_Classic::FeverTime(bool _isFever) {
    // Kept even while the place is inactive, so that the next SetBeat paints from the right set.
    m_isFever = _isFever;
    if (!m_isActive) return;
    // Keys that are hit, missed or hidden keep their look; repainting them as waiting would bring
    // them back.
    for (KeyView& key : m_keys)
        if (key.state == State::Waiting) Paint(key, State::Waiting);
    if (m_space.state == State::Waiting) Paint(m_space, State::Waiting);
}

// ---- The slot's turn

void BeatRnd_Classic::StartSlot() {
    // A slot opens before its beat, so its first keys may be done already.
    std::span<const KeyView> keys = m_isSpace ? std::span(&m_space, 1) : std::span<KeyView>(m_keys);
    auto next = std::ranges::find_if(keys, [](const KeyView& key) { return key.state != State::Hit; });
    Focus(next == keys.end() ? nullptr : &*next);
}

void BeatRnd_Classic::EndSlot() {
    m_isActive = false;
    Focus(nullptr);
}

void BeatRnd_Classic::Focus(const KeyView* key) {
    // The key passed in may be switched off, such as the one after the last key of a short
    // pattern; the frame is then hidden.
    bool isShown = key && key->sprite->Object().IsSelfActive();
    m_KeyFocus->SetActive(isShown);
    if (!isShown) return;
    const SceneObject& object = key->sprite->Object();
    m_KeyFocus->SetLocalPosition(object.LocalPosition());
    m_KeyFocus->SetLocalScale(object.LocalScale());
    if (auto frame = m_KeyFocus->Get<Widget>()) {
        // The border is measured on the heights and added to the width, so a wide space gets the
        // same margin as a narrow key: a frame 10 higher than its key also becomes 10 wider.
        int margin = frame->Height() - key->sprite->Height();
        frame->SetWidth(key->sprite->Width() + margin);
    }
}

void BeatRnd_Classic::SuccessBeat(uint32_t _beatCount) {
    Hit(m_keys.at(_beatCount));
    Focus(_beatCount + 1 < MOST_KEYS ? &m_keys[_beatCount + 1] : nullptr);
}

void BeatRnd_Classic::FailureBeat(uint32_t _beatCount) {
    Paint(m_keys.at(_beatCount), State::Missed);
}

void BeatRnd_Classic::SuccessSpace() {
    Hit(m_space);
    Focus(nullptr);
}

void BeatRnd_Classic::FailureSpace() {
    Paint(m_space, State::Missed);
}

void BeatRnd_Classic::Hit(KeyView& key) {
    Paint(key, State::Hit);
    // The setting holds back only the particles; the flash below runs either way.
    if (PlayerInfo::Inst()->m_OnEffect) key.particles->Play();
    KeyPressEffect(key.flash);
}

// In 12 steps of 0.02 s the flash grows from 1 to 2.2 times its size and fades from 1 to 0.16. The
// second loop then takes it through about 0.06 to 0, where the max stops it from going negative.
Routine BeatRnd_Classic::KeyPressEffect(Ref<Sprite> _keyeffect) {
    constexpr int GROWING_STEPS = 12;
    for (int step = 0; step <= GROWING_STEPS; ++step) {
        if (step > 0) co_await Seconds(0.02f);
        float scale = 1 + 0.1f * float(step);
        _keyeffect->Object().SetLocalScale({scale, scale, 1});
        _keyeffect->SetAlpha(1 - 0.07f * float(step));
    }
    while (_keyeffect->Alpha() > 0) {
        co_await Seconds(0.01f);
        _keyeffect->SetAlpha(std::max(_keyeffect->Alpha() - 0.1f, 0.f));
    }
}
