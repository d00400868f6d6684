/*
 * Shows a character's chat line in one of three balloons and hides it after some seconds. Chat
 * picks the lines by name and type and starts ReLoadBallon, which changes the style if it has to
 * and waits for it, then calls SetChat; that measures the text, and Show lays it out and starts
 * the pictures and the timer. Hide stops these two but not m_line, so a line that still waits for
 * its style can appear afterwards. OnLateFrame keeps the balloon in place, shown or not.
 */
#include "avatar/tags/speech_balloon.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/tags/balloon_style.h"
#include "avatar/tags/char_name_tag.h"
#include "core/rules/game_mode.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "modes/dj_types.h"
#include "platform/render/texture.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_row.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"
#include "social/chat_types.h"

REFLECT(SpeechBalloon, Component)
REFLECT(SpeechBalloon_ShopNpc, SpeechBalloon)

static size_t SlotOf(SpeechBalloon::eSIZE size) {
    // The sizes count from 1, the tables from 0: W180_H38 is 2 and finds slot 1.
    return size_t(size) - 1;
}

// Both are defined here, where BalloonStyle is complete, as its unique_ptr needs.
SpeechBalloon::SpeechBalloon() = default;
SpeechBalloon::~SpeechBalloon() = default;

void SpeechBalloon::OnCreate() {
    m_Panel = Object().Get<Panel>();
    if (auto parent = Object().Parent()) m_ParentPanel = parent->Get<Panel>();
    m_Label = Object().GetInChildren<Label>(true);
    m_Tex = Object().GetInChildren<TextureWidget>(true);
    // Needs m_Panel, so it comes after the lookups.
    Hide();
}

void SpeechBalloon::OnStart() {
    if (auto camera = Scene::FindTagged("MainCamera")) m_CamTR = camera;
    if (auto parent = Object().Parent()) m_nameTag = parent->GetInChildren<CharNameTag>(true);
    m_isStart = true;
}

void SpeechBalloon::OnDisable() {
    IsActive(false);
    Hide();  // the routine that would is gone
}

void SpeechBalloon::OnDestroy() {
    m_style.reset();
}

void SpeechBalloon::IsActive(bool isActive) {
    // A second call with the same state does nothing, so no handler is added twice.
    if (std::exchange(m_bAvtive, isActive) == isActive) return;
    auto listen = [&](auto& event, auto handler) { isActive ? event.Add(this, handler) : event.Remove(this, handler); };
    listen(EventHub::OnChat, &SpeechBalloon::Chat);
    listen(EventHub::OnSpeechBalloonSkip, &SpeechBalloon::HandleOnSpeechBalloonSkip);
    listen(EventHub::OnChangeCamera, &SpeechBalloon::ChangeCamera);
    listen(EventHub::OnChangeCameraWithRenderQueue, &SpeechBalloon::ChangeCameraWithRenderQueue);
    listen(EventHub::OnChangeDepth, &SpeechBalloon::OnChangeDepth);
}

// Skipping also ends a line that waits for its style, which Hide alone would let through. Lines
// that came meanwhile aren't made up for later.
void SpeechBalloon::HandleOnSpeechBalloonSkip(bool isSkip) {
    m_isSkip = isSkip;
    if (!isSkip) return;
    m_line.Stop();
    Hide();
}

void SpeechBalloon::OnChangeDepth(int maxDepth) {
    // The balloon lies one above its parent: a maxDepth of 10 gives 11 and 12.
    if (m_ParentPanel) m_ParentPanel->SetDepth(maxDepth + 1);
    m_Panel->SetDepth(maxDepth + 2);
}

void SpeechBalloon::OnLateFrame() {
    constexpr float TAIL = 0.03f;  // its tip over the balloon's place
    float overName = m_nameTag ? m_nameTag->TopOverHead() - TAIL : 0;
    // The higher of two places wins. With m_diffHeight 0.1 and m_CulHeight 0.12, the balloon would
    // be at 0.22; a name tag whose top is at 0.4 lifts it to 0.37.
    glm::vec3 offset{0, std::max(m_diffHeight + m_CulHeight, overName), -m_balloonDepth};
    // Without a head, Follow and FloatOverHead turn the balloon to the camera but leave its
    // position as SetPos put it.
    Ref<SceneObject> head = m_nameTagIsFixed ? nullptr : m_Head;
    if (IsShown()) return m_place.Follow(Object(), head, offset, m_CamTR, {m_Tex.Get()});
    // Forgets that it was shown, so the next line appears beside a board at once and doesn't glide
    // there.
    m_place.Hide();
    FloatOverHead(Object(), head, offset, m_CamTR);
}

void SpeechBalloon::SetPos(SceneObject& body, float diffHeight, float balloonDepth) {
    m_Head = HeadOf(body);
    m_diffHeight = diffHeight;
    m_balloonDepth = balloonDepth;
}

void SpeechBalloon::SetPos(glm::vec3 localpos) {
    Object().SetLocalPosition(localpos);
}

void SpeechBalloon::SetLabelPos(glm::vec3 localpos) {
    m_Label->Object().SetLocalPosition(localpos);
}

// Ends the following of the head for good; m_nameTagIsFixed isn't cleared again.
void SpeechBalloon::SetFixedNameTag(glm::vec3 pos) {
    m_nameTagIsFixed = true;
    SetPos(pos + glm::vec3(0, 0.2f, 0));
}

void SpeechBalloon::SetName(const std::string& name, bool isFam) {
    m_Name = name;
    // Room over the head until the name tag's own height asks for more.
    m_CulHeight = isFam ? 0.2f : 0.12f;
}

void SpeechBalloon::SetFontSize(int size) {
    m_Label->SetFontSize(size);
}

// Hides even if the style stays the same. The frames must stop before the style is replaced, since
// PlayAni reads it. The new one may still be loading on return; ChangeStyle waits for that.
void SpeechBalloon::SpeechBalloonType(int id) {
    Hide();
    if (m_style && m_style->ID() == id) return;
    m_style = std::make_unique<BalloonStyle>(id);
}

int SpeechBalloon::StyleID() const {
    return m_style ? m_style->ID() : 1;
}

bool SpeechBalloon::IsLoadBaloon() const {
    // No style counts as loaded, so a wait for it ends at once.
    return !m_style || m_style->IsLoaded();
}

bool SpeechBalloon::IsShown() const {
    return m_Panel->Alpha() > 0;
}

Routine SpeechBalloon::Load() {
    // Keeps the worn style to return to. If the waiting one is already on, it must not be saved as
    // the worn one, or there would be no way back.
    if (StyleID() != m_WaitballonID) m_PrevBallonID = StyleID();
    co_await ChangeStyle(m_WaitballonID);
}

Routine SpeechBalloon::ChangeStyle(int id) {
    SpeechBalloonType(id);
    co_await Until([this] { return IsLoadBaloon(); });
}

void SpeechBalloon::Chat(const std::string& name, const std::string& chat, ChatType type) {
    if (m_isSkip) return;
    if (type != ChatType::Wait) ClearEmotionTex();
    bool isForBalloons = type == ChatType::General || type == ChatType::DJ || type == ChatType::Wait;
    if (name != m_Name || !isForBalloons) return;
    m_line.Stop();  // or an older line, whose style came late, would cover this one
    m_line = ReLoadBallon(chat, type);
}

// The text is taken by value, because the routine may outlive the caller's string. With style 12
// worn, a Wait line saves 12 and changes to 349; the next General line changes back to 12 before
// it shows.
Routine SpeechBalloon::ReLoadBallon(std::string chat, ChatType type) {
    bool isWaiting = StyleID() == m_WaitballonID;
    if (type == ChatType::Wait && !isWaiting) co_await Load();
    if (type != ChatType::Wait && isWaiting) co_await ChangeStyle(m_PrevBallonID);
    SetChat(chat, m_Name, type);
}

// True for a copy of the player when the line is the player's own.
bool SpeechBalloon::RepeatsPlayer(const std::string& name) const {
    return m_isShadow && name == PlayerInfo::Inst()->m_Nickname;
}

// In a challenge or a DJs' show the player and the DJ may go by the same name.
bool SpeechBalloon::IsMeant(const std::string& name, ChatType type) const {
    using enum ModeDancers::Djs;
    ModeDancers::Djs djs = ModeRow::PlayedIn(SceneManager::NowScene()).dancers.djs;
    // In a show, those from FIRST_DJ_SLOT on take the DJ's lines and the others take the rest.
    if (m_Info && djs == AsShow) return (m_Info->m_SlotNum >= FIRST_DJ_SLOT) == (type == ChatType::DJ);
    if (djs != AsOpponent) return !RepeatsPlayer(name);
    // Against a DJ, the player's character takes what isn't the DJ's and the other one takes what
    // is. Without m_Info both kinds pass.
    return !m_Info || m_Info->m_Player != (type == ChatType::DJ);
}

void SpeechBalloon::SetChat(const std::string& chat, const std::string& name, ChatType type) {
    if (!IsMeant(name, type)) return;
    // Measure chooses by the text in its own lines, then CheckHeigh corrects this by how it wraps.
    // Both leave the label in another overflow mode, so the final one is set after them and before
    // Show sets the size.
    eSIZE size = CheckHeigh(Measure(chat));
    m_Label->SetOverflow(Label::Overflow::Clamp);
    Show(size);
}

void SpeechBalloon_ShopNpc::SetChat(const std::string& chat, const std::string& name, ChatType type) {
    if (RepeatsPlayer(name)) return;
    // No check of the wrapped lines here, since the label shrinks a text that is too long.
    eSIZE size = Measure(chat);
    m_Label->SetOverflow(Label::Overflow::ShrinkToFit);
    Show(size);
}

SpeechBalloon::eSIZE SpeechBalloon::SizeFor(int width, int height) {
    // A narrow text gets the small balloon whatever its height. A text of 300 by 20 gets the
    // middle one, and 300 by 40 the large one.
    if (width < 171) return eSIZE::W100_H38;
    return width <= 352 && height <= 30 ? eSIZE::W180_H38 : eSIZE::W184_H90;
}

SpeechBalloon::eSIZE SpeechBalloon::Measure(const std::string& chat) {
    m_Label->SetOverflow(Label::Overflow::ResizeFreely);
    m_Label->SetText(chat);
    bool hasBreak = chat.find('\n') != chat.npos;
    // With a break, the label is only as wide as its longest line, so the width counts twice: 90
    // becomes 180 and leaves the small balloon.
    return SizeFor(m_Label->Width() * (hasBreak ? 2 : 1), m_Label->Height());
}

// The two small balloons hold two lines, and words don't always break where the width would let them.
SpeechBalloon::eSIZE SpeechBalloon::CheckHeigh(eSIZE size) {
    // The size can only grow. A text that takes three lines at 100 is tried at 180, and if it
    // still takes more than two, it gets the large balloon.
    if (size == eSIZE::W100_H38 && LinesAt(100) <= 2) return size;
    return size != eSIZE::W184_H90 && LinesAt(180) <= 2 ? eSIZE::W180_H38 : eSIZE::W184_H90;
}

int SpeechBalloon::LinesAt(int width) {
    // Changes the label's mode and size and doesn't restore them; Show sets the size again.
    m_Label->SetOverflow(Label::Overflow::ResizeHeight);
    m_Label->SetSize(width, 38);
    return m_Label->LineCount();
}

void SpeechBalloon::Show(eSIZE size) {
    static constexpr glm::ivec2 TEXT_SIZES[] = {{100, 38}, {184, 38}, {184, 90}};
    // Without a style StyleID gives 1, so a balloon that was never given one still has a look.
    if (!m_style) SpeechBalloonType(StyleID());
    // Ends the older line's timer, which would otherwise hide this one too early.
    Hide();
    m_size = size;
    const BalloonStyle::Size& look = m_style->At(SlotOf(size));
    // Moves in x and y and keeps the object's own z.
    auto place = [](SceneObject& object, glm::vec2 at) { object.SetLocalPosition({at, object.LocalPosition().z}); };
    m_Label->SetSize(TEXT_SIZES[SlotOf(size)].x, TEXT_SIZES[SlotOf(size)].y);
    m_Label->SetColor(look.textColor);
    place(m_Label->Object(), look.textPlace);
    place(m_Tex->Object(), look.balloonPlace);
    // A picture may be null; the widget then keeps its former size.
    if (const auto& first = look.frames[0].picture) m_Tex->SetSize(first->Width(), first->Height());
    m_Panel->SetAlpha(1);
    // PlayAni reads m_size and m_style, so both must be set by now.
    m_frames = PlayAni();
    m_hiding = HideLater();
}

Routine SpeechBalloon::PlayAni() {
    while (true) {
        const auto& frames = m_style->At(SlotOf(m_size)).frames;
        // nowIndex carries on from the last line, which may have had more frames: 5 of a list of 3
        // becomes 2.
        BalloonStyle::Frame frame = frames[nowIndex % frames.size()];
        nowIndex = (nowIndex + 1) % frames.size();
        m_Tex->SetTexture(frame.picture);
        // A still picture needs no further turns.
        if (frames.size() == 1) co_return;
        co_await Seconds(frame.seconds);
    }
}

Routine SpeechBalloon::HideLater() {
    co_await Seconds(ShowTime());
    Hide();
}

void SpeechBalloon::Hide() {
    // The alpha is also what IsShown goes by.
    m_Panel->SetAlpha(0);
    StopSpeechAni();
    m_hiding.Stop();
}

void SpeechBalloon::CancelMent(const std::string& name) {
    if (name == m_Name) Hide();
}

void SpeechBalloon::Play(const std::string& ment, ChatType type, const std::string& emotionName) {
    // The icon comes before Chat. A Wait line leaves it there; with another type, Chat takes it
    // away again unless lines are being skipped.
    if (!emotionName.empty()) ShowEmotionIcon(emotionName);
    Chat(m_Name, "", type);
}

void SpeechBalloon::ShowEmotionIcon(const std::string& emotionName) {
    constexpr int ICON_SIZE = 36;
    // Cleared before the lookup, so an unknown emote leaves no icon rather than the last one.
    ClearEmotionTex();
    auto emote = EmotionManager::Inst()->GetEmotionInfo(emotionName);
    // A name that isn't an emote may be that of a profile item, which depends on the figure and so
    // needs m_Info.
    if (!emote && m_Info) {
        const ProfileItemInfo* pose = ItemManager::Item()->GetProfileItemInfo(emotionName, m_Info->Figure());
        if (pose) emote = EmotionManager::Inst()->GetEmotionInfoForProfile(pose->ID);
    }
    if (!emote) return;
    // Beside the balloon's picture under the same parent, and one depth above it, so it is drawn
    // over the balloon.
    m_EmotionTex = Scene::Create("Emote", m_Tex->Object().Parent());
    m_EmotionTex->SetLayer(Object().Layer());
    m_EmotionTex->SetLocalPosition({-59, 11.5f, 0});
    TextureWidget& icon = m_EmotionTex->Add<TextureWidget>();
    icon.SetSize(ICON_SIZE, ICON_SIZE);
    icon.SetDepth(m_Tex->Depth() + 1);
    m_EmotionTex->Add<TextureAsset>().SetTexture(emote->ABInfo);
}

void SpeechBalloon::ClearEmotionTex() {
    // The reference is emptied first, so a second call finds nothing to destroy.
    if (m_EmotionTex) Scene::Destroy(&*std::exchange(m_EmotionTex, nullptr));
}
