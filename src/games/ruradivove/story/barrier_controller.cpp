/*
 * Keeps a row of rocks with their debris, lays it out at a given length and breaks it piece by
 * piece. OnStart gathers the parts, SetMaxCount adds copies for longer walls, and
 * InitializePosition lays out and mends the row before OnCrashed takes pieces away. What is not
 * wanted moves far below instead of being destroyed, so one wall can serve again. Gathering also
 * collects the materials that OnFever repaints.
 */
#include "games/ruradivove/story/barrier_controller.h"

#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/story/enumy_controller.h"
#include "games/ruradivove/story/story_rules.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"

REFLECT(BarrierController, Component, FIELDS(ObjectList, ParticleList))

static constexpr glm::vec3 OUT_OF_SIGHT{0, -1000, 0};

void BarrierController::OnStart() {
    // ParticleList needs an entry for each rock, as both are read by the same index.
    for (size_t i = 0; i < ObjectList.size(); ++i) m_pieces.push_back(Gather(ObjectList[i], ParticleList[i]));
}

BarrierController::Piece BarrierController::Gather(Ref<SceneObject> rock, Ref<SceneObject> debris) {
    Piece piece{.rock = rock, .debris = debris, .particles = debris->GetAllInChildren<ParticleSystem>(true)};
    Ref<EnumyDataSet> looks = Object().GetInParents<EnumyDataSet>(true);
    m_rockMaterials.resize(looks->RockMaterialNames.size());
    for (Ref<Renderer> renderer : rock->GetAllInChildren<Renderer>(true)) {
        // The place at this moment becomes the fragment's home, so a rock may be gathered only
        // while it is whole.
        piece.fragments.emplace_back(&renderer->Object(), renderer->Object().LocalPosition());
        std::shared_ptr<Material> material = renderer->OwnMaterial();
        for (size_t kind = 0; material && kind < m_rockMaterials.size(); ++kind)
            if (material->Name().find(looks->RockMaterialNames[kind]) != std::string::npos)
                m_rockMaterials[kind].push_back(material);
    }
    for (const std::shared_ptr<Material>& material : HudMoves::MaterialsOf(*debris))
        m_particleMaterials.push_back(material);
    return piece;
}

// The end piece stays the last one, and those before it repeat the two kinds of the middle.
void BarrierController::SetMaxCount(int maxCount) {
    size_t before = m_pieces.size();
    // Counting down while inserting at one spot, just before the end piece, leaves the copies in
    // rising order. With 4 pieces and a maximum of 7, indexes 6, 5 and 4 copy pieces 1, 2 and 1.
    // It needs at least three pieces, whole ones, and does nothing when there are enough.
    for (size_t i = size_t(std::max(maxCount, 0)); i-- > before;) {
        SceneObject& rock = Scene::Copy(*m_pieces[i % 2 ? before - 2 : before - 3].rock, &Object());
        SceneObject& debris = Scene::Copy(*m_pieces.front().debris, &Object());
        m_pieces.insert(m_pieces.begin() + std::ptrdiff_t(before) - 1, Gather(&rock, &debris));
    }
}

// What was broken is whole again.
void BarrierController::Place(Piece& piece, glm::vec3 place) const {
    for (auto& [fragment, home] : piece.fragments) fragment->SetLocalPosition(home);
    piece.rock->SetLocalPosition(place);
    piece.debris->SetLocalPosition(place);
}

void BarrierController::InitializePosition(int lifeCount) {
    m_lastIndex = std::clamp(lifeCount, 1, MaxCount()) - 1;
    auto placeOf = [](int index) { return glm::vec3(StoryRules::BARRIER_PIECE * float(index), 0, 0); };
    // For 3 lives in a row of 6, pieces 0 and 1 take the first two places and the rest go out of
    // sight; the end piece then comes back to place 2.
    for (int i = 0; i < MaxCount(); ++i) Place(m_pieces[size_t(i)], i < m_lastIndex ? placeOf(i) : OUT_OF_SIGHT);
    Place(m_pieces.back(), placeOf(m_lastIndex));
}

void BarrierController::OnCrashed(JudgeType judge, int index) {
    if (index < 0 || index > m_lastIndex) return;
    // The end piece is stored last whatever the length, so the last index of a short wall means
    // the back of the list.
    Piece& piece = index == m_lastIndex ? m_pieces.back() : m_pieces[size_t(index)];
    for (auto& [fragment, home] : piece.fragments) fragment->SetLocalPosition(OUT_OF_SIGHT);
    // The rock is gone either way, but debris bursts only for a judgement above Miss.
    if (judge <= JudgeType::Miss) return;
    for (const Ref<ParticleSystem>& debris : piece.particles) debris->Play();
}

void BarrierController::OnFever(bool onFever) {
    Ref<EnumyDataSet> looks = Object().GetInParents<EnumyDataSet>(true);
    const auto& rocks = onFever ? looks->RockFeverTextures : looks->RockNormalTextures;
    for (size_t kind = 0; kind < std::min(rocks.size(), m_rockMaterials.size()); ++kind)
        for (const std::shared_ptr<Material>& material : m_rockMaterials[kind]) material->SetMainTexture(rocks[kind]);
    const auto& debris = onFever ? looks->RockParticleFeverTexture : looks->RockParticleNormalTexture;
    for (const std::shared_ptr<Material>& material : m_particleMaterials)
        if (debris) material->SetMainTexture(debris);
}
