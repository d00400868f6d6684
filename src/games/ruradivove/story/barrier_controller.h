#pragma once
#include "games/ruradivove/kit/scoring.h"
#include "platform/scene/component.h"

class Material;
class ParticleSystem;

// A wall of rocks that a long note becomes: a row that ends in an end piece, and breaks piece by piece.
class BarrierController : public Component {
    COMPONENT(BarrierController)
public:
    void OnStart() override;

    int MaxCount() const { return int(m_pieces.size()); }
    void SetMaxCount(int maxCount);          // at least so many; they are only ever added
    void InitializePosition(int lifeCount);  // a whole wall of so many
    void OnCrashed(JudgeType judge, int index);
    void OnFever(bool onFever);

private:
    struct Piece {
        Ref<SceneObject> rock, debris;
        std::vector<std::pair<Ref<SceneObject>, glm::vec3>> fragments;  // and where each belongs
        std::vector<Ref<ParticleSystem>> particles;
    };
    Piece Gather(Ref<SceneObject> rock, Ref<SceneObject> debris);
    void Place(Piece& piece, glm::vec3 place) const;

    std::vector<Ref<SceneObject>> ObjectList, ParticleList;  // in order; the last is the end piece
    std::vector<Piece> m_pieces;
    std::vector<std::vector<std::shared_ptr<Material>>> m_rockMaterials;  // by the kind of rock
    std::vector<std::shared_ptr<Material>> m_particleMaterials;
    int m_lastIndex = 0;
};
