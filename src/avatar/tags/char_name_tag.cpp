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
#include "platform/ui/ui_tools.h"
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

std::vector<CharNameTag*> s_tags;

}  // namespace

void CharNameTag::OnCreate() {
    s_tags.push_back(this);
    m_lines = NameLabel->Object().Parent();
    m_linesY = m_lines->LocalPosition().y;
    m_Widget = Object().Get<Widget>();
    m_ItsMe = Object().FindDeep("ItsMe");
    m_RankIcon = Object().FindDeep("RankIcon")->Get<TextureAsset>();
    m_luckyCoinSprite = Object().FindDeep("LuckyCoin")->Get<Sprite>();
    m_luckyCoinSprite->SetAlpha(0);
    m_Widget->SetAlpha(0);
    m_rankIconZeroY = m_RankIcon->Object().LocalPosition().y;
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
    EventHub::OnChangeCamera.Remove(this, &CharNameTag::ChangeCamera);
    EventHub::OnFeverTime.Remove(this, &CharNameTag::Hide);
    EventHub::OnHideNameTag.Remove(this, &CharNameTag::Hide);
    EventHub::OnChangePlayerInfo.Remove(this, &CharNameTag::ChangePlayerInfo);
    EventHub::OnLevelUp.Remove(this, &CharNameTag::OnLevelUp);
    EventHub::OnIQUp.Remove(this, &CharNameTag::OnIQUp);
    EventHub::OnLuckyCoin.Remove(this, &CharNameTag::OnLuckyCoin);
    EventHub::OnFixedNameTag.Remove(this, &CharNameTag::SetFixedNameTag);
}

void CharNameTag::OnStart() {
    m_CamTR = Scene::FindTagged("MainCamera");
    if (SceneManager::NowScene() == SCENE::WAITINGROOM) Object().Parent()->Add<CharNameTag_Depth>();
}

void CharNameTag::OnLateFrame() {
    FloatOverHead(Object(), m_nameTagIsFixed ? nullptr : m_Head, DiffVector, m_CamTR);
    if (Ref<Camera> viewer = m_CamTR && !m_nameTagIsFixed ? m_CamTR->Get<Camera>() : nullptr)
        m_size.Fit(Object(), *viewer);
    KeepApart();
}

glm::vec2 WayAside::Take(glm::vec2 place, glm::vec2 way) {
    constexpr float STRENGTH = 8, SUDDEN = 1;  // the latter a second
    float time = Time::Delta();
    glm::vec2 change = way - m_way;
    m_age += time;
    if (IsElsewhere(place)) {
        m_behind = {0, 0};
        m_age = 0;
    } else if (glm::length(change) > SUDDEN * time) {
        m_behind -= change;
    }
    m_behind -= m_behind * UiTools::SpringPart(STRENGTH, time);
    m_place = place;
    m_way = way;
    return way + m_behind;
}

bool WayAside::IsElsewhere(glm::vec2 place) const {
    constexpr float CUT = 3;  // a second, faster than dancers and cameras move
    return glm::distance(m_place, place) > CUT * Time::Delta();
}

bool WayAside::IsNew() const {
    constexpr float SECONDS = 0.1f;
    return m_age < SECONDS;
}

// ---- Names don't run into each other: the player's own stays over its head, and higher ones give way upward.

// The camera's place, found once for all the names that are compared.
struct CharNameTag::Eye {
    explicit Eye(const SceneObject& camera) : place(camera.Position()), turn(glm::conjugate(camera.Rotation())) {}

    glm::vec3 place;
    glm::quat turn;
};

// In the camera's picture, at a distance of 1.
struct CharNameTag::Sight {
    Rect area;
    float unit;  // the size of the tag's own
    float mark;  // the height of the player's mark at the top
};

float CharNameTag::TopOfLines() const {
    if (TitleLabel->Text().empty()) return float(NameBG->Height());
    return TitleLabel->Object().LocalPosition().y + float(TitleBG->Height());
}

float CharNameTag::TopOverHead() const {
    if (m_Widget->Alpha() == 0 || NameLabel->Text().empty()) return 0;
    return DiffVector.y + (TopOfLines() + m_raised + m_aside.y) * Object().WorldScale().y;
}

std::optional<CharNameTag::Sight> CharNameTag::SeenFrom(const Eye& eye) const {
    constexpr float MARK_HEIGHT = 90;
    if (!m_CamTR || !IsActive() || m_Widget->Alpha() == 0 || NameLabel->Text().empty()) return std::nullopt;
    glm::vec3 seen = eye.turn * (Object().Position() - eye.place);
    if (seen.z < 0.1f) return std::nullopt;
    float unit = Object().WorldScale().x / seen.z, half = float(NameBG->Width()) / 2;
    float left = half + float(m_iconWidth);
    float mark = m_ItsMe->IsSelfActive() ? MARK_HEIGHT : 0;
    return Sight{{seen.x / seen.z + (m_aside.x - left) * unit, seen.y / seen.z + (m_aside.y + m_raised) * unit,
                  (left + half) * unit, (TopOfLines() + mark) * unit},
                 unit,
                 mark * unit};
}

float CharNameTag::HeightBeyondOthers(const Eye& eye, const Sight& sight) const {
    const Rect& own = sight.area;
    std::vector<Rect> before;
    bool isPlayers = m_ItsMe->IsSelfActive();
    for (const CharNameTag* other : s_tags) {
        bool isOtherPlayers = other->m_ItsMe->IsSelfActive();
        if (other == this || (isPlayers && !isOtherPlayers)) continue;
        std::optional<Sight> others = other->SeenFrom(eye);
        if (!others) continue;
        // Whoever has stepped aside goes on giving way, as one that has risen does.
        bool isLower = m_isBesideOthers == other->m_isBesideOthers ? others->area.y < own.y : m_isBesideOthers;
        if (isPlayers == isOtherPlayers && !isLower) continue;
        const Rect& area = others->area;
        if (area.x < own.x + own.width && own.x < area.x + area.width) before.push_back(area);
    }
    std::ranges::sort(before, {}, &Rect::y);
    float home = own.y - m_raised * sight.unit, bottom = home;
    for (const Rect& area : before)
        if (area.y < bottom + own.height && bottom < area.y + area.height) bottom = area.y + area.height;
    return (bottom - home) / sight.unit;
}

glm::vec2 CharNameTag::HomeOf(const Sight& sight) const {
    return glm::vec2(sight.area.x, sight.area.y) - (m_aside + glm::vec2(0, m_raised)) * sight.unit;
}

// The player's mark may hide behind them. A badge is higher than the single line beside it.
float CharNameTag::HeightBelowBoards(const Sight& sight) const {
    float badge = m_linesY + m_RankIcon->Object().LocalPosition().y + float(m_iconWidth) / 2;
    return std::max(sight.area.height - sight.mark, m_iconWidth > 0 ? badge * sight.unit : 0);
}

glm::vec2 CharNameTag::WayAroundBoards(const Sight& sight) const {
    Ref<Camera> viewer = m_CamTR->Get<Camera>();
    if (!viewer) return {0, 0};
    glm::vec2 home = HomeOf(sight);
    Rect area{home.x, home.y, sight.area.width, HeightBelowBoards(sight)};
    return NamesKeepOff::WayAround(*viewer, area, m_wayAround.Last(home)) / sight.unit;
}

float CharNameTag::DepthUnderBoards(const Sight& sight) const {
    Ref<Camera> viewer = m_CamTR->Get<Camera>();
    if (!viewer) return 0;
    const Rect& own = sight.area;
    float top = own.y + HeightBelowBoards(sight) - sight.unit, depth = 0;  // it may touch a board
    for (const Rect& board : NamesKeepOff::SeenBy(*viewer))
        if (board.x < own.x + own.width && own.x < board.x + board.width && own.y < board.y + board.height)
            depth = std::max(depth, top - board.y);
    return depth / sight.unit;
}

CharNameTag::Sight CharNameTag::SeenAside(Sight sight, glm::vec2 aside) const {
    sight.area.x += (aside.x - m_aside.x) * sight.unit;
    sight.area.y += (aside.y - m_aside.y) * sight.unit;
    return sight;
}

// By the one that hides most, or that it hides. The root makes a little worth giving way for.
float CharNameTag::HiddenPart(const Eye& eye, const Sight& sight) const {
    const Rect& own = sight.area;
    float most = 0;
    for (const CharNameTag* other : s_tags) {
        std::optional<Sight> others = other == this ? std::nullopt : other->SeenFrom(eye);
        if (!others) continue;
        const Rect& area = others->area;
        float width = std::min(own.x + own.width, area.x + area.width) - std::max(own.x, area.x);
        float height = std::min(own.y + own.height, area.y + area.height - others->mark) - std::max(own.y, area.y);
        most = std::max(most, std::max(width, 0.f) * std::max(height, 0.f));
    }
    return std::sqrt(most / (own.width * own.height));
}

// Where the way up beyond the others ends under a scoreboard: the place beside its head that hides least, and calmly.
float CharNameTag::WayBesideOthers(const Eye& eye, const Sight& sight, glm::vec2 aside) const {
    constexpr float STEP = 0.125f, FARTHEST = 0.75f;  // of its width: it still belongs to its head
    constexpr float HOMESICK = 0.6f, CALM = 0.3f;     // what a way of its width costs; the way home is free
    Rect home = SeenAside(sight, aside).area;
    std::vector<float> ways;
    for (float part = 0; part <= FARTHEST; part += STEP)
        for (float way : {part * home.width, -part * home.width}) ways.push_back(way);
    // A gap may be just wide enough.
    auto addEdges = [&](const Rect& area, float gap) {
        for (float way : {area.x + area.width - home.x + gap, area.x - home.x - home.width - gap})
            if (std::abs(way) < FARTHEST * home.width) ways.push_back(way);
    };
    Ref<Camera> viewer = m_CamTR->Get<Camera>();
    for (const Rect& board : viewer ? NamesKeepOff::SeenBy(*viewer) : std::span<const Rect>())
        addEdges(board, sight.unit);
    for (const CharNameTag* other : s_tags)
        if (std::optional<Sight> name = other == this ? std::nullopt : other->SeenFrom(eye)) addEdges(name->area, 0);

    float best = 0, least = INFINITY;
    for (float way : ways) {
        Sight there = SeenAside(sight, aside + glm::vec2(way / sight.unit, 0));
        float raised = HeightBeyondOthers(eye, there);
        there.area.y += (raised - m_raised) * sight.unit;
        if (float depth = DepthUnderBoards(there); depth > 0) {
            there.area.y -= std::min(depth, raised) * sight.unit;
            if (DepthUnderBoards(there) > 1) continue;
        }
        // By its square: far away it would be taken for a neighbour's name.
        float away = (aside.x * sight.unit + way) / home.width;
        float move = std::abs(way - m_beside * sight.unit) / home.width;
        float cost = HiddenPart(eye, there) + HOMESICK * away * away + (way == 0 ? 0 : CALM * move);
        if (cost < least) least = cost, best = way / sight.unit;
    }
    return best;
}

float CharNameTag::WayBesideOtherNames(const Camera& viewer, const Rect& sign) const {
    constexpr float FARTHEST = 0.6f;  // of its width: it still belongs to its head
    Eye eye(viewer.Object());
    std::vector<Rect> names;  // as high as the sign
    for (const CharNameTag* other : s_tags) {
        std::optional<Sight> name = other == this ? std::nullopt : other->SeenFrom(eye);
        if (!name) continue;
        const Rect& area = name->area;
        if (area.y < sign.y + sign.height && sign.y < area.y + area.height - name->mark) names.push_back(area);
    }
    auto cost = [&](float way) {
        float left = sign.x + way, right = left + sign.width, sum = std::abs(way) / 2;
        for (const Rect& name : names)
            sum += std::max(std::min(right, name.x + name.width) - std::max(left, name.x), 0.f);
        return sum;
    };
    float farthest = FARTHEST * sign.width;
    std::vector<float> ways{0};
    for (const Rect& name : names)
        for (float way : {name.x + name.width - sign.x, name.x - sign.x - sign.width})
            ways.push_back(std::clamp(way, -farthest, farthest));
    return std::ranges::min(ways, {}, cost);
}

void CharNameTag::KeepApart() {
    constexpr float STRENGTH = 8;
    float raised = 0, beside = 0;
    glm::vec2 around(0);
    if (m_CamTR && !m_nameTagIsFixed) {
        Eye eye(*m_CamTR);
        if (std::optional<Sight> own = SeenFrom(eye)) {
            raised = HeightBeyondOthers(eye, *own);
            around = WayAroundBoards(*own);
            Sight above = SeenAside(*own, around);
            above.area.y += (raised - m_raised) * own->unit;
            if (m_isBesideOthers || (raised > 0 && DepthUnderBoards(above) > 0))
                beside = WayBesideOthers(eye, *own, around);
            Sight there = SeenAside(*own, around + glm::vec2(beside, 0));
            if (beside != 0) raised = HeightBeyondOthers(eye, there);  // not on the way there
            // Where there is no room at all, it rather touches a neighbour's than lies under a board.
            there.area.y += (raised - m_raised) * own->unit;
            raised = std::max(raised - DepthUnderBoards(there), 0.f);
            around = m_wayAround.Take(HomeOf(*own), around * own->unit) / own->unit;
        }
    }
    float part = m_wayAround.IsNew() ? 1 : UiTools::SpringPart(STRENGTH, Time::Delta());
    m_raised += (raised - m_raised) * part;
    m_beside += (beside - m_beside) * part;
    m_aside = around + glm::vec2(m_beside, 0);
    m_isBesideOthers = beside != 0;
    m_lines->SetLocalPosition({m_aside.x, m_linesY + m_raised + m_aside.y, 0});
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
    if (!m_isHideNametag) m_Widget->SetAlpha(1);
    ShowTitle("");
    NameLabel->SetColor(PlayerInfo::Inst()->IsAnonymousMode() || info.m_Level != 0 ? Color() : NPC_NAME);
    if (PlayerInfo::Inst()->IsAnonymousMode())
        ShowAnonymous(info);
    else if (info.m_Level != 0)
        ShowUser(info);
    else
        ShowNpc(info);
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
    return info.FamName.empty() ? info.m_NickName : fmt::format("{}\n［{}］", info.m_NickName, info.FamName);
}

void CharNameTag::ShowUser(const CharInfo& info) {
    bool isQuizServer = Server::Inst() && Server::Inst()->currentServer() == ServerType::Quiz;
    NameLabel->SetText(isQuizServer ? fmt::format("IQ. {}  {}", info.m_IQ, WithGuild(info))
                                    : fmt::format("Lv. {}  {}", info.m_Level, WithGuild(info)));
    if (ModeRow::PlayedIn(SceneManager::NowScene()).dancers.wearTeamBadges) {
        bool isTeamA = CustomFunction::GetTeamByNickName(info.m_NickName) == TEAM::TEAM_A;
        ShowIcon(TableManager::GetBroochABInfo(isTeamA ? BADGE_TEAM_A : BADGE_OTHER_TEAM), BADGE_SIZE);
    } else if (info.BroochID != 0) {
        ShowIcon(TableManager::GetBroochABInfo(info.BroochID), m_broochSize);
    } else {
        ShowIcon(Helper::GetRankIconString(info.LadderGrade), BADGE_SIZE);
    }
    constexpr int TITLE_GAP = 13;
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
    if (icon != m_icon) m_RankIcon->SetTexture_Icon(m_icon = std::move(icon));
    m_iconWidth = m_icon ? size : 0;
    m_RankIcon->SetAlpha(1);
    m_RankIcon->SetWidth(size);
    m_RankIcon->SetHeight(size);
    int lines = std::max(NameLabel->LineCount(), 1);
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
    DiffVector = {0, 0, 1 - m_Head->Position().z};
    SetFixedMonsterNameTag(m_Head->Position() + DiffVector, FromEuler({0, 0, 0}));
}

void CharNameTag::SetFixedNameTag(uint32_t uid, glm::vec3 pos, glm::quat rot) {
    if (IsOf(uid)) SetFixedMonsterNameTag(pos, rot);
}

void CharNameTag::SetFixedMonsterNameTag(glm::vec3 pos, glm::quat rot) {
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

bool CharNameTag::IsOf(uint32_t uid) const {
    return m_Info && m_Info->m_UID() == uid;
}

void CharNameTag::ChangePlayerInfo() {
    if (!m_Info) return DEBUG::Log("m_Info가 없음 CharNameTag");
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!IsOf(player.m_UID)) return;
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
        if (step > 0) co_await NextFrame();
        height += step < STEPS / 2 ? RISE : -RISE;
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
    m_Panel->SetDepth(ToInt(std::clamp(-Object().Parent()->Position().z, -FARTHEST, FARTHEST) * 100));
}
