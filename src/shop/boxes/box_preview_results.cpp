/*
 * Plays what follows the opening of a box, inside the BoxPreview window. A draw goes through three
 * steps: Waiting until the server answers, Covered until the player touches the cover, and
 * Revealed, when the prize can be kept or another draw tried. Draw, Uncover and Keep each run as
 * the one routine in m_Check, and the first and last wait for the event handler to fill m_answer.
 * The result of a package has its contents already, so it just raises them one by one and closes
 * the window.
 */
#include "shop/boxes/box_preview_results.h"

#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/spring.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/boxes/box_preview.h"
#include "shop/boxes/drawn_prize.h"
#include "shop/boxes/prize_row.h"

REFLECT(BoxPreview_RamdomResult, Component,
        FIELDS(m_prize, m_TitleLabel, m_close, m_Drag, m_hint, m_buttons, m_tryBtn, m_scrollBtn, m_terms, m_chest),
        METHODS(OnScrollPress, ItemTry, ItemGet))
REFLECT(BoxPreview_PackageResult, Component, FIELDS(m_row, m_baseSprite), METHODS(Action))

static constexpr float RAISED = 295;
// Frames count from 0, so a gold chest runs from treasure_gold_0 to treasure_gold_3.
static constexpr int CHEST_FRAMES = 4;

// ---- Draws

void BoxPreview_RamdomResult::OnEnable() {
    EventHub::OnRandomBoxSuccess.Add(this, &BoxPreview_RamdomResult::RecvRandomBoxSuccess);
}

void BoxPreview_RamdomResult::OnDisable() {
    EventHub::OnRandomBoxSuccess.Remove(this, &BoxPreview_RamdomResult::RecvRandomBoxSuccess);
}

BoxPreview& BoxPreview_RamdomResult::Window() const {
    return *Object().GetInParents<BoxPreview>();
}

void BoxPreview_RamdomResult::Open(const GeneralInfo& box, BOX_PREVIEW kind) {
    m_kind = kind;
    bool isTreasure = TreasureKind::Of(kind);
    // A treasure allows one draw, whatever limit its record gives.
    m_draw = RandomDraw(box.ID, box.RandomBox_LuckyCoin, isTreasure ? 1 : box.RandomBox_MaxDraw);
    m_TitleLabel->SetText(box.ItemName);
    m_prize->Hide();
    m_prize->ShowTerms(m_draw);
    m_tryBtn->SetActive(!isTreasure);
    m_terms->SetActive(!isTreasure);
    m_Drag->SetActive(!isTreasure);
    // The shutter starts out of the way. Draw lowers it when the answer has come, just before the
    // prize is filled in.
    m_Drag->SetLocalPosition({0, RAISED, 0});
    m_chest->Object().SetActive(isTreasure);
    if (isTreasure) ShowChest(0);
    m_mayLeave = false;
    m_Check = Draw();
}

// The close button follows m_mayLeave, so a caller that changes the flag must do so before it
// calls this.
void BoxPreview_RamdomResult::SetStep(Step step) {
    m_step = step;
    bool isTreasure = TreasureKind::Of(m_kind);
    m_buttons->SetActive(step == Step::Revealed);
    m_scrollBtn->SetActive(step == Step::Covered && isTreasure);
    m_hint->SetActive(step == Step::Covered && !isTreasure);
    m_close->SetActive(m_mayLeave);
}

void BoxPreview_RamdomResult::RecvRandomBoxSuccess(bool isSuccess, uint32_t serial, bool isAccepted, eItemType type,
                                                   int id, DAY day) {
    // Only the first answer to a request counts. Uncover uses Waiting too, but m_answer still
    // holds the answer of the draw then, so events that come during it are ignored.
    if (m_step == Step::Waiting && !m_answer) m_answer = m_draw.Take(isSuccess, serial, isAccepted, {type, id, day});
}

Routine BoxPreview_RamdomResult::Draw() {
    constexpr double LONGEST_ICON = 5;
    // Has to be asked before m_draw.Draw() below. It decides where a refusal leads.
    bool isFirst = !m_draw.HasDrawn();
    m_mayLeave = false;
    SetStep(Step::Waiting);
    // Emptied before the request goes out. Otherwise the wait below would end at once on the
    // previous answer.
    m_answer.reset();
    m_draw.Draw();
    co_await Until([this] { return m_answer.has_value(); });
    if (m_answer == RandomDraw::Answer::Refused) {
        if (isFirst) co_return Window().ShowContents();  // the box is still closed
        // A later draw was refused, so the earlier prize is still there to be kept. From now on
        // the player may also leave without it.
        m_mayLeave = true;
        co_return SetStep(Step::Revealed);
    }
    if (!TreasureKind::Of(m_kind)) {
        // The shutter is down before the prize is set, so it can't be seen early. The cover can be
        // touched once the icon has loaded, or after five seconds at most. For a treasure, Uncover
        // sets the prize when the chest is open.
        co_await MoveShutter(0);
        m_prize->Show(m_draw);
        co_await Within(LONGEST_ICON, [this] { return !m_prize->IsLoading(); });
    }
    SetStep(Step::Covered);
}

void BoxPreview_RamdomResult::OnScrollPress() {
    if (m_step == Step::Covered && !m_Check.IsRunning()) m_Check = Uncover();
}

Routine BoxPreview_RamdomResult::Uncover() {
    // Leaving Covered at once turns the cover's button and the hint off, so a second touch finds
    // nothing to open.
    SetStep(Step::Waiting);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    if (TreasureKind::Of(m_kind)) {
        for (int frame = 0; frame < CHEST_FRAMES; ++frame) {
            ShowChest(frame);
            co_await Seconds(0.1);
        }
        m_chest->Object().SetActive(false);
        m_prize->Show(m_draw);
    } else {
        co_await MoveShutter(RAISED);
    }
    SetStep(Step::Revealed);
}

Routine BoxPreview_RamdomResult::MoveShutter(float y) {
    constexpr double LONGEST = 2;
    Ref<SpringPosition> spring = SpringPosition::Begin(*m_Drag, {0, y, 0}, 15);
    co_await Within(LONGEST, [spring] { return !spring->IsEnabled(); });
    // The spring may have run out of time. Stopping it and setting the place by hand leaves the
    // shutter exactly at y either way.
    spring->SetEnabled(false);
    m_Drag->SetLocalPosition({0, y, 0});
}

void BoxPreview_RamdomResult::ShowChest(int frame) {
    m_chest->SetSpriteName(fmt::format("treasure_{}_{}", TreasureKind::Of(m_kind)->metal, frame));
}

void BoxPreview_RamdomResult::ItemTry() {
    // With no draws left this does nothing at all. A draw that is left but can't be paid for gets
    // a message.
    if (m_step != Step::Revealed || m_Check.IsRunning() || m_draw.Left() < 1) return;
    if (!m_draw.IsPayable()) return UIManager::Inst()->Popup_Message(TextEnum::RandomBox_Draw_ErrorOverCount);
    m_Check = Draw();
}

void BoxPreview_RamdomResult::ItemGet() {
    if (m_step == Step::Revealed && !m_Check.IsRunning()) m_Check = Keep();
}

Routine BoxPreview_RamdomResult::Keep() {
    SetStep(Step::Waiting);
    m_answer.reset();
    m_draw.Accept();
    co_await Until([this] { return m_answer.has_value(); });
    // Accepting ends the whole window. After any other answer the buttons return, now with the
    // close button.
    if (m_answer == RandomDraw::Answer::Accepted) co_return Window().Close();
    m_mayLeave = true;
    SetStep(Step::Revealed);
}

// ---- A package

void BoxPreview_PackageResult::Open(const std::vector<std::shared_ptr<BoxItemInfo>>& contents) {
    m_row->Fill(contents);
    m_Check = Play();
}

Routine BoxPreview_PackageResult::Play() {
    m_baseSprite->ResetToBeginning();
    m_baseSprite->PlayForward();
    co_await Seconds(m_baseSprite->Duration());
    // From here on a touch may close the window. Before this the opening animation is still
    // running.
    m_isLoad = true;
    // With five contents this loop takes half a second, so the window closes by itself about 3.5
    // seconds after the first one rises.
    for (size_t i = 0; i < m_row->Size(); ++i) {
        m_row->Raise(i);
        co_await Seconds(0.1);
    }
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Box_Open_02);
    co_await Seconds(3);
    Action();
}

// Serves both a touch and the end of Play.
void BoxPreview_PackageResult::Action() {
    if (!m_isLoad) return;
    m_row->Clear();
    Object().GetInParents<BoxPreview>()->Close();
}
