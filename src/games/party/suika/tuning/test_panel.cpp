#include "games/party/suika/tuning/test_panel.h"

#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/suika_object.h"
#include "games/party/suika/tuning/suika_stick.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"

REFLECT(TestPanel, Component,
        FIELDS(m_tableID, m_TestPug, m_controls, m_tablelabel, m_masslabel, m_friclabel, m_layoutLabel,
               m_create_Position, m_obj_CreateSuikaParent, m_obj_NextSuikaParent, m_obj_EndGameGuide, m_objLeftGuide,
               m_objRightGuide, m_stick),
        METHODS(Toggle, NextRow, NextLayout, Create, AllCreate, MassUp, MassDown, FrictionUp, FrictionDown))

#ifdef DEVELOPMENT_BUILD
bool TestPanel::s_isAllowed = true;
#else
bool TestPanel::s_isAllowed = false;
#endif

namespace {

struct Drop {
    int row;
    glm::vec2 place;
};
const std::vector<Drop> LAYOUTS[] = {
    {{1, {-180, -300}},
     {3, {-120, -290}},
     {5, {-30, -270}},
     {7, {90, -250}},
     {9, {-90, -120}},
     {5, {150, -110}},
     {2, {180, -290}}},
    {{1, {-185, -300}},
     {4, {-130, -280}},
     {10, {10, -215}},
     {2, {140, -295}},
     {3, {185, -285}},
     {8, {-120, -100}},
     {5, {150, -200}},
     {5, {50, -60}},
     {1, {-185, -240}},
     {4, {130, -100}},
     {3, {185, -150}}},
    {{7, {-140, -250}}, {8, {10, -240}}, {3, {120, -285}}, {7, {140, -170}}, {5, {-60, -110}}, {3, {40, -100}}},
    {{4, {-165, -280}},
     {1, {-100, -300}},
     {5, {-30, -270}},
     {6, {80, -260}},
     {5, {165, -200}},
     {6, {-120, -180}},
     {3, {10, -180}},
     {2, {180, -290}}},
};

}  // namespace

void TestPanel::OnCreate() {
    if (!s_isAllowed) return Scene::Destroy(Object());
    m_controls->SetAlpha(0);
    WaitForStart();
}

Routine TestPanel::WaitForStart() {
    co_await Until([] { return InGameManager_Suika::inst() && InGameManager_Suika::inst()->isReadyComplete; });
    co_await Seconds(1);
    m_isLoadTable = true;
    UpdateDisplay();
}

bool TestPanel::IsOpen() const {
    return m_controls->Alpha() > 0;
}

void TestPanel::Toggle() {
    m_controls->SetAlpha(IsOpen() ? 0 : 1);
}

// The stick moves the place where pieces are dropped.
void TestPanel::OnFrame() {
    constexpr float SPEED = 4;  // units a second for each unit of the stick
    Ref<InGameManager_Suika> game = InGameManager_Suika::inst();
    if (!m_isLoadTable || !game || !game->IsDrag) return;
    float x = m_stick->Get<SuikaStick>()->GetMoveVecter().x * SPEED * Time::Delta();
    m_create_Position->SetLocalPosition(m_create_Position->LocalPosition() + glm::vec3(x, 0, 0));
    UpdateClipStick();
}

// ---- The controls

void TestPanel::NextRow() {
    m_tableID = SuikaTable::Find(m_tableID + 1) ? m_tableID + 1 : 1;
    UpdateDisplay();
}

void TestPanel::NextLayout() {
    m_TestPug = (m_TestPug + 1) % int(std::size(LAYOUTS));
    UpdateDisplay();
}

void TestPanel::ChangeMass(float by) {
    SuikaTable::Row row = SuikaTable::Find(m_tableID);
    if (!m_isLoadTable || !row) return;
    row->mass += by;
    UpdateDisplay();
}

void TestPanel::ChangeFriction(float by) {
    SuikaTable::Row row = SuikaTable::Find(m_tableID);
    if (!m_isLoadTable || !row) return;
    row->friction += by;
    UpdateDisplay();
}

// Pieces share the row itself, so they only have to look at it again.
void TestPanel::UpdateDisplay() {
    SuikaTable::Row row = SuikaTable::Find(m_tableID);
    if (!m_isLoadTable || !row) return;
    for (const Ref<SuikaObject>& piece : m_listSuikaObj)
        if (piece && piece->Table() == row) piece->Tune();
    m_tablelabel->SetText(std::to_string(m_tableID));
    m_layoutLabel->SetText(std::to_string(m_TestPug));
    m_friclabel->SetText(fmt::format("fric:{:.2f}", row->friction));
    m_masslabel->SetText(fmt::format("mess:{:.1f}", row->mass));
}

// ---- Dropping

void TestPanel::Create() {
    if (m_isLoadTable) TestCreate(m_tableID, m_create_Position->LocalPosition());
}

void TestPanel::TestCreate(int tableid, glm::vec3 position) {
    Ref<InGameManager_Suika> game = InGameManager_Suika::inst();
    Ref<SuikaObject> piece = game->CreateSuikaObject(tableid, *m_obj_CreateSuikaParent, position);
    if (!piece) return;
    piece->IsPlay(SuikaObject::CREATE_STATE::DROP_CREATE, this);
    m_listSuikaObj.push_back(piece);
    UpdateScrollNextSuika();
    game->UpdateHighScore(tableid, false);
    UpdateClipStick();
}

void TestPanel::AllCreate() {
    if (m_isLoadTable && m_TestPug >= 0 && m_TestPug < int(std::size(LAYOUTS))) DropLayout(m_TestPug);
}

Routine TestPanel::DropLayout(int layout) {
    constexpr double BETWEEN_DROPS = 0.1;
    for (const Drop& drop : LAYOUTS[layout]) {
        TestCreate(drop.row, {drop.place, 0});
        co_await Seconds(BETWEEN_DROPS);
    }
}

// The preview moves on to the place where it is dropped, and the next one is drawn.
void TestPanel::UpdateScrollNextSuika() {
    constexpr float FADE = 0.25f;
    Ref<InGameManager_Suika> game = InGameManager_Suika::inst();
    if (game->GetScore() == 0) return;
    int next = game->GetNextSuika();
    int waiting = m_obj_nextSuika ? m_obj_nextSuika->Table()->Id : game->GetNextSuika();
    for (const Ref<SuikaObject>& old : {m_obj_nextSuika, m_obj_nextPlaySuika})
        if (old) Scene::Destroy(old->Object());

    m_obj_nextSuika = game->CreateSuikaObject(next, *m_obj_NextSuikaParent, glm::vec3(0));
    if (m_obj_nextSuika) {
        m_obj_nextSuika->StopRigidBody();
        float size = m_obj_nextSuika->Table()->size, most = SuikaINI::NEXT_ICON_SIZE;
        if (size > most)
            m_obj_nextSuika->Object().SetLocalScale(glm::vec3(InGameManager_Suika::ResizeIcon(size, most)));
    }
    m_obj_nextPlaySuika = game->CreateSuikaObject(waiting, *m_create_Position, glm::vec3(0));
    if (!m_obj_nextPlaySuika) return;
    m_obj_nextPlaySuika->StopRigidBody();
    m_obj_nextPlaySuika->PlayAlpha(true, FADE);
}

void TestPanel::UpdateClipStick() {
    constexpr float GAP = 2;
    float margin = float(m_objLeftGuide->Width()) / 2 + GAP;
    if (m_obj_nextPlaySuika) margin += m_obj_nextPlaySuika->GetRadius();
    glm::vec3 at = m_create_Position->LocalPosition();
    at.x = std::clamp(at.x, m_objLeftGuide->Object().LocalPosition().x + margin,
                      m_objRightGuide->Object().LocalPosition().x - margin);
    m_create_Position->SetLocalPosition(at);
}

// ---- What the dropped pieces ask

std::vector<Ref<SuikaObject>> TestPanel::GetCrashObject(const SuikaObject& piece, float margin) const {
    std::vector<Ref<SuikaObject>> found;
    SuikaObject::AABB box = piece.GetAABB(margin);
    for (const Ref<SuikaObject>& other : m_listSuikaObj)
        if (other && other != &piece && other->IsAlive() && other->GetAABB().Overlaps(box)) found.push_back(other);
    return found;
}

Ref<SuikaObject> TestPanel::GetHighestStuckObject(const SuikaObject& piece) const {
    constexpr float STUCK = 5;  // units that they overlap by
    Ref<SuikaObject> highest;
    for (const Ref<SuikaObject>& other : m_listSuikaObj) {
        if (!other || other == &piece || !other->IsAlive()) continue;
        glm::vec3 at = other->Object().LocalPosition();
        if (glm::distance(at, piece.Object().LocalPosition()) >= other->GetRadius() + piece.GetRadius() - STUCK)
            continue;
        if (!highest || at.y > highest->Object().LocalPosition().y) highest = other;
    }
    return highest;
}
