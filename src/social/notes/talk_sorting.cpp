/*
 * Keeps a board's notes with their balloons, stacks them newest first and puts the button for
 * older notes below. Adding a note sorts and lays out at once, removing one lays out a little
 * later. The button and the spring at the list's end both lead to ReadOldTalk, which hides the
 * button until a layout with enough notes shows it again.
 */
#include "social/notes/talk_sorting.h"

#include "core/widgets/custom_wrap.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_tools.h"
#include "social/notes/board_notes.h"
#include "social/notes/note_board.h"
#include "social/notes/talk_speech_balloon.h"

REFLECT(TalkSorting, Component, FIELDS(m_Obj, m_ReadButton, m_ScrollPanel), METHODS(ReadOldTalk, RepositionReadButton))

static constexpr float GAP = 5;
static constexpr size_t PAGE = 10;  // a board with fewer notes has no older ones

static float HeightOf(const SceneObject& object) {
    std::optional<Rect> area = UiTools::Bounds(object, object, true);
    return area ? area->height : 0;
}

void TalkSorting::OnStart() {
    m_ScrollPanel->Object().GetOrAdd<CustomSpringPanel>().CustomFinishedHandlers().Add(this, &TalkSorting::Finish);
}

// ---- Notes

void TalkSorting::AddInfo(const Note& note) {
    // Notes that are already here are told by their TalkUID and skipped, so pages may overlap.
    if (!note || std::ranges::any_of(m_Talk, [&](auto& item) { return item.note->TalkUID == note->TalkUID; })) return;
    SceneObject& balloon = Scene::Copy(*m_Obj, Object());
    balloon.SetActive(true);
    balloon.Get<GuestBook_Talk>()->SetText(*note);
    // The height is measured once, so the balloon must be active and have its text by now.
    m_Talk.push_back({note, balloon, HeightOf(balloon)});
    Reposition();
}

void TalkSorting::RemoveInfo(uint64_t uid) {
    auto item = std::ranges::find(m_Talk, uid, [](auto& item) { return item.note->TalkUID; });
    if (item == m_Talk.end()) return;
    Scene::Destroy(item->object);
    m_Talk.erase(item);
    CallLater("RepositionReadButton", 0.1f);
}

void TalkSorting::RemoveAll() {
    m_ReadButton->SetActive(false);
    for (const TalkSortingItem& item : std::exchange(m_Talk, {})) Scene::Destroy(item.object);
    MoveTop();
}

std::vector<TalkSorting::Note> TalkSorting::Notes() const {
    std::vector<Note> notes;
    for (const TalkSortingItem& item : m_Talk) notes.push_back(item.note);
    return notes;
}

// ---- Layout

void TalkSorting::Reposition() {
    // Days compare rightly as text because they run from year to seconds. Equal ones keep their
    // order.
    std::ranges::stable_sort(m_Talk, std::greater(), [](auto& item) { return item.note->Day; });
    float end = LayOut(LayOutHead(false));
    // Only ever switches the button on; below 10 notes it stays as it was.
    if (m_Talk.size() >= PAGE) m_ReadButton->SetActive(true);
    if (m_ReadButton->IsSelfActive()) PlaceReadButton(end);
}

void TalkSorting::RepositionReadButton() {
    PlaceReadButton(LayOut(LayOutHead(true)));
}

// Balloons are placed by their middle, and the result is the lower edge of the last. From 0,
// heights of 40 and 60 give middles at -25 and -80, and -110 is returned.
float TalkSorting::LayOut(float y) {
    for (const TalkSortingItem& item : m_Talk) {
        y -= item.height / 2 + GAP;
        // A second tap on "Delete" was meant for the note that was here.
        if (item.object->LocalPosition().y != y) TouchBox::ShowAnew(*item.object);
        item.object->SetLocalPosition({0, y, 0});
        y -= item.height / 2;
    }
    return y;
}

void TalkSorting::PlaceReadButton(float y) {
    // Below an end of -110, a button 30 high has its middle at -130.
    m_ReadButton->SetLocalPosition({0, y - (HeightOf(*m_ReadButton) / 2 + GAP), 0});
    if (Ref<ScrollView> view = m_ScrollPanel->Object().Get<ScrollView>()) view->UpdatePosition();
}

void TalkSorting::MoveTop() {
    if (Ref<ScrollView> view = m_ScrollPanel->Object().Get<ScrollView>()) {
        // Momentum or a spring still at work would carry the list away from the top again.
        view->SetMomentum({0, 0});
        view->DisableSpring();
    }
    m_ScrollPanel->SetClipOffset({0, 0});
    m_ScrollPanel->Object().SetLocalPosition({0, 0, 0});
}

// ---- Older notes

void TalkSorting::ReadOldTalk() {
    constexpr uint64_t NEWEST = 0;  // all that were shown may have been deleted
    // A hidden button means that older notes are already asked for or that none are expected, so
    // repeated scrolling asks once.
    if (!m_ReadButton->IsSelfActive()) return;
    m_ReadButton->SetActive(false);
    // The notes are sorted newest first, so the last is the oldest.
    Object().GetInParents<NoteBoard>(true)->ReadOldTalk(m_Talk.empty() ? NEWEST : m_Talk.back().note->TalkUID);
}

// It has sprung back, at its end if it is scrolled at all.
void TalkSorting::Finish() {
    constexpr float SCROLLED = 10;
    // A list that rests within 10 of its top doesn't count as scrolled.
    if (m_ScrollPanel->Object().LocalPosition().y > SCROLLED) ReadOldTalk();
}
