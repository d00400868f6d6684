#include "avatar/wardrobe/quiz_desk.h"

#include "avatar/model/char_info.h"
#include "avatar/wardrobe/quiz_desk_model.h"
#include "core/widgets/character_window_loading.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"

REFLECT(QuizDesk, Component)

static constexpr glm::vec3 AVATAR_PLACE{0, 0.05f, 0};

void QuizDesk::Show(const AccessoryInfo& desk) {
    m_desk = &desk;
    m_building = LoadQuizTable();
}

bool QuizDesk::Remove() {
    if (!std::exchange(m_desk, nullptr)) return false;
    m_building.Stop();
    Scene::Destroy(std::exchange(m_frame, nullptr));
    Object().SetPosition(AVATAR_PLACE);
    return true;
}

Routine QuizDesk::LoadQuizTable() {
    constexpr glm::vec3 OUT_OF_VIEW{-9999, 0, 0};
    constexpr double LINGERING = 1;
    co_await Until([this] { return !Object().Get<CharInfo>()->NowLoading(); });
    FigureSpinner spinner = FigureSpinner::NoTouch();
    Object().SetPosition(AVATAR_PLACE);

    m_frame = Templates::Create("Quiz/Table_Frame");
    m_frame->Child(0).SetActive(false);
    m_frame->SetLocalPlace(OUT_OF_VIEW, FromEuler({-90, -172, 0}), Object().WorldScale());
    Ref<QuizDeskModel> model = m_frame->Add<QuizDeskModel>();
    model->Load(*m_desk);
    co_await Until([model] { return !model->IsLoading(); });
    if (!model->Model()) co_return;
    Reveal();
    co_await Seconds(LINGERING);
}

void QuizDesk::Reveal() {
    constexpr float KIDS_STOOL = 0.65f;
    const CharInfo& avatar = *Object().Get<CharInfo>();
    m_frame->SetLayerDeep(avatar.Layer);
    m_frame->SetPosition(Object().Position());
    if (avatar.IsKid()) Object().SetPosition(AVATAR_PLACE + glm::vec3(0, KIDS_STOOL * Object().WorldScale().x, 0));
}
