#pragma once

#include "figures/figure.h"
#include "platform/stage/animator.h"

class Model;

// A generated figure in the scene: one skeleton, and clothes that came as models of their own and now hang on it.
struct DressedFigure {
    SceneObject* body = nullptr;  // holds "Bip01" and the clothes
    Animator* animator = nullptr;

    // Its animator has a state for every motion, each with a trigger of its name; it starts with "Stand1".
    static DressedFigure Create(const FigureStyle& style);
    // Binds a model's meshes to the skeleton and drops the skeleton that it brought.
    void Wear(const Model& model) const;
};
