/*
 * Opens a quest book's map and plays the taking of its rewards. Open refreshes the quest list,
 * loads the book's own screen and hands it the book through Init. InitUpdate then shows the
 * controls, writes the description, gives the points their quests and sends the ship to the last
 * rewarded one. When a point reports a received reward, UpdateCorotine swaps in the refreshed book
 * and runs InitUpdate again, or closes the map after the last quest. m_boat links the voyages, as
 * it holds the place where the next one starts.
 */
#include "social/quests/map/quest_map_ui.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/slide_window.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/quest_book.h"
#include "social/quests/map/quest_map_point.h"

REFLECT(QuestMap_UI, Component, FIELDS(blackSpot, closeBtn, m_Points, m_spriteDic, m_decription, questMap_Ship),
        METHODS(BackClose))
REFLECT(QuestMap_Ship, Component, FIELDS(moveTime))

constinit Ref<SceneObject> QuestMap_UI::LoadQuestMapObject;

// ---- Opening and closing

Routine QuestMap_UI::Open(Component& host, Book book) {
    Busy busy = Busy::Spinner();
    // The answer to a reward may have been lost the last time.
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::QUESTBOOK_TOTAL_QUESTLIST, false)) co_return;
    Ref<SceneObject> screen = co_await LoadCopyOf(book->info->UI_Info);
    if (!screen) co_return UIManager::Inst()->Popup_Message(TextEnum::UnKnown_Error);
    SceneManager::Inst()->AddObject(screen);
    screen->SetParent(UIManager::Inst()->UIRoot(), false);
    screen->SetLocalPosition({0, 0, 0});
    screen->SetLocalEuler({0, 0, 0});
    screen->SetLocalScale(glm::vec3(1));
    LoadQuestMapObject = screen;
    screen->Get<QuestMap_UI>()->Init(book);
}

void QuestMap_UI::OnCreate() {
    ShowControls(false);
}

void QuestMap_UI::ShowControls(bool isShown) {
    blackSpot->Object().SetActive(isShown);
    closeBtn->Object().SetActive(isShown);
    m_spriteDic->Object().SetActive(isShown);
    questMap_Ship->IsActive(isShown);
}

// Needs at least one entry in m_Points, since the first gives the ship its berth. The ship has to
// be placed before InitUpdate, which may send it off from there.
void QuestMap_UI::Init(Book book) {
    questBook = std::move(book);
    m_boat = m_Points.front()->Object().LocalPosition();
    questMap_Ship->Object().SetLocalPosition(m_boat);
    SoftKey::instance()->AddBackEvent(*this);
    InitUpdate();
}

void QuestMap_UI::Close() {
    Scene::Destroy(Ref<SceneObject>(Object()));
}

// The end of a voyage to a reward belongs to it.
bool QuestMap_UI::BackClose() {
    // Only the reward's routine holds the screen open. A request under way or a ship that sails
    // after InitUpdate does not, so this asks less than IsBusy.
    if (routine.IsRunning())
        SoftKey::instance()->AddBackEvent(*this);
    else
        Close();
    return true;
}

// ---- How far the quests are

static bool IsSet(const OrderedMap<uint32_t, bool>& flags, const QuestBookQuest& quest) {
    auto flag = flags.find(quest.questUID);
    return flag != flags.end() && flag->second;
}

// A book that was completed at once has no single quests marked.
bool QuestMap_UI::IsComplate(const QuestBookQuest& quest) const {
    return questBook->state == QuestBook::Complete || IsSet(questBook->questCompleteList, quest);
}

bool QuestMap_UI::IsReward(const QuestBookQuest& quest) const {
    return IsSet(questBook->questRewardReciveList, quest);
}

// Tries three choices in turn: the next reward to take, the first quest in the list that is not
// complete, and at last the list's first quest. It is null when there is no reward to take and no
// quest in the list.
const QuestBookQuest* QuestMap_UI::GetNowReward() const {
    if (const QuestBookQuest* next = questBook->NextReward()) return next;
    if (!questBook->questList || questBook->questList->empty()) return nullptr;
    for (const auto& [id, quest] : *questBook->questList)
        if (!IsComplate(*quest)) return quest.get();
    return questBook->questList->begin()->second.get();
}

bool QuestMap_UI::isNowReward(const QuestBookQuest& quest) const {
    const QuestBookQuest* next = questBook->NextReward();
    return next && next->QuestOrder == quest.QuestOrder;
}

// ---- Showing them

void QuestMap_UI::InitUpdate() {
    ShowControls(true);
    Decription();
    if (!questBook->questList) return;
    // Starts at 1 because the harbour has no quest. A point whose number matches no QuestOrder is
    // skipped and keeps what it had.
    for (size_t i = 1; i < m_Points.size(); ++i) {
        auto isHere = [i](const auto& entry) { return entry.second->QuestOrder == int(i); };
        auto quest = std::ranges::find_if(*questBook->questList, isHere);
        if (quest == questBook->questList->end()) continue;
        m_Points[i]->Init(this, quest->second);
        // Each call starts where the one before ended. With points 1 to 3 rewarded, m_boat passes
        // through 1 and 2, and the last Move goes from 2 to 3.
        if (IsReward(*quest->second) && IsComplate(*quest->second)) SetBoat(*m_Points[i]);
    }
}

void QuestMap_UI::Decription() {
    constexpr int BEFORE_FIRST = 0x245F, WIDEST = 780;  // the numbers in circles follow
    m_decription->SetText("");
    // An earlier call has left the label as narrow as its own text, so it gets the full width back
    // before the new text is measured.
    m_decription->SetWidth(WIDEST);
    const QuestBookQuest* quest = GetNowReward();
    if (!quest) return;
    auto counted = questBook->questCountingList.find(quest->questUID);
    // The count is capped at the goal: 7 of 5 shows as 5/5 and so as complete. A quest without a
    // counter shows 0.
    uint32_t count = counted == questBook->questCountingList.end() ? 0 : std::min(counted->second, quest->QuestCount);
    TextEnum state = count == quest->QuestCount ? TextEnum::Tutorial_Complete : TextEnum::Tutorial_Progress;
    std::string text = "[FFFFFF]";
    // QuestOrder 1 gives U+2460, the circled 1. The circled numbers end at 20, so a higher order
    // would show another kind of sign.
    Text::Append(text, char32_t(BEFORE_FIRST + quest->QuestOrder));
    text += fmt::format(" {} [-][FFFF00]({}/{})[{}] [-]", quest->Description, count, quest->QuestCount,
                        TextManager::GetText(state));
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    m_decription->SetText(text);
    // A text 500 wide gives a label of 520 and a background of 560. One of 780 or more gives 800
    // and 840.
    int width = int(std::ceil(std::min(m_decription->PrintedSize().x, float(WIDEST)) + 20));
    m_decription->SetWidth(width);
    m_spriteDic->SetWidth(width + 40);
}

// The point's PrevPoint must hold two places, because at() throws otherwise.
void QuestMap_UI::SetBoat(QuestMap_Point& point) {
    glm::vec3 to = point.Object().LocalPosition();
    questMap_Ship->Move(m_boat, point.PrevPoint.at(0), point.PrevPoint.at(1), to);
    m_boat = to;
}

// ---- Taking a reward

bool QuestMap_UI::IsBusy() const {
    return m_isAsking || routine.IsRunning() || questMap_Ship->IsMove();
}

void QuestMap_UI::UpdateData(Ref<QuestMap_Point> point) {
    routine = UpdateCorotine(point);
}

Routine QuestMap_UI::UpdateCorotine(Ref<QuestMap_Point> point) {
    // The refresh is asked for first so that it can run while the reward pops. The wait below it
    // keeps InitUpdate from reading the old book.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::QUESTBOOK_TOTAL_QUESTLIST, false);
    co_await point->PopReward();
    co_await Needed([] { return !ItemManager::m_isNowUpdating(); });
    if (!point->LastQuest) {
        if (auto equipped = ItemManager::Func()->GetEquipQuestBook()) questBook = equipped;
        co_return InitUpdate();
    }
    SetBoat(*m_Points.back());
    co_await Until([this] { return !questMap_Ship->IsMove(); });
    // The map's own object is destroyed here, so what follows uses no member.
    Close();
    if (Ref<SlideWindow> books = SlideWindow::Holding(MenuState::QUESTBOOK_UI)) books->Close();
}

// ---- The ship

Routine QuestMap_Ship::Sail(glm::vec3 p0, glm::vec3 p1, glm::vec3 p2, glm::vec3 p3) {
    // A cubic Bezier curve: halfway, at t = 0.5, the four places weigh 1/8, 3/8, 3/8 and 1/8. The
    // last step can carry t past 1, which is why the ship is put on p3 after the loop.
    for (float t = 0; t < 1;) {
        t += Time::Delta() / moveTime;
        float s = 1 - t;
        Object().SetLocalPosition(s * s * s * p0 + 3 * s * s * t * p1 + 3 * s * t * t * p2 + t * t * t * p3);
        co_await NextFrame();
    }
    Object().SetLocalPosition(p3);
}
