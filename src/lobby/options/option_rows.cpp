/*
 * Describes each two-way option as a row of plain data: an object name, the moment it takes
 * effect, a getter, a setter and a help entry. The options window walks the table, shows what the
 * getters return and calls the setters at the row's moment. Most rows are a bool field of
 * PlayerInfo made by Flag; the others have their own functions because they need a side effect or
 * keep their value elsewhere.
 */
#include "lobby/options/option_rows.h"

#include "app/game_define.h"
#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "lobby/options/option_manager.h"
#include "platform/audio/audio.h"
#include "platform/device/settings.h"

namespace OptionTable {

using Choice = std::optional<bool>;
using Player = PlayerInfo;
using enum OptionRow::Moment;

constexpr int LARGE_BUFFER = 1024, SMALL_BUFFER = 256;
constexpr bool CAUTION = true;

template <bool Player::*field>
static Choice Get() {
    return *Player::Inst().*field;
}

// The field is a template argument, so the setter's lambda captures nothing and converts to the
// plain function pointer that OptionRow holds.
template <bool Player::*field>
static constexpr OptionRow Flag(const char* name, OptionRow::Moment moment, OptionRow::Help help = {}) {
    return {name, moment, Get<field>, [](bool isOn) { *Player::Inst().*field = isOn; }, help};
}

static Choice IsSingle() {
    return OptionManager::Inst()->IsSingleMode();
}

static void SetSingle(bool isOn) {
    OptionManager::Inst()->SetIsSingleMode(isOn);
}

static Choice IsRankingBubble() {
    GAMEMODE mode = Player::GetGameMode();
    // In any other mode neither button is right, so the row gets no value and its check mark is
    // not placed.
    if (mode != GAMEMODE::RANK_BUBBLE && mode != GAMEMODE::RANK_CLASSIC) return std::nullopt;
    return mode == GAMEMODE::RANK_BUBBLE;
}

static void SetRankingBubble(bool isOn) {
    Player::Inst()->SelectGameMode(isOn ? GAMEMODE::RANK_BUBBLE : GAMEMODE::RANK_CLASSIC);
}

static Choice HasLargeBuffer() {
    // Any stored size other than 1024 reads as the small buffer.
    return Settings::GetInt(GameDefine::DSPBufferSize) == LARGE_BUFFER;
}

static void SetLargeBuffer(bool isOn) {
    // Starting from the present configuration keeps its other settings through the reset.
    Audio::Configuration configuration = Audio::GetConfiguration();
    configuration.bufferSize = isOn ? LARGE_BUFFER : SMALL_BUFFER;
    Audio::Reset(configuration);
    Settings::SetInt(GameDefine::DSPBufferSize, configuration.bufferSize);
    SoundManager::Inst()->PlayBGM();  // the reset has stopped it
}

static Choice SkipsCollection() {
    return PlayerPrefsManager::GetBoolean(GameDefine::GCOptimize);
}

static void SetSkipsCollection(bool isOn) {
    // The getter reads the stored value, while PlayerInfo holds a copy for the running game; both
    // have to change together.
    PlayerPrefsManager::SetBoolean(GameDefine::GCOptimize, isOn);
    Player::Inst()->GCOptimize = isOn;
}

// A name must match its object in the layout, or the window skips the row. To add an option that
// is a plain PlayerInfo bool, a Flag line here and an object in the layout are enough.
static constexpr OptionRow ROWS[] = {
    {"GameMode", OnClose, IsSingle, SetSingle, {5}},
    {"RankingMode", AtOnce, IsRankingBubble, SetRankingBubble, {7}},
    {"Shout", AtOnce, Get<&Player::m_isOnShout>, [](bool isOn) { Player::Inst()->SetOnShout(isOn); }, {10}},
    {"DSPBuffer", AtOnce, HasLargeBuffer, SetLargeBuffer, {12}},
    {"GCOptimize", AtOnce, SkipsCollection, SetSkipsCollection, {13}},
    {"AudioPlay",
     OnApply,
     Get<&Player::m_OnNativeAudio>,
     [](bool isOn) { Player::Inst()->SetOnAudiaPlay(isOn); },
     {14}},
    Flag<&Player::m_OnMail>("Message", OnApply, {6}),
    Flag<&Player::m_OnInvite>("Invite", OnApply, {11}),

    Flag<&Player::m_OnBackground>("Background", OnApply, {1, CAUTION}),
    Flag<&Player::m_OnEffect>("Effect", OnApply, {2, CAUTION}),
    Flag<&Player::m_OnCamera>("Camera", OnApply, {3, CAUTION}),
    Flag<&Player::m_OnShader>("Shader", OnApply, {4, CAUTION}),
    Flag<&Player::m_OnCharacterOnOff>("Character", OnApply, {8, CAUTION}),
    Flag<&Player::m_OnCharacterWaitingOnOff>("WaitingroomCharacter", OnApply, {9, CAUTION}),
    Flag<&Player::m_OnRarePlay>("RarePlay", OnApply, {15}),

    Flag<&Player::m_CreateView>("CreateView", OnApply),
    Flag<&Player::m_OnExp>("Exp", OnServer),
    Flag<&Player::m_OnAri_Exp>("Ari_Exp", OnServer),
    Flag<&Player::m_OnBeat>("beat", OnServer),
    Flag<&Player::m_OnFampoint>("fampoint", OnServer),
    Flag<&Player::m_OnMagicmatrial>("magicmatrial", OnServer),
    Flag<&Player::m_OnExp_smallstar>("exp_smallstar", OnServer),
    Flag<&Player::m_OnBeat_smallstar>("beat_smallstar", OnServer),
    Flag<&Player::m_OnFriendship_smallstar>("friendship_smallstar", OnServer),
    Flag<&Player::m_OnLove_smallstar>("love_smallstar", OnServer),
    Flag<&Player::m_OnExp_star>("exp_star", OnServer),
    Flag<&Player::m_OnBeat_star>("beat_star", OnServer),
    Flag<&Player::m_OnFriendship_star>("friendship_star", OnServer),
    Flag<&Player::m_OnLove_star>("love_star", OnServer),
};

}  // namespace OptionTable

std::span<const OptionRow> OptionRows() {
    // The rows have static storage, so the window may keep pointers and references to them for as
    // long as it lives.
    return OptionTable::ROWS;
}
