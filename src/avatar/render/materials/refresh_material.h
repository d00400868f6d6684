#pragma once
#include "platform/scene/component.h"

class Material;

// For models that nobody looks after when they come out of their bundle: they complete their materials themselves.
class RefreshMaterial : public Component {
    COMPONENT(RefreshMaterial)
public:
    void OnCreate() override;

    static void RefreshShader(Material& material);
    static void UnloadShader(Material& material);  // lets go of its light
};

// The same with the shared pictures that ship inside the program.
class RefreshMaterialData : public Component {
    COMPONENT(RefreshMaterialData)
public:
    void OnStart() override;
};
