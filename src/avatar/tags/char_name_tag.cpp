/*
 * Fills in the tag of an avatar, hangs it over the head and keeps it clear of other tags. Refresh
 * and the event handlers write the texts first and then the badge, title and plate, which are
 * placed by the measured size of the name. Once in a frame all active tags in the shared list
 * s_tags are arranged together: each goes to its head, tells what its camera sees of it, and
 * glides to the place that ArrangeNames finds. A tag that was fixed somewhere stays there, and the
 * others make room for it.
 */
#include "avatar/tags/char_name_tag.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/tags/names_keep_off.h"
#include "avatar/tags/speech_balloon.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/helper.h"
#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "modes/dj_types.h"
#include "platform/render/camera.h"
#include "platform/scene/numbers.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_row.h"
#include "room/users/custom_function_names.h"
#include "shop/shop_records.h"

REFLECT(CharNameTag, Component, FIELDS(NameLabel, TitleLabel, NameBG, TitleBG))
REFLECT(CharNameTag_Depth, Component)

namespace {

constexpr int BADGE_SIZE = 100, LARGE_BADGE_SIZE = 150;
// Rows of the brooch table that nobody can wear.
constexpr int BADGE_MAN = 9'000'013, BADGE_WOMAN = 9'000'014, BADGE_TEAM_A = 9'000'015, BADGE_OTHER_TEAM = 9'000'016;

constexpr Color NPC_NAME{1, 1, 0, 1};

// Plain pointers: OnCreate adds a tag and OnDestroy has to take it out, or ArrangeAll would use a
// dead one.
std::vector<CharNameTag*> s_tags;

}  // namespace

void CharNameTag::OnCreate() {
    s_tags.push_back(this);
    m_lines = NameLabel->Object().Parent();
    // The height at rest, read before anything moves the lines. GlideTo adds each way to it, so
    // the ways don't pile up.
    m_linesY = m_lines->LocalPosition().y;
    m_Widget = Object().Get<Widget>();
    m_ItsMe = Object().FindDeep("ItsMe");
    m_RankIcon = Object().FindDeep("RankIcon")->Get<TextureAsset>();
    m_luckyCoinSprite = Object().FindDeep("LuckyCoin")->Get<Sprite>();
    m_luckyCoinSprite->SetAlpha(0);
    m_Widget->SetAlpha(0);
    m_rankIconZeroY = m_RankIcon->Object().LocalPosition().y;
    // This relies on the order of the SCENE values: SERVER_SELECT and those before it get the
    // large badge.
    m_broochSize = SceneManager::NowScene() > SCENE::SERVER_SELECT ? BADGE_SIZE : LARGE_BADGE_SIZE;

    EventHub::OnChangeCamera.Add(this, &CharNameTag::ChangeCamera);
    EventHub::OnFeverTime.Add(this, &CharNameTag::Hide);
    EventHub::OnHideNameTag.Add(this, &CharNameTag::Hide);
    EventHub::OnChangePlayerInfo.Add(this, &CharNameTag::ChangePlayerInfo);
    EventHub::OnLevelUp.Add(this, &CharNameTag::OnLevelUp);
    EventHub::OnIQUp.Add(this, &CharNameTag::OnIQUp);
    EventHub::OnLuckyCoin.Add(this, &CharNameTag::OnLuckyCoin);
    EventHub::OnFixedNameTag.Add(this, &CharNameTag::SetFixedNameTag);
}

void CharNameTag::OnDestroy() {
    std::erase(s_tags, this);
}

void CharNameTag::OnStart() {
    m_CamTR = Scene::FindTagged("MainCamera");
    if (SceneManager::NowScene() == SCENE::WAITINGROOM) Object().Parent()->Add<CharNameTag_Depth>();
}

void CharNameTag::OnLateFrame() {
    static uint64_t s_frame = 0;
    // The static keeps the frame that was arranged last, so of all the tags called in one frame
    // only the first gets past this.
    if (std::exchange(s_frame, Time::FrameCount()) != Time::FrameCount()) ArrangeAll();
}

// All at once: one that looked for its place by itself would find some that have moved in this frame, and some that
// haven't.
void CharNameTag::ArrangeAll() {
    struct Picture {
        std::vector<CharNameTag*> tags;
        std::vector<NameSeen> names;
    };
    std::map<const SceneObject*, Picture> pictures;  // by their cameras
    for (CharNameTag* tag : s_tags) {
        if (!tag->IsActive()) continue;
        // Seen measures from the object's position and scale, so the tag has to be at its head
        // before.
        tag->StandAtHead();
        std::optional<NameSeen> name = tag->Seen();
        if (!name) continue;
        // Tags that are seen by different cameras don't get in each other's way. The key isn't
        // null, as Seen gives nothing for a tag without a camera.
        Picture& picture = pictures[tag->m_CamTR.Get()];
        picture.tags.push_back(tag);
        picture.names.push_back(*name);
    }
    for (const auto& [camera, picture] : pictures) {
        static const BoardsSeen NO_BOARDS;
        Ref<Camera> viewer = camera->Get<Camera>();
        // The ways come in the order of the names, which is also that of the tags.
        std::vector<glm::vec2> ways = ArrangeNames(picture.names, viewer ? NamesKeepOff::SeenBy(*viewer) : NO_BOARDS);
        for (size_t i = 0; i < ways.size(); ++i) picture.tags[i]->GlideTo(picture.names[i], ways[i]);
    }
}

void CharNameTag::StandAtHead() {
    FloatOverHead(Object(), m_nameTagIsFixed ? nullptr : m_Head, DiffVector, m_CamTR);
    if (Ref<Camera> viewer = m_CamTR && !m_nameTagIsFixed ? m_CamTR->Get<Camera>() : nullptr)
        m_size.Fit(Object(), *viewer);
}

// In the tag's own units. A title that stands at 60 with a plate 40 high makes 100; without a
// title the name's plate alone counts.
float CharNameTag::TopOfLines() const {
    if (TitleLabel->Text().empty()) return float(NameBG->Height());
    return TitleLabel->Object().LocalPosition().y + float(TitleBG->Height());
}

float CharNameTag::TopOverHead() const {
    if (m_Widget->Alpha() == 0 || NameLabel->Text().empty()) return 0;
    return DiffVector.y + (TopOfLines() + m_way.y) * Object().WorldScale().y;
}

std::optional<NameSeen> CharNameTag::Seen() const {
    constexpr float MARK = 90, NEAREST = 0.1f;
    if (!m_CamTR || m_Widget->Alpha() == 0 || NameLabel->Text().empty()) return std::nullopt;
    // The place as the camera sees it, with z as the depth. Dividing by the depth brings
    // everything to a distance of 1, where ArrangeNames compares it.
    glm::vec3 place = glm::conjugate(m_CamTR->Rotation()) * (Object().Position() - m_CamTR->Position());
    if (place.z < NEAREST) return std::nullopt;
    // One unit of the tag in the picture. At a scale of 0.005 and a depth of 5 it is 0.001, so a
    // plate 200 wide with a badge of 100 takes 0.3: 0.2 to the left of the middle and 0.1 to the
    // right.
    float unit = Object().WorldScale().x / place.z, half = float(NameBG->Width()) / 2;
    float left = half + float(m_iconWidth), top = TopOfLines();
    // A badge is higher than a single line beside it.
    if (m_iconWidth > 0)
        top = std::max(top, m_linesY + m_RankIcon->Object().LocalPosition().y + float(m_iconWidth) / 2);
    glm::vec2 home = glm::vec2(place) / place.z - glm::vec2(left * unit, 0);
    bool isPlayers = m_ItsMe->IsSelfActive();
    glm::vec2 mark(place.x / place.z - MARK / 2 * unit, home.y + top * unit);
    return NameSeen{.home = {home.x, home.y, (left + half) * unit, top * unit},
                    .mark = isPlayers ? Rect{mark.x, mark.y, MARK * unit, MARK * unit} : Rect(),
                    .isPlayers = isPlayers,
                    .isPinned = m_nameTagIsFixed,
                    .last = m_glide.Last(home, Time::Delta())};
}

void CharNameTag::GlideTo(const NameSeen& seen, glm::vec2 way) {
    // Seen made the width from the same plate and badge, so this gives its unit back: 0.3 / 300 =
    // 0.001, and a way of 0.02 moves the lines by 20. Neither size may change between the two
    // calls.
    float unit = seen.home.width / float(NameBG->Width() + m_iconWidth);
    m_way = m_glide.Step({seen.home.x, seen.home.y}, way, Time::Delta()) / unit;
    m_lines->SetLocalPosition({m_way.x, m_linesY + m_way.y, 0});
}

// Light names are read before any place.
void CharNameTag::FitPlate() {
    constexpr int MARGIN = 40, HEIGHT_MARGIN = 16;
    bool isShown = !NameLabel->Text().empty();
    NameBG->SetAlpha(isShown ? 1 : 0);
    if (isShown) NameBG->SetSize(NameLabel->Width() + MARGIN, NameLabel->Height() + HEIGHT_MARGIN);
    NameBG->Object().SetLocalPosition({0, float(NameLabel->Height()) / 2, 0});
}

void CharNameTag::SetPos(SceneObject& body, float diffHeight) {
    m_Head = HeadOf(body);
    DiffVector = {0, diffHeight, 0};
}

void CharNameTag::Refresh(CharInfo& info) {
    m_Info = info;
    // While the tag is hidden, its texts are still brought up to date; Hide(false) shows them.
    if (!m_isHideNametag) m_Widget->SetAlpha(1);
    // Only ShowUser sets a title, so the one from an earlier refresh has to go first.
    ShowTitle("");
    NameLabel->SetColor(PlayerInfo::Inst()->IsAnonymousMode() || info.m_Level != 0 ? Color() : NPC_NAME);
    // Anonymous mode is asked first, so it also covers those with level 0, who otherwise count as
    // NPCs.
    if (PlayerInfo::Inst()->IsAnonymousMode())
        ShowAnonymous(info);
    else if (info.m_Level != 0)
        ShowUser(info);
    else
        ShowNpc(info);
    // Only now does the label have its final text to measure.
    FitPlate();
    Player(info.m_Player);
}

void CharNameTag::ShowAnonymous(const CharInfo& info) {
    NameLabel->SetText(CustomFunction::GetAnonymousNickName(info.m_NickName));
    GENDER gender =
        PlayerInfo::Inst()->InMeetingRoom ? CustomFunction::GetMeetingGender(info.m_NickName) : GENDER::NONE;
    if (gender == GENDER::NONE) return HideIcon();
    ShowIcon(TableManager::GetBroochABInfo(gender == GENDER::MALE ? BADGE_MAN : BADGE_WOMAN), BADGE_SIZE);
}

static std::string WithGuild(const CharInfo& info) {
    // The guild makes a second line, for which ShowIcon lifts the badge.
    return info.FamName.empty() ? info.m_NickName : fmt::format("{}\n［{}］", info.m_NickName, info.FamName);
}

void CharNameTag::ShowUser(const CharInfo& info) {
    bool isQuizServer = Server::Inst() && Server::Inst()->currentServer() == ServerType::Quiz;
    NameLabel->SetText(isQuizServer ? fmt::format("IQ. {}  {}", info.m_IQ, WithGuild(info))
                                    : fmt::format("Lv. {}  {}", info.m_Level, WithGuild(info)));
    // A team badge goes before a brooch, and a brooch before the rank.
    if (ModeRow::PlayedIn(SceneManager::NowScene()).dancers.wearTeamBadges) {
        bool isTeamA = CustomFunction::GetTeamByNickName(info.m_NickName) == TEAM::TEAM_A;
        ShowIcon(TableManager::GetBroochABInfo(isTeamA ? BADGE_TEAM_A : BADGE_OTHER_TEAM), BADGE_SIZE);
    } else if (info.BroochID != 0) {
        ShowIcon(TableManager::GetBroochABInfo(info.BroochID), m_broochSize);
    } else {
        ShowIcon(Helper::GetRankIconString(info.LadderGrade), BADGE_SIZE);
    }
    constexpr int TITLE_GAP = 13;
    // Taken after SetText, as a second line raises the title: a label at 0 that is 48 high puts it
    // at 61.
    float nameTop = NameLabel->Object().LocalPosition().y + float(NameLabel->Height());
    TitleLabel->Object().SetLocalPosition({0, nameTop + TITLE_GAP, 0});
    ShowTitle(info.m_TitleString);
}

void CharNameTag::ShowNpc(const CharInfo& info) {
    NameLabel->SetText(WithGuild(info));
    HideIcon();
    if (ModeRow::PlayedIn(SceneManager::NowScene()).dancers.djs != ModeDancers::Djs::AsShow) return;
    constexpr int GRADE_PICTURES[] = {109, 105, 106, 107, 108};  // of the classes from S to D
    auto dj = TableManager::GetNpcDjTable(info.m_SlotNum - FIRST_DJ_SLOT);
    if (!dj) return DEBUG::Log(fmt::format("errorSlotNum:{}", info.m_SlotNum));
    // A rank outside the list leaves the tag without a badge, since HideIcon has already run.
    if (dj->rank >= 0 && dj->rank < int(std::size(GRADE_PICTURES)))
        ShowIcon(TableManager::m_TextureTable.get(GRADE_PICTURES[dj->rank]), BADGE_SIZE);
}

void CharNameTag::ShowTitle(const std::string& title) {
    constexpr int TITLE_MARGINS = 40;
    TitleLabel->SetText(title);
    TitleBG->SetAlpha(title.empty() ? 0 : 1);
    if (!title.empty()) TitleBG->SetWidth(TitleLabel->Width() + TITLE_MARGINS);
}

// Left of the name, and half a line higher beside two.
void CharNameTag::ShowIcon(std::shared_ptr<ABInfo> icon, int size) {
    // The same picture isn't set again. HideIcon clears m_icon, so that after it even the same one
    // is.
    if (icon != m_icon) m_RankIcon->SetTexture_Icon(m_icon = std::move(icon));
    // Without a picture Seen reserves no room beside the name.
    m_iconWidth = m_icon ? size : 0;
    m_RankIcon->SetAlpha(1);
    m_RankIcon->SetWidth(size);
    m_RankIcon->SetHeight(size);
    int lines = std::max(NameLabel->LineCount(), 1);
    // Two lines with a height of 48 add 24 here, of which the halving below leaves 12. A badge of
    // 100 beside a name 200 wide gets an x of -20 - (50 + 100) = -170.
    float y = m_rankIconZeroY + float(NameLabel->Height() / lines * (lines - 1));
    m_RankIcon->Object().SetLocalPosition({float(-20 - (size / 2 + NameLabel->Width() / 2)), y / 2 + 10, 0});
}

void CharNameTag::HideIcon() {
    m_icon = nullptr;
    m_iconWidth = 0;
    m_RankIcon->Remove();
    m_RankIcon->SetAlpha(0);
}

void CharNameTag::RefreshMonster(SceneObject& body) {
    Ref<SceneObject> head = HeadOf(body);
    m_Head = head ? Ref<SceneObject>(head->FindChild("Bip01 HeadNub")) : nullptr;
    m_Widget->SetAlpha(1);
    HideIcon();
    ShowTitle("");
    NameLabel->SetText("");
    FitPlate();
    Player(false);
    if (!m_Head) return;
    // Added to the head's position this gives a z of 1 whatever the head's own is: a head at 0.3
    // gets 0.7. Its x and y stay.
    DiffVector = {0, 0, 1 - m_Head->Position().z};
    SetFixedMonsterNameTag(m_Head->Position() + DiffVector, FromEuler({0, 0, 0}));
}

void CharNameTag::SetFixedNameTag(uint32_t uid, glm::vec3 pos, glm::quat rot) {
    if (IsOf(uid)) SetFixedMonsterNameTag(pos, rot);
}

void CharNameTag::SetFixedMonsterNameTag(glm::vec3 pos, glm::quat rot) {
    // Nothing sets this back. From now on the tag keeps its size, and ArrangeNames treats it as
    // pinned.
    m_nameTagIsFixed = true;
    Object().SetLocalPosition(pos);
    Object().SetLocalRotation(rot);
    if (auto balloon = Object().Parent()->GetInChildren<SpeechBalloon>()) {
        balloon->SetFixedNameTag(pos);
        balloon->Object().SetLocalRotation(rot);
    }
}

void CharNameTag::Hide(bool isHidden) {
    m_isHideNametag = isHidden;
    m_Widget->SetAlpha(isHidden || NameLabel->Text().empty() ? 0 : 1);
}

void CharNameTag::Player(bool isPlayer) {
    m_ItsMe->SetActive(isPlayer);
}

// A tag without info belongs to nobody, so handlers may use m_Info once this has said yes.
bool CharNameTag::IsOf(uint32_t uid) const {
    return m_Info && m_Info->m_UID() == uid;
}

void CharNameTag::ChangePlayerInfo() {
    if (!m_Info) return DEBUG::Log("m_Info가 없음 CharNameTag");
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!IsOf(player.m_UID)) return;
    // This writes to the CharInfo itself, from which Refresh then reads. Without a guild the name
    // is emptied, and so the second line goes.
    m_Info->m_NickName = player.m_Nickname;
    m_Info->FamUID = player.m_IsFam ? player.m_FamUID : 0;
    m_Info->FamName = player.m_IsFam ? player.m_FamName : "";
    m_Info->LadderGrade = player.m_LadderGrade;
    Refresh(*m_Info);
}

void CharNameTag::OnLevelUp(uint32_t uid, const std::string& nickname, int level) {
    if (!IsOf(uid)) return;
    m_Info->m_Level = level;
    Refresh(*m_Info);
}

void CharNameTag::OnIQUp(uint32_t uid, int iq) {
    if (!IsOf(uid)) return;
    m_Info->m_IQ = iq;
    Refresh(*m_Info);
}

void CharNameTag::OnLuckyCoin(uint32_t uid) {
    if (!IsOf(uid) || !Object().IsActive()) return;
    // There is one sprite: a run that is still going would move it along with the new one.
    m_lucyCoinCoroutine.Stop();
    m_lucyCoinCoroutine = Co_LuckyCoin();
}

// Up and down again, spinning like a flipped coin.
Routine CharNameTag::Co_LuckyCoin() {
    constexpr int STEPS = 20;
    constexpr float START = 140, RISE = 8, SPIN = 0.3f;
    float height = START, width = 1, spin = -SPIN;
    m_luckyCoinSprite->SetAlpha(1);
    for (int step = 0; step < STEPS; ++step) {
        // The first step doesn't wait, so the coin is in its place before a frame passes.
        if (step > 0) co_await NextFrame();
        // Ten steps up from 140 to 220, and ten down again.
        height += step < STEPS / 2 ? RISE : -RISE;
        // The width turns back at either end: from 1 it falls by 0.3 a step to -1.1, and then
        // grows. Below 0 the coin is mirrored, as if seen from behind.
        if (std::abs(width) >= 1) spin = width > 0 ? -SPIN : SPIN;
        width += spin;
        m_luckyCoinSprite->Object().SetLocalPosition({0, height, 0});
        m_luckyCoinSprite->Object().SetLocalScale({width, 1, 1});
    }
    m_luckyCoinSprite->SetAlpha(0);
}

void CharNameTag_Depth::OnCreate() {
    m_Panel = Object().Get<Panel>();
}

void CharNameTag_Depth::OnFrame() {
    constexpr float FARTHEST = 10'000;  // others' clients may say that they stand anywhere
    // A smaller z gives a higher depth: -3.5 becomes 350, and 2 becomes -200. The limits keep the
    // product within a million either way, which fits an int.
    m_Panel->SetDepth(ToInt(std::clamp(-Object().Parent()->Position().z, -FARTHEST, FARTHEST) * 100));
}
